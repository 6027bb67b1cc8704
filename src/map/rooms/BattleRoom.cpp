/*
 * Runs one room of the stage: builds its art, fills it with things and people, switches its
 * variants, shows or hides it and measures ways through it. CreateRoom has to come first, since it
 * makes RoomArt; CreateMap then installs the art, enters the branch and hides the room again.
 * SwitchBranch passes through GenMap, which fills Nodes and Npcs anew from the art. These lists
 * and RoomArt are weak, and scripts that are awaited on the way may empty them, hence the repeated
 * tests.
 */
#include "map/rooms/BattleRoom.h"

#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/Curtain.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/ways/PathFollower.h"
#include "map/people/BaseAI.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/units/MapNodeElement.h"
#include "model/records/UnitRecordData.h"
#include "model/saves/GameWorldRecord.h"

REGISTER_CLASS(BattleRoom);

std::vector<Ref<MapUnitElement>> BattleRoom::AllUnits() const
{
    // A copy of both lists, so scripts that SwitchBranch starts may change Npcs and Nodes while it
    // goes through the units.
    std::vector<Ref<MapUnitElement>> units;
    for (auto& npc : Npcs)
        if (npc)
            units.push_back(npc.Lock());
    for (auto& node : Nodes)
        if (node)
            units.push_back(node.Lock());
    return units;
}

template <class T>
static const std::vector<Weak<T>>& OfArt(const Weak<BaseArtRoom>& art,
                                         const std::vector<Weak<T>>& (BaseArtRoom::*list)() const)
{
    // Static because a reference is returned; a local list would be gone by then.
    static const std::vector<Weak<T>> none;
    return art ? (art.Lock().Raw()->*list)() : none;
}

const std::vector<Weak<BattleArtRoomDoor>>& BattleRoom::Doors() const { return OfArt(RoomArt, &BaseArtRoom::Doors); }
const std::vector<Weak<RoomPatrolWay>>& BattleRoom::Ways() const { return OfArt(RoomArt, &BaseArtRoom::Ways); }
const std::vector<Weak<RoomPerformanceStatus>>& BattleRoom::PerformaceStatusList() const
{
    return OfArt(RoomArt, &BaseArtRoom::PerformaceStatusList);
}

Ref<BattleArtRoomDoor> BattleRoom::GetDoor(const std::string& selfKey) const
{
    // The first door with the key answers, should two share it.
    for (auto& door : Doors())
        if (door && door->SelfKey == selfKey)
            return door.Lock();
    return nullptr;
}

// --- Building ---

void BattleRoom::CreateRoom(const Ref<LevelRoomData>& data)
{
    if (!data)
        return;
    Data = data;
    // A second call replaces the art, so the earlier one must go first or both would stand in the
    // scene.
    if (RoomArt)
        RoomArt->Owner()->Destroy();
    auto origin = data->GetArtObj();
    auto art = origin ? origin->Create(BattleHelper::Record()->MapRoot->Owner()) : nullptr;
    RoomArt = art ? art->Get<BaseArtRoom>() : nullptr;
    // This also catches an object that was created but has no BaseArtRoom. It is destroyed again,
    // and RoomArt stays null, which CreateMap takes as nothing to do.
    if (!RoomArt) {
        Log::Error("美术资源丢失:" + data->Key);
        if (art)
            art->Destroy();
        return;
    }
    RoomArt->ActiveBranchId = data->ActiveBranchId;
    art->SetSaved(true);
    art->Trans()->Reset();
    SetRoomCameraBackColor();
}

Task<> BattleRoom::CreateMap()
{
    if (!RoomArt)
        co_return;
    RoomArt->Install();
    // CreateRoom gave the art this same index, so nobody is asked to get up here. The call serves
    // to fill the room and start its triggers.
    co_await SwitchBranch(Data->ActiveBranchId, false);
    LeaveRoom();
}

// Whoever sits on what only this variant has would be gone with it. That is right for its own people, but not for the
// investigator, nor for those who have come by a door.
static Ref<BaseRoleModel> GuestOn(const SceneObject& variant)
{
    // The slash keeps the variant Room/A from claiming what lies under Room/AB.
    const std::string place = variant.PlaceInTemplate() + "/";
    // A guest is in a performance and either has a LastRoomKey or does not belong to this variant
    // by its template. One who meets neither of the last two is the variant's own and goes with
    // it.
    for (auto& role : variant.AllInChildren<BaseRoleModel>(true))
        if (!role->PerformanceStateName.empty() &&
            !(role->CurrentRecordData->LastRoomKey.empty() && role->Owner()->PlaceInTemplate().starts_with(place)))
            return role;
    return nullptr;
}

Task<> BattleRoom::SwitchBranch(int32_t index, bool isBlock)
{
    // RoomArt must exist here. The loop searches afresh after each wait and ends when no guest is
    // found, so cancelling has to clear the performance name or take him off the variant.
    if (auto before = RoomArt->DesignRoot ? RoomArt->DesignRoot->Branch(RoomArt->ActiveBranchId) : nullptr;
        before && index != RoomArt->ActiveBranchId)
        while (auto guest = GuestOn(*before)) // another may sit down while one gets up
            co_await guest->CancelPerformanceStatus();
    // Must come before GenMap, which overwrites Nodes and with it the way to the old variant's
    // things.
    for (auto& node : Nodes)
        if (node)
            node->ClearFxItemTip();
    RoomArt->ActiveBranch(index);
    FreshMapPath();
    co_await GenMap();
    for (auto& node : Nodes)
        if (node)
            node->FreshSceneItemTip();
    for (auto& unit : AllUnits()) {
        if (!unit)
            continue; // an earlier one has taken it away
        auto reaction = BattleHelper::OnTrigger(unit, ETriggerType::ActiveBranch);
        if (isBlock)
            co_await reaction;
    }
}

Task<> BattleRoom::GenMap()
{
    auto nodes = RoomArt->GetArtMapNode<MapNodeElement>();
    Nodes.assign(nodes.begin(), nodes.end());
    for (auto& node : nodes) {
        if (!node)
            continue;
        // With several start points the last one in the list sets InitPos and InitLayer.
        if (node->NodeData && node->NodeData->Tag == ECardTag::StartPoint) {
            InitPos = node->Trans()->Position();
            InitLayer = node->SeekerLayer;
        }
        if (!node->CurrentRecordData) // else it was here before
            co_await AddNode(node);
    }
    // Unlike the things above, people get their Init trigger on every pass; IsInstalled only keeps
    // Install from running twice.
    Npcs.clear();
    for (auto& link : RoomArt->GetArtMapNode<MapNpcLink>())
        if (link)
            co_await AddNpc(link->Owner());
}

Task<> BattleRoom::AddNode(Ref<MapNodeElement> node)
{
    co_await node->Install(Ref<BattleRoom>(this));
    co_await BattleHelper::OnTrigger(node, ETriggerType::Init);
}

// A template may have one already, which says on which floor he stands.
static bool IsInstalled(const Ref<NpcRoleModel>& npc) { return npc && npc->Role; }

Task<> BattleRoom::AddNpc(Ref<SceneObject> place)
{
    if (!place->Get<Seeker>())
        BattleHelper::AddFathFindComponent(place, false);
    auto npc = place->GetOrAdd<NpcRoleModel>();
    if (!IsInstalled(npc))
        co_await npc->Install(Ref<BattleRoom>(this));
    // Listed before the trigger runs, so that his own script already finds him in the room.
    Npcs.push_back(npc);
    co_await BattleHelper::OnTrigger(npc, ETriggerType::Init);
}

Task<> BattleRoom::AddNewcomers()
{
    if (!RoomArt)
        co_return;
    // A missing record marks a thing as new. Those already known stay in Nodes and are not
    // triggered again.
    for (auto& node : RoomArt->GetArtMapNode<MapNodeElement>())
        if (node && !node->CurrentRecordData) {
            Nodes.push_back(node);
            co_await AddNode(node);
        }
    if (!RoomArt)
        co_return; // one of them has ended the story
    for (auto& link : RoomArt->GetArtMapNode<MapNpcLink>())
        if (link && !IsInstalled(link->Owner()->Get<NpcRoleModel>()))
            co_await AddNpc(link->Owner());
}

void BattleRoom::Reload()
{
    if (!RoomArt)
        return Log::Error("美术资源丢失:" + (Data ? Data->Key : ""));
    RoomArt->Reload();
    for (auto& node : Nodes)
        if (node)
            node->Reload();
    // Also those whom only the other variants have: somebody may switch to them.
    for (auto& npc : RoomArt->Owner()->AllInChildren<NpcRoleModel>(true))
        if (npc->AI) {
            npc->Reload();
            npc->AI->Self = npc;
        }
    SetRoomCameraBackColor();
}

void BattleRoom::UnInstall()
{
    // Before the art is destroyed, because the models are reached through weak entries that may be
    // empty afterwards.
    for (auto& npc : Npcs)
        if (npc && npc->Model)
            npc->Model->UnInstall();
    if (RoomArt)
        RoomArt->Owner()->Destroy();
    Npcs.clear();
    Nodes.clear();
    Data = nullptr;
    RoomArt = nullptr;
}

// --- Showing ---

void BattleRoom::SetActive(bool isActive)
{
    if (!RoomArt)
        return;
    RoomArt->Owner()->SetActive(isActive);
    // Only after the art is active, since FreshMapPath does nothing for a room that is not active
    // in the tree.
    if (isActive)
        FreshMapPath();
}

void BattleRoom::LeaveRoom()
{
    if (!RoomArt)
        return;
    // A room to walk in that lacks its PathFind is reported and stays as it is; other kinds do
    // without one and are hidden.
    if (RoomArt->ExploreRoom() && !RoomArt->PathFind)
        Log::Error(RoomArt->Name() + " PathFind is Null");
    else
        SetActive(false);
}

void BattleRoom::FreshMapPath()
{
    if (!RoomArt || !RoomArt->PathFind || !RoomArt->Owner()->IsActiveInTree())
        return;
    // Made current before the scan, as ways are sought on the floors of the current room.
    RoomArt->PathFind->MakeCurrent();
    RoomArt->PathFind->Rescan();
}

void BattleRoom::SetRoomCameraBackColor()
{
    if (RoomArt && RoomArt->Cam)
        RoomArt->Cam->BackgroundColor = BattleConfig::Instance()->SceneBackColor;
}

void BattleRoom::SetPlotNodeActive(int32_t index, bool active)
{
    if (auto room = RoomArt ? RoomArt->ExploreRoom() : nullptr)
        room->SetActivePlotNode(index, active);
}

Task<> BattleRoom::LookFrom(Ref<BattleRoom> shown, Ref<BattleRoom> next)
{
    // The swap waits for Open, but nobody waits for Close, so the caller goes on while it runs.
    // Either room may be null.
    co_await Curtain::Open();
    if (shown)
        shown->SetActive(false);
    if (next)
        next->SetActive(true);
    Forget(Curtain::Close());
}

Task<> BattleRoom::LookRoomNode(Ref<MapUnitElement> element)
{
    Ref<BattleRoom> self(this);
    // If the hero is in this very room, nothing is swapped, he stays visible and only the camera
    // moves.
    if (auto heros = BattleHelper::Record()->CurrentActiveRoom(); heros != self) {
        co_await LookFrom(heros, self);
        if (auto hero = BattleHelper::MapHero())
            hero->SetHide(true); // he is in no room, and would be seen in this one
    }
    if (RoomArt && element)
        co_await RoomArt->SetFollowCamera(element->Trans());
}

Task<> BattleRoom::BackShowRoom()
{
    Ref<BattleRoom> self(this);
    // Undoes LookRoomNode: his room is shown again if another was, he reappears, and the camera
    // returns to his model.
    if (auto heros = BattleHelper::Record()->CurrentActiveRoom(); heros != self)
        co_await LookFrom(self, heros);
    auto hero = BattleHelper::MapHero();
    if (hero)
        hero->SetHide(false);
    if (RoomArt && hero && hero->Model)
        co_await RoomArt->SetFollowCamera(hero->Model->Trans_Center.Lock());
}

// --- Ways ---

Way BattleRoom::ABFind(Vec3 start, Vec3 end) const { return FindWay(start, end); }

template <class T>
static std::vector<Ref<T>> Near(const std::vector<Weak<T>>& units, Vec3 start, float dis)
{
    std::vector<Ref<T>> near;
    // Measures the way on foot, not the straight line: with dis 5, somebody 2 away behind a wall
    // whose way round is 7 is left out. So is anyone who can't be reached, or whose way is exactly
    // 5.
    for (auto& unit : units)
        if (auto way = unit ? FindWay(start, unit->Trans()->Position()) : Way(); way && way.Length < dis)
            near.push_back(unit.Lock());
    return near;
}

std::vector<Ref<MapNodeElement>> BattleRoom::ConstructNodes(Vec3 start, float dis) const { return Near(Nodes, start, dis); }

std::vector<Ref<NpcRoleModel>> BattleRoom::ConstructModels(Vec3 start, float dis) const { return Near(Npcs, start, dis); }

RECORD_FIELDS_OF(BattleRoom, InitPos, InitLayer, Data, RoomArt, Npcs, Nodes)
