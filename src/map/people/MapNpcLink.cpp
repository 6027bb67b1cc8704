/*
 * Puts a figure on an NPC's place and swaps it when the person there turns into somebody else.
 * CreateModel clears the old figure, then sets CurrentRoleModel either to one built from
 * CurrentData or to the RoleModel already on the place's own object. SwitchModel builds on that:
 * it changes CurrentData, has the figure made, and only then lets the NPC take role and figure.
 */
#include "map/people/MapNpcLink.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/BaseOption.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"

REGISTER_CLASS(MapNpcLink);
REGISTER_CLASS(RoleBindComponent);

void MapNpcLink::CreateModel()
{
    DeleteModel();
    CurrentRoleModel = CurrentData ? CurrentData->CreateModel(Owner()) : Owner()->Get<RoleModel>();
}

void MapNpcLink::DeleteModel()
{
    auto model = std::exchange(CurrentRoleModel, nullptr).Lock();
    if (!model)
        return;
    model->UnInstall();
    // A figure on the place's own object is only uninstalled; destroying its owner would take the
    // place along.
    if (model->Owner() != Owner())
        model->Owner()->Destroy();
}

Task<> MapNpcLink::ActiveUnitNode(int index, bool active)
{
    return MapUnitElement::ActiveNode(*this, Trans_Nodes, index, active);
}

void MapNpcLink::Describe(Fields& f)
{
    Component::Describe(f);
    f("Trans_Nodes", Trans_Nodes);
    // Reading replaces CurrentData, so the value from the room is held here to fill what the save
    // lacks.
    const auto authored = CurrentData;
    f("CurrentData", CurrentData);
    if (!f.IsReading() || f.Use() != Saved || !authored || !CurrentData)
        return;
    // Files may have moved since the save was written.
    if (!CurrentData->Model)
        CurrentData->Model = authored->Model;
    if (!CurrentData->AIConifg)
        CurrentData->AIConifg = authored->AIConifg;
    ScriptNow = authored->ModelData;
}

RECORD_FIELDS_OF(RoleBindComponent::BindData, Key, Link, Option_Switch)

Task<> RoleBindComponent::SwitchModel(std::string key, Ref<NpcRoleModel> npc)
{
    auto place = Owner()->Get<MapNpcLink>();
    auto found = std::find_if(Binds.begin(), Binds.end(), [&](auto& bind) { return bind.Key == key; });
    if (!place || !npc || found == Binds.end() || !found->Link)
        co_return;
    // Copied, since Enter may take long and the iterator would not outlive a change of Binds.
    const BindData bind = *found;
    if (bind.Option_Switch)
        co_await bind.Option_Switch->Enter(BattleHelper::MapHero(), true);
    place->CurrentData = bind.Link;
    place->CreateModel();
    // Role before figure: TakeModel hands the role on to the figure.
    npc->TakeRole(*bind.Link);
    npc->CurrentMoveData.reset(); // he walks as whoever he is now
    if (auto model = place->CurrentRoleModel.Lock())
        npc->TakeModel(model);
    npc->ReloadFx(); // it went with the old figure
    if (npc->NpcType == ENpcType::Enemey) {
        npc->EnterAIState(EAlertState::Wait);
        Forget(npc->FreshAlertState());
    }
}

FIELDS_OF(RoleBindComponent, Component, Binds)
