#pragma once

#include "core/objects/MonoSingleton.h"
#include "engine/base/Event.h"
#include "services/InputListener.h"

#include <cstdint>
#include <vector>

struct Touch;

// Decides who gets a press: of everything under the finger, one object of the canvas or of the map.
//
//     InputListenerManager::RegisterInputEvent(row->Owner(), {.ClickCallBack = [panel = Weak<UISavePanel>(this)] { … }},
//                                              InputListenerManager::UI);
//
// Registering again replaces; without a manager nothing happens. Objects that are destroyed are forgotten.
class InputListenerManager final : public MonoSingleton<InputListenerManager>
{
public:
    // The highest class that has anything under the finger gets the press; within it, the topmost object.
    enum PriorityType { None, SceneObj, SceneTrigger, SceneTop, UIBase = 9, UI, UITigger };

    static void RegisterInputEvent(const Ref<SceneObject>& target, InputCallback callback, PriorityType priority);
    static void UnInputRegister(const Ref<SceneObject>& target);
    // Every object that has such a component; CurSelectObject tells which one it is.
    template <class T>
    static void RegisterInputEvent(InputCallback callback, PriorityType priority)
    {
        RegisterType(&Has<T>, std::move(callback), priority);
    }
    template <class T>
    static void UnInputRegister()
    {
        UnRegisterType(&Has<T>);
    }
    static void InputEventChangePriority(const Ref<SceneObject>& target, PriorityType priority);

    // The pointer comes and goes. Only the topmost object counts as reached, except with the priority UITigger.
    static void RegisterSelectEvent(const Ref<SceneObject>& target, InputCallback callback, PriorityType priority);
    static void UnSelectRegister(const Ref<SceneObject>& target);

    // Every press and every release, wherever it is. Each listener has one action in each list, for as long as it lives.
    static void RegisterTouchDownEvent(const Ref<Object>& listener, std::function<void()> action);
    static void UnRegisterTouchDownEvent(const Ref<Object>& listener);
    static void RegisterTouchUpEvent(const Ref<Object>& listener, std::function<void()> action);
    static void UnRegisterTouchUpEvent(const Ref<Object>& listener);

    // Pixels from the lower left corner.
    static Vec2 CurrentPressPos();
    static Vec3 GetInputMouseWorldPos();
    static bool IsPress();
    static bool IsDrag();
    static bool IsLongPress();
    // Who has the press, also while his callbacks run.
    static Ref<SceneObject> CurSelectObject();
    // The topmost object that the last press hit, registered or not.
    static Ref<SceneObject> CurTopClickObj();
    // What is under the pointer and has the first of these components, or else the second and so on. Objects of the map
    // count only for what they have, and only the nearest for each.
    template <class... T>
    static Ref<SceneObject> GetSelectObject()
    {
        return FindUnderPointer({&Has<T>...});
    }
    static void RegisterIgnoreObject(const Ref<SceneObject>& object);
    static void UnRegisterIgnoreObject(const Ref<SceneObject>& object);

    bool IsOpenAllInput = true, IsOpenDrag = true, IsOpenLongPress = true, IsOpenDouble = true;

    void Initialize() override;
    void OnFrame() override;

private:
    using Type = bool (*)(const SceneObject&);
    template <class T>
    static bool Has(const SceneObject& object)
    {
        return bool(object.Get<T>());
    }

    struct Registration
    {
        Weak<SceneObject> Target; // or a type
        Type Kind = nullptr;
        Ref<InputListener> Listener{};
        PriorityType Priority = None;
        bool IsEntered = false;
    };
    using Registrations = std::vector<Registration>;
    struct TouchAction
    {
        Weak<Object> Listener;
        std::function<void()> Action;
    };
    using TouchActions = std::vector<TouchAction>;

    static void RegisterType(Type type, InputCallback callback, PriorityType priority);
    static void UnRegisterType(Type type);
    static Ref<SceneObject> FindUnderPointer(const std::vector<Type>& types);
    static void Put(Registrations& list, Registration registration);
    static void Put(TouchActions& list, const Ref<Object>& listener, std::function<void()> action);
    static void Run(const TouchActions& actions);

    void Follow(const Touch& touch);
    void FindTarget();
    void OnPointerDown();
    void OnPointerUp(bool isClear);
    void OnLongPress();
    void OnDrag();
    void CheckPointEnter();
    void CountClick();
    bool IsDoubleOver() const;
    // Of the object that has the press, and of its type.
    void Tell(void (InputListener::*what)());

    Registrations _types, _objects, _hovers;
    TouchActions _downs, _ups;
    std::vector<Weak<SceneObject>> _ignored;

    int64_t _finger = 0;
    bool _isPress = false, _isDrag = false, _isLongPress = false;
    Weak<SceneObject> _target, _top;
    Type _targetType = nullptr;
    Vec2 _lastPosition;
    float _dragLength = 0, _pressTime = 0;
    float _thresholdLenth = 20; // pixels until a press is a drag

    double _now = 0; // seconds of the real clock
    int _clickCount = 0;
    double _firstClickTime = 0;
    Vec2 _firstClickPosition;
    int32_t _firstClickObject = 0;
};
