/*
 * Sets up small scenes in front of one camera, Eye, and checks what it draws, in which order, and
 * where virtual cameras lead it. CameraTest builds the camera and offers the street; ScreenTest
 * adds the street itself and skips where nothing can be drawn, since its tests look at pixels. The
 * rest read positions, counts or names and don't ask for a driver. Eye sees 90 units above and
 * below its middle, which in a window of 640 by 360 makes 320 by 180 units, two pixels each.
 */
#include "engine/draw/Camera.h"
#include "engine/draw/Light2D.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Standing.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/draw/Volume.h"
#include "engine/draw/Window.h"
#include "engine/scene/Layers.h"
#include "tests/Game.h"
#include "tests/engine/draw/Pictures.h"

namespace {

using testing::AllOf, testing::Gt, testing::Lt, testing::SizeIs;

struct CameraTest : Game
{
    CameraTest()
    {
        Window::Resize(640, 360);
        Eye = Add<Camera>("Camera", {0, 0, -10});
        Eye->OrthographicSize = 90;
        Eye->BackgroundColor = {0.42f, 0.36f, 0.28f, 1};
    }

    template <class T>
    Ref<T> Add(const char* name, Vec3 at, const ParentOrRoot& parent = nullptr)
    {
        auto object = SceneObject::Create(name, parent);
        // A place in the world, even below a parent, so it is set after the object has its parent.
        object->Trans()->SetPosition(at);
        return object->Add<T>();
    }

    Ref<PolygonRenderer> AddHouse(float x, float width, float height, Color color)
    {
        // -90 is the lower edge of the view, so houses stand on it, with x as their left wall.
        auto house = Add<PolygonRenderer>("House", {x, -90});
        // The walls and a gable that rises 24 above them at half the width.
        house->SetPoints({{{0, 0}, {0, height}, {width / 2, height + 24}, {width, height}, {width, 0}}});
        house->Color = color;
        return house;
    }

    // A street at night: houses, a lit window, a lantern.
    void BuildStreet()
    {
        AddHouse(-150, 70, 90, {0.3f, 0.25f, 0.2f, 1});
        AddHouse(-60, 90, 60, {0.24f, 0.2f, 0.17f, 1});
        AddHouse(60, 80, 110, {0.33f, 0.27f, 0.21f, 1});
        // Within the third house, which spans 60 to 140; the lamp of LightStreet shines from the
        // same spot.
        auto window = Add<SpriteRenderer>("Window", {94, -10});
        window->Sprite = Sprite::White();
        // Only a size of its own makes something visible of the small white sprite.
        window->DrawMode = EDrawMode::Sliced;
        window->Size = {14, 20};
        window->Color = {1, 0.85f, 0.55f, 1};
    }

    void LightStreet()
    {
        auto night = Add<Light2D>("Night", {});
        night->Type = ELight2D::Global;
        night->Color = {0.32f, 0.36f, 0.5f, 1};
        auto lamp = Add<Light2D>("Lamp", {94, -10});
        lamp->Color = {1, 0.72f, 0.4f, 1};
        lamp->Intensity = 1.6f;
        lamp->OuterRadius = 110;
    }

    Ref<Camera> Eye;
};

struct ScreenTest : CameraTest
{
    void SetUp() override
    {
        if (!CanDraw())
            GTEST_SKIP() << "no driver that draws";
        BuildStreet();
    }
};

TEST_F(ScreenTest, LightsMultiplyTheScene)
{
    // Without a light the scene keeps its full colours; the night dims it only once lights exist.
    EXPECT_TRUE(LooksLike(Eye->Capture(640, 360), "street"));
    LightStreet();
    EXPECT_TRUE(LooksLike(Eye->Capture(640, 360), "street_lit"));
}

TEST_F(ScreenTest, WhoStandsNearerCoversWhoStandsFarther)
{
    auto add = [&](float feet, Color color) {
        auto person = Add<Standing>("Person", {0, feet});
        // Both coats start at the same place in the world, so the feet alone decide: -10 is lower
        // and therefore nearer than 10.
        auto coat = Add<SpriteRenderer>("Coat", {0, 0}, person->Owner());
        coat->Sprite = Sprite::White();
        coat->DrawMode = EDrawMode::Sliced;
        coat->Size = {60, 60};
        coat->Color = color;
        return person;
    };
    const Color red{1, 0, 0, 1}, green{0, 1, 0, 1};
    auto near = add(-10, red);
    add(10, green);
    // The middle of the picture: red has 255 in this channel, green 0.
    auto isRed = [&] { return Eye->Capture(64, 36).At(32, 18)[0] > 128; };
    EXPECT_TRUE(isRed());
    near->Trans()->SetPosition({0, 20});
    EXPECT_FALSE(isRed());
}

TEST_F(ScreenTest, PassesChangeTheWholePicture)
{
    auto volume = Add<Volume>("Volume", {});
    auto look = [&](Ref<ScreenEffect> effect, const char* name) {
        // Replaces the list, so that effects are seen one at a time.
        volume->Effects = {effect};
        EXPECT_TRUE(LooksLike(Eye->Capture(320, 180), name));
    };
    auto vignette = Make<Vignette>();
    vignette->Intensity = vignette->Smoothness = 0.7f;
    look(vignette, "vignette");
    auto depth = Make<DepthOfField>();
    depth->FocalLength = 140;
    look(depth, "depth_of_field");
    look(Make<BlackAndWhite>(), "black_and_white");
    look(Make<Wave>(), "wave");
    for (auto type :
         {GlitchImageEffect::Type1, GlitchImageEffect::Type2, GlitchImageEffect::Type3, GlitchImageEffect::Type4}) {
        auto glitch = Make<GlitchImageEffect>();
        glitch->settings.type = type;
        look(glitch, ("glitch_" + ToText(type + 1)).c_str());
    }
    // A disabled effect must leave no trace: the picture is the one drawn without a volume.
    volume->Effects[0]->Enabled = false;
    EXPECT_TRUE(LooksLike(Eye->Capture(640, 360), "street"));
}

TEST_F(ScreenTest, StacksCamerasByTheirLayers)
{
    auto panel = Add<SpriteRenderer>("Panel", {500, 500});
    panel->Owner()->SetLayer(Layers::UI);
    panel->Sprite = Sprite::White();
    panel->DrawMode = EDrawMode::Sliced;
    panel->Size = {60, 40};
    panel->Color = {0.75f, 0.66f, 0.5f, 0.8f};
    // Panel and overlay camera stand far from the street, and the masks split the layers, so
    // neither camera draws what belongs to the other.
    auto overlay = Add<Camera>("UICamera", {500, 500});
    overlay->IsOverlay = true;
    overlay->OrthographicSize = 90;
    overlay->CullingMask = Layers::Mask("UI");
    Eye->CullingMask = ~Layers::Mask("UI");

    Eye->Target = Make<RenderTexture>(320, 180);
    Eye->AddToStack(overlay);
    // Adding it twice must not draw it twice, which would turn the panel's alpha of 0.8 into 0.96.
    Eye->AddToStack(overlay);
    EXPECT_THAT(Eye->Stack, SizeIs(1));
    Screen::Draw();
    EXPECT_TRUE(LooksLike(Eye->Target->Read(), "stack"));
}

TEST_F(CameraTest, RendererIndexChoosesAuthoredPasses)
{
    auto calls = [&](int index) {
        Eye->RendererIndex = index;
        // Counts start anew, so that only the calls of this one draw are compared.
        Device::Current().ResetCounts();
        Screen::Draw();
        return Device::Current().Counts().Calls;
    };
    BuildStreet();
    int plain = calls(0);
    for (int index = 1; index <= 5; ++index)
        EXPECT_GT(calls(index), plain) << index;
    // An index without passes draws like 0.
    EXPECT_EQ(calls(99), plain);
}

TEST_F(CameraTest, FramesInWhichNothingHappensAllocateNothing)
{
    BuildStreet();
    LightStreet();
    Add<Volume>("Volume", {})->Effects = {Make<Vignette>()};
    // The first frames may still allocate while buffers grow to their size; after that, the count
    // must be zero.
    Frames(3);
    EXPECT_EQ(CountAllocations([&] { Frames(3); }), 0);
}

TEST_F(CameraTest, FlamesFlickerWithoutGoingOut)
{
    auto lamp = Add<Light2D>("Lamp", {});
    lamp->Flicker = 1;
    // Starting from 1, low and high must both move away from it, so a light that doesn't flicker
    // fails.
    float low = 1, high = 1, jump = 0, last = lamp->Now().Color.R;
    for (int frame = 0; frame < 3000; ++frame) {
        Frames();
        float now = lamp->Now().Color.R;
        low = std::min(low, now);
        high = std::max(high, now);
        // The largest step from one frame to the next: a flame that jumps is as wrong as one that
        // goes out.
        jump = std::max(jump, std::abs(now - last));
        last = now;
    }
    EXPECT_THAT(low, AllOf(Gt(0.3f), Lt(0.8f)));
    EXPECT_THAT(high, AllOf(Gt(1.0f), Lt(1.4f)));
    EXPECT_THAT(jump, Lt(0.15f));
}

TEST_F(CameraTest, LeadsFromTheScreenToTheWorldAndBack)
{
    Eye->Trans()->SetPosition({100, 50, -10});
    // The middle of the window at depth 10, and the camera is at -10, so z is 0.
    EXPECT_EQ(Eye->ScreenToWorld({320, 180, 10}), Vec3(100, 50, 0));
    // The lower left corner: 100 - 160 and 50 - 90, at the depth of the camera itself.
    EXPECT_EQ(Eye->ScreenToWorld({0, 0, 0}), Vec3(-60, -40, -10));
    // 160 right and 90 above the middle, at two pixels a unit: the upper right corner.
    EXPECT_EQ(Eye->WorldToScreen({260, 140, 0}), Vec3(640, 360, 10));
}

TEST_F(CameraTest, DrawsInOrderOfLayersOrdersAndTree)
{
    struct Witness : Renderer
    {
        std::string* Seen = nullptr;
        // Draws nothing but leaves its name, so the string tells the order of the calls.
        void Draw(Batch&) override { *Seen += Name(); }
    };
    std::string seen;
    auto add = [&](const char* name, ParentOrRoot parent = nullptr) {
        auto witness = Add<Witness>(name, {}, parent);
        witness->Seen = &seen;
        return witness->Owner();
    };
    auto look = [&] {
        seen.clear();
        Screen::Draw();
        return seen;
    };
    auto a = add("a"), b = add("b"), c = add("c", a);
    // A parent comes before its children, and these before its next sibling.
    EXPECT_EQ(look(), "acb");
    b->SetSiblingIndex(0);
    EXPECT_EQ(look(), "bac");
    c->SetParent(b);
    EXPECT_EQ(look(), "bca");
    b->SetActive(false);
    // c is below b by now and disappears with it.
    EXPECT_EQ(look(), "a");
    b->SetActive(true);
    c->Get<Witness>()->SetEnabled(false);
    a->SetLayer(Layers::UI);
    // Only the lowest layer is left: a has moved to another, and c is disabled, so b alone
    // remains.
    Eye->CullingMask = 1;
    EXPECT_EQ(look(), "b");
    // Gone at once, without waiting for a frame.
    b->Destroy();
    EXPECT_EQ(look(), "");
}

TEST_F(CameraTest, VirtualCameraFollowsAndStaysWhenItsTargetIsGone)
{
    auto rig = SceneObject::Create("Rig");
    Eye->Owner()->SetParent(rig);
    auto hero = SceneObject::Create("Hero");
    auto cam = Add<VirtualCamera>("CM vcam", {}, rig);
    cam->Follow = hero->Trans();
    cam->OrthographicSize = 90;
    cam->ScreenX = 0.25f;
    hero->Trans()->SetPosition({100, 40});
    Frames();
    EXPECT_EQ(Eye->Trans()->Position(), Vec3(180, 40, -10)); // there at once, the hero a quarter from the left

    hero->Trans()->SetPosition({200, 40});
    Frames();
    float after = Eye->Trans()->Position().X;
    // From the second frame on it is damped: the goal is 200 + 80 = 280, but one frame covers only
    // a little of the way.
    EXPECT_THAT(after, AllOf(Gt(180), Lt(200)));
    Seconds(1);
    EXPECT_NEAR(Eye->Trans()->Position().X, 280, 1.5f);

    cam->Noise = Make<NoiseProfile>();
    cam->Noise->Movements = {{{5, 5}, 8}};
    Seconds(0.3f);
    EXPECT_NE(Eye->Trans()->Position().Y, 40);
    cam->Noise = nullptr;

    hero->Destroy();
    Seconds(0.5f);
    // Stays where the hero was last followed to, and without the noise its height is 40 again.
    EXPECT_NEAR(Eye->Trans()->Position().X, 280, 1.5f);
    EXPECT_NEAR(Eye->Trans()->Position().Y, 40, 0.01f);
}

TEST_F(CameraTest, TargetGroupKeepsItsMembersInView)
{
    auto rig = SceneObject::Create("Rig");
    Eye->Owner()->SetParent(rig);
    auto group = Add<TargetGroup>("Group", {});
    auto left = SceneObject::Create("Left"), right = SceneObject::Create("Right");
    left->Trans()->SetPosition({-100, 0});
    right->Trans()->SetPosition({300, 0});
    group->Add(left->Trans(), 3, 10);
    group->Add(right->Trans(), 1, 10);
    auto cam = Add<VirtualCamera>("CM vcam", {}, rig);
    cam->Follow = group->Trans();
    cam->OrthographicSize = 50;
    cam->DampingX = 0;
    Frames();
    // The mean by weight: (3 * -100 + 1 * 300) / 4 = 0.
    EXPECT_FLOAT_EQ(Eye->Trans()->Position().X, 0);
    // From -110 to 310, the outer edges with a radius of 10 each; that is wider than
    // OrthographicSize 50 shows.
    EXPECT_FLOAT_EQ(Eye->View().Width, 420);
    right->Destroy();
    Frames();
    EXPECT_FLOAT_EQ(Eye->Trans()->Position().X, -100);
    // One member needs just 20 units, so the size falls back to that of the virtual camera and not
    // below.
    EXPECT_FLOAT_EQ(Eye->OrthographicSize, 50);
}

TEST_F(CameraTest, VirtualCameraDoesNotLookPastItsBackdrop)
{
    auto rig = SceneObject::Create("Rig");
    Eye->Owner()->SetParent(rig);
    auto hero = SceneObject::Create("Hero");
    auto cam = Add<VirtualCamera>("CM vcam", {}, rig);
    cam->Follow = hero->Trans();
    cam->OrthographicSize = 90; // sees 320 by 180
    cam->DampingX = cam->DampingY = 0;
    auto room = Add<SpriteRenderer>("Room", {10, 0});
    // 0.1 pixels to a unit, so 50 by 15 pixels become 500 by 150; the pixels themselves don't
    // matter.
    room->Sprite = Sprite::From({50, 15, std::vector<uint8_t>(50 * 15 * 4)}, 0.1f); // 500 by 150
    cam->Backdrop = room;
    // The room spans -240 to 260. With half a view of 160 the camera may go from -80 to 100.
    for (auto [x, seen] : {std::pair(0.0f, 0.0f), {900.0f, 100.0f}, {-900.0f, -80.0f}}) {
        hero->Trans()->SetPosition({x, 40});
        Frames();
        EXPECT_NEAR(Eye->Trans()->Position().X, seen, 0.01f);
        EXPECT_NEAR(Eye->Trans()->Position().Y, 0, 0.01f) << "too low to choose: its middle";
    }
    // Lets the camera sink up to 50 below the middle: 40 is held at 0, -10 is followed, -90 is
    // held at -50.
    cam->CoveredBelow = 50;
    for (auto [y, seen] : {std::pair(40.0f, 0.0f), {-10.0f, -10.0f}, {-90.0f, -50.0f}}) {
        hero->Trans()->SetPosition({0, y});
        Frames();
        EXPECT_NEAR(Eye->Trans()->Position().Y, seen, 0.01f) << "as low as something lies over it";
    }
}

} // namespace
