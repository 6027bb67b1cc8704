#pragma once

#include "engine/scene/SceneObject.h"

// A number that animators can move.
struct AnimatedProperty
{
    std::string_view Name;
    // The component that has it; none where the object has no such thing.
    Ref<Component> (*Find)(const SceneObject& object);
    void (*Set)(Component& component, float value);
};

// The first of this name that the object has; null where there is none.
const AnimatedProperty* FindProperty(std::string_view name, const SceneObject& object);
