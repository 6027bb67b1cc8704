/*
 * Adds to a role what only a hero has, chiefly Info and the growth of skills.
 */
#include "model/HeroRoleData.h"

#include "core/sheets/ItemSheets.h"
#include "engine/data/Classes.h"

REGISTER_CLASS(HeroRoleData);

void HeroRoleData::Install(const Ref<BattleRole>& role)
{
    RoleData::Install(role);
    // A fresh Info also drops the hero's event records.
    Info = {};
}

void HeroRoleData::SkillGrow(EExploreSkill type)
{
    if (auto skill = FindSkill(type))
        skill->Grow();
}

float HeroRoleData::MaxEnergy() const
{
    // POW 60 and CON 50 give 22.
    return static_cast<float>(Attribute.POW() + Attribute.CON()) * 0.2f;
}

void HeroRoleData::Describe(Fields& f)
{
    RoleData::Describe(f);
}
