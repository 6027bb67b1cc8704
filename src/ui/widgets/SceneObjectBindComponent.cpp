/*
 * Looks up scene objects by name through weak links; a link whose object is gone gives null in
 * Find and is passed over in SetAllActive.
 */
#include "ui/widgets/SceneObjectBindComponent.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(SceneObjectBindComponent);

Ref<SceneObject> SceneObjectBindComponent::Find(const std::string& name) const
{
    auto* found = Binds.Find(name);
    return found ? found->Lock() : nullptr;
}

void SceneObjectBindComponent::SetAllActive(bool active) const
{
    for (size_t i = 0; i < Binds.Count(); ++i)
        if (auto object = Binds.EntryAt(i).second.Lock())
            object->SetActive(active);
}

FIELDS_OF(SceneObjectBindComponent, Component, Binds)
