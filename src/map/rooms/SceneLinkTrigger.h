#pragma once

#include "map/units/MapUnitElement.h"

class MapNpcLink;

// Lets a collider stand for a unit that lies above it, or for any other.
class SceneLinkTrigger final : public Component
{
public:
    Weak<MapUnitElement> LinkElement;
    Weak<MapNpcLink> NpcLink;

    // Whoever touches it, touches this one. None if there is nobody.
    Ref<MapUnitElement> Unit() const;
    // The same for any object with a collider: its own unit, or else its parent's.
    static Ref<MapUnitElement> UnitOf(const Ref<SceneObject>& object);

    void Describe(Fields& f) override;
};
