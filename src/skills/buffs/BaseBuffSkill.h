#pragma once

#include "engine/task/Task.h"
#include "skills/BaseKeyword.h"

class BattleRole;
class BuffData;

// Whom it works on, this once.
struct BuffSkillUse
{
    Ref<BuffData> Buff;
    Ref<BattleRole> Target;
};

// Whether an effect of a buff works right now.
class BaseBuffCheck : public Object
{
public:
    Ref<BaseKeyword> KeywordCfg;

    virtual bool Check(const BuffData&) const { return true; }
};

// "checkparam" is the least number of layers.
class LayerCheck final : public BaseBuffCheck
{
public:
    bool Check(const BuffData& buff) const override;
};

// One effect of one buff on one role. This class itself does nothing but carry an additional effect; see
// skills/buffs/StateBuffs.h and skills/buffs/ValueBuffs.h.
class BaseBuffSkill : public Object
{
public:
    Ref<BaseKeyword> KeywordCfg;
    Ref<BaseBuffCheck> Check;
    // Works after this one.
    Ref<BaseBuffSkill> OtherEffect;
    // Its number within the buff, which remembers by it what the effect did.
    int32_t Index = 0;

    Task<> Run(Ref<BuffData> buff, Ref<BattleRole> target, std::string param);
    // Whether it ever worked or not.
    Task<> ReverseRun(Ref<BuffData> buff, Ref<BattleRole> target, std::string param);

    virtual Task<> OnAction(BuffSkillUse) { return {}; }
    virtual Task<> OnReverseAction(BuffSkillUse) { return {}; }

protected:
    // A second in a bubble over the role's head.
    static Task<> Say(Ref<BattleRole> role, std::string words);
};

// One effect of a buff, or one occasion for its effects or its end.
class FixedBuffKeyword final : public BaseKeyword
{
public:
    // A new effect for one buff; never none.
    Ref<BaseBuffSkill> CreateSkill();
};
