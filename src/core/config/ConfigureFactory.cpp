#include "core/config/ConfigureFactory.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/VirtualCamera.h"
#include "events/BaseOption.h"

REGISTER_CLASS(ConfigureFactory);

void ViewData::Describe(Fields& f)
{
    f("Name", Name);
    f("Des", Des);
    f("Icon", Icon);
}

void PlanSkillViewData::Describe(Fields& f)
{
    ViewData::Describe(f);
    f("PlanType", PlanType);
}

void DefenseSkillViewData::Describe(Fields& f)
{
    ViewData::Describe(f);
    f("DefenseType", DefenseType);
}

void RoleAttrData::Describe(Fields& f)
{
    ViewData::Describe(f);
    f("Key", Key);
    f("DefenseType", DefenseType);
}

void RoleEtraAttrData::Describe(Fields& f)
{
    ViewData::Describe(f);
    f("Key", Key);
    f("ExtraAttra", ExtraAttra);
}

void BuffViewData::Describe(Fields& f)
{
    ViewData::Describe(f);
    f("Key", Key);
}

void BodyDisableInfluenceData::Describe(Fields& f)
{
    ViewData::Describe(f);
    f("Type", Type);
    f("InfluenceSkillMap", InfluenceSkillMap);
}

void PrefabsOptions::Describe(Fields& f)
{
    f("Key", Key);
    f("Opts", Opts);
}

void PlotNodeKeyData::Describe(Fields& f)
{
    f("ChaptId", ChaptId);
    f("Keys", Keys);
}

void ConfigureFactory::Describe(Fields& f)
{
    f("RoleAnimList", RoleAnimList);
    f("RoleAnimtorList", RoleAnimtorList);
    f("ShakeNoiseSetting", ShakeNoiseSetting);
    f("SkillPlanViews", SkillPlanViews);
    f("SkillDefenseViews", SkillDefenseViews);
    f("RoleAttrViews", RoleAttrViews);
    f("RoleEtraAttrViews", RoleEtraAttrViews);
    f("BuffViews", BuffViews);
    f("BodyDisableInfluences", BodyDisableInfluences);
    f("PrefabOptSets", PrefabOptSets);
    f("PlotNodes", PlotNodes);
    f("ConfuseDamage", ConfuseDamage);
}
