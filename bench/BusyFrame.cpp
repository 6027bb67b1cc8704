#include "engine/Frame.h"
#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

#include <benchmark/benchmark.h>

namespace {

Ref<SceneObject> Screen()
{
    auto camera = SceneObject::Create("Eye")->Add<Camera>();
    camera->CullingMask = Layers::Mask("UI");
    camera->IsOverlay = true;
    auto screen = SceneObject::CreateRect("Screen");
    screen->Add<Canvas>()->Camera = camera;
    return screen;
}

// Sixty rows of a list, each with a button, a toggle and a slider: seven things to see, 420 in all.
void FillScreen(const Ref<SceneObject>& screen)
{
    auto row = Template::From(Value::Parse(R"({"Name": "Row", "Rect": {"Size": [400, 30]}, "HorizontalLayoutGroup": {"Spacing": 4}, "Children": [
        {"Name": "Button", "Rect": {"Size": [100, 28]}, "Image": {}, "Button": {}, "Children": [{"Name": "Text", "Text": {"Content": "线索 Clue"}}]},
        {"Name": "Toggle", "Rect": {"Size": [100, 28]}, "Image": {}, "Toggle": {"Checkmark": "Mark"}, "Children": [
            {"Name": "Mark", "Image": {}}, {"Name": "Text", "Text": {"Content": "镇定"}}]},
        {"Name": "Slider", "Rect": {"Size": [100, 28]}, "Image": {}, "Slider": {"Handle": "Handle"}, "Children": [
            {"Name": "Handle", "Image": {}}]}]})"), "Row");
    auto list = SceneObject::CreateRect("List", screen);
    list->Add<VerticalLayoutGroup>();
    for (int i = 0; i < 60; ++i)
        row->Create(list);
}

std::vector<Ref<SpriteRenderer>> MakeSprites(int count, const std::vector<Ref<Sprite>>& pictures)
{
    std::vector<Ref<SpriteRenderer>> result;
    for (int i = 0; i < count; ++i) {
        auto sprite = SceneObject::Create("Sprite")->Add<SpriteRenderer>();
        sprite->Sprite = pictures[i % pictures.size()];
        sprite->Trans()->SetPosition({static_cast<float>(i % 600 - 300), static_cast<float>(i / 10 - 120)});
        result.push_back(sprite);
    }
    return result;
}

// What the last frame drew, so that nobody measures an empty one.
void Finish(benchmark::State& state)
{
    Device::Current().ResetCounts();
    Frame::Step(0.02f);
    state.counters["quads"] = Device::Current().Counts().Quads;
    Tweens::Close();
    Scene::Close();
}

} // namespace

// A screen of 400 widgets on which nothing happens.
static void IdleScreen(benchmark::State& state)
{
    FillScreen(Screen());
    Frame::Step(0.02f);
    for (auto _ : state)
        Frame::Step(0.02f);
    Finish(state);
}
BENCHMARK(IdleScreen)->Unit(benchmark::kMicrosecond);

// The same, and one text changes in every frame, so that everything is laid out again.
static void ChangingScreen(benchmark::State& state)
{
    auto screen = Screen();
    FillScreen(screen);
    auto text = screen->GetInChildren<Text>();
    int count = 0;
    for (auto _ : state) {
        text->SetContent(ToText(++count));
        Frame::Step(0.02f);
    }
    Finish(state);
}
BENCHMARK(ChangingScreen)->Unit(benchmark::kMicrosecond);

// All that a frame may hold: 300 roles that walk and change their picture, 2,000 further sprites, 200 texts, 100 tweens
// and a screen of 400 widgets. A phone has an eighth of this machine's speed and 16 ms, so 2 ms is the most.
static void BusyFrame(benchmark::State& state)
{
    SceneObject::Create("Camera")->Add<Camera>()->OrthographicSize = 180;
    std::vector<Ref<Sprite>> pictures;
    for (int i = 0; i < 40; ++i)
        pictures.push_back(Sprite::From({32, 32, std::vector<uint8_t>(32 * 32 * 4, 200)}));
    auto sprites = MakeSprites(2000, pictures), roles = MakeSprites(300, pictures);
    auto screen = Screen();
    FillScreen(screen);
    for (int i = 0; i < 200; ++i)
        SceneObject::CreateRect("Text", screen)->Add<Text>()->SetContent("雾又漫过了堤岸。The fog came over the dyke.");
    for (int i = 0; i < 100; ++i)
        Tweens::Change(sprites[i]->Trans(), &Transform::LocalPosition, &Transform::SetLocalPosition, Vec3{1, 2}, 1)->Repeat(-1, true);

    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (size_t i = 0; i < roles.size(); ++i) {
            roles[i]->Trans()->SetLocalPosition(roles[i]->Trans()->LocalPosition() + Vec3{0.01f, 0});
            roles[i]->Sprite = pictures[(frame / 6 + i) % pictures.size()];
        }
        Frame::Step(0.02f);
    }
    Finish(state);
}
BENCHMARK(BusyFrame)->Unit(benchmark::kMicrosecond);
