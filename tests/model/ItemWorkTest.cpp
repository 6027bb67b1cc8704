/*
 * Empties, repairs, improves and deciphers items and checks what is left of them. Charges decide
 * when an item is used up, and ThrowType decides whether it then stays, goes or breaks. Repairs,
 * improvements and deciphering are settled by dice whose outcome the test sets beforehand. That
 * setting lasts until it is changed, so a later step works with the outcome of an earlier one.
 */
#include "battle/fight/BattleFightContent.h"
#include "tests/model/Things.h"
#include "ui/messages/UIMsgHintPanel.h"

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;
using enum EDiceResult;

// What becomes of things when they run out, and when somebody works on them.
class ItemWorkTest : public Things
{
protected:
    enum EKind { Lamp = 1, Relic, Book };

    ItemWorkTest()
    {
        for (auto id : {EExploreSkill::SleightOfHand, EExploreSkill::ScienceTechnology, EExploreSkill::Erudite}) {
            AddSkill(id);
            Hero->InterestSkills.push_back(Make<InterestSkill>(id, 40));
        }
        Describe(Lamp, [](auto& row) {
            row.Tag = {"CanEquipe"};
            row.ItemAttr = {"16"}; // Unimproved
            row.ChargeCount = row.MaxChargeCount = 5;
            row.ThrowType = 3;
            // Each id becomes an entry of bonus dice when the item is improved very well. Under
            // attr, 3 is an attribute and 104 an extra attribute. The unknown name and the cell
            // without ids give nothing.
            row.ImprovedList = {"skill:101,102", "attr:3,104", "other:5", "skill"};
        });
        Describe(Relic, [](auto& row) { row.ItemAttr = {"16"}; });
        Describe(Book, [](auto& row) {
            row.ChargeCount = row.MaxChargeCount = 3;
            row.GetItem = {"1:1,2", "2:2"};
        });
        Dice = StandIn<LoadedDice>();
    }

    Ref<LoadedDice> Dice;
};

TEST_F(ItemWorkTest, AnEmptyThingIsTakenOffAndGoesOrBreaks)
{
    for (int32_t throwType : {0, 2, 3}) {
        auto lamp = Factory().GetData(Lamp);
        // All lamps made from this row share the sheet, so each round has to set the value anew.
        lamp->Config->Sheet->ThrowType = throwType;
        Finish(Hero->AddItem(lamp, ""));
        Finish(lamp->EquipItem(Owner));
        // One charge left keeps the lamp on. Using it up takes it off: with 0 it stays whole in
        // the bag, with 2 it is gone, and with 3 it stays but is broken.
        Finish(lamp->SetCharge(Owner, 1));
        EXPECT_EQ(lamp->InState, EItemInState::InEquip);
        Finish(lamp->ConsumeItem(Owner, 1));
        EXPECT_THAT(Hero->Equips, IsEmpty());
        EXPECT_EQ(Places(*Hero, lamp), throwType != 2);
        EXPECT_EQ(lamp->IsBroken(), throwType == 3);
    }
    auto relic = Give(Relic);
    Finish(relic->EquipItem(Owner));
    auto spare = Give(Relic);
    // A relic has no charges, so whole pieces are consumed. The spare in the bag goes before the
    // one that is worn.
    Finish(relic->ConsumeItem(Owner, 1));
    EXPECT_EQ(Places(*Hero, spare), 0) << "one of the bag goes first";
    Finish(relic->ConsumeItem(Owner, 1));
    EXPECT_EQ(Places(*Hero, relic), 0);
}

TEST_F(ItemWorkTest, InABattleItWaitsForTheEndOfTheAction)
{
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    StandIn<UIBattlePanel>();
    auto lamp = Give(Lamp);
    Finish(lamp->EquipItem(Owner));
    Owner->CurrentBehaviourData->IsRunning = true;
    // The count drops to 0 at once, but the lamp may not leave its place while the action runs.
    // The check afterwards takes it off and breaks it.
    Finish(lamp->SetCharge(Owner, 0));
    EXPECT_EQ(lamp->InState, EItemInState::InEquip);
    Owner->CurrentBehaviourData->IsRunning = false;
    Finish(lamp->CheckItemStateAfterActionEnd(Owner));
    EXPECT_EQ(lamp->InState, EItemInState::InBag);
    EXPECT_TRUE(lamp->IsBroken());
}

TEST_F(ItemWorkTest, WeaponsSpendBulletsAndNeverMakeThem)
{
    Describe(9, [](auto& row) {
        row.Tag = {"CanWeapon"};
        row.AttackType = 2;
    });
    auto gun = Give(9);
    Finish(gun->EquipWeapon(Owner, 0));
    Hero->Bullet = 4;
    // For this weapon the charge is the hero's stock of bullets. Setting 10 can't raise the 4 he
    // has, 3 lowers it, and -1 stops at 0, which also puts the gun away.
    Finish(gun->SetCharge(Owner, 10));
    EXPECT_EQ(Hero->Bullet, 4);
    Finish(gun->SetCharge(Owner, 3));
    EXPECT_EQ(Hero->Bullet, 3);
    EXPECT_EQ(gun->InState, EItemInState::InHand);
    Finish(gun->SetCharge(Owner, -1));
    EXPECT_EQ(Hero->Bullet, 0);
    EXPECT_EQ(gun->InState, EItemInState::InBag);
}

TEST_F(ItemWorkTest, ARepairMendsOrDestroys)
{
    auto lamp = Give(Lamp), lost = Give(Lamp);
    for (const auto& item : {lamp, lost}) {
        item->Break();
        item->SetChargeCount(0);
    }
    // The roll uses the hero's skill of 40. Success clears the damage and fills the charges up to
    // their maximum of 5.
    Finish(lamp->RepairItem(Owner));
    EXPECT_EQ(Dice->Last.CheckVaule, 40);
    EXPECT_FALSE(lamp->IsBroken());
    EXPECT_EQ(lamp->ChargeCount(), 5);
    Dice->Next = Fail;
    StandIn<UIMsgHintPanel>();
    // The repair stays open while the hint is shown, yet the lost item has already left the bag.
    // The panel has to be closed before the task can be finished.
    auto repair = lost->RepairItem(Owner);
    EXPECT_THAT(Hero->BagItems, ElementsAre(lamp));
    Seconds(0.5f);
    EXPECT_EQ(ReadText("UIMsgHintPanel"), "can_repair_lost");
    Finish(UIMsgHintPanel::Instance()->Close());
    Finish(std::move(repair));

    // The dice are still set to Fail, so a roll would destroy the lamp. That it stays shows that
    // nobody rolls without the skill.
    Hero->InterestSkills.clear();
    Finish(lamp->RepairItem(Owner));
    EXPECT_THAT(Hero->BagItems, ElementsAre(lamp)) << "whoever can't, doesn't";
}

TEST_F(ItemWorkTest, AnImprovementMarksTheThingForGood)
{
    auto improve = [this](int32_t id, EDiceResult result) {
        auto item = Give(id);
        Dice->Next = result;
        Finish(item->ImproveItem(Owner));
        return item;
    };
    using enum EDiceValueType;
    // A great success replaces the mark Unimproved with BestQuality and gives two dice for each
    // listed id.
    auto best = improve(Lamp, GreatSuccess);
    EXPECT_THAT(best->ItemAttr, ElementsAre(EItemAttr::BestQuality));
    std::vector<std::tuple<EDiceValueType, int32_t, int32_t>> dice;
    for (const auto& entry : best->RewardDiceList)
        dice.emplace_back(entry.Type, entry.Id, entry.Count);
    EXPECT_THAT(dice, ElementsAre(FieldsAre(Skill, 101, 2), FieldsAre(Skill, 102, 2), FieldsAre(Attr, 3, 2),
                                  FieldsAre(ExtraAttr, 104, 2)));

    EXPECT_THAT(improve(Lamp, DiffSuc)->ItemAttr, ElementsAre(EItemAttr::Improved));
    auto poor = improve(Relic, Fail);
    EXPECT_THAT(poor->ItemAttr, ElementsAre(EItemAttr::PoorQuality));
    // A failure leaves one punishing die that counts for any check.
    EXPECT_EQ(poor->GetAdditionalDiceCount(None, -1, false, true), 1);

    // The worst outcome breaks the relic but doesn't use up its chance, as the mark Unimproved is
    // still there.
    auto broken = improve(Relic, GreatFail);
    EXPECT_TRUE(broken->IsBroken() && broken->HaveAttr(EItemAttr::Unimproved));
    Dice->Next = Success;
    Finish(best->ImproveItem(Owner));
    EXPECT_FALSE(best->HaveAttr(EItemAttr::Improved)) << "once is enough";
}

TEST_F(ItemWorkTest, ABookGivesSomethingOrTakesSanity)
{
    // The last item of the bag tells what a reading gave; the book itself means that nothing was
    // added. Each reading costs one charge, whatever comes of it.
    auto book = Give(Book);
    auto read = [&](EDiceResult result, std::deque<double> chance) {
        BattleHelper::Record()->Random.Answer(std::move(chance));
        Dice->Next = result;
        Hero->BagItems = {book};
        Finish(book->DecryptItem(Owner));
        return Hero->BagItems.back()->Id;
    };
    EXPECT_EQ(read(GreatSuccess, {0}), Lamp);
    EXPECT_EQ(read(Success, {0}), Relic);
    book->SetChargeCount(3);
    Hero->MaxSan = 60;
    Hero->SetSan(40);
    // The random answer is the sanity lost: 40 - 4 leaves 36.
    EXPECT_EQ(read(GreatFail, {4}), Book);
    EXPECT_EQ(Hero->San(), 36);
    EXPECT_EQ(book->ChargeCount(), 2);
    // The sheet is read anew at each attempt. This cell has nothing for a great success, so no
    // random answer is needed, but the charge is still spent.
    book->Config->Sheet->GetItem = {"1:1"};
    EXPECT_EQ(read(GreatSuccess, {}), Book);
    EXPECT_EQ(book->ChargeCount(), 1);
}
