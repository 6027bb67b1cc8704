/*
 * Plays one evening from the title through the hall, the street, a supper and a fight back to the
 * title, and watches texture memory and frame times on the way. Evening does the watching: Until
 * and Finish step until something has happened, and Rest steps on, writes the counters of the
 * place and checks the limits. A broken limit throws. A frame has to go through Evening::Step, or
 * it is not measured.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/Singleton.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/Application.h"
#include "engine/Frame.h"
#include "engine/base/Clock.h"
#include "engine/draw/Device.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "tools/workshop/StartInRoom.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/hall/UILoginPanel.h"
#include "ui_battle/UIBattlePanel.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

// What pictures cost in an evening: the megabytes of textures in each place, and the longest frame on the way there. It
// fails where a phone would: by sizes, which are the same on every machine, and by times that are compared with each other.

namespace {

// Time that this thread spent on the processor, so waits and other threads do not count: 2 seconds
// and 500,000 ns give 2000.5.
double ProcessorMilliseconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// Draws nothing, but wants all pixels.
class Reader : public Device
{
    bool TakesPixels() const override { return true; }
};

void Expect(bool isTrue, const std::string& what)
{
    if (!isTrue)
        throw std::runtime_error(what);
}

class Evening
{
public:
    explicit Evening(benchmark::State& state) : _state(state) {}

    void Step()
    {
        const double start = ProcessorMilliseconds();
        Frame::Step(1.f / 60);
        _worst = std::max(_worst, ProcessorMilliseconds() - start);
        _most = std::max(_most, Megabytes());
    }
    // Asks before each step, so no frame is run when the condition holds already. The limit is 120
    // seconds of real time, after which Expect throws.
    template <class F>
    void Until(F condition)
    {
        // Disks take real time, and frames next to none.
        for (const double start = Clock::Seconds(); !condition(); Step())
            Expect(Clock::Seconds() - start < 120, "nobody gets there");
    }
    void Finish(const Task<>& task)
    {
        Until([&] { return task.IsDone(); });
    }
    // Long enough for whatever is no longer seen to go.
    double Rest(const std::string& place)
    {
        // 1200 frames of 1/60 second are 20 seconds of the game.
        for (int i = 0; i < 20 * 60; ++i)
            Step();
        // This is what remains after the rest, while _most is the peak since the evening began and
        // is not reset between places.
        const double megabytes = Megabytes();
        _state.counters[place + " MB"] = megabytes;
        _state.counters[place + " worst ms"] = _worst;
        _state.counters["most MB"] = _most;
        Expect(_most <= 160, "too many pictures at once: " + place);
        // Before the title all panels are made.
        Expect(place == "title" || _worst < _reading,
               "a frame on the way to the " + place + " takes longer than reading a picture");
        // The next place answers for its own frames alone.
        _worst = 0;
        return megabytes;
    }

private:
    // Millions of bytes, not 2^20: the limit of 160 is 160,000,000 bytes.
    static double Megabytes() { return static_cast<double>(Device::Current().Counts().Bytes) / 1e6; }
    static double TimeReading()
    {
        const double start = ProcessorMilliseconds();
        benchmark::DoNotOptimize(Picture::Load(Folders::Content("GameModule/Chapter1/Art/Street/Room.png")));
        return ProcessorMilliseconds() - start;
    }

    benchmark::State& _state;
    // _reading is taken when the Evening is made, before the application starts, and on the same
    // clock as the frames, so the limit for a frame grows and shrinks with the machine.
    double _worst = 0, _most = 0, _reading = TimeReading();
};

void GoThroughAnEvening(benchmark::State& state)
{
    const auto home = std::filesystem::temp_directory_path() / "hollowmere-evening";
    // The folder starts empty, and HOLLOWMERE_HOME names it before the first setting is stored and
    // before the application starts.
    std::filesystem::remove_all(home);
    std::filesystem::create_directories(home);
    setenv("HOLLOWMERE_HOME", home.c_str(), true);
    Preferences::Set("IsCareTip", 1);
    for (auto _ : state) {
        Evening evening(state);
        Application::Start({.Scene = "First", .IsHeadless = true});
        // Takes its place after Start and before the first step, so pixels are wanted from the
        // first frame on.
        Device::Use(std::make_unique<Reader>());
        evening.Until([] { return Launcher::HasInstance(); });
        Launcher::Instance()->FlashScreens.clear();
        const std::string title = "UIRoot/Canvas/Views/UILoginPanel/Anim_Content";
        evening.Until([&] { return Scene::Find(title) && Scene::Find(title)->IsActiveInTree(); });
        evening.Rest("title");
        Scene::Find(title + "/Button_Start")->Get<Button>()->OnClick.Raise();
        evening.Until([] { return UIHallPanel::HasInstance() && UIHallPanel::Instance()->IsOpen; });
        const double hall = evening.Rest("hall");
        UIHallPanel::Instance()->Close();
        Forget(UILoginPanel::Instance()->Open()); // from where the short cut goes
        evening.Finish(StartInRoom("street"));
        evening.Rest("street");
        auto supper = BattleHelper::MapContent()->GetRoom("supper");
        evening.Finish(BattleHelper::MapHero()->EnterRoom(supper, supper->InitPos, true));
        evening.Rest("supper");
        auto guest = BattleHelper::MapContent()->GetAllNpc().front()->Role;
        // Not waited for: it is enough here that the panel of the fight exists.
        Forget(GameWorld::Instance()->EnterBattle(1, {}, {guest}, nullptr, true));
        evening.Until([] { return UIBattlePanel::HasInstance(); });
        evening.Rest("fight");
        evening.Finish(Launcher::BackToTitle());
        // A tenth more is allowed: a hall of 50 MB may have grown to 55.
        Expect(evening.Rest("hall again") <= 1.1 * hall, "the story leaves pictures behind");
    }
    Singletons::DestroyAll();
    Application::Close();
    std::filesystem::remove_all(home);
}
BENCHMARK(GoThroughAnEvening)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
