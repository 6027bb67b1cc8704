/*
 * Plays story steps and timelines, written as JSON, in a staged room and checks what a player
 * would meet: words over heads, the dark, the camera, effects and people. The fixture builds the
 * screens these steps draw on and reads the outcome back from the live scene rather than from the
 * steps. Some steps are run to their end at once, while others are entered as a task, so that a
 * test can wait, tap and look while the step is still going. Words, dark and panels compete for
 * the same screen and the same taps, so many tests compare the sorting orders of their canvases or
 * count which tap removes what. Entries such as #greeted leave a word behind, and the order of
 * those words shows which parts of a script ran.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "core/objects/PoolResManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/draw/Window.h"
#include "engine/motion/Timeline.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "map/people/MapNpcLink.h"
#include "model/records/UnitRecordData.h"
#include "services/InputListenerManager.h"
#include "story/TimeLineControl.h"
#include "story/UINarratorPanel.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Scenes in a room: steps that stage them, and a timeline on which they play by themselves.
class PlotTest : public Script
{
protected:
    // The root comes first, then the input listener and the pool, then the panels. Said searches
    // below the pool manager and IsDark looks inside the screen tip panel, so both must stand
    // before a test uses these helpers. Panels that only some tests need are created in those
    // tests.
    PlotTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(PoolResManager::CreateInstance());
        Finish(UIScreenTipPanel::CreateInstance());
        Finish(UIMapEventPanel::CreateInstance());
    }
    // The time scale is static and outlives the fixture. The first test leaves its loop at a scale
    // of 3, and without this reset the waits of the next test would no longer fit its steps.
    ~PlotTest() override { Time::SetScale(1); }

    // The room keeps only a weak handle to its art, so it is locked anew on each call and a test
    // that loads a game gets the art of that moment.
    static Ref<BaseArtRoom> Yard() { return Room("yard")->RoomArt.Lock(); }
    // This path starts at the owner of the room's art. The tracks of a timeline start one level
    // lower, at the TimeLine object that carries the director, and call the same letter
    // ArtRoot/Letter.
    static Ref<SceneObject> Letter() { return Yard()->Owner()->Find("TimeLine/ArtRoot/Letter"); }
    // Puts a timeline on the room's own director and starts it from the beginning. Clips name
    // people and contents by key, so the director gets its tables first: "keeper" is Tamsin and
    // "question" is plot data that leaves the word "asked". A key that is in neither table, such
    // as "nobody", stays unresolved on purpose.
    Ref<TimelineDirector> Play(const std::string& timeline)
    {
        // A second call finds the director of the first one and only replaces its contents, which
        // is why the time is set back to 0 below.
        auto director = Yard()->TimeLine->Owner()->GetOrAdd<TimelineDirector>();
        director->References["keeper"] = Tamsin()->Owner();
        director->Assets["question"] = Read<DataAsset>(R"({"$type": "MapPlotData", "Funcs": [#asked]})");
        director->Asset = Read<Timeline>(timeline);
        director->SetTime(0);
        return director;
    }
    // What is said above their heads right now.
    std::string Said()
    {
        // Joins the first group of each active bubble without a separator. An empty result
        // therefore means that nobody speaks, and two bubbles at once give a run-on string that
        // fails an exact comparison, so the tests also notice words that were said twice. Later
        // groups of a long text are not included.
        std::string all;
        for (auto& bubble : PoolResManager::Instance()->Owner()->AllInChildren<UIDialogBoxElement>())
            if (bubble->IsActive && !bubble->GroupArr.empty())
                all += bubble->GroupArr.front();
        return all;
    }
    // Press and release share one touch id and one place, so they make a tap and not a drag. The
    // frames after each phase let the input be seen before the next one replaces it, and let its
    // effect arrive before the caller looks.
    void TapTheScreen()
    {
        for (auto phase : {Touch::Began, Touch::Ended}) {
            Input::PutTouch(1, phase, {300, 200});
            Frames(2);
        }
    }
    // Asks whether the overlay object is switched on, whatever its colour, so a pale tint counts
    // as well. The panel has an IsDark of its own, and the tests that care whether the screen is
    // really covered ask that one.
    bool IsDark() { return Find("UIScreenTipPanel/Anim_Content/Content/Trans_White")->IsActiveInTree(); }
};

} // namespace

// Plays one timeline at normal and at triple speed and expects the same events at the same points
// of its own time. The waits are divided by the speed: 0.9 seconds of timeline take 0.9 seconds at
// scale 1 and 0.3 at scale 3.
TEST_F(PlotTest, ATimelineGoesAtThePaceOfTheGame)
{
    for (float speed : {1.0f, 3.0f}) {
        // The letter rises evenly from 0 to 3 in three seconds, so its height can be read as the
        // time of the timeline. The words come at 1 and the dark at 2.
        Play(R"({"$type": "Timeline",
            "Tracks": [{"Path": "ArtRoot/Letter", "Property": "Y", "Ease": "Linear", "Keys": [[0, 0], [3, 3]]}],
            "Clips": [{"$type": "DialogBoxClip", "At": 1, "Length": 1, "Data": {"Target": "keeper", "DialogData": {"Des": "Late.", "Time": 0.3}}},
                      {"$type": "ScreenTipClip", "At": 2, "Length": 0.2, "Data": {"WaitTime": 0.1}}]})");
        Time::SetScale(speed);
        for (int turn = 0; turn < 2; ++turn) { // a script sets it back, and all of it happens again
            // The first wait ends at 0.9, just before the words at 1. The next adds 0.6 and ends
            // at 1.5, where the words are up, the letter is halfway at 1.5 and the dark is still
            // half a second off. The tolerance allows for the frame in which the look happens to
            // fall.
            Seconds(0.9f / speed);
            EXPECT_EQ(Said(), "");
            Seconds(0.6f / speed);
            EXPECT_EQ(Said(), "Late.");
            EXPECT_NEAR(Letter()->Trans()->LocalPosition().Y, 1.5f, 0.07f);
            EXPECT_FALSE(IsDark());
            Until([&] { return IsDark(); }, 1 / speed);
            // Two more seconds from the dark at 2 lead to about 4, past the last key at 3, so the
            // letter must rest exactly on its final value and everything shown must be gone.
            Seconds(2 / speed);
            EXPECT_EQ(Letter()->Trans()->LocalPosition().Y, 3);
            EXPECT_TRUE(Said().empty() && !IsDark());
            Run(R"({"$type": "SetPlotTimelineValueOption"})");
        }
    }
}

// A timeline keeps running whatever its clips open. The question and the words here would each
// hold up a script, yet the clips after them must still have their turn.
TEST_F(PlotTest, ATimelineNeverWaits)
{
    auto director = Play(R"({"$type": "Timeline", "Length": 1, "Clips": [
        {"$type": "EventPanelClip", "At": 0.1, "Length": 0.1, "Data": {"Content": "question"}},
        {"$type": "DialogBoxClip", "At": 0.2, "Length": 0.1, "Data": {"Target": "keeper", "DialogData": {"Des": "Is a place laid?"}}},
        {"$type": "DialogBoxClip", "At": 0.3, "Length": 0.1, "Data": {"Target": "nobody", "DialogData": {"Des": "?"}}}]})");
    // With a length of 1 the loop passes the words at 0.2, 1.2 and 2.2 within the 2.5 seconds
    // waited. Were they said each time, Said would return the sentence more than once in a row.
    director->AtEnd = ETimelineEnd::Loop;
    Seconds(2.5f);
    EXPECT_EQ(Said(), "Is a place laid?") << "said once, and not over again while it stands there";
    // The third clip is aimed at a key the director doesn't know. That leaves a line in the log,
    // and it can only be there if the clips before it didn't stop the timeline.
    EXPECT_THAT(Lines(), Contains(HasSubstr("knows no \"nobody\"")));
}

// What a timeline asks must act on the same place as a script's own question. The step in the
// event content saves a record, and that record has to turn up at the well, which the timeline
// itself never mentions.
TEST_F(PlotTest, AQuestionOfATimelineIsThatOfTheScript)
{
    auto director = Play(R"({"$type": "Timeline", "Length": 1, "Clips": [
        {"$type": "EventPanelClip", "At": 0.5, "Length": 0.1, "Data": {"Content": "question"}}]})");
    // Takes the place of the plot data that Play put there. The clip looks for it at 0.5, so there
    // is time to exchange it after the start.
    director->Assets["question"] =
        Read<DataAsset>(R"({"$type": "MapPlotData", "Content": {"IsUseRealScene": true, "Contents": [
        {"TriggerContents": [{"$type": "SaveRecordOption", "ElementKey": "asked", "RecordType": "Element"}], "IsConfirmClose": true}]}})");
    // Only lets time pass: three seconds are enough for the clip at 0.5 to open its content, and
    // for the content to save and to close by itself.
    Run(R"({"$type": "DelayOption", "Duration": 3})");
    EXPECT_THAT(Node("well")->ViewData()->Records, SizeIs(1));
}

// One step holds a whole conversation, and its entries follow each other. The second speaker
// doesn't exist, so his words are passed over, but the options attached to him still run. The
// third entry also turns Tamsin to the left, and the last one shows a feeling instead of words.
TEST_F(PlotTest, PeopleTalkInTurn)
{
    auto talk = Read<BaseOption>(R"({"$type": "NpcEachDialogOption", "Dialogs": [
        {"NpcKey": "tamsin", "Data": {"Des": "Good evening.", "Time": 0.5}, "Opts": [#greeted]},
        {"NpcKey": "nobody", "Data": {"Des": "...", "Time": 0.5}, "Opts": [#silent]},
        {"NpcKey": "tamsin", "Dir": "Left", "Data": {"Des": "Tea?", "Time": 0.5}},
        {"NpcKey": "tamsin", "ShowType": "Expression", "Expression": "Doubt"}]})");
    auto told = talk->Enter(Node("well"), true);
    Seconds(0.5f);
    EXPECT_EQ(Said(), "Good evening.");
    Until([&] { return Said() == "Tea?"; });
    // Both words are there by the time "Tea?" appears, so the options of an entry are done before
    // the next entry speaks, in the order of the list.
    EXPECT_THAT(Words(), ElementsAre("greeted", "silent"));
    EXPECT_EQ(Tamsin()->Dir, ERoleDir::Left);
    Finish(std::move(told));
    EXPECT_EQ(Said(), "");
}

// Bubbles come from a pool, and hers may be his by the time she is gone.
TEST_F(PlotTest, WhoeverGoesTakesOnlyHisOwnWordsAlong)
{
    // Her feeling takes a bubble too, though it has no words in it.
    Forget(Tamsin()->Model->ShowExpression(EExpression::Doubt));
    Seconds(0.5f);
    // She goes in two steps, hidden here and deleted further down, with his words in between.
    // Whatever the deletion still cleans up on her behalf may by then belong to him, and must be
    // left alone.
    Tamsin()->Owner()->SetActive(false);
    Frames(3);
    Forget(BattleHelper::MapHero()->Model->ShowDialog({.Des = "Where is she?"}, true));
    Seconds(2.5f);
    EXPECT_EQ(Said(), "Where is she?");
    Tamsin()->Owner()->Get<MapNpcLink>()->DeleteModel();
    Frames(3);
    EXPECT_EQ(Said(), "Where is she?");
}

// The hero speaks the same sentence from within a switch of screens, a black screen and an event
// panel, and at last over a first person view. Each time the bubble has to come up and a tap has
// to end it, or the step would never finish.
TEST_F(PlotTest, WordsAreHeardOverWhateverCoversTheMap)
{
    Finish(UIFirstPersonPanel::CreateInstance());
    const std::string speak = R"({"$type": "HeroShowDialogOption", "Data": {"Des": "So far down."}})";
    const std::string steps[] = {
        R"({"$type": "SwitchScreenOption", "Opts": [)" + speak + "]}",
        R"({"$type": "ShowBlackScreenOption", "Des": "Late.", "DelayTime": 0.5, "IsClickBack": false, "Opts": [)" + speak +
            "]}",
        R"({"$type": "ShowContentOption", "Data": {"IsNoMoveCamera": true, "Contents": [{"IsConfirmClose": true, "TriggerContents": [)" +
            speak + "]}]}}",
        speak, // over the view
    };
    // The bare sentence is the last entry and has no cover of its own, so the view is opened for
    // it first. It stays open afterwards, which is why this case has to come last.
    for (auto& step : steps) {
        SCOPED_TRACE(step);
        if (step == speak)
            Run(R"({"$type": "ShowFirestPersonPanel", "FirstPersonElement": "GameModule/Chapter1/Prefabs/ViewBelow"})");
        auto told = Read<BaseOption>(step)->Enter(Node("well"), true);
        Until([&] { return Said() == "So far down."; });
        Seconds(2);
        // The sentence has no time set and stays until it is read. This tap reads it, and only
        // then can the task below come to its end.
        TapTheScreen();
        Finish(std::move(told));
        // Clears away what is left of the dark, so that the next cover starts from a bright
        // screen.
        UIScreenTipPanel::Instance()->Close();
    }
}

// The reverse of the test before: here the words are up first and wait for a tap while something
// opens over the map. The bubble has to stay above each panel that comes later, not only above
// those it found there.
TEST_F(PlotTest, WhateverOpensHidesNoWordsThatWait)
{
    Finish(UIFirstPersonPanel::CreateInstance());
    Forget(BattleHelper::MapHero()->Model->ShowDialog({.Des = "So far down."}, true));
    Seconds(2);
    for (auto& [step, panel] :
         {std::pair(R"({"$type": "ShowFirestPersonPanel", "FirstPersonElement": "GameModule/Chapter1/Prefabs/ViewBelow"})",
                    "UIFirstPersonPanel"),
          {R"({"$type": "ShowBlackScreenOption", "Des": "Late."})", "UIScreenTipPanel"}}) {
        // Neither step is finished or closed, so the black screen opens with the view still there,
        // and the same bubble has to stay on top of both.
        Forget(Read<BaseOption>(step)->Enter(Node("well"), true));
        Seconds(1);
        EXPECT_GT(Get<Canvas>("UIDialogBoxElement")->SortingOrder, Get<Canvas>(panel)->SortingOrder) << panel;
    }
}

// Words and a dark text that both wait for a tap are read one after the other. The words go first
// in either order of arrival, as they are drawn on top.
TEST_F(PlotTest, OneTapTakesOneText)
{
    auto say = [] { Forget(BattleHelper::MapHero()->Model->ShowDialog({.Des = "So far down."}, true)); };
    auto darken = [] {
        Forget(Read<BaseOption>(R"({"$type": "ShowBlackScreenOption", "Des": "Late."})")->Enter(Node("well"), true));
    };
    for (bool isSaidFirst : {true, false}) {
        isSaidFirst ? say() : darken();
        Seconds(2);
        isSaidFirst ? darken() : say();
        Seconds(2);
        EXPECT_EQ(Said(), "So far down.");
        TapTheScreen();
        // The panel still running after the first tap shows that the tap ended with the bubble and
        // didn't reach the text behind it.
        EXPECT_TRUE(Said().empty() && UIScreenTipPanel::Instance()->IsRun);
        TapTheScreen();
        EXPECT_FALSE(UIScreenTipPanel::Instance()->IsRun);
        // Gives the dark time to go, so that the second pass, with the order reversed, begins on a
        // bright screen.
        Seconds(1.5f);
    }
}

// A narrator waits for a tap of his own, and then a black screen covers him. The first tap may end
// only what the player sees, the dark text. The narrator must still be open when it is light
// again, and the second tap is his.
TEST_F(PlotTest, ATapOnTheDarkTakesNothingThatItHides)
{
    Finish(UINarratorPanel::CreateInstance());
    auto narrator = UINarratorPanel::Instance();
    Forget(narrator->Open("Something knocks.", nullptr, ESpeakerRole::None));
    Seconds(2);
    Forget(Read<BaseOption>(R"({"$type": "ShowBlackScreenOption", "Des": "Late."})")->Enter(Node("well"), true));
    Seconds(2);
    TapTheScreen();
    // The dark takes a while to fade. The second tap has to come after that, or it would still
    // fall on the dark.
    Seconds(1.5f);
    EXPECT_TRUE(narrator->IsOpen && !UIScreenTipPanel::Instance()->IsDark());
    TapTheScreen();
    EXPECT_FALSE(narrator->IsOpen);
}

// The counterpart of the test before. With an alpha of 0.25 the narrator can still be seen through
// the red, so the tap is his and closes him, while the overlay stays as it was.
TEST_F(PlotTest, ATintHidesNothingAndTakesNoTap)
{
    Finish(UINarratorPanel::CreateInstance());
    auto narrator = UINarratorPanel::Instance();
    Forget(narrator->Open("Something knocks.", nullptr, ESpeakerRole::None));
    Seconds(2);
    Forget(UIScreenTipPanel::Instance()->AutoShowScreen(9, {0.5f, 0, 0, 0.25f}));
    Seconds(0.5f);
    TapTheScreen();
    EXPECT_TRUE(IsDark());
    EXPECT_FALSE(narrator->IsOpen);
}

// Words spoken in the dark are lifted above it. When a dice roll interrupts the dark, the same
// bubble has to drop below the dice panel again, or it would cover what the player must press, and
// it has to stay low once the script is over.
TEST_F(PlotTest, WordsFromTheDarkAreAmongTheOthersInTheLight)
{
    Finish(UIDicePanel::CreateInstance());
    auto order = [&](const std::string& path) { return Find(path)->Get<Canvas>()->SortingOrder; };
    // Ends inside the list of options. Each pass adds the steps and closes the brackets.
    const std::string dark =
        R"({"$type": "ShowBlackScreenOption", "Des": "Late.", "DelayTime": 0.5, "IsClickBack": false, "Opts": [)";
    // Once with a time of 0 and once with 20, which outlasts both the delay of 1 and the roll. The
    // hero's step doesn't block, so the script reaches the dice while his words may still stand.
    for (float time : {0, 20}) {
        auto told =
            Read<BaseOption>(
                dark +
                Format(R"({"$type": "HeroShowDialogOption", "IsUnBlock": true, "Data": {"Des": "Who rolls?", "Time": {0}}},
            {"$type": "DelayOption", "Duration": 1}, {"$type": "DiceCheckOption", "CheckSkillId": "Listen"}]})",
                       time))
                ->Enter(Node("well"), true);
        Until([&] { return Said() == "Who rolls?"; });
        EXPECT_GT(order("UIDialogBoxElement"), order("UIScreenTipPanel"));
        Until([] { return UIDicePanel::Instance()->IsOpen; });
        Frames(3);
        EXPECT_LT(order("UIDialogBoxElement"), order("UIDicePanel")) << "it is light while he rolls";
        UIDicePanel::Instance()->Close();
        Finish(std::move(told));
        Seconds(1.5f);
        EXPECT_LT(order("UIDialogBoxElement"), order("UIDicePanel"));
        // Both passes say the same sentence. Without taking it down here, the wait at the top of
        // the second pass could be satisfied by the bubble of the first.
        BattleHelper::MapHero()->Model->Words()->UnInstall();
    }
}

// A roll lights the dark only for as long as it lasts. The delay of 5 after it keeps the black
// screen going, and words with a time of 20 outlive the roll, so they have to rise above the dark
// once more when it returns.
TEST_F(PlotTest, WordsFromTheDarkOutliveARoll)
{
    Finish(UIDicePanel::CreateInstance());
    auto order = [&](const std::string& path) { return Find(path)->Get<Canvas>()->SortingOrder; };
    Forget(Read<BaseOption>(
               R"({"$type": "ShowBlackScreenOption", "Des": "Late.", "DelayTime": 0.5, "IsClickBack": false, "Opts": [
        {"$type": "HeroShowDialogOption", "IsUnBlock": true, "Data": {"Des": "Who rolls?", "Time": 20}},
        {"$type": "DiceCheckOption", "CheckSkillId": "Listen"}, {"$type": "DelayOption", "Duration": 5}]})")
               ->Enter(Node("well"), true));
    Until([] { return UIDicePanel::Instance()->IsOpen; });
    Seconds(1);
    UIDicePanel::Instance()->Close();
    // One second after the roll falls well within the delay of 5, so the dark is back and the
    // order of the two canvases means something.
    Seconds(1);
    EXPECT_EQ(Said(), "Who rolls?");
    EXPECT_GT(order("UIDialogBoxElement"), order("UIScreenTipPanel"));
}

// A dark that fades out still covers everything. The settings stay below it until it is gone, and
// words that begin during the fade don't belong to the dark and must not be lifted above it.
TEST_F(PlotTest, NothingShinesThroughADarkThatEnds)
{
    Finish(UISetAndTimeCtrlPanel::CreateInstance());
    auto order = [&](const std::string& path) { return Find(path)->Get<Canvas>()->SortingOrder; };
    auto told =
        Read<BaseOption>(R"({"$type": "ShowBlackScreenOption", "Des": "Late.", "DelayTime": 0.5, "IsClickBack": false})")
            ->Enter(Node("well"), true);
    Seconds(0.5f);
    EXPECT_LT(order("UISetAndTimeCtrlPanel"), order("UIScreenTipPanel"));
    Finish(std::move(told));
    Forget(BattleHelper::MapHero()->Model->ShowDialog({.Des = "Who was that?"}, true));
    Until([&] { return Said() == "Who was that?"; });
    // The step is over but its dark is still fading. The comparison below is only worth something
    // in this short while, so the test stops here if the dark has already gone.
    ASSERT_TRUE(UIScreenTipPanel::Instance()->IsDark());
    EXPECT_LT(order("UIDialogBoxElement"), order("UIScreenTipPanel"));
    Seconds(1);
    EXPECT_GT(order("UISetAndTimeCtrlPanel"), order("UIScreenTipPanel"));
}

// A bubble follows its speaker but has to stay whole on the screen. Tamsin is put at the left, the
// right and the top edge and far below the bottom, with a sentence long enough to need a wide box.
TEST_F(PlotTest, WhoeverStandsAtTheEdgeIsHeardInFull)
{
    auto camera = Camera::Main();
    // The height at which she stands on the screen, so that the left and right edges move her only
    // sideways.
    const float floor = camera->WorldToScreen(Tamsin()->Trans()->Position()).Y;
    const auto width = static_cast<float>(Window::Width()), height = static_cast<float>(Window::Height());
    for (Vec3 edge : {Vec3{0, floor, 0}, {width, floor, 0}, {width / 2, height, 0}, {width / 2, -height, 0}}) {
        Tamsin()->Trans()->SetPosition(Vec3(camera->ScreenToWorld(edge).Flat()));
        auto said =
            Tamsin()->Model->ShowDialog({.Time = 1, .Des = "The lake is two steps higher, and nobody mentions it."}, true);
        Seconds(1);
        auto screen = Find("UIDialogBoxElement")->Rect(), words = Find("Trans_common_content/ImageSwitch_noheadbg")->Rect();
        const Rect box = words->LocalRect();
        // Two opposite corners are enough: if the lower left and the upper right of an upright box
        // lie inside the canvas, so does the rest.
        for (Vec3 corner : {Vec3{box.X, box.Y, 0}, {box.Right(), box.Top(), 0}})
            EXPECT_TRUE(screen->ContainsWorld(words->ToWorld(corner))) << edge.X << ", " << edge.Y;
        Finish(std::move(said));
    }
}

// A script that doesn't wait for his first words goes on to his next.
TEST_F(PlotTest, NobodySaysTwoThingsAtOnce)
{
    // The step returns at once while its words have five seconds to stand. The next sentence comes
    // after one, and must replace them instead of adding a second bubble.
    Run(R"({"$type": "HeroShowDialogOption", "IsUnBlock": true, "Data": {"Des": "Listen.", "Time": 5}})");
    Seconds(1);
    auto said = BattleHelper::MapHero()->Model->ShowDialog({.Time = 1, .Des = "Nothing."}, true);
    Seconds(1);
    EXPECT_EQ(Said(), "Nothing.");
    Finish(std::move(said));
    // The sentence that was cut off doesn't come back once the newer one has ended.
    EXPECT_EQ(Said(), "");

    // Without a time the words wait for the reader, and nothing later may replace them. A feeling
    // passes meanwhile, and two more sentences line up behind.
    Run(R"({"$type": "HeroShowDialogOption", "IsUnBlock": true, "Data": {"Des": "Well?"}})");
    Finish(BattleHelper::MapHero()->Model->ShowExpression(EExpression::Doubt));
    auto answer = BattleHelper::MapHero()->Model->ShowDialog({.Time = 1, .Des = "Well."}, true);
    auto last = BattleHelper::MapHero()->Model->ShowDialog({.Time = 1, .Des = "So."}, true);
    // Three seconds are more than the two waiting sentences need together, at one second each.
    // That neither has been lost shows further down: their time starts only when they are shown.
    Seconds(3);
    EXPECT_EQ(Said(), "Well?") << "until it is read";
    // The touch is in a corner of the screen, since the words can be tapped away from anywhere.
    for (auto phase : {Touch::Began, Touch::Ended}) {
        Input::PutTouch(1, phase, {5, 5});
        Frames(2);
    }
    Seconds(0.5f);
    EXPECT_EQ(Said(), "Well.");
    Finish(std::move(answer));
    Seconds(0.5f);
    EXPECT_EQ(Said(), "So.");
    Finish(std::move(last));
}

// A feeling has a bubble of its own beside the words of the same person. Near the top and in the
// upper corners there is little room, and still neither may cover the other or leave the screen.
TEST_F(PlotTest, WhatSomebodyFeelsHidesNoWords)
{
    auto model = Tamsin()->Model.Lock();
    auto camera = Camera::Main();
    const auto width = static_cast<float>(Window::Width()), height = static_cast<float>(Window::Height());
    // These words have no time set, so the same bubble stands through all four places and only the
    // feeling is shown anew.
    Forget(model->ShowDialog({.Des = "The lake is two steps higher, and nobody mentions it."}, false));
    for (Vec3 at : {Vec3{width / 2, height / 2, 0}, {width / 2, height, 0}, {0, height, 0}, {width, height, 0}}) {
        Tamsin()->Trans()->SetPosition(Vec3(camera->ScreenToWorld(at).Flat()));
        auto felt = model->ShowExpression(EExpression::Doubt);
        Seconds(1);
        auto words = Find("Trans_common_content")->Rect(), feeling = Find("Trans_Expression/Anim_Expression")->Rect();
        // Gives the lower left or, if far, the upper right corner in world coordinates, so that
        // boxes with different parents can be compared.
        auto corner = [](const Ref<RectTransform>& of, bool isFar) {
            const Rect box = of->LocalRect();
            return of->ToWorld(isFar ? Vec3{box.Right(), box.Top(), 0} : Vec3{box.X, box.Y, 0});
        };
        const Vec3 low = corner(feeling, false), high = corner(feeling, true), from = corner(words, false),
                   to = corner(words, true);
        // The feeling must lie above the words, or wholly to their right or left. With words from
        // (0, 0) to (4, 2), a feeling that starts at (4, 1) passes by its X, while one from (3, 1)
        // to (5, 3) meets none of the three conditions.
        EXPECT_TRUE(low.Y >= to.Y || low.X >= to.X || high.X <= from.X) << at.X << ", " << at.Y;
        EXPECT_TRUE(Find("UIDialogBoxElement")->Rect()->ContainsWorld(low) &&
                    Find("UIDialogBoxElement")->Rect()->ContainsWorld(high));
        Finish(std::move(felt));
    }
}

// Entering a plot hides the hero only if there is a plot to enter. With one, he is gone while it
// plays and back when the step ends, and the plot is noted in the record.
TEST_F(PlotTest, AScriptEntersAPlot)
{
    Run(R"({"$type": "EnterPlotption", "HideHero": true})");
    EXPECT_TRUE(BattleHelper::MapHero()->Owner()->IsActive()) << "there is no plot";

    // The file has its extension, while the step names it without. The timeline is empty, so all
    // that happens comes from entering and leaving.
    Resources::Give("Plots/Dusk.json", R"({"$type": "Timeline"})");
    auto entered = Read<BaseOption>(R"({"$type": "EnterPlotption", "Res": "Plots/Dusk", "IsBlackSwitch": true,
        "HideHero": true, "IsBlackLeave": true, "IsWaitBlackLeave": true})")
                       ->Enter(Node("well"), true);
    Seconds(3.5f);
    EXPECT_FALSE(BattleHelper::MapHero()->Owner()->IsActive());
    Finish(std::move(entered));
    EXPECT_TRUE(BattleHelper::MapHero()->Owner()->IsActive());
    // The record keeps the bare name: "Plots/Dusk" is noted as "Dusk".
    EXPECT_THAT(BattleHelper::Record()->LookTimelineRecords, ElementsAre("Dusk"));

    // Hiding him by a step on its own is not part of what is saved, so after loading he stands
    // there again.
    Run(R"({"$type": "ActiveHeroModelOption"})");
    SaveAndLoad();
    EXPECT_TRUE(BattleHelper::MapHero()->Owner()->IsActive()) << "whoever hid him is gone";
}

// A script can take an object out of the room for good, and a saved game has to remember it. The
// other way round, an object brought back must not be taken away again by the old entry.
TEST_F(PlotTest, WhatASceneTakesAwayStaysAway)
{
    // Looked up for each check, because an object held across SaveAndLoad could be one of the room
    // before.
    auto lights = [] { return Yard()->Owner()->Find("TimeLine/LightRoot/Atmosphere"); };
    Run(R"({"$type": "AddPlotUnActiveOption", "Paths": ["TimeLine/LightRoot/Atmosphere"]})");
    SaveAndLoad();
    EXPECT_FALSE(lights()->IsActive());
    // Switched on directly and not by a step, so the saved state has to follow what is really in
    // the room.
    lights()->SetActive(true);
    SaveAndLoad();
    EXPECT_TRUE(lights()->IsActive()) << "until somebody brings it back";
}

// Tamsin gets one effect without an end and one that lasts a second. Only the endless one is
// recorded, and both the effect and its record have to go when it is deleted.
TEST_F(PlotTest, EffectsEndWhenTheyShould)
{
    const std::string show = R"({"$type": "ShowFXToNodeOption", "Fx": "Effect/Prefabs/FXSplash", "NpcKey": "tamsin")";
    // Counts the effects that still exist beside the records that would bring them back. The list
    // may keep handles whose effect is gone, so its size alone says nothing, and each handle is
    // tested.
    auto left = [] {
        int count = 0;
        for (auto& effect : Tamsin()->FxList)
            count += bool(effect);
        return std::pair(count, Tamsin()->ViewData()->FxRecords.size());
    };
    Run(show + "}");
    Run(show + R"(, "Duartion": 1, "IsUnBlock": true})");
    // The endless effect was shown first and so stands at the front. It is held to make sure that
    // it is the timed one that ends at 1.1 seconds.
    auto first = Tamsin()->FxList.front();
    EXPECT_EQ(left(), std::pair(2, size_t(1)));
    Seconds(1.1f);
    EXPECT_EQ(left(), std::pair(1, size_t(1)));
    EXPECT_TRUE(first) << "the other one had its time";
    Run(R"({"$type": "DeletFXOption", "IsClear": true})", Tamsin());
    EXPECT_EQ(left(), std::pair(0, size_t(0)));
    // With no record left, loading has nothing to restore. A record forgotten by the deletion
    // would show here as an effect that returns.
    SaveAndLoad();
    EXPECT_EQ(left(), std::pair(0, size_t(0)));
}

// No script may leave the player before a black screen with nothing to do. A failing step has to
// give the light back, and a step that waits for a tap has to be reachable although it was started
// in the dark.
TEST_F(PlotTest, NobodyStaysInTheDark)
{
    // The middle step fails, so "b" is never reached. The dark around it must lift all the same,
    // and the failure is reported exactly once.
    EXPECT_THAT(Run(R"({"$type": "SwitchScreenOption", "Opts": [#a, {"$type": "AddEventContentOption"}, #b]})"),
                ElementsAre("a"));
    Seconds(0.3f);
    EXPECT_FALSE(IsDark());
    EXPECT_THAT(Errors(), SizeIs(1));

    // Whatever waits for a tap can be touched.
    Finish(UIDicePanel::CreateInstance());
    Finish(UINarratorPanel::CreateInstance());
    // Each row has a step that waits for the player, the sign that it is ready, and the place to
    // tap. For the dice both are the same button.
    constexpr const char* asked[][3] = {
        {R"({"$type": "ShowContentOption", "Data": {"IsNoMoveCamera": true, "Contents": [{"ShowStrs": ["Who?"], "IsConfirmClose": true}]}})",
         "Base/Anim_DialogTip", "FrontBlack/Image_TriggerSelect"},
        {R"({"$type": "ShowNarratorOption", "DesKey": "Somebody."})", "Image/Trans_Contiue", "Anim_Content/Image_CloseBtn"},
        {R"({"$type": "DiceCheckOption", "CheckSkillId": "Listen"})", "Trans_ButtonContent/Button_Continue",
         "Trans_ButtonContent/Button_Continue"},
        {R"({"$type": "ShowBlackScreenOption", "Des": "Nobody."})", "Trans_Black/Trans_Next", "Trans_Black/Button_Action"}};
    for (auto& [step, sign, place] : asked)
        for (auto* dark : {R"({"$type": "SwitchScreenOption", "Opts": [)",
                           R"({"$type": "ShowBlackScreenOption", "IsClickBack": false, "Opts": [)"}) {
            // Four steps in two kinds of dark make eight cases. The opening text ends inside a
            // list of options, and the brackets are closed here.
            auto told = Read<BaseOption>(std::string(dark) + step + "]}")->Run(Node("well"));
            // Tapping before the sign is there could be too early for the step to take it as an
            // answer, and the task would then never finish.
            Until([&] { return Find(sign)->IsActiveInTree(); });
            Tap(place);
            Finish(std::move(told));
        }
    // Also what is there at once.
    auto told =
        Read<BaseOption>(
            R"({"$type": "ShowContentOption", "Data": {"IsNoMoveCamera": true, "Contents": [{"IsConfirmClose": true, "TriggerContents": [
        {"$type": "SwitchScreenOption", "Opts": [{"$type": "AddEventContentOption", "Str": "Down."}]}]}]}})")
            ->Run(Node("well"));
    // Here the panel was open before the dark began, and the line is added to it from within. Its
    // sign still has to come up where it can be tapped.
    Until([&] { return Find("Base/Anim_DialogTip")->IsActiveInTree(); });
    Tap("FrontBlack/Image_TriggerSelect");
    Finish(std::move(told));

    // Who leads into the dark doesn't light it.
    Forget(
        Read<BaseOption>(
            R"({"$type": "ShowContentOption", "Data": {"IsNoMoveCamera": true, "Contents": [{"ShowStrs": ["Down."], "TriggerContents": [
        {"$type": "SwitchScreenOption", "EnterTime": 0, "Opts": [{"$type": "DelayOption", "Duration": 9}]}]}]}})")
            ->Run(Node("well")));
    // This time the panel itself starts the switch and only stands behind it. It waits for
    // nothing, so it is no reason to lift the dark, which the delay of 9 keeps up.
    Seconds(4);
    EXPECT_TRUE(UIMapEventPanel::Instance()->IsShown() && IsDark());
    Finish(UIMapEventPanel::Instance()->Close());
    // Lets the delay of the forgotten script run out, so that the dark checked below is a new one.
    Seconds(9);
    // The same rule for a fight: its content is there when the switch begins, and the dark must
    // hold nevertheless.
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    Forget(Read<BaseOption>(
               R"({"$type": "SwitchScreenOption", "EnterTime": 0, "Opts": [{"$type": "DelayOption", "Duration": 9}]})")
               ->Run(Node("well")));
    Seconds(1);
    EXPECT_TRUE(IsDark()) << "the fight has ended with it";
    GameWorld::Instance()->FightContent = nullptr;
}

// Each step gives the camera somebody to follow. The steps build on each other: the third names a
// status that doesn't exist, so it must change nothing and leave the camera on Tamsin's head from
// the second. Moving a row changes what the third has to expect.
TEST_F(PlotTest, TheCameraLooksAtWhoeverActs)
{
    auto camera = Yard()->VirtualCam;
    auto hero = BattleHelper::MapHero()->Model->Trans_Center;
    const std::pair<const char*, Ref<Transform>> steps[] = {
        {R"({"$type": "CameraFollowToNodeOption"})", Node("well")->Trans()},
        {R"({"$type": "CameraFollowToNpcOption", "NpcKey": "tamsin", "IsShowHead": true})",
         Tamsin()->Model->Trans_Head.Lock()},
        {R"({"$type": "CameraFollowToNodeOption", "StatusKey": "nowhere", "NodeKey": "well"})",
         Tamsin()->Model->Trans_Head.Lock()},
        {R"({"$type": "BackCameraToHeroOption"})", hero.Lock()},
    };
    for (auto& [step, target] : steps) {
        Run(step);
        EXPECT_EQ(camera->Follow.Lock(), target) << step;
    }
    // Without a flag the step starts the shaking, and the same step with IsActive false ends it.
    Run(R"({"$type": "CameraShakeOption"})");
    EXPECT_TRUE(camera->Noise);
    Run(R"({"$type": "CameraShakeOption", "IsActive": false})");
    EXPECT_FALSE(camera->Noise);
}
