#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/Launcher.h"
#include "events/BaseOption.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Steps that bring people from room to room, and change what a room shows.
namespace {

// Whom a step moves; none if it is to be an NPC and isn't.
Ref<BaseRoleModel> Mover(bool isNpc, const Ref<MapUnitElement>& element)
{
    if (isNpc)
        return element->Npc();
    return BattleHelper::MapHero();
}

// --- Going somewhere ---

// Through the door to a room, or without a room's key to wherever that thing stands.
class EnterRoomOption final : public BaseOption
{
    std::string RoomKey;
    Ref<BattleMapCardData> Arrive;
    bool IsNpc = false;
    FIELDS(BaseOption, RoomKey, Arrive, IsNpc)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto role = Mover(IsNpc, element);
        if (!role)
            return {};
        if (!RoomKey.empty()) {
            auto door = BattleHelper::MapContent()->GetDoor(element->RoomKey, RoomKey);
            return door ? door->EnterRoom(role) : Task<>();
        }
        for (auto& node : BattleHelper::MapContent()->GetAllNode())
            if (Arrive && node->NodeData == Arrive)
                return EnterAt(role, node, !IsNpc);
        return {};
    }

    // It may be on a gallery.
    static Task<> EnterAt(Ref<BaseRoleModel> role, Ref<MapNodeElement> node, bool isShowLoad)
    {
        co_await role->EnterRoom(node->Room(), node->Trans()->Position(), isShowLoad);
        role->SetSeekerLayer(node->SeekerLayer);
    }
};
REGISTER_CLASS(EnterRoomOption);

class AutoMoveToRoomOption final : public BaseOption
{
    bool IsNpc = false;
    std::string RoomKey;
    bool IsPassTime = false; // the step waits for the walk, so he walks on in any case
    FIELDS(BaseOption, IsNpc, RoomKey, IsPassTime)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto role = Mover(IsNpc, element);
        return role ? role->MoveRoomAndShow(RoomKey, true) : Task<>();
    }
};
REGISTER_CLASS(AutoMoveToRoomOption);

// --- What a room shows ---

class LeaveCurrentActiveRoomOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        if (auto room = BattleHelper::Record()->CurrentActiveRoom())
            room->LeaveRoom();
        return {};
    }
};
REGISTER_CLASS(LeaveCurrentActiveRoomOption);

class SetRoomActiveOption final : public BaseOption
{
    bool IsActive = false;
    FIELDS(BaseOption, IsActive)

    Task<> Run(Ref<MapUnitElement>) override
    {
        if (auto room = BattleHelper::Record()->CurrentActiveRoom())
            room->SetActive(IsActive);
        return {};
    }
};
REGISTER_CLASS(SetRoomActiveOption);

class SwitchRoomIndexOption final : public BaseOption
{
    int32_t Index = 0;
    bool UseHeroRoom = false;
    std::string RoomKey; // before the hero's room, and that before the unit's own
    FIELDS(BaseOption, Index, UseHeroRoom, RoomKey)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto room = RoomKey.empty() ? nullptr : BattleHelper::MapContent()->GetRoom(RoomKey);
        if (!room)
            room = UseHeroRoom ? BattleHelper::Record()->CurrentActiveRoom() : element->Room();
        return room->SwitchBranch(Index, true);
    }
};
REGISTER_CLASS(SwitchRoomIndexOption);

// Something was moved: there may be other ways now.
class ChangeRoomPath final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> element) override
    {
        element->Room()->FreshMapPath();
        return {};
    }
};
REGISTER_CLASS(ChangeRoomPath);

class AwakeElmentOption final : public BaseOption
{
    std::string NpcKey;
    std::string NodeKey;
    FIELDS(BaseOption, NpcKey, NodeKey)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        Ref<MapUnitElement> target;
        if (!NpcKey.empty())
            target = GetRole(NpcKey);
        if (!target && !NodeKey.empty())
            target = BattleHelper::GetTarNode(NodeKey);
        // He may also walk away from it.
        if (auto hero = BattleHelper::MapHero())
            hero->CurrentPlayerState = EPlayerState::None;
        co_await UIOptionOperationPanel::Instance()->Open(target ? target : element, false);
    }
};
REGISTER_CLASS(AwakeElmentOption);

// --- After death ---

// Whoever dies while his story is being written waits for that: it can't be left before.
class BackToHomeOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        co_await Until([saves = SaveManager::Instance()] { return !saves->IsSave && !saves->IsAutoSave; });
        Forget(Launcher::BackToTitle());
    }
};
REGISTER_CLASS(BackToHomeOption);

class LoadRestartGameOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        GameWorld::Instance()->ReStartGame();
        return {};
    }
};
REGISTER_CLASS(LoadRestartGameOption);

} // namespace
