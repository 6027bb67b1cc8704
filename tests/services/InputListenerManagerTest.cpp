/*
 * Feeds touches and mouse moves into Input and compares the callbacks that InputListenerManager
 * makes of them with an exact list, order included. Everything builds listeners that note their
 * calls in _seen, while drags are only counted. Seen empties the list as it reads it, so each
 * expectation covers what happened since the one before.
 */
#include "services/InputListenerManager.h"

#include "services/UIInputBlock.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::IsEmpty;

class InputListenerManagerTest : public Game
{
protected:
    InputListenerManagerTest()
    {
        // The manager has to exist before anything is registered, since registering does not
        // create one.
        InputListenerManager::CreateInstance();
        Show(R"([{"Name": "Row", "Rect": {"Size": [100, 40]}, "Image": {}},
                 {"Name": "Other", "Rect": {"At": [0, 100], "Size": [100, 40]}, "Image": {}}])");
    }

    // The prefix tells several registrations on one object apart. It is copied into each callback,
    // because these run long after this call has returned.
    InputCallback Everything(std::string who = "")
    {
        auto note = [this, who](const char* what) { return [this, who, what] { _seen.push_back(who + what); }; };
        return {.ClickCallBack = note("click"),
                .PressCallBack = note("press"),
                .LongPressCallBack = note("long"),
                .DragCallBack = [this] { _drags++; },
                .PointEnterCallBack = note("enter"),
                .PointExitCallBack = note("exit"),
                .DoubleClickCallBack = note("double"),
                .CancelCallBack = [this, who](EPressState state) { _seen.push_back(who + "end " + EnumText(state)); }};
    }
    std::vector<std::string> Seen() { return std::exchange(_seen, {}); }
    // Time passes after the touch is put, so the seconds belong to that phase: Began with 0.5 is a
    // finger that rests for half a second.
    void Hold(Touch::EPhase phase, Vec2 at, float seconds = 0.02f)
    {
        Input::PutTouch(1, phase, at);
        Seconds(seconds);
    }

    std::vector<std::string> _seen;
    int _drags = 0;
};

TEST_F(InputListenerManagerTest, APressBecomesOneThing)
{
    InputListenerManager::RegisterInputEvent(Find("Row"), Everything(), InputListenerManager::UI);
    Tap("Row");
    EXPECT_THAT(Seen(), ElementsAre("press", "click", "end Click"));
    // A tap right after the first is a double click in place of a second click, not in addition to
    // it.
    Tap("Row");
    EXPECT_THAT(Seen(), ElementsAre("press", "double", "end Double"));

    // The pause keeps the next press from becoming the second half of a double click.
    Seconds(1);
    const Vec2 middle{640, 360};
    Hold(Touch::Began, middle, 0.5f);
    EXPECT_THAT(Seen(), ElementsAre("press", "long"));
    Hold(Touch::Held, middle + Vec2{30, 0});
    Hold(Touch::Ended, middle + Vec2{30, 0});
    // A press that was both held and dragged is ended twice, once for each state.
    EXPECT_THAT(Seen(), ElementsAre("end LongPress", "end Drag"));
    EXPECT_GT(_drags, 0);

    Seconds(1);
    Hold(Touch::Began, middle);
    // This lasts longer than the 0.5 that gave a long press above, but the finger had moved after
    // 0.02.
    Hold(Touch::Held, middle + Vec2{30, 0}, 0.6f);
    Hold(Touch::Ended, middle + Vec2{30, 0});
    EXPECT_THAT(Seen(), ElementsAre("press", "end Drag")) << "what moves is not held";

    Seconds(1);
    Tap("Other");
    Tap("Row");
    EXPECT_THAT(Seen(), ElementsAre("press", "click", "end Click")) << "two objects are no double click";
}

TEST_F(InputListenerManagerTest, TheHighestClassGetsThePress)
{
    auto row = Find("Row");
    // Two registrations meet on the row, its own in SceneTop and one for every RectTransform in
    // UIBase. Both hear the press, SceneTop first, and on release the first gets its click and its
    // end before the second gets anything.
    InputListenerManager::RegisterInputEvent<RectTransform>(Everything("type "), InputListenerManager::UIBase);
    InputListenerManager::RegisterInputEvent(row, Everything("row "), InputListenerManager::SceneTop);
    Ref<SceneObject> during;
    // The selected object has to be read inside the listener, for it is empty again once Tap
    // returns.
    InputListenerManager::RegisterTouchUpEvent(row, [&] { during = InputListenerManager::CurSelectObject(); });
    // This one must stay silent: the list below has no "again", and during shows that the earlier
    // listener was the one called.
    InputListenerManager::RegisterTouchUpEvent(row, [&] { _seen.push_back("again"); });
    Tap("Row");
    EXPECT_THAT(Seen(),
                ElementsAre("row press", "type press", "row click", "row end Click", "type click", "type end Click"));
    EXPECT_EQ(during, row);
    EXPECT_FALSE(InputListenerManager::CurSelectObject());
    EXPECT_EQ(InputListenerManager::CurTopClickObj(), row);

    InputListenerManager::UnInputRegister<RectTransform>();
    Find("Other")->Add<UIInputBlock>();
    InputListenerManager::RegisterInputEvent(Find("Other"), Everything("other "), InputListenerManager::SceneTop);
    Tap("Other");
    EXPECT_THAT(Seen(), ElementsAre("other press", "other click", "other end Click"))
        << "a block keeps nothing from its own object";
    // Other now covers the row, whose listeners are still registered, so only the block can keep
    // them quiet.
    Find("Other")->Rect()->SetLocalPosition({});
    Tap("Other");
    for (auto& line : Seen())
        EXPECT_FALSE(line.starts_with("row")) << "the block lies before the row";
}

// Somebody holds the stick and taps with the other thumb.
TEST_F(InputListenerManagerTest, AFingerThatRestsKeepsNothingFromTheOthers)
{
    InputListenerManager::RegisterInputEvent(Find("Row"), Everything("row "), InputListenerManager::UI);
    InputListenerManager::RegisterTouchUpEvent(Find("Row"), [&] { _seen.push_back("up"); });
    Input::PutTouch(2, Touch::Began, {100, 100});
    Seconds(1);
    for (int taps = 0; taps < 2; ++taps) {
        Tap("Row");
        EXPECT_THAT(Seen(), ElementsAre("row press", "row click", "row end Click", "up"));
        Seconds(1);
    }
    Input::PutTouch(2, Touch::Ended, {100, 100});
    Frames(2);
    // The touch-up listener of the row also hears the resting finger lift, though that finger
    // never lay on the row.
    EXPECT_THAT(Seen(), ElementsAre("up"));
}

TEST_F(InputListenerManagerTest, WhatAFingerRestsOnIsNotChosenByAnother)
{
    InputListenerManager::RegisterInputEvent(Find("Row"), Everything(), InputListenerManager::UI);
    Input::PutTouch(1, Touch::Began, {640, 360});
    Frames(2);
    Input::PutTouch(2, Touch::Began, {100, 100});
    Frames(2);
    // The second finger ends the press of the first with the state None, and no click comes of it.
    EXPECT_THAT(Seen(), ElementsAre("press", "end None"));
}

TEST_F(InputListenerManagerTest, ListenersMayGoWhileTheyAreCalled)
{
    auto row = Find("Row");
    InputListenerManager::RegisterTouchUpEvent(row, [&] { _seen.push_back("up"); });
    // The click destroys the row while its listeners are being called, and the touch-up that would
    // come next must then stay away.
    InputListenerManager::RegisterInputEvent(row, {.ClickCallBack = [row = Weak<SceneObject>(row)] { row->Destroy(); }},
                                             InputListenerManager::UI);
    Tap("Row");
    EXPECT_THAT(Seen(), IsEmpty());
    Tap("Other");
    EXPECT_THAT(Seen(), IsEmpty());

    // Without a manager nobody minds.
    InputListenerManager::DestroyInstance();
    InputListenerManager::RegisterInputEvent(Find("Other"), Everything(), InputListenerManager::UI);
    EXPECT_FALSE(InputListenerManager::GetSelectObject<RectTransform>());
    // Asked last, so that it also shows that neither call above brought a new manager into being.
    EXPECT_FALSE(InputListenerManager::HasInstance());
}

TEST_F(InputListenerManagerTest, HoversTheTopmostAlone)
{
    InputListenerManager::RegisterSelectEvent(Find("Row"), Everything("row "), InputListenerManager::UI);
    Input::PutMouse({640, 360});
    Frames(2);
    EXPECT_THAT(Seen(), ElementsAre("row enter"));
    EXPECT_EQ(InputListenerManager::GetSelectObject<RectTransform>(), Find("Row"));
    Find("Other")->Rect()->SetLocalPosition({});
    Frames(2);
    // The mouse has not moved. Other has no listeners, yet by covering the row it takes the hover
    // away.
    EXPECT_THAT(Seen(), ElementsAre("row exit"));
}
