/*
 * Times one frame step over a street and a screen of widgets that are built from nothing for each
 * benchmark. Step is the common course: it builds, lets the scene settle, times the caller's
 * change together with the frame, counts the draw calls and quads of one more frame, and closes
 * input, tweens and scene. The three benchmarks differ in the change alone, so the one that
 * changes nothing is the measure for the other two.
 */
#include "engine/Frame.h"

#include "engine/data/Classes.h"
#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "engine/ways/PathFollower.h"
#include "ui/widgets/PlaySpriteAnimation.h"

#include <benchmark/benchmark.h>

// What a frame costs the processor on a full street with a full screen of widgets before it: the counting device draws
// nothing. A phone has an eighth of this machine's speed and 16 ms for a frame, so 2 ms here are the most.

namespace {

// Moving is a part of Scenery and not added to it, and Texts counts the two in each row: 200 less
// 2 * 80 leaves 40 loose labels. Texts below 2 * Rows would give no labels at all.
constexpr int Walkers = 300, Scenery = 2000, Texts = 200, Moving = 100, Rows = 80;

const std::vector<Ref<Sprite>>& Pictures()
{
    static std::vector<Ref<Sprite>> pictures;
    // Fills the list at the first call and finds it full at later ones, so the 40 pictures outlive
    // Scene::Close and are shared by the benchmarks here.
    while (pictures.size() < 40)
        pictures.push_back(Sprite::From({32, 32, std::vector<uint8_t>(32 * 32 * 4, 200)}));
    return pictures;
}

// Goes up and down the street.
class Passer : public Component
{
public:
    Weak<PathFollower> Feet;

    void OnFrame() override
    {
        // A new passer has no path and so chooses at its first frame: from x = -300 it heads for
        // 280, and once there for -280. An x of 0 counts as the right side.
        if (!Feet->HasPath() || Feet->ReachedEnd()) {
            float side = Trans()->Position().X < 0 ? 1.0f : -1.0f;
            Feet->SetDestination({side * 280, Trans()->Position().Y});
        }
    }
};

void BuildStreet()
{
    auto eye = SceneObject::Create("Camera")->Add<Camera>();
    eye->OrthographicSize = 180;
    auto street = SceneObject::Create("Street");
    auto graph = Make<GridGraph>();
    graph->Lay({}, 80, 45, 8, true);
    graph->Connect();
    auto floors = street->Add<GridGraphs>();
    floors->Graphs.push_back(graph);
    floors->MakeCurrent();
    for (int i = 0; i < Scenery; ++i) {
        auto object = SceneObject::Create("House", street);
        auto renderer = object->Add<SpriteRenderer>();
        renderer->Sprite = Pictures()[i % Pictures().size()];
        renderer->SortingOrder = i % 5;
        // i = 1234 stands at x = 34 - 300 = -266 and, as i / 10 drops the rest, at y = 123 - 120 =
        // 3.
        object->Trans()->SetPosition({static_cast<float>(i % 600 - 300), static_cast<float>(i / 10 - 120)});
        if (i < Moving)
            Tweens::Change(object->Trans(), &Transform::LocalPosition, &Transform::SetLocalPosition, {5, 5, 0}, 2)
                ->Repeat(-1, true);
    }
    for (int i = 0; i < Walkers; ++i) {
        auto object = SceneObject::Create("Passer", street);
        object->Trans()->SetPosition({static_cast<float>(i * 2 - 300), static_cast<float>(i % 40 * 8 - 160)});
        auto feet = object->Add<PathFollower>();
        feet->MaxSpeed = 30;
        // Feet has to be set before the first frame, since OnFrame uses it without a check.
        object->Add<Passer>()->Feet = feet;
        auto body = SceneObject::Create("Body", object);
        body->Add<SpriteRenderer>();
        auto animation = body->Add<PlaySpriteAnimation>();
        animation->AnimationList.push_back({.Key = "walk", .Sprites = Pictures(), .SpriteDatas = {}});
        animation->Play("walk", true, 1);
    }
}

// A list of rows: five widgets each, and half of the texts.
void BuildScreen()
{
    std::string rows, labels;
    for (int i = 0; i < Rows; ++i)
        rows += std::string(i ? "," : "") + R"({"Name": "Row", "Rect": {"Size": [300, 24]}, "Image": {}, "Button": {},
            "HorizontalLayoutGroup": {"Spacing": 4}, "Children": [
                {"Name": "Icon", "Rect": {"Size": [20, 20]}, "Image": {}},
                {"Name": "Name", "Rect": {"Size": [120, 20]}, "Text": {"Content": "The lamp at the gatehouse"}},
                {"Name": "Count", "Rect": {"Size": [40, 20]}, "Text": {"Content": "守夜人的灯"}},
                {"Name": "Use", "Rect": {"Size": [60, 20]}, "Image": {}, "Button": {}}]})";
    // Each label brings its own comma before it, since it follows the Rows widget among the
    // children of the Screen.
    for (int i = 0; i < Texts - 2 * Rows; ++i)
        labels += R"(, {"Name": "Label", "Rect": {"At": [200, )" + ToText(i * 8 - 160) +
                  R"(], "Size": [150, 8]}, "Text": {"Size": 7, "Content": "Nobody <b>waits</b> here"}})";
    auto tree = R"({"Name": "Screen", "Canvas": {"Camera": "Eye"}, "Rect": {}, "Children": [
        {"Name": "Eye", "Camera": {"IsOverlay": true, "CullingMask": ["UI"]}},
        {"Name": "Rows", "Rect": {"Size": [300, 2000]}, "VerticalLayoutGroup": {"Spacing": 2}, "ContentSizeFitter": {},
         "Children": [)" +
                rows + "]}" + labels + "]}";
    Template::From(Value::Parse(tree), "Screen")->Create();
}

// Change happens before each frame.
template <class F>
void Step(benchmark::State& state, F change)
{
    BuildStreet();
    BuildScreen();
    // The first paths and the first layout fall into these frames and stay out of the timing.
    for (int i = 0; i < 20; ++i)
        Frame::Step(1.f / 60);
    Input::PutTouch(1, Touch::Began, {640, 360});
    for (auto _ : state) {
        change();
        Frame::Step(1.f / 60);
    }
    // Counts start again from zero, so the counters tell of one frame and not of the sum of all
    // iterations.
    Device::Current().ResetCounts();
    Frame::Step(1.f / 60);
    state.counters["calls"] = Device::Current().Counts().Calls;
    state.counters["quads"] = Device::Current().Counts().Quads;
    Input::Close();
    Tweens::Close();
    Scene::Close();
}

void StepABusyFrame(benchmark::State& state)
{
    Step(state, [] {});
}
BENCHMARK(StepABusyFrame)->Unit(benchmark::kMicrosecond);

// Lists of what runs are made anew.
void StepWhileSomethingBlinks(benchmark::State& state)
{
    Step(state, [] {
        auto blinking = Scene::Find("Street/House");
        blinking->SetActive(!blinking->IsActive());
    });
}
BENCHMARK(StepWhileSomethingBlinks)->Unit(benchmark::kMicrosecond);

// All widgets are arranged anew.
void StepWhileATextCounts(benchmark::State& state)
{
    int count = 0;
    // The number runs from 1 to 999 and then to 0, so it differs from the one before in every
    // frame and there is always something to arrange.
    Step(state, [&] { Scene::Find("Screen/Rows/Row/Count")->Get<Text>()->SetContent(ToText(++count % 1000)); });
}
BENCHMARK(StepWhileATextCounts)->Unit(benchmark::kMicrosecond);

} // namespace
