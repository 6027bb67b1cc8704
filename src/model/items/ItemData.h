#pragma once

#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "model/items/ItemArmor.h"
#include "model/items/ItemConfig.h"
#include "model/roles/AdditionalDiceData.h"
#include "model/roles/DiceValueData.h"

#include <optional>

class AttributeChangeResult;
class BaseItemSkill;
class BattleItemUsageData;
class BattleRole;
class DiceResultData;
class RoleData;

// An effect that shows on a role.
struct ItemFXData
{
    std::string FX_Path;
    ERolePointType PosType = ERolePointType::None;
};

using ItemEffects = OrderedMap<Ref<ItemTriggerData>, Ref<BaseItemSkill>>;

// What one outcome of a usage does.
struct ItemEffectData
{
    EDiceResult DiceResult = EDiceResult::None;
    ItemEffects Effects;
    // Whom the player may choose in a battle.
    ETargetSelect TargetType = ETargetSelect::None;

    // Made for exactly this place; Any is a place of its own here.
    bool HaveModuleType(ESkillModuleType type) const;
};

// Something that wearing an item does to its owner right now, by its place among the extra effects, and what it came to.
struct WornEffect
{
    int32_t Index = 0;
    Ref<AttributeChangeResult> Result;

    void Describe(Fields& f);
};

// One thing that a role carries: a weapon, a coat, a bottle, a book.
//
// It lies in exactly one place of its owner, which InState names. Whoever moves it goes through the operations here that
// take the owner: they also do and undo what wearing it does to him.
class ItemData final : public Object, public AdditionalDice
{
public:
    // Install it by its id before anything else.
    explicit ItemData(int32_t id = 0) : Id(id) {}

    bool IsMythological = false;
    int32_t Id = 0;
    // None if the tables don't have the id.
    Ref<ItemConfig> Config;
    EItemInState InState = EItemInState::None;
    // In the order of the row's descriptions; CanUse comes once for each usage.
    std::vector<EItemTag> ItemTags;
    std::vector<EItemAttr> ItemAttr;
    DiceValueData DamageValue;
    EAttackType AttackType = EAttackType::None;
    EDamageType DamageType = EDamageType::ColdWeapon;
    EAttackEffectType AttackEffectType = EAttackEffectType::None;
    OrderedMap<Ref<ItemUsageData>, ItemEffectData> NormalUsageEffect;
    OrderedMap<Ref<ItemUsageData>, std::vector<ItemEffectData>> SkillUsageEffects;
    ItemEffects ExtraEffects;
    // One cost for each kind of trigger.
    OrderedMap<Ref<ItemTriggerData>, int32_t> ChargeCostDic;
    ItemArmor Armor;
    ItemFXData HitFx, BeHitFx, TargetFx;
    bool CanUse = false;
    // Its owner loses it as soon as what he is doing is done.
    bool ToRemove = false;

    // --- What it is (ItemData.cpp) ---

    // Everything from its row: the item is new.
    void Install(const Ref<ItemConfig>& config);
    // The same by its own id.
    void Install();
    // After a load: what follows from the row. Its state stays.
    void Reload();
    Ref<ItemData> Clone() const { return Make<ItemData>(*this); }

    bool HaveTag(EItemTag tag) const;
    bool HaveAttr(EItemAttr attr) const;
    void AddTag(EItemTag tag);
    void AddAttr(EItemAttr attr);
    void RemoveTag(EItemTag tag);
    void RemoveAttr(EItemAttr attr);

    std::string Name() const;
    bool IsBroken() const { return HaveTag(EItemTag::CanRepair) && HaveAttr(EItemAttr::Broken); }
    bool IsHide() const;
    bool IsRangeWeapon() const;
    // The skill that an attack with it rolls; 0 for what is no weapon.
    int32_t WeaponSkillCheck() const;
    bool CheckCanUseInModel(ESkillModuleType moduleType) const;
    bool UnableToUseInBattle() const;

    // --- What it does (ItemEffects.cpp) ---

    // Makes the effects of the row anew.
    void RefreshEffect();

    // --- Charges (ItemCharge.cpp) ---

    // Its own uses. Setting them this way has no consequences but the limits of the row.
    int32_t ChargeCount() const { return _chargeCount; }
    void SetChargeCount(int32_t value);
    // It has charges of its own.
    bool IsShowCharge() const;
    // It belongs to the story, and stays when its single use is spent: that one isn't counted.
    bool IsOnlyTry() const;
    // Its uses come from other things in the bag.
    bool HaveBindItemCharge() const;
    // Its uses are its owner's bullets.
    bool IsUseBullet() const;
    // It can run out at all.
    bool IsExitCharge() const;
    int32_t GetCharge(const Ref<RoleData>& role) const;
    // An item that runs out is taken off, and used up or broken, as its row says.
    Task<> SetCharge(Ref<BattleRole> role, int32_t value);
    // What its use costs, or gives. For several people it is as much as for one.
    Task<> ChangeCharge(Ref<BattleRole> role, int32_t change);
    // Something without charges goes itself.
    Task<> ConsumeItem(Ref<BattleRole> role, int32_t chargeConsumed);

    // --- Putting on and taking off (ItemEquipment.cpp) ---

    // Its owner has worn it from the start: now it does to him what it does. A second time nothing happens.
    Task<> StartWearing(Ref<BattleRole> role);
    Task<> EquipItem(Ref<BattleRole> role);
    Task<> UnEquipItem(Ref<BattleRole> role);
    // Hand 0 is the main one.
    Task<> EquipWeapon(Ref<BattleRole> role, int32_t index);
    Task<> UnEquipWeapon(Ref<BattleRole> role);
    Task<> HoldItem(Ref<BattleRole> role);
    // Out of hand or off the body, wherever it is, into the bag.
    Task<> TakeOff(Ref<BattleRole> role);
    // Takes back whatever wearing it does to its owner. Everything that takes it off calls this.
    Task<> ReverseEquipEffects(Ref<BattleRole> role);
    // Takes it away from its owner; in the middle of his battle action, right after that.
    Task<> RemoveItem(Ref<BattleRole> role);
    // Somebody else takes it while its removal waits: then it leaves its old owner now.
    Task<> LeaveFor(Ref<RoleData> newOwner);
    // After each action of its owner in a battle: what was used up goes now.
    Task<> CheckItemStateAfterActionEnd(Ref<BattleRole> role);

    // --- Work on it (ItemWork.cpp) ---

    // Useless until somebody repairs it.
    void Break();
    // Each rolls a skill first. A failed repair destroys the item.
    Task<> RepairItem(Ref<BattleRole> role);
    Task<> ImproveItem(Ref<BattleRole> role);
    Task<> DecryptItem(Ref<BattleRole> role);

    // --- Using it (ItemUsage.cpp) ---

    using Targets = std::vector<Ref<BattleRole>>;

    // Without a list of targets the user is the target; an empty list is nobody. `ignoreEffect`: it went to an empty
    // place.
    Task<> TriggerNormalUsageEffect(Ref<BattleRole> source, int32_t index, std::optional<Targets> targets,
                                    bool ignoreEffect);
    // Rolls the attribute or skill of this id first.
    Task<> SkillUsageProcess(Ref<BattleRole> source, EItemUsageType usageType, int32_t id, std::optional<Targets> targets,
                             bool ignoreEffect, int32_t rewardDiceCount, int32_t punishDiceCount);
    Task<> TriggerSkillUsageEffect(Ref<BattleRole> source, EItemUsageType usageType, int32_t id,
                                   Ref<DiceResultData> diceResult, std::optional<Targets> targets);
    // Strikes each target with it, as a weapon does.
    Task<> TriggerWeaponEffect(Ref<BattleRole> source, int32_t skillId, Targets targets, Ref<DiceResultData> rollDice,
                               DiceValueData finalDiceValue);
    // With a parameter only those effects that are made for it, such as the id of a skill.
    Task<> TriggerExtraEffect(Ref<BattleRole> source, Targets targets, ESkillTriggerType type, std::string param = "");
    ETargetSelect GetItemUsageTargetTypeInBattle(const Ref<BattleItemUsageData>& data) const;
    bool CheckSkillUsage(EExploreSkill skill) const;
    bool CheckAttrUse(EHeroAttribute attr) const;
    // What it does by outcome when this skill is rolled; empty if it isn't used that way.
    std::vector<ItemEffectData> GetSkillUseEffect(EExploreSkill skill) const;

    // --- Telling about it (ItemDescription.cpp) ---

    std::string WeaponDescribe() const;
    std::string GetDescribeInBattle() const;
    std::string GetChargeCostDescribe() const;

    void Describe(Fields& f) override;

private:
    ItemEffectData GetItemEffectData(const ItemKeywords& effectTable, int32_t index, EDiceResult diceResult) const;
    void UpdateChargeCost(const Ref<ItemTriggerData>& trigger, const Ref<BaseItemSkill>& effect);
    Task<> RunEquipEffects(Ref<BattleRole> role);
    Task<> SetBoundCharge(Ref<BattleRole> role, int32_t value);
    Task<> SpendBullets(Ref<BattleRole> role, int32_t value);
    Task<> Leave(Ref<BattleRole> role);
    // Its last charge is gone.
    Task<> UseUp(Ref<BattleRole> role);
    // The extra dice that it brings to the check of its own use; those for one roll are spent by this.
    int32_t CountOwnDice(EDiceValueType type, int32_t id);
    Task<> RollUsage(Ref<BattleRole> source, Ref<DiceResultData> dice);
    const std::vector<ItemEffectData>* FindSkillUsage(EItemUsageType type, int32_t id) const;
    Task<> AfterUse(Ref<BattleRole> source);
    // On the screen that shows it, if it is open.
    void FreshShownItem();

    int32_t _chargeCount = 0;
    class Payment;
    bool _isPaid = false; // by one of those whom its use reaches
    // None while nobody wears it. A role's row names what it wears, and that works from its first installation on.
    std::optional<std::vector<WornEffect>> _wornEffects;
    // Whoever loses it as soon as his action is done.
    Weak<BattleRole> _loser;
};
