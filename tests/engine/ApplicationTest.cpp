#include "engine/Application.h"
#include "tests/Game.h"

#include <csignal>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

class ApplicationTest : public Game
{
protected:
    ApplicationTest()
    {
        for (auto* screen : {"DISPLAY", "WAYLAND_DISPLAY"})
            unsetenv(screen); // the messages would wait there for somebody
    }
};

// Two copies would overwrite each other's saves.
TEST_F(ApplicationTest, OnlyOneCopyHasThePlayersFolder)
{
    const int other = open(Folder().c_str(), O_RDONLY);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_FALSE(Application::TakeFolder());
    close(other);
    EXPECT_TRUE(Application::TakeFolder());
}

// The message about it may stand there until the session ends.
TEST_F(ApplicationTest, WithoutAPictureItHoldsNothingAndCanBeEnded)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // the start changes what signals do
    auto start = [this] {
        setenv("SDL_VIDEODRIVER", "nosuchscreen", true);
        const bool isRunning = !Application::TakeFolder() || Application::Start({});
        const bool isFolderFree = flock(open(Folder().c_str(), O_RDONLY), LOCK_EX | LOCK_NB) == 0;
        _exit(isRunning || !isFolderFree || std::signal(SIGTERM, SIG_IGN) != SIG_DFL);
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "needs a screen");
}
