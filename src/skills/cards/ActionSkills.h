#pragma once

#include "engine/task/Task.h"
#include "skills/cards/CardResFactory.h"

class BattleRole;
class DiceResultData;

// One effect of a battle card; its keyword says which. The classes are in ActionSkills.cpp.
class ActionSkill : public Object
{
public:
    Ref<ActionSkillKeyword> KeywordCfg;

    virtual Task<> Use(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData> dice) = 0;

    // Whether there is any use in trying it on the target.
    virtual bool Fits(const BattleRole& /*target*/) const { return true; }

    // Whether it does any good, after this roll of whoever uses it.
    virtual bool Helps(const DiceResultData& /*dice*/) const { return true; }

    // None for an unknown keyword: the card does without.
    static Ref<ActionSkill> Create(const Ref<ActionSkillKeyword>& keyword);
};
