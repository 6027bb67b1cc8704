#include "core/objects/Singleton.h"
#include "engine/files/Resources.h"
#include "engine/scene/Scene.h"
#include "tools/battles/Arena.h"

#include <benchmark/benchmark.h>

// The investigator and a friend against two who came late, to the end, with nobody looking.
static void PlayABattle(benchmark::State& state)
{
    Resources::Close(); // whoever came before may have shown the real panels
    Arena::Open();
    Arena::BeginWorld(1);
    int32_t seed = 0;
    for (auto _ : state) {
        Arena::Restore(1);
        Arena::Fight({.Enemies = {2, 2}, .Friends = {4}, .Seed = seed++ % 100});
    }
    state.SetItemsProcessed(state.iterations());
    Singletons::DestroyAll();
    Scene::Close();
    Resources::Close();
}
BENCHMARK(PlayABattle)->Unit(benchmark::kMillisecond);
