/*
 * Feeds drags and key presses into an on-screen stick and checks the lean it reports and how far
 * its knob moves. The constructor shows a base 80 wide with a knob inside and takes hold of the
 * stick after two frames. LeanAt() turns an angle and a length into a drag in world space and
 * reads the lean at once, without a frame between.
 */
#include "map/people/JoyStickControler.h"
#include "tests/Game.h"

namespace {

class JoyStickTest : public Game
{
protected:
    JoyStickTest()
    {
        Show(R"([{"Name": "Stick", "Rect": {"Size": [80, 80]}, "Image": {}, "JoyStickControler": {}, "Children": [
            {"Name": "Image_Stick", "Rect": {"Size": [20, 20]}, "Image": {"TakesPointer": false}}]}])");
        Frames(2);
        _stick = Get<JoyStickControler>("Stick");
    }
    Vec2 LeanAt(float degrees, float length)
    {
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        _stick->OnDrag({.World = _stick->Trans()->ToWorld({std::cos(angle) * length, std::sin(angle) * length, 0})});
        return _stick->Lean();
    }

    Ref<JoyStickControler> _stick;
};

TEST_F(JoyStickTest, LeansInOneOfEightDirections)
{
    // A drag of 1.5 is too short to lean at all. Each direction covers 45 degrees, so 20 is still
    // right, being below 22.5, and 71 is already up, being above 67.5.
    struct
    {
        float Degrees, Length;
        Vec2 Lean;
    } cases[] = {{0, 1.5f, {}},    {0, 30, {1, 0}},     {20, 30, {1, 0}},   {45, 30, {1, 1}},
                 {71, 30, {0, 1}}, {135, 500, {-1, 1}}, {180, 30, {-1, 0}}, {300, 30, {1, -1}}};
    for (auto& [degrees, length, lean] : cases)
        EXPECT_EQ(LeanAt(degrees, length), lean) << degrees;
    EXPECT_NEAR(Get<Transform>("Stick/Image_Stick")->LocalPosition().Length(), 30, 0.01f);
    LeanAt(135, 500);
    EXPECT_NEAR(Get<Transform>("Stick/Image_Stick")->LocalPosition().Length(), 40, 0.01f) << "no further than the base";
    // With a frame between push and release the lean is gone at once. Without it the push would
    // still count.
    Frames();
    _stick->OnEndDrag({});
    EXPECT_EQ(_stick->Lean(), Vec2());
}

// A slow machine learns of both at once.
TEST_F(JoyStickTest, APushThatIsOverCountsForAFrame)
{
    LeanAt(0, 30);
    _stick->OnEndDrag({});
    EXPECT_EQ(_stick->Lean(), Vec2(1, 0));
    Frames();
    EXPECT_EQ(_stick->Lean(), Vec2());
    // Pressed and released before any frame, the key must still give one frame of lean.
    Input::PutKey(EKey::Left, true);
    Input::PutKey(EKey::Left, false);
    Frames();
    EXPECT_EQ(_stick->Lean(), Vec2(-1, 0));
    Frames();
    EXPECT_EQ(_stick->Lean(), Vec2());
}

TEST_F(JoyStickTest, KeysMoveTheSameKnob)
{
    Input::PutKey(EKey::Up, true);
    Input::PutKey(EKey('d'), true);
    Frames();
    EXPECT_EQ(_stick->Lean(), Vec2(1, 1));
    Input::PutKey(EKey::Up, false);
    Frames();
    EXPECT_EQ(_stick->Lean(), Vec2(1, 0));
    Input::PutKey(EKey('d'), false);
    Frames();
    EXPECT_EQ(_stick->Lean(), Vec2());
}

} // namespace
