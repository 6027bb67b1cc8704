/*
 * Holds the data of an NPC and builds his figure from it. CreateModel makes the template's object
 * under the given parent and returns the RoleModel on it, turned the way OriginDir says.
 */
#include "map/people/NpcLinkData.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/EventData.h"
#include "events/dice/SkillContent.h"
#include "map/people/BaseAI.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "tags/TagsConfig.h"

REGISTER_CLASS(NPCModelData);
REGISTER_CLASS(NpcLinkData);

NPCModelData::NPCModelData() : NpcTags(Make<TagsConfig>()) {}

RECORD_FIELDS_OF(NPCModelData, _key, PosData, NpcTags, Triggers, ClickEventName, ClickEventDes, ClickChecks, ImmediateOpts,
                 Skills)

Ref<RoleModel> NpcLinkData::CreateModel(const Ref<SceneObject>& parent) const
{
    if (!Model)
        return nullptr;
    auto look = Model->Create(parent);
    auto model = look->Get<RoleModel>();
    // The object exists by now, so it is destroyed again, or a figure nobody owns would stay in
    // the room.
    if (!model) {
        Log::Error(parent->Name() + "丢失RoleModel");
        look->Destroy();
        return nullptr;
    }
    look->Trans()->Reset();
    // After the reset, which would undo it. Left turns the figure by 180 degrees about Y; any
    // other direction gives 0.
    look->Trans()->SetLocalAngles({0, OriginDir == ERoleDir::Left ? 180.0f : 0.0f, 0});
    return model;
}

RECORD_FIELDS_OF(NpcLinkData, Model, RoleKey, OverrideName, Type, IsDialogNoLookHero, OriginDir, RoleConfigId, Items,
                 AIConifg, ModelData)
