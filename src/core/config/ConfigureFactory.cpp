/*
 * Lists the fields of the shared rules, views and script steps. The views build on ViewData, which
 * brings name, description and picture, so their own lists hold only what they add.
 */
#include "core/config/ConfigureFactory.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/VirtualCamera.h"
#include "events/BaseOption.h"

REGISTER_CLASS(ConfigureFactory);

// Six of the records below name this one as their base, so a field added here concerns all of
// them.
RECORD_FIELDS_OF(ViewData, Name, Des, Icon)

FIELDS_OF(PlanSkillViewData, ViewData, PlanType)

FIELDS_OF(DefenseSkillViewData, ViewData, DefenseType)

FIELDS_OF(RoleAttrData, ViewData, Key, DefenseType)

FIELDS_OF(RoleEtraAttrData, ViewData, Key, ExtraAttra)

FIELDS_OF(BuffViewData, ViewData, Key)

FIELDS_OF(BodyDisableInfluenceData, ViewData, Type, InfluenceSkillMap)

RECORD_FIELDS_OF(PrefabsOptions, Key, Opts)

RECORD_FIELDS_OF(PlotNodeKeyData, ChaptId, Keys)

RECORD_FIELDS_OF(ConfigureFactory, RoleAnimList, RoleAnimtorList, ShakeNoiseSetting, SkillPlanViews, SkillDefenseViews,
                 RoleAttrViews, RoleEtraAttrViews, BuffViews, BodyDisableInfluences, PrefabOptSets, PlotNodes,
                 ConfuseDamage)
