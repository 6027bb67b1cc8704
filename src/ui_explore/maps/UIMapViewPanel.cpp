#include "ui_explore/maps/UIMapViewPanel.h"

#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/Curtain.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/task/Busy.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "map/rooms/BattleRoom.h"
#include "map/rooms/MapData.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/ScreenFit.h"
#include "ui_explore/maps/MapElements.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIMapViewPanel);

static constexpr const char* NodesInArt = "Anim_Content/Image_Map/Tran_Nodes/";

void UIMapViewPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_Choose, Pool_Power, Trans_MapRoot);
    f.Bind("Trans_MapRoot/Trans_MapPrefabRoot", Trans_MapPrefabRoot);
    const std::string ui = "Trans_MapRoot/Tran_MapUI/";
    f.Bind(ui + "Tran_SelectPanel/Button_EnterBtn", Button_EnterBtn);
    f.Bind(ui + "Tran_SelectPanel/Button_Stay", Button_Stay);
    f.Bind(ui + "Trans_PlayerPos", Trans_PlayerPos);
    f.Bind(ui + "Trans_PlayerPos/Image_Panel", _description);
    f.Bind(ui + "Trans_PlayerPos/Image_Panel/Text_NodeDec", Text_NodeDec);
    f.Bind(ui + "Tran_TitleBg/Text_TitleName", Text_TitleName);
}

void UIMapViewPanel::Initialize()
{
    Button_EnterBtn->OnClick.Add([self = Weak<UIMapViewPanel>(this)] { Forget(self->OnClickEnter()); });
    Button_Stay->OnClick.Add([self = Weak<UIMapViewPanel>(this)] { Forget(self->OnClickStay()); });
    _descriptionPlace = _description->AnchoredPosition();
    Trans_MapRoot->SetActive(false);
    // What stands beside the mark was written in the language before.
    LocalizationManager::Instance()->LanguageModifiers.Add([self = Weak<UIMapViewPanel>(this)] {
        if (self && self->IsOpen && self->_selectElement)
            self->SwitchDecDisplay();
    });
}

// --- Opening and closing ---

void UIMapViewPanel::OpenMapView(const Ref<BattleMapViewConfig>& configData, const std::string& openName)
{
    auto view = std::ranges::find_if(configData->MapDatas, [&](auto& each) { return each->MapKey == openName; });
    auto art = view == configData->MapDatas.end() ? nullptr : Template::Load((*view)->MapPath);
    if (!art)
        return Log::Error("未找到对应名称的地图数据，地图名称： " + openName);
    CloseAllMaps();
    if (auto menu = UIOptionOperationPanel::Existing())
        menu->Close(); // it would lie over the buttons
    auto record = BattleHelper::Record();
    if (auto room = record->CurrentActiveRoom())
        room->LeaveRoom();
    IsOpen = true;
    _mapConfigData = configData;
    _viewData = *view;
    AudioManager::PlayFx(&SoundFxConfig::EventTransform);
    if (auto audio = AudioManager::Existing())
        audio->SetBgmFadeInOut(BattleConfig::Instance()->BGMCfg.MapBGM, 3);

    _saveData = record->MapRecord->GetMapSaveData(configData->BigMapKey);
    if (!_saveData) {
        _saveData = Make<MapSaveData>();
        _saveData->BigMapKey = configData->BigMapKey;
        record->MapRecord->MapDatas.push_back(_saveData);
    }
    GameHelper::SetLocalization(Text_TitleName.Lock(), _viewData->MapName);
    Trans_MapRoot->SetActive(true);
    _art = art->Create(Trans_MapPrefabRoot.Lock());
    InitPowerDisplay();
    InitNodeBtns();
}

void UIMapViewPanel::CloseAllMaps()
{
    _opening.End();
    IsOpen = false;
    Trans_MapRoot->SetActive(false);
    ReturnElements();
    if (auto art = std::exchange(_art, nullptr).Lock())
        art->Destroy();
}

void UIMapViewPanel::ReturnElements()
{
    for (auto& element : std::exchange(_elements, {}))
        Pool_Choose->Recycle(element->Trans());
    for (auto& element : std::exchange(_powerElements, {}))
        Pool_Power->Recycle(element->Trans());
    _selectElement = nullptr;
}

std::vector<std::string> UIMapViewPanel::Records() { return _saveData ? _saveData->Records : std::vector<std::string>(); }

// --- Where he has been, and what it takes ---

// Good until the next part of the map is seen for the first time.
SubMapSaveData& UIMapViewPanel::Progress() const
{
    if (auto* progress = _saveData->GetSubMapData(_viewData->MapKey))
        return *progress;
    auto& progress = _saveData->SaveDatas.emplace_back();
    progress.MapKey = _viewData->MapKey;
    return progress;
}

bool UIMapViewPanel::WasEntered(const MapNodeData& node) const
{
    const auto& names = Progress().EnterNodeNames;
    return std::ranges::find(names, node.NodeName) != names.end();
}

int32_t UIMapViewPanel::CostOf(const MapNodeData& node) const
{
    return node.IsRepeatConsume || !WasEntered(node) ? std::max(node.Consume, 0) : 0;
}

bool UIMapViewPanel::CanEnter() const
{
    const auto& node = *_selectElement->NodeData;
    return _selectElement->NodeIsTrigger && (node.IsRepeatedly || !WasEntered(node)) &&
           BattleHelper::HeroData()->StagePower >= CostOf(node);
}

void UIMapViewPanel::InitPowerDisplay()
{
    for (int32_t i = 0; i < BattleHelper::HeroData()->MaxPower(); ++i) {
        auto pip = Pool_Power->Alloc<UIMapPowerElement>();
        pip->Owner()->SetActive(true);
        _powerElements.push_back(pip);
    }
}

// Those that the chosen place would take blink.
void UIMapViewPanel::UpdatePowerDisplay()
{
    using enum UIMapPowerElement::EPowerState;
    const int32_t power = BattleHelper::HeroData()->StagePower;
    const int32_t left = power - (_selectElement ? CostOf(*_selectElement->NodeData) : 0);
    for (int32_t i = 0; i < static_cast<int32_t>(_powerElements.size()); ++i)
        _powerElements[i]->SwitchPowerSpr(i >= power ? None : i >= left ? Consume : Complete);
}

// --- The places ---

void UIMapViewPanel::InitNodeBtns()
{
    using State = UIMapChooseElement::ENodeState;
    // What a story changes on the map while he chooses doesn't change his choice.
    const std::string last = _selectElement ? _selectElement->NodeData->NodeName : Progress().LastNodeName;
    for (auto& element : std::exchange(_elements, {}))
        Pool_Choose->Recycle(element->Trans());
    _selectElement = nullptr;
    Weak<UIMapChooseElement> chosen;
    for (auto& node : _viewData->Datas) {
        auto element = Pool_Choose->Alloc<UIMapChooseElement>();
        element->Refesh(node, [self = Weak<UIMapViewPanel>(this), element = Weak<UIMapChooseElement>(element)] {
            Forget(self->OnClickNode(element));
        });
        element->SetState(node->IsRepeatConsume ? State::Loop : CostOf(*node) > 0 ? State::Consume : State::NotConsume);
        element->SetSelected(false);
        _elements.push_back(element);
        if (last.empty() ? node->IsStartNode : node->NodeName == last)
            chosen = element;
    }
    // Whatever a story has taken off the map, something can always be chosen.
    for (auto& element : _elements)
        if (!chosen || !chosen->Owner()->IsActive())
            chosen = element;
    if (chosen)
        Select(chosen);
}

void UIMapViewPanel::RefeshMapViewPanel()
{
    if (IsOpen)
        InitNodeBtns();
}

void UIMapViewPanel::Select(const Weak<UIMapChooseElement>& element)
{
    if (_selectElement)
        _selectElement->SetSelected(false);
    _selectElement = element;
    _selectElement->SetSelected(true);
    UpdatePowerDisplay();
    SwitchDecDisplay();
    Button_EnterBtn->SetInteractable(CanEnter());
}

Task<> UIMapViewPanel::OnClickNode(Weak<UIMapChooseElement> element)
{
    if (_isEntering || element == _selectElement)
        return {};
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Select(element);
    return RunNodeEvents(element->NodeData, EMapTrigger::Select);
}

void UIMapViewPanel::SwitchDecDisplay()
{
    const auto& node = *_selectElement->NodeData;
    auto place = _art->Find(NodesInArt + node.LinkObjName);
    if (!place)
        return Log::Error("不存在对应的节点名称物体： " + node.LinkObjName);
    Trans_PlayerPos->Trans()->SetPosition(place->Trans()->Position());
    if (node.Consume < 0)
        return Log::Error("错误的行动力提示!");
    Text_NodeDec->SetContent(NodeDescription(node));
    PlaceDescription();
}

// Above the mark, or below it at the upper edge of the screen.
void UIMapViewPanel::PlaceDescription()
{
    auto screen = Owner()->Rect();
    _description->SetPivot({0.5f, 0});
    _description->SetAnchoredPosition(_descriptionPlace);
    Layout::Rebuild(_description->Owner());
    if (screen->ToLocal(_description->ToWorld({0, _description->Height()})).Y > screen->LocalRect().Top()) {
        _description->SetPivot({0.5f, 1});
        _description->SetAnchoredPosition({});
    }
    KeepWithin(_description.Lock(), screen);
}

std::string UIMapViewPanel::NodeDescription(const MapNodeData& node) const
{
    std::vector<std::string> lines;
    if (CostOf(node) == 0)
        lines.push_back(Localized("ui_mappanel_reduce_power_tips_03"));
    else
        lines.push_back(Format(
            Localized(node.IsRepeatConsume ? "ui_mappanel_reduce_power_tips_02" : "ui_mappanel_reduce_power_tips_01"),
            node.Consume));
    std::string known;
    for (auto& plot : node.Plots)
        if (RecordHelper::LoadRecord(plot, ERecordType::World, nullptr))
            known += "\n" + Localized(plot);
    if (!known.empty())
        lines.push_back(Localized("ui_mappanel_clue_tips") + known);
    if (node.Type == EMapNodeType::ShopNode)
        lines.push_back(Localized("ui_mappanel_shop_dec"));
    if (node.Type == EMapNodeType::MoveNode) {
        lines.push_back(Localized("ui_mappanel_next_tips"));
        for (auto& map : _mapConfigData->MapDatas)
            for (auto& next : map->Datas)
                if (map->MapKey == node.NextMapKey && next->NodeName != node.NodeName &&
                    MapEventHelper::IsReach(next->DisplayChecks, nullptr))
                    lines.push_back(Localized(next->NodeName));
    }
    if (!node.AddExtraTips.empty())
        lines.push_back(Localized(node.AddExtraTips));
    return Join(lines, "\n");
}

// --- Going there ---

Task<> UIMapViewPanel::RunNodeEvents(Ref<MapNodeData> node, EMapTrigger type)
{
    for (size_t i = 0; i < node->OptionsDatas.size(); ++i) {
        const auto event = node->OptionsDatas[i];
        if (event.EType == type && MapEventHelper::IsReach(event.Checks, nullptr))
            co_await MapEventHelper::RunSteps(event.Options, BattleHelper::MapHero());
    }
}

Task<> UIMapViewPanel::OnClickStay()
{
    if (_isEntering)
        co_return;
    const Busy busy(_isEntering);
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // He has never been away: nothing there happens as if he came.
    co_await Curtain::Open();
    if (!BattleHelper::Record())
        co_return; // the player has left the story, and the curtain is for that
    CloseAllMaps();
    BattleHelper::MapContent()->BackToRoom();
    co_await Curtain::Close();
}

Task<> UIMapViewPanel::OnClickEnter()
{
    if (_isEntering || !_selectElement || !CanEnter())
        co_return;
    const Busy busy(_isEntering);
    const uint32_t opening = _opening.Current();
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    auto node = _selectElement->NodeData;
    const int32_t cost = CostOf(*node);
    Progress().LastNodeName = node->NodeName;
    if (!WasEntered(*node))
        Progress().EnterNodeNames.push_back(node->NodeName);
    if (cost > 0) {
        Log::Info("行动力消耗：" + ToText(cost));
        Forget(ConsumePower(cost));
    }
    co_await RunNodeEvents(node, EMapTrigger::Enter);
    if (_opening.Is(opening))
        co_return RefeshMapViewPanel();
    // Whoever has asked the way to something stands before it.
    Forget(UIOptionOperationPanel::Instance()->OfferNearest());
}

Task<> UIMapViewPanel::ConsumePower(int32_t consumeNum)
{
    co_await BattleHelper::HeroData()->ChangeRoleExtraAttribute(ERoleExtraAttribute::StagePower, ToText(-consumeNum), "");
    if (IsOpen)
        UpdatePowerDisplay();
}
