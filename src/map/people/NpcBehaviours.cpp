/*
 * Decides what NPCs and monsters do when the hero changes rooms, when a record is written and on
 * updates. The behaviours share the helpers of TownsendNpc, which read the hero's room and the
 * world records and then start a walk through Self, the NPC they belong to. Self must therefore be
 * set before they are called. Wender's talk also runs Horn's steps, which it finds by searching
 * the map for the behaviour of that type.
 */
#include "map/people/NpcBehaviours.h"

#include "battle/ai/BattleBaseAI.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/records/RecordHelper.h"
#include "model/roles/NpcRoleData.h"
#include "services/AudioManager.h"

REGISTER_CLASS(TownsendNpc);
REGISTER_CLASS(RoleAI_NormalMonster);
REGISTER_CLASS(RoleAI_Ryan_Enemy);
REGISTER_CLASS(RoleAI_Ryan_Npc);
REGISTER_CLASS(RoleAI_Wender);
REGISTER_CLASS(RoleAI_Horn);
REGISTER_CLASS(RoleAI_Ronald);
REGISTER_CLASS(RoleAI_GhoulHeadmaster);
REGISTER_CLASS(SetNpcAI);

static bool Contains(const std::vector<std::string>& list, const std::string& text)
{
    return std::find(list.begin(), list.end(), text) != list.end();
}

// --- What they share ---

bool TownsendNpc::CheckWorldKey(const std::string& key) const
{
    return bool(RecordHelper::LoadRecord(key, ERecordType::World, Self.Lock()));
}

Ref<NpcRoleModel> TownsendNpc::GetNearNpcs(bool isMonster) const
{
    // Scans the whole list and keeps the best so far. With distances 4, 2 and 2 the first one at 2
    // wins, as an equal distance doesn't replace it. Without a room the loop doesn't start and the
    // result is null.
    auto room = Self->Room();
    Ref<NpcRoleModel> nearest;
    float best = std::numeric_limits<float>::max();
    for (size_t i = 0; room && i < room->Npcs.size(); ++i) {
        auto npc = room->Npcs[i].Lock();
        if (!npc || npc == Self || !npc->Owner()->IsActive() || !npc->Role || npc->Role->IsDeath() ||
            (npc->NpcType == ENpcType::Enemey) != isMonster)
            continue;
        const float distance = Distance(npc->Trans()->Position(), Self->Trans()->Position());
        if (distance < best) {
            best = distance;
            nearest = npc;
        }
    }
    return nearest;
}

bool TownsendNpc::IsHeroInMyRoom() const { return BattleHelper::MapHero()->RoomKey == Self->RoomKey; }

bool TownsendNpc::IsConcerned() const { return Contains(TriggerActionRooms, BattleHelper::MapHero()->RoomKey); }

Task<> TownsendNpc::NextRoom() { return Self->MoveNextRoom(CanMoveRooms, IsRandomMoveRoom, IsRestInEnd, false); }

Task<> TownsendNpc::Wander()
{
    if (IsHeroInMyRoom()) {
        auto round = Self->MoveWayPath(SelfPatrolWays, IsLoolMove);
        // A round that ends is handed to the caller, who can wait for it.
        if (!IsLoolMove)
            return round;
        Forget(std::move(round)); // without an end: something else may happen meanwhile
        return {};
    }
    if (Self->RoomKey != BattleHelper::MapHero()->CurrentRecordData->LastRoomKey)
        return NextRoom();
    return {};
}

void TownsendNpc::KeepPatrolling()
{
    // Updates call this again and again, so a walk already under way must be ruled out, or each
    // call would start another on top of it.
    if (!SelfPatrolWays.empty() && IsHeroInMyRoom() && Self->CurrentState != EAlertState::Alert &&
        !Self->CurrentRecordData->IsFindWay)
        Forget(Self->MoveWayPath(SelfPatrolWays, IsLoolMove));
}

Task<> TownsendNpc::Reset(NpcRetraceData retraceData)
{
    auto npc = Self.Lock();
    // Only monsters are put back where they stood. For the others just the signs, the active state
    // and what the role data holds are restored.
    if (IsMonster) {
        if (npc->RoomKey != retraceData.RoomKey)
            co_await npc->EnterRoom(BattleHelper::MapContent()->GetRoom(retraceData.RoomKey), retraceData.Pos, false);
        // Set here as well, because a monster that never left its room skips EnterRoom and would
        // stay wherever it had walked to.
        npc->Trans()->SetPosition(retraceData.Pos);
        npc->Trans()->SetAngles(retraceData.Rot);
    }
    npc->CurrentRecordData->RecordSigns = std::move(retraceData.RecordSigns);
    npc->Owner()->SetActive(retraceData.IsActive);
    auto data = npc->NpcData();
    data->TakeOverSpecialities(std::move(retraceData.Specialities));
    data->SetSan(retraceData.San);
    // A battle AI without an owner gets this role; one that has an owner keeps it.
    if (data->AI && !data->AI->Self) {
        data->AI->Self = npc->Role;
        GameHelper::MyDebug("重新加载NPC： " + npc->Name(), 3);
    }
}

FIELDS_OF(TownsendNpc, BaseAI, IsMonster, TriggerActionRooms)

// --- Monsters ---

Task<> RoleAI_NormalMonster::ActionSign()
{
    if (!CheckWorldKey(RS_Attract))
        return {};
    // His round is stopped first, so that it doesn't pull against the steps that lure him away.
    Self->ClearFindWay();
    return Opt_Attract ? Opt_Attract->Enter(Self.Lock(), true) : Task<>();
}

Task<> RoleAI_NormalMonster::ActionEnterRoom() { return IsConcerned() && !CheckWorldKey(RS_Attract) ? Wander() : Task<>(); }

void RoleAI_NormalMonster::ActionUpdate()
{
    // The same record that sets off the lure also ends the patrol, so he doesn't go back to it
    // while the record stands.
    if (!CheckWorldKey(RS_Attract))
        KeepPatrolling();
}

FIELDS_OF(RoleAI_NormalMonster, TownsendNpc, RS_Attract, Opt_Attract)

// --- Ryan ---

static void NoteWay(const Ref<NpcRoleModel>& npc, const std::string& from)
{
    GameHelper::MyDebug(npc->Name() + "从" + from + "去往" + npc->RoomKey, 0);
}

Task<> RoleAI_Ryan_Enemy::ActionEnterRoom()
{
    if (!IsConcerned())
        co_return;
    auto npc = Self.Lock();
    // A copy, as the walk changes RoomKey. Wander may also leave him where he is, and then no way
    // is logged.
    const std::string from = npc->RoomKey;
    co_await Wander();
    if (npc->RoomKey != from)
        NoteWay(npc, from);
}

Task<> RoleAI_Ryan_Npc::ActionEnterRoom()
{
    if (!IsConcerned())
        co_return;
    auto npc = Self.Lock();
    // The fight is awaited before the next room is chosen, so he doesn't leave while it goes on.
    co_await _KillMonster();
    const std::string from = npc->RoomKey;
    co_await NextRoom();
    NoteWay(npc, from);
}

Task<> RoleAI_Ryan_Npc::_KillMonster()
{
    auto npc = Self.Lock();
    // Each turn looks for the nearest monster anew, so one that died or left drops out by itself.
    // The loop ends when none is left, when there is no record, or when a blow does nothing.
    while (auto monster = BattleHelper::Record() ? GetNearNpcs(true) : nullptr) {
        // In a room that isn't active he skips the walk, the swing and the pause, and only the
        // blows count.
        if (npc->Room()->IsActive()) {
            co_await npc->MoveTarget(monster->Trans(), false, false);
            // The monster may be gone after the walk; then another is sought.
            if (!monster)
                continue;
            npc->LookAtPos(monster->Trans()->Position());
            npc->Model->PlayAttack();
            monster->LookAtPos(npc->Trans()->Position());
            co_await Seconds(0.3f);
            npc->Model->PlayIdle(false);
        }
        // The role is held on its own, since it is still needed after the blow, whatever has
        // become of the monster by then.
        auto role = monster->Role;
        const uint32_t hp = role->Data->Hp;
        co_await role->OnHit(npc->Role, 12, npc->NpcData()->BaseWeapon);
        // A monster at 30 before and after the blow ends the fight, while one that fell to 29 is
        // struck again. Without this the loop could run forever.
        if (role->Data->Hp == hp && !role->IsDeath())
            co_return; // what doesn't hurt it never will
    }
}

// --- Wender and Horn ---

template <class T>
static Ref<T> GetTarRoleAI()
{
    // The first NPC whose behaviour is of this type is taken, so there should be one of each kind
    // on the map.
    for (auto& npc : BattleHelper::MapContent()->GetAllNpc())
        if (auto script = Cast<T>(npc->AI))
            return script;
    return nullptr;
}

static Task<> Tell(std::vector<Ref<BaseOption>> RoleAI_Horn::* steps)
{
    // The member pointer picks which of Horn's lists runs. Without Horn the task is empty, and
    // Wender's talk simply goes on.
    auto horn = GetTarRoleAI<RoleAI_Horn>();
    return horn ? BattleHelper::TriggerOpts((*horn).*steps, horn->Self.Lock()) : Task<>();
}

Task<> RoleAI_Wender::ActionSign()
{
    if (_EnterFirstTalk || RS_First.empty() || !CheckWorldKey(RS_First))
        return {};
    // Set before the talk starts, not after it, because another record may be written while it is
    // still running and would begin it again.
    _EnterFirstTalk = true;
    return EnterFirstTalkPlot();
}

Task<> RoleAI_Wender::EnterFirstTalkPlot()
{
    co_await BattleHelper::TriggerOpts(Talk_Opt, Self.Lock());
    co_await Tell(&RoleAI_Horn::EnterTalk_Opt);
    // Looked up only after both have spoken, so a record written by their own steps counts
    // already. Either way the talk ends in TalkEnd_Opt.
    if (CheckWorldKey(RS_HornCome))
        co_await EnterTalkEndPlot();
    else
        co_await EnterHornComePlot();
}

Task<> RoleAI_Wender::EnterHornComePlot()
{
    co_await Tell(&RoleAI_Horn::EntryWende_Opt);
    co_await EnterTalkEndPlot();
}

Task<> RoleAI_Wender::EnterTalkEndPlot() { return BattleHelper::TriggerOpts(TalkEnd_Opt, Self.Lock()); }

void RoleAI_Wender::Describe(Fields& f)
{
    TownsendNpc::Describe(f);
    f("RS_First", RS_First);
    f("RS_HornCome", RS_HornCome);
    f("Talk_Opt", Talk_Opt);
    f("TalkEnd_Opt", TalkEnd_Opt);
    // Kept in the save, so a loaded game doesn't begin the talk a second time.
    f("_EnterFirstTalk", _EnterFirstTalk, Saved);
}

FIELDS_OF(RoleAI_Horn, TownsendNpc, EnterWende_Opt, EnterTalk_Opt, EntryWende_Opt)

// --- Others ---

Task<> RoleAI_Ronald::ActionEnterRoom()
{
    // The music changes only if the hero is in his room and an audio manager exists already; none
    // is made for it.
    if (auto audio = AudioManager::Existing(); BattleHelper::MapHero()->RoomKey == Self->RoomKey && audio)
        audio->SetBgmFadeInOut(BGM, 9);
    return {};
}

FIELDS_OF(RoleAI_Ronald, BaseAI, BGM)

Task<> SetNpcAI::Run(Ref<MapUnitElement>)
{
    auto npc = BattleHelper::MapContent()->GetNpcRoleModel(NpcKey);
    // An unknown key or an empty config leaves the old behaviour in place.
    if (!npc || !AIConfig || !AIConfig->Data)
        return {};
    npc->AI = AIConfig->Data;
    // Self has to follow at once, since the behaviours reach the room, the records and the ways
    // through it.
    npc->AI->Self = npc;
    return {};
}

FIELDS_OF(SetNpcAI, BaseOption, NpcKey, AIConfig)
