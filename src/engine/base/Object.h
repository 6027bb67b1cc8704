#pragma once

#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>

// Whoever follows a handle to nothing, or to something destroyed, gets this instead of a dangling pointer. Event steps
// log it and the game goes on.
struct MissingObject : std::runtime_error
{
    using runtime_error::runtime_error;
};

class Fields;
template <class T>
class Ref;
template <class T>
class Weak;

// The root of everything that handles can hold. It counts its owners from one on, so that a constructor may already
// hand out and drop handles to itself; Make takes over that first count.
class Object
{
public:
    Object() = default;
    Object(const Object& other) : _identity(other._identity) {}
    Object& operator=(const Object& other)
    {
        _identity = other._identity;
        return *this;
    }
    virtual ~Object();

    // What files and copies know of it, told once: see engine/data/Fields.h. Call the base class's first.
    virtual void Describe(Fields&) {}

    // A destroyed object reads as none through every handle, though its memory lives as long as somebody holds it.
    bool IsDestroyed() const { return _destroyed; }

    // The lasting number of an authored object, by which saves remember what was used or opened. Copies keep it.
    // Objects made in code have none, and asking is an error: a key that changes with every start loses data.
    int32_t Identity() const;
    bool HasIdentity() const { return _identity != 0; }
    void SetIdentity(int32_t identity) { _identity = identity; }
    // Classes whose number becomes a key say so; tools/identities then gives one to each of them in the authored files.
    virtual bool NeedsIdentity() const { return false; }

    // Tasks of scene objects and components end with their object; all others with the span they were started in.
    static constexpr bool OwnsItsTasks = false;
    // Grows whenever the tasks that run on this object have to end: when it is destroyed or goes back to a pool.
    uint32_t Life() const { return _life; }

protected:
    void EndLife() { ++_life; }
    void MarkDestroyed()
    {
        _destroyed = true;
        EndLife();
    }

private:
    // What weak handles look at; it outlives the object while one of them is left.
    struct Watch
    {
        Object* Target;
        uint32_t Watchers;
    };

    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;

    void Retain() { ++_owners; }
    void Release()
    {
        if (--_owners == 0)
            Dispose();
    }
    void Dispose();
    Watch* Watched();
    static void Unwatch(Watch* watch);

    uint32_t _owners = 1;
    uint32_t _life = 0;
    int32_t _identity = 0;
    bool _destroyed = false;
    Watch* _watch = nullptr;
};

[[noreturn]] void ThrowMissing();

// Owns. T may be declared only, as long as nobody looks inside.
template <class T>
class Ref
{
public:
    using Type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* object) : _object(object) { Retain(); }
    Ref(const Ref& other) : _object(other._object) { Retain(); }
    Ref(Ref&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template <class U>
        requires(!std::same_as<U, T> && std::derived_from<U, T>)
    Ref(const Ref<U>& other) : _object(other._object)
    {
        Retain();
    }
    template <class U>
        requires(!std::same_as<U, T> && std::derived_from<U, T>)
    Ref(Ref<U>&& other) noexcept : _object(std::exchange(other._object, nullptr))
    {
    }
    ~Ref()
    {
        if (_object)
            _object->Release();
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(_object, other._object);
        return *this;
    }

    explicit operator bool() const { return _object && !_object->IsDestroyed(); }
    T* operator->() const
    {
        if (!*this)
            ThrowMissing();
        return static_cast<T*>(_object);
    }
    T& operator*() const { return *operator->(); }
    // The object even if it was destroyed; for the engine's own bookkeeping, and for a moment only.
    T* Raw() const { return static_cast<T*>(_object); }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Live() == b.Live(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    friend class Ref;
    template <class U>
    friend class Weak;
    template <class U, class... A>
    friend Ref<U> Make(A&&... arguments);
    template <class U, class V>
    friend Ref<U> Cast(const Ref<V>& object);

    void Retain()
    {
        if (_object)
            _object->Retain();
    }
    Object* Live() const { return *this ? _object : nullptr; }

    Object* _object = nullptr;
};

// Observes. Reads as none once the object is gone or destroyed.
template <class T>
class Weak
{
public:
    using Type = T;

    Weak() = default;
    Weak(std::nullptr_t) {}
    explicit Weak(T* object) : Weak(static_cast<Object*>(object), 0) {}
    Weak(const Weak& other) : _watch(other._watch) { Retain(); }
    Weak(Weak&& other) noexcept : _watch(std::exchange(other._watch, nullptr)) {}
    Weak(const Ref<T>& other) : Weak(other._object, 0) {}
    template <class U>
        requires(!std::same_as<U, T> && std::derived_from<U, T>)
    Weak(const Weak<U>& other) : _watch(other._watch)
    {
        Retain();
    }
    template <class U>
        requires(!std::same_as<U, T> && std::derived_from<U, T>)
    Weak(const Ref<U>& other) : Weak(other._object, 0)
    {
    }
    ~Weak() { Object::Unwatch(_watch); }
    Weak& operator=(Weak other) noexcept
    {
        std::swap(_watch, other._watch);
        return *this;
    }

    explicit operator bool() const { return Live() != nullptr; }
    // Hold the result while you work with it: nothing then takes the object from under you.
    Ref<T> Lock() const
    {
        Ref<T> result;
        result._object = Live();
        result.Retain();
        return result;
    }
    Ref<T> operator->() const
    {
        if (!*this)
            ThrowMissing();
        return Lock();
    }

    friend bool operator==(const Weak& a, const Weak& b) { return a.Live() == b.Live(); }
    template <class U>
        requires std::derived_from<U, T>
    friend bool operator==(const Weak& a, const Ref<U>& b)
    {
        return a.Live() == (b ? b.Raw() : nullptr);
    }
    friend bool operator==(const Weak& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    friend class Weak;

    Weak(Object* object, int)
    {
        if (object) {
            _watch = object->Watched();
            Retain();
        }
    }
    void Retain()
    {
        if (_watch)
            ++_watch->Watchers;
    }
    Object* Live() const
    {
        auto* target = _watch ? _watch->Target : nullptr;
        return target && !target->IsDestroyed() ? target : nullptr;
    }

    Object::Watch* _watch = nullptr;
};

// The only way to create an object that has tasks or handles.
template <class T, class... A>
Ref<T> Make(A&&... arguments)
{
    Ref<T> result;
    result._object = new T(std::forward<A>(arguments)...);
    return result;
}

// The same object as a T, or none if it is not one.
template <class T, class U>
Ref<T> Cast(const Ref<U>& object)
{
    Ref<T> result;
    result._object = dynamic_cast<T*>(object._object);
    result.Retain();
    return result;
}

template <class T, class U>
Ref<T> Cast(const Weak<U>& object)
{
    return Cast<T>(object.Lock());
}
