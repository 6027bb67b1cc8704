#include "map/people/NpcLinkData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/EventData.h"
#include "events/SkillContent.h"
#include "map/people/BaseAI.h"
#include "map/people/RoleModel.h"
#include "model/ItemData.h"
#include "tags/TagsConfig.h"

REGISTER_CLASS(NPCModelData);
REGISTER_CLASS(NpcLinkData);

NPCModelData::NPCModelData() : NpcTags(Make<TagsConfig>()) {}

void NPCModelData::Describe(Fields& f)
{
    f("_key", _key);
    f("PosData", PosData);
    f("NpcTags", NpcTags);
    f("Triggers", Triggers);
    f("ClickEventName", ClickEventName);
    f("ClickEventDes", ClickEventDes);
    f("ClickChecks", ClickChecks);
    f("ImmediateOpts", ImmediateOpts);
    f("Skills", Skills);
}

Ref<RoleModel> NpcLinkData::CreateModel(const Ref<SceneObject>&) const { return nullptr; }

void NpcLinkData::Describe(Fields& f)
{
    f("Model", Model);
    f("RoleKey", RoleKey);
    f("OverrideName", OverrideName);
    f("Type", Type);
    f("IsDialogNoLookHero", IsDialogNoLookHero);
    f("OriginDir", OriginDir);
    f("RoleConfigId", RoleConfigId);
    f("Items", Items);
    f("AIConifg", AIConifg);
    f("ModelData", ModelData);
}
