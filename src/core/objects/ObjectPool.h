#pragma once

#include "engine/base/Log.h"
#include "engine/base/Object.h"

#include <algorithm>
#include <vector>

// What wants to know when it leaves a pool and comes back.
class PoolObject : public Object
{
public:
    // Grows with every return, so that a holder can tell whether the object is still his.
    uint32_t PoolVersion = 0;

    virtual void OnAlloc() {}
    virtual void OnRecycle() {}
};

// A pool, for whoever doesn't know what is in it.
class IObjectPool
{
public:
    virtual void Clear() = 0;
    virtual Ref<Object> AllocObject() = 0;
    virtual void RecycleObject(const Ref<Object>& object) = 0;

protected:
    ~IObjectPool() = default;
};

// Knows all pools there are.
class ObjectPoolManager
{
public:
    static void AddPool(IObjectPool* pool) { Pools().push_back(pool); }
    static void RemovePool(IObjectPool* pool) { std::erase(Pools(), pool); }
    static void Clear()
    {
        for (auto* pool : Pools())
            pool->Clear();
    }

private:
    static std::vector<IObjectPool*>& Pools()
    {
        static std::vector<IObjectPool*> pools;
        return pools;
    }
};

// Plain objects that come and go all the time, kept for the next one who needs one.
template <class T>
class ObjectPool final : public IObjectPool
{
public:
    ObjectPool() { ObjectPoolManager::AddPool(this); }
    ~ObjectPool() { ObjectPoolManager::RemovePool(this); }
    ObjectPool(const ObjectPool&) = delete;

    static ObjectPool& Default()
    {
        static ObjectPool pool;
        return pool;
    }
    static Ref<T> DefaultAlloc() { return Default().Alloc(); }

    Ref<T> Alloc()
    {
        Ref<T> object;
        if (!_free.empty()) {
            object = std::move(_free.back());
            _free.pop_back();
        } else
            object = Make<T>();
        if constexpr (std::derived_from<T, PoolObject>)
            object->OnAlloc();
        return object;
    }
    void Recycle(const Ref<T>& object)
    {
        if (!object)
            return;
        // Two owners would share it later.
        if (std::find(_free.begin(), _free.end(), object) != _free.end()) {
            Log::Error("an object went back to its pool twice");
            return;
        }
        if constexpr (std::derived_from<T, PoolObject>) {
            object->OnRecycle();
            ++object->PoolVersion;
        }
        _free.push_back(object);
    }
    void Clear() override { _free.clear(); }

    Ref<Object> AllocObject() override { return Alloc(); }
    void RecycleObject(const Ref<Object>& object) override { Recycle(Cast<T>(object)); }

private:
    std::vector<Ref<T>> _free;
};

namespace PoolObjectExt {

// Into the pool of its class, unless it came from another.
template <class T>
void RecycleToObjectPool(const Ref<T>& object, ObjectPool<T>* pool = nullptr)
{
    (pool ? *pool : ObjectPool<T>::Default()).Recycle(object);
}

} // namespace PoolObjectExt
