/*
 * Turns the words of a buff's keyword into effect objects, and runs or undoes them. CreateSkill
 * builds a main effect, with a layer check and one additional effect where the keyword asks for
 * them, and all of these share that keyword. Run and ReverseRun call the main effect first and the
 * additional one after it.
 */
#include "skills/buffs/BaseBuffSkill.h"

#include "battle/roles/BattleRole.h"
#include "engine/base/Text.h"
#include "map/people/RoleModel.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/StateBuffs.h"
#include "skills/buffs/ValueBuffs.h"
#include "story/DialogBoxData.h"

// A "checkparam" that can't be parsed fails the check. With 3 in it, two layers fail and three
// pass.
bool LayerCheck::Check(const BuffData& buff) const
{
    int32_t layers;
    return TryParse(KeywordCfg->GetEffectParams("checkparam"), layers) && buff.CurLayer >= layers;
}

Task<> BaseBuffSkill::Run(Ref<BuffData> buff, Ref<BattleRole> target, std::string)
{
    // A failed check stops the additional effect as well. That one is called by OnAction directly,
    // so a check of its own would not be asked.
    if (!buff || !target || (Check && !Check->Check(*buff)))
        co_return;
    co_await OnAction({buff, target});
    if (OtherEffect)
        co_await OtherEffect->OnAction({buff, target});
}

// The check is not asked here: the layers may have changed since the effect worked, and what it
// did must still be undone.
Task<> BaseBuffSkill::ReverseRun(Ref<BuffData> buff, Ref<BattleRole> target, std::string)
{
    if (!buff || !target)
        co_return;
    co_await OnReverseAction({buff, target});
    if (OtherEffect)
        co_await OtherEffect->OnReverseAction({buff, target});
}

Task<> BaseBuffSkill::Say(Ref<BattleRole> role, std::string words)
{
    DialogBoxData bubble;
    bubble.Time = 1;
    bubble.Des = words;
    if (auto model = role->Model.Lock())
        co_await model->ShowDialog(bubble, false);
}

// --- By their words ---

using namespace buffs;

// An unknown word gives the plain base class rather than null, so CreateSkill can set its fields
// without asking and still hang an additional effect on it.
static Ref<BaseBuffSkill> CreateMain(const std::string& effect)
{
    if (effect == "attr")
        return Make<AttrChangeBuff>();
    if (effect == "skill")
        return Make<SkillChangeBuff>();
    if (effect == "buff")
        return Make<BuffChangeBuff>();
    if (effect == "layer")
        return Make<BuffLayeraChangeBuff>();
    return Make<BaseBuffSkill>();
}

// Gives every effect class a maker with the same signature, so that one table can hold them all.
template <class T>
static Ref<BaseBuffSkill> New()
{
    return Make<T>();
}

static Ref<BaseBuffSkill> CreateOther(const std::string& other)
{
    static constexpr std::pair<std::string_view, Ref<BaseBuffSkill> (*)()> kinds[] = {
        {"bodyinjury", &New<BodyInjuryBuff>},
        {"coma", &New<ComaBuff>},
        {"confusion", &New<ConfuseBuff>},
        {"findcover", &New<FindCoverBuff>},
        {"fracture", &New<FractureBuff>},
        {"twine", &New<TwineBuff>},
        {"bleed", &New<BleedBuff>},
        {"burn", &New<BurnBuff>},
        {"poison", &New<PoisonBuff>},
        {"parasitism", &New<ParasitismBuff>},
        {"penetrationimmunity", &New<PenetrationImmunityBuff>},
        {"goldenfinger", &New<GoldenFingerBuff>},
        {"banplanskill", &New<BanPlanSkillBuff>},
        {"timecontrol", &New<TimeControlBuff>},
        {"lionviolent", &New<LionViolentBuff>},
        {"checklionmind", &New<LionCheckMindBuff>},
        {"clearlionmind", &New<LionClearMindBuff>},
    };
    for (auto& [name, create] : kinds)
        if (name == other)
            return create();
    return nullptr;
}

// The effects are new on each call because every buff writes its own Index into them. The keyword
// itself is shared by all buffs of the row.
Ref<BaseBuffSkill> FixedBuffKeyword::CreateSkill()
{
    const Ref<BaseKeyword> self(this);
    auto skill = CreateMain(GetEffectParams("effect"));
    skill->KeywordCfg = self;
    if (GetEffectParams("check") == "layer") {
        skill->Check = Make<LayerCheck>();
        skill->Check->KeywordCfg = self;
    }
    skill->OtherEffect = CreateOther(GetEffectParams("other"));
    if (skill->OtherEffect)
        skill->OtherEffect->KeywordCfg = self;
    return skill;
}
