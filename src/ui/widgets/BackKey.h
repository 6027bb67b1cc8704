#pragma once

#include "engine/scene/Component.h"

class RectTransform;

// Escape, or the back key of a phone, presses the button beside it while the player could do the same with a finger. Of
// several, the one that appeared last is pressed: so the key closes what was opened last.
class BackKey final : public Component
{
public:
    // Whether this rectangle lies over one of these buttons, where a finger would press it.
    static bool IsCoveredBy(const RectTransform& other);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    bool CanBeReached() const;

    uint64_t _appeared = 0; // in which frame
};
