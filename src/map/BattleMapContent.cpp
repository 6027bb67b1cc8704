/*
 * Builds the rooms of a stage, shows and hides the map, finds things in it by key and passes
 * events on to its units. The rooms and the hero are fetched from BattleHelper at each call, so
 * this object keeps no state of its own. CreateMap fills the record's room list, which the lookups
 * and OnTrigger walk through. LeaveMap closes panels, brings the hero to rest and hides the map;
 * EnterMap shows it again and refreshes his room. A change to an NPC's signs ends in OnTrigger,
 * which runs scripts unit by unit.
 */
#include "map/BattleMapContent.h"

#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/files/Resources.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/RoomPatrolWay.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/RoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

namespace {

// For a look only: whoever runs a script meanwhile needs a list of his own.
const std::vector<Ref<BattleRoom>>& Rooms()
{
    // Gives the returned reference something lasting to point at when there is no record.
    static const std::vector<Ref<BattleRoom>> none;
    auto record = BattleHelper::Record();
    return record ? record->Rooms : none;
}

// The list is named by a pointer to member, so one loop serves Npcs and Nodes. Units that are gone
// are skipped, and the result keeps the others alive.
template <class T>
std::vector<Ref<T>> OfAllRooms(std::vector<Weak<T>> BattleRoom::* units)
{
    std::vector<Ref<T>> result;
    for (auto& room : Rooms())
        for (auto& unit : (*room).*units)
            if (unit)
                result.push_back(unit.Lock());
    return result;
}

Ref<BattleRoom> HerosRoom()
{
    auto record = BattleHelper::Record();
    return record ? record->CurrentActiveRoom() : nullptr;
}

void ShowMap(bool show)
{
    if (auto record = BattleHelper::Record(); record && record->MapRoot)
        record->MapRoot->Owner()->SetActive(show);
}

} // namespace

Task<> BattleMapContent::CreateMap()
{
    auto record = BattleHelper::Record();
    // A copy, since the loop waits at each load and the list it walks must not change meanwhile.
    for (auto& data : std::vector(record->CurrentStage->Data->Rooms)) {
        if (!data)
            continue;
        co_await Resources::LoadAsync<Template>(data->ArtPath);
        auto room = Make<BattleRoom>();
        room->CreateRoom(data);
        room->SetActive(false);
        record->Rooms.push_back(room);
    }
    // A second pass, so that each CreateMap runs with the stage's rooms already in the record. The
    // size is read anew each time round because the loop waits inside.
    for (size_t i = 0; i < record->Rooms.size(); ++i)
        co_await record->Rooms[i]->CreateMap();
}

void BattleMapContent::EnterMap()
{
    ShowMap(true);
    // What ran while it was hidden may have led him into another room, or changed this one.
    if (auto room = HerosRoom(); room && room->RoomArt) {
        room->RoomArt->FreshRoom();
        room->FreshMapPath();
    }
}

void BattleMapContent::LeaveMap()
{
    if (auto panel = UIMapEventPanel::Existing())
        Forget(panel->Close());
    if (auto panel = UIOptionOperationPanel::Existing())
        panel->Close();
    // Whoever is attacked on his way or over a counter stands in his room again afterwards.
    auto shop = UIMapShopPanel::Existing();
    // The panels are closed first and the room woken after. With neither a travel map open nor a
    // shop seen, BackToRoom is not needed and the options are not offered again.
    if (IsAnyOpen<UIMapViewPanel>() || (shop && shop->IsSeen())) {
        if (auto panel = UIMapViewPanel::Existing())
            panel->CloseAllMaps();
        if (shop)
            shop->BackToTitleClose();
        BackToRoom();
    }
    // He is not left in Move while the map is hidden.
    if (auto hero = BattleHelper::MapHero())
        hero->EnterState(EMapRoleState::Idle, true);
    // Comes before ShowMap(false), while the map is still shown.
    SaveManager::Instance()->RememberView();
    ShowMap(false);
}

// --- Finding ---

Ref<BattleRoom> BattleMapContent::GetRoom(const std::string& key) const
{
    for (auto& room : Rooms())
        if (room->Data && room->Data->Key == key)
            return room;
    return nullptr;
}

Ref<BattleArtRoomDoor> BattleMapContent::GetDoor(const std::string& doorKey) const
{
    for (auto& room : Rooms())
        if (auto door = room->GetDoor(doorKey))
            return door;
    return nullptr;
}

// TargetKey names a door, not a room: a door of the current room with TargetKey "b3" is the answer
// if the target room has a door "b3". With several such doors the first one wins.
Ref<BattleArtRoomDoor> BattleMapContent::GetDoor(const std::string& currentRoomKey, const std::string& targetRoomKey) const
{
    auto current = GetRoom(currentRoomKey), target = GetRoom(targetRoomKey);
    if (current && target)
        for (auto& door : current->Doors())
            if (door && target->GetDoor(door->TargetKey))
                return door.Lock();
    return nullptr;
}

Ref<RoomPatrolWay> BattleMapContent::GetPatrolWay(const std::string& wayKey) const
{
    for (auto& room : Rooms())
        for (auto& way : room->Ways())
            if (way && way->Key == wayKey)
                return way.Lock();
    return nullptr;
}

Ref<NpcRoleModel> BattleMapContent::GetNpcRoleModel(const std::string& key) const
{
    // An empty key finds nobody, even if some record has an empty Key.
    if (!key.empty())
        for (auto& npc : GetAllNpc())
            if (npc->CurrentRecordData && npc->CurrentRecordData->Key == key)
                return npc;
    return nullptr;
}

Ref<BattleNpcRole> BattleMapContent::GetNpcRole(const std::string& key) const
{
    auto npc = GetNpcRoleModel(key);
    return npc ? npc->Role : nullptr;
}

Ref<RoleRecordData> BattleMapContent::GetNpcRecord(const std::string& key) const
{
    auto npc = GetNpcRoleModel(key);
    return npc ? npc->CurrentRecordData : nullptr;
}

Ref<NpcRoleModel> BattleMapContent::FindNpcModel(const Ref<BattleRole>& role) const
{
    if (auto room = HerosRoom())
        for (auto& npc : room->Npcs)
            if (npc && npc->Role == role)
                return npc.Lock();
    return nullptr;
}

// Only Alert counts, not Wait, and an NPC who is inactive in the scene tree is passed over.
bool BattleMapContent::IsExitAlertRole() const
{
    if (auto room = HerosRoom())
        for (auto& npc : room->Npcs)
            if (npc && npc->Owner()->IsActiveInTree() && npc->CurrentState == EAlertState::Alert)
                return true;
    return false;
}

std::vector<Ref<MapUnitElement>> BattleMapContent::GetAllUnit() const
{
    std::vector<Ref<MapUnitElement>> result;
    for (auto& room : Rooms())
        for (auto& unit : room->AllUnits())
            result.push_back(unit);
    return result;
}

std::vector<Ref<NpcRoleModel>> BattleMapContent::GetAllNpc() const { return OfAllRooms(&BattleRoom::Npcs); }

std::vector<Ref<MapNodeElement>> BattleMapContent::GetAllNode() const { return OfAllRooms(&BattleRoom::Nodes); }

// --- After a battle ---

void BattleMapContent::RefreshBindNpcModel()
{
    // Friends may have come from other rooms.
    for (auto& npc : GetAllNpc())
        if (npc->Role && npc->Role->Model != npc->Model) {
            // Only a role that points at another model gets here; the others keep their model, and
            // their effects are not reloaded.
            npc->Role->Model = npc->Model;
            Forget(npc->Role->Data->ReloadBuffFX()); // a fight may have given him some states, and ended others
        }
}

void BattleMapContent::BackRoomBgm()
{
    if (auto room = HerosRoom(); room && room->IsActive() && room->RoomArt->Auido)
        room->RoomArt->Auido->PlayBgm();
}

void BattleMapContent::BackToRoom()
{
    // An active room is left alone, so its music is not started again from here.
    if (auto room = HerosRoom(); room && !room->IsActive()) {
        room->SetActive(true);
        BackRoomBgm();
    }
    if (auto menu = UIOptionOperationPanel::Existing())
        Forget(menu->OfferNearest()); // it was put away meanwhile
}

// --- What happens on it ---

void BattleMapContent::MoveHeroToTargetPos(Vec3 pos, float dir)
{
    auto hero = BattleHelper::MapHero();
    hero->EnterState(EMapRoleState::Move, true);
    hero->MoveByJockeyStick(pos, dir);
}

Task<> BattleMapContent::MoveHeroToTargetPos(Vec3 pos, ETriggerAuthority authority)
{
    auto hero = BattleHelper::MapHero();
    // Holds for this walk only. Afterwards MoveTrigger is set whatever stood there before, so a
    // script that wants another value has to set it again.
    hero->TriggerAuthority = authority;
    co_await hero->AutoMoveToPos(pos, ETriggerAuthority::OnlyMove, -1);
    hero->TriggerAuthority = ETriggerAuthority::MoveTrigger;
}

Task<> BattleMapContent::TimeLapse()
{
    // Three grid units: with a TimeGridUnit of 10, game time moves on by 30.
    return GameWorld::Instance()->AddGameTime(3 * BattleConfig::Instance()->TimeGridUnit);
}

// What a script does may change any of these lists, or end the story.
Task<> BattleMapContent::OnTrigger(ETriggerType type)
{
    auto record = BattleHelper::Record();
    // Indices with the size read anew, because a script awaited here may lengthen a list, which
    // would break iterators. The Ref to the room and the locked unit keep both alive during the
    // wait.
    for (size_t i = 0; record && i < record->Rooms.size(); ++i) {
        auto room = record->Rooms[i];
        for (size_t j = 0; j < room->Nodes.size(); ++j)
            if (auto node = room->Nodes[j].Lock())
                co_await BattleHelper::OnTrigger(node, type);
        for (size_t j = 0; j < room->Npcs.size(); ++j)
            if (auto npc = room->Npcs[j].Lock())
                co_await BattleHelper::OnTrigger(npc, type);
    }
}

Task<> BattleMapContent::OnRecordChange() { return OnTrigger(ETriggerType::PlotChange); }

// The keys are taken by value, since references could dangle while the coroutine waits. A sign
// already there is not added twice and sets off no scripts.
Task<> BattleMapContent::AddNpcEventSign(std::string nameKey, std::string eventKey)
{
    auto npc = GetNpcRecord(nameKey);
    if (!npc)
        co_return;
    auto& signs = npc->RecordSigns;
    if (std::find(signs.begin(), signs.end(), eventKey) != signs.end())
        co_return;
    signs.push_back(eventKey);
    co_await OnRecordChange();
}

Task<> BattleMapContent::RemoveNpcEventSign(std::string nameKey, std::string eventKey)
{
    auto npc = GetNpcRecord(nameKey);
    // std::erase gives the number removed, so scripts run only if the sign was really there.
    if (npc && std::erase(npc->RecordSigns, eventKey) > 0)
        co_await OnRecordChange();
}
