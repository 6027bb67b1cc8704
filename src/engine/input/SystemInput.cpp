/*
 * Translates events of SDL into calls of the Input::Put functions and switches text input on and
 * off. Handle picks the case by type; nothing takes effect before Input::Sample runs. The left
 * mouse button travels as a touch with an id of its own, and mouse events that SDL derives from
 * fingers are dropped, as the finger has its own events.
 */
#include "engine/input/SystemInput.h"

#include "engine/draw/Window.h"
#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>

// The codes are the system's own, so keys need no table.
static_assert(int(EKey::Right) == SDLK_RIGHT && int(EKey::Left) == SDLK_LEFT && int(EKey::Down) == SDLK_DOWN &&
              int(EKey::Up) == SDLK_UP && int(EKey::Home) == SDLK_HOME && int(EKey::End) == SDLK_END &&
              int(EKey::LeftShift) == SDLK_LSHIFT && int(EKey::RightShift) == SDLK_RSHIFT &&
              int(EKey::Delete) == SDLK_DELETE && int(EKey::Enter) == SDLK_RETURN);

namespace {

// The mouse, as a finger. Real ones have other numbers.
constexpr int64_t MouseId = -1;

// Fingers are told as parts of the window.
Vec2 PlaceOf(const SDL_TouchFingerEvent& finger) { return {finger.x * Window::Width(), (1 - finger.y) * Window::Height()}; }

void HandleMouse(const SDL_MouseButtonEvent& button)
{
    if (button.which == SDL_TOUCH_MOUSEID || button.button != SDL_BUTTON_LEFT)
        return;
    Vec2 at = Window::ToPixels(static_cast<float>(button.x), static_cast<float>(button.y));
    Input::PutMouse(at);
    Input::PutTouch(MouseId, button.state == SDL_PRESSED ? Touch::Began : Touch::Ended, at);
}

void HandleMotion(const SDL_MouseMotionEvent& motion)
{
    if (motion.which == SDL_TOUCH_MOUSEID)
        return;
    Vec2 at = Window::ToPixels(static_cast<float>(motion.x), static_cast<float>(motion.y));
    Input::PutMouse(at);
    // The mask tells which buttons are held, so moving without the left one changes only the mouse
    // position.
    if (motion.state & SDL_BUTTON_LMASK)
        Input::PutTouch(MouseId, Touch::Held, at);
}

// The focus can go while no button is held: TakeTouch ignores the end of an unknown touch, so no
// check is needed here.
void HandleWindow(uint8_t event)
{
    if (event == SDL_WINDOWEVENT_HIDDEN || event == SDL_WINDOWEVENT_MINIMIZED)
        Input::PutTouchesEnd();
    // Whoever lets go of the mouse in another window tells only that one. A finger stays with the window that it touched.
    if (event == SDL_WINDOWEVENT_FOCUS_LOST)
        Input::PutTouch(MouseId, Touch::Ended, Input::Position());
}

// Codes without a name in EKey pass through as plain numbers and still work with IsDown and
// Strokes.
EKey KeyOf(SDL_Keycode code)
{
    switch (code) {
    case SDLK_AC_BACK: return EKey::Escape;
    case SDLK_KP_ENTER: return EKey::Enter;
    default: return EKey(code);
    }
}

} // namespace

void SystemInput::Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_FINGERDOWN: Input::PutTouch(event.tfinger.fingerId, Touch::Began, PlaceOf(event.tfinger)); break;
    case SDL_FINGERMOTION: Input::PutTouch(event.tfinger.fingerId, Touch::Held, PlaceOf(event.tfinger)); break;
    case SDL_FINGERUP: Input::PutTouch(event.tfinger.fingerId, Touch::Ended, PlaceOf(event.tfinger)); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: HandleMouse(event.button); break;
    case SDL_MOUSEMOTION: HandleMotion(event.motion); break;
    case SDL_WINDOWEVENT: HandleWindow(event.window.event); break;
    case SDL_MOUSEWHEEL: Input::PutWheel({event.wheel.preciseX, event.wheel.preciseY}); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: Input::PutKey(KeyOf(event.key.keysym.sym), event.type == SDL_KEYDOWN, event.key.repeat); break;
    case SDL_TEXTINPUT: Input::PutText(event.text.text); break;
    case SDL_TEXTEDITING: Input::PutComposition(event.edit.text); break;
    default: break;
    }
}

void Input::BeginTyping(Rect area)
{
    if (!Window::IsOpen())
        return;
    // SDL counts from the top edge, the game from the bottom: in a window 1000 high, an area whose
    // Top is 150 begins at 850.
    SDL_Rect place{static_cast<int>(area.X), static_cast<int>(Window::Height() - area.Top()), static_cast<int>(area.Width),
                   static_cast<int>(area.Height)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

// Input::Close calls it too, so it has to bear that no window is open.
void Input::EndTyping()
{
    if (Window::IsOpen())
        SDL_StopTextInput();
}
