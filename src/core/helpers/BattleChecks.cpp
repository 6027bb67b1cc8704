/*
 * Turns a choice of skill, attribute or extra attribute into the number a check is rolled against,
 * and reads such numbers on their own. GetDiceData settles whose data counts and hands it to the
 * value getters. These fall back to the investigator when they get null, so a null role is a valid
 * answer on the way.
 */
#include "battle/dice/CheckDiceData.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"

CheckDiceData BattleHelper::GetDiceData(const Ref<BattleRole>& target, EExploreSkill skillType, EHeroAttribute attrType,
                                        ERoleExtraAttribute extraType)
{
    CheckDiceData check;
    // Allies without data of an NPC roll with what the investigator can.
    Ref<RoleData> role = target ? Cast<NpcRoleData>(target->Data) : nullptr;
    if (target && target->IsHero)
        role = target->Data;
    auto rollOn = [&](EDiceValueType type, auto id, std::string name, int32_t value) {
        check.TypeName = std::move(name);
        check.CheckVaule = value;
        check.RollType = type;
        check.RollId = static_cast<int32_t>(id);
    };
    // Each call of rollOn overwrites the one before: with a skill and an attribute given, name,
    // value, type and id all end up as the attribute's.
    if (skillType != EExploreSkill::None)
        rollOn(EDiceValueType::Skill, skillType, GetLocalization(skillType), GetSkillVaule(skillType, role));
    if (attrType != EHeroAttribute::None)
        rollOn(EDiceValueType::Attr, attrType, GetLocalization(attrType, true), GetAttrVaule(attrType, role));
    if (extraType != ERoleExtraAttribute::None)
        rollOn(EDiceValueType::ExtraAttr, extraType, GetLocalization(extraType), GetExtraVaule(extraType, role));

    // Without a target the investigator is the source as well; where there is none either, Source
    // stays null and UserId keeps its default.
    Ref<BattleRole> source = target ? target : Ref<BattleRole>(HeroInfo());
    check.Source = source;
    if (source && source->Data)
        check.UserId = source->Data->Id;
    return check;
}

static Ref<RoleData> OrHero(Ref<RoleData> role) { return role ? role : Ref<RoleData>(BattleHelper::HeroData()); }

int32_t BattleHelper::GetSkillVaule(EExploreSkill skill, Ref<RoleData> role)
{
    role = OrHero(std::move(role));
    // While no tables are loaded every skill counts 0, and FindSkill isn't called.
    auto known = role && SheetManager::Instance()->MainSheet ? role->FindSkill(skill) : nullptr;
    return known ? known->Value() : 0;
}

int32_t BattleHelper::GetAttrVaule(EHeroAttribute attribute, Ref<RoleData> role)
{
    role = OrHero(std::move(role));
    // Read straight from AttrDict, with 0 for a missing entry, while GetHeroArrt goes through
    // GetValue.
    return role ? role->Attribute.AttrDict.ValueOr(attribute, 0) : 0;
}

// How quickly somebody recovers is nothing to roll or to tell.
int32_t BattleHelper::GetExtraVaule(ERoleExtraAttribute attribute, Ref<RoleData> role)
{
    using enum ERoleExtraAttribute;
    role = OrHero(std::move(role));
    const bool isRate = attribute == HpRecover || attribute == SanRecover || attribute == MpRecover;
    return role && !isRate ? role->GetRoleExtraAttrValue(attribute) : 0;
}

int32_t BattleHelper::GetHeroArrt(EHeroAttribute attribute)
{
    auto hero = HeroData();
    return hero && attribute != EHeroAttribute::None ? hero->Attribute.GetValue(attribute) : 0;
}
