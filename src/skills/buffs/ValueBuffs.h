#pragma once

#include "skills/buffs/BaseBuffSkill.h"

namespace buffs {

// --- By "effect"; see skills/CommonSkill.h for their keywords ---

class AttrChangeBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

class SkillChangeBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

class BuffChangeBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

// Its own buff gains or loses "value" layers.
class BuffLayeraChangeBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

// --- By "other" ---

// Too unsteady to shoot.
class BanPlanSkillBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

// Grows younger: first a child, and at last nobody.
class TimeControlBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;

private:
    Task<> UpdateAgeModel(BuffSkillUse use);
    Task<> UpdateBattleResult(BuffSkillUse use);

    bool _modelReplaced = false;
    bool _battleLoseTrigger = false;
};

// Each time it hits harder, and better.
class LionViolentBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
    Task<> OnReverseAction(BuffSkillUse use) override;
};

// Its will may end that frenzy.
class LionCheckMindBuff final : public BaseBuffSkill
{
public:
    Task<> OnAction(BuffSkillUse use) override;
};

class LionClearMindBuff final : public BaseBuffSkill
{
};

} // namespace buffs
