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

// Plain objects that come and go all the time, kept for the next one who needs one.
template <class T>
class ObjectPool
{
public:
    static ObjectPool& Default()
    {
        static ObjectPool pool;
        return pool;
    }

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
    void Clear() { _free.clear(); }

private:
    std::vector<Ref<T>> _free;
};
