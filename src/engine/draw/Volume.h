#pragma once

#include "engine/draw/ScreenEffects.h"
#include "engine/scene/Component.h"

// Passes over the picture of every camera that looks at this object's layer, while the object is active.
class Volume : public Component
{
public:
    std::vector<Ref<ScreenEffect>> Effects;

    // The first effect of this kind; none if the volume has no such effect.
    template <class T>
    Ref<T> Get() const
    {
        for (auto& effect : Effects)
            if (auto found = Cast<T>(effect))
                return found;
        return nullptr;
    }

    // All that run, in the order in which they were switched on.
    static const std::vector<Volume*>& Running();

    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;
};
