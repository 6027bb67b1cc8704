#include "ui_explore/clues/ClueElements.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/records/RecordSignConfig.h"
#include "services/OnTap.h"
#include "ui_explore/clues/UIClueInfoPanel.h"

REGISTER_CLASS(UIClueBtnElement);
REGISTER_CLASS(UIStageBtnElement);

static Color LabelColor(bool isSelected)
{
    auto panel = UIClueInfoPanel::Instance();
    return isSelected ? panel->WhiteUseColor : panel->BlackUseColor;
}

void UIClueBtnElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("SelectSpr", SelectSpr);
    f("NotSelectSpr", NotSelectSpr);
    f.Bind("Image_BtnBg", Image_BtnBg);
    f.Bind("Image_BtnBg/Text_NameText", Text_NameText);
    f.Bind("Image_Com", Image_Com);
}

void UIClueBtnElement::Refesh(const TrackClueConfig& clue, EClueBtnType type)
{
    auto button = Owner()->Get<Button>();
    button->OnClick.RemoveAll();
    OnTap(button, this, [clue](auto& line) { UIClueInfoPanel::Instance()->OnClickClueBtn(clue, Ref(&line)); });
    GameHelper::SetLocalization(Text_NameText.Lock(), clue.Name);
    Image_Com->SetActive(type == EClueBtnType::StageBtn);
    SwitchToNoneState();
}

void UIClueBtnElement::SwitchToSelect() { Show(true); }

void UIClueBtnElement::SwitchToNoneState() { Show(false); }

void UIClueBtnElement::Show(bool isSelected)
{
    Image_BtnBg->SetSprite(isSelected ? SelectSpr : NotSelectSpr);
    Text_NameText->Color = LabelColor(isSelected);
}

void UIStageBtnElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("_selectSpr", _selectSpr);
    f("_notSpr", _notSpr);
    BIND_ALL("", Image_StateNameBg, Text_StageName, Image_Line);
}

void UIStageBtnElement::OnCreated()
{
    OnTap(Owner()->Get<Button>(), this, [](auto& stage) {
        auto panel = UIClueInfoPanel::Instance();
        if (stage.StageOpen)
            panel->OnClickCloseStageInfo();
        else
            panel->OnClickShowStageInfo(stage.StageName, Ref(&stage));
    });
}

void UIStageBtnElement::Refesh(const std::string& stageName)
{
    StageName = stageName;
    GameHelper::SetLocalization(Text_StageName.Lock(), stageName);
    SwitchToNotSelect();
}

// Open is whichever stage the panel shows.
void UIStageBtnElement::Show(bool isSelected)
{
    StageOpen = isSelected;
    Image_StateNameBg->SetSprite(isSelected ? _selectSpr : _notSpr);
    Text_StageName->Color = LabelColor(isSelected);
    Image_Line->SetActive(isSelected);
}
