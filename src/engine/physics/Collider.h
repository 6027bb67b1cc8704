#pragma once

#include "engine/base/Vectors.h"
#include "engine/physics/Shape2D.h"
#include "engine/scene/Component.h"

#include <optional>

// Colliders tell what is within reach, under the finger or in the way; nothing moves by itself here. The queries of
// Physics find them while their component runs.
class BaseCollider : public Component
{
public:
    BaseCollider();

    // Notices others but does not stand in the way: pointers and walls pass it by.
    bool IsTrigger = false;

    // Colliders made earlier come first in every result.
    uint32_t Order() const { return _order; }

    void Describe(Fields& f) override;

private:
    uint32_t _order;
};

// A body in space.
class Collider : public BaseCollider
{
public:
    Vec3 Center; // in the space of its object

    Vec3 WorldCenter() const;
    // From the body to a point of the world; 0 inside.
    virtual float Distance(Vec3 point) const = 0;
    // Half the size of the upright box around it.
    virtual Vec3 HalfBounds() const = 0;
    // How far along the ray the body begins, if the ray meets it. The direction has length 1.
    virtual std::optional<float> Hit(Vec3 origin, Vec3 direction) const = 0;

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;
};

class BoxCollider final : public Collider
{
public:
    Vec3 Size{1, 1, 1};

    float Distance(Vec3 point) const override;
    Vec3 HalfBounds() const override;
    std::optional<float> Hit(Vec3 origin, Vec3 direction) const override;
    void Describe(Fields& f) override;
};

class SphereCollider final : public Collider
{
public:
    float Radius = 0.5f;

    float Distance(Vec3 point) const override;
    Vec3 HalfBounds() const override;
    std::optional<float> Hit(Vec3 origin, Vec3 direction) const override;
    void Describe(Fields& f) override;

private:
    float WorldRadius() const;
};

// An outline in the plane of the map: scenery, shelters, the reach of enemies.
class Collider2D : public BaseCollider
{
public:
    Vec2 Center;

    // As it lies in the world; into a shape of the caller, so that a frame full of queries allocates nothing.
    virtual void ToWorld(Shape2D& shape) const = 0;

    void Describe(Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    Vec2 Point(Vec2 local) const;
};

class CircleCollider2D final : public Collider2D
{
public:
    float Radius = 0.5f;

    void ToWorld(Shape2D& shape) const override;
    void Describe(Fields& f) override;
};

class BoxCollider2D final : public Collider2D
{
public:
    Vec2 Size{1, 1};

    void ToWorld(Shape2D& shape) const override;
    void Describe(Fields& f) override;
};

class PolygonCollider2D final : public Collider2D
{
public:
    std::vector<Vec2> Points;

    void ToWorld(Shape2D& shape) const override;
    void Describe(Fields& f) override;
};
