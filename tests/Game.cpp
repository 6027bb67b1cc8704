/*
 * Gives each test an engine of its own. The constructor makes an empty player's folder, points the
 * engine at it and begins to collect log lines; the test then steps frames by hand, and the
 * destructor takes everything down in a fixed order. Lines wait in _log until Lines() or Errors()
 * takes them out, and errors still there at the end fail the test. StartAgain() runs the same test
 * in a child process, which learns of this folder through the environment.
 */
#include "tests/Game.h"

#include "core/objects/Singleton.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/files/SaveFiles.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "engine/ui/Pointer.h"

#include <filesystem>
#include <thread>

#include <unistd.h>

namespace {

constexpr const char* FirstFolder = "FOLDER_OF_FIRST_START";

bool IsError(const LogLine& line) { return line.Kind != ELogKind::Info && line.Kind != ELogKind::Warning; }

} // namespace

Game::Game() : _folder(testing::TempDir() + "hollowmere-" + std::to_string(getpid()))
{
    std::filesystem::remove_all(_folder);
    std::filesystem::create_directories(_folder);
    setenv("HOLLOWMERE_HOME", IsNextStart() ? std::getenv(FirstFolder) : _folder.c_str(), true);
    Window::Close(); // whatever the test before made of it
    Window::Resize(1280, 720);
    _listener = Log::Lines().Add([this](const LogLine& line) { _log.push_back(line); });
    _unobserved = Tasks::Unobserved().Add([](std::exception_ptr failure) {
        try {
            std::rethrow_exception(failure);
        } catch (...) {
            Log::CurrentException();
        }
    });
}

Game::~Game()
{
    // Comes before the check and while the listener still hears, so that errors logged during the
    // teardown count too.
    Close();
    EXPECT_THAT(Errors(), testing::IsEmpty());
    Log::Lines().Remove(_listener);
    Tasks::Unobserved().Remove(_unobserved);
    EXPECT_TRUE(Tasks::Unobserved().IsEmpty()) << "something of this test would go on in the next one";
    std::filesystem::remove_all(_folder);
}

void Game::Close()
{
    Tweens::Close();
    Tasks::Close();
    Singletons::DestroyAll();
    Scene::Close();
    Tasks::Close();
    SaveFiles::Close();
    Log::DeliverFromThreads();
    Span::SetCurrent(nullptr);
    Input::Close();
    Pointer::Close();
    Preferences::Close();
    Resources::Close();
    Time::Reset();
}

void Game::StartAgain()
{
    auto* test = testing::UnitTest::GetInstance()->current_test_info();
    // The child reads from the disk, so what still waits to be written must get there first.
    SaveFiles::Flush();
    setenv(FirstFolder, _folder.c_str(), true);
    // Whoever deals the tests out to several processes has dealt this one already.
    const std::string again =
        "env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX /proc/$PPID/exe --gtest_brief=1 --gtest_filter=";
    // The shell's parent is this process, so $PPID leads to the running binary. The call waits for
    // the child, whose exit code fails this test too.
    EXPECT_EQ(std::system((again + test->test_suite_name() + "." + test->name()).c_str()), 0);
    unsetenv(FirstFolder);
}

bool Game::IsNextStart() { return std::getenv(FirstFolder); }

void Game::Frames(int count)
{
    while (count-- > 0) {
        SaveFiles::Flush(); // however slow the disk is, a frame of the test is long enough
        Frame::Step(0.02f);
    }
}

void Game::Until(const std::function<bool()>& condition, float seconds)
{
    const double end = Time::Now() + seconds;
    int late = 0;
    for (int frame = 0; !condition(); ++frame) {
        // For 20 seconds that is 1000 frames of 0.02, or 10000 if the clock lags behind the
        // frames. After that come up to 2000 more rounds, each with a millisecond of sleep.
        if (Time::Now() > end || frame > seconds * 500) {
            // Other threads need real time, of which the frames of a test take next to none.
            if (++late > 2000)
                throw std::runtime_error("it never happened");
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        Frames();
    }
}

std::vector<std::string> Game::Lines()
{
    std::vector<std::string> result;
    for (auto& line : std::exchange(_log, {}))
        result.push_back(line.Text);
    return result;
}

std::vector<std::string> Game::Errors()
{
    Log::DeliverFromThreads();
    // The other lines are dropped here for good; Lines() can't give them afterwards.
    std::erase_if(_log, [](auto& line) { return !IsError(line); });
    return Lines();
}
