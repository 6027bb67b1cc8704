#pragma once

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

// Something to choose that comes by itself, perhaps under a finger that is tapping and has something else in mind. Below
// this a tap counts after a pause, from elsewhere, or when the finger won't stop.
class Surprise final : public Component
{
public:
    float Pause = 0.5f; // seconds since the last tap, after which one counts

    void Describe(Fields& f) override;
    void OnEnabled() override;
    // It goes on coming, and moves: from now on it stays as it is.
    void Settle();
    // Of a press that begins there now.
    bool IsMeant(Vec2 at);

private:
    double _came = 0, _settled = 0;
    Vec2 _from, _other; // where the last presses were before
    bool _isCalm = false, _isOver = false;
};
