/*
 * Script steps here find a person, give the walking to his role model and, unless a switch says
 * otherwise, wait until it is over. If nobody is found, a step ends quietly and its follow-up
 * steps in Opts don't run. Guards such as PlotMove, Pace and Lead are locals, so they last as long
 * as the walk and are gone before what comes next. The steps by way and by room can let the script
 * go on meanwhile; their Opts wait for the walk even then.
 */
#include "core/config/BattleConfig.h"
#include "events/people/People.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "model/roles/RoleData.h"

// Steps that make people walk.
namespace {

using namespace People;

class RoleMoveByWayOption final : public BaseOption
{
    std::string WayKey;
    bool IsNpc = false;
    std::string tarNpcKey;
    bool IsTimePass = false;
    bool IsSetSpeed = false;
    // Multiplied by MoveShowSpeed from the config, and read only with IsSetSpeed: 2 here and 1.5
    // there make a pace of 3.
    float MoveSpeed = 1; // times that of everybody
    bool IsTargetNoBreak = false;
    // The script goes on at once, while the walk and then Opts run beside it.
    bool IsUnBlock = false;
    Steps Opts;
    FIELDS(BaseOption, WayKey, IsNpc, tarNpcKey, IsTimePass, IsSetSpeed, MoveSpeed, IsTargetNoBreak, IsUnBlock, Opts)

    Task<> Run(Ref<MapUnitElement> unit) override { return WaitUnless(IsUnBlock, Go(unit)); }

    // A key that finds nobody falls back to the unit's own NPC. That one may be missing too, so
    // the caller has to test the result.
    Ref<BaseRoleModel> Who(const Ref<MapUnitElement>& unit) const
    {
        if (!IsNpc)
            return BattleHelper::MapHero();
        auto npc = Named(tarNpcKey, unit);
        return npc ? npc : unit->Npc();
    }

    Task<> Go(Ref<MapUnitElement> unit)
    {
        auto role = Who(unit);
        if (!role)
            co_return;
        {
            // Both guards are optional because each depends on a switch. They sit in this inner
            // block so that they are released before Opts run; otherwise the follow-up steps would
            // still be under the walk's pace.
            std::optional<BaseRoleModel::PlotMove> goesOn;
            // A walk that the script waits for gets the guard even without IsTimePass.
            if (IsTimePass || !IsUnBlock)
                goesOn.emplace(*role);
            std::optional<BaseRoleModel::Pace> pace;
            if (IsSetSpeed)
                pace.emplace(*role, MoveSpeed * BattleConfig::Instance()->MoveShowSpeed);
            co_await role->MoveWayPath(WayKey, false, IsTargetNoBreak);
        }
        co_await BattleHelper::TriggerOpts(Opts, unit);
    }
};
REGISTER_CLASS(RoleMoveByWayOption);

// To the nearest door of his room, and through it.
class RoleMoveNearDoor final : public BaseOption
{
    bool IsHero = false;
    bool IsLimit = false;
    std::vector<std::string> Limits;
    std::string TarKey;
    bool IsTimePass = false; // the step waits for the walk, so he walks on in any case
    Steps Opts;              // at the door
    FIELDS(BaseOption, IsHero, IsLimit, Limits, TarKey, IsTimePass, Opts)

    Ref<BattleArtRoomDoor> Nearest(const Ref<BaseRoleModel>& role) const
    {
        Ref<BattleArtRoomDoor> nearest;
        float least = 0;
        auto room = role->Room();
        // A role without a room, or in a room without its art, has no doors to choose from.
        if (!room || !room->RoomArt)
            return nullptr;
        for (auto& door : room->RoomArt->Doors()) {
            // With IsLimit on and an empty Limits no door qualifies, and the step does nothing.
            if (!door || (IsLimit && std::find(Limits.begin(), Limits.end(), door->SelfKey) == Limits.end()))
                continue;
            const float distance = (door->Trans()->Position() - role->Trans()->Position()).Length();
            // The first door is taken whatever its distance, so the starting 0 in least is never
            // compared. On a tie the earlier door stays: of 4, 2.5 and 2.5 the second one wins.
            if (!nearest || distance < least) {
                nearest = door.Lock();
                least = distance;
            }
        }
        return nearest;
    }

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto role = HeroOrNamed(IsHero, TarKey, unit);
        auto door = role ? Nearest(role) : nullptr;
        if (!door)
            co_return;
        // The order matters: he reaches the door, Opts run while he is still in the old room, and
        // only then does he go through.
        co_await role->MoveTarget(door->Trans(), true, false);
        co_await BattleHelper::TriggerOpts(Opts, unit);
        co_await door->EnterRoom(role);
    }
};
REGISTER_CLASS(RoleMoveNearDoor);

class NpcMoveHeroNearby final : public BaseOption
{
    bool SetTarNpc = false;
    std::string TarNpcKey;
    bool SetTarPos = false;
    Vec3 Offest;
    FIELDS(BaseOption, SetTarNpc, TarNpcKey, SetTarPos, Offest)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = SetTarNpc ? BattleHelper::GetTarNpcModel(TarNpcKey) : unit->Npc();
        auto hero = BattleHelper::MapHero();
        if (!npc || !hero)
            co_return;
        // The hero's position is read once, so an NPC sent to an offset doesn't follow a hero who
        // walks on, nor does he turn to him at the end.
        if (SetTarPos)
            co_return co_await npc->AutoMoveToPos(hero->Trans()->Position() + Offest, ETriggerAuthority::OnlyMove, -1);
        constexpr float apart = 0.9f, close = 0.05f;
        // Where no scene holds the hero, he may have walked on meanwhile.
        for (std::optional<Vec3> there; there != hero->Trans()->Position();) {
            // Asked before each new walk, so that the chase ends as soon as the NPC's room is gone
            // or no longer active.
            if (auto room = npc->Room(); !room || !room->IsActive())
                co_return;
            // Noted before the walk, to be compared after it. The empty start differs from any
            // position, so there is at least one walk. If the hero stood at x 5 and is at 8 when
            // the NPC arrives, the NPC sets out again; if he is still at 8 after that, the loop
            // ends.
            there = hero->Trans()->Position();
            co_await npc->AutoMoveToPos(hero->PlaceBeside(npc->Trans()->Position(), {apart, 0}),
                                        ETriggerAuthority::OnlyMove, close);
            // Either of them may have vanished during the walk, and the loop condition reads the
            // hero next.
            if (!npc || !hero)
                co_return;
        }
        npc->LookAtHero(false);
    }
};
REGISTER_CLASS(NpcMoveHeroNearby);

// Through one door, to the next of these rooms.
class RoleMoveToRoomOption final : public BaseOption
{
    bool IsNpc = false;
    std::string NpcKey;
    std::vector<std::string> MoveRooms;
    bool IsRandomMoveRoom = false;
    bool IsUnBlock = false;
    Steps Opts;
    FIELDS(BaseOption, IsNpc, NpcKey, MoveRooms, IsRandomMoveRoom, IsUnBlock, Opts)

    Task<> Run(Ref<MapUnitElement> unit) override { return WaitUnless(IsUnBlock, Go(unit)); }

    Task<> Go(Ref<MapUnitElement> unit)
    {
        // The cast gives both branches the same type, as one finds an NPC and the other the hero.
        auto role = IsNpc ? Ref<BaseRoleModel>(Found(NpcKey, unit)) : BattleHelper::MapHero();
        if (!role || role->GetRoleData()->LifeState() == ELifeState::Death)
            co_return; // whoever came along has died
        co_await role->MoveNextRoom(MoveRooms, IsRandomMoveRoom, false, true);
        co_await BattleHelper::TriggerOpts(Opts, unit);
    }
};
REGISTER_CLASS(RoleMoveToRoomOption);

class ForceHeroMoveOption final : public BaseOption
{
    bool IsMoveTriggerElement = false; // to the unit
    bool IsLocal = false;              // Pos counts from the unit
    Vec3 Pos;
    ETriggerAuthority TriggerAuth = ETriggerAuthority::None;
    FIELDS(BaseOption, IsMoveTriggerElement, IsLocal, Pos, TriggerAuth)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto hero = BattleHelper::MapHero();
        if (!hero)
            co_return;
        // Read before the walk, so the goal stays put even if the unit moves. With the unit at x 3
        // and Pos at x 2, he goes to 3 for the unit itself, to 5 with IsLocal, and to 2 otherwise.
        // IsMoveTriggerElement wins over IsLocal.
        const Vec3 there = unit->Trans()->Position();
        {
            const HeroRoleModel::Lead lead(hero);
            co_await hero->AutoMoveToPos(IsMoveTriggerElement ? there : IsLocal ? there + Pos : Pos, TriggerAuth, -1);
        }
        // He takes the side the unit is turned to, read from the sign of its scale; 0 counts as
        // left.
        if (IsMoveTriggerElement)
            hero->Dir = unit->Trans()->LocalScale().X > 0 ? ERoleDir::Right : ERoleDir::Left;
    }
};
REGISTER_CLASS(ForceHeroMoveOption);

class SetNpcMoveTarget final : public BaseOption
{
    std::vector<Vec3> Path;
    bool IsLock = false; // until he is there
    std::string NpcKey;
    FIELDS(BaseOption, Path, IsLock, NpcKey)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = Named(NpcKey, unit);
        if (!npc)
            co_return;
        // The number stands for this very way, and the wait below asks about it. Without IsLock
        // the step is over here, with the NPC still walking.
        const uint32_t way = npc->SetFindWay(Path, false);
        if (!IsLock)
            co_return;
        // Lives until the wait below is over, as it belongs to the coroutine.
        const BaseRoleModel::PlotMove goesOn(*npc);
        npc->SetMoveTaget(nullptr); // whoever he is after can wait, the player can't
        // Where he can't walk, waiting for him would hold the player for ever.
        co_await Until([npc, way] { return !npc || !npc->CanWalk() || !npc->IsOnWay(way); });
    }
};
REGISTER_CLASS(SetNpcMoveTarget);

class HeroMoveNodeNearby final : public BaseOption
{
    TransPosData PosData;
    FIELDS(BaseOption, PosData)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto hero = BattleHelper::MapHero();
        if (!hero)
            co_return;
        constexpr float close = 0.05f;
        // The goal comes from PosData and the unit's transform. He turns to the unit only after
        // arriving.
        co_await hero->AutoMoveToPos(BattleHelper::GetDataPos(PosData, unit->Trans()), ETriggerAuthority::OnlyMove, close);
        hero->LookAtTarget(unit->Trans());
    }
};
REGISTER_CLASS(HeroMoveNodeNearby);

} // namespace
