#include "engine/Application.h"

#include "engine/Frame.h"
#include "engine/base/Clock.h"
#include "engine/base/Crash.h"
#include "engine/base/Log.h"
#include "engine/draw/FileTexture.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Window.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/files/SaveFiles.h"
#include "engine/input/Input.h"
#include "engine/input/SystemInput.h"
#include "engine/motion/Tween.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Pointer.h"

#include <SDL.h>

#include <atomic>
#include <csignal>
#include <filesystem>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace {

std::atomic<bool> isQuitting = false; // the system's signals set it too
bool isPaused = false;
double secondsPerFrame = 1.0 / 60;
constexpr double SecondsPerUnseenFrame = 0.1;
int folder = -1; // the player's, as long as it is ours

void Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
    case SDL_APP_TERMINATING: Application::Quit(); break;
    case SDL_APP_WILLENTERBACKGROUND:
        isPaused = true;
        Application::Paused().Raise();
        Preferences::Flush();
        SaveFiles::Flush();
        break;
    case SDL_APP_DIDENTERFOREGROUND:
        isPaused = false;
        Application::Resumed().Raise();
        break;
    case SDL_RENDER_DEVICE_RESET: Window::RenewDevice(); break;
    default: SystemInput::Handle(event); break;
    }
}

// Most of what fails is caught where it is known. The rest costs a frame, not the game.
template <class F>
void Survive(F action)
{
    try {
        action();
    } catch (...) {
        Log::CurrentException("a frame");
    }
}

void HandleEvents()
{
    SDL_Event event;
    while (Window::Poll(event))
        Survive([&] { Handle(event); });
}

// Before there is a game that could show anything. The languages stand together, for his choice can't be known.
void Tell(const std::string& message)
{
    std::fprintf(stderr, "%s\n", message.c_str());
    // Nothing is lost if the system ends the program meanwhile, and no frame would look at what its handlers note.
    for (int ending : {SIGTERM, SIGHUP, SIGINT})
        std::signal(ending, SIG_DFL);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Hollowmere", message.c_str(), nullptr);
}

// Without a display the library draws where nobody looks, unless somebody asked for just that.
bool CanBeSeen()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver() ? SDL_GetCurrentVideoDriver() : "";
    const char* wanted = std::getenv("SDL_VIDEODRIVER");
    return (driver != "offscreen" && driver != "dummy") || driver == std::string_view(wanted ? wanted : "");
}

void Sleep(double seconds)
{
    if (seconds > 0)
        SDL_Delay(static_cast<uint32_t>(seconds * 1000));
}

} // namespace

bool Application::TakeFolder()
{
    std::error_code ignored;
    std::filesystem::create_directories(Folders::Player(), ignored);
    folder = open(Folders::Player().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // The system drops the lock with the process. Where it knows none, the game plays on.
    if (folder < 0 || flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return true;
    close(std::exchange(folder, -1));
    Tell("Hollowmere is running already.\n《暮泽》已经在运行了。");
    return false;
}

bool Application::Start(const Options& options)
{
    isQuitting = false;
    for (int ending : {SIGTERM, SIGHUP})
        std::signal(ending, [](int) { isQuitting = true; });
    std::error_code ignored;
    std::filesystem::create_directories(Folders::Player(), ignored);
    Log::OpenFile(Folders::Player("log.txt"));
    Crash::Install(Folders::Player("crash.txt"));
    const bool isOpen = Window::Open({.IsFullScreen = options.IsFullScreen, .IsHeadless = options.IsHeadless});
    if (!options.IsHeadless && !(isOpen && CanBeSeen())) {
        const std::string reason = SDL_GetError();
        Close(); // the message may outlive the game, and would keep the player's folder
        Tell("Hollowmere needs a screen and OpenGL ES 3.\n《暮泽》需要屏幕和 OpenGL ES 3。\n\n" + reason);
        return false;
    }
    if (!options.Icon.empty())
        Window::SetIcon(Picture::Load(Folders::Content(options.Icon)));
    Input::EndTyping(); // on desktops it is on from the start, and an input method would eat the game's keys
    if (!options.Scene.empty())
        Forget(Scene::Load(options.Scene));
    return true;
}

void Application::Run()
{
    double last = Clock::Seconds();
    while (!isQuitting) {
        HandleEvents();
        if (isPaused) {
            Sleep(0.1);
            last = Clock::Seconds();
            continue;
        }
        double now = Clock::Seconds();
        Survive([&] { Frame::Step(static_cast<float>(now - std::exchange(last, now))); });
        last += FileTexture::TakeWaitedSeconds(); // nothing has moved meanwhile
        Window::Present();
        const double spent = Clock::Seconds() - now;
        if (Window::IsPutAway())
            Window::WaitForEvent(SecondsPerUnseenFrame - spent);
        else if (Frame::IsResting())
            Window::WaitForEvent(2 * secondsPerFrame - spent);
        else
            Sleep(secondsPerFrame - spent);
    }
    if (!std::exchange(isPaused, false))
        Survive([] { Application::Paused().Raise(); });
}

void Application::Close()
{
    Tweens::Close();
    Tasks::Close();
    Scene::Close();
    Tasks::Close();
    Input::Close();
    Pointer::Close();
    Resources::Close();
    Mixer::Close();
    Http::Close();
    Preferences::Close();
    SaveFiles::Close();
    Window::Close();
    Log::CloseFile();
    if (folder >= 0)
        close(std::exchange(folder, -1));
}

void Application::Quit() { isQuitting = true; }

bool Application::IsQuitting() { return isQuitting; }

Event<>& Application::Paused()
{
    static Event<> event;
    return event;
}

Event<>& Application::Resumed()
{
    static Event<> event;
    return event;
}

void Application::SetFrameRate(int framesPerSecond) { secondsPerFrame = 1.0 / std::max(framesPerSecond, 1); }

std::string Application::Version() { return HOLLOWMERE_VERSION; }
