/*
 * Puts items on, into the hands and off again for an investigator or an NPC, and checks that a
 * bonus comes and goes with the item that gave it. Tests write item rows with Describe, get items
 * into the bag with Give, and run the tasks that the item methods return to their end with Finish.
 * The expectations compare the lists of the role data, the state kept by the item and the
 * attributes, which have to agree. Strength starts at 50 for the investigator, so a bonus that is
 * taken back twice or forgotten shows up as a wrong number.
 */
#include "battle/fight/BattleFightContent.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/Value.h"
#include "model/roles/NpcRoleData.h"
#include "tests/model/Things.h"

using testing::ElementsAre;
using testing::IsEmpty;
using enum EItemInState;

class ItemEquipmentTest : public Things
{
protected:
    // Plain enumerators convert to the integer ids of the rows. They cover 1 to 5, so tests that
    // need a row of their own start at 6.
    enum EKind { Coat = 1, Ring, Sword, Axe, BattleRing };

    ItemEquipmentTest()
    {
        Describe(Coat, [](auto& row) { row.Tag = {"CanEquipe"}; });
        Describe(Ring, [](auto& row) {
            row.Tag = {"CanEquipe"};
            row.ItemAttr = {"22"}; // Only
            // The bar separates two effects. The 10 is added to strength, while the 1.5f
            // multiplies and takes dexterity from 50 to 75.
            row.ItemExtraEffect = {"trigger:equip,effect:attr,id:1,value:10|trigger:equip,effect:attr,id:2,value:1.5f"};
        });
        Describe(Sword, [](auto& row) {
            row.Tag = {"CanWeapon"};
            row.ItemExtraEffect = {"trigger:equip,effect:attr,id:1,value:5"};
        });
        Describe(Axe, [](auto& row) {
            row.Tag = {"CanWeapon"};
            row.NeedBothHands = 1;
        });
        Describe(BattleRing, [](auto& row) {
            row.Tag = {"CanEquipe"};
            row.ItemExtraEffect = {"trigger:equip,module:battle,effect:attr,id:1,value:10"};
        });
    }

    // Effects with module:battle act only while FightContent is set. Switching it between putting
    // on and taking off shows whether an item remembers what it gave or merely works it out again.
    void Fight(bool on) { GameWorld::Instance()->FightContent = on ? Make<BattleFightContent>() : nullptr; }
    // Counts the places of the hero that hold the item: 1 means it is neither lost nor doubled.
    // The qualified call is needed because this name hides the one in Things.
    int Places(const Ref<ItemData>& item) { return Things::Places(*Hero, item); }
};

// Equips holds six at most. The coat worn longest makes room, and it has to land in the bag
// instead of vanishing.
TEST_F(ItemEquipmentTest, TheSeventhCoatTakesOffTheFirst)
{
    std::vector<Ref<ItemData>> coats;
    for (int i = 0; i < 7; ++i) {
        coats.push_back(Give(Coat));
        Finish(coats.back()->EquipItem(Owner));
    }
    EXPECT_EQ(Hero->Equips.size(), 6u);
    EXPECT_EQ(coats[0]->InState, InBag);
    EXPECT_THAT(Hero->BagItems, ElementsAre(coats[0]));
}

TEST_F(ItemEquipmentTest, OnlyOneOfSomeThingsIsWornAndWhatItDidGoesWithIt)
{
    auto first = Give(Ring), second = Give(Ring);
    Finish(first->EquipItem(Owner));
    EXPECT_EQ(Strength(), 60);
    EXPECT_EQ(Hero->Attribute.DEX(), 75);
    // Both rings carry the attribute that allows one at a time, so the second replaces the first.
    // Strength of 70 would mean that the first left its bonus behind.
    Finish(second->EquipItem(Owner));
    EXPECT_THAT(Hero->Equips, ElementsAre(second));
    EXPECT_EQ(Strength(), 60);
    Finish(second->EquipItem(Owner)); // once more
    EXPECT_EQ(Strength(), 60);
    Finish(second->UnEquipItem(Owner));
    // Taking off what is already off must do nothing; a second subtraction would leave strength at
    // 40.
    Finish(second->UnEquipItem(Owner));
    EXPECT_EQ(Strength(), 50);
    EXPECT_EQ(Hero->Attribute.DEX(), 50);
    EXPECT_EQ(Places(second), 1);
}

TEST_F(ItemEquipmentTest, HandsHoldWhatTheyCan)
{
    auto left = Give(Sword), right = Give(Sword), axe = Give(Axe);
    Finish(left->EquipWeapon(Owner, 0));
    Finish(right->EquipWeapon(Owner, 1));
    EXPECT_EQ(Strength(), 60);

    // The axe needs both hands, so it lands in slot 0 although slot 1 was asked for, and slot 1
    // stays empty.
    Finish(axe->EquipWeapon(Owner, 1));
    EXPECT_THAT(Hero->Weapons, ElementsAre(axe, nullptr));
    EXPECT_THAT(Hero->BagItems, ElementsAre(left, right));
    EXPECT_EQ(Strength(), 50) << "a weapon that makes room takes back what it did";

    Finish(left->EquipWeapon(Owner, 1));
    EXPECT_THAT(Hero->Weapons, ElementsAre(nullptr, left));
    // Moving a sword to the other hand has to empty its old slot. Strength of 55 shows that its 5
    // points count once.
    Finish(left->EquipWeapon(Owner, 0));
    EXPECT_THAT(Hero->Weapons, ElementsAre(left, nullptr)) << "one sword is not two";
    EXPECT_EQ(Strength(), 55);

    Finish(axe->HoldItem(Owner));
    Finish(right->HoldItem(Owner));
    EXPECT_EQ(Hero->HoldWeapon, right);
    for (const auto& item : {left, right, axe})
        EXPECT_EQ(Places(item), 1);
}

TEST_F(ItemEquipmentTest, AHurtHandTakesNoWeapon)
{
    auto messages = StandIn<Messages>();
    auto sword = Give(Sword);
    // Slot 1 is the off hand, so it is refused with a message while slot 0 still works.
    Hero->BodyDisables = {ERoleBody::OffHand};
    Finish(sword->EquipWeapon(Owner, 1));
    EXPECT_EQ(sword->InState, InBag);
    EXPECT_THAT(messages->Shown, ElementsAre("role_bodyTip_hand_weapon"));
    Finish(sword->EquipWeapon(Owner, 0));
    EXPECT_EQ(sword->InState, InHand);

    Hero->BodyDisables = {ERoleBody::BothHand};
    // A role that isn't the hero is refused in silence, so the count of shown messages stays at
    // one.
    Owner->IsHero = false;
    Finish(Give(Sword)->HoldItem(Owner));
    EXPECT_FALSE(Hero->HoldWeapon);
    EXPECT_EQ(messages->Shown.size(), 1u);
}

TEST_F(ItemEquipmentTest, WhatIsWornForBattlesIsUndoneWhereverItComesOff)
{
    auto panel = StandIn<UIBattlePanel>();
    auto ring = Give(BattleRing);
    Finish(ring->EquipItem(Owner));
    EXPECT_EQ(Strength(), 50);
    // The ring went on outside a battle and gave nothing, so taking it off during one must leave
    // 50, not 40.
    Fight(true);
    Finish(ring->UnEquipItem(Owner));
    EXPECT_EQ(Strength(), 50) << "it never did anything";
    Finish(ring->EquipItem(Owner));
    EXPECT_EQ(Strength(), 60);
    // Now it is the other way round: ten points were given in the battle and have to be taken back
    // after it.
    Fight(false);
    Finish(ring->UnEquipItem(Owner));
    EXPECT_EQ(Strength(), 50);
}

TEST_F(ItemEquipmentTest, NothingIsTakenBackThatWasNeverGiven)
{
    // It gives dice to others only.
    Describe(6, [](auto& row) {
        row.ItemExtraEffect = {"trigger:equip,check:ishero,checkparam:0,other:bonusroll,othervalue:1"};
    });
    // This die comes from elsewhere. With checkparam:0 the amulet's effect doesn't apply to the
    // hero, so taking the amulet off must not cost him a die it never gave.
    Hero->AddAdditionalDice(EDiceValueType::None, -1, false, false, 1);
    auto amulet = Give(6);
    Finish(amulet->EquipItem(Owner));
    Finish(amulet->UnEquipItem(Owner));
    EXPECT_EQ(Hero->GetAdditionalDiceCount(EDiceValueType::None, -1, false, false), 1);

    // The highest value leaves room for two points, and it comes off while the player still reads about them.
    struct Tips final : UIRoleChangeInfoTipPanel
    {
        Task<> Open(Ref<ChangeInfoData>, bool) override { co_await NextFrame(); }
    };
    StandIn<Tips>();
    AddSkill(EExploreSkill::Scout);
    Hero->InterestSkills = {Make<InterestSkill>(EExploreSkill::Scout, 88)};
    Describe(7, [](auto& row) { row.ItemExtraEffect = {"trigger:equip,effect:skill,id:302,value:5"}; });
    auto monocle = Give(7);
    // The task is kept instead of finished, because Tips waits for the next frame and the skill
    // has risen by then. The cap of 90 let through two of the five points, so taking the monocle
    // off must subtract 2; subtracting 5 would leave 85.
    auto puttingOn = monocle->EquipItem(Owner);
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Scout), 90);
    Finish(monocle->UnEquipItem(Owner));
    Finish(std::move(puttingOn));
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Scout), 88);
}

TEST_F(ItemEquipmentTest, ARingThatWasSavedComesOffAsItWentOn)
{
    auto ring = Give(Ring);
    Finish(ring->EquipItem(Owner));
    // The record refers to the same ring that is worn, so the save reaches one object by two
    // paths, and loading has to join them again.
    Hero->AddItemUsageRecord(Ring, ring);
    FieldReader reader(Saved, "save");
    const auto saved = FieldWriter(Saved).WriteWhole(Hero);
    auto loaded = Cast<HeroRoleData>(reader.ReadWhole(saved));
    reader.Connect();
    Owner->Data = loaded;
    // The ring must count once after Reload: 70 would mean that its bonus was added on top of a
    // strength that already had it.
    loaded->Reload(Owner);
    EXPECT_EQ(loaded->Attribute.STR(), 60);
    ASSERT_EQ(loaded->Equips.size(), 1u);
    EXPECT_EQ(loaded->Info.ItemUsageRecords.At(Ring).Data, loaded->Equips[0]) << "one ring is not two";
    Finish(loaded->Equips[0]->UnEquipItem(Owner));
    EXPECT_EQ(loaded->Attribute.STR(), 50);
    EXPECT_EQ(loaded->Attribute.DEX(), 50);
}

TEST_F(ItemEquipmentTest, ArmourGoesWithWhatGivesIt)
{
    Describe(8, [](auto& row) {
        row.ItemExtraEffect = {"trigger:equip,effect:attr,id:112,value:2|trigger:equip,effect:attr,id:104,value:1"};
    });
    Describe(9, [](auto& row) { row.ItemExtraEffect = {"trigger:equip,effect:attr,id:112,value:-4"}; });
    auto mail = Give(8), curse = Give(9);
    Hero->Armor = 1;
    const int32_t bonus = Hero->DamageBonus.AddValue;
    // Armor stops at 0: with 3 left, the curse of -4 really takes 3 and has to give back 3. Giving
    // back 4 would end at 2 instead of 1. The second round shows that nothing of the first is left
    // over.
    for (int i = 0; i < 2; ++i) {
        Finish(mail->EquipItem(Owner));
        EXPECT_EQ(Hero->Armor, 3);
        EXPECT_EQ(Hero->DamageBonus.AddValue, bonus + 1);
        Finish(curse->EquipItem(Owner));
        EXPECT_EQ(Hero->Armor, 0);
        Finish(curse->UnEquipItem(Owner));
        Finish(mail->UnEquipItem(Owner));
        EXPECT_EQ(Hero->Armor, 1);
        EXPECT_EQ(Hero->DamageBonus.AddValue, bonus);
    }
}

TEST_F(ItemEquipmentTest, WhatARowWearsWorksFromTheStartAndOnlyOnce)
{
    struct Tips final : UIRoleChangeInfoTipPanel
    {
        Task<> Open(Ref<ChangeInfoData>, bool) override
        {
            ADD_FAILURE() << "nobody has gained anything";
            return {};
        }
    };
    StandIn<Tips>();
    Describe(6, [](auto& row) { row.ItemExtraEffect = {"trigger:equip,other:replacemodel,othervalue:Wolf"}; });
    auto guard = Make<BattleNpcRole>();
    auto data = Make<NpcRoleData>();
    data->Attribute.SetValue(EHeroAttribute::STR, 40);
    data->Equips = {Make<ItemData>(Ring), Make<ItemData>(6)};
    data->Weapons = {Make<ItemData>(Sword)};
    // Install applies what the data already wears: 40, plus 10 from the ring, plus 5 from the
    // sword. It has to do so quietly, which is why Tips fails the test when it is opened.
    data->Install(guard);
    EXPECT_EQ(data->Attribute.STR(), 55);

    // Somebody looks at him, and he is saved and loaded.
    data->Install(guard);
    data->Reload(guard);
    EXPECT_EQ(data->Attribute.STR(), 55);
    Finish(data->Equips[0]->UnEquipItem(guard));
    EXPECT_EQ(data->Attribute.STR(), 45);
    // With the ring off, installing once more must not bring its ten points back.
    data->Install(guard);
    EXPECT_EQ(data->Attribute.STR(), 45);
}

TEST_F(ItemEquipmentTest, WhatIsTakenInTheMiddleOfAnActionGoesAfterIt)
{
    StandIn<UIBattlePanel>();
    Fight(true);
    auto ring = Give(Ring), stolen = Give(Ring);
    Finish(ring->EquipItem(Owner));
    Owner->CurrentBehaviourData->IsRunning = true;
    // While the action runs, removing a worn item only marks it. It stays in Equips until
    // CheckItemStateAfterActionEnd takes it out together with its bonus.
    Finish(ring->RemoveItem(Owner));
    EXPECT_EQ(ring->InState, InEquip);
    EXPECT_TRUE(ring->ToRemove);

    // A thief doesn't wait.
    Finish(stolen->RemoveItem(Owner));
    auto thief = Make<BattleNpcRole>();
    auto data = Make<NpcRoleData>();
    thief->Data = data;
    // The removal of this ring was asked for during the action too. Giving it to the thief takes
    // it from the hero at once, and neither check after the action may delete it from the thief's
    // things.
    Finish(data->AddItem(stolen, ""));
    EXPECT_EQ(Places(stolen), 0);

    Owner->CurrentBehaviourData->IsRunning = false;
    for (const auto& item : {ring, stolen})
        Finish(item->CheckItemStateAfterActionEnd(Owner));
    EXPECT_EQ(Places(ring), 0);
    EXPECT_EQ(Strength(), 50);
    Finish(stolen->CheckItemStateAfterActionEnd(thief));
    EXPECT_EQ(Things::Places(*data, stolen), 1);
}

TEST_F(ItemEquipmentTest, BlowsBreakWhatIsVulnerable)
{
    std::vector<Ref<ItemData>> fragile = {Give(Coat), Give(Coat), Give(Sword)};
    for (const auto& item : fragile)
        item->AddAttr(EItemAttr::Vulnerable);
    auto strong = Give(Coat);
    // The two fragile coats go on one after the other, so a loop that skips the neighbour of what
    // it has just removed would leave one of them worn.
    for (const auto& coat : {fragile[0], fragile[1], strong})
        Finish(coat->EquipItem(Owner));
    Finish(fragile[2]->EquipWeapon(Owner, 0));
    Finish(Hero->TriggerBrokenAttributeEffect(Owner));
    EXPECT_THAT(Hero->Equips, ElementsAre(strong));
    EXPECT_THAT(Hero->Weapons, ElementsAre(nullptr, nullptr));
    for (const auto& item : fragile) {
        EXPECT_TRUE(item->IsBroken());
        EXPECT_EQ(Places(item), 1);
    }
}

TEST_F(ItemEquipmentTest, TheBagForgetsNothingAndKeepsNoBullets)
{
    // Adding this item runs its SuccessEffect at once: six bullets go to the hero and nothing goes
    // into the bag.
    Describe(30002, [](auto& row) { row.SuccessEffect = {"effect:attr,id:107,value:6"}; });
    Finish(Hero->AddItem(30002, ""));
    EXPECT_THAT(Hero->BagItems, IsEmpty());
    EXPECT_EQ(Hero->Bullet, 6);

    auto first = Give(Coat), second = Give(Coat);
    Finish(Hero->RemoveItem(Coat));
    EXPECT_THAT(Hero->BagItems, ElementsAre(second));
    // No row has this id, so the bag stays as it is.
    Finish(Hero->AddItem(999, ""));
    Finish(Hero->RemoveEquip(first)); // it isn't worn
    EXPECT_THAT(Hero->BagItems, ElementsAre(second));
}

TEST_F(ItemEquipmentTest, AnEffectThatFindsNobodyTakesWhomItWasMeantFor)
{
    Describe(6, [](auto& row) {
        row.ItemExtraEffect = {"trigger:attack,effecttarget:3,effect:attr,id:1,value:5|"
                               "trigger:useskill,triggerparam:302,effect:attr,id:1,value:1"};
    });
    auto spear = Give(6);
    Finish(spear->EquipItem(Owner));
    // The effect looks for targets of its own through effecttarget:3. When there are none, it
    // falls back to the list passed here, which holds the owner.
    Finish(spear->TriggerExtraEffect(Owner, {Owner}, ESkillTriggerType::Attack));
    EXPECT_EQ(Strength(), 55);
    // The triggerparam has to match the skill: 301 does nothing, and 302 adds the one point.
    Finish(Owner->TriggerEquipsSkillUsageEffect(301));
    Finish(Owner->TriggerEquipsSkillUsageEffect(302));
    EXPECT_EQ(Strength(), 56);
}

TEST_F(ItemEquipmentTest, NobodyInTheHallSeesADisguise)
{
    Describe(6, [](auto& row) { row.ItemExtraEffect = {"trigger:equip,other:replacemodel,othervalue:Wolf"}; });
    auto mask = Give(6);
    Finish(mask->EquipItem(Owner));
    // Without a world there is no model to change back. Taking the mask off has to manage without
    // one and must not create a new one on the way.
    GameWorld::DestroyInstance();
    Finish(mask->UnEquipItem(Owner));
    EXPECT_FALSE(GameWorld::HasInstance());
}
