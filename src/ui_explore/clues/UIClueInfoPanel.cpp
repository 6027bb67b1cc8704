#include "ui_explore/clues/UIClueInfoPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "map/rooms/MapData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui_explore/clues/ClueElements.h"
#include "ui_explore/hud/UIMapPanel.h"

REGISTER_CLASS(UIClueInfoPanel);

namespace {

constexpr Vec2 HiddenTitle{-120, -16.8f};
constexpr float HiddenLeft = -500, HiddenRight = 220;
constexpr float MoveTime = 0.6f;

void Slide(const Weak<RectTransform>& part, Vec2 from, Vec2 to)
{
    part->SetAnchoredPosition(from);
    Tweens::Change(part.Lock(), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, to, MoveTime);
}

// What the area map calls the place to which a clue leads; empty if it leads nowhere.
std::string TargetName(const TrackClueConfig& clue)
{
    if (!clue.TarPointName.empty())
        for (auto& config : BattleHelper::Record()->Data->MapConfigList)
            for (auto& map : config->MapDatas)
                for (auto& node : map->Datas)
                    if (node->LinkObjName == clue.TarPointName)
                        return Localized(node->NodeName);
    return "";
}

} // namespace

void UIClueInfoPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("WhiteUseColor", WhiteUseColor);
    f("BlackUseColor", BlackUseColor);
    const std::string main = "Anim_Content/Trans_MainContent/", names = main + "Trans_ClueNames",
                      tabs = names + "/Tran_ChooseContent/", dec = main + "Trans_ClueDec",
                      scroll = dec + "/Image_DecBg/ScrollView_DecView/Viewport/Content/";
    BIND_ALL("", Pool_ClueBtn, Pool_StageBtn, Anim_Content);
    BIND_ALL(main, Button_BgBtn, Trans_AreaName);
    f.Bind(names, Trans_ClueNames);
    BIND_ALL(names + "/", Trans_RightPanelLeft, Trans_RightPanelRight);
    f.Bind(tabs + "Button_ConductBtn", Button_ConductBtn);
    f.Bind(tabs + "Button_ConductBtn/Text_ConductText", Text_ConductText);
    f.Bind(tabs + "Button_EndBtn", Button_EndBtn);
    f.Bind(tabs + "Button_EndBtn/Text_EndText", Text_EndText);
    f.Bind(names + "/Trans_ConductPanel/Scroll View", _list);
    f.Bind(dec, Trans_ClueDec);
    f.Bind(dec + "/Image_TitleBg", Image_TitleBg);
    f.Bind(dec + "/Image_TitleBg/Text_NameText", Text_NameText);
    f.Bind(dec + "/Image_DecBg", Image_DecBg);
    f.Bind(dec + "/Image_DecBg/ScrollView_DecView", ScrollView_DecView);
    f.Bind(scroll + "Trans_TarTrs", Trans_TarTrs);
    f.Bind(scroll + "Trans_TarTrs/Imag_PoingBg/Text_TarText", Text_TarText);
    f.Bind(scroll + "Grop_DecGrop/Text_DecText", Text_DecText);
    f.Bind(dec + "/Trans_NonePanel", Trans_NonePanel);
    f.Bind(dec + "/Trans_NonePanel/Text_NoneText", Text_NoneText);
}

void UIClueInfoPanel::Initialize()
{
    OnTap(Button_ConductBtn, this, [](auto& panel) { panel.Show(EPanelType::Conduct); });
    OnTap(Button_EndBtn, this, [](auto& panel) { panel.Show(EPanelType::End); });
    OnTap(Button_BgBtn, this, &UIClueInfoPanel::Close);
    Anim_Content->SetActive(false);
    _areaStart = Trans_AreaName->AnchoredPosition();
}

// --- Open and closed ---

void UIClueInfoPanel::Open(const Ref<HeroRoleData>& roleData)
{
    if (IsOpen)
        return;
    IsOpen = true;
    SlideIn();
    if (auto panel = UIMapPanel::Existing())
        panel->ActiveInfoDisplay(false);
    Anim_Content->SetActive(true);
    if (auto hero = BattleHelper::MapHero())
        hero->EnterState(EMapRoleState::Idle, true);
    ReadClues(*roleData);
    Show(EPanelType::Conduct);
}

void UIClueInfoPanel::Close()
{
    if (IsOpen) // whoever closes all panels closes this one, too
        AudioManager::PlayFx(&SoundFxConfig::EventLeaveTransform);
    IsOpen = false;
    _eType = EPanelType::None;
    ClearDisplay();
    Anim_Content->SetActive(false);
    if (auto map = UIMapPanel::Existing()) {
        map->RefreshButtonMenuState(MainPageType::None);
        map->ActiveInfoDisplay(true);
    }
}

void UIClueInfoPanel::SlideIn()
{
    Slide(Trans_ClueDec, {HiddenLeft, 0}, {});
    Slide(Trans_ClueNames, {HiddenRight, 0}, {});
    Slide(Trans_AreaName, HiddenTitle, _areaStart);
}

// --- What he knows ---

void UIClueInfoPanel::ReadClues(const HeroRoleData& hero)
{
    _conductRecord.clear();
    _endRecordDict.Clear();
    const auto clues = BattleHelper::Record()->Data->ChaptClueConfigs();
    for (auto& record : hero.Info.ClueRecords) {
        const auto clue = std::ranges::find(clues, record.ClueKey, &TrackClueConfig::ClueKey);
        if (clue == clues.end())
            Log::Error("未找到对应的配置Key" + record.ClueKey);
        else
            (record.StageName.empty() ? _conductRecord : _endRecordDict[record.StageName]).push_back(*clue);
    }
}

void UIClueInfoPanel::Show(EPanelType type)
{
    if (type == _eType)
        return;
    _eType = type;
    const bool isEnd = type == EPanelType::End;
    Trans_RightPanelLeft->SetActive(!isEnd);
    Trans_RightPanelRight->SetActive(isEnd);
    Text_ConductText->Color = isEnd ? WhiteUseColor : BlackUseColor;
    Text_EndText->Color = isEnd ? BlackUseColor : WhiteUseColor;
    ClearDisplay();
    _list->BeginAtTop();
    const bool isEmpty = isEnd ? _endRecordDict.IsEmpty() : _conductRecord.empty();
    for (auto& part : {Image_TitleBg, Image_DecBg})
        part->SetActive(!isEmpty);
    Trans_NonePanel->SetActive(isEmpty);
    GameHelper::SetLocalization(Text_NoneText.Lock(), isEnd ? "ui_cluepanel_nothingsettled" : "暂时没有可查看的线索数据");
    isEnd ? ShowStages() : ShowList();
}

void UIClueInfoPanel::ShowList()
{
    for (auto& clue : _conductRecord)
        _clueElements.push_back(AddClue(clue, UIClueBtnElement::EClueBtnType::ClueBtn));
    if (!_clueElements.empty())
        OnClickClueBtn(_conductRecord.front(), _clueElements.front().Lock());
}

void UIClueInfoPanel::ShowStages()
{
    for (auto& [stage, clues] : _endRecordDict)
        if (auto heading = Pool_StageBtn->Alloc<UIStageBtnElement>()) {
            heading->Refesh(stage);
            _stageElements.push_back(heading);
        }
    if (!_stageElements.empty())
        OnClickShowStageInfo(_stageElements.front()->StageName, _stageElements.front().Lock());
}

Ref<UIClueBtnElement> UIClueInfoPanel::AddClue(const TrackClueConfig& clue, UIClueBtnElement::EClueBtnType type)
{
    auto button = Pool_ClueBtn->Alloc<UIClueBtnElement>();
    button->Refesh(clue, type);
    return button;
}

// --- What he looks at ---

void UIClueInfoPanel::OnClickClueBtn(const TrackClueConfig& clueData, const Ref<UIClueBtnElement>& clueElement)
{
    if (_selectClue == clueElement)
        return;
    if (_selectClue)
        _selectClue->SwitchToNoneState();
    _selectClue = clueElement;
    clueElement->SwitchToSelect();
    Text_NameText->SetContent(Localized(clueData.Name));
    Text_DecText->SetContent(Localized(clueData.ClueDec));
    ScrollView_DecView->BeginAtTop();
    const auto target = TargetName(clueData);
    Text_TarText->SetContent(Format(Localized("ui_cluepanel_target"), target));
    Trans_TarTrs->SetActive(!target.empty());
}

void UIClueInfoPanel::OnClickShowStageInfo(const std::string& stageName, const Ref<UIStageBtnElement>& stageEle)
{
    auto* clues = _endRecordDict.Find(stageName);
    if (_selectStage == stageEle || !clues)
        return;
    OnClickCloseStageInfo();
    _selectStage = stageEle;
    stageEle->SwitchToSelect();
    for (auto& clue : *clues) {
        auto button = AddClue(clue, UIClueBtnElement::EClueBtnType::StageBtn);
        button->Owner()->SetParent(stageEle->Owner());
        stageEle->ClueBtnEles.push_back(button);
    }
}

void UIClueInfoPanel::OnClickCloseStageInfo()
{
    ClearText();
    if (!_selectStage)
        return;
    _selectStage->SwitchToNotSelect();
    for (auto& clue : std::exchange(_selectStage->ClueBtnEles, {}))
        Pool_ClueBtn->Recycle(clue->Trans());
    _selectStage = nullptr;
}

void UIClueInfoPanel::ClearText()
{
    _selectClue = nullptr;
    for (auto& text : {Text_NameText, Text_DecText, Text_TarText})
        text->SetContent("");
    Trans_TarTrs->SetActive(false);
}

void UIClueInfoPanel::ClearDisplay()
{
    OnClickCloseStageInfo();
    for (auto& clue : std::exchange(_clueElements, {}))
        Pool_ClueBtn->Recycle(clue->Trans());
    for (auto& stage : std::exchange(_stageElements, {}))
        Pool_StageBtn->Recycle(stage->Trans());
}
