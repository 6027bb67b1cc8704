#pragma once

#include "engine/physics/Collider.h"

#include <functional>

struct RayHit
{
    Ref<class Collider> Collider;
    float Distance = 0;
};

enum class ETriggers { Found, Ignored };

// What stands where, right now. Results are in the order in which the colliders were made, so that equal distances and
// lists come out the same every time.
namespace Physics {

constexpr uint32_t AllLayers = ~0u;

std::vector<Ref<Collider>> OverlapSphere(Vec3 center, float radius, ETriggers triggers = ETriggers::Found);
// Into a list of the caller, for who asks in every frame.
void OverlapSphere(Vec3 center, float radius, std::vector<Ref<Collider>>& hits);
// Turned colliders count with the upright box around them.
std::vector<Ref<Collider>> OverlapBox(Vec3 center, Vec3 halfSize, ETriggers triggers = ETriggers::Found);
// All that the ray goes through, however far, the nearest first. Triggers are passed by.
std::vector<RayHit> RayCast(Vec3 origin, Vec3 direction);

// Layers as a mask: Layers::Mask("Shelter").
std::vector<Ref<Collider2D>> OverlapCircle(Vec2 center, float radius, uint32_t layers = AllLayers);
void OverlapCircle(Vec2 center, float radius, uint32_t layers, std::vector<Ref<Collider2D>>& hits);
// Every outline on these layers that is no trigger.
void EachObstacle(uint32_t layers, const std::function<void(const Shape2D&)>& visit);

} // namespace Physics
