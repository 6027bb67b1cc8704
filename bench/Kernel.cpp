/*
 * Measures tasks, templates, saves and frames, the first three with a yardstick beside them: a
 * plain allocation, a bare JSON parse, or writing and reading by hand. Village() gives the text
 * for the templates and, through MakeWorld, for the saved trees; MakeDepot gives the objects for
 * the other saves. A benchmark that fills the scene closes it at its end, so the next one starts
 * with an empty one.
 */
#include "engine/Frame.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
#include "engine/scene/SavedTree.h"
#include "engine/scene/Scene.h"
#include "engine/task/Task.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

#include <memory>

#include <malloc.h>

// What the whole game stands on, each against the plainest thing that could do the same.

namespace {

// Freed memory stays with the program: else each round pays the system for getting it anew, and little else is measured.
[[maybe_unused]] const int kept = mallopt(M_TRIM_THRESHOLD, 1 << 30) & mallopt(M_MMAP_THRESHOLD, 1 << 30);

// ---- Tasks

Task<int> Answer(int value) { co_return value; }

Task<> Await(int count)
{
    for (int i = 0; i < count; ++i)
        benchmark::DoNotOptimize(co_await Answer(i));
}

void StartAndFinishATask(benchmark::State& state)
{
    constexpr int count = 1000;
    for (auto _ : state)
        Forget(Await(count));
    // Items are the inner tasks, 1000 to a round, so the one outer Await is spread over them.
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(StartAndFinishATask);

// The yardstick for the tasks: one heap block of 200 bytes a turn, which make_unique also fills
// with zeros, freed at once.
void AllocateAsMuch(benchmark::State& state)
{
    constexpr int count = 1000;
    for (auto _ : state)
        for (int i = 0; i < count; ++i)
            benchmark::DoNotOptimize(std::make_unique<char[]>(200));
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(AllocateAsMuch);

// ---- Templates

struct Wish
{
    std::string Text;
    int Price = 0;
    void Describe(Fields& f)
    {
        f("Text", Text);
        f("Price", Price);
    }
};

class Villager : public Component
{
public:
    std::string Key, Greeting;
    int Age = 0;
    float Mood = 0;
    bool IsAwake = true;
    Vec3 Home;
    std::vector<Wish> Wishes;
    Ref<Transform> Hand;
    // Weak, because Villager0 has itself for a friend in Village(), and an owning reference would
    // be a ring that never ends.
    Weak<Villager> Friend;

    void Describe(Fields& f) override
    {
        Component::Describe(f);
        f("Key", Key);
        f("Greeting", Greeting);
        f("Age", Age);
        f("Mood", Mood);
        f("IsAwake", IsAwake);
        f("Home", Home);
        f("Wishes", Wishes);
        f("Friend", Friend);
        // The text of Village() gives no value for Hand among the fields; each villager has a
        // child of that name instead.
        f.Bind("Hand", Hand);
    }
};
REGISTER_CLASS(Villager);

// A village of 50 people, each with a hand to hold something.
const std::string& Village()
{
    // Made once, at the first call. A comma goes before every person but the first, as JSON allows
    // none after the last.
    static const auto text = [] {
        std::string people;
        for (int i = 0; i < 50; ++i)
            people += std::string(i ? "," : "") + R"({"Name": "Villager)" + ToText(i) +
                      R"(", "Transform": {"Position": [1.5, 2, 0]}, "Villager": {"Key": "villager", "Greeting":
                      "Good evening, stranger.", "Age": 61, "Mood": 0.25, "IsAwake": false, "Home": [1, 2.5, 3],
                      "Wishes": [{"Text": "a lamp", "Price": 5}, {"Text": "no more fog", "Price": 100}],
                      "Friend": "../Villager0"}, "Children": [{"Name": "Hand"}]})";
        return R"({"Name": "Village", "Children": [)" + people + "]}";
    }();
    return text;
}

void MakeATreeOfATemplate(benchmark::State& state)
{
    Resources::Give("Village.json", Village());
    auto village = Template::Load("Village");
    for (auto _ : state) {
        village->Create()->Destroy();
        Frame::Step(0); // lets go of what was destroyed
    }
    Scene::Close();
}
BENCHMARK(MakeATreeOfATemplate);

// The yardstick for the tree: nlohmann parses the same text and builds no objects of the game from
// it.
void ParseItsText(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::json::parse(Village()));
}
BENCHMARK(ParseItsText);

// ---- Saves

class Parcel : public Object
{
public:
    // The defaults make a full parcel, so MakeDepot has nothing to fill in and all 5000 are alike.
    int Id = 7, Count = 2;
    std::string Owner = "villager_17", Address = "the house behind the old mill, second door";
    float Weight = 1.25f;
    bool IsOpen = false;
    Vec3 Place{1, 2, 3};

    void Describe(Fields& f) override
    {
        f("Id", Id);
        f("Count", Count);
        f("Owner", Owner);
        f("Address", Address);
        f("Weight", Weight);
        f("IsOpen", IsOpen);
        f("Place", Place);
    }
};

class Depot : public Object
{
public:
    std::vector<Ref<Parcel>> Parcels;
    void Describe(Fields& f) override { f("Parcels", Parcels); }
};
REGISTER_CLASS(Parcel);
REGISTER_CLASS(Depot);

constexpr int ParcelCount = 5000;

Ref<Depot> MakeDepot()
{
    auto depot = Make<Depot>();
    for (int i = 0; i < ParcelCount; ++i)
        depot->Parcels.push_back(Make<Parcel>());
    return depot;
}

// Writes the fields that the two Describe methods name. The depot is number 1 and ++number comes
// before the use, so the parcels run from 2 to 5001. A field added to Parcel has to be added here
// and in ReadThemByHand as well, or the comparison is no longer even.
std::string WriteByHand(const Depot& depot)
{
    auto parcels = nlohmann::ordered_json::array();
    int number = 1;
    for (auto& parcel : depot.Parcels)
        parcels.push_back({{"$n", ++number},
                           {"Id", parcel->Id},
                           {"Count", parcel->Count},
                           {"Owner", parcel->Owner},
                           {"Address", parcel->Address},
                           {"Weight", parcel->Weight},
                           {"IsOpen", parcel->IsOpen},
                           {"Place", {parcel->Place.X, parcel->Place.Y, parcel->Place.Z}}});
    return nlohmann::ordered_json{{"$n", 1}, {"$type", "Depot"}, {"Parcels", std::move(parcels)}}.dump();
}

// What the main thread does for a save.
void TakeASnapshotOf5000Objects(benchmark::State& state)
{
    auto depot = MakeDepot();
    for (auto _ : state)
        benchmark::DoNotOptimize(FieldWriter(Saved).WriteWhole(depot));
}
BENCHMARK(TakeASnapshotOf5000Objects)->Unit(benchmark::kMillisecond);

// Takes the snapshot and also prints it; the difference from the benchmark above is the price of
// the text.
void Save5000Objects(benchmark::State& state)
{
    auto depot = MakeDepot();
    for (auto _ : state)
        benchmark::DoNotOptimize(FieldWriter(Saved).WriteWhole(depot).Print());
}
BENCHMARK(Save5000Objects)->Unit(benchmark::kMillisecond);

void WriteThemByHand(benchmark::State& state)
{
    auto depot = MakeDepot();
    for (auto _ : state)
        benchmark::DoNotOptimize(WriteByHand(*depot));
}
BENCHMARK(WriteThemByHand)->Unit(benchmark::kMillisecond);

void Load5000Objects(benchmark::State& state)
{
    auto text = FieldWriter(Saved).WriteWhole(MakeDepot()).Print();
    for (auto _ : state) {
        // The reader is made anew in each round, and the round's depot is let go at its end, so
        // both are in the time.
        FieldReader reader(Saved, "");
        auto depot = reader.ReadWhole(Value::Parse(text));
        reader.Connect();
        benchmark::DoNotOptimize(depot);
    }
}
BENCHMARK(Load5000Objects)->Unit(benchmark::kMillisecond);

void ReadThemByHand(benchmark::State& state)
{
    auto text = WriteByHand(*MakeDepot());
    for (auto _ : state) {
        auto json = nlohmann::json::parse(text);
        // A heap block for each parcel, as the parcels behind the Refs of a Depot are objects of
        // their own too.
        std::vector<std::unique_ptr<Parcel>> parcels;
        for (auto& each : json["Parcels"]) {
            auto& parcel = *parcels.emplace_back(std::make_unique<Parcel>());
            // The keys have to be those of WriteByHand: [] on a missing one puts a null there, and
            // get_to then throws.
            each["Id"].get_to(parcel.Id);
            each["Count"].get_to(parcel.Count);
            each["Owner"].get_to(parcel.Owner);
            each["Address"].get_to(parcel.Address);
            each["Weight"].get_to(parcel.Weight);
            each["IsOpen"].get_to(parcel.IsOpen);
            parcel.Place = {each["Place"][0], each["Place"][1], each["Place"][2]};
        }
        benchmark::DoNotOptimize(parcels);
    }
}
BENCHMARK(ReadThemByHand)->Unit(benchmark::kMillisecond);

// A world of 30 rooms with some 3,000 objects.
Ref<SceneObject> MakeWorld()
{
    Resources::Give("Village.json", Village());
    Resources::Give("World.json", R"({"Name": "World"})");
    auto world = Template::Load("World")->Create();
    // Each village is itself, 50 people and 50 hands, 101 objects, so 30 of them make 3030 under
    // the world.
    for (int i = 0; i < 30; ++i)
        Template::Load("Village")->Create(world)->SetSaved(true);
    return world;
}

void TakeASnapshotOfAWorld(benchmark::State& state)
{
    auto world = MakeWorld();
    for (auto _ : state)
        benchmark::DoNotOptimize(SavedTree::Write(world));
    Scene::Close();
}
BENCHMARK(TakeASnapshotOfAWorld)->Unit(benchmark::kMillisecond);

void LoadAWorld(benchmark::State& state)
{
    // The text is all that is needed from here on: the world it came from is closed before the
    // timing.
    auto text = SavedTree::Write(MakeWorld()).Print();
    Scene::Close();
    for (auto _ : state) {
        SavedTree(Value::Parse(text)).Enter()->Destroy();
        Frame::Step(0);
    }
    Scene::Close();
}
BENCHMARK(LoadAWorld)->Unit(benchmark::kMillisecond);

void ParseTheWorldsText(benchmark::State& state)
{
    auto text = SavedTree::Write(MakeWorld()).Print();
    Scene::Close();
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::json::parse(text));
}
BENCHMARK(ParseTheWorldsText)->Unit(benchmark::kMillisecond);

// ---- Frames

void StepAFrame(benchmark::State& state)
{
    Resources::Give("Person.json", R"({"Name": "Person", "Villager": {}, "Children": [{"Name": "Hand"}]})");
    // Two at a time, since a Person and its Hand are two objects: 10,000 make 5,000 persons, and 0
    // leaves the scene empty to show what a bare frame costs.
    for (int i = 0; i < state.range(0); i += 2)
        Template::Load("Person")->Create();
    for (auto _ : state)
        Frame::Step(1.f / 60);
    Scene::Close();
}
BENCHMARK(StepAFrame)->ArgName("idle objects")->Arg(0)->Arg(10'000);

} // namespace
