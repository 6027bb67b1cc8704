#include "engine/Application.h"
#include "tests/Game.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

class ApplicationTest : public Game
{
};

// Two copies would overwrite each other's saves.
TEST_F(ApplicationTest, OnlyOneCopyHasThePlayersFolder)
{
    for (auto* screen : {"DISPLAY", "WAYLAND_DISPLAY"})
        unsetenv(screen); // the message would wait there for somebody
    const int other = open(Folder().c_str(), O_RDONLY);
    ASSERT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_FALSE(Application::TakeFolder());
    close(other);
    EXPECT_TRUE(Application::TakeFolder());
}
