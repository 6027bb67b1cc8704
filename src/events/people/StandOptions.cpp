/*
 * Puts the people of the map somewhere, turns or stops them, and sets how they go. A step finds
 * its person first, be it the hero, the unit or whoever has a key, and then writes to his
 * transform, his path follower or his link data. Steps that set a direction share one function, so
 * that an NPC keeps the new one as his own. Nothing here takes time: every Run has done its work
 * when it returns.
 */
#include "engine/ways/PathFollower.h"
#include "events/people/People.h"
#include "map/units/MapNodeElement.h"

// Steps that put people somewhere, and tell them how to stand and to go.
namespace {

using namespace People;

// The steps ask what Set is not: a position is written unless it is Dir, a direction unless it is
// Pos. So PosAndDir passes both tests.
enum class ESet { PosAndDir, Pos, Dir };
// An enumerator added above has to be listed here too, or Boost.Describe doesn't know it.
BOOST_DESCRIBE_ENUM(ESet, PosAndDir, Pos, Dir)

void Turn(const Ref<BaseRoleModel>& role, ERoleDir dir)
{
    role->Dir = dir;
    // FreshDir is given no direction, so Dir has to be written before it.
    role->FreshDir();
    // Or he would turn away again as soon as the hero leaves him.
    if (auto npc = role->Npc())
        npc->LinkData->OriginDir = dir;
}

class TeleportRolePosOption final : public BaseOption
{
    std::string NpcKey;
    std::string NodeKey;              // to the unit, without one
    bool IsUseInteractivePos = false; // where one stands to use it
    Vec3 WorldPos;                    // nobody reads it
    FIELDS(BaseOption, NpcKey, NodeKey, IsUseInteractivePos, WorldPos)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto role = GetRole(NpcKey);
        auto place = NodeKey.empty() ? unit : Ref<MapUnitElement>(BattleHelper::GetTarNode(NodeKey));
        const Vec3 pos = (IsUseInteractivePos ? place->InteractiveTip->Trans() : place->Trans())->Position();
        // Path follower and transform get the same point; with only one of them moved, the figure
        // and its walking would disagree about where he is.
        role->PathFind->Teleport(pos);
        role->Trans()->SetPosition(pos);
        // The layer is that of the new place, not the one he came with.
        role->SetSeekerLayer(place->SeekerLayer);
        role->FreshPos();
        return {};
    }
};
REGISTER_CLASS(TeleportRolePosOption);

class FreshHeroPosOption final : public BaseOption
{
    ESet Set = ESet::PosAndDir;
    Vec3 Pos;
    bool IsLoacl = false;
    ERoleDir Dir = ERoleDir::Left;
    FIELDS(BaseOption, Set, Pos, IsLoacl, Dir)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto hero = BattleHelper::MapHero();
        if (!hero)
            return {};
        if (Set != ESet::Dir) {
            // With IsLoacl the position counts from the hero's parent, else from the world.
            if (IsLoacl)
                hero->Trans()->SetLocalPosition(Pos);
            else
                hero->Trans()->SetPosition(Pos);
            hero->FreshPos();
        }
        if (Set != ESet::Pos)
            Turn(hero, Dir);
        return {};
    }
};
REGISTER_CLASS(FreshHeroPosOption);

class FreshNpcPosOption final : public BaseOption
{
    ESet Set = ESet::PosAndDir;
    std::string NpcKey;
    Vec3 Pos;
    ERoleDir Dir = ERoleDir::Left;
    FIELDS(BaseOption, Set, NpcKey, Pos, Dir)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // An empty key means the unit. Named logs a key that nobody has, and then nothing changes.
        auto npc = Named(NpcKey, unit);
        if (!npc)
            return {};
        if (Set != ESet::Dir)
            npc->Trans()->SetPosition(Pos);
        if (Set != ESet::Pos)
            Turn(npc, Dir);
        return {};
    }
};
REGISTER_CLASS(FreshNpcPosOption);

class StopHeroOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        if (auto hero = BattleHelper::MapHero())
            hero->EnterState(EMapRoleState::Idle, true);
        return {};
    }
};
REGISTER_CLASS(StopHeroOption);

class SetRoleMoveSpeedOption final : public BaseOption
{
    // Empty for the hero, not for the unit.
    std::string NpcKey;
    float Speed = 0; // units a second
    FIELDS(BaseOption, NpcKey, Speed)

    Task<> Run(Ref<MapUnitElement>) override
    {
        if (auto role = FoundOrHero(NpcKey))
            role->PathFind->MaxSpeed = Speed;
        return {};
    }
};
REGISTER_CLASS(SetRoleMoveSpeedOption);

class SetRoleMoveStateOption final : public BaseOption
{
    std::string NpcKey;
    ERoleMoveType MoveType = ERoleMoveType::Walk;
    FIELDS(BaseOption, NpcKey, MoveType)

    Task<> Run(Ref<MapUnitElement>) override
    {
        if (auto role = FoundOrHero(NpcKey)) {
            role->CurrentMoveData.reset(); // he may walk already, but at a speed of his own
            role->SetMoveStateData(MoveType);
        }
        return {};
    }
};
REGISTER_CLASS(SetRoleMoveStateOption);

class SetRoleRotStateOption final : public BaseOption
{
    bool IsDialogNoLookHero = false;
    ERoleDir OriginDir = ERoleDir::Left;
    std::string NpcKey;
    FIELDS(BaseOption, IsDialogNoLookHero, OriginDir, NpcKey)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // Found says nothing about a missing key. Turn keeps OriginDir in the link data, beside
        // the flag, and turns him at once.
        if (auto npc = Found(NpcKey, unit)) {
            npc->LinkData->IsDialogNoLookHero = IsDialogNoLookHero;
            Turn(npc, OriginDir);
        }
        return {};
    }
};
REGISTER_CLASS(SetRoleRotStateOption);

class LookToHeroOption final : public BaseOption
{
    bool IsForce = true;
    FIELDS(BaseOption, IsForce)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // A unit without an NPC is passed over.
        if (auto npc = unit->Npc())
            npc->LookAtHero(IsForce);
        return {};
    }
};
REGISTER_CLASS(LookToHeroOption);

class HeroLookToNodeOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> unit) override
    {
        if (auto hero = BattleHelper::MapHero())
            hero->LookAtTarget(unit->Trans());
        return {};
    }
};
REGISTER_CLASS(HeroLookToNodeOption);

} // namespace
