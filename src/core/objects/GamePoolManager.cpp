/*
 * Keeps one pool on an object that survives scenes and hands out copies of templates by path.
 * Alloc loads the template, then either creates a fresh copy or goes through Spawn. Recycle is the
 * way back. Initialize has to come before the rest, since it makes the pool.
 */
#include "core/objects/GamePoolManager.h"

#include "engine/base/Log.h"
#include "engine/files/Resources.h"

void GamePoolManager::Initialize()
{
    auto object = SceneObject::Create("resPool");
    object->SetSurvivesScenes();
    _pool = object->Add<TemplatePool>();
    PoolObj = object;
}

void GamePoolManager::Uninitialize()
{
    // The handle is weak, so the object may already be gone.
    if (PoolObj)
        PoolObj->Destroy();
}

Task<> GamePoolManager::Alloc(std::string path, Receiver receiver, bool isUseRes)
{
    auto element = co_await Resources::LoadAsync<Template>(path);
    if (!element) {
        if (Resources::Exists(path + ".json")) {
            Log::Error("资源对象为空:" + path);
            co_return;
        }
        Log::Error("加载资源为空:" + path);
        if (receiver)
            receiver(nullptr);
        co_return;
    }
    // The template is created directly here, so the copy isn't placed under PoolObj either.
    if (isUseRes) {
        auto copy = element->Create();
        if (receiver)
            receiver(copy);
    } else if (receiver)
        receiver(Spawn(element));
}

Ref<SceneObject> GamePoolManager::Spawn(const Ref<Template>& element)
{
    auto copy = _pool->Spawn(element);
    if (copy)
        GameHelper::RestTransform(copy->Trans(), PoolObj->Trans());
    return copy;
}

void GamePoolManager::Recycle(Ref<Transform> copy, bool isClear)
{
    if (!copy)
        return;
    auto object = copy->Owner();
    // This branch doesn't ask the pool, so it works for objects from elsewhere too.
    if (isClear)
        object->Destroy();
    else if (_pool->Despawn(object))
        GameHelper::RestTransform(copy, nullptr);
    else
        Log::Info(object->Name() + ",回收非对象池目标");
}

void GamePoolManager::ClearPoolCache()
{
    if (_pool)
        _pool->ClearCache();
}

void GameHelper::Recycle(const Ref<Transform>& copy, bool isClear) { GamePoolManager::Instance()->Recycle(copy, isClear); }

void GameHelper::RestTransform(const Ref<Transform>& transform, const Ref<Transform>& parent)
{
    // Without a parent the object stays where it hangs and is only reset. The reset comes last, so
    // that it applies under the new parent.
    if (parent)
        transform->Owner()->SetParent(parent->Owner());
    transform->Reset();
}
