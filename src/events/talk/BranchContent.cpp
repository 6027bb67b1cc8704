/*
 * Decides whether a dialogue may begin, which page follows another by itself and which choices a
 * page offers. The dialogue step checks its data before handing it on to be played, while the
 * switch step turns the open panel to a page by id. The macros register these types and list their
 * fields.
 */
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

RECORD_FIELDS_OF(OptionData, Checks, Description, OptionTip, Funcs)

Ref<OperationViewData> ShowContent::GetOptions(const Ref<BranchContent>& branch, const Ref<MapUnitElement>& element)
{
    auto view = Make<OperationViewData>();
    GameHelper::GetOption(Skills, element, view->Options);
    GameHelper::GetOption(Options, branch, Ref<ShowContent>(this), element, view->Options);
    return view;
}

RECORD_FIELDS_OF(ShowContent, ShowStrs, TrackImage, IsScreenTextShow, TriggerContents, IsConfirmClose, IsUseSelectTab,
                 Skills, Options, ConfirmFuncs, Id, OverrideName, OverrideCharaSprite, OverrideSpeaker)

bool BranchContent::Check(const Ref<MapUnitElement>& element) const
{
    // A dialogue without pages is refused even when its checks hold.
    return !Contents.empty() && MapEventHelper::IsReach(Checks, element);
}

Ref<ShowContent> BranchContent::PageAfter(const Ref<ShowContent>& page) const
{
    auto found = std::find(Contents.begin(), Contents.end(), page);
    // The order matters: the iterator moves on only if the page was found, and is read only if it
    // is not past the end. With ids "", "", "x", the first page leads to the second, but the
    // second leads to none, since the third has an id. A null entry also ends the chain.
    if (found == Contents.end() || ++found == Contents.end() || !*found || !(*found)->Id.empty())
        return nullptr;
    return *found;
}

RECORD_FIELDS_OF(BranchContent, IsUseOrginSelect, IsNoMoveCamera, Checks, Name, IsUseRealScene, Speaker, CharaSprite,
                 CharaObj, SceneSprite, SceneBgObj, Contents)

Task<> ShowContentOption::Run(Ref<MapUnitElement> element)
{
    if (Data->Check(element))
        co_await BattleHelper::Action(Data, element);
}

FIELDS_OF(ShowContentOption, BaseOption, Data)

Task<> SwitchContentOption::Run(Ref<MapUnitElement>) { return UIMapEventPanel::Instance()->ShowSessionContent(TargetId); }

FIELDS_OF(SwitchContentOption, BaseOption, TargetId)
