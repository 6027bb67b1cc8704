#pragma once

#include "core/objects/MonoSingleton.h"
#include "engine/task/Task.h"

#include <array>

class RoleInputControl;
class Text;
class UIFlashScreen;

// Stands in the first scene, brings up everything else and stays. What fails on the way is shown and logged, and the
// start goes on without it.
class Launcher final : public MonoSingleton<Launcher>
{
public:
    struct StartStep
    {
        const char* Failure; // what the screen says
        const char* Line;    // what the log says afterwards
        Task<> (*Run)();
    };
    static std::array<StartStep, 11> StartSteps;

    std::vector<Weak<UIFlashScreen>> FlashScreens;
    // What went wrong, for testers to read.
    Weak<SceneObject> DebugLog;
    Weak<Text> Text_Log;
    Weak<Text> Text_Version;
    // The lamp that burns until the title is there.
    Weak<SceneObject> Splash;
    bool IsPlayFlash = false;
    bool IsLoadOver = false;
    Weak<RoleInputControl> InputCtrl;

    void Initialize() override;
    void Uninitialize() override;
    void OnStarted() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

    Task<> PlayFlashScreen();
    // Until all panels are there, or have failed to come.
    Task<> LoadAllUI();
    void ShowReporterGUI();

    // The rest works without a launcher too.

    // The whole program: from the first picture until somebody quits. False if it couldn't start.
    static bool PlayGame(bool mayFillScreen = true);
    // Only those that exist; the curtain stays as it is.
    static void CloseAllUI();
    static void ClearAllUI();
    // From a story to the hall. Nothing happens while something is being saved.
    static Task<> BackToTitle();
    // The account is gone: back to the login. What is being saved is saved first.
    static Task<> SDKLogout();

private:
    Task<> StartGame();
    Task<> Run(StartStep step);
    static Task<> Login();
    static void ClearPools();

    uint32_t _failures = 0;
};
