#pragma once

#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"

// The things in a painted place that its panel has to find.
class SceneObjectBindComponent final : public Component
{
public:
    OrderedMap<std::string, Weak<SceneObject>> Binds;

    // None for an unknown name.
    Ref<SceneObject> Find(const std::string& name) const;
    void SetAllActive(bool active) const;
    void Describe(Fields& f) override;
};
