/*
 * Keeps the running colliders in two lists, one for bodies in space and one for outlines in the
 * plane, and answers queries by walking through them. OnEnabled and OnDisabled put colliders in
 * and take them out, and the lists stay sorted by Order, so results need no sorting of their own
 * except by distance in RayCast. Each query reads the poses as they are at the time of the call.
 */
#include "engine/physics/Physics.h"

#include "engine/scene/SceneObject.h"

namespace {

// Those that run, in the order in which they were made, not in which they were switched on.
template <class T>
std::vector<T*>& Running()
{
    // The list holds plain pointers and does not keep a collider alive, so a collider has to leave
    // before it is deleted.
    static std::vector<T*> running;
    return running;
}

template <class T>
auto PlaceOf(T* collider)
{
    auto& running = Running<T>();
    // Gives the place of the collider itself, or where it belongs if it is absent: with 1, 2 and 4
    // running, number 3 goes before 4.
    return std::lower_bound(running.begin(), running.end(), collider, [](T* a, T* b) { return a->Order() < b->Order(); });
}

template <class T>
void Join(T* collider)
{
    Running<T>().insert(PlaceOf(collider), collider);
}

template <class T>
void Leave(T* collider)
{
    auto place = PlaceOf(collider);
    // For a collider that is not in the list the search ends at another one or at the end, and
    // nothing is erased.
    if (place != Running<T>().end() && *place == collider)
        Running<T>().erase(place);
}

template <class F>
std::vector<Ref<Collider>> Overlap(ETriggers triggers, F meets, std::vector<Ref<Collider>> hits = {})
{
    // The trigger test comes first and spares the geometry for colliders that are ignored anyway.
    for (auto* collider : Running<Collider>())
        if (!(collider->IsTrigger && triggers == ETriggers::Ignored) && meets(*collider))
            hits.push_back(Ref<Collider>(collider));
    return hits;
}

} // namespace

void Collider::OnEnabled() { Join<Collider>(this); }

void Collider::OnDisabled() { Leave<Collider>(this); }

void Collider2D::OnEnabled() { Join<Collider2D>(this); }

void Collider2D::OnDisabled() { Leave<Collider2D>(this); }

static auto IsWithin(Vec3 center, float radius)
{
    // Captures copies, because the test is used after this function has returned. A body that just
    // touches the sphere counts.
    return [=](const Collider& collider) { return collider.Distance(center) <= radius; };
}

std::vector<Ref<Collider>> Physics::OverlapSphere(Vec3 center, float radius, ETriggers triggers)
{
    return Overlap(triggers, IsWithin(center, radius));
}

void Physics::OverlapSphere(Vec3 center, float radius, std::vector<Ref<Collider>>& hits)
{
    hits.clear();
    // Moving the cleared list in and taking it back lets its storage serve again from call to
    // call.
    hits = Overlap(ETriggers::Found, IsWithin(center, radius), std::move(hits));
}

std::vector<Ref<Collider>> Physics::OverlapBox(Vec3 center, Vec3 halfSize, ETriggers triggers)
{
    return Overlap(triggers, [&](const Collider& collider) {
        // Two upright boxes meet when, on each axis, their centres are no farther apart than their
        // half sizes together: halves of 2 and 1 still touch at a gap of 3.
        Vec3 gap = collider.WorldCenter() - center, reach = collider.HalfBounds() + halfSize;
        return std::abs(gap.X) <= reach.X && std::abs(gap.Y) <= reach.Y && std::abs(gap.Z) <= reach.Z;
    });
}

std::vector<RayHit> Physics::RayCast(Vec3 origin, Vec3 direction)
{
    std::vector<RayHit> hits;
    // Hit expects a length of 1, and with it the distances come out in world units.
    direction = direction.Normalized();
    for (auto* collider : Running<Collider>()) {
        auto distance = collider->IsTrigger ? std::nullopt : collider->Hit(origin, direction);
        if (!distance)
            continue;
        // Inserts behind hits of equal distance, which keeps those in the order of creation: a new
        // 2 goes between 2 and 5.
        auto place = std::upper_bound(hits.begin(), hits.end(), *distance,
                                      [](float value, const RayHit& hit) { return value < hit.Distance; });
        hits.insert(place, {Ref<Collider>(collider), *distance});
    }
    return hits;
}

std::vector<Ref<Collider2D>> Physics::OverlapCircle(Vec2 center, float radius, uint32_t layers)
{
    std::vector<Ref<Collider2D>> hits;
    OverlapCircle(center, radius, layers, hits);
    return hits;
}

void Physics::OverlapCircle(Vec2 center, float radius, uint32_t layers, std::vector<Ref<Collider2D>>& hits)
{
    hits.clear();
    // Kept between calls so that its points need no new memory; ToWorld overwrites whatever the
    // last collider left.
    static Shape2D shape;
    for (auto* collider : Running<Collider2D>()) {
        // Shifts the mask first and then tests the lowest bit: layer 7 passes if bit 7 is set.
        if (!(layers >> collider->Owner()->Layer() & 1))
            continue;
        collider->ToWorld(shape);
        if (shape.Distance(center) <= radius)
            hits.push_back(Ref<Collider2D>(collider));
    }
}

void Physics::EachObstacle(uint32_t layers, const std::function<void(const Shape2D&)>& visit)
{
    // The visitor gets the same shape each time with new contents, so it has to copy what it wants
    // to keep. It must not switch outlines on or off, for that changes the list being walked.
    Shape2D shape;
    for (auto* collider : Running<Collider2D>()) {
        if (collider->IsTrigger || !(layers >> collider->Owner()->Layer() & 1))
            continue;
        collider->ToWorld(shape);
        visit(shape);
    }
}
