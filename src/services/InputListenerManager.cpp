/*
 * Turns the frame's touches into presses, drags, long presses and double clicks of one target, and
 * tells the InputListener registered for it. OnFrame drives this: Follow starts and ends the
 * press, OnLongPress and OnDrag watch it while it lasts, and CheckPointEnter then compares the
 * hover list with what lies under the pointer. FindTarget fixes _target and _targetType at the
 * start, and Tell uses them until OnPointerUp clears them. Callbacks may register, unregister or
 * destroy objects in the middle of all this, so lists are searched anew and listeners are held by
 * a copied Ref while they run.
 */
#include "services/InputListenerManager.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "services/UIInputBlock.h"
#include "ui/UIRoot.h"

#include <cmath>

REGISTER_CLASS(UIInputBlock);

namespace {

// Seconds.
constexpr float LongPressTime = 0.4f;
constexpr float DoubleTime = 0.4f;

using Manager = InputListenerManager;
// None is left out, so an entry with that priority gets no press until its priority changes.
constexpr Manager::PriorityType PrioritySort[] = {Manager::UITigger, Manager::UI,           Manager::UIBase,
                                                  Manager::SceneTop, Manager::SceneTrigger, Manager::SceneObj};

// Earlier callbacks of the frame may have destroyed some.
void AddLiving(std::vector<Ref<SceneObject>>& list, const std::vector<Ref<SceneObject>>& hits)
{
    std::ranges::copy_if(hits, std::back_inserter(list), [](auto& object) { return bool(object); });
}

Ref<SceneObject> FirstLiving(const std::vector<Ref<SceneObject>>& hits)
{
    auto found = std::ranges::find_if(hits, [](auto& object) { return bool(object); });
    return found == hits.end() ? nullptr : *found;
}

} // namespace

// A height of 1080 makes 1.69, rounded to 2 and so a threshold of 20; 1920 makes 30, and low
// windows get at least 10.
void InputListenerManager::Initialize()
{
    // A finger is as thick on a fine screen as on a coarse one.
    _thresholdLenth = std::max(1.0f, std::nearbyint(static_cast<float>(Window::Height()) / 640)) * 10;
    // No callbacks, yet it can be the target: a press on such an object ends here instead of going
    // on to UIBase or the map.
    RegisterInputEvent<UIInputBlock>({}, UI);
}

void InputListenerManager::OnFrame()
{
    _now += Time::RealDelta();
    if (!IsOpenAllInput) {
        if (_isPress)
            OnPointerUp(true);
        return;
    }
    for (auto& touch : Input::Touches())
        Follow(touch);
    if (_isPress) {
        OnLongPress();
        OnDrag();
    }
    CheckPointEnter();
}

// The newest finger has the press: another may rest on the stick, or be a little slower in letting go.
void InputListenerManager::Follow(const Touch& touch)
{
    if (touch.Phase == Touch::Began && &touch == &Input::Touches().back()) {
        if (_isPress)
            OnPointerUp(true);
        _finger = touch.Id;
        OnPointerDown();
    } else if (touch.Phase == Touch::Ended) {
        // A finger that lost the press to a newer one ends in the else branch. OnPointerUp(true)
        // ran no _ups for it, so its release is counted here, once.
        if (_isPress && touch.Id == _finger)
            OnPointerUp(false);
        else
            Run(_ups);
    }
}

// Priority is the outer loop, so a UI entry on a lower object beats a UIBase entry on the topmost
// one. For equal priority the order of the hits decides, Hits before SceneHits. On one object
// types are asked before objects, so that a match by type sets _targetType and Tell reaches both
// listeners; a match by object leaves it null, and the type's listener hears nothing.
void InputListenerManager::FindTarget()
{
    std::vector<Ref<SceneObject>> hits;
    AddLiving(hits, Pointer::Hits());
    AddLiving(hits, Pointer::SceneHits());
    for (auto priority : PrioritySort)
        for (auto& object : hits)
            for (auto* list : {&_types, &_objects})
                for (auto& each : *list)
                    if (each.Priority == priority && (each.Kind ? each.Kind(*object) : each.Target == object)) {
                        _target = object;
                        _targetType = each.Kind;
                        return;
                    }
    _target = nullptr;
    _targetType = nullptr;
}

// Nobody hears anything once the target is destroyed. The lookup returns a copy of the Ref, which
// keeps the listener alive even if its own callback unregisters it.
void InputListenerManager::Tell(void (InputListener::*what)())
{
    auto target = _target.Lock();
    if (!target)
        return;
    // What the first one does may change the lists.
    auto listenerIn = [](const Registrations& list, auto matches) {
        auto found = std::ranges::find_if(list, matches);
        return found == list.end() ? nullptr : found->Listener;
    };
    auto type = _targetType;
    if (auto listener = listenerIn(_objects, [&](auto& each) { return each.Target == target; }))
        ((*listener).*what)();
    if (auto listener = listenerIn(_types, [&](auto& each) { return each.Kind == type; }))
        ((*listener).*what)();
}

void InputListenerManager::OnPointerDown()
{
    _isPress = true;
    _lastPosition = CurrentPressPos();
    // When this says no, _target is still null from the last release and Tell reaches nobody, but
    // _top, _downs and the click count go on as usual.
    if (Pointer::IsMeant())
        FindTarget();
    _top = FirstLiving(Pointer::Hits());
    if (!_top)
        _top = FirstLiving(Pointer::SceneHits());
    Run(_downs);
    CountClick();
    Tell(&InputListener::OnPointerDown);
}

void InputListenerManager::OnLongPress()
{
    if (!IsOpenLongPress || _isLongPress || _isDrag)
        return;
    _pressTime += Time::RealDelta();
    if (_pressTime <= LongPressTime)
        return;
    _isLongPress = true;
    Tell(&InputListener::OnLongPress);
}

// Adds up the path rather than the distance from the start: with a threshold of 20, 15 pixels out
// and 15 back make 30 and so a drag. From then on the target is told in each frame, even if the
// finger rests. With IsOpenDrag off, _isDrag is still set and stops a long press from starting,
// but the listener keeps its state and can still click.
void InputListenerManager::OnDrag()
{
    Vec2 movement = CurrentPressPos() - _lastPosition;
    _lastPosition = CurrentPressPos();
    if (!_isDrag) {
        _dragLength += movement.Length();
        _isDrag = _dragLength > _thresholdLenth;
    }
    if (_isDrag && IsOpenDrag)
        Tell(&InputListener::OnDrag);
}

// Counted from the first press, not the last release: pressing again after 0.3 seconds and letting
// go after 0.5 is too late. With a threshold of 20 the pointer may stray 80 pixels.
bool InputListenerManager::IsDoubleOver() const
{
    return _now - _firstClickTime > DoubleTime || Distance(_firstClickPosition, CurrentPressPos()) > 4 * _thresholdLenth;
}

void InputListenerManager::CountClick()
{
    auto top = _top.Lock();
    const int32_t object = top ? top->InstanceId() : 0;
    if (!IsDoubleOver() && object == _firstClickObject) {
        ++_clickCount;
        return;
    }
    _clickCount = 1;
    _firstClickObject = object;
    _firstClickTime = _now;
    _firstClickPosition = CurrentPressPos();
}

void InputListenerManager::OnPointerUp(bool isClear)
{
    // Told before OnPointerUp, so the listener's state is already Double there and no click
    // follows. Without a double click callback it stays None and the click comes as usual.
    if (!isClear && IsOpenDouble && _clickCount >= 2 && !IsDoubleOver()) {
        _clickCount = 0;
        Tell(&InputListener::OnDoubleClick);
    }
    // Cleared before the callbacks, so IsPress answers no in them; _target is kept until the end
    // for CurSelectObject and the hovers below.
    _isPress = _isDrag = _isLongPress = false;
    Tell(isClear ? &InputListener::OnPressLost : &InputListener::OnPointerUp);
    if (!isClear)
        Run(_ups);
    _dragLength = _pressTime = 0;
    // Goes by index because a callback may change the list. OnPointExit stays silent for listeners
    // that weren't entered.
    for (size_t i = 0; i < _hovers.size(); ++i)
        if (_hovers[i].Target != _target)
            Ref(_hovers[i].Listener)->OnPointExit();
    _target = nullptr;
    _targetType = nullptr;
}

void InputListenerManager::CheckPointEnter()
{
    auto& hits = Pointer::Hits();
    for (size_t i = 0; i < _hovers.size(); ++i) {
        auto& hover = _hovers[i];
        auto target = hover.Target.Lock();
        if (!target)
            continue;
        // UITigger counts anywhere among the hits; the others need to be the first living one.
        // SceneHits plays no part here.
        const bool isReached =
            hover.Priority == UITigger ? std::ranges::find(hits, target) != hits.end() : FirstLiving(hits) == target;
        if (std::exchange(hover.IsEntered, isReached) == isReached)
            continue;
        auto listener = hover.Listener; // it may take itself off the list
        isReached ? listener->OnPointEnter() : listener->OnPointExit();
    }
}

// The lists

void InputListenerManager::Put(Registrations& list, Registration registration)
{
    // A type has no target either; its Kind keeps it from being swept out with the dead.
    std::erase_if(list, [](auto& each) { return !each.Kind && !each.Target; });
    auto found = std::ranges::find_if(
        list, [&](auto& each) { return each.Kind == registration.Kind && each.Target == registration.Target; });
    if (found == list.end()) {
        list.push_back(std::move(registration));
        return;
    }
    found->Listener = registration.Listener;
    found->Priority = registration.Priority;
}

void InputListenerManager::RegisterInputEvent(const Ref<SceneObject>& target, InputCallback callback, PriorityType priority)
{
    if (auto manager = Existing(); manager && target)
        Put(manager->_objects,
            {.Target = target, .Listener = Make<InputListener>(std::move(callback)), .Priority = priority});
}

void InputListenerManager::UnInputRegister(const Ref<SceneObject>& target)
{
    if (auto manager = Existing())
        std::erase_if(manager->_objects, [&](auto& each) { return each.Target == target; });
}

void InputListenerManager::RegisterType(Type type, InputCallback callback, PriorityType priority)
{
    if (auto manager = Existing())
        Put(manager->_types,
            {.Target = {}, .Kind = type, .Listener = Make<InputListener>(std::move(callback)), .Priority = priority});
}

void InputListenerManager::UnRegisterType(Type type)
{
    if (auto manager = Existing())
        std::erase_if(manager->_types, [&](auto& each) { return each.Kind == type; });
}

void InputListenerManager::InputEventChangePriority(const Ref<SceneObject>& target, PriorityType priority)
{
    if (auto manager = Existing())
        for (auto& each : manager->_objects)
            if (each.Target == target)
                each.Priority = priority;
}

void InputListenerManager::RegisterSelectEvent(const Ref<SceneObject>& target, InputCallback callback,
                                               PriorityType priority)
{
    if (auto manager = Existing(); manager && target)
        Put(manager->_hovers,
            {.Target = target, .Listener = Make<InputListener>(std::move(callback)), .Priority = priority});
}

void InputListenerManager::UnSelectRegister(const Ref<SceneObject>& target)
{
    if (auto manager = Existing())
        std::erase_if(manager->_hovers, [&](auto& each) { return each.Target == target; });
}

void InputListenerManager::Put(TouchActions& list, const Ref<Object>& listener, std::function<void()> action)
{
    // Unlike with a Registration, a second action of the same listener is dropped and the first
    // one stays. An empty one isn't stored, since Run calls without asking.
    std::erase_if(list, [](auto& each) { return !each.Listener; });
    if (action && std::ranges::none_of(list, [&](auto& each) { return each.Listener == listener; }))
        list.push_back({listener, std::move(action)});
}

void InputListenerManager::Run(const TouchActions& actions)
{
    // They come and go while they run.
    auto now = actions;
    for (auto& each : now) {
        // Asked of the live list before each action, so one that an earlier action removed doesn't
        // run; one added meanwhile waits for the next Run.
        const bool isStillThere = std::ranges::any_of(actions, [&](auto& left) { return left.Listener == each.Listener; });
        if (each.Listener && isStillThere)
            try {
                each.Action();
            } catch (...) {
                Log::CurrentException("touch");
            }
    }
}

void InputListenerManager::RegisterTouchDownEvent(const Ref<Object>& listener, std::function<void()> action)
{
    if (auto manager = Existing())
        Put(manager->_downs, listener, std::move(action));
}

void InputListenerManager::UnRegisterTouchDownEvent(const Ref<Object>& listener)
{
    if (auto manager = Existing())
        std::erase_if(manager->_downs, [&](auto& each) { return each.Listener == listener; });
}

void InputListenerManager::RegisterTouchUpEvent(const Ref<Object>& listener, std::function<void()> action)
{
    if (auto manager = Existing())
        Put(manager->_ups, listener, std::move(action));
}

void InputListenerManager::UnRegisterTouchUpEvent(const Ref<Object>& listener)
{
    if (auto manager = Existing())
        std::erase_if(manager->_ups, [&](auto& each) { return each.Listener == listener; });
}

// The questions

Vec2 InputListenerManager::CurrentPressPos() { return Input::Position(); }

Vec3 InputListenerManager::GetInputMouseWorldPos()
{
    auto canvas = UIRoot::HasInstance() ? UIRoot::Instance()->Owner()->GetInChildren<Canvas>() : nullptr;
    auto camera = canvas ? canvas->ShownBy() : Camera::Main();
    return camera ? camera->ScreenToWorld(Vec3(Input::Position())) : Vec3();
}

bool InputListenerManager::IsPress() { return HasInstance() && Instance()->_isPress; }
bool InputListenerManager::IsDrag() { return HasInstance() && Instance()->_isDrag; }
bool InputListenerManager::IsLongPress() { return HasInstance() && Instance()->_isLongPress; }

Ref<SceneObject> InputListenerManager::CurSelectObject() { return HasInstance() ? Instance()->_target.Lock() : nullptr; }

Ref<SceneObject> InputListenerManager::CurTopClickObj() { return HasInstance() ? Instance()->_top.Lock() : nullptr; }

Ref<SceneObject> InputListenerManager::FindUnderPointer(const std::vector<Type>& types)
{
    auto manager = Existing();
    if (!manager)
        return nullptr;
    std::vector<Ref<SceneObject>> found, scene;
    AddLiving(found, Pointer::Hits());
    AddLiving(scene, Pointer::SceneHits());
    for (auto type : types)
        if (auto nearest = std::ranges::find_if(scene, [&](auto& each) { return type(*each); }); nearest != scene.end())
            found.push_back(*nearest);
    // Comes after the choice of the nearest, so for that type an ignored object of the map still
    // hides those behind it.
    std::erase_if(found, [&](auto& each) { return std::ranges::find(manager->_ignored, each) != manager->_ignored.end(); });
    for (auto type : types)
        for (auto& each : found)
            if (type(*each))
                return each;
    return nullptr;
}

void InputListenerManager::RegisterIgnoreObject(const Ref<SceneObject>& object)
{
    if (auto manager = Existing())
        manager->_ignored.push_back(object);
}

void InputListenerManager::UnRegisterIgnoreObject(const Ref<SceneObject>& object)
{
    if (auto manager = Existing())
        std::erase(manager->_ignored, Weak<SceneObject>(object));
}
