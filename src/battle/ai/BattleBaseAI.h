#pragma once

#include "engine/task/Task.h"
#include "model/Kinds.h"

class BattleRole;
class BattleSkillData;
class ItemData;

// How a role decides in a battle, unless the player does it. This one does nothing; the table names others by class.
class BattleBaseAI : public Object
{
public:
    Weak<BattleRole> Self;

    virtual Task<> OnBattleFirstRound() { return {}; }
    // Chooses a plan, a defence, and a card or an item; perhaps targets, too.
    virtual Task<> OnSelectAction() { return {}; }

    // It fights beside the investigator.
    bool IsAllyAI() const;
    // The whole choice of a round, with targets.
    Task<> EnterAction(Ref<BattleRole> role);

    void Describe(Fields& f) override;

protected:
    void UseSkill(const Ref<BattleSkillData>& card);
    void UseItem(const Ref<ItemData>& item, EItemUsageType usageType, int32_t id, int32_t normalUsageIndex);
    Task<> UnequipAllWeapon();
};
