#include "story/UIModuleClearPanel.h"
#include "tests/journeys/Shore.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// The night at the lake, and what can come of it.
class EndingsTest : public Shore
{
protected:
    static void Know(const std::vector<std::string>& keys)
    {
        for (auto& key : keys)
            RecordHelper::SaveRecord(key, ERecordType::World, nullptr);
    }
    // The account that a story ends with.
    std::string Account()
    {
        Until([] { return UIModuleClearPanel::HasInstance() && UIModuleClearPanel::Instance()->IsOpen; });
        Seconds(4);
        return ReadText("UIModuleClearPanel");
    }
};

TEST_F(EndingsTest, TheLampIsFilled)
{
    Arrive("gatehouse");
    WalkTo(-0.6f, 1.0f);
    Do("Talk");
    EXPECT_THAT(Read(), HasSubstr("She pours three cups."));
    Answer("Who is the third for");
    Read();
    Answer("Drink your tea");
    EXPECT_THAT(Read(), HasSubstr("The lamp goes out."));
    Answer("Don't breathe");
    EXPECT_THAT(Read(), HasSubstr("honest oil"));
    EXPECT_TRUE(Knows("met_tamsin"));

    WalkTo(0.62f, 1.25f);
    Do("See to the lamp");
    Read();
    EXPECT_THAT(ReadText("UIOptionOperationPanel"), Not(HasSubstr("Fill it"))) << "with nothing";
    Do("Leave it burning");
    Seconds(1);
    Finish(BattleHelper::HeroData()->AddItem(2004, ""));
    Read();
    WalkTo(-2.3f, 0.6f);
    WalkTo(0.62f, 1.25f);
    Do("See to the lamp");
    Read();
    Do("Fill it");
    Read();
    Do("write the letter");
    Read();
    EXPECT_THAT(Account(), AllOf(HasSubstr("The lamp is lit"), HasSubstr("forty gallons")));
}

TEST_F(EndingsTest, SupperIsOver)
{
    Arrive("jetty");
    Know({"met_reuben", "shore_night", "met_tamsin", "met_pim"});
    WalkTo(4.9f, 1.0f);
    Do("Talk");
    Read();
    Answer("Get into the boat");
    Read();
    Until([&] { return RoomKey() == "supper"; });
    Seconds(3);
    WalkTo(5.1f, 0.2f);
    Able(EExploreSkill::Persuade, true);
    Do("Talk");
    EXPECT_THAT(Read(), HasSubstr("Is it late?"));
    Do("It is very late");
    Read();
    Do("In every house");
    Read();
    Do("Only Tamsin");
    EXPECT_THAT(Read(), HasSubstr("folds his napkin"));
    EXPECT_THAT(Account(), HasSubstr("It was late"));
}
