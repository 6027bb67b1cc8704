/*
 * Turns touches, the mouse and the wheel into calls on listeners in the scene. Dispatch advances
 * the clock, takes each touch through Begin, Drag and End, and then sees to hover and the wheel. A
 * press stays in presses while its finger is down and remembers who listens, so the finger may
 * leave the object it pressed. FindHits supplies the targets on the canvas; Hits and SceneHits
 * keep their results until Forget. Begin also judges whether a tap is meant, and Surprise does its
 * part of that from the times and places of earlier presses.
 */
#include "engine/ui/Pointer.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/SingleTap.h"
#include "engine/ui/Surprise.h"

#include <algorithm>
#include <optional>

REGISTER_CLASS(SingleTap);
REGISTER_CLASS(Surprise);

namespace {

using Objects = std::vector<Ref<SceneObject>>;

Objects hits, sceneHits;
bool areHitsKnown = false, areSceneHitsKnown = false;

// How far a finger may move, in canvas units, before a tap becomes a drag.
constexpr float DragDistance = 5;
// A second tap is on the same place within this distance, and follows the first within these seconds of the real clock.
constexpr float SecondTapDistance = 16;
constexpr double SecondTapTime = 0.3;
// What comes by itself surprises nobody who hasn't tapped for a second. Others pause before they choose, or reach further
// than a tapping thumb strays; whoever does neither is heard in the end.
constexpr double CalmTime = 1, Patience = 2;
constexpr float ElsewhereDistance = 32;
// Nobody answers sooner what has come by itself. What comes so soon after a finger went down or up, he has called.
constexpr double SeeingTime = 0.2, CallingTime = 0.1;

// One for each finger that is down. If it isn't meant, its listeners still hear down, up and
// drags, but no click.
struct Press
{
    PointerEvent Event;
    Weak<SceneObject> Pressed, Dragged; // who listens
    bool IsDragging = false, IsMeant = true;
};
std::vector<Press> presses;

double now = 0;
struct
{
    Vec2 At;
    // Begins before the clock does, so the first tap can't pass for a second one.
    double Time = -CalmTime;
} lastTap, lastPress;
double lastTouch = 0; // when one began or ended
Vec2 otherThumb;      // where the press before the last was, if it was just before
bool isMeant = true;

std::vector<Weak<SceneObject>> entered; // the innermost first
Weak<SceneObject> hovered;

// Whether the tree draws a after b.
bool IsAfter(const SceneObject& a, const SceneObject& b)
{
    static std::vector<const SceneObject*> up, other;
    auto climb = [](const SceneObject& from, auto& way) {
        way.clear();
        for (auto object = Ref<SceneObject>(const_cast<SceneObject*>(&from)); object.Raw(); object = object.Raw()->Parent())
            way.push_back(object.Raw());
    };
    // Both ways lead up to a root. What they share at that end is dropped, and the siblings where
    // they part decide.
    climb(a, up);
    climb(b, other);
    while (!up.empty() && !other.empty() && up.back() == other.back()) {
        up.pop_back();
        other.pop_back();
    }
    if (up.empty() || other.empty())
        return !up.empty(); // children lie over their parents
    return up.back()->SiblingIndex() > other.back()->SiblingIndex();
}

struct Hit
{
    const Graphic* What;
    const Canvas* Where;
};

bool IsAbove(const Hit& a, const Hit& b)
{
    if (a.Where->SortingLayer != b.Where->SortingLayer)
        return a.Where->SortingLayer > b.Where->SortingLayer;
    if (a.Where->SortingOrder != b.Where->SortingOrder)
        return a.Where->SortingOrder > b.Where->SortingOrder;
    return IsAfter(*a.What->Owner(), *b.What->Owner());
}

Vec3 OnCanvas(const Canvas& canvas, const Camera& camera, Vec2 screen)
{
    return camera.ScreenToWorld(Vec3(screen, canvas.PlaneDistance));
}

void FindHits(Vec2 screen, Objects& result)
{
    static std::vector<Hit> found;
    found.clear();
    const Canvas* last = nullptr;
    std::optional<Vec3> point;
    for (auto* graphic : Graphic::Running()) {
        auto* canvas = graphic->Canvas();
        if (!canvas)
            continue;
        // Graphics of one canvas that follow each other share the point. Without a running camera
        // there is no point, and nothing on that canvas is hit.
        if (canvas != last) {
            last = canvas;
            auto camera = canvas->ShownBy();
            point = camera && camera->IsRunning() ? std::optional(OnCanvas(*canvas, *camera, screen)) : std::nullopt;
        }
        if (!point || !graphic->IsHitBy(*point))
            continue;
        auto state = graphic->State();
        if (state.TakesPointer && state.Clip.Contains(point->Flat()))
            found.push_back({graphic, canvas});
    }
    std::sort(found.begin(), found.end(), IsAbove);
    for (auto& hit : found)
        result.push_back(hit.What->Owner());
}

template <class L>
bool Listens(const SceneObject& object)
{
    return std::any_of(object.Components().begin(), object.Components().end(),
                       [](auto& component) { return component.Raw()->IsRunning() && dynamic_cast<L*>(component.Raw()); });
}

// Begins at the object itself and climbs to the nearest that listens, so a label can pass a press
// on to its button; null if nobody does.
template <class L>
Ref<SceneObject> Listener(Ref<SceneObject> object)
{
    while (object && !Listens<L>(*object))
        object = object->Parent();
    return object;
}

template <class L, class E>
void Tell(const Weak<SceneObject>& whom, void (L::*what)(E), const std::remove_reference_t<E>& event)
{
    auto object = whom.Lock();
    if (!object)
        return;
    // What they do may change the object.
    auto components = object->Components();
    // One that throws is logged, and the others still hear the event.
    for (auto& component : components)
        if (auto* listener = component ? dynamic_cast<L*>(component.Raw()) : nullptr; listener && component->Enabled())
            try {
                (listener->*what)(event);
            } catch (...) {
                Log::CurrentException(object->Path());
            }
}

// Whoever acted in this frame may have destroyed what others would hit.
Ref<SceneObject> FirstOf(const Objects& found)
{
    auto living = std::find_if(found.begin(), found.end(), [](auto& object) { return bool(object); });
    return living == found.end() ? nullptr : *living;
}

// The shared list holds for the pointer's own place; any other place is searched anew.
Ref<SceneObject> TopAt(Vec2 screen)
{
    return screen == Input::Position() ? FirstOf(Pointer::Hits()) : FirstOf(Pointer::HitsAt(screen));
}

void Move(PointerEvent& event, Vec2 to)
{
    event.Delta = to - event.Position;
    event.Position = to;
    if (auto target = event.Target.Lock())
        if (auto canvas = target->GetInParents<Canvas>())
            if (auto camera = canvas->ShownBy()) {
                event.Camera = camera;
                event.World = OnCanvas(*canvas, *camera, to);
            }
}

// A window 1440 high over a canvas of 720 units gives 2, so DragDistance is 10 pixels there.
float PixelsPerUnit() { return static_cast<float>(Window::Height()) / Canvas::ScreenSize().Y; }

bool IsSecondTapOn(const Ref<SceneObject>& target, Vec2 at)
{
    if (now - lastTap.Time >= SecondTapTime || Distance(at, lastTap.At) > SecondTapDistance * PixelsPerUnit())
        return false;
    auto rule = target ? target->GetInParents<SingleTap>() : nullptr;
    return rule && rule->Enabled();
}

void Begin(const Touch& touch)
{
    Press press;
    auto target = TopAt(touch.At);
    press.Event = {.Touch = touch.Id, .Position = touch.At, .PressPosition = touch.At, .Target = target};
    Move(press.Event, touch.At);
    press.Pressed = Listener<PressListener>(target);
    press.Dragged = Listener<DragListener>(target);
    auto surprise = target ? target->GetInParents<Surprise>() : nullptr;
    auto seen = target ? target->Get<Graphic>() : nullptr;
    // Must be judged before lastPress is overwritten: Surprise measures the pause since the press
    // before this one.
    press.IsMeant = isMeant =
        (!seen || seen->IsSeen()) && (!surprise || surprise->IsMeant(touch.At)) && !IsSecondTapOn(target, touch.At);
    otherThumb = now - lastPress.Time > CalmTime ? touch.At : lastPress.At;
    lastPress = {touch.At, now};
    // Joins the list before anybody hears of it, so that a TakeOver called by the listener finds
    // it too.
    presses.push_back(press);
    Tell(press.Pressed, &PressListener::OnPointerDown, press.Event);
}

// A finger that has moved so far means more than a tap.
bool IsPush(const Press& press)
{
    return Distance(press.Event.Position, press.Event.PressPosition) > DragDistance * PixelsPerUnit();
}

// Once begun, a drag goes on even if the finger comes back. Pressed is emptied when the press
// gives way to a drag, so End sends neither a second up nor a click. An object that listens to
// both keeps its press and can still be clicked.
void Drag(Press& press)
{
    if (!press.IsDragging) {
        if (!IsPush(press))
            return;
        press.IsDragging = true;
        // Who moves a list does not mean to press what is in it.
        if (press.Dragged && press.Pressed != press.Dragged)
            Tell(std::exchange(press.Pressed, nullptr), &PressListener::OnPointerUp, press.Event);
        Tell(press.Dragged, &DragListener::OnBeginDrag, press.Event);
    }
    Tell(press.Dragged, &DragListener::OnDrag, press.Event);
}

void End(const Press& press)
{
    // A tap that isn't meant leaves lastTap alone. Under a SingleTap, with the first lifted at 0
    // and others pressed at 0.2 and 0.4, the second is ignored and the third is heard.
    if (!press.IsDragging && press.IsMeant) // a third one is a first again
        lastTap = {press.Event.Position, now};
    Tell(press.Pressed, &PressListener::OnPointerUp, press.Event);
    // Looked up after the up, which may have destroyed or hidden it. A click also needs the finger
    // to lift over the same listener.
    auto pressed = press.Pressed.Lock();
    if (pressed && press.IsMeant && pressed->IsActiveInTree() &&
        Listener<PressListener>(TopAt(press.Event.Position)) == pressed)
        Tell(press.Pressed, &PressListener::OnPointerClick, press.Event);
    if (press.IsDragging)
        Tell(press.Dragged, &DragListener::OnEndDrag, press.Event);
}

void DispatchTouch(const Touch& touch)
{
    if (touch.Phase != Touch::Held)
        lastTouch = now;
    if (touch.Phase == Touch::Began)
        return Begin(touch);
    auto found = std::find_if(presses.begin(), presses.end(), [&](auto& press) { return press.Event.Touch == touch.Id; });
    if (found == presses.end())
        return;
    Move(found->Event, touch.At);
    // A resting finger tells nobody anything until it drags; from then on OnDrag comes even
    // without movement.
    if (found->Event.Delta != Vec2{} || found->IsDragging)
        Drag(*found);
    if (touch.Phase != Touch::Ended)
        return;
    // Copied and taken off the list first, so that listeners called by End no longer find it
    // there.
    Press press = *found;
    presses.erase(found);
    End(press);
}

void DispatchHover()
{
    Ref<SceneObject> top;
    if (Input::HasMouse() || Input::TouchCount() > 0)
        top = TopAt(Input::Position());
    if (hovered == top)
        return;
    hovered = top;
    PointerEvent event{.Position = Input::Position(), .Target = top};
    // This list hides the clock of the same name. Objects in both the old and the new list hear
    // nothing; the others hear exits first, then enters.
    std::vector<Weak<SceneObject>> now;
    for (auto object = Listener<HoverListener>(top); object; object = Listener<HoverListener>(object->Parent()))
        now.push_back(object);
    auto isIn = [](auto& list, auto& object) { return std::find(list.begin(), list.end(), object) != list.end(); };
    auto before = std::exchange(entered, now);
    for (auto& object : before)
        if (!isIn(now, object))
            Tell(object, &HoverListener::OnPointerExit, event);
    for (auto& object : now)
        if (!isIn(before, object))
            Tell(object, &HoverListener::OnPointerEnter, event);
}

} // namespace

void Surprise::Describe(Fields& f)
{
    Component::Describe(f);
    f("Pause", Pause, Authored | Copied);
}

void Surprise::OnEnabled()
{
    _came = _settled = now;
    _from = lastPress.At;
    _other = otherThumb;
    _isCalm = _isOver = now - lastPress.Time > CalmTime;
}

// Starts the pause anew and takes back what IsMeant granted, unless the player was calm when this
// came.
void Surprise::Settle()
{
    _settled = now;
    _isOver = _isCalm;
}

// Once granted, it holds until Settle or the next OnEnabled. Each press restarts the pause, so
// quick tapping on one spot puts it off until Patience ends that. A reach must be far from both
// remembered places, hence the smaller distance.
bool Surprise::IsMeant(Vec2 at)
{
    _isOver |= now - std::max(_settled, lastPress.Time) >= Pause || now - _came >= Patience ||
               std::min(Distance(at, _from), Distance(at, _other)) > ElsewhereDistance * PixelsPerUnit();
    return _isOver;
}

const Objects& Pointer::Hits()
{
    if (!std::exchange(areHitsKnown, true))
        FindHits(Input::Position(), hits);
    return hits;
}

Objects Pointer::HitsAt(Vec2 screen)
{
    Objects result;
    FindHits(screen, result);
    return result;
}

const Objects& Pointer::SceneHits()
{
    // The flag is set before the search, so without a main camera the empty list is kept too.
    if (std::exchange(areSceneHitsKnown, true))
        return sceneHits;
    if (auto camera = Camera::Main())
        for (auto& hit : Physics::RayCast(camera->ScreenToWorld(Vec3(Input::Position())), {0, 0, 1}))
            sceneHits.push_back(hit.Collider->Owner());
    return sceneHits;
}

bool Pointer::IsMeant() { return isMeant; }

double Pointer::Now() { return now; }

// After a touch at 5, what comes at 5.05 counts as seen at once, and what comes at 6 as seen from
// 6.2.
double Pointer::SeenFrom() { return now - lastTouch < CallingTime ? now : now + SeeingTime; }

void Pointer::TakeOver(const Ref<SceneObject>& object)
{
    for (size_t i = 0; i < presses.size(); ++i) {
        Press& press = presses[i];
        const Vec2 at = press.Event.Position, from = press.Event.PressPosition;
        // A press whose drag listener is still active keeps it, and one that hasn't moved far
        // enough stays a tap.
        if (auto dragged = press.Dragged.Lock(); (dragged && dragged->IsActiveInTree()) || !IsPush(press))
            continue;
        // Searched afresh and where the finger went down, as the object may have come there since.
        auto top = FirstOf(HitsAt(from));
        if (!top || (top != object && !top->IsBelow(object)))
            continue;
        Tell(press.Pressed, &PressListener::OnPointerUp, press.Event);
        press.Pressed = Listener<PressListener>(top);
        press.Dragged = Listener<DragListener>(top);
        press.Event.Target = top;
        // Back to the start for the down, then to the finger: from 100 to 130 Delta is 30, the
        // whole way.
        Move(press.Event, from);
        Tell(press.Pressed, &PressListener::OnPointerDown, press.Event);
        Move(press.Event, at);
        Drag(press);
    }
}

void Pointer::Dispatch()
{
    // Goes before the touches, which are stamped and compared with it.
    now += Time::RealDelta();
    for (auto& touch : Input::Touches())
        DispatchTouch(touch);
    DispatchHover();
    if (Vec2 lines = Input::Wheel(); lines != Vec2{})
        Tell(Listener<WheelListener>(TopAt(Input::Position())), &WheelListener::OnWheel, lines);
}

void Pointer::Forget()
{
    // The searches append to these lists, so they must be empty before the flags allow another.
    hits.clear();
    sceneHits.clear();
    areHitsKnown = areSceneHitsKnown = false;
}

// Drops the presses without telling their listeners. The times go back with the clock, or they
// would lie ahead of it.
void Pointer::Close()
{
    presses.clear();
    lastTap = lastPress = {};
    now = lastTouch = 0;
}
