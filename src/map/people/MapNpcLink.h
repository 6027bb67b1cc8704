#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "map/people/NpcLinkData.h"

class NpcRoleModel;

// A place in a room where somebody stands.
class MapNpcLink final : public Component
{
public:
    std::vector<Weak<SceneObject>> Trans_Nodes;
    Ref<NpcLinkData> CurrentData;
    Weak<RoleModel> CurrentRoleModel;
    Ref<NPCModelData> ScriptNow; // after a load; CurrentData still has that of the save

    void CreateModel();
    void DeleteModel();
    Task<> ActiveUnitNode(int index, bool active);

    void Describe(Fields& f) override;
};

// Others whom he may turn into.
class RoleBindComponent final : public Component
{
public:
    struct BindData
    {
        std::string Key;
        Ref<NpcLinkData> Link;
        Ref<BaseOption> Option_Switch; // before it happens

        void Describe(Fields& f);
    };
    std::vector<BindData> Binds;

    Task<> SwitchModel(std::string key, Ref<NpcRoleModel> npc);

    void Describe(Fields& f) override;
};
