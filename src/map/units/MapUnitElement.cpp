/*
 * Common behaviour of the things in a room that the player can act on. A unit holds its room's
 * key, set by Install, and looks the room up through the current map whenever it is needed.
 * Touches go through NodeTrigger to the reached trigger and to the tags of the node or NPC.
 * Lasting effects are kept twice: FxList has the scene objects, the view data's FxRecords has what
 * is needed to make them again, and ReloadFx rebuilds the first from the second.
 */
#include "map/units/MapUnitElement.h"

#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Fields.h"
#include "engine/draw/Standing.h"
#include "engine/physics/Collider.h"
#include "events/EventData.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "map/units/EffectList.h"
#include "map/units/MapNodeElement.h"
#include "model/records/UnitRecordData.h"
#include "tags/TagsConfig.h"

namespace {

template <class T>
Ref<T> As(const MapUnitElement* unit)
{
    // The constness is dropped so that const accessors such as Npc() can hand out a reference
    // through which the unit may be changed.
    return Cast<T>(Ref<MapUnitElement>(const_cast<MapUnitElement*>(unit)));
}

} // namespace

Ref<BattleRoom> MapUnitElement::Room() const
{
    auto map = BattleHelper::MapContent();
    return map ? map->GetRoom(RoomKey) : nullptr;
}

Ref<BaseRoleModel> MapUnitElement::Role() const { return As<BaseRoleModel>(this); }

Ref<NpcRoleModel> MapUnitElement::Npc() const { return As<NpcRoleModel>(this); }

Ref<HeroRoleModel> MapUnitElement::Hero() const { return As<HeroRoleModel>(this); }

Ref<MapNodeElement> MapUnitElement::Node() const { return As<MapNodeElement>(this); }

Task<> MapUnitElement::Install(Ref<BattleRoom> room)
{
    // A room without data leaves the earlier RoomKey in place.
    if (room && room->Data)
        RoomKey = room->Data->Key;
    return {};
}

Task<> MapUnitElement::UnInstall()
{
    RemoveHint();
    return {};
}

Ref<Transform> MapUnitElement::SpotOrSelf(const std::string& key) const
{
    // An empty key skips the search, and a key that no spot has ends at the unit's own transform
    // as well.
    if (auto room = key.empty() ? nullptr : Room())
        for (auto& spot : room->PerformaceStatusList())
            if (spot && spot->Key == key)
                return spot->Trans();
    return Trans();
}

void MapUnitElement::ReloadFx()
{
    auto view = ViewData();
    if (!view)
        return;
    // Old effects go first, or a second call would show each of them twice.
    ClearFxElement();
    auto role = Role();
    // The loop runs over a copy of the records, and a null record is passed on, so that rebuilding
    // does not append to the list it came from.
    for (auto& record : std::vector(view->FxRecords))
        AddFxElement(role ? BattleHelper::CreateFxToRole(role->Model.Lock(), record.Path, record.Type)
                          : BattleHelper::CreateFxToNode(SpotOrSelf(record.Spot), record.Path),
                     nullptr);
}

Task<> MapUnitElement::SetActive(bool active)
{
    // Only a real change goes further, so asking twice for an active NPC fires ActiveTrigger once.
    if (Owner()->IsActive() == active)
        co_return;
    Owner()->SetActive(active);
    auto npc = Npc();
    if (!active || !npc)
        co_return;
    Forget(npc->FreshAlertState());
    co_await BattleHelper::OnTrigger(npc, ETriggerType::ActiveTrigger);
}

Task<> MapUnitElement::ActiveNode(const Component& unit, const std::vector<Weak<SceneObject>>& nodes, int index,
                                  bool active)
{
    // An index outside the list is ignored quietly, while a node that no longer exists is logged.
    // A node that is itself a unit goes through its own SetActive, so its triggers run too.
    if (index < 0 || index >= static_cast<int>(nodes.size()))
        return {};
    auto node = nodes[index].Lock();
    if (!node)
        Log::Error(unit.Name() + "子节点数据丢失");
    else if (auto unit = node->Get<MapUnitElement>())
        return unit->SetActive(active);
    else
        node->SetActive(active);
    return {};
}

void MapUnitElement::NodeTrigger(bool isHero, const Ref<MapUnitElement>& target)
{
    if (isHero)
        EnterNode();
    Ref<TagsConfig> tags;
    // A node's event data is asked before an NPC's model; with neither there are no tags to
    // trigger.
    if (auto node = Node(); node && node->NodeData && node->NodeData->MapEventData)
        tags = node->NodeData->MapEventData->Tags;
    else if (auto npc = Npc(); npc && npc->LinkData && npc->LinkData->ModelData)
        tags = npc->LinkData->ModelData->NpcTags;
    if (tags)
        tags->TriggerTag(isHero, Ref<MapUnitElement>(this), target);
}

void MapUnitElement::EnterNode() { Forget(BattleHelper::OnTrigger(Ref<MapUnitElement>(this), ETriggerType::Reached)); }

void MapUnitElement::LeaveNode() { Forget(BattleHelper::OnTrigger(Ref<MapUnitElement>(this), ETriggerType::LeaveTrigger)); }

// Where on the ground the hint of a thing stands: whoever is before that covers it. It burns on the thing; where that is
// part of the background, also whoever stands at it covers the flame.
static float HintLine(const MapUnitElement& unit)
{
    // With a collider and no Standing below the unit, the line is the collider's upper Y edge:
    // centre 2 and half height 0.5 give 2.5. Otherwise it lies just under the unit's position: 2
    // gives 1.99.
    auto reach = unit.Owner()->GetInChildren<Standing>(true) ? nullptr : unit.Owner()->Get<Collider>();
    return reach ? reach->WorldCenter().Y + reach->HalfBounds().Y : unit.Trans()->Position().Y - 0.01f;
}

void MapUnitElement::ShowActionTip(bool active)
{
    // Without this check each repeated call would create another hint.
    if (_isShowRender == active)
        return;
    _isShowRender = active;
    if (!InteractiveTip)
        return ShowOnLook(active);
    if (!active)
        return RemoveHint();
    const float line = HintLine(*this); // before the hint stands there itself
    auto hint = BattleHelper::CreateFxToNode(InteractiveTip->Trans(), "Effect/FX/SearchTip/FX_Searchtip");
    if (auto standing = hint ? hint->Get<Standing>() : nullptr)
        standing->Foot = line - hint->Trans()->Position().Y;
}

void MapUnitElement::RemoveHint()
{
    if (InteractiveTip)
        for (auto& hint : std::vector(InteractiveTip->Children()))
            hint->Destroy();
}

void MapUnitElement::AddFxElement(const Ref<SceneObject>& fx, const FXRecordData* record)
{
    if (!fx)
        return;
    // An effect without a record is still tracked for clearing, but ReloadFx will not bring it
    // back.
    FxList.push_back(fx);
    if (auto view = ViewData(); view && record)
        view->FxRecords.push_back(*record);
}

void MapUnitElement::ClearFxElement()
{
    // FxList is emptied before anything is destroyed. The records stay, as ReloadFx reads them
    // right after this.
    for (auto& fx : std::exchange(FxList, {}))
        if (fx)
            fx->Destroy();
}

void MapUnitElement::RemoveFxElement(const std::string& name)
{
    if (!DestroyNamed(FxList, name))
        return;
    auto view = ViewData();
    if (!view)
        return;
    // At most one record goes in a call, the first whose path contains the name.
    auto record = std::find_if(view->FxRecords.begin(), view->FxRecords.end(),
                               [&](auto& each) { return each.Path.find(name) != std::string::npos; });
    if (record != view->FxRecords.end())
        view->FxRecords.erase(record);
}

void MapUnitElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("RoomKey", RoomKey);
    // Saves leave the floor to the template with the place.
    if (f.IsReading() || f.Use() != Saved || !Owner() || !Owner()->IsWhereItWasMade())
        f("SeekerLayer", SeekerLayer);
    // None does not survive this, whether it was read or set earlier.
    if (SeekerLayer == ESeekerType::None)
        SeekerLayer = ESeekerType::Base;
    f("InteractiveTip", InteractiveTip);
    f("RunWorldState", RunWorldState);
}
