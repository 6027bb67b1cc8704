#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

// A frame in which 50 roles look for what is within reach, in a room with 200 colliders.
static void BM_RolesLookAround(benchmark::State& state)
{
    std::vector<Ref<SceneObject>> objects;
    for (int i = 0; i < 200; ++i) {
        auto object = SceneObject::Create("Collider");
        object->Trans()->SetPosition({i % 20 * 0.5f, i / 20 * 0.5f});
        object->Add<BoxCollider>()->Size = {0.3f, 0.6f, 0.3f};
        objects.push_back(object);
    }
    for (auto _ : state)
        for (int i = 0; i < 50; ++i)
            benchmark::DoNotOptimize(Physics::OverlapSphere(objects[i * 4]->Trans()->Position(), 0.25f));
    Scene::Close();
}
BENCHMARK(BM_RolesLookAround);
