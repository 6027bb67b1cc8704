/*
 * Plays two small animations on a figure made by hand and compares what the player shows and
 * returns with expected values. The fixture builds five distinct sprites and gives them to the
 * player; the helper then moves the clock in steps of 0.05 seconds and writes down the index of
 * the sprite seen after each. The tests differ in what they do before that: they ask for a name, a
 * speed or a loop, or hide the figure and show it again. The last test is about the opacity of a
 * group instead.
 */
#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/Game.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui/widgets/SpriteWidgets.h"

class SpriteAnimationTest : public Game
{
protected:
    SpriteAnimationTest()
    {
        auto object = SceneObject::Create("Figure");
        _picture = object->Add<SpriteRenderer>();
        _player = object->Add<PlaySpriteAnimation>();
        // Each sprite has to be an object of its own, because the helper below finds the visible
        // one by looking for it in this list.
        for (int i = 0; i < 5; ++i)
            _frames.push_back(Make<Sprite>(Make<Texture>(1, 1)));
        // The first animation holds each frame for 0.1 seconds. The second gives each frame a
        // weight instead, 1, 2 and 1, and the expected times below show that one unit of weight is
        // 0.1 seconds, so it takes 0.4 in all.
        _player->AnimationList = {{"walk", 0.1f, true, _frames, {}},
                                  {"bow", 0, false, {}, {{_frames[0], 1}, {_frames[1], 2}, {_frames[2], 1}}}};
        _player->DefaultName = "walk";
    }
    // The number of the frame that is seen, so many hundredths of a second after the start.
    std::string Seen(int hundredths)
    {
        std::string result;
        // One digit is written per step of 0.05 seconds, so 60 hundredths give twelve digits. A
        // sprite that isn't in the list would be written as 5.
        for (int i = 0; i < hundredths; i += 5) {
            Frame::Step(0.05f);
            result += std::to_string(std::ranges::find(_frames, _picture->Sprite) - _frames.begin());
        }
        return result;
    }

    std::vector<Ref<Sprite>> _frames;
    Ref<SpriteRenderer> _picture;
    Ref<PlaySpriteAnimation> _player;
};

TEST_F(SpriteAnimationTest, TellsHowLongItTakes)
{
    // Five frames have four changes between them: 4 * 0.1 / 2 = 0.2 seconds until the last one is
    // reached.
    EXPECT_FLOAT_EQ(_player->Play("walk", false, 2), 0.2f);
    // Asking for the animation that is already playing returns 0 and leaves the loop setting
    // alone, which the next line confirms.
    EXPECT_EQ(_player->Play("walk", true, 1), 0); // goes on as it was
    EXPECT_FALSE(_player->CurrentAnimIsLoop);
    EXPECT_FLOAT_EQ(_player->Play("bow", false, 1), 0.4f);
    EXPECT_EQ(_player->Play("walk", false, 0), 0);
}

TEST_F(SpriteAnimationTest, ShowsOneFrameAfterTheOther)
{
    struct Case
    {
        const char* Name;
        bool IsLoop;
        float Speed;
        const char* Seen;
    };
    // At speed 1 a frame lasts two steps, so "walk" reads 0, 1, 1, 2, 2 and so on, and the loop is
    // back at 0 after ten steps. A negative speed begins at the last frame. At speed 4 a frame
    // would last only half a step, yet the player moves on by one frame per step.
    for (auto& [name, isLoop, speed, seen] : {
             Case{"walk", true, 1, "011223344001"}, Case{"walk", false, 1, "011223344444"},
             Case{"walk", true, -1, "433221100443"}, Case{"walk", false, -2, "321000000000"},
             Case{"bow", false, 1, "011112222222"}, Case{"bow", true, 1, "011112200111"},
             Case{"walk", false, 4, "123444444444"}, // no frame is left out
         }) {
        // With the old key still set, a case with the same name as the one before would merely go
        // on instead of starting anew.
        _player->CurrentPlayAnimKey.clear();
        // A frame then lasts slightly less than 0.1 seconds, so two steps of 0.05 surely reach the
        // next one.
        _player->Play(name, isLoop, speed * 1.001f); // rounding must not decide
        EXPECT_EQ(Seen(60), seen) << name << " " << isLoop << " " << speed;
    }
}

TEST_F(SpriteAnimationTest, TheDefaultTakesThePlaceOfWhatIsMissing)
{
    _player->IsLoop = true;
    // The speed of 3 is not carried over to the default: the result is 4 * 0.1 = 0.4 seconds, and
    // the loop comes from the player's own setting, not from the argument.
    EXPECT_FLOAT_EQ(_player->Play("fly", false, 3), 0.4f);
    EXPECT_TRUE(_player->CurrentPlayAnimKey == "walk" && _player->CurrentAnimIsLoop);
    _player->DefaultName = "swim";
    EXPECT_EQ(_player->Play("fly", false, 1), 0);
    EXPECT_EQ(_player->CurrentPlayAnimKey, "swim");
    EXPECT_FALSE(_player->CurrentAnimation());
    // With neither the name nor the default in the list, a few frames must still pass without
    // trouble.
    Frames(3);
}

TEST_F(SpriteAnimationTest, TheDefaultKeepsItsOwnPace)
{
    _player->AnimSpeed = 1.001f; // rounding must not decide
    EXPECT_FLOAT_EQ(_player->Play("bow", false, -2), 0.2f) << "backwards takes time, too";
    _player->PlayDefaultAnim();
    // The digits rise and change every second step, so nothing of the speed of -2 is left.
    EXPECT_EQ(Seen(30), "011223");
}

TEST_F(SpriteAnimationTest, GoesOnWhenItIsSeenAgain)
{
    _player->Play("walk", false, 1);
    // This is longer than the animation takes, so it rests on frame 4 before the figure is hidden.
    Seen(60);
    _player->Owner()->SetActive(false);
    _player->Owner()->SetActive(true);
    EXPECT_EQ(Seen(10), "44");
    // From here on the figure starts with its default when it is shown again, so frame 0 is
    // expected instead of the 4 it ended on.
    _player->IsAwakePlay = true;
    _player->Owner()->SetActive(false);
    _player->Owner()->EndTasks(); // as a pool does
    _player->Owner()->SetActive(true);
    EXPECT_EQ(Seen(10), "00");
}

TEST_F(SpriteAnimationTest, AGroupHasOneOpacity)
{
    // Red, green and blue have different values so that a change to one of them would be noticed.
    _picture->Color = {0.5f, 0.25f, 1, 1};
    _picture->Owner()->Add<SpriteGroupAlpha>()->Alpha = 0.3f;
    Frames();
    EXPECT_EQ(_picture->Color, (Color{0.5f, 0.25f, 1, 0.3f}));
}
