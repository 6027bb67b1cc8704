/*
 * Walks the hero through the rooms, picks choices from the menu beside him and checks the words,
 * the bag, the records and the menu that follow. Most tests go to a place with Go, choose with Do,
 * read the outcome with Read and look at Menu for what is offered next. Where luck matters,
 * LoadDice puts prepared dice into the game and Dice->Next names the result before the choice is
 * made. Save and Load carry the world through text, which lets a test return to an earlier moment
 * and play it differently.
 */
#include "core/worlds/GameWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/draw/Camera.h"
#include "engine/files/Resources.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SavedTree.h"
#include "map/BattleMapContent.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "map/rooms/BattleRoom.h"
#include "map/rooms/MapData.h"
#include "model/items/BattleShopConfig.h"
#include "model/items/ShopData.h"
#include "tests/battle/LoadedDice.h"
#include "tests/journeys/Shore.h"
#include "ui/UIRoot.h"
#include "ui/hall/UILoginPanel.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// Everything on the shore that can be tried, won and lost; and what is left of it afterwards.
class HandsTest : public Shore
{
protected:
    void LoadDice(const std::string& room)
    {
        Preferences::Set("ELanguageType", 1);
        StandIn<LoadedDice>();
        LoadedDice::DestroyInstance(); // from now on the game makes such dice
        Arrive(room);
        Dice = Cast<LoadedDice>(UIDicePanel::Instance());
    }
    // The panels that the player sees beside the map.
    std::string Open()
    {
        // Each name is followed by a space, so the hall alone reads as "UIHallPanel " and an empty
        // string means that nothing is open besides the two panels left out here.
        std::string names;
        for (auto& panel : Scene::Find("UIRoot/Canvas/Views")->Children())
            if (auto content = panel->Find("Anim_Content"); content && content->IsActiveInTree() &&
                                                            panel->Name() != "UIMapPanel" &&
                                                            panel->Name() != "UISetAndTimeCtrlPanel")
                names += panel->Name() + " ";
        return names;
    }
    // The player quits, and goes on another day.
    static std::string Save() { return SavedTree::Write(BattleHelper::Record()->Owner()).Print(); }
    void Load(const std::string& saved)
    {
        // The present world has to be gone before the next Instance call, which makes a new one
        // for the save to be restored into.
        GameWorld::DestroyInstance();
        Frames(2);
        Finish(GameWorld::Instance()->Restore(SavedTree(Value::Parse(saved))));
        Seconds(0.5f);
    }
    // In another room he is put down at x and walks the rest; in the same room he walks the whole
    // way. From the shop, Go("cellar", -1.3f, 1.1f) sets him at height 0.5 and then sends him up
    // to 1.1.
    void Go(const std::string& room, float x, float y)
    {
        if (RoomKey() != room)
            Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom(room), {x, 0.5f, 0}, false));
        WalkTo(x, y);
    }
    // A hidden menu gives an empty string, so its old rows are not mistaken for an offer.
    std::string Menu() { return Sees(Rows) ? ReadText(Rows) : ""; }

    inline static const std::string Rows = "UIOptionOperationPanel/Anim_Content/Image_BG/Trans_Down/ToggleGroup_Content";
    Ref<LoadedDice> Dice;
};

TEST_F(HandsTest, PeopleAnswerAndThingsChangeHands)
{
    LoadDice("shop");
    EXPECT_TRUE(Knows("been_shop"));
    auto hero = BattleHelper::HeroData();
    // Looks into the bag anew at each call, so the same lambda serves before and after a thing is
    // given away.
    auto has = [&](int32_t id) { return bool(hero->FindInBag(id)); };

    // Whoever fails with charm may still reason.
    Go("shop", 0.9f, 0.9f);
    Do("Ask for her ledger");
    EXPECT_THAT(Read(), HasSubstr("a dog that might bark"));
    Dice->Next = EDiceResult::Fail;
    Do("Be charming");
    EXPECT_THAT(Read(), HasSubstr("only sums"));
    // The failed way is closed, but the talk goes on with the other one.
    EXPECT_THAT(Menu(), Not(HasSubstr("Be charming")));
    Dice->Next = EDiceResult::GreatSuccess;
    Do("Talk sense");
    EXPECT_THAT(Read(), HasSubstr("wanted somebody to ask"));
    EXPECT_TRUE(Knows("ledger_read"));
    // What has been learned is not offered for asking again.
    EXPECT_THAT(Menu(), Not(HasSubstr("ledger")));
    Do("about the lamps");
    Read();
    Do("What else?");
    Read();
    // The lamps are used up as a subject while talking in general stays possible.
    EXPECT_THAT(Menu(), AllOf(HasSubstr("Talk"), Not(HasSubstr("lamps"))));

    Dice->Next = EDiceResult::Success;
    Go("cellar", -1.3f, 1.1f);
    Do("Rummage");
    EXPECT_THAT(Read(), HasSubstr("sealed can of lamp oil"));
    EXPECT_TRUE(has(2004) && has(5001));

    // What he only looks at, or fails to mend, can still be mended.
    Go("street", -2.8f, 0.9f);
    Dice->Next = EDiceResult::Fail;
    // Both choices are tried in turn, and after each one the menu must still hold both; the words
    // in the message tell which of them broke it.
    for (auto* words : {"Look closer", "Mend"}) {
        Do(words);
        Read();
        EXPECT_THAT(Menu(), AllOf(HasSubstr("Mend"), HasSubstr("Look closer"))) << words;
    }
    Dice->Next = EDiceResult::Success;

    Go("street", -0.9f, 0.5f);
    Do("Offer it something");
    Read();
    EXPECT_FALSE(Knows("cat_fed")) << "nothing for a cat";
    Finish(hero->AddItem(5004, ""));
    // He walks away and comes back, so that the menu is made anew now that the bag holds something
    // fitting.
    Go("street", -3, 0.5f);
    Go("street", -0.9f, 0.5f);
    Do("Offer it something");
    EXPECT_THAT(Read(), HasSubstr("leaves it there"));
    EXPECT_FALSE(has(5004));
}

// The second tap finds his things where the menu was.
TEST_F(HandsTest, WhoeverTapsTwiceCanGiveSomethingToo)
{
    Arrive("street");
    Finish(BattleHelper::HeroData()->AddItem(5004, ""));
    WalkTo(-3, 0.5f);
    WalkTo(-0.9f, 0.5f);
    // The row is tapped directly, so that the second tap is the very next thing to happen.
    for (auto& row : Find("UIOptionOperationPanel/Anim_Content/Image_BG/Trans_Down/ToggleGroup_Content")->Children())
        if (row->IsActiveInTree() && Says(*row, "Offer it something")) {
            TapThis(Ref<SceneObject>(row));
            break;
        }
    TapAgain(0.25f);
    Seconds(1);
    EXPECT_TRUE(Sees("UIItemStoragePanel/Anim_Content"));
}

// Whatever comes by itself under a tapping finger stays for two seconds, and not much longer.
TEST_F(HandsTest, WhoeverGoesOnTappingSeesWhatHeChooses)
{
    Arrive("jetty");
    // Where to stand, what to choose, and how to tell that its result is on the screen. For the
    // fingerpost the map counts only when the loading panel is closed, and for Low Street he must
    // have arrived and have a menu.
    const struct
    {
        float X, Y;
        const char* Words;
        std::function<bool()> IsThere;
    } things[] = {
        {-5.2f, 0.9f, "fingerpost",
         [&] { return Sees("UIMapViewPanel/Trans_MapRoot") && !UILoadingPanel::Instance()->IsOpen; }},
        {4.9f, 1, "Talk", [&] { return IsAsked(); }},
        {-7.9f, 0.8f, "Low Street", [&] { return RoomKey() == "street" && !Menu().empty(); }},
    };
    const std::string start = Save();
    for (float pause : {0.36f, 0.3f, 0.16f}) // 2.5, 3 and 5 taps a second
        for (auto& [x, y, words, isThere] : things) {
            SCOPED_TRACE(words + std::to_string(pause));
            // All nine runs, three speeds with three choices, begin from the same save, so none of
            // them meets what an earlier one changed.
            Load(start);
            Go("jetty", x, y);
            for (auto& row : Find(Rows)->Children())
                if (row->IsActiveInTree() && Says(*row, words)) {
                    TapThis(Ref<SceneObject>(row));
                    break;
                }
            // Anything from 1.9 to 2.5 seconds passes: shorter and the tapping finger has swept it
            // away, longer and it holds the player up.
            EXPECT_NEAR(SeenFor(isThere, pause), 2.2, 0.3);
            Seconds(3); // he may be on his way back
        }
}

TEST_F(HandsTest, HeWalksPastWhoeverStandsBehindTheNets)
{
    LoadDice("house");
    Go("house", 3.1f, 1.1f);
    Do("Sleep");
    Read();
    // Asks the map for the model at each use and keeps no reference between the steps.
    auto guest = [] { return BattleHelper::GetTarNpcModel("latecomer"); };
    Go("street", -5.4f, 0.3f);
    Read(); // somebody comes up the steps
    // He is in the street already, so this only walks him back to the spot after what he has read.
    Go("street", -5.4f, 0.3f);
    Do("Stand behind the nets");
    EXPECT_THAT(Read(), HasSubstr("to the nets"));
    // The guest is put half a step beside him, and then two seconds pass in which neither a fight
    // nor an alarm may begin.
    guest()->Trans()->SetPosition(Hero()->Trans()->Position() + Vec3{0.5f, 0.2f, 0});
    Seconds(2);
    EXPECT_FALSE(BattleHelper::IsInBattle());
    EXPECT_NE(guest()->CurrentState, EAlertState::Alert);

    Dice->Next = EDiceResult::Fail;
    // Taken more than eight units away, from about -5 to 3.2, so that the failed try is judged by
    // its own words and not by a meeting.
    guest()->Trans()->SetPosition({3.2f, 0.7f, 0});
    Go("street", -5.0f, 0.3f);
    Do("Stand behind the nets");
    EXPECT_THAT(Read(), HasSubstr("something to say"));
    EXPECT_THAT(Menu(), HasSubstr("Stand behind the nets")) << "there is time for another try";
}

// A step that runs beside him may open either while he chooses.
TEST_F(HandsTest, WhatTheMapOrAShopPutsAwayIsOfferedAgain)
{
    Arrive("shop");
    Go("shop", 0.9f, 0.9f);
    // The whole text is kept, because afterwards the same rows have to come back and not just some
    // menu.
    const std::string menu = Menu();
    EXPECT_THAT(menu, HasSubstr("Talk"));

    // Opened from code while the menu is showing, as a step running beside him would do it.
    UIMapViewPanel::Instance()->OpenMapView(BattleHelper::Record()->Data->MapConfigList[0], "shore");
    Seconds(1);
    EXPECT_EQ(Menu(), "");
    Tap("Tran_SelectPanel/Button_Stay");
    Seconds(3);
    EXPECT_EQ(Menu(), menu);

    auto shops = Resources::Load<BattleShopConfig>("GameModule/Chapter1/Config/ShopView/ShopsConfig");
    // Not waited for, since the test itself has to go on and tap the exit.
    Forget(UIMapShopPanel::Instance()->Open(shops->GetShopData("crewe")));
    Seconds(1);
    EXPECT_EQ(Menu(), "");
    Tap("Trans_Right/Button_Exit");
    // Six taps over three seconds, enough to get through her words before the menu is compared.
    for (int taps = 0; taps < 6; ++taps, Seconds(0.5f))
        TapAnywhere(); // she has a farewell
    EXPECT_EQ(Menu(), menu);
}

// Nobody asks for it: he is free, and stands there.
TEST_F(HandsTest, WhereverHeIsLeftHeIsOfferedWhatIsThere)
{
    LoadDice("house");
    Go("house", -4.05f, 1.1f);
    Do("Climb out of the window");
    EXPECT_THAT(Read(), HasSubstr("nobody held the door"));
    // No step is taken after the reading, so this menu has to have come by itself in the street
    // where he landed.
    EXPECT_THAT(Menu(), HasSubstr("number nine"));

    Go("shop", 0.9f, 0.9f);
    // The worst result ends the talk about the ledger; what is checked is that the talk as a whole
    // is offered again without his moving.
    Dice->Next = EDiceResult::GreatFail;
    Do("Ask for her ledger");
    Read();
    Do("Be charming");
    Read();
    EXPECT_THAT(Menu(), HasSubstr("Talk")) << "she may have something to sell";
}

TEST_F(HandsTest, RoomsStayAsTheyWereLeft)
{
    LoadDice("shop");
    Go("shop", 1.6f, 1.05f);
    Dice->Next = EDiceResult::Fail;
    Do("Steal a look");
    EXPECT_THAT(Read(), HasSubstr("That's a book"));
    // Two objects stand for the one book. Both are checked before and after the load, so the save
    // has to carry which of them is active.
    EXPECT_TRUE(Find("Ledger/Closed")->IsActive() && !Find("Ledger/Open")->IsActive());
    Load(Save());
    EXPECT_TRUE(Find("Ledger/Closed")->IsActive() && !Find("Ledger/Open")->IsActive());

    // Written straight into the world's records, in place of playing up to that point.
    RecordHelper::SaveRecord("usher_gone", ERecordType::World, nullptr);
    Go("chapel", 2.2f, 0.8f);
    Do("Sit down a moment");
    Read();
    // While he sits, his state has a name. The load has to bring the sitting animation back, and
    // walking off has to clear the name and return him to idle.
    EXPECT_EQ(Hero()->PerformanceStateName, "family_pew");
    Load(Save());
    EXPECT_EQ(Hero()->Model->SpriteAnim->CurrentPlayAnimKey, "sit");
    WalkTo(0.5f, 1.0f);
    EXPECT_EQ(Hero()->PerformanceStateName, "");
    EXPECT_NEAR(Hero()->Trans()->Position().X, 0.5f, 0.2f);
    EXPECT_EQ(Hero()->Model->SpriteAnim->CurrentPlayAnimKey, "idle");
}

// However the player leaves in the middle of something, nothing of it is left.
TEST_F(HandsTest, NobodyIsStuckInWhatHeBegan)
{
    // Places and choices that take the hero's control away for a while; each is broken off half a
    // second after it begins.
    const struct
    {
        const char* Room;
        float X, Y;
        const char* Words;
    } things[] = {
        {"street", 3.9f, 0.7f, "Listen"},
        {"street", -2.8f, 0.9f, "Mend"},
        {"house", 1.1f, 1.1f, "Pick the lock"},
        {"house", -4.05f, 1.1f, "Climb out of the window"},
        {"cellar", -1.3f, 1.1f, "Rummage"},
        {"cellar", 3.9f, 1.1f, "Feel for it"},
        {"shop", 1.6f, 1.05f, "Steal a look"},
        {"shop", 0.9f, 0.9f, "Ask for her ledger"},
        {"shop", 0.9f, 0.9f, "about the lamps"},
        {"jetty", 4.9f, 1.0f, "See to Reuben's hand"},
        {"street", -0.9f, 0.5f, "Offer it something"},
    };
    Arrive("street");
    // Put in the bag before the save is made, so that every return to the start brings them back.
    for (auto id : {2002, 5004})
        Finish(BattleHelper::HeroData()->AddItem(id, ""));
    const std::string start = Save();
    int count = 0;
    for (auto& [room, x, y, words] : things) {
        SCOPED_TRACE(words);
        Go(room, x, y);
        Do(words);
        Seconds(0.5f);
        // Makes sure that he really is in the middle of it, for otherwise leaving would prove
        // nothing.
        EXPECT_FALSE(Hero()->IsEnableControl());
        // The three ways of leaving take turns: the 1st, 4th, 7th and 10th choice end in a load,
        // the 2nd, 5th, 8th and 11th in the title, the 3rd, 6th and 9th in his death. "Pick the
        // lock" is third, so there he dies. Moving a row of the table changes which way it is
        // tested.
        if (++count % 3 == 1) {
            Load(start);
        } else {
            if (count % 3 == 2) {
                Finish(Launcher::BackToTitle());
            } else {
                BattleHelper::HeroData()->SetLifeState(ELifeState::Death);
                EXPECT_THAT(Read(), HasSubstr("what time it is"));
                Answer("Thank them");
            }
            // The hall panel has to be the one thing open, so a dialogue or dice panel left over
            // from the story keeps this waiting until it fails.
            Until([&] { return Open() == "UIHallPanel "; }, 60);
            EXPECT_FALSE(GameWorld::HasInstance());
            Forget(UILoginPanel::Instance()->Open());
            // He goes in again by an ordinary start, and the save is then loaded over that world,
            // as a player would do it from the hall.
            Finish(StartInRoom("street"));
            Load(start);
            Until([&] { return Open().empty(); });
        }
        // Whichever way he left, he must be free to move again with no panel in his way.
        EXPECT_TRUE(Hero()->IsEnableControl());
        EXPECT_EQ(Open(), "");
    }
}

TEST_F(HandsTest, EverythingCanBeWonAndLostAndStaysSo)
{
    // For each choice, a piece of the text for success and one for failure. IsOnce tells whether a
    // success takes the choice off the menu; the window is the one that can be used again.
    const struct
    {
        const char* Room;
        float X, Y;
        const char *Words, *Won, *Lost;
        bool IsOnce = true;
    } things[] = {
        {"street", 3.9f, 0.7f, "Listen", "twenty-three tables", "thinks better of it"},
        {"street", 3.0f, 1.1f, "Read closely", "Nobody has relieved it", "towards the lake"},
        {"street", -2.8f, 0.9f, "Mend", "clears its throat", "as politely as it went"},
        {"house", 1.1f, 1.1f, "Pick the lock", "seating", "to make room for your hand"},
        {"house", 4.5f, 0.95f, "Search", "on tiptoe", "stops talking"},
        {"house", -4.05f, 1.1f, "Climb out of the window", "nobody held the door", "back on the floor", false},
        {"cellar", 3.9f, 1.1f, "Feel for it", "half the size", "felt for"},
        {"shop", 1.6f, 1.05f, "Steal a look", "with one finger", "That's a book"},
        {"jetty", 4.9f, 1.0f, "See to Reuben's hand", "counts the turns", "in the lake"},
    };
    LoadDice("street");
    for (int i = 0; i < 2; ++i)
        Finish(BattleHelper::HeroData()->AddItem(2002, ""));
    for (auto& [room, x, y, words, won, lost, isOnce] : things) {
        SCOPED_TRACE(words);
        Go(room, x, y);
        // The save is a fork: the success is played from here and kept in after, then the world
        // returns to before for the failure. In the end after is loaded, so the failure is dropped
        // and the next row builds on the successes so far.
        const std::string before = Save();
        EXPECT_THAT(Menu(), HasSubstr(words));
        Dice->Next = EDiceResult::Success;
        Do(words);
        EXPECT_THAT(Read(), HasSubstr(won));
        const std::string after = Save();

        Load(before);
        // A tenth of a unit to the side, so that he takes a step after the load and is not sent to
        // where he already stands.
        Go(room, x + 0.1f, y);
        Dice->Next = EDiceResult::Fail;
        Do(words);
        EXPECT_THAT(Read(), HasSubstr(lost));
        EXPECT_TRUE(Hero()->IsEnableControl());

        Load(after);
        Go(room, x + 0.1f, y);
        // Both sides are truth values: "Listen" must be missing after a success, while "Climb out
        // of the window" must still be found.
        EXPECT_EQ(Menu().find(words) == std::string::npos, isOnce) << Menu();
    }
}

// He may have begun while the game still had the hero.
TEST_F(HandsTest, WhoeverHoldsAKeyOrTheStickGoesAsSoonAsHeMay)
{
    Arrive("street");
    // In a window of 1280 by 720 this is the point 256, 216.
    const Vec2 thumb{Window::Width() * 0.2f, Window::Height() * 0.3f};
    for (bool isKey : {true, false}) {
        SCOPED_TRACE(isKey ? "key" : "stick");
        Go("street", -3, 0.5f);
        // The arrival is kept and not waited for, so that the key or the thumb goes down while he
        // is still being led in.
        auto arrival = Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("street"), {-3, 0.5f, 0}, true);
        Frames(2);
        // Stops the test if he is free already, since the rest would then show nothing about a
        // press that came too early.
        ASSERT_FALSE(Hero()->IsEnableControl());
        if (isKey)
            Input::PutKey(EKey::Right, true);
        else {
            // A touch has to begin before it can be held, and the frames between let the stick
            // take its middle from the first point.
            Input::PutTouch(1, Touch::Began, thumb);
            Frames(2);
            Input::PutTouch(1, Touch::Held, thumb + Vec2{200, 0});
        }
        Frames(2);
        // From here on nothing new is pressed. To get from -3 past -2.5 he has to obey what was
        // held all along.
        Finish(std::move(arrival));
        Seconds(1.5f);
        EXPECT_GT(Hero()->Trans()->Position().X, -2.5f);
        if (isKey)
            Input::PutKey(EKey::Right, false);
        else
            Input::PutTouch(1, Touch::Ended, thumb);
        Frames(2);
        // After the release he may not drift at all, so the two places are compared exactly.
        const Vec3 place = Hero()->Trans()->Position();
        Seconds(0.5f);
        EXPECT_EQ(Hero()->Trans()->Position(), place);
    }
}

TEST_F(HandsTest, TheMiddleOfTheStickIsWhereItWasTouched)
{
    Arrive("street");
    Go("street", -3, 0.5f);
    const Vec2 thumb{Window::Width() * 0.2f, Window::Height() * 0.3f}; // on the stick, but beside its middle
    // Left and then right from the same thumb position, which would favour one side if the stick
    // measured from its own middle. Multiplying by way makes both count forwards: from -3 to -4
    // with way -1 gives 1, which is above 0.8.
    for (float way : {-1.0f, 1.0f}) {
        const float before = Hero()->Trans()->Position().X;
        Input::PutTouch(1, Touch::Began, thumb);
        Frames(way < 0 ? 0 : 2); // a slow device sees both at once
        Input::PutTouch(1, Touch::Held, thumb + Vec2{60 * way, 0});
        Seconds(1);
        Input::PutTouch(1, Touch::Ended, thumb + Vec2{60 * way, 0});
        Frames(2);
        EXPECT_GT((Hero()->Trans()->Position().X - before) * way, 0.8f);
    }
}

TEST_F(HandsTest, NobodyComesInUnderTheButtonForRunning)
{
    Arrive("street");
    Finish(BattleHelper::MapContent()->GetRoom("street")->SwitchBranch(1, true)); // every door leads somewhere
    auto screen = UIRoot::Instance()->UICamera.Lock();
    auto button = Find("Trans_JoyStick/Button_SwitchMove")->Rect();
    // A wide screen and a nearly square one, because the button and the room are laid out
    // differently in each.
    for (auto [width, height] : {std::pair(1280, 720), std::pair(1024, 768)}) {
        Window::Resize(width, height);
        for (auto& room : BattleHelper::Record()->Rooms)
            for (auto& door : room->Doors()) {
                const Vec3 feet = door->Trans()->Position();
                // He is set down exactly at the door, where the camera then follows him, before
                // anything is measured.
                Finish(Hero()->EnterRoom(room, feet, false));
                Seconds(1);
                // Two points at his feet, 0.15 to either side and 0.1 up. The room's camera turns
                // them into screen points and the interface camera turns those into its own world,
                // where the button's rectangle can be asked.
                for (float side : {-0.15f, 0.15f})
                    EXPECT_FALSE(button->ContainsWorld(
                        screen->ScreenToWorld(room->RoomArt->Cam->WorldToScreen(feet + Vec3(side, 0.1f)))))
                        << door->SelfKey << " at " << width;
            }
    }
    Window::Resize(1280, 720);
}
