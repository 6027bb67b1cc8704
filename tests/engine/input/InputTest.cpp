/*
 * Puts touches, keys and text into Input as the system would and checks what the game sees after
 * each frame. Events wait until Frames lets frames go by, and one touch shows no more than one of
 * its beginning and end in a frame, so quick taps are spread over several. The mouse comes in
 * through SystemInput as an SDL event and counts as one more touch.
 */
#include "engine/input/Input.h"

#include "engine/input/SystemInput.h"
#include "tests/Game.h"

#include <SDL_events.h>

using testing::ElementsAre;
using testing::Field;

class InputTest : public Game
{
};

TEST_F(InputTest, SeesBeginningAndEndOfTheShortestTap)
{
    // Four events come before a single frame. They are told as a beginning at 10, an end, and then
    // the second beginning at 50, one frame each. The move to 12 gets no frame of its own.
    Input::PutTouch(7, Touch::Began, {10, 10});
    Input::PutTouch(7, Touch::Held, {12, 10});
    Input::PutTouch(7, Touch::Ended, {13, 10});
    Input::PutTouch(7, Touch::Began, {50, 50});
    Frames();
    ASSERT_THAT(Input::Touches(), ElementsAre(Field(&Touch::Phase, Touch::Began)));
    EXPECT_EQ(Input::Position(), (Vec2{10, 10})) << "where it began";
    Frames();
    ASSERT_THAT(Input::Touches(), ElementsAre(Field(&Touch::Phase, Touch::Ended)));
    // A touch that ends is still listed for this frame but no longer counted.
    EXPECT_EQ(Input::TouchCount(), 0);
    Frames();
    ASSERT_THAT(Input::Touches(), ElementsAre(Field(&Touch::Phase, Touch::Began)));
    EXPECT_EQ(Input::Position(), (Vec2{50, 50}));
}

TEST_F(InputTest, TellsTheNewestOfSeveralTouches)
{
    Input::PutTouch(1, Touch::Began, {1, 0});
    Input::PutTouch(2, Touch::Began, {2, 0});
    Frames();
    EXPECT_EQ(Input::TouchCount(), 2);
    EXPECT_EQ(Input::Position(), (Vec2{2, 0}));
    Input::PutTouch(2, Touch::Ended, {2, 0});
    // Once the newer finger is gone, the position goes back to the one that is still down.
    Frames(2);
    EXPECT_EQ(Input::TouchCount(), 1);
    EXPECT_EQ(Input::Position(), (Vec2{1, 0}));
}

// Of fingers that are down while the window goes the system tells nothing more.
TEST_F(InputTest, NobodyHoldsOnToAWindowThatIsGone)
{
    Input::PutTouch(1, Touch::Began, {1, 0});
    Frames();
    Input::PutTouch(2, Touch::Began, {2, 0});
    Input::PutTouchesEnd();
    Input::PutTouch(1, Touch::Began, {7, 0});
    // The second finger has to be seen beginning before both can end, so the ends come in the
    // second frame, each at its last place. Finger 1 touching again waits for the third.
    Frames(2);
    EXPECT_EQ(Input::TouchCount(), 0);
    EXPECT_THAT(Input::Touches(), ElementsAre(Field(&Touch::At, Vec2{1, 0}), Field(&Touch::At, Vec2{2, 0})));
    Frames();
    EXPECT_THAT(Input::Touches(), ElementsAre(Field(&Touch::At, Vec2{7, 0}))) << "it touches again";
}

// Another window hears when the mouse is let go there. A finger is still this one's.
TEST_F(InputTest, TheMouseGoesWithTheFocus)
{
    constexpr int64_t Finger = 7;
    Input::PutTouch(Finger, Touch::Began, {1, 0});
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.state = SDL_PRESSED;
    SystemInput::Handle(event);
    Frames();
    // The finger and the mouse button.
    ASSERT_EQ(Input::TouchCount(), 2);
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SystemInput::Handle(event);
    Frames(2);
    EXPECT_THAT(Input::Touches(), ElementsAre(Field(&Touch::Id, Finger)));
}

TEST_F(InputTest, TellsKeysAndTextInOrder)
{
    Input::PutKey(EKey::M, true);
    Input::PutComposition("ni");
    Frames();
    EXPECT_TRUE(Input::WentDown(EKey::M));
    EXPECT_EQ(Input::Composition(), "ni");
    // The last argument marks a repeat, which must not look like a new press: the key is down but
    // did not go down. PutText also ends the composition.
    Input::PutKey(EKey::M, true, true);
    Input::PutText("你");
    Input::PutKey(EKey::Backspace, true);
    Frames();
    EXPECT_FALSE(Input::WentDown(EKey::M));
    EXPECT_TRUE(Input::IsDown(EKey::M));
    EXPECT_EQ(Input::Composition(), "");
    // The repeated M, the text and Backspace, in the order in which they came. Letting go of a
    // key, below, makes no stroke.
    ASSERT_EQ(Input::Strokes().size(), 3);
    EXPECT_EQ(Input::Strokes()[1].Text, "你");
    Input::PutKey(EKey::M, false);
    Frames();
    EXPECT_FALSE(Input::IsDown(EKey::M));
    EXPECT_TRUE(Input::Strokes().empty());
}
