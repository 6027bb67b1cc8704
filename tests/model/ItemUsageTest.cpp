/*
 * Uses items with a skill check or without one and checks whom the effects reach, what a use costs
 * and when it is refused. The dice return a chosen outcome and the message box keeps what it was
 * asked to show, so neither chance nor a player is involved. Tried uses go through
 * SkillUsageProcess and plain ones through TriggerNormalUsageEffect. Results are read mostly from
 * strength, which starts at 0 so that it equals the sum of the effects.
 */
#include "battle/fight/BattleFightContent.h"
#include "model/roles/NpcRoleData.h"
#include "tests/model/Things.h"

using testing::ElementsAre;
using enum EDiceResult;

class ItemUsageTest : public Things
{
protected:
    ItemUsageTest()
    {
        Dice = StandIn<LoadedDice>();
        Box = StandIn<Messages>();
        AddSkill(EExploreSkill::Listen, 1, 5);
        Hero->InterestSkills.push_back(Make<InterestSkill>(EExploreSkill::Listen, 40));
        for (auto id : {EHeroAttribute::STR, EHeroAttribute::DEX})
            Hero->Attribute.SetValue(id, 0);
    }

    // How strong the investigator gets from this outcome.
    int32_t Use(const Ref<ItemData>& item, EDiceResult result)
    {
        Dice->Next = result;
        Hero->Attribute.SetValue(EHeroAttribute::STR, 0);
        Finish(item->SkillUsageProcess(Owner, EItemUsageType::Skill, 301, std::nullopt, false, 0, 0));
        return Strength();
    }

    Ref<LoadedDice> Dice;
    Ref<Messages> Box;
};

TEST_F(ItemUsageTest, TheNearestOutcomeCounts)
{
    constexpr const char* effects[] = {"effect:attr,id:1,value:1", "effect:attr,id:1,value:2", "effect:attr,id:1,value:3",
                                       "effect:attr,id:1,value:4"};
    // A great outcome without a cell of its own falls back to the plain one, as in the second row:
    // 1 for GreatSuccess and 3 for GreatFail. It never works the other way, so the third row gives
    // 0 for plain outcomes. DiffSuc has no cell and counts as Success.
    struct
    {
        const char *Success, *Great, *Fail, *GreatFail;
        std::vector<int32_t> Strength; // by GreatSuccess, DiffSuc, Success, Fail, GreatFail
    } cases[] = {
        {effects[0], effects[1], effects[2], effects[3], {2, 1, 1, 3, 4}},
        {effects[0], "", effects[2], "", {1, 1, 1, 3, 3}},
        {"", effects[1], "", effects[3], {2, 0, 0, 0, 4}},
    };
    for (auto& row : cases) {
        Describe(1, [&row](auto& sheet) {
            // Without this the check would be rolled but its effects would not run.
            sheet.ClickUseLimit = 1;
            sheet.CheckSkill = {"Check:skill,id:301"};
            sheet.SuccessEffect = {row.Success};
            sheet.GreatSuccessEffect = {row.Great};
            sheet.FailureEffect = {row.Fail};
            sheet.GreatFailureEffect = {row.GreatFail};
        });
        auto item = Factory().GetData(1);
        std::vector<int32_t> strength;
        for (auto result : {GreatSuccess, DiffSuc, Success, Fail, GreatFail})
            strength.push_back(Use(item, result));
        EXPECT_EQ(strength, row.Strength);
    }
}

TEST_F(ItemUsageTest, SomeThingsCanOnlyBeTried)
{
    // ClickUseLimit isn't set here, so even a great success leaves strength at 0. The roll still
    // counts as practice, and the skill grows from 40 to 45.
    Describe(1, [](auto& row) {
        row.CheckSkill = {"Check:skill,id:301"};
        row.SuccessEffect = {"effect:attr,id:1,value:1"};
    });
    EXPECT_EQ(Use(Factory().GetData(1), GreatSuccess), 0);
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Listen), 45) << "one learns by trying";
}

TEST_F(ItemUsageTest, ItsOwnDiceAreCountedAndTheTemporaryOnesSpent)
{
    Describe(1, [](auto& row) { row.CheckSkill = {"Check:skill,id:301"}; });
    auto item = Factory().GetData(1);
    // The third argument marks temporary dice and the fourth punishing ones; None with -1 fits any
    // check. The first use has 1 + 4 reward dice against 3 punishing ones, which leaves 2. The
    // four temporary dice are then gone, and 1 against 3 leaves two punishing dice.
    item->AddAdditionalDice(EDiceValueType::Skill, 301, false, false, 1);
    item->AddAdditionalDice(EDiceValueType::None, -1, false, true, 3);
    item->AddAdditionalDice(EDiceValueType::Skill, 301, true, false, 4);
    Use(item, Success);
    EXPECT_EQ(Dice->Last.RewardDiceCount, 2);
    Use(item, Success);
    EXPECT_EQ(Dice->Last.PunishDiceCount, 2);
}

TEST_F(ItemUsageTest, APlainUseWorksOnEverybodyItIsFor)
{
    Describe(1, [](auto& row) {
        // No battle is on, so the group with the 9 stays out and a use gives 5.
        row.SuccessEffect = {"effect:attr,id:1,value:5|module:battle,effect:attr,id:1,value:9"};
        row.ChargeCount = row.MaxChargeCount = 2;
        row.TargetType = {"7"};
    });
    auto item = Give(1);
    auto friendly = Make<BattleNpcRole>();
    friendly->Data = Make<NpcRoleData>();
    friendly->Data->Attribute.SetValue(EHeroAttribute::STR, 20);

    // Without a target list the user is the target. An empty list is something else: it reaches
    // nobody.
    Finish(item->TriggerNormalUsageEffect(Owner, 0, std::nullopt, false));
    EXPECT_EQ(Strength(), 5);
    Finish(item->TriggerNormalUsageEffect(Owner, 0, ItemData::Targets{}, false));
    EXPECT_EQ(Strength(), 5) << "nobody is left to use it on";
    Finish(item->TriggerNormalUsageEffect(Owner, 0, ItemData::Targets{friendly}, false));
    EXPECT_EQ(friendly->Data->Attribute.STR(), 25);
    EXPECT_EQ(Strength(), 5);

    // No effect here costs a charge, so the count has to be emptied by hand. The refused fourth
    // use isn't recorded, but the one on the empty list was, which makes three.
    item->SetChargeCount(0);
    Finish(item->TriggerNormalUsageEffect(Owner, 0, std::nullopt, false));
    EXPECT_EQ(Strength(), 5);
    EXPECT_THAT(Box->Shown, ElementsAre("封印物充能不足,无法使用"));
    EXPECT_EQ(Hero->Info.ItemUsageRecords.At(1).Count, 3);

    // The row has one TargetType cell, for usage 0. Usage 1 lies past it and gets Self.
    auto usage = Make<BattleItemUsageData>();
    EXPECT_EQ(item->GetItemUsageTargetTypeInBattle(usage), ETargetSelect::Self_Single);
    usage->NormalUsageIndex = 1;
    EXPECT_EQ(item->GetItemUsageTargetTypeInBattle(usage), ETargetSelect::Self);
}

TEST_F(ItemUsageTest, OneUseCostsAsMuchForSeveralAsForOne)
{
    auto friendly = Make<BattleNpcRole>();
    friendly->Data = Make<NpcRoleData>();
    Describe(2, [](auto& row) { row.ChargeCount = row.MaxChargeCount = 5; });
    // In the second case the only charge is spent on a use with several targets, and all of them
    // still get the effect. In the fourth the cost is tied to the hero, and the friend among the
    // targets changes nothing. In the last the item has no charges, so the fuel goes from 5 to 4.
    const struct
    {
        const char* Cost;
        int32_t Charges, Left; // of its own; with none, those of the fuel
    } cases[] = {
        {"other:charge,othervalue:-1", 3, 2}, {"other:charge,othervalue:-1", 1, 0},
        {"other:charge,othervalue:1", 3, 4},  {"check:ishero,checkparam:1,other:charge,othervalue:-1", 3, 2},
        {"other:charge,othervalue:-1", 0, 4},
    };
    for (auto& [cost, charges, left] : cases)
        for (bool isTried : {false, true}) {
            SCOPED_TRACE(std::string(cost) + (isTried ? " tried" : " used") + ToText(charges));
            Describe(1, [&](auto& row) {
                row.SuccessEffect = {std::string("effect:attr,id:1,value:5|") + cost};
                row.ChargeCount = charges;
                // A maximum of 0 means that the item keeps no charges of its own and has to draw
                // on the item it is bound to.
                row.MaxChargeCount = charges > 0 ? 9 : 0;
                if (charges == 0)
                    row.BindItemDiscount = {"2:1"};
                if (isTried) {
                    row.CheckSkill = {"Check:skill,id:301"};
                    row.ClickUseLimit = 1;
                }
            });
            // Fuel from the round before would otherwise still lie in the bag and could pay in
            // place of the new one.
            Hero->BagItems.clear();
            auto item = Give(1), fuel = Give(2);
            for (auto role : {Owner, Ref<BattleRole>(friendly)})
                role->Data->Attribute.SetValue(EHeroAttribute::STR, 0);
            // The friend is listed twice and gets the effect twice, 10 in all, but the cost is
            // taken once for the whole use.
            const ItemData::Targets targets{Owner, friendly, friendly};
            Dice->Next = Success;
            Finish(isTried ? item->SkillUsageProcess(Owner, EItemUsageType::Skill, 301, targets, false, 0, 0)
                           : item->TriggerNormalUsageEffect(Owner, 0, targets, false));
            EXPECT_EQ((charges > 0 ? item : fuel)->ChargeCount(), left);
            EXPECT_EQ(Strength(), 5);
            EXPECT_EQ(friendly->Data->Attribute.STR(), 10);
        }
}

TEST_F(ItemUsageTest, UsesThatComeFromOtherThingsCount)
{
    Describe(2, [](auto& row) { row.ChargeCount = row.MaxChargeCount = 1; });
    Describe(1, [](auto& row) {
        row.BindItemDiscount = {"2:1"};
        row.SuccessEffect = {"effect:attr,id:1,value:5"};
    });
    auto lighter = Give(1), fuel = Give(2);
    Finish(lighter->TriggerNormalUsageEffect(Owner, 0, std::nullopt, false));
    EXPECT_EQ(Strength(), 5);
    // The lighter has no charges of its own, so empty fuel is enough to refuse it, with one
    // message.
    fuel->SetChargeCount(0);
    Finish(lighter->TriggerNormalUsageEffect(Owner, 0, std::nullopt, false));
    EXPECT_EQ(Strength(), 5);
    EXPECT_EQ(Box->Shown.size(), 1u);
}
