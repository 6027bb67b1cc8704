#pragma once

#include "battle/Kinds.h"
#include "engine/task/Task.h"

#include <vector>

class AttributeChangeResult;
class BaseItemUsageCheck;
class BaseKeyword;
class BattleRole;
class ItemData;

// Who uses what on whom, this once.
struct ItemSkillUse
{
    Ref<ItemData> Item; // none on the way back
    Ref<BattleRole> Unit;
    std::vector<Ref<BattleRole>> Targets;
};

// One effect of one item. This class itself does nothing but carry an additional effect; see skills/items/ItemSkills.h.
class BaseItemSkill : public Object
{
public:
    // Its use is a blow with the item, not an effect; ItemData strikes it.
    bool TriggerWeaponEffect = false;
    // It chooses for itself whom it reaches.
    ETargetSelect EffectTargetSelect = ETargetSelect::None;
    // Shared with every other item of the kind.
    Ref<BaseKeyword> KeywordCfg;
    Ref<BaseItemUsageCheck> Check;
    // Works after this one, on the same roles.
    Ref<BaseItemSkill> OtherSkill;
    // What the last run changed of an attribute or a skill, for the way back. Its item saves it: this object is made
    // anew after a load.
    Ref<AttributeChangeResult> Result;

    BaseItemSkill();
    ~BaseItemSkill() override;

    virtual void Install(const Ref<BaseKeyword>& keywordCfg);

    Task<> Run(Ref<ItemData> item, Ref<BattleRole> unit, std::vector<Ref<BattleRole>> targets);
    // Takes back what the last run changed.
    Task<> ReverseRun(Ref<BattleRole> unit, Ref<BattleRole> target);

    virtual Task<> OnAction(ItemSkillUse) { return {}; }
    virtual Task<> OnReverseAction(ItemSkillUse) { return {}; }
};
