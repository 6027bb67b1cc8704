#pragma once

#include "skills/items/BaseItemSkill.h"

// What effects of items do. Most of it is common to items, buffs and cards: see skills/CommonSkill.h.
namespace itemskills {

// --- By "effect" ---

class AttrChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
    Task<> OnReverseAction(ItemSkillUse use) override;
    // Somebody treats this role with the medicine.
    Task<> MedTagSkillOnAction(Ref<BattleRole> target);
};

class SkillChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
    Task<> OnReverseAction(ItemSkillUse use) override;
};

class ItemChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

class BuffChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
    Task<> OnReverseAction(ItemSkillUse use) override;
};

class SpecialityChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

class ArmorChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

// Makes the investigator younger: by a year if his will holds, else by up to ten.
class AddTimeControlBuff final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

// --- By "other", beside the main effect ---

// "othervalue" dice for the check in "otherparam".
template <bool IsTemp, bool IsPunish>
class DiceChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
    Task<> OnReverseAction(ItemSkillUse use) override;
};
using RewardDiceChange = DiceChange<false, false>;
using PunishDiceChange = DiceChange<false, true>;
using TempRewardDiceChange = DiceChange<true, false>;
using TempPunishDiceChange = DiceChange<true, true>;

// A negative "othervalue" is also what the use costs.
class ChargeChange final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

// "otherparam" is the id of something the user wears; "othervalue" and "hittype" say how much armour it gains.
class ChangeEquipArmor final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

// A disguise: the investigator looks like "othervalue" until he uses it again.
class ReplaceModel final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
    Task<> OnReverseAction(ItemSkillUse use) override;
};

// The item's property "othervalue", or its tag with "otherparam:itemtag", reacts with the buffs of whomever it reaches,
// as the table of interactions says.
class AttachItemAttrSkill final : public BaseItemSkill
{
public:
    Task<> OnAction(ItemSkillUse use) override;
};

} // namespace itemskills
