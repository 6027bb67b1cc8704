/*
 * Chooses attacks by item and card together: most scripts empty the hands, draw or work out an
 * attack, and let Wield take the item and play its card. The plan and defence are set before that.
 * TheFilth needs no weapon and goes by the layers of a buff on its opponents, and Huoen attacks
 * only when there is nobody to heal or nothing to heal with. Where a script hands back the task of
 * a helper, the rest of the choice happens when the caller awaits it.
 */
#include "battle/ai/BattleBaseAI.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffHelper.h"

// Scripts that know their weapons: claws, teeth and guns are things in the bag, and each has its card.
namespace {

using namespace GameConstants;
using Plan = EPlanActionType;
using Defence = EDefenseActionType;
using BattleHelper::RandomRange;

// An item and the card played with it. The lists below give the item first, and swapping the two
// would still compile.
struct Attack
{
    int32_t Item, Card;
};

// Any of its attacks, as often as the others.
class NaturalWeapons : public BattleBaseAI
{
protected:
    // The list is taken by value on purpose: the callers return this task without awaiting it, so
    // a reference to their braces would dangle by the time it resumes.
    Task<> StrikeWithAny(std::vector<Attack> attacks)
    {
        co_await UnequipAllWeapon();
        // With three attacks this draws 1 to 3 and takes place 0 to 2. The list must not be empty.
        const auto chosen = attacks[RandomRange(1, static_cast<int32_t>(attacks.size()) + 1) - 1];
        co_await Wield(chosen.Item, chosen.Card);
    }
};

class Ghoul final : public NaturalWeapons
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::ParryProtection, Defence::Dodge);
        return StrikeWithAny({{1023, SHORT_RANGE_ATTACK}, {1024, BITE_SKILL_ID}});
    }
};
REGISTER_CLASS(Ghoul);

class Luonade final : public NaturalWeapons
{
    Task<> OnSelectAction() override
    {
        Stand(Plan::ParryProtection, Defence::Dodge);
        return StrikeWithAny({{1022, CLAW_STRICK_SKILL_ID}, {1021, PUNCTURE_SKILL_ID}});
    }
};
REGISTER_CLASS(Luonade);

class Lion final : public NaturalWeapons
{
    Task<> OnBattleFirstRound() override
    {
        // One locked reference serves all three steps and keeps the role alive between them; each
        // step is finished before the next begins.
        auto self = Self.Lock();
        co_await BuffHelper::AddBuff(self, self, LION_CHECKMIND_BUFF_ID, "");
        co_await BuffHelper::AddBuff(self, self, LION_VIOLENTBODY_BUFF_ID, "");
        co_await BuffHelper::RemoveBuff(self, LION_VIOLENTBUFF_ID);
    }
    Task<> OnSelectAction() override
    {
        Stand(Plan::ParryProtection, Defence::StrikeBack);
        return StrikeWithAny({{1026, CLAW_STRICK_SKILL_ID}, {1027, BITE_SKILL_ID}, {1028, THUMP_SKILL_ID}});
    }
};
REGISTER_CLASS(Lion);

class TheGreedy final : public BattleBaseAI
{
    // It holds on to one at a time, and spits only while it has something left to spit.
    Task<> OnSelectAction() override
    {
        Stand(Plan::None, Defence::None);
        // Counts the buff on anyone of the other side, whoever put it there.
        const bool holds =
            std::ranges::any_of(OtherSide(), [](auto& role) { return BuffHelper::HaveBuff(role, TWINE_BUFF_ID); });
        // Shares of one draw. With nobody held and more than 2 Mp there are ten: 0 to 4 embrace, 5
        // to 7 spit, 8 and 9 strike. While somebody is held, 0 to 2 spit and 3 and 4 strike;
        // without enough Mp as well, only the blow is left.
        const int32_t embraces = holds ? 0 : 5, spits = Self->Data->Mp > 2 ? 3 : 0, blows = 2;
        const int32_t drawn = RandomRange(0, embraces + spits + blows);
        co_await UnequipAllWeapon();
        if (drawn < embraces)
            UseSkill(FindCard(TWINE_SKILL_ID));
        else if (drawn < embraces + spits)
            co_await Wield(30078, MUCUS_SKILL_ID);
        else
            co_await Wield(30077, SHORT_RANGE_ATTACK);
    }
};
REGISTER_CLASS(TheGreedy);

class TheFilth final : public BattleBaseAI
{
    // Three holds, and it swallows.
    Task<> OnSelectAction() override
    {
        Stand(Plan::None, Defence::None);
        Roles ready, free;
        for (auto& role : OtherSide()) {
            if (role->IsDeath())
                continue;
            // A role without the buff has no hold on it yet and counts as 0.
            auto hold = BuffHelper::GetBuff(role, GRAB_BUFF_ID);
            const int32_t holds = hold ? hold->CurLayer : 0;
            if (holds == 3)
                ready.push_back(role);
            else if (holds < 3)
                free.push_back(role);
        }
        // Swallowing goes before grabbing and aims at everyone who is ready. With layers 3, 1 and
        // 0 only the first is swallowed; with 1 and 0 one of the two is drawn and grabbed.
        if (!ready.empty()) {
            UseSkill(FindCard(SWALLOW_SKILL_ID));
            Aim(ready);
        } else if (auto prey = AnyOf(free)) {
            UseSkill(FindCard(GRAB_SKILL_ID));
            Aim({prey});
        }
        return {};
    }
};
REGISTER_CLASS(TheFilth);

class Huoen final : public BattleBaseAI
{
    static constexpr int32_t Knife = 30039, Revolver = 30026, Shotgun = 30027;

    // Looks for the second item only if the first isn't there. None means that healing is out of
    // the question.
    Ref<ItemData> Remedy() const
    {
        auto bandage = FindItem(2002);
        return bandage ? bandage : FindItem(30058);
    }
    // Only to be called once Remedy has found something, as OnSelectAction makes sure. The item is
    // set before the target.
    void Heal(const Ref<BattleRole>& target)
    {
        GameHelper::MyDebug(
            target == Self.Lock() ? "_EnterHealSelfState" : "_EnterHealAllyState, target:" + ToText(target->Data->Id), 5);
        UseItem(Remedy(), EItemUsageType::Normal, 0, 0);
        Aim({target});
    }
    Task<> Attack()
    {
        co_await UnequipAllWeapon();
        // Without bullets it is the knife; otherwise a draw of 0 or 1 picks either gun with equal
        // chance.
        if (Self->Data->Bullet <= 0)
            co_await Wield(Knife, SHORT_RANGE_ATTACK);
        else
            co_await Wield(RandomRange(0, 2) == 0 ? Revolver : Shotgun, LONG_RANGE_ATTACK);
    }

    // Himself first, then his friends, then everybody else.
    Task<> OnSelectAction() override
    {
        Stand(Plan::BeAlert, Defence::None);
        auto self = Self.Lock();
        if (!Remedy())
            return Attack();
        auto patients = OwnSide();
        // The search below stops at the first match, so standing in front is what puts him first.
        // It does no harm if his side lists him a second time.
        patients.insert(patients.begin(), self);
        auto found = std::ranges::find_if(patients, IsBadlyHurt);
        if (found == patients.end())
            return Attack();
        Heal(*found);
        return {};
    }
};
REGISTER_CLASS(Huoen);

} // namespace
