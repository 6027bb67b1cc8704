/*
 * Gives a role its id and its battle role, and looks up its explore skills. Install and Reload do
 * the same here: both point Role at the given one.
 */
#include "model/RoleData.h"

#include "battle/BattleRole.h"
#include "core/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"

REGISTER_CLASS(RoleData);

void RoleExploseStateData::Describe(Fields& f)
{
    f("HideState", HideState);
    f("DetectionState", DetectionState);
}

Ref<InterestSkill> RoleData::FindSkill(EExploreSkill id) const
{
    // The first skill with the id wins; entries are read unchecked, so none may be null.
    for (auto& skill : InterestSkills)
        if (skill->Id == id)
            return skill;
    return nullptr;
}

void RoleData::LoadConfigData(int32_t id)
{
    Id = id;
}

void RoleData::Install(const Ref<BattleRole>& role)
{
    Role = role;
}

void RoleData::Reload(const Ref<BattleRole>& role)
{
    Role = role;
}

void RoleData::Describe(Fields& f)
{
    f("Id", Id);
}
