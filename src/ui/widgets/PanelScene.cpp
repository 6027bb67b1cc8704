/*
 * Fetches a place from the object pool and hangs it on the root canvas until it is handed back.
 */
#include "ui/widgets/PanelScene.h"

#include "core/objects/GamePoolManager.h"
#include "ui/UIRoot.h"

Task<Ref<SceneObject>> PanelScene::Show(std::vector<std::string> paths)
{
    // Carries the copy out of the callback; it stays null if none is delivered.
    auto scene = std::make_shared<Ref<SceneObject>>();
    if (!paths.empty())
        co_await GameHelper::Alloc<SceneObject>(paths[0], [scene](Ref<SceneObject> copy) { *scene = std::move(copy); });
    if (*scene)
        UIRoot::SetCanvas(*scene, -1);
    co_return *scene;
}

void PanelScene::Hide(Weak<SceneObject>& scene)
{
    if (auto shown = scene.Lock())
        GameHelper::Recycle(shown->Trans());
    scene = nullptr;
}
