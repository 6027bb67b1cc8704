/*
 * Holds the effects a battle card can have, one class for each value of the keyword's "effect".
 * They are hidden in this file and made only by ActionSkill::Create, which also gives them the
 * keyword that Use reads its numbers from. Fits and Helps can be asked beforehand, without
 * changing anything; Use then does the work with the dice already rolled.
 */
#include "skills/cards/ActionSkills.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "skills/CommonSkill.h"
#include "ui_explore/items/UIRewardPanel.h"

namespace {

class AttrSkill final : public ActionSkill
{
    Task<> Use(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData>) override
    {
        // The result object serves this call alone and isn't kept, so nothing here can reverse the
        // change later.
        return CommonSkill::AttributeChange(unit, {target}, KeywordCfg, Make<AttributeChangeResult>());
    }
};

class BuffSkill final : public ActionSkill
{
    Task<> Use(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData>) override
    {
        return CommonSkill::BuffChange(unit, {target}, KeywordCfg);
    }
};

// Uses up "value" charges of the investigator's item "target".
class ConsumeItemSkill final : public ActionSkill
{
    Task<> Use(Ref<BattleRole> unit, Ref<BattleRole>, Ref<DiceResultData>) override
    {
        auto hero = BattleHelper::HeroData();
        int32_t id, charges;
        // Without an investigator, or with either number unreadable, nothing is used up.
        if (!hero || !TryParse(KeywordCfg->GetEffectParams("target"), id) ||
            !TryParse(KeywordCfg->GetEffectParams("value"), charges))
            co_return;
        auto item = hero->FindInBag(id);
        // The bag comes first; an equipped item with that id counts only if the bag has none.
        if (auto worn = std::ranges::find_if(hero->Equips, [&](auto& each) { return each && each->Id == id; });
            !item && worn != hero->Equips.end())
            item = *worn;
        // SetCharge takes the new total, not the difference: 5 charges and a "value" of 2 give 3.
        if (item)
            co_await item->SetCharge(unit, item->GetCharge(unit->Data) - charges);
    }
};

// Takes weapons out of the target's hands, by how well it went.
class DisarmSkill final : public ActionSkill
{
    using Items = std::vector<Ref<ItemData>>;

    // An IsCanGrab of 0 is what lets an item be taken. One without Config can't be, so whatever
    // passes has a Config to read.
    static bool CanBeTaken(const Ref<ItemData>& item) { return item->Config && item->Config->Sheet->IsCanGrab == 0; }

    static Items WeaponsOf(const RoleData& role)
    {
        // A copy, free to be changed by the callers. The held weapon comes last, and empty slots
        // are dropped so that nobody draws a null.
        Items weapons = role.Weapons;
        weapons.push_back(role.HoldWeapon);
        std::erase(weapons, nullptr);
        return weapons;
    }

    bool Fits(const BattleRole& target) const override { return std::ranges::any_of(WeaponsOf(*target.Data), CanBeTaken); }

    static Ref<ItemData> DrawOne(const Items& items)
    {
        // Needs at least one item; Use and Choose check for that before they get here.
        return items[BattleHelper::RandomRange(0, static_cast<int32_t>(items.size()))];
    }

    // Those that go, in this order.
    static Items Choose(Items weapons, EDiceResult result)
    {
        // Drawn before the filter below, so it may also be a weapon that can't be taken.
        if (result == EDiceResult::GreatFail)
            return {DrawOne(weapons)};
        if (!BattleHelper::IsSuccess(result))
            return {};
        std::erase_if(weapons, [](auto& weapon) { return !CanBeTaken(weapon); });
        // A plain success takes one at random, a great one all that can be taken, in reverse: the
        // held weapon first.
        if (result != EDiceResult::GreatSuccess && !weapons.empty())
            return {DrawOne(weapons)};
        std::ranges::reverse(weapons);
        return weapons;
    }

    // With what it takes to use it.
    static Task<Items> TakeAway(Ref<BattleRole> target, Ref<ItemData> weapon)
    {
        Items booty{weapon};
        // Finds the bound items in the bag before the loop below starts to remove anything.
        for (auto& [id, ratio] : weapon->Config->BindChargeItems)
            if (auto bound = target->Data->FindInBag(id); bound && CanBeTaken(bound))
                booty.push_back(bound);
        for (const auto& item : Items(booty))
            co_await item->RemoveItem(target);
        co_return booty;
    }

    Task<> Use(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData> dice) override
    {
        const auto result = dice->Result;
        Items booty, taken;
        // Taken before any weapon goes, because the log at the end still has to know whether the
        // target was armed at all.
        const auto weapons = WeaponsOf(*target->Data);
        for (const auto& weapon : weapons.empty() ? Items() : Choose(weapons, result)) {
            // Only the player's side picks up what falls.
            if (!unit->IsAlly() || !BattleHelper::IsSuccess(result)) {
                // Otherwise the weapon only leaves the hand: nothing enters the booty and no
                // reward panel opens.
                co_await weapon->UnEquipWeapon(target);
                continue;
            }
            const auto items = co_await TakeAway(target, weapon);
            booty.insert(booty.end(), items.begin(), items.end());
        }
        if (!booty.empty()) {
            co_await UIRewardPanel::Instance()->ShowReward(booty);
            // Read after the panel has been awaited. The log names these items, not the whole
            // booty.
            taken = UIRewardPanel::Instance()->RewardItems;
        }
        target->CurrentBehaviourData->ReloadWeapon();

        auto fight = BattleHelper::FightContent();
        if (!fight)
            co_return;
        for (const auto& item : taken)
            fight->LogRecorder->AddDisarmSkillLog(unit, target, item, result);
        // With nothing taken there is still one entry. A great failure against an armed target is
        // logged as Fail; against an unarmed one the result stays as rolled.
        if (taken.empty())
            fight->LogRecorder->AddDisarmSkillLog(
                unit, target, nullptr, BattleHelper::IsSuccess(result) || weapons.empty() ? result : EDiceResult::Fail);
    }
};

// Care for the wounded; "value" is how much it heals. The best hands lift whoever lies near death.
class MedicineSkill final : public ActionSkill
{
    bool Helps(const DiceResultData& dice) const override { return dice.IsSuccess(); }

    Task<> Use(Ref<BattleRole>, Ref<BattleRole> target, Ref<DiceResultData> dice) override
    {
        using enum ELifeState;
        const DiceValueData care(KeywordCfg->GetEffectParams("value"));
        const auto state = target->Data->LifeState();
        if (state == Death)
            co_return;
        // A great failure hurts by as much as it would have healed. The floor of 0 matters because
        // a negative number would turn into a huge one as uint32_t.
        if (dice->Result == EDiceResult::GreatFail)
            co_return co_await target->SetDamage(static_cast<uint32_t>(std::max(care.GetValue(), 0)));
        if (!dice->IsSuccess())
            co_return;
        const bool isGreat = dice->Result == EDiceResult::GreatSuccess;
        // Returns here, so one use never lifts the target by two states. With "1D3" a great
        // success recovers 3, a plain one just 1.
        if (state == NearDeath) {
            co_await target->SetLiftState(isGreat ? SlightWound : SevereWound);
            co_return co_await target->RecoverSelf(isGreat ? care.GetValue(true) : 1);
        }
        if (state == SevereWound)
            co_await target->SetLiftState(isGreat ? None : SlightWound);
        // With "1D3" a great success heals 2 * 3 = 6, a plain one what the die shows.
        co_await target->RecoverSelf(isGreat ? 2 * care.GetValue(true) : care.GetValue());
    }
};

// The text must match exactly; anything else gives null.
Ref<ActionSkill> New(const std::string& effect)
{
    if (effect == "attr")
        return Make<AttrSkill>();
    if (effect == "buff")
        return Make<BuffSkill>();
    if (effect == "consumeitem")
        return Make<ConsumeItemSkill>();
    if (effect == "disarm")
        return Make<DisarmSkill>();
    if (effect == "medicine")
        return Make<MedicineSkill>();
    return nullptr;
}

} // namespace

Ref<ActionSkill> ActionSkill::Create(const Ref<ActionSkillKeyword>& keyword)
{
    // The keyword is set only after construction, so a constructor of these classes can't read it.
    // RefreshEffect leaves out the nulls.
    auto skill = New(keyword->GetEffectParams("effect"));
    if (skill)
        skill->KeywordCfg = keyword;
    return skill;
}
