#pragma once

#include "battle/Kinds.h"
#include "engine/task/Task.h"
#include "model/Kinds.h"

#include <vector>

class BattleRole;
class BattleSkillData;
class ItemData;

// How a role decides in a battle, unless the player does it. This one does nothing; the table names others by class: they
// are in CardScripts.cpp and WeaponScripts.cpp.
//
// What a script asks for and its role doesn't have is no failure: without the card it strikes back at whoever is there,
// and without the weapon it takes what is in its hands.
class BattleBaseAI : public Object
{
public:
    Weak<BattleRole> Self;

    virtual Task<> OnBattleFirstRound() { return {}; }
    // Chooses a plan, a defence, and a card or an item; perhaps targets, too, after that.
    virtual Task<> OnSelectAction() { return {}; }

    // It fights beside the investigator.
    bool IsAllyAI() const;
    // The whole choice of a round, with targets.
    Task<> EnterAction(Ref<BattleRole> role);

    void Describe(Fields& f) override;

protected:
    using Roles = std::vector<Ref<BattleRole>>;

    void Stand(EPlanActionType plan, EDefenseActionType defence);
    void UseSkill(const Ref<BattleSkillData>& card);
    void UseItem(const Ref<ItemData>& item, EItemUsageType usageType, int32_t id, int32_t normalUsageIndex);
    void Aim(const Roles& targets);
    Task<> UnequipAllWeapon();
    // This thing into its main hand, as far as it has it, and then this card.
    Task<> Wield(int32_t itemId, int32_t cardId);

    // By its place in the row of the role; none for none.
    Ref<BattleSkillData> Card(size_t place) const;
    Ref<BattleSkillData> FindCard(int32_t id) const;
    Ref<ItemData> FindItem(int32_t id) const;
    // The investigator's side, or the other one.
    static Roles Side(bool isAllies);
    Roles OwnSide() const { return Side(IsAllyAI()); }
    Roles OtherSide() const { return Side(!IsAllyAI()); }
    static Ref<BattleRole> AnyOf(const Roles& roles);
    static bool IsBadlyHurt(const Ref<BattleRole>& role);

private:
    void ChooseTargets();
    void Add(ETargetSelect kind, int32_t count);
};
