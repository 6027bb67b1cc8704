/*
 * Queues what the Put functions bring and turns it into the state of one frame when Sample runs.
 * Sample first ages the state of the last frame, then lets Take apply the queued events from the
 * front until one has to wait for the next frame. The queries only read that state, so their
 * answers change in Sample and Close and nowhere in between.
 */
#include "engine/input/Input.h"

#include <algorithm>

namespace {

// One shape for all kinds. Touch.At also carries the place of the mouse and the lines of the
// wheel.
struct Event
{
    enum EKind { Finger, NoFinger, Mouse, Wheel, Key, Text, Composition };

    EKind Kind;
    struct Touch Touch{};
    EKey Code{};
    bool IsDown = false, IsRepeated = false;
    std::string Written{};
};

std::vector<Event> waiting;
std::vector<Touch> touches;
std::vector<EKey> keysDown;
std::vector<Input::Stroke> strokes;
std::string composition;
Vec2 position, wheel;
bool hasMouse = false, isUsed = false;

Touch* FindTouch(int64_t id)
{
    auto found = std::find_if(touches.begin(), touches.end(), [&](auto& touch) { return touch.Id == id; });
    return found == touches.end() ? nullptr : &*found;
}

// False if the event belongs to the next frame: a touch begins or ends only once in each.
bool TakeTouch(const Touch& event)
{
    auto* touch = FindTouch(event.Id);
    if (event.Phase == Touch::Began) {
        // An id that has ended in this frame can begin again only in the next, after Sample has
        // removed the old touch.
        if (touch)
            return touch->Phase != Touch::Ended; // one that never ended goes on
        touches.push_back(event);
        return true;
    }
    // Moves and ends of an unknown id are dropped, so a caller may end a touch that isn't there.
    if (!touch)
        return true;
    // A tap within one frame: the first Sample takes Began and stops at Ended, the second makes it
    // Held and then takes Ended, the third removes it.
    if (touch->Phase == Touch::Began)
        return false; // where it began stays known for a frame
    touch->At = event.At;
    if (event.Phase == Touch::Ended)
        touch->Phase = Touch::Ended;
    return true;
}

bool TakeTouchesEnd()
{
    if (std::any_of(touches.begin(), touches.end(), [](auto& touch) { return touch.Phase == Touch::Began; }))
        return false;
    for (auto& touch : touches)
        touch.Phase = Touch::Ended;
    return true;
}

// A first press and its release in one frame leave the key out of keysDown, but the stroke stays,
// so WentDown is true while IsDown is false.
void TakeKey(const Event& event)
{
    if (event.IsDown) {
        if (!Input::IsDown(event.Code))
            keysDown.push_back(event.Code);
        strokes.push_back({event.Code, {}, event.IsRepeated});
    } else
        std::erase(keysDown, event.Code);
}

// False leaves the event untouched in the queue, to be offered again by the next Sample. Only the
// two touch kinds can refuse.
bool Take(Event& event)
{
    switch (event.Kind) {
    case Event::Finger: return TakeTouch(event.Touch);
    case Event::NoFinger: return TakeTouchesEnd();
    case Event::Mouse:
        position = event.Touch.At;
        hasMouse = true;
        break;
    case Event::Wheel: wheel += event.Touch.At; break;
    case Event::Key: TakeKey(event); break;
    case Event::Text:
        composition.clear();
        strokes.push_back({{}, std::move(event.Written)});
        break;
    case Event::Composition: composition = std::move(event.Written); break;
    }
    return true;
}

} // namespace

void Input::Sample()
{
    std::erase_if(touches, [](auto& touch) { return touch.Phase == Touch::Ended; });
    for (auto& touch : touches)
        touch.Phase = Touch::Held;
    strokes.clear();
    wheel = {};

    // Asked before the events are taken, so that the frame in which the last key is released still
    // counts.
    isUsed = !waiting.empty() || !touches.empty() || !keysDown.empty();
    // What comes after an event that has to wait, waits too: the order stays.
    size_t taken = 0;
    while (taken < waiting.size() && Take(waiting[taken]))
        ++taken;
    waiting.erase(waiting.begin(), waiting.begin() + static_cast<int64_t>(taken));
    // Without a touch the last place stays until the mouse moves.
    if (!touches.empty())
        position = touches.back().At;
}

void Input::Close()
{
    EndTyping();
    waiting.clear();
    touches.clear();
    keysDown.clear();
    strokes.clear();
    composition.clear();
    position = wheel = {};
    hasMouse = isUsed = false;
}

const std::vector<Touch>& Input::Touches() { return touches; }

int Input::TouchCount()
{
    return static_cast<int>(
        std::count_if(touches.begin(), touches.end(), [](auto& each) { return each.Phase != Touch::Ended; }));
}

Vec2 Input::Position() { return position; }

bool Input::HasMouse() { return hasMouse; }

Vec2 Input::Wheel() { return wheel; }

bool Input::WentDown(EKey key)
{
    // Strokes of text carry a default key, so they are told apart by their text.
    return std::any_of(strokes.begin(), strokes.end(),
                       [&](auto& stroke) { return stroke.Key == key && stroke.Text.empty() && !stroke.IsRepeated; });
}

bool Input::IsDown(EKey key) { return std::find(keysDown.begin(), keysDown.end(), key) != keysDown.end(); }

const std::vector<Input::Stroke>& Input::Strokes() { return strokes; }

const std::string& Input::Composition() { return composition; }

bool Input::IsUsed() { return isUsed; }

void Input::PutTouch(int64_t id, Touch::EPhase phase, Vec2 at)
{
    waiting.push_back({.Kind = Event::Finger, .Touch = {id, phase, at}});
}

void Input::PutTouchesEnd() { waiting.push_back({.Kind = Event::NoFinger}); }

void Input::PutMouse(Vec2 at) { waiting.push_back({.Kind = Event::Mouse, .Touch = {.At = at}}); }

void Input::PutWheel(Vec2 lines) { waiting.push_back({.Kind = Event::Wheel, .Touch = {.At = lines}}); }

void Input::PutKey(EKey key, bool isDown, bool isRepeated)
{
    waiting.push_back({.Kind = Event::Key, .Code = key, .IsDown = isDown, .IsRepeated = isRepeated});
}

void Input::PutText(std::string text) { waiting.push_back({.Kind = Event::Text, .Written = std::move(text)}); }

void Input::PutComposition(std::string text)
{
    waiting.push_back({.Kind = Event::Composition, .Written = std::move(text)});
}
