#include "core/worlds/Launcher.h"
#include "engine/Application.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "tools/workshop/BattleDebugPanel.h"
#include "tools/workshop/StartInRoom.h"

#include <cstdio>
#include <cstdlib>

static Task<> Start(std::string room, std::string timeline)
{
    try {
        co_await StartInRoom(std::move(room), std::move(timeline));
        BattleDebugPanel::CreateDebugPanel();
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        Application::Quit();
    }
}

// The game, as those start it who work on it. It does not ship.
int main(int argumentCount, char** arguments)
{
    if (argumentCount < 2)
        return Launcher::PlayGame() ? 0 : 1;
    // What is tried out touches nobody's saves.
    setenv("HOLLOWMERE_HOME", (Folders::Player() + "-workshop").c_str(), false);
    Preferences::Set("IsCareTip", 1);
    Preferences::Set("FullScreen", Preferences::GetInt("FullScreen", 0));
    Forget(Start(arguments[1], argumentCount > 2 ? arguments[2] : ""));
    return Launcher::PlayGame(false) ? 0 : 1;
}
