/*
 * Builds a story's world, anew or from a saved tree, and takes it down again. Install and Restore
 * both go through BeginSpan, which ends the story before and opens a span for the new one. Build
 * then makes the record, the hero and the map in that order, since EnterStart needs the hero's
 * model to put it in a room; Revive takes the record from the save and reloads it. IsBuilt turns a
 * failure of these steps into a return to the title. UnInstall must cope with no story being
 * there, as BeginSpan calls it each time.
 */
#include "core/worlds/GameWorld.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/GamePoolManager.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/HallWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"
#include "engine/scene/SavedTree.h"
#include "engine/scene/Scene.h"
#include "engine/task/Time.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "story/StoryModuleData.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// UnInstall leaves MapContent in place, so the next story uses the same one.
GameWorld::GameWorld() : MapContent(Make<BattleMapContent>()) {}

// --- Beginning ---

// Whatever ran here before is over, also a story that was still beginning.
void GameWorld::BeginSpan()
{
    // This has to come first: it ends whatever _span holds, and would end the new span if that
    // were already in place.
    UnInstall();
    _span = Make<Span>();
    Span::SetCurrent(_span);
    Span::Scope inside(_span);
    Forget(SaveManager::Instance()->Remember());
}

// A story that can't be built costs the player nothing but the way back to the hall.
static Task<bool> IsBuilt(Task<> building)
{
    try {
        co_await building;
        co_return true;
    } catch (const std::exception& failure) {
        Log::Exception(failure, "the story can't begin");
    }
    // Only a failure gets here. The way back stands behind the handler because co_await isn't
    // allowed inside one.
    co_await Curtain::Close();
    co_await Launcher::BackToTitle();
    co_return false;
}

Task<> GameWorld::Install()
{
    BeginSpan();
    Span::Scope inside(_span);
    return Build();
}

Task<> GameWorld::Build()
{
    co_await Scene::Load("Battle");
    co_await Curtain::Open();
    auto record = GameHelper::Alloc<GameWorldRecord>(GameWorldRecord::ResKey);
    if (record) {
        record->Owner()->SetSurvivesScenes();
        record->NewRandom();
        WorldRecord = record;
    }
    // The second step starts only if the first went well. After a failure IsBuilt has already led
    // back to the title.
    if (!co_await IsBuilt(CreateCharacer()) || !co_await IsBuilt(EnterModule()))
        co_return;
    co_await Curtain::Close();
    if (auto panel = UICharacterInfoPanel::Existing())
        panel->FreshData();
    if (auto hero = BattleHelper::HeroData())
        Forget(hero->TakeFirstSteps());
    if (auto menu = UIOptionOperationPanel::Existing())
        Forget(menu->OfferNearest());
}

Task<bool> GameWorld::Restore(SavedTree saved)
{
    BeginSpan();
    Span::Scope inside(_span);
    return Revive(std::move(saved));
}

Task<bool> GameWorld::Revive(SavedTree saved)
{
    // It wakes up when all is in its place.
    if (auto map = saved.Root()->Get<GameWorldRecord>()->MapRoot)
        map->Owner()->SetActive(false);
    auto world = saved.Enter();
    world->SetSurvivesScenes();
    auto record = world->Get<GameWorldRecord>();
    WorldRecord = record;
    // On false the way back to the title has already been taken, so the caller needn't do it.
    co_return co_await IsBuilt(record->Reload());
}

Task<> GameWorld::CreateCharacer()
{
    auto record = WorldRecord.Lock();
    record->HeroRole = Make<BattlePlayerRole>();
    record->HeroRole->Install();
    auto data = record->HeroRole->HeroData();

    auto hero = SceneObject::Create(data->Name(), record->MapRoot->Owner());
    hero->SetSaved(true);
    BattleHelper::AddFathFindComponent(hero, true);
    const std::string path = RoleModel::PathOf(data->Res);
    // The callback shares this slot, so the slot outlives the coroutine if the callback is still
    // held somewhere.
    auto look = std::make_shared<Ref<SceneObject>>();
    co_await GamePoolManager::Instance()->Alloc(path, [look](Ref<SceneObject> copy) { *look = std::move(copy); }, true);
    // IsBuilt catches this, logs it and goes back to the title.
    if (!*look)
        throw std::runtime_error("the investigator has no model: " + path);
    GameHelper::RestTransform((*look)->Trans(), hero->Trans());

    auto model = hero->GetOrAdd<HeroRoleModel>();
    model->Model = (*look)->Get<RoleModel>();
    record->HeroModel = model;
    co_await model->Install(nullptr);
}

Task<> GameWorld::EnterModule()
{
    co_await ClearMap();
    if (auto panel = UIMapEventPanel::Existing())
        co_await panel->Close();
    auto module = HallWorld::Instance()->GetCurrentModule();
    auto row = module ? module->Config() : nullptr;
    // Neither this nor a missing map throws: such a story counts as built, only with no stage
    // entered.
    if (!row)
        co_return;
    auto map = MapData::GetDataByPath(row->MapResPath);
    if (!map) {
        Log::Error("找不到地图资源:" + row->MapResPath);
        co_return;
    }
    WorldRecord->Data = map;
    if (!map->Stages.empty())
        co_await SetStage(map->Stages.front());
}

Task<> GameWorld::SetStage(Ref<StageConfig> stage)
{
    auto record = WorldRecord.Lock();
    record->CurrentStage = stage;
    record->MapRoot->Owner()->SetActive(false);
    co_await MapContent->CreateMap();
    if (auto module = record->LevelModule())
        module->Install();
    MapContent->EnterMap();
    co_await EnterStart();
}

Task<> GameWorld::EnterStart()
{
    auto record = WorldRecord.Lock();
    // Goes by index and asks for the size anew, as the list may change during the wait. With rooms
    // of type Born at 0 and 3 the hero is sent into 0 first and then into 3; with none he isn't
    // placed here.
    for (size_t i = 0; i < record->Rooms.size(); ++i)
        if (auto room = record->Rooms[i]; room->Data && room->Data->Type == ERoomType::Born) {
            record->HeroModel->SetSeekerLayer(room->InitLayer);
            co_await record->HeroModel->EnterRoom(room, room->InitPos, false);
        }
}

void GameWorld::ReplaceHeroModel(const std::string& path)
{
    auto hero = BattleHelper::MapHero();
    if (path.empty() || !hero || hero->CurrentRecordData->Res == path)
        return;
    // Loaded before the old figure is given back, so a failed load leaves the hero as he was.
    auto look = GameHelper::Alloc<SceneObject>(path);
    if (!look)
        return;
    if (auto old = hero->Model.Lock())
        GameHelper::Recycle(old->Trans(), true);
    const auto figure = BattleHelper::HeroInfo()->Model; // in a battle he has another one, and keeps it
    GameHelper::RestTransform(look->Trans(), hero->Trans());
    hero->TakeModel(look->Get<RoleModel>());
    if (figure)
        BattleHelper::HeroInfo()->Model = figure;
    hero->SetSeekerLayer(hero->SeekerLayer);
    hero->FreshDir();
    if (auto room = hero->Room(); room && room->RoomArt && hero->Model)
        Forget(room->RoomArt->SetFollowCamera(hero->Model->Trans_Center.Lock()));
    // The check at the top compares with this, so a repeated call with the same path does nothing.
    hero->CurrentRecordData->Res = path;
    hero->EnterState(EMapRoleState::Idle, true);
    // What lasts went with the old figure.
    hero->ReloadFx();
    if (auto data = WorldRecord->HeroRole ? WorldRecord->HeroRole->Data : nullptr)
        Forget(data->ReloadBuffFX());
}

// --- The end ---

// It works on the objects that are there now, and waits for nothing: whatever still ran for them is over.
void GameWorld::UnInstall()
{
    Launcher::CloseAllUI();
    // The span ends before the objects go, so that its work doesn't run on over them. _span is
    // emptied first, so a nested call wouldn't end it twice.
    if (auto span = std::exchange(_span, nullptr))
        span->End();
    // Comes before the record is destroyed, as RememberEnd still asks for the hero's life state.
    LeaveBattle();
    ForgetScripts();
    IsWaitBattleOverCheck = false;
    if (auto record = WorldRecord.Lock()) {
        if (auto hero = record->HeroModel.Lock()) {
            // Destroy stands outside the piece, so it runs even if the piece throws.
            TakeDown([&] { Forget(hero->UnInstall()); });
            hero->Owner()->Destroy();
        }
        RemoveRooms(record);
        record->Owner()->Destroy();
    }
    WorldRecord = nullptr;
    PlotKeys.clear();
    GameworldState = EGameworldState::None;
}

// What its steps have changed outside of the story's own objects.
void GameWorld::ForgetScripts()
{
    Time::SetScale(1);
    if (auto audio = AudioManager::Existing())
        audio->StopAllSound();
    if (auto panel = UIMapPanel::Existing())
        panel->IsNoAuto = false;
    if (auto panel = UIMapShopPanel::Existing())
        panel->BackToTitleClose(); // nobody says goodbye any more
}

void GameWorld::Uninitialize() { UnInstall(); }

// Runs the piece at once and logs a std::exception instead of passing it on, so the steps behind
// it still run.
void GameWorld::TakeDown(const std::function<void()>& piece)
{
    try {
        piece();
    } catch (const std::exception& failure) {
        Log::Exception(failure, "taking down a story");
    }
}

// Unlike UnInstall, this keeps the record and the hero; the rooms go once his performance status
// is cancelled.
Task<> GameWorld::ClearMap()
{
    auto record = WorldRecord.Lock();
    if (!record)
        co_return;
    if (auto hero = record->HeroModel.Lock())
        co_await hero->CancelPerformanceStatus();
    if (record)
        RemoveRooms(record);
}

void GameWorld::RemoveRooms(const Ref<GameWorldRecord>& record)
{
    // The loop goes over a copy, as a room may change the record's list while it is uninstalled.
    for (auto& room : std::vector(record->Rooms))
        if (room)
            TakeDown([&] { room->UnInstall(); });
    record->Rooms.clear();
    // The record mustn't keep a removed room as its active one.
    record->SetCurrentActiveRoom(nullptr);
}

// The story that stays if it can't be read is one that is lost.
static Task<> LoadOrLeave(Ref<SaveData> save)
{
    if (!co_await SaveManager::Instance()->LoadData(save))
        co_await Launcher::BackToTitle();
}

void GameWorld::ReStartGame()
{
    // Whatever ends meanwhile, this goes on.
    Span::Scope outside(nullptr);
    auto role = HallWorld::Instance()->GetCurrentRole();
    // Without a role or a save the game goes to the title, and the log tells which of the two was
    // lacking.
    auto save = role ? SaveManager::Instance()->FindNearistSave(role->SaveKey) : nullptr;
    if (save)
        return Forget(LoadOrLeave(save));
    Log::Error(role ? "没有该角色存档!" : "角色信息为空");
    Forget(Launcher::BackToTitle());
}
