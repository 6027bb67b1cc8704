#include "core/helpers/BattleHelper.h"
#include "core/objects/Singleton.h"
#include "engine/Application.h"
#include "engine/Frame.h"
#include "engine/files/Preferences.h"
#include "model/roles/HeroRoleData.h"
#include "tools/workshop/StartInRoom.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"

#include <benchmark/benchmark.h>

#include <filesystem>

// A player with full pockets opens his papers, and gets one thing more while they are open. Each has one frame of a phone:
// 2 ms here are the most.
static void SheetWithFullPockets(benchmark::State& state)
{
    const auto home = std::filesystem::temp_directory_path() / "hollowmere-sheet";
    setenv("HOLLOWMERE_HOME", home.c_str(), true);
    std::filesystem::create_directories(home);
    Preferences::Set("IsCareTip", 1);
    Application::Start({.Scene = "First", .IsHeadless = true});
    auto start = StartInRoom("jetty");
    while (!start.IsDone())
        Frame::Step(0.02f);
    auto hero = BattleHelper::HeroData();
    constexpr int32_t kinds[] = {1003, 2001, 2002, 2004, 3002, 5001, 5003, 5004};
    for (int i = 0; i < 100; ++i)
        Forget(hero->AddItem(kinds[i % std::size(kinds)], ""));

    auto sheet = UICharacterInfoPanel::Instance();
    for (auto _ : state) {
        sheet->Open(hero);
        Frame::Step(0.02f);
        state.PauseTiming();
        sheet->Close();
        Frame::Step(0.02f);
        state.ResumeTiming();
    }
    Singletons::DestroyAll();
    Application::Close();
    std::filesystem::remove_all(home);
}
BENCHMARK(SheetWithFullPockets)->Unit(benchmark::kMillisecond);
