/*
 * Gives new singleton instances their place in the scene and logs templates that yielded none.
 */
#include "core/objects/PrefabSingleton.h"

#include "engine/base/Log.h"
#include "ui/UIRoot.h"

void detail::PlaceInstance(const Ref<SceneObject>& object, const std::string& key, Ref<Transform> parent)
{
    // An explicit parent wins. HasInstance comes first, so that placing a panel does not start the
    // creation of the panel root.
    if (!parent && key.find("Panel") != key.npos && UIRoot::HasInstance())
        parent = UIRoot::Instance()->Trans_Views.Lock();
    object->SetParent(parent ? ParentOrRoot(parent->Owner()) : nullptr);
    object->SetSurvivesScenes();
    UIRoot::SetCanvas(object, -1);
}

void detail::ReportNoTemplate(const std::string& key) { Log::Error("不存在资源：" + key); }
