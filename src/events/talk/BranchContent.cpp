#include "events/talk/BranchContent.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/OperationViewData.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/MapEventHelper.h"
#include "events/dice/SkillContent.h"
#include "ui_explore/talk/UIMapEventPanel.h"

REGISTER_CLASS(OptionData);
REGISTER_CLASS(ShowContent);
REGISTER_CLASS(BranchContent);
REGISTER_CLASS(ShowContentOption);
REGISTER_CLASS(SwitchContentOption);

void OptionData::Describe(Fields& f)
{
    f("Checks", Checks);
    f("Description", Description);
    f("OptionTip", OptionTip);
    f("Funcs", Funcs);
}

Ref<OperationViewData> ShowContent::GetOptions(const Ref<BranchContent>& branch, const Ref<MapUnitElement>& element)
{
    auto view = Make<OperationViewData>();
    GameHelper::GetOption(Skills, element, view->Options);
    GameHelper::GetOption(Options, branch, Ref<ShowContent>(this), element, view->Options);
    return view;
}

void ShowContent::Describe(Fields& f)
{
    f("ShowStrs", ShowStrs);
    f("TrackImage", TrackImage);
    f("IsScreenTextShow", IsScreenTextShow);
    f("TriggerContents", TriggerContents);
    f("IsConfirmClose", IsConfirmClose);
    f("IsUseSelectTab", IsUseSelectTab);
    f("Skills", Skills);
    f("Options", Options);
    f("ConfirmFuncs", ConfirmFuncs);
    f("Id", Id);
    f("OverrideName", OverrideName);
    f("OverrideCharaSprite", OverrideCharaSprite);
    f("OverrideSpeaker", OverrideSpeaker);
}

bool BranchContent::Check(const Ref<MapUnitElement>& element) const
{
    return !Contents.empty() && MapEventHelper::IsReach(Checks, element);
}

Ref<ShowContent> BranchContent::PageAfter(const Ref<ShowContent>& page) const
{
    auto found = std::find(Contents.begin(), Contents.end(), page);
    if (found == Contents.end() || ++found == Contents.end() || !*found || !(*found)->Id.empty())
        return nullptr;
    return *found;
}

void BranchContent::Describe(Fields& f)
{
    f("IsUseOrginSelect", IsUseOrginSelect);
    f("IsNoMoveCamera", IsNoMoveCamera);
    f("Checks", Checks);
    f("Name", Name);
    f("IsUseRealScene", IsUseRealScene);
    f("Speaker", Speaker);
    f("CharaSprite", CharaSprite);
    f("CharaObj", CharaObj);
    f("SceneSprite", SceneSprite);
    f("SceneBgObj", SceneBgObj);
    f("Contents", Contents);
}

Task<> ShowContentOption::Run(Ref<MapUnitElement> element)
{
    if (Data->Check(element))
        co_await BattleHelper::Action(Data);
}

void ShowContentOption::Describe(Fields& f)
{
    BaseOption::Describe(f);
    f("Data", Data);
}

Task<> SwitchContentOption::Run(Ref<MapUnitElement>)
{
    return UIMapEventPanel::Instance()->ShowSessionContent(TargetId);
}

void SwitchContentOption::Describe(Fields& f)
{
    BaseOption::Describe(f);
    f("TargetId", TargetId);
}
