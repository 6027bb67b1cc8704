#include "core/Singleton.h"
#include "engine/Application.h"

int main()
{
    Application::Start({.Scene = "First"});
    Application::Run();
    Singletons::DestroyAll();
    Application::Close();
    return 0;
}
