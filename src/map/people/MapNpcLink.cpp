#include "map/people/MapNpcLink.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/BaseOption.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"

REGISTER_CLASS(MapNpcLink);
REGISTER_CLASS(RoleBindComponent);

void MapNpcLink::CreateModel() {}
void MapNpcLink::DeleteModel() {}
Task<> MapNpcLink::ActiveUnitNode(int, bool) { return {}; }

void MapNpcLink::Describe(Fields& f)
{
    Component::Describe(f);
    f("Trans_Nodes", Trans_Nodes);
    f("CurrentData", CurrentData);
}

void RoleBindComponent::BindData::Describe(Fields& f)
{
    f("Key", Key);
    f("Link", Link);
    f("Option_Switch", Option_Switch);
}

Task<> RoleBindComponent::SwitchModel(std::string, Ref<NpcRoleModel>) { return {}; }

void RoleBindComponent::Describe(Fields& f)
{
    Component::Describe(f);
    f("Binds", Binds);
}
