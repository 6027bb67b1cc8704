#include "core/worlds/Launcher.h"
#include "engine/files/Preferences.h"

int main()
{
    // As the player left it, from the first picture on.
    Launcher::PlayGame(Preferences::GetInt("FullScreen", 1) == 1);
    return 0;
}
