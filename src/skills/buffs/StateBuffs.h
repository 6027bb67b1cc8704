#pragma once

#include "skills/buffs/BaseBuffSkill.h"

// States of the rules, by "other". When each works is told by the row of its buff.
namespace buffs {

// A part of the body that was whole until now. Who has none left dies.
class BodyInjuryBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

class ComaBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

// Marks: the battle looks for them.
class ConfuseBuff final : public BaseBuffSkill
{
};
class FindCoverBuff final : public BaseBuffSkill
{
};

// A penalty die for everything, each time; healed by its layers.
class FractureBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

// Whoever holds the role drinks from it, as long as he lives.
class TwineBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

// 1D3 for each layer, rolled once.
class BleedBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

// 1D3 for each layer, each rolled.
class BurnBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

// A penalty die from the fourth layer on; the seventh kills.
class PoisonBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

// What lives in the role has a battle card of its own.
class ParasitismBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

class PenetrationImmunityBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

// The dead get up again.
class GoldenFingerBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

} // namespace buffs
