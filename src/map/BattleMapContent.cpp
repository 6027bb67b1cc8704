#include "map/BattleMapContent.h"

#include "battle/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/RoomPatrolWay.h"
#include "model/GameWorldRecord.h"
#include "model/UnitRecordData.h"

namespace {

std::vector<Ref<BattleRoom>> Rooms()
{
    auto record = BattleHelper::Record();
    return record ? record->Rooms : std::vector<Ref<BattleRoom>>();
}

template <class T>
std::vector<Ref<T>> OfAllRooms(std::vector<Weak<T>> BattleRoom::*units)
{
    std::vector<Ref<T>> result;
    for (auto& room : Rooms())
        for (auto& unit : (*room).*units)
            if (unit)
                result.push_back(unit.Lock());
    return result;
}

void ShowMap(bool show)
{
    if (auto record = BattleHelper::Record(); record && record->MapRoot)
        record->MapRoot->Owner()->SetActive(show);
}

} // namespace

void BattleMapContent::EnterMap()
{
    ShowMap(true);
}

void BattleMapContent::LeaveMap()
{
    ShowMap(false);
}

Ref<BattleRoom> BattleMapContent::GetRoom(const std::string& key) const
{
    for (auto& room : Rooms())
        if (room->Data && room->Data->Key == key)
            return room;
    return nullptr;
}

Ref<NpcRoleModel> BattleMapContent::GetNpcRoleModel(const std::string& key) const
{
    if (!key.empty())
        for (auto& npc : GetAllNpc())
            if (npc->CurrentRecordData && npc->CurrentRecordData->Key == key)
                return npc;
    return nullptr;
}

std::vector<Ref<MapUnitElement>> BattleMapContent::GetAllUnit() const
{
    std::vector<Ref<MapUnitElement>> result;
    for (auto& room : Rooms())
        for (auto& unit : room->AllUnits())
            result.push_back(unit);
    return result;
}

std::vector<Ref<NpcRoleModel>> BattleMapContent::GetAllNpc() const
{
    return OfAllRooms(&BattleRoom::Npcs);
}

std::vector<Ref<MapNodeElement>> BattleMapContent::GetAllNode() const
{
    return OfAllRooms(&BattleRoom::Nodes);
}

Task<> BattleMapContent::CreateMap() { return {}; }
Ref<BattleArtRoomDoor> BattleMapContent::GetDoor(const std::string&) const { return nullptr; }
Ref<BattleArtRoomDoor> BattleMapContent::GetDoor(const std::string&, const std::string&) const { return nullptr; }
Ref<RoomPatrolWay> BattleMapContent::GetPatrolWay(const std::string&) const { return nullptr; }
Ref<BattleNpcRole> BattleMapContent::GetNpcRole(const std::string&) const { return nullptr; }
Ref<RoleRecordData> BattleMapContent::GetNpcRecord(const std::string&) const { return nullptr; }
Ref<NpcRoleModel> BattleMapContent::FindNpcModel(const Ref<BattleRole>&) const { return nullptr; }
bool BattleMapContent::IsExitAlertRole() const { return false; }
void BattleMapContent::RefreshBindNpcModel() {}
void BattleMapContent::BackRoomBgm() {}
void BattleMapContent::MoveHeroToTargetPos(Vec3, float) {}
Task<> BattleMapContent::MoveHeroToTargetPos(Vec3, ETriggerAuthority) { return {}; }
Task<> BattleMapContent::TimeLapse() { return {}; }
Task<> BattleMapContent::OnRecordChange() { return {}; }
Task<> BattleMapContent::AddNpcEventSign(std::string, std::string) { return {}; }
Task<> BattleMapContent::RemoveNpcEventSign(std::string, std::string) { return {}; }
