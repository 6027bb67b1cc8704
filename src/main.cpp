#include "engine/Application.h"

int main()
{
    Application::Start({});
    Application::Run();
    Application::Close();
    return 0;
}
