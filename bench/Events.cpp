/*
 * Builds 200 map elements from two templates that differ in their last trigger, then times one
 * round of OnTrigger with GameTime over all of them. The tasks that come back are forgotten and
 * not waited for, so the time is that of the telling. The elements are destroyed before the world
 * is.
 */
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
#include "engine/scene/SceneObject.h"
#include "map/units/MapNodeElement.h"

#include <benchmark/benchmark.h>

// One event told to 200 things that wait for others: the time goes on with every step of the hero. One thing in ten
// listens, and looks at the clock.

namespace {

std::vector<Ref<MapUnitElement>> Things()
{
    // Called for what it does, not for what it gives: the world exists before the first element is
    // made.
    GameWorld::Instance();
    std::string others;
    for (auto* type : {"Init", "Reached", "PlotChange", "EnterRoom"})
        others += std::string(R"({"Type": ")") + type + R"(", "Funcs": [{"$type": "DelayOption"}]},)";
    auto thing = [&](const std::string& trigger) {
        return R"({"Name": "Thing", "MapNodeElement": {"NodeData": {"MapEventData": {"Triggers": [)" + others + trigger +
               "]}}}}";
    };
    Resources::Give("Thing.json", thing(R"({"Type": "AfterRest"})"));
    Resources::Give("Clock.json", thing(R"({"Type": "GameTime", "Funcs": [{"$type": "CheckOption",
        "Checks": [{"$type": "IsHeroCheck"}], "SuccessOpts": [{"$type": "DelayOption"}]}]})"));
    std::vector<Ref<MapUnitElement>> things;
    // i % 10 is 0 for 0, 10 and so on to 190, which makes 20 clocks and 180 things.
    for (int i = 0; i < 200; ++i)
        things.push_back(Template::Load(i % 10 ? "Thing" : "Clock")->Create()->Get<MapNodeElement>());
    return things;
}

void BM_EventForTwoHundred(benchmark::State& state)
{
    const auto things = Things();
    for (auto _ : state)
        for (auto& thing : things)
            Forget(BattleHelper::OnTrigger(thing, ETriggerType::GameTime));
    for (auto& thing : things)
        thing->Owner()->Destroy();
    GameWorld::DestroyInstance();
}
BENCHMARK(BM_EventForTwoHundred)->Unit(benchmark::kMicrosecond);

} // namespace
