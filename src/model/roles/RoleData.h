#pragma once

#include "engine/task/Task.h"
#include "model/roles/AdditionalDiceData.h"
#include "model/roles/DiceValueData.h"
#include "model/roles/HeroAttr.h"
#include "model/roles/InterestSkill.h"
#include "skills/Kinds.h"

class BattleBaseAI;
class BattleRole;
class BattleSkillData;
class BuffData;
class ItemData;
class SpecialityConfig;
class SpecialityData;
class UIDialogBoxElement;
namespace sheets {
struct RoleSetSheet;
}

// How a role hides, and whom it sees through.
struct RoleExploseStateData
{
    ERoleHideState HideState = ERoleHideState::Normal;
    ERoleDetectionState DetectionState = ERoleDetectionState::Normal;

    void Describe(Fields& f);
};

// Everything that a role is and has: an investigator, an NPC, a monster.
//
// Whatever changes a value through the operations below keeps the rest in step: limits, maxima, the battle log, what
// the map shows, and the death of the investigator.
class RoleData : public Object, public AdditionalDice
{
public:
    static constexpr int32_t INIT_STAGEPOWER = 5;
    static constexpr int32_t BareHands = 100;
    static constexpr int32_t StrikeBackCard = 101;

    int32_t Id = 0;
    Weak<BattleRole> Role;
    // None for a role that a player made, and after a load until Reload.
    Ref<sheets::RoleSetSheet> Sheet;
    RoleExploseStateData ExploseStateData;
    Ref<BattleBaseAI> AI;
    std::string Res;
    std::string HeadIcon;
    Weak<UIDialogBoxElement> DialogBox;
    std::string Descripion;
    // Beating it is remembered.
    bool IsAchievement = false;
    std::string RoleName;
    std::string NameInBattle;
    std::string ProfName;
    int32_t ProfId = 0;
    std::vector<ERoleTag> Tags;
    ESex Sex = ESex::None;
    int32_t Age = 0;
    // Of investigators whom players make: nobody asks, but some enemies take years away.
    static constexpr int32_t UsualAge = 35;
    float Gold = 0;
    uint32_t Hp = 0, MaxHp = 0;
    uint32_t Mp = 0, MaxMp = 0;
    int32_t MaxSan = 0;
    int32_t StagePower = 0;
    int32_t ExtraPower = 0;
    int32_t Bullet = 0;
    int32_t Armor = 0;
    float AlertDis = 5;
    float ActionSpeed = 1.5f;
    int32_t AutoRecoverHpInBattle = 0, AutoRecoverSanInBattle = 0, AutoRecoverMpInBattle = 0;
    int32_t ActionCountPerRound = 1;
    EAbnormalState AbnormalState = EAbnormalState::None;
    OrderedMap<EPlanState, EDiceResult> PlanStates;
    std::vector<ERoleBody> BodyDisables;
    std::vector<Ref<BuffData>> BuffList;
    HeroAttr Attribute;
    std::vector<int32_t> ProfessionIds;
    std::vector<Ref<InterestSkill>> InterestSkills;
    std::vector<Ref<BattleSkillData>> BattleSkills;
    Ref<BattleSkillData> StrikeBackSkill;
    DiceValueData DamageBonus;

    // An item is in one of these places at a time. Slots of weapons may be empty.
    Ref<ItemData> HoldWeapon;
    Ref<ItemData> BaseWeapon;
    std::vector<Ref<ItemData>> Weapons;
    std::vector<Ref<ItemData>> Equips;
    std::vector<Ref<ItemData>> BagItems;

    // By id, an entry for each of its effects. An id whose list is still empty counts as held.
    OrderedMap<int32_t, std::vector<Ref<SpecialityData>>> Specialities;
    std::vector<int32_t> ImmunizationBuffs;
    std::vector<int32_t> BannedBattleSkill;
    OrderedMap<EExploreSkill, int32_t> SpecialityCheckSkillEffectTable;
    OrderedMap<int32_t, OrderedMap<int32_t, int32_t>> SkillOptionAccumulateTable;
    // Made by the player: it has no row.
    bool IsCustomRole = false;
    bool IsPenetrationImmunity = false;

    std::string Name() const;
    // Without the number that tells him from others in a battle.
    std::string NameAlone() const;
    // "the Latecomer", for who has no name of his own.
    std::string NameInSentence() const;
    std::string Des() const;
    std::string ProfessionName() const;
    uint32_t HpRecoverRate() const { return Attribute.HpRecoverRate(); }
    uint32_t MpRecoverRate() const { return Attribute.MpRecoverRate(); }
    int32_t SanRecoverRate() const { return Attribute.SanRecoverRate(); }
    int32_t MaxPower() const { return ExtraPower + INIT_STAGEPOWER; }
    bool IsInvestigator() const;
    // None if the role hasn't learned it.
    Ref<InterestSkill> FindSkill(EExploreSkill id) const;

    // --- Set-up (RoleData.cpp) ---

    // Fills a new role from its row; an id without one changes nothing.
    void LoadConfigData(int32_t id);
    // A battle role takes this data: all points are full, everything is ready for play, and what the role wears from the
    // start has its effect.
    virtual void Install(const Ref<BattleRole>& role);
    // The same after a load: points stay as they were saved.
    virtual void Reload(const Ref<BattleRole>& role);
    void FreshData(bool isReload);
    void InitBaseData();
    void InitAllInterestSkill();
    void InitAllAttr();
    Task<> ReloadBuffFX();

    // --- Values (RoleValues.cpp) ---

    int32_t San() const { return _san; }
    // The investigator dies of 0, unless a battle is on: that settles its deaths itself.
    void SetSan(int32_t value);
    ELifeState LifeState() const { return _lifeState; }
    void SetLifeState(ELifeState value);

    // Amounts are texts, as options and effects have them; what is no number changes nothing. Of the three kinds all
    // that are not None change.
    Task<> ChangeDataValue(ERoleExtraAttribute curAttrType, EHeroAttribute heroAttr, EExploreSkill skillType,
                           std::string addValue, std::string param);
    // With "none" as `param` a change of sanity leaves no mark.
    Task<> ChangeRoleExtraAttribute(ERoleExtraAttribute curAttrType, std::string addValue, std::string param);
    Task<> ChangeHeroAttribute(EHeroAttribute heroAttr, int32_t addValue);
    Task<> ChangeSkillValue(EExploreSkill skillType, int32_t addValue, bool showChangeTip);
    void SetGold(float value);
    // Adds to the most action points that the role can have; take the same number away to undo it.
    void SetExtraPower(int32_t powerVaule);
    void RecoverAttrOnRest();
    int32_t GetRoleExtraAttrValue(ERoleExtraAttribute type) const;
    int32_t GetSkillValue(EExploreSkill id) const;

    // --- Bag and equipment (RoleBag.cpp) ---

    // The first of its kind.
    Ref<ItemData> FindInBag(int32_t id) const;
    // `nodeName` tells where it came from; empty if from the role's own hands.
    Task<> AddItem(int32_t id, std::string nodeName);
    Task<> AddItem(Ref<ItemData> data, std::string nodeName);
    Task<> RemoveItem(int32_t id);
    Task<> RemoveItem(Ref<ItemData> data);
    Task<> AddEquip(int32_t id);
    Task<> AddEquip(Ref<ItemData> data);
    Task<> RemoveEquip(int32_t id);
    Task<> RemoveEquip(Ref<ItemData> data);
    Task<> EquipWeapon(Ref<ItemData> data, int32_t index);
    Task<> UnEquipWeapon(Ref<ItemData> data);
    Task<> HoldOnItem(Ref<ItemData> data);
    Task<> TriggerEquipItemEffect(ESkillTriggerType type, Ref<BattleRole> source);
    Task<> TriggerBrokenAttributeEffect(Ref<BattleRole> role);
    // The role's own and those of what it wears and wields. Temporary dice are spent by being counted.
    int32_t GetAdditionalDiceCount(EDiceValueType type, int32_t id, bool isTemp, bool isPunish);

    // --- Specialities (RoleSpecialities.cpp) ---

    Task<> InitRoleSpeciality();
    // Of passive specialities that were gained before there was a map; once, when a story begins.
    Task<> TakeFirstSteps();
    // What they gave, once more: whoever is made anew has lost it, and would lose it again with the speciality.
    Task<> RegainPassive();
    // What he wears gives him what it has to give, unless it does so already.
    void StartWearing();
    // Refuses those that the role has, or that one of its own excludes. With `isjump` nothing is shown.
    Task<> AddSpeciality(std::vector<int32_t> idList, ESpecialityDropTrigger dropTrigger, bool isjump);
    Task<> RemoveSpeciality(int32_t id);
    Task<> ClearSpeciality();
    // From the same role in another world: they work for this one from now on, with what they gave and took there.
    void TakeOverSpecialities(OrderedMap<int32_t, std::vector<Ref<SpecialityData>>> specialities);
    bool HaveSpeciality(int32_t id) const { return Specialities.Contains(id); }
    bool HaveCounterSpeciality(int32_t id) const;
    // Everything that fires on this occasion; an id above 0 asks for that speciality alone.
    Task<> TriggerSpeciality(int32_t id, ESpecialityTrigger type, SpecialityParam param);
    void ResetAllSpeciality();
    void ResetAllMultiRoomSpeciality();

    void Describe(Fields& f) override;

private:
    void FindSheet();
    void FreshItems(bool isReload);
    void FreshSpecialities();
    Task<> RunPassive(bool isStory, OrderedMap<int32_t, std::vector<Ref<SpecialityData>>> specialities);
    Ref<SpecialityData> NewSpeciality(const Ref<SpecialityConfig>& config);
    Task<> LeaveMark(ESpecialityDropTrigger onGain, ESpecialityDropTrigger onLoss, int32_t amount);
    Task<> ChangeHp(int32_t amount);
    Task<> ChangeStagePower(int32_t amount);
    Task<> GainSpeciality(int32_t id, bool isjump);
    void UpdateMaxValueOnHeroAttributeChange(EHeroAttribute attrType);
    void FollowStrength();

    int32_t _san = 0;
    bool _isPaying = false; // states that wake when effort is spent are at work
    ELifeState _lifeState = ELifeState::None;
};
