#include "core/objects/Singleton.h"
#include "engine/Application.h"
#include "engine/Frame.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <thread>

// How long a player waits for anything to look at, and how long for the title: without the pictures of the makers, and
// with the notice read. The most are 0.5 and 1 second.
static void FirstPicture(benchmark::State& state)
{
    const auto home = std::filesystem::temp_directory_path() / "hollowmere-start";
    setenv("HOLLOWMERE_HOME", home.c_str(), true);
    std::filesystem::create_directories(home);
    for (auto _ : state) {
        const double start = Clock::Seconds();
        auto since = [start] { return Clock::Seconds() - start; };
        auto first = Resources::ReadText("Scenes/First.json").value();
        Resources::Give("Scenes/First.json", ReplaceAll(first, "\"Front/Makers\"", ""));
        Preferences::Set("IsCareTip", 1);
        Application::Start({.Scene = "First"});
        // As the game runs: frames drawn ahead of the screen would pile up before the card, and be waited for.
        auto step = [] {
            const auto next = std::chrono::steady_clock::now() + std::chrono::milliseconds(16);
            Frame::Step(0.016f);
            Window::Present();
            std::this_thread::sleep_until(next);
        };
        step();
        state.counters["picture"] = since();
        auto isOpen = [] {
            auto title = Scene::Find("UIRoot/Canvas/Views/UILoginPanel/Anim_Content");
            return title && title->IsActiveInTree();
        };
        while (!isOpen() && since() < 30)
            step();
        step();
        state.counters["title"] = since();
    }
    Singletons::DestroyAll();
    Application::Close();
    std::filesystem::remove_all(home);
}
BENCHMARK(FirstPicture)->Iterations(1)->Unit(benchmark::kMillisecond);
