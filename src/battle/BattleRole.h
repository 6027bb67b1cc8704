#pragma once

#include "battle/BattleActionData.h"
#include "skills/Kinds.h"

class HeroRoleData;
class NpcRoleData;
class RoleData;
class RoleModel;

// A role as it fights. The investigator and NPCs keep theirs on the map too, where effects act on it.
class BattleRole : public Object
{
public:
    BattleRole();

    Ref<RoleData> Data;
    Weak<RoleModel> Model;
    Ref<BattlePlanActionData> CurrentPlanActionData;
    bool IsActionDecision = false;
    Ref<BattleActiveBehaviorData> CurrentBehaviourData;
    Ref<BattleDefenseActionData> CurrentDefenseData;
    Ref<DiceResultData> RollConDice;
    Ref<DiceResultData> RollAgiDice;
    Ref<DiceResultData> RollPowDice;
    std::vector<Ref<BattleSkillData>> Skills;
    bool IsHero = true;
    int32_t PositionInBattle = -1;

    // It is carrying out its choice for this round of a battle.
    bool IsActing() const;
    virtual void Install();
    // The same after a load, or with another model.
    virtual void Reload();
    virtual bool IsAlly() const { return IsHero; }
    virtual bool IsDeath() const;
    // Dead, or not awake.
    bool IsUnableAct() const;

    // --- Wounds (Wounds.cpp) ---

    // With all that follows: the last one is death.
    virtual Task<> SetLiftState(ELifeState state);
    // Nobody faints outside a battle.
    virtual Task<> SetAbnormalState(EAbnormalState state);
    virtual Task<> OnHit(Ref<BattleRole> attacker, int32_t damage, Ref<ItemData> weapon);
    // Whoever has all his hit points again gets over a wound.
    virtual Task<> RecoverSelf(int32_t value);
    // Hit points lost without a hit. Wounds follow from them.
    virtual Task<> SetDamage(uint32_t damage);

    // These four take the change with its sign.
    virtual Task<> RecoverSan(int32_t) { return {}; }
    virtual Task<> ReduceSan(int32_t) { return {}; }
    virtual Task<> RecoverMp(int32_t) { return {}; }
    virtual Task<> ReduceMp(int32_t) { return {}; }
    virtual Task<> TriggerBuffs(ESkillModuleType, EBuffTriggerType) { return {}; }
    // What its clothes and weapons do whenever it attacks.
    virtual Task<> TriggerEquipsAttackEffect() { return {}; }
    // What they do before it rolls this skill.
    virtual Task<> TriggerEquipsSkillUsageEffect(int32_t skillId);
    // A battle card, by its id.
    virtual Task<> AddSkill(int32_t) { return {}; }
    virtual Task<> RemoveSkill(int32_t) { return {}; }
    // In its hands, in its bag and on its body.
    std::vector<Ref<ItemData>> AllItem() const;
    // Takes all of it, and offers it to the player.
    Task<> GetAllItem();
    // The item is gone: whoever was about to use it is not any more.
    virtual void ClearBattleItemUsage(const Ref<ItemData>&) {}

    void Describe(Fields& f) override;
};

class BattlePlayerRole final : public BattleRole
{
public:
    // As a copy of the investigator whom the player has chosen.
    void Install() override;
    Ref<HeroRoleData> HeroData() const;
    void SetHeroData(const Ref<HeroRoleData>& data);
    // Makes somebody else of the investigator: the role of this row.
    virtual Task<> ReplaceData(int32_t /*id*/, bool /*isInheritAttr*/, bool /*isInheritItem*/) { return {}; }
};

class BattleNpcRole final : public BattleRole
{
public:
    BattleNpcRole() { IsHero = false; }

    using BattleRole::Install;
    void Install(const Ref<RoleData>& data);
    Ref<NpcRoleData> NpcData() const;
};
