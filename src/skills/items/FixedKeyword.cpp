/*
 * Turns an item's keyword into a ready effect. CreateSkill builds the main effect from "effect",
 * hangs on it a check from "check" and a second effect from "other", and gives this keyword to
 * each, so they read their parameters from the same object. Nothing is cached: two calls give two
 * separate effects.
 */
#include "skills/items/FixedKeyword.h"

#include "skills/items/BaseItemUsageCheck.h"
#include "skills/items/ItemSkills.h"

using namespace itemskills;

static Ref<BaseItemSkill> CreateMain(const std::string& effect)
{
    if (effect == "attr")
        return Make<AttrChange>();
    if (effect == "buff")
        return Make<BuffChange>();
    if (effect == "item")
        return Make<ItemChange>();
    if (effect == "skill")
        return Make<SkillChange>();
    if (effect == "special")
        return Make<SpecialityChange>();
    if (effect == "armor")
        return Make<ArmorChange>();
    if (effect == "addtimecontrolbuff")
        return Make<AddTimeControlBuff>();
    // A name not listed above still gives an object, which does nothing itself, because the check
    // and OtherSkill need something to hang on.
    return Make<BaseItemSkill>();
}

static Ref<BaseItemSkill> CreateOther(const std::string& other)
{
    if (other == "bonusroll")
        return Make<RewardDiceChange>();
    if (other == "penaltyroll")
        return Make<PunishDiceChange>();
    if (other == "temporarybonusroll")
        return Make<TempRewardDiceChange>();
    if (other == "temporarypenaltyroll")
        return Make<TempPunishDiceChange>();
    if (other == "charge")
        return Make<ChargeChange>();
    if (other == "changeequiparmor")
        return Make<ChangeEquipArmor>();
    if (other == "replacemodel")
        return Make<ReplaceModel>();
    if (other == "attachitemattr")
        return Make<AttachItemAttrSkill>();
    return nullptr;
}

Ref<BaseItemSkill> FixedKeyword::CreateSkill()
{
    const Ref<BaseKeyword> self(this);
    auto skill = CreateMain(GetEffectParams("effect"));
    skill->Install(self);
    if (GetEffectParams("check") == "ishero") {
        skill->Check = Make<HeroCheck>();
        skill->Check->KeywordCfg = self;
    }
    const std::string other = GetEffectParams("other");
    // "triggerweaponeffect" is no name that CreateOther knows, so such a skill has the flag and no
    // OtherSkill.
    skill->TriggerWeaponEffect = other == "triggerweaponeffect";
    skill->OtherSkill = CreateOther(other);
    if (skill->OtherSkill)
        skill->OtherSkill->Install(self);
    return skill;
}
