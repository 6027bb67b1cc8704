/*
 * Draws a page of Chinese and English text and compares it with the stored picture "text". Each
 * Write lays out one piece and adds it to the shared Batch, and nothing reaches the device until
 * the batch is drawn into a render texture at the end. Where no driver can draw, the test is
 * skipped.
 */
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"
#include "tests/engine/draw/Pictures.h"

#include <list>

namespace {

constexpr Color Ink{0.16f, 0.13f, 0.11f, 1};
constexpr Rect View{0, 0, 640, 360};

struct TextPicture : testing::Test
{
    void SetUp() override
    {
        // A skip in SetUp keeps the test body from running, so it needn't ask again.
        if (!CanDraw())
            GTEST_SKIP() << "no driver that draws";
        // The view of 640 by 360 units is drawn into 1280 by 720 pixels, two for each unit.
        GlyphAtlas::Instance().SetPixelsPerUnit(2);
    }

    void Write(std::string_view text, Rect box, const TextStyle& style, size_t shown = TextLayout::All)
    {
        auto& layout = Layouts.emplace_back();
        layout.SetText(text);
        layout.SetStyle(style);
        layout.SetBox(box);
        layout.SetColor(Ink);
        layout.AddTo(Batch, {}, shown);
    }

    // A list doesn't move its elements as it grows, so every layout keeps its address until the
    // batch is drawn.
    std::list<TextLayout> Layouts;
    // The member hides the type of the same name, hence the word class.
    class Batch Batch;
};

TEST_F(TextPicture, ReadsWellInBothLanguages)
{
    Write("雾港疑案 · Hollowmere", {20, 300, 600, 40}, {.Font = EFont::Serif, .IsBold = true, .Size = 26});
    Write("第12夜，灯塔的灯<color=#A02820>又一次</"
          "color>灭了。老周把油灯举过头顶，低声说：“别出声……它在听。”雾气从码头漫上来，"
          "钟敲了三下——再没有第四下。《潮汐簿》里（第三页）写着：<b>不要回头！</b>",
          {20, 170, 285, 125}, {});
    Write("On the twelfth night the lamp in the tower went out <color=#A02820>once more</color>. Old Avery raised his "
          "lantern. “Don’t make a sound… it’s listening.” Three bells — and no fourth. A half-drowned tide book said: "
          "<b>never look back!</b>",
          {335, 170, 285, 125}, {});
    Write("需要 <a href=7>[力量]</a> 或 <a href=8>[体质]</a> 检定：1D100 ≤ 65", {20, 130, 285, 30}, {.Size = 10});
    Write("Needs <a href=7>[Strength]</a> or <a href=8>[Constitution]</a>: 1D100 ≤ 65", {335, 130, 285, 30}, {.Size = 10});
    // The 8 is passed to AddTo as the number of characters shown, so the line breaks off before
    // its end.
    Write("逐字显示：<color=#A02820>潮水</color>退去之后", {20, 80, 285, 30}, {.Font = EFont::Serif, .Size = 18}, 8);
    Write("No such glyph: \xF3\xB0\x80\x80", {335, 80, 285, 30}, {.Size = 18});

    auto target = Make<RenderTexture>(1280, 720);
    // The target must be set before clearing and drawing, since both go to whatever target the
    // device has.
    Device::Current().SetTarget(target->Number(), target->Width(), target->Height());
    Device::Current().Clear({0.85f, 0.78f, 0.65f, 1});
    Batch.Draw(View);
    EXPECT_TRUE(LooksLike(target->Read(), "text"));
}

} // namespace
