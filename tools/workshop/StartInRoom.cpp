#include "tools/workshop/StartInRoom.h"

#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Timeline.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "story/TimeLineControl.h"
#include "story/UINarratorPanel.h"
#include "story/UIStoryTimePanel.h"
#include "ui/hall/UILoginPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

namespace {

struct Place
{
    int32_t Module = 0;
    Ref<StageConfig> Stage{};
    std::string Key{};
};

// Calls back for every room of every story, until it says that this is the one.
template <class F>
Place Search(F isWanted)
{
    for (auto& module : SheetManager::Instance()->MainSheet->StoryModuleSheet)
        if (auto map = MapData::GetDataByPath(module->MapResPath))
            for (auto& stage : map->Stages)
                if (stage)
                    for (auto& room : stage->Data->Rooms)
                        if (room && isWanted(*room))
                            return {module->Id, stage, room->Key};
    return {};
}

// A stage with nothing but this room.
Place MakePlace(const std::string& path)
{
    auto room = Make<LevelRoomData>();
    room->Key = path;
    room->ArtPath = path;
    room->Type = ERoomType::Born;
    auto stage = Make<StageConfig>();
    stage->Data->Rooms.push_back(room);
    return {Search([](auto&) { return true; }).Module, stage, path};
}

Place Find(const std::string& name)
{
    if (auto place = Search([&](auto& room) { return room.Key == name || room.ArtPath == name; }); place.Stage)
        return place;
    if (Template::Load(name))
        return MakePlace(name);
    std::string known;
    Search([&](auto& room) {
        known += "\n  " + room.Key;
        return false;
    });
    throw std::invalid_argument("There is no room \"" + name + "\", and no template of that path. There are:" + known);
}

Task<> WaitForTitle()
{
    co_await Until([] { return Launcher::HasInstance(); });
    Launcher::Instance()->FlashScreens.clear();
    // Whoever came before it would find it opening over his room.
    co_await Until(
        [] { return UILoginPanel::HasInstance() && UILoginPanel::Instance()->Owner()->GetInChildren<Animator>(); });
}

// Other rooms don't wait for what is told in the dark of the first one.
Task<> LightUp()
{
    auto screen = UIScreenTipPanel::Existing();
    for (int told = 0; told < 50 && screen && screen->IsDark(); ++told) {
        screen->Close();
        co_await Seconds(0.1f); // until the script is at what comes next
    }
}

// Whoever names a room has seen how the story begins.
Task<> CutShort()
{
    for (int i = 0; i < 2 && UIStoryTimePanel::HasInstance(); ++i) // the second time it doesn't take its leave
        UIStoryTimePanel::Instance()->Close(false);
    co_await Seconds(0.1f); // until the script is at what it has to say afterwards
    if (auto panel = UINarratorPanel::Existing())
        panel->Close();
    co_await Seconds(0.1f); // and then writes it down
    co_await Until([] { return !SaveManager::Instance()->IsAutoSave; });
}

// On the room's own director, who knows by name who is there.
void Play(const Ref<Timeline>& timeline)
{
    auto stage = BattleHelper::Record()->CurrentActiveRoom()->RoomArt->TimeLine->Owner();
    auto director = stage->GetOrAdd<TimelineDirector>();
    director->Asset = timeline;
    director->SetTime(0);
}

} // namespace

Task<> StartInRoom(std::string name, std::string timeline)
{
    co_await WaitForTitle();
    const auto place = Find(name);
    auto scene = timeline.empty() ? nullptr : Resources::Load<Timeline>(timeline);
    if (!scene && !timeline.empty())
        throw std::invalid_argument("There is no timeline \"" + timeline + "\".");
    Launcher::CloseAllUI();

    auto hall = HallWorld::Instance();
    auto card = hall->GetRole(1);
    hall->CurrentModuleId = card->InModuleId = place.Module;
    hall->CurrentRoleKey = card->SaveKey;
    auto world = GameWorld::Instance();
    co_await world->Install();
    if (!GameWorld::HasInstance())
        co_return; // the log tells why
    if (BattleHelper::Record()->CurrentActiveRoomKey != place.Key)
        co_await LightUp();
    if (BattleHelper::Record()->CurrentStage != place.Stage) {
        co_await world->ClearMap();
        co_await world->SetStage(place.Stage);
    }
    auto room = BattleHelper::MapContent()->GetRoom(place.Key);
    if (room && room != BattleHelper::Record()->CurrentActiveRoom())
        co_await BattleHelper::MapHero()->EnterRoom(room, room->InitPos, true);
    co_await CutShort();
    if (scene)
        Play(scene);
}
