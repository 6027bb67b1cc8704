/*
 * Goes through the choices of a round by tapping: cards, targets, plans, defences, things from the
 * bag and gear. Each test starts a fight that stands still, changes the hero's cards, gear or bag
 * if it needs to, opens a page and picks entries by the words written on them. It then compares
 * the data of the hero's choice with the texts and buttons on the screen. Since the panels are
 * animated, the helpers wait a moment after each tap; a test that taps directly has to wait by
 * itself.
 */
#include "core/objects/ResManager.h"
#include "core/sheets/ItemSheets.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "services/LocalizationManager.h"
#include "tests/ui_battle/Fight.h"
#include "ui_battle/choice/BattleChoiceRow.h"
#include "ui_battle/things/BattleElements.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

class BattleChoicesTest : public Fight
{
protected:
    // Entries are found by their English words, so the language has to be fixed before a test
    // begins.
    BattleChoicesTest() { LocalizationManager::Instance()->ChangeLanguege(ELanguageType::English); }

    static constexpr const char* Row = "Trans_SwitchButtonRoot/Viewport/Content";

    // The first thing below the path on which this is written, whole or in part.
    void TapOn(const std::string& path, const std::string& words)
    {
        // Hidden children and those without a text are passed over. If no entry matches, the test
        // is marked as failed but goes on.
        for (auto& child : Find(path)->Children())
            if (auto text = child->IsActive() ? child->GetInChildren<Text>() : nullptr;
                text && text->Content().find(words) != std::string::npos) {
                // Paths lead to the first of a name.
                const std::string name = std::exchange(_name, _name + "'");
                // The entry is renamed so that a path can lead to it. Each call uses a longer
                // name, "picked", then "picked'", so an entry renamed earlier is never hit by
                // mistake.
                child->SetName(name);
                Tap(path + "/" + name);
                return;
            }
        ADD_FAILURE() << path << " has no " << words;
    }
    void Open(const std::string& choice)
    {
        Tap("Button_" + choice + "Phase");
        Seconds(0.5f);
    }
    void Choose(const std::string& entry)
    {
        TapOn(Row, entry);
        Seconds(0.5f);
    }
    void TapAt(Vec2 pixel)
    {
        for (auto phase : {Touch::Began, Touch::Ended}) {
            Input::PutTouch(1, phase, pixel);
            Frames();
        }
        Seconds(0.5f);
    }
    static auto Hero() { return BattleHelper::HeroInfo(); }
    // Enemies appear as their place in the row. Allies all become -1, so a choice on the wrong
    // side shows up in the comparison.
    static std::vector<int32_t> Targets()
    {
        std::vector<int32_t> places;
        for (auto& target : Hero()->CurrentBehaviourData->Targets)
            places.push_back(target->IsAlly() ? -1 : target->PositionInBattle);
        return places;
    }
    // What this slot of the bag holds.
    void TapItem(const std::string& root, int32_t id)
    {
        // Empty slots have no data and are skipped.
        for (auto& child : Find(root)->Children())
            if (auto slot = child->Get<UIBattleItemElement>(); slot && slot->Data && slot->Data->Id == id) {
                const std::string name = std::exchange(_name, _name + "'");
                child->SetName(name);
                return Tap(root + "/" + name + "/Button_Click");
            }
        ADD_FAILURE() << root << " has no " << id;
    }

private:
    // Both helpers take their names from here, so the names also differ between the row of cards
    // and the bag.
    std::string _name = "picked";
};

TEST_F(BattleChoicesTest, OneEnemyNeedsNoAiming)
{
    Begin({2});
    Open("Action");
    Choose("Strike");
    // With a single enemy the card brings its target with it, and the player isn't asked to
    // select.
    EXPECT_THAT(Targets(), ElementsAre(0));
    EXPECT_FALSE(Panel->SelectState);
    EXPECT_THAT(ReadText("Button_ActionPhase"), HasSubstr("Strike"));
    EXPECT_TRUE(Find("Image_NextPhaseActive")->IsActiveInTree());
    // A second tap on the same card takes everything back: the card, the target and the light on
    // the button for going on.
    Choose("Strike");
    EXPECT_EQ(Hero()->CurrentBehaviourData->BehaviorType, BattleActiveBehaviorType::None);
    EXPECT_THAT(Targets(), IsEmpty());
    EXPECT_FALSE(Find("Image_NextPhaseActive")->IsActiveInTree());
}

TEST_F(BattleChoicesTest, NobodyBeginsARoundWhileTurningPages)
{
    Begin({2});
    Open("Action");
    Choose("Strike");
    Open("Action");
    // Half a second after the page has turned, the tap is ignored and the page stays. After 1.3
    // seconds it counts and the page closes.
    for (float moment : {0.5f, 1.3f}) {
        Hero()->IsActionDecision = false;
        Panel->SwitchSelectPanel(EShowType::Action); // the next round
        Seconds(moment);
        Tap("Button_NextPhase");
        EXPECT_EQ(Hero()->IsActionDecision, moment > 1);
        EXPECT_EQ(Panel->ShowType, moment > 1 ? EShowType::None : EShowType::Action);
        // The next pass has to begin with no page open, also after the pass in which the tap did
        // nothing.
        Forget(Panel->SwitchToSelection(EShowType::None));
    }
}

TEST_F(BattleChoicesTest, AmongSeveralThePlayerAims)
{
    Begin({2, 2, 25});
    Open("Action");
    Choose("Strike");
    EXPECT_THAT(Targets(), IsEmpty());
    EXPECT_THAT(ReadText("Trans_DetailInfo"), HasSubstr("Tap the one"));
    TapOn("Trans_Right", "Midwife"); // the lowest, beside the cards
    // Her place is 2, the last of three, counted from 0.
    EXPECT_THAT(Targets(), ElementsAre(2));
    EXPECT_THAT(ReadText("Trans_DetailInfo"), Not(HasSubstr("Tap the one")));
    Tap("Button_CancelSelect");
    EXPECT_THAT(Targets(), IsEmpty());
}

TEST_F(BattleChoicesTest, WhoeverIsTappedHimselfIsMeant)
{
    Begin({2, 25, 23});
    Open("Action");
    Choose("Strike");
    // The point is not above the middle of the figure, so the tap must be matched with what is
    // drawn and not with the nearest place in the row.
    const Vec3 hands = Find("Model_SmallGuest")->Trans()->Position() + Vec3(-0.33f, 0.64f); // held out past her
    TapAt(BattleHelper::BattleCam()->WorldToScreen(hands).Flat());
    EXPECT_THAT(Targets(), ElementsAre(2));
    Tap("Button_CancelSelect");
    // A card on the right is as good as the figure itself; this one belongs to the first enemy.
    Tap("Trans_Right/CharacterCardRight/Anim_Arrow");
    EXPECT_THAT(Targets(), ElementsAre(0));
    Tap("Model_Hero_001/Scale/Trans_Head");
    EXPECT_EQ(Panel->ShowType, EShowType::Action) << "he can't be meant, which is no reason to close the cards";
    // The point is given as a share of the window, so it doesn't depend on the size of the screen.
    TapAt({Window::Width() * 0.11f, Window::Height() * 0.35f});
    EXPECT_EQ(Panel->ShowType, EShowType::None) << "a tap beside everybody does, also below their names";
    EXPECT_THAT(Targets(), ElementsAre(0));
}

// Each blow is harder than the one before, so the player says how many he wants.
TEST_F(BattleChoicesTest, WhoeverStrikesTwiceAimsTwice)
{
    Finish(Hero()->Data->AddItem(1003, ""));
    Begin({2, 3});
    // The thing was put into the bag before the fight and is taken in hand only now. With it, the
    // card allows two blows.
    Finish(Hero()->Data->BagItems.back()->EquipWeapon(Hero(), 0));
    Open("Action");
    Choose("Strike");
    EXPECT_THAT(ReadText("Trans_DetailInfo"), HasSubstr("0 of 2"));
    TapOn("Trans_Right", "Latecomer");
    EXPECT_THAT(ReadText("Trans_DetailInfo"), HasSubstr("1 of 2"));
    // One target of two is enough to go on; the second blow is optional.
    EXPECT_TRUE(Find("Image_NextPhaseActive")->IsActiveInTree());
    TapOn("Trans_Right", "Tamsin");
    EXPECT_THAT(Targets(), ElementsAre(0, 1));
    EXPECT_THAT(ReadText("Trans_DetailInfo"), Not(HasSubstr("of 2")));

    // One of the two targets dies and a new round is prepared. Only the living one is kept, so the
    // other blow has to be aimed again.
    Content()->CurWaveEnemies[0]->Data->SetLifeState(ELifeState::Death);
    Finish(Content()->EnterPhase(EFightPhase::PreprepareStage));
    EXPECT_THAT(Targets(), ElementsAre(1)) << "the other blow is free again";
}

TEST_F(BattleChoicesTest, PlansAndDefencesAreTakenBackByASecondTap)
{
    Begin({2}, {3});
    Open("Plan");
    // Choosing another plan replaces the one before without taking it back first. Only the same
    // entry twice in a row leads to no plan.
    for (auto [entry, plan] : {std::pair("Ambush", EPlanActionType::Strike),
                               {"Gather", EPlanActionType::ConcentrateIn},
                               {"Gather", EPlanActionType::None},
                               {"Ambush", EPlanActionType::Strike}}) {
        Choose(entry);
        EXPECT_EQ(Hero()->CurrentPlanActionData->Type, plan) << entry;
    }
    Choose("Gather");
    Open("Action");
    EXPECT_THAT(ReadText("Trans_DetailInfo"), HasSubstr("Strike")) << "the first card, wherever he was among the plans";
    Open("Plan");
    // Dragging to the left leads on to the page for changing places. Turning to it drops the plan
    // chosen before.
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    EXPECT_TRUE(Find("Trans_ChangePosition")->IsActiveInTree());
    EXPECT_EQ(Hero()->CurrentPlanActionData->Type, EPlanActionType::None);

    Open("Defense");
    Choose("Strike back");
    EXPECT_EQ(Hero()->CurrentDefenseData->Type, EDefenseActionType::StrikeBack);
    Open("Defense");
    // With both hands disabled, the defence that needs them is missing from the row after it has
    // been opened again.
    Hero()->Data->BodyDisables = {ERoleBody::BothHand};
    Open("Defense");
    EXPECT_THAT(ReadText(Row), Not(HasSubstr("Strike")));
    Hero()->Data->BodyDisables = {};
}

// And the player reads why.
TEST_F(BattleChoicesTest, SomeCardsAreRefused)
{
    Begin({2});
    Hero()->Data->BannedBattleSkill = {101};
    Open("Action");
    Choose("Strike");
    // The tap chooses nothing, and the reason is shown where the card would be described.
    EXPECT_EQ(Hero()->CurrentBehaviourData->BehaviorType, BattleActiveBehaviorType::None);
    EXPECT_THAT(ReadText("Trans_DetailInfo"), HasSubstr("refuses"));
    Hero()->Data->BannedBattleSkill = {};
}

// Or it would never end.
TEST_F(BattleChoicesTest, WhoeverCanPlayNoCardLetsTheRoundGoBy)
{
    Begin({2});
    // This has to be a copy, because the loop removes cards from the hero's own list and fills it
    // again for the next case.
    const auto cards = Hero()->Data->BattleSkills;
    // The button for going on lights up without a choice only if no card can be played: because
    // all are banned, because the remaining one has nobody to work on, or because he has none.
    const struct
    {
        std::vector<int32_t> Cards, Banned;
        bool GoesOn;
    } cases[] = {
        {{101, 104}, {}, false},
        {{101}, {101}, true},
        {{101, 104}, {101}, true}, // nobody here holds anything
        {{}, {}, true},
    };
    for (auto& [held, banned, goesOn] : cases) {
        auto& hand = Hero()->Data->BattleSkills = cards;
        std::erase_if(hand, [&](auto& card) { return std::ranges::count(held, card->Id) == 0; });
        Hero()->Data->BannedBattleSkill = banned;
        // The last pass may have ended his choice, so the flag is reset before the page is opened.
        Hero()->IsActionDecision = false;
        Open("Action");
        EXPECT_EQ(Find("Image_NextPhaseActive")->IsActiveInTree(), goesOn);
        Tap("Button_NextPhase");
        EXPECT_EQ(Hero()->IsActionDecision, goesOn);
        // It is closed in each case, so that no question is left lying over the next one.
        UIMsgConfirmPanel::Instance()->Close();
        Seconds(0.5f);
    }
    Hero()->IsActionDecision = false;
    // He still holds no card, which lit the button in the last case. A thing that waits for its
    // target is enough to put it out.
    Hero()->CurrentBehaviourData->ItemUsageData = Make<BattleItemUsageData>();
    Hero()->CurrentBehaviourData->ItemUsageData->Item = Make<ItemData>(2002);
    Panel->BottomBar->UpdateBottomButtons(Hero());
    EXPECT_FALSE(Find("Image_NextPhaseActive")->IsActiveInTree()) << "he hasn't said for whom";
}

// What was chosen for the last round stays, as far as it can be chosen again.
TEST_F(BattleChoicesTest, OnlyWhatIsPossibleIsKept)
{
    Begin({2, 2});
    auto [dead, other] = std::pair(Content()->CurWaveEnemies[0], Content()->CurWaveEnemies[1]);
    auto& choice = *Hero()->CurrentBehaviourData;
    // This plays the turn of a round in short: a choice is written as if made in the last round,
    // the result phase is set and the preparation entered, which checks the choice again. The
    // places that are still aimed at are returned.
    const auto keep = [&](BattleActiveBehaviorType type, int32_t card, std::vector<Weak<BattleRole>> targets) {
        choice.Clear();
        choice.BehaviorType = type;
        // The number 0 fits no card, so a choice that uses a thing goes on without one.
        for (auto& each : Hero()->Data->BattleSkills)
            if (each->Id == card)
                choice.EquipSkill(each);
        choice.Targets = std::move(targets);
        Content()->CurrentPhase = EFightPhase::ResultStage;
        Finish(Content()->EnterPhase(EFightPhase::PreprepareStage));
        return Targets();
    };
    auto gun = Make<ItemData>(1004);
    // The thing doesn't come from the bag here, so it has to be installed by hand before it can be
    // equipped.
    gun->Install();
    Finish(Hero()->Data->EquipWeapon(gun, 0));
    Hero()->Data->Bullet = 1;
    // Two shots were aimed but there is only one bullet, so the list is cut to a single target and
    // not emptied.
    EXPECT_THAT(keep(BattleActiveBehaviorType::UseSkill, 102, {other, other}), ElementsAre(1)) << "one bullet";
    Hero()->Data->BannedBattleSkill = {102};
    EXPECT_THAT(keep(BattleActiveBehaviorType::UseSkill, 102, {other}), IsEmpty());
    Hero()->Data->BannedBattleSkill = {};
    dead->Data->SetLifeState(ELifeState::Death);
    EXPECT_THAT(keep(BattleActiveBehaviorType::UseItem, 0, {dead}), IsEmpty());
}

TEST_F(BattleChoicesTest, NobodyIsDisarmedWhoHoldsNothing)
{
    Begin({2});
    Hero()->CurrentBehaviourData->Clear();
    Open("Action");
    Choose("Disarm");
    EXPECT_THAT(ReadText("Trans_DetailInfo"), HasSubstr("nothing in their hands"));
    // There is one enemy, who would otherwise be aimed at without a tap, but he doesn't qualify.
    EXPECT_THAT(Targets(), IsEmpty());
}

TEST_F(BattleChoicesTest, AnItemIsUsedInsteadOfACard)
{
    Finish(Hero()->Data->AddItem(2002, ""));
    Begin({2, 2}, {3});
    Open("Action");
    // A card is chosen first, so that the check further down can show that the thing takes its
    // place.
    Choose("Strike");
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    const std::string slots =
        "Trans_ItemSelect/BG/Trans_ItemSelectContent/ItemSelectScrollView/Viewport/Trans_ItemElementRoot";
    const std::string usages = "Trans_SelectItemButtonRoot";
    TapItem(slots, 2002);
    Seconds(0.2f);
    TapOn(usages, "Wrap");
    auto action = Hero()->CurrentBehaviourData;
    EXPECT_EQ(action->BehaviorType, BattleActiveBehaviorType::UseItem);
    EXPECT_FALSE(action->SkillData);
    EXPECT_TRUE(Panel->SelectState) << "somebody has to be bandaged";
    // Allies are aimed at through the cards on the left.
    TapOn("Trans_Left", "Tamsin");
    EXPECT_EQ(action->TargetCount(), 1);
    // As with the cards, the same entry once more takes back the usage together with its target.
    TapOn(usages, "Wrap");
    EXPECT_EQ(action->BehaviorType, BattleActiveBehaviorType::None);
    EXPECT_EQ(action->TargetCount(), 0);
}

TEST_F(BattleChoicesTest, AThingIsUsedForWhatWorksInAFight)
{
    // The entries of the three lists belong together by their position: the first button has the
    // first check and the first effect.
    auto row = Make<sheets::ItemWeaponSheet>();
    row->ID = 9;
    row->Tag = {"CanUse"};
    row->CheckSkill = {"", "", "", "Check:skill,id:603", "Check:skill,id:201"};
    row->ButtonKey = {"Walk", "Hit", "Drink", "Dig", "Throw"};
    // Usages for the map are left out, and those for battle or without a module stay. Of the five,
    // the second, third and fifth remain, which are Hit, Drink and Throw.
    for (auto* module : {"module:map,", "module:battle,", "", "module:map,", "module:battle,"})
        row->SuccessEffect.push_back(module + std::string("effect:attr,id:101,value:1"));
    // The row has to be known to the factory before a thing with its number can be added to the
    // bag.
    ResManager::Instance()->BattleItemFactory->RefreshCard(row);
    Finish(Hero()->Data->AddItem(9, ""));
    Begin({2});
    Open("Action");
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    TapItem("Trans_ItemElementRoot", 9);
    Seconds(0.2f);
    EXPECT_EQ(ReadText("Trans_SelectItemButtonRoot"), "Hit\nDrink\nThrow");
}

TEST_F(BattleChoicesTest, EachThingIsReadFromItsBeginning)
{
    for (int32_t id : {1001, 1003, 2002, 2003})
        Finish(Hero()->Data->AddItem(id, ""));
    Begin({2});
    // The same reading is done in two places, the plain view of the bag and the page for using
    // things, which have different slots and texts.
    auto read = [this](const std::string& slots, const std::string& text, std::vector<int32_t> things) {
        for (int32_t id : things) {
            TapItem(slots, id);
            Seconds(0.2f);
            EXPECT_EQ(Get<ScrollView>(text)->NormalizedPosition().Y, 1);
            // The text is moved to its lower end, where the value is 0. The next thing has to
            // bring it back to 1, the upper end, otherwise it would be read from the middle or the
            // end.
            Get<ScrollView>(text)->SetNormalizedPosition({});
        }
    };
    Tap("Button_ItemInfo");
    Seconds(0.2f);
    read("Trans_ItemInfoElementRoot", "ItemInfoScrollView", {1001, 1003});
    Open("Action");
    Drag("Trans_SwitchButtonRoot", {-330, 0});
    Seconds(0.5f);
    read("Trans_ItemElementRoot", "ItemSelectInfoScrollView", {2002, 2003});
}

TEST_F(BattleChoicesTest, WhatBreaksIsToldAndStaysOff)
{
    Finish(Hero()->Data->AddItem(3001, ""));
    Finish(Hero()->Data->BagItems.back()->EquipItem(Hero()));
    Begin({2});
    // The break is triggered directly instead of waiting for chance to do it.
    Finish(Hero()->TriggerEquipBrokenEffect());
    EXPECT_THAT(Content()->LogRecorder->LogList.back()->LogContent, HasSubstr("break: Storm lantern"));
    Tap("Button_ItemInfo");
    Seconds(0.2f);
    TapItem("Trans_ItemInfoElementRoot", 3001);
    Seconds(0.2f);
    EXPECT_THAT(ReadText("Text_ItemNameText"), HasSubstr("Broken"));
    // Without a single button there is no way to put the broken thing on again.
    EXPECT_THAT(ReadText("Trans_ItemInfoButtonRoot"), IsEmpty());
}

TEST_F(BattleChoicesTest, GearIsChangedOnce)
{
    auto& data = *Hero()->Data;
    Finish(data.AddItem(1001, ""));
    Begin({2});
    Open("Action");
    Choose("Strike");
    Tap("Button_ItemInfo");
    Seconds(0.2f);
    TapItem("Trans_ItemInfoElementRoot", 1001);
    Seconds(0.2f);
    TapOn("Trans_ItemInfoButtonRoot", "Main hand");
    Seconds(0.5f);
    // The next line reads the number of the weapon, so the test has to stop here if the hand is
    // empty.
    ASSERT_TRUE(data.Weapons.at(0));
    EXPECT_EQ(data.Weapons[0]->Id, 1001);
    EXPECT_FALSE(data.Weapons.at(1)) << "a boathook takes both hands";
    // The strike was chosen with the former weapon in mind, so changing it clears the whole
    // choice.
    EXPECT_EQ(Hero()->CurrentBehaviourData->BehaviorType, BattleActiveBehaviorType::None)
        << "another weapon, another choice";
}

} // namespace
