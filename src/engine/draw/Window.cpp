#include "engine/draw/Window.h"

#include "engine/base/Log.h"
#include "engine/draw/Device.h"
#include "engine/draw/Picture.h"

#include <SDL.h>

#include <algorithm>

namespace {

SDL_Window* TheWindow = nullptr;
SDL_GLContext TheContext = nullptr;
constexpr int LeastWidth = 480, LeastHeight = 270;
int HeadlessWidth = 1280, HeadlessHeight = 720;
SDL_Rect Windowed;         // where to put the window when it no longer fills the screen; empty where the system knows it
bool WasMaximized = false; // before it filled the screen

SDL_Rect ScreenOf(int display)
{
    SDL_Rect screen{0, 0, HeadlessWidth, HeadlessHeight};
    SDL_GetDisplayBounds(display, &screen);
    return screen;
}

// In the middle of what the system's own bars leave free, and not larger.
SDL_Rect FreePlace(int width, int height)
{
    SDL_Rect free;
    if (SDL_GetDisplayUsableBounds(0, &free) != 0)
        free = ScreenOf(0);
    width = std::min(width, free.w);
    height = std::min(height, free.h);
    return {free.x + (free.w - width) / 2, free.y + (free.h - height) / 2, width, height};
}

bool Create(const Window::Options& options)
{
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return false;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.IsFullScreen)
        flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    Windowed = FreePlace(options.Width, options.Height);
    const SDL_Rect place = options.IsFullScreen ? ScreenOf(0) : Windowed;
    TheWindow = SDL_CreateWindow(options.Title.c_str(), place.x, place.y, place.w, place.h, flags);
    // Below that nobody could read anything.
    if (TheWindow)
        SDL_SetWindowMinimumSize(TheWindow, LeastWidth, LeastHeight);
    TheContext = TheWindow ? SDL_GL_CreateContext(TheWindow) : nullptr;
    return TheContext != nullptr;
}

} // namespace

bool Window::Open(const Options& options)
{
    Close();
    Resize(options.Width, options.Height);
    if (options.IsHeadless)
        return true;
    if (!Create(options)) {
        Log::Error(std::string("No window: ") + SDL_GetError());
        Close();
        return false;
    }
    RenewDevice();
    return true;
}

void Window::RenewDevice()
{
    if (!TheWindow)
        return;
    // First, or the old one would clear away what is the new one's.
    Device::Use(nullptr);
    TheContext = SDL_GL_GetCurrentContext(); // the system may have made another
    SDL_GL_SetSwapInterval(1);
    Device::Use(CreateOpenGlDevice());
}

void Window::Close()
{
    Device::Use(nullptr);
    if (TheContext)
        SDL_GL_DeleteContext(TheContext);
    if (TheWindow)
        SDL_DestroyWindow(TheWindow);
    TheContext = nullptr;
    TheWindow = nullptr;
}

bool Window::IsOpen() { return TheWindow != nullptr; }

bool Window::IsPutAway() { return TheWindow && SDL_GetWindowFlags(TheWindow) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN); }

static void SizeInPixels(int& width, int& height)
{
    width = HeadlessWidth;
    height = HeadlessHeight;
    if (TheWindow)
        SDL_GL_GetDrawableSize(TheWindow, &width, &height);
    width = std::max(width, 1); // minimised windows have none
    height = std::max(height, 1);
}

int Window::Width()
{
    int width, height;
    SizeInPixels(width, height);
    return width;
}

int Window::Height()
{
    int width, height;
    SizeInPixels(width, height);
    return height;
}

Vec2 Window::ToPixels(float x, float y)
{
    int width, height;
    SizeInPixels(width, height);
    int ownWidth = width, ownHeight = height;
    if (TheWindow)
        SDL_GetWindowSize(TheWindow, &ownWidth, &ownHeight);
    return {x * width / std::max(ownWidth, 1), height - y * height / std::max(ownHeight, 1)};
}

void Window::Resize(int width, int height)
{
    HeadlessWidth = width;
    HeadlessHeight = height;
    if (TheWindow)
        SDL_SetWindowSize(TheWindow, width, height);
}

void Window::SetIcon(const Picture& picture)
{
    if (!TheWindow || picture.IsEmpty())
        return;
    auto* pixels = const_cast<uint8_t*>(picture.Pixels.data()); // it only reads them
    auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels, picture.Width, picture.Height, 32, picture.Width * 4,
                                                       SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(TheWindow, surface);
    SDL_FreeSurface(surface);
}

bool Window::IsFullScreen() { return TheWindow && SDL_GetWindowFlags(TheWindow) & SDL_WINDOW_FULLSCREEN; }

// Only a window manager gives it one.
static bool HasFrame()
{
    int top = 0;
    return SDL_GetWindowBordersSize(TheWindow, &top, nullptr, nullptr, nullptr) == 0 && top > 0;
}

void Window::SetFullScreen(bool isFullScreen)
{
    if (!TheWindow || IsFullScreen() == isFullScreen)
        return;
    auto put = [](const SDL_Rect& place) {
        SDL_SetWindowSize(TheWindow, place.w, place.h);
        SDL_SetWindowPosition(TheWindow, place.x, place.y);
    };
    if (!isFullScreen) {
        SDL_SetWindowFullscreen(TheWindow, 0);
        if (WasMaximized)
            SDL_MaximizeWindow(TheWindow); // not every window manager remembers it
        else if (!SDL_RectEmpty(&Windowed))
            put(Windowed);
        return;
    }
    Windowed = {};
    WasMaximized = SDL_GetWindowFlags(TheWindow) & SDL_WINDOW_MAXIMIZED;
    // Where no window manager does it, the window must have the size of the screen already. One that does also brings the
    // window back: put there by the game, it would stand lower by its title each time.
    if (!WasMaximized && !HasFrame()) {
        SDL_GetWindowSize(TheWindow, &Windowed.w, &Windowed.h);
        SDL_GetWindowPosition(TheWindow, &Windowed.x, &Windowed.y);
        put(ScreenOf(SDL_GetWindowDisplayIndex(TheWindow)));
    }
    SDL_SetWindowFullscreen(TheWindow, SDL_WINDOW_FULLSCREEN_DESKTOP);
}

bool Window::Poll(SDL_Event& event) { return TheWindow && SDL_PollEvent(&event); }

void Window::WaitForEvent(double seconds)
{
    if (TheWindow && seconds > 0)
        SDL_WaitEventTimeout(nullptr, static_cast<int>(seconds * 1000));
}

void Window::Present()
{
    if (TheWindow)
        SDL_GL_SwapWindow(TheWindow);
}
