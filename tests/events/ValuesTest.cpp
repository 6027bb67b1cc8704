/*
 * Changes a role's values by script steps, by a direct call and by reading a book, and checks both
 * the new value and the tips the player sees. Told collects the tips as short lines, so their
 * order can be compared as well: first the change itself, then the trait it brings. Sanity starts
 * at 50 in each test, and the expected numbers are counted from there. Dice are given their
 * answers beforehand, which makes random losses exact.
 */
#include "model/items/ItemData.h"
#include "model/records/HeroChange.h"
#include "tests/battle/LoadedDice.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"
#include "ui/messages/UIMsgHintPanel.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class ValuesTest : public Script
{
protected:
    ValuesTest() { Hero->SetSan(50); }

    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    Ref<NpcRoleData> Her = Tamsin()->NpcData();
    Ref<Told> Tips = StandIn<Told>();
};

TEST_F(ValuesTest, ValuesChangeAndThePlayerIsTold)
{
    // Pieces of JSON shared by the rows; with the die answering 2, -1D3 takes 2 away.
    const std::string san = R"("EattrType": "CurrentSan", )", dice = R"("IsRandomVaule": true, "ConfigStr": "-1D3")";
    struct Case
    {
        std::string Step;
        int San;
        // A part of the one line that must be told, or null if the step has to stay silent.
        const char* Told;
    };
    // The rows add up on one hero: 50, then 48, 46 and 44 by dice, 40 by the fixed -4. EattrType
    // goes before EheroType: the row that also names Luck raises sanity to 41 and tells of nothing
    // else. In the last row the trigger element is the target, so the hero keeps his 41.
    const Case cases[] = {
        {R"({"$type": "ChangeHeroValueOption", )" + san + dice + "}", 48, "[1D3]=2"},
        {R"({"$type": "ChangesHeroValueOption", "ChangeData": [{)" + san + dice + "}]}", 46, "·-1D3"},
        {R"({"$type": "ChangeRoleValueOption", "ChangeDatas": [{)" + san + dice + "}]}", 44, "[1D3]=2"},
        {R"({"$type": "ChangeHeroValueOption", )" + san + R"("ChangeValue": -4, "IsNoTip": true})", 40, nullptr},
        {R"({"$type": "ChangeHeroValueOption", )" + san + R"("EheroType": "Luck", "ChangeValue": 1})", 41, "40>41"},
        {R"({"$type": "ChangeHeroValueOption", "EattrType": "ExtraStagePower", "ChangeValue": 1})", 41, "5>6"},
        {R"({"$type": "ChangesHeroValueOption"})", 41, "nothing"},
        {R"({"$type": "ChangeRoleValueOption", "IsUseTriggerElement": true, "ChangeDatas": [{)" + san +
             R"("ChangeValue": 1}]})",
         41, nullptr},
    };
    for (auto& [step, sanity, told] : cases) {
        BattleHelper::Record()->Random.Answer({2});
        Run(step);
        // Takes back an answer that a row without dice hasn't used.
        BattleHelper::Record()->Random.Answer({});
        EXPECT_EQ(Hero->San(), sanity) << step;
        if (told)
            EXPECT_THAT(Tips->Take(), ElementsAre(HasSubstr(told))) << step;
        else
            EXPECT_THAT(Tips->Take(), IsEmpty()) << step;
    }
    // Neither text is a formula that the step accepts, and each costs exactly one error.
    for (auto* dice : {"three", "1D3+5"}) {
        Run(R"({"$type": "ChangeHeroValueOption", "EattrType": "CurrentSan", "IsRandomVaule": true, "ConfigStr": ")" +
            std::string(dice) + "\"}");
        EXPECT_EQ(Errors().size(), 1u) << dice;
    }
}

TEST_F(ValuesTest, FirstHeReadsWhatHappenedThenWhatItLeavesBehind)
{
    const std::string loss = R"("EattrType": "CurrentSan", "ChangeValue": -5)";
    // The empty string stands for the direct call, which has no step to run.
    for (auto& step : {R"({"$type": "ChangeHeroValueOption", )" + loss + "}",
                       R"({"$type": "ChangesHeroValueOption", "ChangeData": [{)" + loss + "}]}",
                       R"({"$type": "ChangeRoleValueOption", "ChangeDatas": [{)" + loss + "}]}", std::string()}) {
        Hero->SetSan(50);
        Tips->Take();
        if (step.empty())
            Finish(HeroChange::Apply(ERoleExtraAttribute::CurrentSan, -5)); // as checks do
        else
            Run(step);
        auto told = Tips->Take();
        // If fewer than two lines came, this fills up with empty ones and the comparison fails in
        // the ordinary way.
        told.resize(2); // some traits tell at once what they do
        EXPECT_THAT(told, ElementsAre("50>45", "trait")) << step;
        // He has to be without the trait again for the next round to bring one.
        Finish(Hero->ClearSpeciality());
    }
    Tips->Take();
    // Sets both, so that the loss of 8 is counted from 20.
    Hero->Hp = Hero->MaxHp = 20;
    Run(R"({"$type": "ChangeHeroValueOption", "EattrType": "CurrentHp", "ChangeValue": -8})");
    auto told = Tips->Take();
    told.resize(2);
    EXPECT_THAT(told, ElementsAre("20>12", "trait")) << "before the script goes on";

    // Changes the row in the shared sheet itself, so it holds for the rest of the test.
    SheetManager::Instance()->MainSheet->SpecialityDropSheet.Find(2)->TriggerType = 0; // any attribute but POW
    Finish(Hero->ClearSpeciality());
    Hero->Attribute.SetValue(EHeroAttribute::DEX, 50);
    Tips->Take();
    Run(R"({"$type": "ChangeHeroValueOption", "EheroType": "DEX", "ChangeValue": -8})");
    // Here the trait may come some frames later; after the loss of Hp it had to be told by the
    // time Run() returned.
    Frames();
    told = Tips->Take();
    told.resize(2);
    EXPECT_THAT(told, ElementsAre("50>42", "trait"));
}

TEST_F(ValuesTest, WhoeverReadsWhatIsBetterLeftUnreadIsToldLikewise)
{
    Finish(UIMsgHintPanel::CreateInstance());
    // The reading has to go wrong for it to cost sanity.
    StandIn<LoadedDice>()->Next = EDiceResult::GreatFail;
    constexpr int32_t parishRegister = 4001;
    Finish(Hero->AddItem(parishRegister, ""));
    auto book = Hero->BagItems.back();
    // The 6 comes back as the loss: 50 to 44.
    BattleHelper::Record()->Random.Answer({6, 0});
    // Drops the tip for the new book, which would otherwise be the first line.
    Tips->Take();
    Finish(book->DecryptItem(BattleHelper::HeroInfo()));
    auto told = Tips->Take();
    told.resize(2);
    EXPECT_THAT(told, ElementsAre("50>44", "trait"));
}

TEST_F(ValuesTest, HidingChangesWhatTheStepNames)
{
    // A reference, so the checks see what the steps do to her data.
    auto& state = Her->ExploseStateData;
    Run(R"({"$type": "ExploseStateOption", "Data": {"HideState": "Stealth"}})", Tamsin());
    EXPECT_EQ(state.HideState, ERoleHideState::Stealth);
    EXPECT_EQ(state.DetectionState, ERoleDetectionState::Normal);
    // Without Data the step leaves both states as they are.
    Run(R"({"$type": "ExploseStateOption"})", Tamsin());
    EXPECT_EQ(state.HideState, ERoleHideState::Stealth);
}

} // namespace
