/*
 * Puts colliders into a scene and asks Physics which of them a sphere, box, circle or ray meets.
 * Each test makes its bodies with Put, which creates an object, places it and adds the collider.
 * The results are compared by name and in order, so the order in which bodies are made matters.
 * The scene is shared by the program, and the fixture closes it after each test.
 */
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct PhysicsTest : testing::Test
{
    ~PhysicsTest() override { Scene::Close(); }

    template <class T>
    Ref<T> Put(const char* name, Vec3 position)
    {
        auto object = SceneObject::Create(name);
        object->Trans()->SetPosition(position);
        return object->Add<T>();
    }
};

template <class T>
std::vector<std::string> Names(const std::vector<Ref<T>>& hits)
{
    std::vector<std::string> names;
    for (auto& hit : hits)
        names.push_back(hit->Name());
    return names;
}

} // namespace

TEST_F(PhysicsTest, FindsBodiesInTheOrderInWhichTheyWereMade)
{
    auto box = Put<BoxCollider>("box", {1, 0});
    auto ball = Put<SphereCollider>("ball", {-1, 0});
    auto area = Put<BoxCollider>("area", {0, 1});
    area->IsTrigger = true;
    // The box begins at 0.5, as it is one unit wide with its centre at 1. A radius of 0.6 reaches
    // it and 0.4 does not.
    EXPECT_THAT(Names(Physics::OverlapSphere({}, 0.6f)), ElementsAre("box", "ball", "area"));
    EXPECT_THAT(Names(Physics::OverlapSphere({}, 0.6f, ETriggers::Ignored)), ElementsAre("box", "ball"));
    EXPECT_THAT(Names(Physics::OverlapSphere({}, 0.4f)), IsEmpty());
    EXPECT_THAT(Names(Physics::OverlapSphere({0, 0, 2}, 0.6f)), IsEmpty());
    // The second argument is half the size: from 0.4 to 1.6 both ways, which meets box and area at
    // their edges at 0.5. Taken as the full size it would run from 0.7 to 1.3 and meet neither.
    EXPECT_THAT(Names(Physics::OverlapBox({1, 1}, {0.6f, 0.6f, 0.1f})), ElementsAre("box", "area"));

    // A body is left out when its collider is switched off, its object is inactive or its object
    // is destroyed. One that comes back has its old place in the order.
    box->SetEnabled(false);
    EXPECT_THAT(Names(Physics::OverlapSphere({}, 0.6f)), ElementsAre("ball", "area"));
    box->SetEnabled(true);
    ball->Owner()->SetActive(false);
    EXPECT_THAT(Names(Physics::OverlapSphere({}, 0.6f)), ElementsAre("box", "area"));
    area->Owner()->Destroy();
    EXPECT_THAT(Names(Physics::OverlapSphere({}, 0.6f)), ElementsAre("box"));

    // Turned to the left, with its centre to one side, and twice as large.
    box->Center = {0.5f, 0};
    // The centre is 0.5 to the side, doubled to 1 and turned round to -1, which puts it at x = 0.
    // Twice as large, the box reaches from -1 to 1. Without the turn it would reach from 1 to 3,
    // and the last two answers would be the other way round.
    box->Trans()->SetLocalAngles({0, 180, 0});
    box->Trans()->SetLocalScale({2, 2, 2});
    EXPECT_THAT(Names(Physics::OverlapSphere({-0.9f, 0}, 0.01f)), ElementsAre("box"));
    EXPECT_THAT(Names(Physics::OverlapSphere({1.1f, 0}, 0.01f)), IsEmpty());
}

TEST_F(PhysicsTest, RaysGoThroughEverythingButTriggers)
{
    Put<BoxCollider>("far", {0, 0, 5});
    Put<SphereCollider>("near", {0.2f, 0, 2});
    Put<BoxCollider>("beside", {2, 0, 3});
    Put<BoxCollider>("behind", {0, 0, -15});
    Put<SphereCollider>("trigger", {0, 0, 1})->IsTrigger = true;
    // The direction need not have length 1: the distance is still in units, from -10 to the front
    // of "far" at 4.5. Hits come nearest first, although "far" was made before "near". "behind"
    // lies before the start of the ray.
    auto hits = Physics::RayCast({0, 0, -10}, {0, 0, 3});
    ASSERT_EQ(hits.size(), 2);
    EXPECT_EQ(hits[0].Collider->Name(), "near");
    EXPECT_EQ(hits[1].Collider->Name(), "far");
    EXPECT_FLOAT_EQ(hits[1].Distance, 14.5f);
}

TEST_F(PhysicsTest, FindsOutlinesOfOneLayer)
{
    auto shelter = Put<PolygonCollider2D>("shelter", {1, 0});
    // The points are relative to the object at x = 1, so the tip of the notch is at (2, 0.5).
    shelter->Points = {{0, 0}, {2, 0}, {2, 2}, {1, 0.5f}, {0, 2}}; // a roof with a notch from above
    shelter->Owner()->SetLayer(Layers::Number("Shelter"));
    auto enemy = Put<CircleCollider2D>("enemy", {2, 1.4f});
    enemy->Radius = 0.2f;
    enemy->Owner()->SetLayer(Layers::Number("BattleTrigger"));
    uint32_t shelters = Layers::Mask("Shelter");
    EXPECT_THAT(Names(Physics::OverlapCircle({1.2f, 1}, 0.1f, shelters)), ElementsAre("shelter"));
    // This circle hangs in the notch, a little under 0.5 from either slope. With radius 0.1 it
    // touches nothing, with 0.5 it just reaches the roof. A shape without its notch would be found
    // both times.
    EXPECT_THAT(Names(Physics::OverlapCircle({2, 1.4f}, 0.1f, shelters)), IsEmpty());
    EXPECT_THAT(Names(Physics::OverlapCircle({2, 1.4f}, 0.5f, shelters)), ElementsAre("shelter"));
    EXPECT_THAT(Names(Physics::OverlapCircle({2, 1.4f}, 0.5f)), ElementsAre("shelter", "enemy"));
    // The centres are 0.6 apart and the radii add up to 0.5.
    EXPECT_THAT(Names(Physics::OverlapCircle({2, 2}, 0.3f, Layers::Mask("BattleTrigger"))), IsEmpty());
}
