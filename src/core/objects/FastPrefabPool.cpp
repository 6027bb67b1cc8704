/*
 * Hands out copies of one template and takes them back through the TemplatePool on the same
 * object. OnCreated has to run first, as it finds that pool and, if no Element is set, makes one
 * from the first child.
 */
#include "core/objects/FastPrefabPool.h"

#include "core/objects/GamePoolManager.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(FastPrefabPool);

void FastPrefabPool::OnCreated()
{
    _pool = Owner()->GetOrAdd<TemplatePool>();
    if (Element || Owner()->Children().empty())
        return;
    auto pattern = Owner()->Children().front();
    // The child is captured before it is destroyed, as the template is made from it.
    Element = Template::Capture(pattern);
    pattern->SetSaved(false); // or a save would tell the next pool here that it is gone
    pattern->Destroy();
}

Ref<Transform> FastPrefabPool::Alloc(const Ref<Transform>& parent)
{
    auto copy = Element ? _pool->Spawn(Element) : nullptr;
    if (!copy)
        return nullptr;
    GameHelper::RestTransform(copy->Trans(), parent ? parent : Content.Lock());
    return copy->Trans();
}

void FastPrefabPool::Recycle(const Ref<Transform>& copy)
{
    if (!copy)
        return;
    // Only a copy that the pool accepts is reset; a foreign one is logged and left as it is.
    if (_pool->Despawn(copy->Owner()))
        GameHelper::RestTransform(copy, nullptr);
    else
        Log::Error("回收非对象池资源:" + copy->Name());
}

void FastPrefabPool::ClearPoolCache()
{
    if (_pool)
        _pool->ClearCache();
}

FIELDS_OF(FastPrefabPool, Component, Element, Content, PreloadAmount)
