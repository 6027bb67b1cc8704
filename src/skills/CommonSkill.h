#pragma once

#include "engine/data/Fields.h"
#include "engine/task/Task.h"

#include <vector>

class BaseKeyword;
class BattleRole;
class ItemData;

// What a change of an attribute or a skill came to, so that it can be taken back. Whoever has the effect saves it: a
// ring that was put on before a save comes off after it.
class AttributeChangeResult final : public Object
{
public:
    int32_t Id = 0;
    int32_t FinalValue = 0;
    float FinalRatio = 0;

    // Armour or extra damage: he is worth that much only while he wears or bears what gives it. Points that were won or
    // lost stay so.
    bool IsWorth() const;
    void Describe(Fields& f) override;
};

// The changes that effects of items, buffs and cards have in common. Each reads what it needs from its group of
// keywords and goes through the targets one after another; without a group, or without the source or item that it
// needs, it does nothing.
namespace CommonSkill {

using Targets = std::vector<Ref<BattleRole>>;

// "id" (an attribute below 100, else another value of the role; -1 for any attribute), "value" ("5", "1D6", or "1.5f"
// to multiply).
Task<> AttributeChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword,
                       Ref<AttributeChangeResult> result);
Task<> AttributeReverseChange(Targets targets, Ref<BaseKeyword> keyword, Ref<AttributeChangeResult> result);

// "id" (-1 for any), and "value" as above, or "switch" ("1" forbids the skill, "2" allows it).
Task<> SkillChange(Targets targets, Ref<BaseKeyword> keyword, Ref<AttributeChangeResult> result);
Task<> SkillReverseChange(Targets targets, Ref<BaseKeyword> keyword, Ref<AttributeChangeResult> result);

// "id" (0 for the effect's own item, -1 for any), "value" (how many come, or go below 0), "switch" ("1" makes them
// useless, "2" useful again).
Task<> ItemChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword, Ref<ItemData> item);
// "othervalue", for the effect's own item or, with "effect:item", for the first one with that "id".
Task<> ItemChargeChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword, Ref<ItemData> item);

// "id" (-1 for any), "switch" ("0" takes it away, "2" gives it).
Task<> SpecialityChange(Targets targets, Ref<BaseKeyword> keyword);

// "id", "switch" (0 takes the buff away, 1 puts it to rest, 2 gives or wakes it, -1 makes immune to it).
Task<> BuffChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword);
Task<> BuffReverseChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword);

// "value", "hittype" (an EDamageType).
Task<> ArmorChange(Ref<BaseKeyword> keyword, Ref<ItemData> item);

// "othervalue", "otherparam" ("skill-301", "attr-4", absent for every check).
Task<> AdditionalDiceChange(Targets targets, Ref<BaseKeyword> keyword, bool isTemp, bool isPunish, bool isAdd);

} // namespace CommonSkill
