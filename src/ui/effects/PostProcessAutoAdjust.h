#pragma once

#include "engine/base/Vectors.h"
#include "engine/scene/SceneObject.h"

class Light2D;
class Volume;

// On a volume: takes its passes, and what else makes the mood of a place, away from players who want to see it plainly.
class PostProcessAutoAdjust final : public Component
{
public:
    std::vector<Weak<SceneObject>> Lists; // there only with the mood
    // One of the two burns. Without a plain one the other becomes white.
    Weak<Light2D> OpenLight, DefaultLight;

    void FreshLightSet(bool isActive);

    void OnCreated() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    uint32_t _listener = 0;
    bool _isPlain = false;
    // How the light was before.
    float _lightVaule = 1;
    Color _startColor;
};
