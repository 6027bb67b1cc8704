/*
 * Fills the row with the investigator's usable cards and an item entry, and keeps what he picks in
 * his CurrentBehaviourData. A tap on an entry reaches OnSelectAction, which replaces the former
 * action and lets ChooseTargets settle the targets that need no decision. If one is needed,
 * SelectState goes up and taps on characters come in through OnSelectTarget and
 * OnCancelSelectTarget, then AfterTargets brings the display up to date. WhyNot decides over the
 * mask, the refusal of a tap and the explanation alike, so that the three agree.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/cards/UIBattleCharacterElement.h"
#include "ui_battle/choice/BattleChoiceRow.h"

#include <algorithm>

using enum ETargetSelect;

namespace {

bool IsOneOf(ETargetSelect kind, std::initializer_list<ETargetSelect> kinds) { return std::ranges::count(kinds, kind) > 0; }

// The player may have to say who, or which place.
bool IsSingle(ETargetSelect kind) { return IsOneOf(kind, {Enemy_Single, Self_Single, Enemy_Single_Pos, Self_Single_Pos}); }

// What keeps the investigator from playing the card, in his own words; empty if nothing does.
std::string WhyNot(const BattleSkillData& card)
{
    // The first reason wins: a buff that bars the cards in needNerve for now, then a ban in the
    // investigator's own data, and last that nobody living fits the card.
    auto hero = BattleHelper::HeroInfo();
    constexpr int32_t needNerve[] = {102, 105, 106};
    auto buff = BuffHelper::GetBuff(hero, GameConstants::BANPLANSKILL_BUFF_ID);
    if (buff && std::ranges::count(needNerve, card.Id) > 0)
        return Format(Localized("ui_battleui_notnow"), buff->Name());
    if (std::ranges::count(hero->Data->BannedBattleSkill, card.Id) > 0)
        return Localized("ui_battleui_notever");
    // LivingRoles takes true for his own side, hence the negation. With nobody left there, any_of
    // is false and the card counts as useless.
    const auto targets = UIBattlePanel::Instance()->LivingRoles(!BattleHelper::CheckSelectEnemy(card.GetTargetSelect()));
    const bool isOfUse = std::ranges::any_of(targets, [&](auto& target) { return card.Fits(*target); });
    return isOfUse ? "" : Localized("ui_battleui_emptyhands");
}

// More than a question: InstallWeapon works on the card before its aim is read. MayPass runs this
// over the cards until one is playable.
bool IsPlayable(const Ref<BattleSkillData>& card)
{
    auto hero = BattleHelper::HeroInfo();
    if (!card->CheckCanUse(hero))
        return false;
    card->InstallWeapon(hero);
    const auto kind = card->GetTargetSelect();
    // Only single kinds depend on the number of targets. Enemy_Single with a maximum of 0 has no
    // aim, while Enemy_All has one whatever the number.
    const bool hasAim = kind != None && (!IsSingle(kind) || card->GetSkillMaxActionCount(hero->Data) > 0);
    return hasAim && WhyNot(*card).empty();
}

// How many targets the action can have; 0 where there is none.
int32_t MostTargets(const BattleActiveBehaviorData& action)
{
    // An item takes one target. A skill without data takes 0, which makes OnSelectTarget turn away
    // each tap, since 0 >= 0.
    if (action.BehaviorType != BattleActiveBehaviorType::UseSkill)
        return 1;
    return action.SkillData ? action.SkillData->GetSkillMaxActionCount(BattleHelper::HeroInfo()->Data) : 0;
}

bool IsChoosing()
{
    auto fight = BattleHelper::FightContent();
    return fight && fight->IsChoosing();
}

// Some weapons use up what lies in the bag.
bool IsOutOfAmmunition(const BattleActiveBehaviorData& action)
{
    auto weapon = action.SkillData ? action.SkillData->MasterHandWeapon : nullptr;
    return weapon && weapon->HaveBindItemCharge() && weapon->GetCharge(BattleHelper::HeroInfo()->Data) == 0;
}

} // namespace

// Cards that fail CheckCanUse are left out. Those with a reason against them stay under a mask, so
// that the player can still centre them and read it.
Task<> BattleChoiceRow::ShowActionSelections()
{
    Clear();
    _curIndex = 0;
    auto hero = BattleHelper::HeroInfo();
    auto action = hero->CurrentBehaviourData;
    const bool usesItem = action->BehaviorType == BattleActiveBehaviorType::UseItem;
    for (auto& card : hero->Data->BattleSkills) {
        if (!card->CheckCanUse(hero))
            continue;
        // The size before AddEntry is the index the new entry gets: with two entries in the row it
        // is 2. Counting the cards would go wrong once one is skipped.
        if (action->BehaviorType == BattleActiveBehaviorType::UseSkill && action->SkillData &&
            action->SkillData->Id == card->Id)
            _curIndex = static_cast<int32_t>(_entries.size());
        auto entry = AddEntry();
        entry->FreshData(hero, card);
        entry->SetUsageState(WhyNot(*card).empty());
    }
    if (usesItem)
        _curIndex = static_cast<int32_t>(_entries.size());
    AddEntry()->FreshItem(usesItem && action->ItemUsageData ? action->ItemUsageData->Item : nullptr);
    UIBattlePanel::Instance()->SelectState = IsSingle(action->GetTargetSelectType());
    Open();
    return {};
}

void BattleChoiceRow::ExplainCard(const Ref<BattleSkillData>& card)
{
    auto panel = UIBattlePanel::Instance();
    auto action = BattleHelper::HeroInfo()->CurrentBehaviourData;
    std::vector<std::string> lines{card->Des()};
    if (auto aim = BattleHelper::GetLocalization(card->GetTargetSelect()); !aim.empty())
        lines.push_back(Format(Localized("ui_battleui_aim"), aim));
    // Only the chosen card asks for targets. With most = 3 and count = 1 the line gets both
    // numbers, with most = 1 it needs none, and at count = most it goes away.
    const bool isChosen = action->SkillData && action->SkillData->Id == card->Id;
    if (auto reason = WhyNot(*card); !reason.empty())
        lines.push_back(reason);
    else if (const int32_t most = MostTargets(*action), count = action->TargetCount();
             isChosen && panel->SelectState && count < most)
        lines.push_back(most == 1 ? Localized("ui_battleui_picktarget")
                                  : Format(Localized("ui_battleui_picktargets"), count, most));
    Forget(panel->DetailBox->ShowDetailInfo(card->Name(), Join(lines, "\n")));
}

// --- A card, or an item ---

bool BattleChoiceRow::OnSelectAction(const UIBattleSkillElement& element)
{
    // False means that nothing was changed; OnSelect then just centres the entry, which shows the
    // reason.
    if (element.Data && !WhyNot(*element.Data).empty())
        return false;
    auto panel = UIBattlePanel::Instance();
    auto action = BattleHelper::HeroInfo()->CurrentBehaviourData;
    const bool isItem = element.ActiveBehaviorType == BattleActiveBehaviorType::UseItem;
    // Read before the reset below wipes what it compares. FreshItem makes usage data even without
    // an item, so a second tap takes the entry back although no item was picked.
    const bool wasChosen = isItem ? bool(action->ItemUsageData)
                                  : action->SkillData && element.Data && action->SkillData->Id == element.Data->Id;
    panel->SelectState = false;
    action->UnEquipSkill();
    action->IsSelectPosition = false;
    action->ItemUsageData = nullptr;
    // The type has to be set before MostTargets is asked, which would answer 1 for a card
    // otherwise.
    action->BehaviorType = wasChosen ? BattleActiveBehaviorType::None : element.ActiveBehaviorType;
    if (!wasChosen && isItem)
        action->ItemUsageData = element.ItemUsageData;
    else if (!wasChosen && element.Data) {
        action->EquipSkill(element.Data);
        ChooseTargets(*action, element.Data->GetTargetSelect(), MostTargets(*action));
    }
    panel->UpdateCharacterSelectState(BattleHelper::HeroInfo(), false);
    return true;
}

void BattleChoiceRow::ChooseTargets(BattleActiveBehaviorData& action, ETargetSelect kind, int32_t most)
{
    auto panel = UIBattlePanel::Instance();
    auto fight = BattleHelper::FightContent();
    const bool isAlly = !BattleHelper::CheckSelectEnemy(kind);
    const auto living = panel->LivingRoles(isAlly);
    const auto only = panel->CheckSelectOnlyOneRole(most, kind);
    std::vector<TargetPositionData> places;
    for (auto& [slot, role] : isAlly ? fight->AlliesPos : fight->EnemiesPos)
        places.push_back({slot, isAlly});
    auto any = [](const auto& list) { return list[BattleHelper::RandomRange(0, static_cast<int32_t>(list.size()))]; };

    action.Targets.clear();
    action.TargetsPos.clear();
    // Relies on the order of the enum: what comes after Self_Single aims at places and fills
    // TargetsPos, the rest fills Targets.
    action.IsSelectPosition = kind > Self_Single;
    if (kind == Self)
        action.Targets.push_back(BattleHelper::HeroInfo());
    else if (IsSingle(kind) && only && action.IsSelectPosition)
        action.TargetsPos.push_back({only->PositionInBattle, isAlly});
    else if (IsSingle(kind) && only)
        action.Targets.push_back(only);
    else if (IsOneOf(kind, {Enemy_All, Self_All}))
        action.Targets.assign(living.begin(), living.end());
    else if (IsOneOf(kind, {Enemy_Random, Self_Random}) && !living.empty())
        action.Targets.push_back(any(living));
    else if (IsOneOf(kind, {Enemy_All_Pos, Self_All_Pos}))
        action.TargetsPos = places;
    else if (IsOneOf(kind, {Enemy_Random_Pos, Self_Random_Pos}) && !places.empty())
        action.TargetsPos.push_back(any(places));
    panel->SelectState = IsSingle(kind) && !only;
}

// Using an item without having picked one doesn't count. With no cards at all none_of is true, and
// he may pass.
bool BattleChoiceRow::MayPass(const BattleActiveBehaviorData& action)
{
    const bool usesItem = action.ItemUsageData && action.ItemUsageData->Item;
    return !usesItem && std::ranges::none_of(BattleHelper::HeroInfo()->Data->BattleSkills, IsPlayable);
}

// --- Targets ---

void BattleChoiceRow::OnSelectTarget(const Ref<UIBattleCharacterElement>& card)
{
    if (!IsChoosing())
        return;
    auto fight = BattleHelper::FightContent();
    auto role = card->Role;
    if (role)
        fight->CurrentSelectLookRole = role;
    auto action = BattleHelper::HeroInfo()->CurrentBehaviourData;
    if (action->TargetCount() >= MostTargets(*action) || IsOutOfAmmunition(*action))
        return;
    // Duplicates are kept: with a maximum of 3 the same role can fill all three. An empty place
    // goes by the card's own index, an occupied one by the slot the fight gives, and a negative
    // slot adds nothing.
    if (!action->IsSelectPosition) {
        if (role)
            action->Targets.push_back(role);
    } else if (!role)
        action->TargetsPos.push_back({card->Index, !card->IsEnemy});
    else if (const int32_t slot = fight->GetRolePositionIndex(role, role->IsAlly()); slot >= 0)
        action->TargetsPos.push_back({slot, role->IsAlly()});
    AfterTargets();
}

void BattleChoiceRow::OnCancelSelectTarget(const Ref<UIBattleCharacterElement>& card)
{
    if (!IsChoosing())
        return;
    auto action = BattleHelper::HeroInfo()->CurrentBehaviourData;
    // One pick goes per call, so a role picked twice is still a target after one cancel.
    auto removeFirst = [](auto& list, auto matches) {
        if (auto found = std::ranges::find_if(list, matches); found != list.end())
            list.erase(found);
    };
    if (action->IsSelectPosition)
        removeFirst(action->TargetsPos,
                    [&](auto& place) { return place == TargetPositionData{card->Index, !card->IsEnemy}; });
    else
        removeFirst(action->Targets, [&](auto& target) { return target.Lock() == card->Role; });
    AfterTargets();
}

void BattleChoiceRow::AfterTargets()
{
    auto panel = UIBattlePanel::Instance();
    auto hero = BattleHelper::HeroInfo();
    panel->UpdateCharacterSelectState(hero, true);
    panel->BottomBar->UpdateBottomButtons(hero);
    if (panel->ShowType == EShowType::Action)
        UpdateInfoText();
}

void BattleChoiceRow::ClearActionBehaviorSelect()
{
    auto panel = UIBattlePanel::Instance();
    auto hero = BattleHelper::HeroInfo();
    if (!hero)
        return;
    _curIndex = 0;
    panel->SelectState = false;
    // Emptied before the bar is updated, since that reads the action. The marks in the row wait
    // for UpdateMarks.
    hero->CurrentBehaviourData->Clear();
    panel->BottomBar->UpdateBottomButtons(hero);
    panel->UpdateCharacterSelectState(hero, false);
}
