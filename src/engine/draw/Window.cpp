#include "engine/draw/Window.h"

#include "engine/base/Log.h"
#include "engine/draw/Device.h"

#include <SDL.h>

#include <algorithm>

namespace {

SDL_Window* TheWindow = nullptr;
SDL_GLContext TheContext = nullptr;
int HeadlessWidth = 1280, HeadlessHeight = 720;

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
    TheWindow = SDL_CreateWindow(options.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.Width,
                                 options.Height, flags);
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
    SDL_GL_SetSwapInterval(1);
    Device::Use(CreateOpenGlDevice());
    return true;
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

bool Window::IsOpen()
{
    return TheWindow != nullptr;
}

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

bool Window::IsFullScreen()
{
    return TheWindow && SDL_GetWindowFlags(TheWindow) & SDL_WINDOW_FULLSCREEN;
}

void Window::SetFullScreen(bool isFullScreen)
{
    if (TheWindow && IsFullScreen() != isFullScreen)
        SDL_SetWindowFullscreen(TheWindow, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Window::Poll(SDL_Event& event)
{
    return TheWindow && SDL_PollEvent(&event);
}

void Window::Present()
{
    if (TheWindow)
        SDL_GL_SwapWindow(TheWindow);
}
