#include "model/saves/SaveManager.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/FieldWriter.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/files/SaveFiles.h"
#include "engine/scene/SavedTree.h"
#include "engine/scene/Scene.h"
#include "engine/task/Busy.h"
#include "engine/task/Time.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapUnitElement.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameHallData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "services/LocalizationManager.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"

namespace {

constexpr const char* HallFile = "GameHallData";
constexpr const char* UnreadableHallFile = "GameHallData.bad";
constexpr const char* HallKey = "HallData";
constexpr const char* WorldKey = "WorldRecord";
const std::string Root = "SaveData/";
constexpr float FreeSeconds = 0.2f, AgainSeconds = 3;

// Keys become names of folders, and the file of the hall may come from anywhere.
void CheckRoleKey(const std::string& key)
{
    if (key.size() != 32 || key.find_first_not_of("0123456789ABCDEF") != key.npos)
        throw std::invalid_argument("no key of an investigator: \"" + key + "\"");
}

void CheckSlotKey(const std::string& key)
{
    if (key != SaveData::AutoKey && (key.empty() || key.find_first_not_of("0123456789") != key.npos))
        throw std::invalid_argument("no place to save in: \"" + key + "\"");
}

Task<> Tell(std::string key)
{
    if (auto hint = UIMsgHintPanel::Instance())
        co_await hint->ShowPopup(std::move(key), false);
}

bool IsDead()
{
    auto hero = BattleHelper::HeroInfo();
    return (hero && hero->IsDeath()) ||
           (GameWorld::HasInstance() && GameWorld::Instance()->GameworldState == EGameworldState::HeroDead);
}

// Whoever has won without his wits dies when the fight is over, and whatever has begun a fight never hears of its end in a
// save from its middle.
bool CanGoOn()
{
    auto hero = BattleHelper::HeroInfo();
    auto fight = BattleHelper::FightContent();
    return !IsDead() && !(hero && (hero->IsDying || hero->Data->San() <= 0)) &&
           !(fight && fight->CurrentResult == EFightResult::None);
}

bool HasRooms(const Value& world)
{
    return std::ranges::any_of(world["Root"]["Parts"].AsList(),
                               [](auto& part) { return part["Rooms"].Kind() == Value::EKind::List; });
}

// A room is who its key says: its template may have another name since the save was written, and rooms that shared one may
// have one each.
SavedTree::Templates TemplatesOfRooms(const Value& world)
{
    std::map<int64_t, std::string> paths; // by the number of the room's art
    for (auto& part : world["Root"]["Parts"].AsList())
        if (auto stage = Resources::Load<StageConfig>(part["CurrentStage"].AsText()))
            for (auto& room : part["Rooms"].AsList())
                for (auto& data : stage->Data->Rooms)
                    if (data && data->Key == room["Data"]["Key"].AsText())
                        paths[room["RoomArt"].AsInt()] = data->ArtPath;
    SavedTree::Templates templates;
    for (auto& map : world["Root"]["Children"].AsList())
        for (auto& art : map["Children"].AsList())
            for (auto& part : art["Parts"].AsList())
                if (auto path = paths.find(part["$n"].AsInt()); path != paths.end())
                    templates[art["Piece"].AsInt()] = path->second;
    return templates;
}

// All that the investigator does shows in it, and nothing that others do by themselves.
Value Deeds()
{
    FieldWriter writer(Saved);
    Value story = writer.Write(*BattleHelper::Record()), units;
    std::multimap<std::string, Value> records; // by whose they are, for people change rooms
    std::erase_if(story.ToMap(), [](auto& member) { return member.first == "Rooms"; }); // who is where
    for (auto& unit : BattleHelper::MapContent()->GetAllUnit())
        if (auto data = unit->ViewData())
            for (auto& record : data->Records)
                records.emplace(data->Key, writer.Write(*record));
    for (auto& [key, record] : records)
        units.Add(Value::List{key, std::move(record)});
    return Value::List{std::move(story), writer.Write(*BattleHelper::MapHero()->Trans()), std::move(units)};
}

Task<> WriteHall(Ref<GameHallData> hall)
{
    if (!co_await SaveFiles::Save(HallFile, HallKey, std::move(hall)))
        co_await Tell("common_save_fail");
}

// The hall is read before there is anything to tell it with.
Task<> TellOfHall(std::string key)
{
    co_await Until([] { return UIMsgConfirmPanel::HasInstance(); });
    co_await UIMsgConfirmPanel::Instance()->Show(Format(Localized(key), Folders::Player()));
}

} // namespace

void SaveManager::Initialize()
{
    _paused = Application::Paused().Add([this] { SaveBeforeTheEnd(); });
}

void SaveManager::Uninitialize() { Application::Paused().Remove(_paused); }

// --- The hall ---

void SaveManager::SaveHallWorld()
{
    Span::Scope outside(nullptr);
    if (auto hall = HallWorld::Instance()->HallData)
        Forget(WriteHall(hall));
}

Ref<GameHallData> SaveManager::LoadHallWorld()
{
    Ref<GameHallData> hall;
    Value unknown;
    const auto found = SaveFiles::Find(HallFile, HallKey, [&](const Value& value) {
        const bool hasBook = value["LibraryRoles"].Kind() == Value::EKind::List;
        hall = hasBook ? Cast<GameHallData>(SaveFiles::ToObject(value, HallFile)) : nullptr;
        if (!hall && unknown.IsNone())
            unknown = value;
        return bool(hall);
    });
    // Whatever else stands there may be worth mending by hand.
    if (!unknown.IsNone()) {
        Log::Error("the hall can't be read; it is kept as GameHallData.bad");
        Forget(SaveFiles::Save(UnreadableHallFile, HallKey, std::move(unknown)));
    }
    if (found == SaveFiles::EFound::Before)
        Forget(TellOfHall("common_load_before"));
    else if (!hall && SaveFiles::Exists(HallFile))
        Forget(TellOfHall("common_hall_lost"));
    return hall ? hall : Make<GameHallData>();
}

void SaveManager::ResetHallData()
{
    SaveFiles::Delete(HallFile);
    SaveFiles::Delete(UnreadableHallFile);
    SaveFiles::Delete("SaveData");
    HallWorld::Instance()->Install();
    SaveHallWorld();
}

// --- Writing ---

// Nothing that ends the story may end its saving: the file would be there, and nobody would know of it.
Task<bool> SaveManager::Save(Ref<SaveData> slot, bool isSaveUIEnter)
{
    Span::Scope outside(nullptr);
    return WriteInTurn(std::move(slot), isSaveUIEnter);
}

Task<bool> SaveManager::WriteInTurn(Ref<SaveData> slot, bool isSaveUIEnter)
{
    if (!HallWorld::Instance()->GetCurrentRole())
        co_return false;
    bool isDone = false;
    co_await Until([self = Ref<SaveManager>(this)] { return !self->IsSave; });
    {
        const Busy saving(IsSave);
        co_await EndOfFrame();
        _isDue = false; // its moment has come, whatever becomes of it
        if (!CanGoOn())
            co_return false;
        try {
            isDone = BattleHelper::Record() && co_await Write(slot, Now());
        } catch (const std::exception& failure) {
            Log::Exception(failure, "saving a story");
        }
        if (auto panel = UISavePanel::Existing())
            panel->FreshSaveRecord(); // he may go on choosing while he is told
        if (!isDone)
            co_await Tell("common_save_fail");
        else if (isSaveUIEnter)
            co_await Tell("common_save_success");
    }
    co_return isDone;
}

SaveManager::Moment SaveManager::Now()
{
    auto record = BattleHelper::Record();
    auto room = record->CurrentActiveRoom();
    return {SavedTree::Note(record->Owner()), room && room->RoomArt ? room->RoomArt->RoomName : "", {}};
}

Task<bool> SaveManager::Write(Ref<SaveData> slot, Moment moment)
{
    _lastFree.reset();
    _isDue = false;
    auto before = Make<SaveData>(*slot), fresh = Make<SaveData>(*slot);
    auto screenshot = fresh->FreshData(Root + FolderPath() + slot->Key, moment.LocationName, std::move(moment.View));
    // Clocks go back: for who flies west, or when summer ends. The newest save is still the one to go on with.
    if (auto last = FindLastPlayed())
        if (auto time = FindNearistSave(last->SaveKey)->SaveTime; time > fresh->SaveTime)
            fresh->SaveTime = time + 1;
    auto hall = HallWorld::Instance()->HallData;
    Task<bool> writing;
    {
        // All at once, for this may be the last frame. The hall never tells of a save that isn't there, and a picture is
        // worth no save.
        SaveFiles::Together together;
        Forget(SaveFiles::Save(GetFilePath(slot->Key), WorldKey, std::move(moment.World)));
        *slot = *fresh;
        writing = SaveFiles::Save(HallFile, HallKey, hall);
        slot->SetScreenshot(std::move(screenshot));
    }
    if (co_await writing)
        co_return true;
    // The old save is still there, and seen as it was. Somebody else may have written the hall meanwhile.
    *slot = *before;
    Forget(SaveFiles::Save(HallFile, HallKey, hall));
    co_return false;
}

bool SaveManager::CanSave()
{
    auto hero = BattleHelper::Record() ? BattleHelper::MapHero() : nullptr;
    auto papers = UICharacterInfoPanel::Existing(); // what he has done in them is done
    return hero && CanGoOn() && hero->IsFree() && !(papers && papers->IsActing()) && !MapEventHelper::Telling::IsAny() &&
           !BattleHelper::MapContent()->IsExitAlertRole();
}

// The player hears nothing of it, and no frame may follow. One that still waits for its sign gets it now. One that has
// had it holds the right moment: the script may have gone on since.
void SaveManager::SaveBeforeTheEnd()
{
    auto role = HallWorld::HasInstance() ? HallWorld::Instance()->GetCurrentRole() : nullptr;
    if (!role || !BattleHelper::HeroInfo() || IsDead())
        return;
    Span::Scope outside(nullptr);
    if ((_isDue && CanGoOn()) || (CanSave() && HasPlayed()))
        Forget(Write(role->SaveRecord->AutoSave, Now()));
    else if (!CanSave() && _lastFree)
        Forget(Write(role->SaveRecord->AutoSave, std::move(*_lastFree)));
}

Task<> SaveManager::Remember()
{
    _lastFree.reset();
    _loadedDeeds.reset();
    for (;;) {
        co_await Until(&CanSave);
        if (_loadedDeeds && _loadedDeeds->IsNone())
            _loadedDeeds = Deeds(); // his first tap may come at once
        co_await Seconds(FreeSeconds);
        if (!CanSave())
            continue; // what he has come to began at once
        RememberNow();
        // He may do a lot without being held once: walk, and shop. Where he stands nobody sees that a frame takes longer.
        co_await Until([next = Time::Now() + AgainSeconds] {
            return !CanSave() || (Time::Now() > next && BattleHelper::MapHero()->State != EMapRoleState::Move);
        });
    }
}

void SaveManager::RememberNow()
{
    if (CanSave() && HasPlayed())
        _lastFree = Now();
}

void SaveManager::RememberView()
{
    if (_lastFree && _lastFree->View.IsEmpty())
        _lastFree->View = SaveData::TakeScreenshot();
}

bool SaveManager::HasPlayed()
{
    if (_loadedDeeds && (_loadedDeeds->IsNone() || *_loadedDeeds == Deeds()))
        return false;
    _loadedDeeds.reset();
    return true;
}

Task<bool> SaveManager::AutoSave()
{
    Span::Scope outside(nullptr);
    return AutoSaveInTurn();
}

Task<bool> SaveManager::AutoSaveInTurn()
{
    _isDue = true; // also while the sign of the one before is still there
    co_await Until([self = Ref<SaveManager>(this)] { return !self->IsAutoSave; });
    auto role = HallWorld::Instance()->GetCurrentRole();
    if (!role)
        co_return _isDue = false;
    const Busy saving(IsAutoSave);
    auto panel = UISavePanel::Instance();
    if (panel)
        co_await panel->SetActiveAutoSaveTip(true);
    const bool isDone = co_await Save(role->SaveRecord->AutoSave, false);
    if (panel)
        co_await panel->SetActiveAutoSaveTip(false);
    co_return isDone;
}

// --- Reading ---

Task<bool> SaveManager::LoadData(Ref<SaveData> slot)
{
    Span::Scope outside(nullptr);
    return ReadInTurn(std::move(slot));
}

Task<bool> SaveManager::ReadInTurn(Ref<SaveData> slot)
{
    if (_isLoading)
        co_return true; // whoever asked first gets his
    const Busy loading(_isLoading);
    co_await Until([self = Ref<SaveManager>(this)] { return !self->IsSave && !self->IsAutoSave; });
    std::optional<SavedTree> saved;
    const auto found = SaveFiles::Find(GetFilePath(slot->Key), WorldKey,
                                       [&](const Value& value) { return bool(saved.emplace(ReadStory(value))); });
    if (found == SaveFiles::EFound::Nothing) {
        Log::Error("存档无效:" + slot->FolderPath);
        co_await Tell("common_load_fail");
        co_return false;
    }
    const bool isRunning = co_await Exchange(std::move(*saved));
    _loadedDeeds = Value();
    co_await Curtain::Close();
    if (auto panel = UIMapPanel::Existing(); isRunning && panel)
        panel->SetActive(true);
    if (found == SaveFiles::EFound::Before)
        co_await Tell("common_load_before");
    co_return true;
}

SavedTree SaveManager::ReadStory(const Value& world)
{
    if (HasRooms(world)) {
        SavedTree saved(world, TemplatesOfRooms(world));
        auto record = saved ? saved.Root()->Get<GameWorldRecord>() : nullptr;
        auto room = record ? record->CurrentActiveRoom() : nullptr;
        if (record && record->MapRoot && record->HeroModel && record->HeroRole && record->HeroRole->HeroData() &&
            (!room || room->RoomArt))
            return saved;
    }
    return SavedTree(Value());
}

Task<bool> SaveManager::Exchange(SavedTree saved)
{
    GameWorld::Instance()->UnInstall();
    co_await Scene::Load("Battle");
    co_await Curtain::Open();
    // The player may have gone back to the hall meanwhile.
    co_return GameWorld::HasInstance() && co_await GameWorld::Instance()->Restore(std::move(saved));
}

// --- What there is ---

std::string SaveManager::FolderPath() const
{
    auto hall = HallWorld::Instance();
    CheckRoleKey(hall->CurrentRoleKey);
    return hall->CurrentRoleKey + "/StoryModule" + ToText(hall->CurrentModuleId) + "/";
}

std::string SaveManager::GetFilePath(const std::string& slotKey) const
{
    CheckSlotKey(slotKey);
    return Root + FolderPath() + slotKey + "/WorldFile";
}

std::string SaveManager::GetSideFilePath(const std::string& name) const { return Root + FolderPath() + name; }

Ref<PlayerSaveRecord> SaveManager::GetPlayerSaveInfo(const std::string& roleKey) const
{
    if (auto hall = HallWorld::Instance()->HallData)
        for (auto& role : hall->LibraryRoles)
            if (role->SaveKey == roleKey)
                return role->SaveRecord;
    return nullptr;
}

Ref<SaveData> SaveManager::FindNearistSave(const std::string& roleKey) const
{
    auto record = GetPlayerSaveInfo(roleKey);
    if (!record)
        return nullptr;
    auto newest = record->AutoSave->IsEmpty ? nullptr : record->AutoSave;
    for (auto& save : record->Saves)
        if (!save->IsEmpty && (!newest || newest->SaveTime < save->SaveTime))
            newest = save;
    return newest;
}

Ref<RoleLibraryData> SaveManager::FindLastPlayed() const
{
    Ref<RoleLibraryData> last;
    int64_t latest = 0;
    if (auto hall = HallWorld::Instance()->HallData)
        for (auto& role : hall->LibraryRoles)
            if (auto save = FindNearistSave(role->SaveKey);
                save && HallWorld::HasStory(role->InModuleId) && (!last || save->SaveTime > latest)) {
                last = role;
                latest = save->SaveTime;
            }
    return last;
}

bool SaveManager::CheckIsHaveSaveData(const std::string& roleKey) const { return bool(FindNearistSave(roleKey)); }

bool SaveManager::CheackHaveMoudleSaveData(int32_t moduleId) const
{
    auto hall = HallWorld::Instance()->HallData;
    return hall && std::ranges::any_of(hall->LibraryRoles, [&](auto& role) {
               return role->InModuleId == moduleId && CheckIsHaveSaveData(role->SaveKey);
           });
}

void SaveManager::DeleteData(const std::string& slotKey)
{
    const std::string world = GetFilePath(slotKey), screenshot = Root + FolderPath() + slotKey + "/screenshot.png";
    if (auto role = HallWorld::Instance()->GetCurrentRole()) {
        auto& saves = role->SaveRecord->Saves;
        if (slotKey == SaveData::AutoKey)
            role->SaveRecord->ResetAutoSave();
        else if (auto found = std::ranges::find(saves, slotKey, [](auto& save) { return save->Key; }); found != saves.end())
            saves.erase(found);
    }
    // Never does the hall tell of a save that isn't there, wherever the game is cut off.
    SaveHallWorld();
    SaveFiles::Delete(world);
    SaveFiles::Delete(screenshot);
}

void SaveManager::DeleteRoleSaveData(const std::string& roleKey)
{
    CheckRoleKey(roleKey);
    if (auto record = GetPlayerSaveInfo(roleKey)) {
        record->AutoSave->Clear();
        record->Saves.clear();
    }
    HallWorld::Instance()->ClearAchievementData(roleKey);
    SaveHallWorld();
    SaveFiles::Delete(Root + roleKey);
}
