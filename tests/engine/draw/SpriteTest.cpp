/*
 * Loads sprites through Resources and checks what comes of a picture file together with its
 * folder's sprites.json: size, pivot, border, shared texture and the mesh drawn from it. Most
 * cases put made-up files in place with Resources::Give and then load them by path, without the
 * ending. Others let frames pass, renew the device or fill a page bit by bit, to see textures go
 * and come back. The two cases that need a driver are skipped where CanDraw says no. The last case
 * tries Packing alone, which lays rectangles on a page.
 */
#include "engine/draw/Sprite.h"
#include "engine/draw/FileTexture.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Packing.h"
#include "engine/draw/Window.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/ui/Image.h"
#include "tests/Game.h"
#include "tests/engine/draw/Pictures.h"

namespace {

using testing::ElementsAre, testing::HasSubstr;

std::string Png(int width, int height)
{
    // Four bytes a pixel, all 200, so alpha is 200 too and no edge is transparent. The cast comes
    // first so that the product is counted in size_t.
    return Picture{width, height, std::vector<uint8_t>(static_cast<size_t>(width) * height * 4, 200)}.ToPng();
}

struct SpriteTest : Game
{
};

TEST_F(SpriteTest, TakesWhatItsFolderSaysAboutIt)
{
    Resources::Give("Room/Lamp.png", Png(40, 80));
    Resources::Give("Room/Frame.png", Png(40, 40));
    // "*" holds for the whole folder and an entry by name goes over it field by field: Frame has
    // its own PixelsPerUnit but takes the Pivot from "*". Sizes and borders are divided by
    // PixelsPerUnit, so 40 by 80 pixels at 100 are 0.4 by 0.8, and a border of 8 at 4 is 2.
    Resources::Give(
        "Room/sprites.json",
        R"({"*": {"PixelsPerUnit": 100, "Pivot": [0.5, 0]}, "Frame": {"PixelsPerUnit": 4, "Border": [8, 4, 8, 4]}})");
    auto lamp = Resources::Load<Sprite>("Room/Lamp"), frame = Resources::Load<Sprite>("Room/Frame");
    EXPECT_EQ(lamp->Size, Vec2(0.4f, 0.8f));
    EXPECT_EQ(lamp->Pivot, Vec2(0.5f, 0));
    EXPECT_TRUE(lamp->Border.IsEmpty());
    EXPECT_EQ(frame->Size, Vec2(10, 10));
    EXPECT_EQ(frame->Pivot, Vec2(0.5f, 0));
    EXPECT_EQ(frame->Border, (Border{2, 1, 2, 1}));
    EXPECT_EQ(lamp->Texture, frame->Texture); // small pictures share one
    EXPECT_NE(lamp->Uv, frame->Uv);
}

TEST_F(SpriteTest, PicturesOfARoomGoWithIt)
{
    for (auto [path, stays] : {std::pair("GameModule/Chapter1/Art/Supper/Front", false), {"UI/Shared/Arrow", true}}) {
        auto texture = Resources::Load<Sprite>(path)->Texture;
        const uint32_t number = texture->Number();
        // The test holds on to the texture itself, so what may change over these frames is the
        // number it has with the graphics card.
        Frames(700);
        EXPECT_EQ(texture->Number() == number, stays) << path; // else it has come again
    }
}

// Built figures lose their transparent edges, and stand as they were drawn.
TEST_F(SpriteTest, KeepsSizeAndPlaceOfPicturesWithoutEdges)
{
    Vec2 size;
    for (auto* name : {"idle_0", "attack_0", "attack_1"}) {
        auto sprite = Resources::Load<Sprite>(std::string("Charator/Hero_001/") + name);
        ASSERT_TRUE(sprite) << name;
        // The first picture sets the size and the others must match it, or a figure would jump
        // between the frames of a movement.
        size = size == Vec2{} ? sprite->Size : size;
        EXPECT_EQ(sprite->Size, size) << name;
        Mesh mesh;
        Meshes::AddSprite(mesh, *sprite, {0, 0, size.X, size.Y});
        ASSERT_EQ(mesh.size(), 4u) << name;
        // Corners 0 and 2 lie across from each other. The drawn part has to begin and end inside
        // the full size, and 160 pixels of texture must make one unit, or the cut picture would be
        // stretched. V runs against Y, hence the minus.
        const Vec2 drawn = mesh[2].At - mesh[0].At, uv = mesh[2].Uv - mesh[0].Uv;
        EXPECT_TRUE(mesh[0].At.X > 0 && mesh[2].At.X < size.X && drawn.X < 0.8f * size.X) << name;
        EXPECT_NEAR(drawn.X * 160, uv.X * static_cast<float>(sprite->Texture->Width()), 0.01f) << name;
        EXPECT_NEAR(drawn.Y * 160, -uv.Y * static_cast<float>(sprite->Texture->Height()), 0.01f) << name;
    }
}

// Phones take everything from the graphics card while somebody calls.
TEST_F(SpriteTest, EverythingComesBackOnANewDevice)
{
    if (!CanDraw())
        GTEST_SKIP();
    Show(R"([{"Name": "File", "Rect": {"Size": [60, 60], "At": [-90, 0]}, "Image": {"Sprite": "UI/Title/Icon"}},
             {"Name": "Pixels", "Rect": {"Size": [60, 60]}, "Image": {}},
             {"Name": "Words", "Rect": {"Size": [90, 60], "At": [90, 0]}, "Text": {"Content": "Lamp"}}])");
    std::vector<uint8_t> red;
    for (int i = 0; i < 40 * 40; ++i)
        red.insert(red.end(), {200, 30, 20, 255});
    // This sprite comes from memory and has no file to be read from again, so its pixels must
    // outlast the device.
    Get<Image>("Pixels")->SetSprite(Sprite::From({40, 40, red}));
    const auto before = TakePicture(640, 360).Pixels;
    Window::RenewDevice();
    EXPECT_TRUE(TakePicture(640, 360).Pixels == before);
}

// A curtain waits for whole pages, also for what joins one after it was drawn.
TEST_F(SpriteTest, APictureThatJoinsADrawnPageComesToo)
{
    if (!CanDraw())
        GTEST_SKIP();
    const std::string file = Folder() + "/lamp.png";
    Files::Write(file, Png(8, 8));
    auto page = Make<FileTexture>(64, 64, false);
    page->Add({file, 0, 0, 8, 8});
    FileTexture::SetCovered(true);
    FileTexture::Gather();
    // Asking for the number is what drawing the page does. The second picture is added after that,
    // so the page must not count as finished with the first one alone.
    page->Number();
    page->Add({file, 8, 0, 8, 8});
    FileTexture::Fetch();
    Until([] { return FileTexture::AreAllThere(); }, 2);
    // Covered is one setting for all textures, so it is put back for the tests that follow.
    FileTexture::SetCovered(false);
}

TEST_F(SpriteTest, NamesBrokenPicturesAndKeepsQuietAboutMissingOnes)
{
    EXPECT_EQ(Resources::Load<Sprite>("Icons/None"), nullptr);
    EXPECT_THAT(Errors(), testing::IsEmpty());
    // Sixty bytes still hold the signature and the header, so the file passes for a PNG until its
    // data breaks off.
    Resources::Give("Icons/Torn.png", Png(32, 32).substr(0, 60));
    Resources::Give("Icons/Whole.png", Png(48, 48));
    Resources::Give("Icons/sprites.json", "{");
    EXPECT_EQ(Resources::Load<Sprite>("Icons/Torn"), nullptr);
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Icons/Torn.png")));
    // Unreadable settings do not cost the picture: it gets the usual scale, where 48 pixels are 16
    // units. Errors were taken out above, so here the list holds just the new one.
    EXPECT_EQ(Resources::Load<Sprite>("Icons/Whole")->Size, Vec2(16, 16));
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Icons/sprites")));
}

TEST(Packing, FillsThePageWithoutOverlaps)
{
    constexpr int Size = 256;
    Packing packing(Size, Size);
    std::vector<bool> taken(Size * Size);
    int used = 0;
    for (int i = 0; i < 400; ++i) {
        // Widths run from 5 to 27 and heights from 5 to 23. All 400 together cover more than the
        // 65536 pixels of the page, so some must be turned away, and a smaller one may still fit
        // later.
        int width = 5 + i * 7 % 23, height = 5 + i * 11 % 19, x = 0, y = 0;
        if (!packing.Place(width, height, x, y))
            continue;
        ASSERT_TRUE(x >= 0 && y >= 0 && x + width <= Size && y + height <= Size);
        for (int v = y; v < y + height; ++v)
            for (int u = x; u < x + width; ++u) {
                ASSERT_FALSE(taken[v * Size + u]);
                taken[v * Size + u] = true;
            }
        used += width * height;
    }
    EXPECT_GT(used, Size * Size * 8 / 10);
}

} // namespace
