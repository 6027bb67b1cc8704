#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"

#include <vector>

class AttributeChangeResult;
class BaseBuffSkill;
class BattleRole;
class BuffConfig;
class Sprite;

// When one group of a buff's effects works.
struct BuffTriggerData
{
    ESkillModuleType ModuleType = ESkillModuleType::Any;
    EBuffTriggerType TriggerType = EBuffTriggerType::None;
    std::string Param;
};

// What one group does in one place.
struct BuffEffectData
{
    ESkillModuleType ModuleType = ESkillModuleType::Any;
    std::vector<Ref<BaseBuffSkill>> Skills;
};

// When the buff may end by itself, and what has to be rolled for it; nothing if all three are None.
struct BuffDismissData
{
    EBuffTriggerType TriggerType = EBuffTriggerType::None;
    std::string TriggerParam;
    EExploreSkill Skill = EExploreSkill::None;
    EHeroAttribute Attribute = EHeroAttribute::None;
    ERoleExtraAttribute ExtraAttr = ERoleExtraAttribute::None;
};

// A state that a role is in for a while: bleeding, blessed, afraid. It has no clock: it lasts until its layers are used
// up, until a roll shakes it off, or until something takes it away. See skills/buffs/BuffHelper.h.
class BuffData final : public Object
{
public:
    // None if the tables don't have the id any more: then it does nothing.
    Ref<BuffConfig> Config;
    // Who brought it about; forgotten by a save.
    Weak<BattleRole> Source;
    int32_t Id = 0;
    EBuffOverlyingType OverlayType = EBuffOverlyingType::OverlyLayer;
    EBuffType BuffType = EBuffType::None;
    int32_t CurLayer = 0;
    // Effects of items may put it to rest; what it does goes on.
    bool Active = true;
    // The part of the body that this injury is about.
    ERoleBody BodyInjuryType = ERoleBody::None;
    // By group.
    OrderedMap<int32_t, std::vector<BuffEffectData>> Effects;
    OrderedMap<int32_t, std::vector<BuffTriggerData>> Triggers;
    OrderedMap<ESkillModuleType, BuffDismissData> Dismiss;
    std::string FX_Path;
    std::string FX_Name;
    ERolePointType FXPosType = ERolePointType::None;
    EBuffFXPlayType FXPlayType = EBuffFXPlayType::Stable;
    std::string FX_Anim;
    // What its effects did to the role, by their numbers. It is saved, so that an end after a load takes back the same.
    OrderedMap<int32_t, Ref<AttributeChangeResult>> Applied;

    BuffData();
    ~BuffData() override;

    std::string Name() const;
    std::string Description() const;
    Ref<Sprite> Icon() const;
    bool IsHide() const;

    void Install(const Ref<BuffConfig>& config);
    // After a load: everything that follows from its id, and its effect on the model.
    Task<> Reload(Ref<BattleRole> target);
    Task<> ReloadBuffFx(Ref<BattleRole> target);

    // Something happened to the role. Of the groups that wait for this only the first one works.
    Task<> TriggerBuffEffect(Ref<BattleRole> role, ESkillModuleType moduleType, EBuffTriggerType triggerType,
                             std::string param);
    // Takes back whatever it did.
    Task<> TriggerBuffReverseEffect(Ref<BattleRole> role);
    // Whether the role shakes it off on this occasion. The caller then removes it.
    Task<bool> TriggerDismissData(Ref<BattleRole> role, ESkillModuleType moduleType, EBuffTriggerType triggerType);
    // Adds so many layers, or takes them away. Without any left the buff ends.
    Task<> ChangeLayer(Ref<BattleRole> role, int32_t layer);

    void Describe(Fields& f) override;

private:
    void RefreshEffect();
};
