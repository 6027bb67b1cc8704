/*
 * Lets one day on a stage be lived again. Install gives the record a fresh copy of the level data
 * and writes a snapshot of the record's whole object to a side file. Resting or dying later leads
 * to RestTownSendRecord, which gathers what must outlast the day, exchanges the present story for
 * the snapshot and hands over to WakeUp. That puts the hero's info and specialities, the scripted
 * NPCs' memories and the level data into the new story. Gathering has to come before the exchange
 * and restoring after it.
 */
#include "map/levels/LevelModules_Townsend.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/files/SaveFiles.h"
#include "engine/scene/SavedTree.h"
#include "events/BaseOption.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcBehaviours.h"
#include "map/people/NpcRoleModel.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"

REGISTER_CLASS(LevelData_TownSend);
REGISTER_CLASS(LevelModules_Townsend);

static constexpr const char* SnapshotKey = "LevelData";

namespace {

// Those with a mind of their own.
std::vector<Ref<NpcRoleModel>> ScriptedNpcs()
{
    std::vector<Ref<NpcRoleModel>> result;
    for (auto& npc : BattleHelper::MapContent()->GetAllNpc()) {
        if (!Cast<TownsendNpc>(npc->AI))
            continue;
        // Remember and WakeUp read CurrentRecordData without a check, so whoever has none is left
        // out here.
        if (npc->CurrentRecordData)
            result.push_back(npc);
        else
            Log::Error(npc->Name() + ",记录数据为空");
    }
    return result;
}

NpcRetraceData Remember(const NpcRoleModel& npc)
{
    NpcRetraceData memory;
    memory.Key = npc.CurrentRecordData->Key;
    memory.RoomKey = npc.RoomKey;
    memory.Rot = npc.Trans()->Angles();
    memory.Pos = npc.Trans()->Position();
    memory.IsActive = npc.Owner()->IsActive();
    memory.San = npc.NpcData()->San();
    memory.Specialities = npc.NpcData()->Specialities;
    memory.RecordSigns = npc.CurrentRecordData->RecordSigns;
    return memory;
}

// --- Sleeping there ---

class TownsendRestOption final : public BaseOption
{
    bool IsNoAnim = false;
    FIELDS(BaseOption, IsNoAnim)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto town = Cast<LevelModules_Townsend>(BattleHelper::Record()->LevelModule());
        if (!town)
            co_return;
        // RestTownSendRecord picks its list of options by this flag, so it has to be set before
        // the call.
        town->IsNoAnim = IsNoAnim;
        co_await town->RestTownSendRecord();
    }
};
REGISTER_CLASS(TownsendRestOption);

} // namespace

void LevelModules_Townsend::Install()
{
    BaseLevelModules::Install();
    // A copy, so that what the day changes in it leaves OrginData as it was set up.
    BattleHelper::Record()->LevelData = GameHelper::Clone(OrginData);
    EnterTownSendRecord();
}

std::string LevelModules_Townsend::GetSaveFileName() const
{
    return SaveManager::Instance()->GetSideFilePath("EnterTownSendRecord");
}

void LevelModules_Townsend::EnterTownSendRecord()
{
    // The tree is noted as an argument, before Save begins, so it belongs to this moment although
    // nobody waits for the writing.
    Forget(SaveFiles::Save(GetSaveFileName(), SnapshotKey, SavedTree::Note(BattleHelper::Record()->Owner())));
}

Task<bool> LevelModules_Townsend::RevivesHero()
{
    const bool isRevived = co_await RestTownSendRecord();
    if (isRevived)
        Log::Error("汤森镇死亡重置");
    co_return isRevived;
}

// He and the others remember the day before.
static Task<> WakeUp(Ref<LevelModules_Townsend> town, Ref<HeroRoleData> before, Ref<BaseLevelData> levelData, Vec3 bed,
                     std::vector<NpcRetraceData> memories)
{
    // Asked for after the exchange, this is the hero of the new story, while before is still the
    // one of the old.
    auto revived = BattleHelper::HeroData();
    revived->Info = before->Info;
    revived->TakeOverSpecialities(before->Specialities);
    // Memories are matched by Key; an NPC for whom there is none stays as the snapshot has him.
    for (auto& npc : ScriptedNpcs())
        for (auto& memory : memories)
            if (memory.Key == npc->CurrentRecordData->Key) {
                co_await Cast<TownsendNpc>(npc->AI)->Reset(memory);
                break;
            }
    // Takes the place of what the snapshot brought, so that progress in the level outlasts the
    // day.
    BattleHelper::Record()->LevelData = levelData;
    revived->StagePower = revived->MaxPower();
    if (auto room = BattleHelper::Record()->CurrentActiveRoom())
        co_await BattleHelper::MapHero()->EnterRoom(room, bed, false);
    else
        co_await GameWorld::Instance()->EnterStart(); // nobody wakes up where he has died
    Forget(Curtain::Close());
    co_await BattleHelper::TriggerOpts(town->NewList, BattleHelper::MapHero());
    // Told only when NewList has run through, so that the units react to what it has changed.
    for (auto& unit : BattleHelper::MapContent()->GetAllUnit())
        Forget(BattleHelper::OnTrigger(unit, ETriggerType::PlotChange));
}

Task<bool> LevelModules_Townsend::RestTownSendRecord()
{
    co_await BattleHelper::TriggerOpts(IsNoAnim ? NoAnimRestList : RestList, BattleHelper::MapHero());
    auto morning = SaveManager::ReadStory(SaveFiles::Load(GetSaveFileName(), SnapshotKey));
    if (!morning) {
        Log::Error("nobody remembers the morning: " + GetSaveFileName());
        co_return false;
    }

    // From here to the exchange everything is taken from the story that is about to end;
    // afterwards the same helpers answer for the new one.
    auto record = BattleHelper::Record();
    auto hero = BattleHelper::HeroData();
    const auto levelData = record->LevelData;
    const Vec3 bed = BattleHelper::MapHero()->Trans()->Position();
    std::vector<NpcRetraceData> memories;
    for (auto& npc : ScriptedNpcs())
        memories.push_back(Remember(*npc));
    // The snapshot has the room of his arrival. With this key he wakes in the room where he lay
    // down, the one that bed is a place in.
    morning.Root()->Get<GameWorldRecord>()->CurrentActiveRoomKey = record->CurrentActiveRoomKey;
    if (!co_await SaveManager::Exchange(std::move(morning)))
        co_return true; // the player is in the hall
    Task<> day;
    {
        // It belongs to the story that has just begun; whoever rested belongs to the one before.
        const Span::Scope inside(GameWorld::Instance()->StorySpan());
        // Only the start lies inside the scope; the wait follows when it has closed, so it isn't
        // held while this coroutine is suspended.
        day = WakeUp(Ref(this), hero, levelData, bed, std::move(memories));
    }
    co_await day;
    co_return true;
}

RECORD_FIELDS_OF(LevelModules_Townsend::LevelClean, Options)

FIELDS_OF(LevelModules_Townsend, BaseLevelModules, IsNoAnim, OrginData, ClearanceResults, RestList, NoAnimRestList, NewList,
          Roles)
