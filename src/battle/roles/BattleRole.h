#pragma once

#include "battle/actions/BattleActionData.h"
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
    Ref<DiceResultData> RollConDice = Make<DiceResultData>();
    Ref<DiceResultData> RollAgiDice = Make<DiceResultData>();
    Ref<DiceResultData> RollPowDice = Make<DiceResultData>();
    std::vector<Ref<BattleSkillData>> Skills;
    bool IsHero = true;
    // Its slot on its side.
    int32_t PositionInBattle = -1;
    // The player still reads of the blow that will have been its last.
    bool IsDying = false;

    // It is carrying out its choice for this round of a battle.
    bool IsActing() const;
    virtual void Install();
    // The same after a load, or with another model.
    virtual void Reload();
    // After a battle, or when it is carried out of one: its figure there is gone.
    virtual void UnInstall();
    // On the investigator's side.
    bool IsAlly() const;
    virtual bool IsDeath() const;
    // Dead, or not awake.
    bool IsUnableAct() const;

    // --- The steps of a round (BattleSteps.cpp) ---

    virtual Task<> OnBattleFirstRound();
    // What it recovers each round, and its checks against a coma and confusion.
    void OnRecoverConCheckOver();
    void InstallConCheck();
    void InstallPowCheck();
    bool CheckComaNeedConCheck() const;
    void OnComaConCheckOver();
    void OnConfusePowCheckOver();
    void InstallPlanCheck();
    // Until it has chosen what to do.
    Task<> ActionSelect(Ref<BattleRole> role);
    virtual Task<> OnSelectBehavirAction(Ref<BattleRole> role);
    void InstallAgilityCheck();
    Task<> OnPlanAcion();
    Task<> ResultAction();
    Task<> ActionStart();
    Task<> ActionEnd();

    // --- Wounds (Wounds.cpp) ---

    // Its movement when it strikes; nobody waits for it.
    virtual Task<> OnAttack(Ref<BattleRole> target, int32_t damage);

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
    virtual Task<> RecoverSan(int32_t value);
    virtual Task<> ReduceSan(int32_t value);
    virtual Task<> RecoverMp(int32_t value);
    virtual Task<> ReduceMp(int32_t value);

    // --- What it has with it (RoleHooks.cpp) ---

    virtual Task<> TriggerBuffs(ESkillModuleType module, EBuffTriggerType trigger);
    Task<> TriggerEquipItemsEffect(ESkillTriggerType type);
    Task<> TriggerEquipBrokenEffect();
    // What its clothes and weapons do whenever it attacks.
    virtual Task<> TriggerEquipsAttackEffect();
    // What they do before it rolls this skill.
    virtual Task<> TriggerEquipsSkillUsageEffect(int32_t skillId);
    void PlayEquipsAndWeaponsHitEffect();
    // A battle card, by its id.
    virtual Task<> AddSkill(int32_t id);
    virtual Task<> RemoveSkill(int32_t id);
    // In its hands, in its bag and on its body.
    std::vector<Ref<ItemData>> AllItem() const;
    bool HaveItem(int32_t id) const;
    // Takes all of it, and offers it to the player.
    Task<> GetAllItem();
    // What was taken from it. It keeps what the player leaves there.
    Task<> Offer(std::vector<Ref<ItemData>> taken);
    // The item is gone: whoever was about to use it is not any more.
    virtual void ClearBattleItemUsage(const Ref<ItemData>& item);

    void Describe(Fields& f) override;

private:
    void InstallRecords();
    Task<> Recover();
    Task<> Gain(ERoleExtraAttribute type, int32_t value);
    Task<> Lose(ERoleExtraAttribute type, int32_t value);
};

class BattlePlayerRole final : public BattleRole
{
public:
    // As a copy of the investigator whom the player has chosen.
    void Install() override;
    Ref<HeroRoleData> HeroData() const;
    void SetHeroData(const Ref<HeroRoleData>& data);
    // Makes somebody else of the investigator: the role of this row.
    Task<> ReplaceData(int32_t id, bool isInheritAttr, bool isInheritItem);
};

class BattleNpcRole final : public BattleRole
{
public:
    BattleNpcRole() { IsHero = false; }

    using BattleRole::Install;
    void Install(const Ref<RoleData>& data);
    Ref<NpcRoleData> NpcData() const;
    // These ask how it decides.
    Task<> OnBattleFirstRound() override;
    Task<> OnSelectBehavirAction(Ref<BattleRole> role) override;
};
