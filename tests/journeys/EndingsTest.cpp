/*
 * Plays the story to its endings by walking, asking and answering, and checks the account it
 * closes with. A test arrives in a room, writes the records that earlier scenes would have left,
 * and then talks its way on. Ask and Talk keep the last words in Heard, so that a check can follow
 * later, while Account waits for the closing panel and reads it. Because records decide which
 * answers are offered, they have to be written before the talk that depends on them.
 */
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "map/BattleMapContent.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "story/UIModuleClearPanel.h"
#include "tests/journeys/Shore.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// The night at the lake, and what can come of it.
class EndingsTest : public Shore
{
protected:
    // Writes the records straight away instead of playing the scenes that lead to them, so a test
    // can begin in the middle of the story.
    static void Know(const std::vector<std::string>& keys)
    {
        for (auto& key : keys)
            RecordHelper::SaveRecord(key, ERecordType::World, nullptr);
    }
    bool IsDark() { return Find("PlotRoot/Dark")->IsActiveInTree(); }
    void Ask(const std::string& words)
    {
        // For answers that are followed by words. Where a test wants to read by itself, or has
        // nothing to read, it calls Answer alone.
        Answer(words);
        Heard = Read();
    }
    // One answer after another; the last of them.
    std::string Talk(const std::vector<std::string>& questions)
    {
        // The greeting is read even without questions, so Talk({}) returns just that.
        Do("Talk");
        Heard = Read();
        for (auto& question : questions)
            Ask(question);
        return Heard;
    }
    // The account that a story ends with.
    std::string Account()
    {
        // HasInstance comes first, so the panel isn't asked for before there is one.
        Until([] { return UIModuleClearPanel::HasInstance() && UIModuleClearPanel::Instance()->IsOpen; });
        Seconds(4);
        return ReadText("UIModuleClearPanel");
    }

    // What Ask or Talk read last. A plain Read() doesn't change it.
    std::string Heard;
};

TEST_F(EndingsTest, TheLampIsFilled)
{
    Arrive("gatehouse");
    WalkTo(-0.6f, 1.0f);
    EXPECT_THAT(Talk({"Who is the third for", "What does it light"}), HasSubstr("nobody down there has to look"));
    EXPECT_EQ(Hero()->PerformanceStateName, "tea_chair") << "while there are questions";
    Ask("Drink your tea");
    EXPECT_TRUE(IsDark());
    Ask("Don't breathe");
    EXPECT_TRUE(Knows("met_tamsin") && !IsDark());
    EXPECT_EQ(Hero()->PerformanceStateName, "");

    WalkTo(0.62f, 1.25f);
    Do("See to the lamp");
    Read();
    // The same lamp is visited twice: without the item the answer is missing, and after item 2004
    // and the record below it can be given.
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), Not(HasSubstr("Fill it"))) << "with nothing";
    Answer("Leave it burning");
    Seconds(1);
    Finish(BattleHelper::HeroData()->AddItem(2004, ""));
    Read();

    Know({"board_read"});
    // The first round goes without reuben_owned and is asked back, the second has it and is
    // believed. The first must not end the story, or there would be no second.
    for (bool isHonest : {false, true}) {
        if (isHonest)
            Know({"reuben_owned"});
        // He goes away and comes back, so that each round walks up to the lamp afresh.
        WalkTo(-2.3f, 0.6f);
        WalkTo(0.62f, 1.25f);
        Do("See to the lamp");
        Read();
        Answer("Fill it");
        EXPECT_THAT(Read(), HasSubstr(isHonest ? "honest ones" : "And before?"));
    }
    Ask("write the letter");
    Ask("waiting to be relieved");
    EXPECT_THAT(Account(), AllOf(HasSubstr("The lamp is lit"), HasSubstr("to relieve the keeper")));
}

TEST_F(EndingsTest, TheLampIsPutOut)
{
    Arrive("gatehouse");
    Know({"met_tamsin"});
    // Three records that each lead to the same number; any one of them is enough for the answer.
    const std::vector<std::string> lists{"names_read", "register_read", "dresser_open"};
    struct Case
    {
        std::vector<std::string> Read;
        std::string Answer, Reply;
    };
    // None, all three, then each alone. The case that answers with the number has to stay last,
    // for it puts the lamp out and the account follows.
    for (auto& [read, answer, reply] : {
             Case{{}, "none", "Go and count them"},
             {lists, "Not yet", ""},
             {{"names_read"}, "Not yet", ""},
             {{"register_read"}, "Not yet", ""},
             {{"dresser_open"}, "sixty", "change my shoes"},
         }) {
        // Records outlast a round, so all three are cleared before the case writes its own.
        for (auto& list : lists)
            RecordHelper::DeleteRecord(list, ERecordType::World, nullptr);
        Know(read);
        WalkTo(-2.3f, 0.6f);
        WalkTo(0.62f, 1.25f);
        Do("See to the lamp");
        Read();
        Ask("Put it out");
        Ask("Turn it down");
        EXPECT_THAT(Heard, HasSubstr(read.empty() ? "Persons affected" : "crossed out"));
        // Splitting gives one piece more than there are matches: one "sixty" makes two pieces, so
        // 2 - 1 = 1 row.
        const auto rows = Split(ReadText("UIOptionOperationPanel"), "sixty").size() - 1;
        EXPECT_EQ(rows, read.empty() ? 0u : 1u) << "once, however often he has counted";
        // Turning it down isn't enough yet; it may get dark only after the last answer.
        EXPECT_FALSE(IsDark());
        Answer(answer);
        EXPECT_THAT(Read(), HasSubstr(reply));
    }
    EXPECT_THAT(Account(), AllOf(HasSubstr("The lamp is out"), HasSubstr("Persons affected: sixty.")));
}

TEST_F(EndingsTest, TheyBelieveWhomTheyKnow)
{
    Arrive("jetty");
    Know({"met_reuben", "shore_night", "met_tamsin", "met_pim", "signed_cans"});
    WalkTo(4.9f, 1.0f);
    Do("Talk");
    EXPECT_THAT(Read(), HasSubstr("It's on the receipt."));
    Answer("Get into the boat");
    EXPECT_THAT(Read(), AllOf(HasSubstr("rests his oars"), HasSubstr("looking the other way")));
    // The answer in the boat has already taken him to another room.
    EXPECT_EQ(RoomKey(), "supper");

    // Given twice. The first time the third answer only sends him on to the others at the table;
    // once he has talked with them, the same three bring the story to its end.
    const std::vector<std::string> answers{"It is very late", "In every house", "Only Tamsin"};
    WalkTo(5.1f, 0.2f);
    Talk({answers[0], answers[1]});
    EXPECT_TRUE(Find("PlotRoot/Turned")->IsActive()) << "to look at whom they ask";
    Ask(answers[2]);
    EXPECT_FALSE(Find("PlotRoot/Turned")->IsActive());
    EXPECT_THAT(Heard, HasSubstr("Have you met Mr. Sayle?"));
    WalkTo(-3.6f, 0.3f);
    EXPECT_THAT(Talk({"haven't met her"}), HasSubstr("Do look in on her"));
    // Changes how the same person greets him, which is why the next Talk asks nothing.
    Know({"seen_dorcas"}); // out in the street
    EXPECT_THAT(Talk({}), HasSubstr("from up there"));
    Ask("She bakes");
    EXPECT_THAT(Heard, HasSubstr("With the oven?"));
    WalkTo(-6.25f, 0.3f);
    EXPECT_THAT(Talk({"Pass it"}), HasSubstr("Obliged"));
    WalkTo(5.1f, 0.2f);
    EXPECT_THAT(Talk(answers), HasSubstr("folds his napkin"));
    EXPECT_THAT(Account(), AllOf(HasSubstr("It was late"), HasSubstr("stopped to talk")));
}

TEST_F(EndingsTest, SmallThingsAreRemembered)
{
    Arrive("shop");
    WalkTo(-2, 0.5f);
    Know({"met_pim", "met_tamsin", "cat_fed"});
    WalkTo(0.1f, 1.05f);
    Do("Mention Pim");
    Read();
    // Written in the shop and needed in the chapel, where the talk about the rope depends on it.
    EXPECT_TRUE(Knows("rope_owed"));
    // Straight into the other room, without the way between.
    Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("chapel"), {-2.6f, 0.85f, 0}, false));
    WalkTo(-2.5f, 0.85f);
    EXPECT_THAT(Talk({"skipping rope"}), HasSubstr("till Monday"));
    Ask("like the cat");
    EXPECT_THAT(Heard, HasSubstr("dry all the way"));
}

TEST_F(EndingsTest, TamsinComesToSupper)
{
    Arrive("chapel");
    Know({"met_tamsin", "tamsin_place"});
    WalkTo(-2.6f, 0.85f);
    // The last answer here is what the gatehouse and the supper build on, so the rooms have to be
    // visited in this order.
    Talk({"Who else is down there", "on her way", "Let her listen"});
    WalkTo(-5.5f, 1.1f);
    GoTo("the gatehouse", "gatehouse");
    WalkTo(-0.6f, 1.0f);
    EXPECT_THAT(Talk({"about the chapel", "only borrowed it"}), HasSubstr("two to go down"));
    EXPECT_FALSE(Find("Coats/Smallest")->IsActiveInTree()) << "she wears it";
    EXPECT_FALSE(BattleHelper::HeroData()->FindInBag(4003)) << "she keeps the spoon";
    Finish(BattleHelper::MapHero()->EnterRoom(BattleHelper::MapContent()->GetRoom("supper"), {4, 0.2f, 0}, true));
    Read();
    WalkTo(5.1f, 0.2f);
    EXPECT_THAT(Talk({"It is very late", "For Tamsin Orrel", "Step aside"}), HasSubstr("I'm in."));
    EXPECT_THAT(Account(), AllOf(HasSubstr("Sixty-one"), HasSubstr("The set of spoons is complete")));
}

// He has been down alone, and gone back to fetch her.
TEST_F(EndingsTest, TamsinIsWhereSheWent)
{
    Arrive("jetty");
    // Puts him after a first visit: the supper has been seen, and she has agreed to come.
    Know({"met_reuben", "shore_night", "met_tamsin", "dog_came", "supper_seen", "tamsin_place", "tamsin_goes"});
    WalkTo(4.9f, 1.0f);
    EXPECT_THAT(Talk({"Get into the boat"}), HasSubstr("sees to her hair"));
    ASSERT_EQ(RoomKey(), "supper");
    // Once as he arrives and once after the automatic save is loaded, for she must be there by
    // what was saved and not only by the journey.
    for (bool isLoaded : {false, true}) {
        if (isLoaded)
            Finish(SaveManager::Instance()->LoadData(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave));
        Seconds(1);
        EXPECT_TRUE(Find("PlotRoot/Tamsin")->IsActiveInTree()) << isLoaded;
    }
    WalkTo(-9.85f, 0.2f);
    // Opens the talk without answering, so that the offered answers can be read below.
    Talk({});
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), Not(HasSubstr("Go back up"))) << "or she is in the gatehouse, too";
}

TEST_F(EndingsTest, APlaceIsLaidForWhoeverSigns)
{
    Arrive("supper");
    // Whoever starts in this room still gets the words of the arrival, and they have to be read
    // before he can do anything.
    EXPECT_THAT(Read(), HasSubstr("Reuben ties up"));
    Know({"met_tamsin", "signed_cans"});
    WalkTo(1.75f, 0.3f);
    Do("Look");
    Read();
    Answer("Sit down");
    EXPECT_THAT(Read(), HasSubstr("a card with your name"));
    // The same words a second time: the first answer only shows him the card, this one takes the
    // seat.
    Ask("Sit down");
    EXPECT_THAT(Account(), AllOf(HasSubstr("A place was laid"), HasSubstr("on the receipt")));
}
