/*
 * Describes an NPC from his configured data to his running role, and passes a reload on to that
 * role.
 */
#include "map/NpcRoleModel.h"

#include "battle/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/EventData.h"
#include "events/SkillContent.h"
#include "map/BaseAI.h"
#include "model/ItemData.h"
#include "model/NpcRoleData.h"
#include "tags/TagsConfig.h"

REGISTER_CLASS(NPCModelData);
REGISTER_CLASS(NpcLinkData);
REGISTER_CLASS(NpcRoleModel);

// Made here so that NpcTags is not null before any data is read into it.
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

Ref<NpcRoleData> NpcRoleModel::NpcData() const
{
    // An NPC may stand without a Role; the caller then gets null and has to check for it.
    return Role ? Role->NpcData() : nullptr;
}

void NpcRoleModel::Reload()
{
    // The role reloads first and the base after it, the same order as in HeroRoleModel::Reload.
    if (Role)
        Role->Reload();
    BaseRoleModel::Reload();
}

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
    f("ModelData", ModelData);
}

void NpcRoleModel::Describe(Fields& f)
{
    BaseRoleModel::Describe(f);
    // Only the role is marked Saved here; the type, link data and AI are not.
    f("Role", Role, Saved);
    f("NpcType", NpcType);
    f("LinkData", LinkData);
    f("AI", AI);
}
