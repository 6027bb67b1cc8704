#include "core/objects/Singleton.h"
#include "engine/Application.h"
#include "engine/files/Preferences.h"

int main()
{
    // As the player left it, from the first picture on.
    Application::Start({.Scene = "First", .IsFullScreen = Preferences::GetInt("FullScreen", 1) == 1});
    Application::Run();
    Singletons::DestroyAll();
    Application::Close();
    return 0;
}
