/*
 * Draws meshes through a Batch into a render texture and compares the result with kept pictures or
 * with computed colours. Tests call Draw or Batch.Add to collect items, and Finish then clears the
 * target, draws them and reads the pixels back. The view of 320 by 180 units fills 640 by 360
 * pixels, so a unit is two pixels and the lantern of 64 pixels, 32 units wide, is drawn at its own
 * size.
 */
#include "engine/draw/Batch.h"
#include "engine/draw/SortingLayers.h"
#include "engine/draw/Sprite.h"
#include "tests/engine/draw/Pictures.h"

#include <list>

namespace {

constexpr Rect View{0, 0, 320, 180};

// A lantern in a frame, painted here so that its pixels are known: soft edge, hole, one bright corner.
Picture PaintLantern(int size)
{
    Picture picture{size, size, std::vector<uint8_t>(static_cast<size_t>(size) * size * 4)};
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // The middle of the pixel in coordinates from -1 to 1, and its distance from the
            // centre of the picture.
            float u = (x + 0.5f) / size * 2 - 1, v = (y + 0.5f) / size * 2 - 1, away = std::sqrt(u * u + v * v);
            // Grows wider with v: half as wide as 0.1375 at -0.45 and as 0.3625 at 0.45.
            bool isFlame = std::abs(u) < 0.25f * (1 + v) && std::abs(v) < 0.45f;
            // In one corner only, so that a mirrored or turned quad can't pass for a straight one.
            bool isCorner = u < -0.5f && v < -0.5f;
            auto* pixel = &picture.Pixels[(static_cast<size_t>(y) * size + x) * 4];
            pixel[0] = isFlame ? 255 : isCorner ? 180 : 52;
            pixel[1] = isFlame ? 200 : isCorner ? 40 : 40;
            pixel[2] = isFlame ? 110 : isCorner ? 30 : 36;
            // (1 - away) * size / 2 is the distance to the rim in pixels, so alpha rises from 0 to
            // 255 over the outermost pixel. The corner lies partly beyond the rim and is opaque
            // all the same.
            pixel[3] = isCorner ? 255 : static_cast<uint8_t>(Clamp01((1 - away) * size / 2) * 255);
        }
    return picture;
}

struct BatchTest : testing::Test
{
    void SetUp() override
    {
        // CanDraw also opens the window, so it comes before the first texture is made.
        if (!CanDraw())
            GTEST_SKIP() << "no driver that draws";
        Lantern = Make<Sprite>(Make<Texture>(PaintLantern(64)), 2.0f);
        Lantern->Border = {8, 8, 8, 8};
        Target = Make<RenderTexture>(640, 360);
    }

    template <class F>
    void Draw(F build, Vec3 at, const Material* material = nullptr, Vec3 scale = {1, 1, 1}, float degrees = 0)
    {
        // A list leaves its meshes where they are while it grows, so references to them hold until
        // Finish.
        auto& mesh = Kept.emplace_back();
        build(mesh);
        Batch.Add({.Mesh = mesh,
                   .Texture = Lantern->Texture.Raw(),
                   .Material = material,
                   .Place = Affine{Vec3{std::cos(degrees * Pi / 180), std::sin(degrees * Pi / 180)} * scale.X,
                                   Vec3{-std::sin(degrees * Pi / 180), std::cos(degrees * Pi / 180)} * scale.Y,
                                   {},
                                   at}});
    }

    Picture Finish(Color paper = {0.78f, 0.7f, 0.56f, 1})
    {
        auto& device = Device::Current();
        device.SetTarget(Target->Number(), Target->Width(), Target->Height());
        device.Clear(paper);
        Make<Texture>(8, 8); // a texture that is made meanwhile changes nothing
        Batch.Draw(View);
        return Target->Read();
    }

    Ref<Sprite> Lantern;
    Ref<RenderTexture> Target;
    Batch Batch;
    std::list<Mesh> Kept;
};

TEST_F(BatchTest, DrawsEveryKindOfQuad)
{
    constexpr Rect Whole{0, 0, 32, 32}, Wide{0, 0, 70, 44};
    Draw([&](Mesh& m) { Meshes::AddSprite(m, *Lantern, Whole); }, {8, 140});
    // Mirrored about its left edge, so it covers 56 to 88.
    Draw([&](Mesh& m) { Meshes::AddSprite(m, *Lantern, Whole); }, {88, 140}, nullptr, {-1, 1, 1});
    Draw([&](Mesh& m) { Meshes::AddSprite(m, *Lantern, Whole); }, {104, 138}, nullptr, {1.5f, 0.5f, 1}, 30);
    Draw([&](Mesh& m) { Meshes::AddSprite(m, *Lantern, Whole, {1, 0.5f, 0.5f, 0.5f}); }, {160, 140});
    Draw([&](Mesh& m) { Meshes::AddSliced(m, *Lantern, Wide); }, {8, 88});
    // 70 by 44 is no multiple of 32, so tiles have to be cut.
    Draw([&](Mesh& m) { Meshes::AddTiled(m, *Lantern, Wide); }, {88, 88});
    Draw([&](Mesh& m) { Meshes::AddTiled(m, *Lantern, Wide, {}, {0.25f, -0.5f}); }, {168, 88});
    // The borders are 8 pixels, or 4 units, each: a width of 8 leaves nothing between them.
    Draw([&](Mesh& m) { Meshes::AddSliced(m, *Lantern, {0, 0, 8, 44}); }, {248, 88});
    float x = 8;
    for (auto fill : {EFill::Horizontal, EFill::Vertical, EFill::Radial})
        for (float amount : {0.3f, 0.7f}) {
            Draw([&](Mesh& m) { Meshes::AddFilled(m, *Lantern, Whole, fill, amount); }, {x, 48});
            x += 40;
        }
    auto& lines = Kept.emplace_back();
    const Vec2 way[]{{8, 8}, {40, 36}, {72, 8}, {104, 36}, {136, 30}};
    Meshes::AddLine(lines, way, 2, 6, {0.5f, 0.1f, 0.08f, 1});
    const Vec2 chart[]{{200, 40}, {236, 26}, {222, 6}, {178, 6}, {164, 26}};
    Meshes::AddPolygon(lines, chart, {0.2f, 0.3f, 0.35f, 0.8f});
    Batch.Add({.Mesh = lines});
    // A scroll view shows only what lies inside it.
    auto& window = Kept.emplace_back();
    Meshes::AddSprite(window, *Lantern, {248, 4, 64, 64});
    // The sprite spans 248 to 312 by 4 to 68, of which 264 to 296 by 10 to 50 is left.
    Batch.Add({.Mesh = window, .Texture = Lantern->Texture.Raw(), .Clip = {264, 10, 32, 40}});

    EXPECT_TRUE(LooksLike(Finish(), "quads"));
}

// Fine patterns that are drawn small turn into their mean colour instead of a shimmer; also where textures are mixed.
TEST_F(BatchTest, DrawsSmallWithoutShimmer)
{
    Picture fine{64, 64, std::vector<uint8_t>(64 * 64 * 4, 255)};
    for (int i = 0; i < 64 * 64; ++i)
        if ((i + i / 64) % 2)
            std::fill_n(&fine.Pixels[i * 4], 3, 0);
    auto onPage = Sprite::From(fine), alone = Make<Sprite>(Make<Texture>(fine));
    for (auto& sprite : {onPage, alone}) {
        auto& mesh = Kept.emplace_back();
        // Kept holds one mesh, then two, which puts the sprites at 20 and 40 units, the pixels 40
        // and 80 read below.
        Meshes::AddSprite(mesh, *sprite, {Kept.size() * 20.0f, 20, 8, 8});
        Batch.Add({.Mesh = mesh, .Texture = sprite->Texture.Raw()});
    }
    auto picture = Finish();
    for (int x : {40, 80})
        for (int i = 0; i < 16; ++i)
            EXPECT_NEAR(picture.At(x + i, 360 - 41 - i)[0], 127, 8) << x << ", " << i;
}

TEST_F(BatchTest, DrawsEveryMaterial)
{
    std::list<Material> materials;
    float x = 10, y = 100;
    for (auto kind : {EMaterial::Normal, EMaterial::Highlight, EMaterial::Grey, EMaterial::Dissolve, EMaterial::Dissolve,
                      EMaterial::Dissolve, EMaterial::Dissolve}) {
        auto& material = materials.emplace_back(kind);
        if (kind == EMaterial::Dissolve)
            material.Fade = 1 - 0.25f * static_cast<float>(materials.size() - 4);
        Draw([&](Mesh& m) { Meshes::AddSprite(m, *Lantern, {0, 0, 64, 64}); }, {x, y}, &material);
        x += 76;
        // Four fit into the upper row, the other three go below.
        if (x > 300) {
            x = 10;
            y = 16;
        }
    }
    EXPECT_TRUE(LooksLike(Finish(), "materials"));
}

} // namespace
