/*
 * Changes what people are doing, how they look and what kind of person they are, and lets a script
 * branch on their state. A step takes the unit's own NPC, the hero or somebody found by key, and
 * then works on his map model, his data or his fighting role. Steps that take time, such as a walk
 * to a seat or an animation, can be told not to hold up the script. The branching ones test an NPC
 * and run further steps for the same unit.
 */
#include "battle/roles/BattleRole.h"
#include "core/worlds/GameWorld.h"
#include "events/MapEventHelper.h"
#include "events/people/People.h"
#include "map/people/MapNpcLink.h"
#include "map/people/RoleModel.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "map/units/MapNodeElement.h"
#include "model/roles/NpcRoleData.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui/widgets/PlaySpriteAnimation.h"

// Steps about what somebody is doing, who he is, and how he looks.
namespace {

using namespace People;

// To a place where one sits, leans or works; or away from it.
class RoleUsePerformanceStatus final : public BaseOption
{
    std::string NpcKey;
    std::string StatusKey;
    bool IsHero = false;
    bool IsUse = false;
    bool IsMove = false; // on foot
    bool IsTimePass = false;
    ERoleMoveType MoveType = ERoleMoveType::None;
    bool IsNoReachedDistance = false;
    bool UseHeroRoom = false;
    bool IsUnBlock = false;
    Steps Opts; // nobody waits for them
    FIELDS(BaseOption, NpcKey, StatusKey, IsHero, IsUse, IsMove, IsTimePass, MoveType, IsNoReachedDistance, UseHeroRoom,
           IsUnBlock, Opts)

    Task<> Run(Ref<MapUnitElement> unit) override { return WaitUnless(IsUnBlock, Go(unit)); }

    Ref<BaseRoleModel> Who(const Ref<MapUnitElement>& unit) const
    {
        // A key beats IsHero: with both set, the one with the key goes. In PlayAnimOption IsHero
        // beats the key.
        return HeroOrNamed(IsHero && NpcKey.empty(), NpcKey, unit);
    }

    // Walks there if asked to, then takes the place, or leaves it without waiting for the end of
    // that. Opts come last in both cases; if nobody is found they don't run either.
    Task<> Go(Ref<MapUnitElement> unit)
    {
        auto role = Who(unit);
        if (!role)
            co_return;
        if (IsUse) {
            // Without IsMove, or if the room has no such spot, the walk is left out and the status
            // is used at once.
            if (auto spot = IsMove ? Spot(unit) : nullptr)
                co_await WalkTo(role, spot);
            co_await role->UsePerformanceStatus(StatusKey);
        } else
            Forget(role->CancelPerformanceStatus());
        Forget(BattleHelper::TriggerOpts(Opts, unit));
    }

    // The first spot with the key wins. Empty entries are passed over, and a room without RoomArt
    // gives null.
    Ref<RoomPerformanceStatus> Spot(const Ref<MapUnitElement>& unit) const
    {
        // Only one room is searched: the hero's with UseHeroRoom, else the unit's, even if
        // somebody named by key is to go.
        auto room = UseHeroRoom ? BattleHelper::MapHero()->Room() : unit->Room();
        if (room && room->RoomArt)
            for (auto& spot : room->RoomArt->PerformaceStatusList())
                if (spot && spot->Key == StatusKey)
                    return spot.Lock();
        return nullptr;
    }

    Task<> WalkTo(Ref<BaseRoleModel> role, Ref<RoomPerformanceStatus> spot)
    {
        // On the way he may only move. Afterwards MoveTrigger is set whatever he had before, so an
        // older authority is not restored.
        role->TriggerAuthority = ETriggerAuthority::OnlyMove;
        if (MoveType != ERoleMoveType::None)
            role->SetMoveStateData(MoveType);
        // A walk that the script waits for passes true in any case; IsTimePass counts only with
        // IsUnBlock. IsUnBlock alone gives false, both together give true.
        co_await role->MoveTarget(spot->Trans(), IsTimePass || !IsUnBlock, !IsNoReachedDistance);
        role->TriggerAuthority = ETriggerAuthority::MoveTrigger;
    }
};
REGISTER_CLASS(RoleUsePerformanceStatus);

class PlayAnimOption final : public BaseOption
{
    bool IsHero = false;
    std::string NpcKey;
    bool IsLoop = false;
    float AnimSpeed = 1;
    bool IsEndToDefault = false;
    std::string SpriteAnimName;
    bool IsUnBlock = false;
    FIELDS(BaseOption, IsHero, NpcKey, IsLoop, AnimSpeed, IsEndToDefault, SpriteAnimName, IsUnBlock)

    Task<> Run(Ref<MapUnitElement> unit) override { return WaitUnless(IsUnBlock, Play(unit)); }

    Task<> Play(Ref<MapUnitElement> unit)
    {
        auto role = HeroOrNamed(IsHero, NpcKey, unit);
        if (!role)
            co_return;
        // The lock holds the figure through the wait, as it is used again after that.
        auto model = role->Model.Lock();
        // What PlaySpriteAnim returns is the number of seconds this step lasts.
        co_await Seconds(model->PlaySpriteAnim(SpriteAnimName, IsLoop, AnimSpeed));
        if (IsEndToDefault)
            model->SpriteAnim->PlayDefaultAnim();
    }
};
REGISTER_CLASS(PlayAnimOption);

// The figure is the hero's, or that of the one with the key, or the unit's own NPC; only when none
// of these is asked for or there does Index choose among the nodes of the unit.
class PlayAnimtorOption final : public BaseOption
{
    bool IsHero = false;
    int32_t Index = 0; // of the figure that belongs to a thing
    std::string AnimName;
    std::string NpcKey;
    FIELDS(BaseOption, IsHero, Index, AnimName, NpcKey)

    Ref<BaseRoleModel> Who(const Ref<MapUnitElement>& unit) const
    {
        if (IsHero)
            return BattleHelper::MapHero();
        if (!NpcKey.empty() || unit->Npc())
            return Named(NpcKey, unit);
        auto& figures = unit->Node()->Trans_Nodes;
        // With two figures only 0 and 1 pass; -1, 2 or an empty entry give null, and then nothing
        // is played.
        if (Index < 0 || Index >= static_cast<int32_t>(figures.size()) || !figures[Index])
            return nullptr;
        return figures[Index]->Get<NpcRoleModel>();
    }

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        if (auto role = Who(unit))
            role->Model->PlayModelAnim(AnimName);
        return {};
    }
};
REGISTER_CLASS(PlayAnimtorOption);

class NpcInHeroRoom final : public BaseOption
{
    bool IsCanMove = false;
    std::string NpcKey;
    Steps SameOpts;
    Steps DifferentOpts;
    FIELDS(BaseOption, IsCanMove, NpcKey, SameOpts, DifferentOpts)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = Named(NpcKey, unit);
        if (!npc)
            co_return;
        auto room = npc->Room();
        // The active room counts as the hero's. An NPC without a room counts as being elsewhere.
        auto& steps = room && room->IsActive() ? SameOpts : DifferentOpts;
        if (!IsCanMove) {
            co_await BattleHelper::TriggerOpts(steps, unit);
            co_return;
        }
        // In any state of the world.
        co_await MapEventHelper::RunSteps(steps, unit);
        // This is about the NPC of the unit, who need not be the one whom NpcKey names. It comes
        // after the steps, and only with IsCanMove.
        if (auto met = unit->Npc())
            co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnInteractWithNPC,
                                                         Ref<Object>(met->NpcData()));
    }
};
REGISTER_CLASS(NpcInHeroRoom);

class NpcDeathOption final : public BaseOption
{
    Steps Death_Opt;
    Steps Alive_Opt;
    FIELDS(BaseOption, Death_Opt, Alive_Opt)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto npc = unit->Npc();
        if (!npc)
            return {};
        // Only Death counts as dead; in any other state Alive_Opt runs. A unit without an NPC runs
        // neither list.
        const bool isDead = npc->NpcData()->LifeState() == ELifeState::Death;
        return BattleHelper::TriggerOpts(isDead ? Death_Opt : Alive_Opt, unit);
    }
};
REGISTER_CLASS(NpcDeathOption);

class SetRoleNpcTypeOption final : public BaseOption
{
    ENpcType Type = ENpcType::None;
    bool SetTarNpc = false;
    std::string TarNpcKey;
    FIELDS(BaseOption, Type, SetTarNpc, TarNpcKey)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // SetTarNpc decides, not the key: without it TarNpcKey is ignored and the unit's NPC is
        // taken.
        auto npc = SetTarNpc ? BattleHelper::GetTarNpcModel(TarNpcKey) : unit->Npc();
        if (!npc)
            return {};
        npc->NpcType = Type;
        // For an enemy the script waits until his alert state is fresh; anybody else is simply put
        // into Wait.
        if (Type == ENpcType::Enemey)
            return npc->FreshAlertState();
        npc->EnterAIState(EAlertState::Wait);
        return {};
    }
};
REGISTER_CLASS(SetRoleNpcTypeOption);

// Into one of the others whom he may turn into.
class NpcSwitchModelOption final : public BaseOption
{
    std::string NpcKey;
    std::string SwitchKey;
    FIELDS(BaseOption, NpcKey, SwitchKey)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // He needs a RoleBindComponent on his own object to turn into another. Without it, or
        // without him, the script just goes on.
        auto npc = Found(NpcKey, unit);
        auto others = npc ? npc->Owner()->Get<RoleBindComponent>() : nullptr;
        return others ? others->SwitchModel(SwitchKey, npc) : Task<>();
    }
};
REGISTER_CLASS(NpcSwitchModelOption);

class ReplaceHeroModelOption final : public BaseOption
{
    std::string Path;
    int32_t RoleId = 0; // 0: only the looks change
    bool IsInheritAttr = false;
    bool IsInheritItem = false;
    FIELDS(BaseOption, Path, RoleId, IsInheritAttr, IsInheritItem)

    Task<> Run(Ref<MapUnitElement>) override
    {
        GameWorld::Instance()->ReplaceHeroModel(Path);
        // Nobody waits for the new data. Both IsInherit flags are read only here, so with RoleId 0
        // they mean nothing.
        if (RoleId != 0)
            Forget(BattleHelper::HeroInfo()->ReplaceData(RoleId, IsInheritAttr, IsInheritItem));
        // Asked for after the replacement, so that the walk is set on the hero who stands there
        // now.
        auto hero = BattleHelper::MapHero();
        hero->CurrentMoveData.reset(); // of whoever he was
        hero->SetMoveStateData(ERoleMoveType::Walk);
        return {};
    }
};
REGISTER_CLASS(ReplaceHeroModelOption);

class NpcRelationshipCheckOption final : public BaseOption
{
    // Nobody has a closer relationship yet.
    OrderedMap<ERelationship, Steps> Opts;
    FIELDS(BaseOption, Opts)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        return unit->Npc() ? BattleHelper::TriggerOpts(Opts.At(ERelationship::Irrelevant), unit) : Task<>();
    }
};
REGISTER_CLASS(NpcRelationshipCheckOption);

class SetRoleAbnormalOption final : public BaseOption
{
    EAbnormalState AbnormalState = EAbnormalState::None;
    FIELDS(BaseOption, AbnormalState)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // The state goes to the fighting role behind the NPC, not to his model, and the script
        // waits for it.
        auto npc = unit->Npc();
        return npc ? npc->Role->SetAbnormalState(AbnormalState) : Task<>();
    }
};
REGISTER_CLASS(SetRoleAbnormalOption);

// How somebody hides, and whom he sees through. None leaves it as it is.
class ExploseStateOption final : public BaseOption
{
    bool IsHero = false;
    RoleExploseStateData Data{ERoleHideState::None, ERoleDetectionState::None};
    FIELDS(BaseOption, IsHero, Data)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        auto role = IsHero ? Ref<BaseRoleModel>(BattleHelper::MapHero()) : unit->Role();
        if (!role)
            return {};
        auto& state = role->GetRoleData()->ExploseStateData;
        // The halves are written one by one: a DetectionState beside a HideState of None changes
        // only the first. So None can't take a state away again.
        if (Data.DetectionState != ERoleDetectionState::None)
            state.DetectionState = Data.DetectionState;
        if (Data.HideState != ERoleHideState::None)
            state.HideState = Data.HideState;
        // Comes after both halves, for it shows the result. A unit that is the hero gets here
        // without IsHero, too.
        if (auto hero = role->Hero())
            hero->ShowStealth();
        return {};
    }
};
REGISTER_CLASS(ExploseStateOption);

// These two wait for a use: files may hold them, and they do nothing.
class CreateEventOption final : public BaseOption
{
    struct MountObjData
    {
        std::string Res;
        bool IsLeft = false;
        bool IsLoop = true;
        std::string AnimName;
        RECORD_FIELDS(Res, IsLeft, IsLoop, AnimName)
    };
    MountObjData Data;
    FIELDS(BaseOption, Data)
};
REGISTER_CLASS(CreateEventOption);

class DelEventOption final : public BaseOption
{
    enum class EType { One, All };
    BOOST_DESCRIBE_NESTED_ENUM(EType, One, All)
    enum class EActionType { StayCard, TriggerCard };
    BOOST_DESCRIBE_NESTED_ENUM(EActionType, StayCard, TriggerCard)

    EType Type = EType::One;
    EActionType ActionType = EActionType::StayCard;
    std::string Res;
    FIELDS(BaseOption, Type, ActionType, Res)
};
REGISTER_CLASS(DelEventOption);

class SetNpcConfig final : public BaseOption
{
    std::string NpcKey;
    Ref<NPCModelData> Config;
    FIELDS(BaseOption, NpcKey, Config)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // An empty key means nobody here, neither the unit nor the hero.
        if (!NpcKey.empty())
            BattleHelper::MapContent()->GetNpcRoleModel(NpcKey)->LinkData->ModelData = Config;
        return {};
    }
};
REGISTER_CLASS(SetNpcConfig);

} // namespace
