/*
 * Times Screen::Draw alone, without a whole frame step, over sprites and texts placed once. Before
 * each timed draw the walkers are moved, so some transforms change while the scenery and the texts
 * stay as they are. One more draw after the timing gives the counters for calls and quads.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

// What a busy screen costs the processor: the counting device draws nothing. A phone has an eighth of this machine's
// speed and 16 ms for a frame.
static void DrawBusyScreen(benchmark::State& state)
{
    constexpr int Scenery = 2400, Walkers = 300;
    auto eye = SceneObject::Create("Camera")->Add<Camera>();
    eye->OrthographicSize = 180;
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < 40; ++i)
        sprites.push_back(Sprite::From({32, 32, std::vector<uint8_t>(32 * 32 * 4, 200)}));
    std::vector<Ref<Transform>> walkers;
    // The last 300 of these 2700 things are the walkers. i = 2500 is one: sprite 20, order 0, x =
    // 100 - 300 = -200, y = 250 - 120 = 130.
    for (int i = 0; i < Scenery + Walkers; ++i) {
        auto object = SceneObject::Create("Thing");
        auto renderer = object->Add<SpriteRenderer>();
        renderer->Sprite = sprites[i % sprites.size()];
        renderer->SortingOrder = i % 5;
        object->Trans()->SetPosition({static_cast<float>(i % 600 - 300), static_cast<float>(i / 10 - 120)});
        if (i >= Scenery)
            walkers.push_back(object->Trans());
    }
    // Texts: twenty glyphs each, built once.
    struct Text : Renderer
    {
        Mesh Glyphs;
        void Draw(Batch& batch) override { batch.Add(Begin(Glyphs)); }
    };
    for (int i = 0; i < 200; ++i) {
        auto text = SceneObject::Create("Text")->Add<Text>();
        // Twenty quads of width 8 side by side, from x = 0 to 160, in the one mesh that Draw hands
        // to the batch.
        for (int glyph = 0; glyph < 20; ++glyph)
            Meshes::AddQuad(text->Glyphs, {glyph * 8.0f, 0, 8, 12}, {0, 0, 0.1f, 0.1f});
    }

    for (auto _ : state) {
        for (auto& walker : walkers)
            walker->SetLocalPosition(walker->LocalPosition() + Vec3{0.01f, 0});
        Screen::Draw();
    }
    // Without the reset the counters would sum up the timed draws.
    Device::Current().ResetCounts();
    Screen::Draw();
    state.counters["calls"] = Device::Current().Counts().Calls;
    state.counters["quads"] = Device::Current().Counts().Quads;
    Scene::Close();
}
BENCHMARK(DrawBusyScreen)->Unit(benchmark::kMicrosecond);
