/*
 * Turns authored steps, skills, dialogue choices and dialogues into menu buttons. Each GetOption
 * decides whether its content gets a button, appends it to the caller's list and stores a callback
 * that runs the content on a press. Steps and skills run through Happen, which lets an open option
 * panel offer its buttons again afterwards. Choices run through Choose, which does their steps
 * first and then turns the page.
 */
#include "core/helpers/OperationViewData.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Text.h"
#include "events/MapEventHelper.h"
#include "events/dice/SkillContent.h"
#include "events/talk/BranchContent.h"
#include "map/units/MapUnitElement.h"
#include "services/LocalizationManager.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Buttons live as long as their menu; authored content lives for the whole run. So a button keeps handles to what it
// runs, and reads it when it is pressed. A step whose class nobody knows is an empty entry: the others still run.

namespace {

std::string NameOf(const TrackInfoData& check)
{
    // A description of its own wins over the names of skill and attribute.
    if (!check.Des.empty())
        return Localized(check.Des);
    std::string name;
    if (check.CheckSkill != EExploreSkill::None)
        name = BattleHelper::GetLocalization(check.CheckSkill);
    // Asked after the skill, so the attribute's name replaces the skill's when both are set.
    if (check.CheckAttr != EHeroAttribute::None)
        name = BattleHelper::GetLocalization(check.CheckAttr, true);
    return name.empty() ? "" : Format(Localized("common_optionpanel_useskill_name"), name);
}

std::string DifficultyOf(const TrackInfoData& check)
{
    if (check.CheckDifficulty == EDiceResult::None)
        return Localized("common_jiaohu_wujiandingnandu");
    return Format(Localized("common_jiaohu_jiandingnandu"),
                  "<color=#FFA500>" + BattleHelper::GetLocalization(check.CheckDifficulty) + "</color>");
}

// An event of a unit. There may be more to do with it, as after a tag.
Task<> Happen(Task<> event, Ref<MapUnitElement> element)
{
    // The panel is looked up only after the event has ended, because it may have closed or opened
    // meanwhile. Happen doesn't wait for the new offer.
    co_await event;
    if (auto panel = UIOptionOperationPanel::Existing())
        Forget(panel->OfferAgain(element));
}

// The list and the unit come by value, because the coroutine goes on after its caller has
// returned.
Task<> StartFirst(std::vector<Ref<ShowContentOption>> dialogues, Ref<MapUnitElement> element)
{
    // Checks are made at the press, not when the menu is built. The first dialogue that passes is
    // the only one to run; if none passes, nothing happens.
    for (auto& dialogue : dialogues)
        if (dialogue->Data->Check(element)) {
            co_await dialogue->Run(element);
            co_return;
        }
}

} // namespace

Task<> GameHelper::Choose(Ref<OptionData> choice, Ref<BranchContent> branch, Ref<ShowContent> content,
                          Ref<MapUnitElement> element)
{
    // All steps are finished before a page is looked for, since they can change which dialogue the
    // panel shows.
    co_await MapEventHelper::RunSteps(choice->Funcs, element);
    // A choice that turns to a page itself has said where the dialogue goes on.
    for (auto& step : choice->Funcs)
        if (Cast<SwitchContentOption>(step))
            co_return;
    auto next = branch ? branch->PageAfter(content) : nullptr;
    if (!next)
        co_return;
    // The next page is shown if the panel has no branch or still has this one. Another branch is
    // left alone.
    auto panel = UIMapEventPanel::Instance();
    // Its steps may have begun another dialogue.
    if (!panel->TriggerBranch || panel->TriggerBranch == branch)
        co_await panel->ShowSessionContent(next);
}

bool GameHelper::CheckOptionsEnter(const std::vector<Ref<BaseOption>>& steps, const Ref<MapUnitElement>& element)
{
    // One step that can be entered is enough. An empty list gives false, and so no button.
    return std::any_of(steps.begin(), steps.end(), [&](auto& step) { return step && step->CheckEnter(element); });
}

void GameHelper::GetOption(const std::vector<Ref<BaseOption>>& steps, const std::string& optionName,
                           const std::string& optionDes, const Ref<MapUnitElement>& element,
                           std::vector<OptionViewData>& options)
{
    if (!CheckOptionsEnter(steps, element))
        return;
    // The reference holds only until the list grows again, so a button is filled completely before
    // another is added.
    auto& option = options.emplace_back();
    // Without an authored name the label depends on the unit: one with an Npc gets the first key,
    // and another unit, or none, the second.
    if (!optionName.empty())
        option.OptionName = Localized(optionName);
    else
        option.OptionName =
            Localized(element && element->Npc() ? "event_common_button_duihua" : "event_common_button_diaocha");
    option.OptionDes.FirstDes = optionDes;
    // The callback copies the list and the handle, since the references passed in may be gone by
    // the time of the press.
    option.Callback = [steps, element] { return Happen(BattleHelper::TriggerOpts(steps, element), element); };
}

void GameHelper::GetOption(const std::vector<Ref<SkillContent>>& skills, const Ref<MapUnitElement>& element,
                           std::vector<OptionViewData>& options)
{
    if (!element)
        return;
    for (auto& skill : skills) {
        // A skill needs its condition to hold and CheckEnter to say no. This is the reverse of
        // plain steps, which need a yes from CheckEnter.
        if (!skill || !skill->CheckCondition(element) || skill->CheckEnter(element))
            continue;
        auto& option = options.emplace_back();
        option.OptionName = NameOf(skill->TrackData);
        // No effort and no opponent are passed, so these buttons show the difficulty and the text
        // for an effort of zero.
        option.OptionDes = GetOptionSkillDes(skill);
        option.IsSkillBtn = true;
        option.IsDouble = skill->IsDouble;
        option.Callback = [skill, element] { return Happen(skill->Action(element), element); };
    }
}

void GameHelper::GetOption(const std::vector<Ref<OptionData>>& choices, const Ref<BranchContent>& branch,
                           const Ref<ShowContent>& content, const Ref<MapUnitElement>& element,
                           std::vector<OptionViewData>& options)
{
    for (auto& choice : choices) {
        if (!choice || !MapEventHelper::IsReach(choice->Checks, element))
            continue;
        auto& option = options.emplace_back();
        option.OptionName = Localized(choice->Description);
        // This has to come before the tip is placed. IsSkillBtn starts as false and nothing else
        // here sets it, yet the next line reads it to choose between OtherDes and FirstDes.
        MapEventHelper::Announce(choice->Funcs, option, element);
        (option.IsSkillBtn ? option.OptionDes.OtherDes : option.OptionDes.FirstDes) = Localized(choice->OptionTip);
        option.Callback = [=] { return Choose(choice, branch, content, element); };
    }
}

void GameHelper::GetOption(const std::vector<Ref<ShowContentOption>>& dialogues, const Ref<MapUnitElement>& element,
                           std::vector<OptionViewData>& options)
{
    // All dialogues share one button, and it appears even if none of them would pass its check
    // now; StartFirst finds that out.
    if (dialogues.empty())
        return;
    auto& option = options.emplace_back();
    option.OptionName = Localized("event_common_button_duihua");
    option.Callback = [dialogues, element] { return StartFirst(dialogues, element); };
}

OptionDetailedDes GameHelper::GetOptionSkillDes(const Ref<SkillContent>& content, int32_t effort,
                                                const std::string& against)
{
    auto& check = content->TrackData;
    // The name starts as a placeholder such as "{$SKILL:7}". GetFinalValue has to resolve it
    // before the colour can be replaced, because the placeholder contains no colour.
    std::string name;
    if (check.CheckAttr != EHeroAttribute::None) // before the skill, as in the roll
        name = GetAttrNameEffect(static_cast<int32_t>(check.CheckAttr));
    else if (check.CheckSkill != EExploreSkill::None)
        name = GetSKillNameEffect(static_cast<int32_t>(check.CheckSkill));
    // The colour that names have on parchment is too dark for the menu.
    name = ReplaceAll(LocalizationManager::Instance()->GetFinalValue(name), "#3F789A", "#E9B876");
    OptionDetailedDes des;
    // Up to three lines: the name if there is one, then the opponent or else the difficulty, then
    // the effort. With no name, no opponent and effort 0, two lines remain.
    des.FirstDes =
        (name.empty() ? "" : Format(Localized("common_optionpanel_useskill_name"), name) + "\n") +
        (against.empty() ? DifficultyOf(check) : Format(Localized("common_jiaohu_duikang"), against)) + "\n" +
        (effort > 0 ? Format(Localized("common_door_unlock_des"), effort) : Localized("common_jiaohu_jiandingwuxiaohao"));
    des.SecondDes = Localized(content->IsDouble ? "common_jiaohu_jiandingduoci" : "common_jiaohu_jiandingyici") + "\n" +
                    Localized(content->CanUseLuck ? "common_jiaohu_jiandingranshaoxingyun"
                                                  : "common_jiaohu_jiandingwufaranshaoxingyun");
    des.OtherDes = Localized(content->OtherDes);
    return des;
}
