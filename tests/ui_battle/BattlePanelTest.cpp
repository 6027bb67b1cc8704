/*
 * Checks the parts of the battle panel one by one in a fight that stands still: dice, cards, marks
 * for targets, the box for changing places, messages, numbers above the figures and the pose of
 * the unconscious. The tests mostly put values straight into the fight's data, call the panel's
 * method for it and read the result from the texts and objects on the screen. Where the panel
 * waits for the player, the method returns a task, and the test looks at whether it is done
 * between taps and short waits. Two helpers turn cards and places into short strings so that whole
 * layouts can be compared at once.
 */
#include "battle/dice/CheckDiceData.h"
#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "map/people/RoleModel.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/CardResFactory.h"
#include "tests/ui_battle/Fight.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/HUDElement.h"
#include "ui_battle/cards/UIBattleCharacterElement.h"
#include "ui_battle/choice/BattlePositionBox.h"
#include "ui_battle/log/BattleMessageView.h"

#include <algorithm>

using testing::Each;
using testing::IsEmpty;

namespace {

class BattlePanelTest : public Fight
{
protected:
    // A check on an attribute with the value 50 and no result yet. Tests that need another kind
    // change the type afterwards.
    static Ref<DiceResultData> Check(const Ref<BattleRole>& role)
    {
        auto dice = Make<DiceResultData>();
        dice->Role = role;
        dice->CheckType = EDiceValueType::Attr;
        dice->CheckId = static_cast<int32_t>(EHeroAttribute::DEX);
        dice->CheckValue = 50;
        return dice;
    }
    // Anywhere beside the cards.
    void TapOn() { Tap("UIBattlePanel/Trans_Content/Button_CloseSkillCompare"); }
    bool IsShown(const std::string& path) { return Find(path)->IsActiveInTree(); }
    // What the box about a change of places shows, by place; "-" for nobody.
    static std::string Places()
    {
        std::string places;
        // The children are read in their order on the screen, so the position in the string is the
        // place in the row.
        for (auto& child : UIBattlePanel::Instance()->PositionBox->Owner()->Find("BG/Places")->Children()) {
            auto role = child->Get<BattleCharacterPositionChooseElement>()->Role;
            places += role ? ToText(role->Data->Id) : "-";
        }
        return places;
    }
};

// Its equipment takes a while to do its work.
class SlowRole final : public BattleRole
{
public:
    // The name is looked up globally, since the role might have a member of the same name. A full
    // second leaves room for a tap before the dice are thrown.
    Task<> TriggerEquipsSkillUsageEffect(int32_t) override { co_await ::Seconds(1); }
    bool IsDeath() const override { return false; }
};

TEST_F(BattlePanelTest, ATapSkipsTheDiceAndAnotherGoesOn)
{
    Begin({2, 2});
    // One roll is for a card on the left and one for the second card on the right, so both sides
    // are at work in the same call.
    auto mine = Check(Content()->Hero), theirs = Check(Content()->CurWaveEnemies[1]);
    auto rolling = Panel->ShowRoleSkillDice({mine, theirs}, false);
    Seconds(0.3f);
    EXPECT_TRUE(IsShown("Trans_Left/CharacterCard/Trans_DiceContent"));
    TapOn();
    Seconds(0.1f);
    // The first tap only ends the rolling. The result stays on the screen until the second tap.
    EXPECT_FALSE(rolling.IsDone());
    TapOn();
    Frames(2);
    EXPECT_TRUE(rolling.IsDone());
    for (auto& dice : {mine, theirs}) {
        EXPECT_THAT(dice->ResultValue, testing::AllOf(testing::Ge(1), testing::Le(100)));
        EXPECT_NE(dice->Result, EDiceResult::None);
    }
    EXPECT_FALSE(IsShown("Trans_Left/CharacterCard/Trans_DiceContent"));
    // The button that takes the taps is hidden with the dice, otherwise it would go on covering
    // what lies below.
    EXPECT_FALSE(IsShown("Button_CloseSkillCompare"));
}

TEST_F(BattlePanelTest, NobodyIsAskedToLookAtNothing)
{
    Begin({2});
    // He is loaded from the stories but doesn't take part in the fight, so no card belongs to him.
    const auto fourth = Arena::Bring({3}).front();
    auto none = Check(Content()->Hero), far = Check(fourth);
    none->CheckType = EDiceValueType::None;
    EXPECT_TRUE(Panel->ShowRoleSkillDice({}, false).IsDone());
    // A missing entry, a check of no type and a role without a card are mixed in one list. None of
    // them may make the player wait.
    EXPECT_TRUE(Panel->ShowRoleSkillDice({nullptr, none, far}, false).IsDone());
    EXPECT_GT(far->ResultValue, 0) << "whoever has no card rolls unseen";
}

TEST_F(BattlePanelTest, ACardWithoutARollTakesOneTap)
{
    Begin({2});
    auto& hero = *Content()->Hero;
    // The card is made by hand and has nothing but its type, which is all that is set for this
    // roll.
    hero.CurrentBehaviourData->SkillData = Make<BattleSkillData>();
    hero.CurrentBehaviourData->SkillData->Type = ESkillType::Effect;
    auto dice = Make<DiceResultData>();
    dice->Role = Content()->Hero;
    dice->IsNoRoll = true;
    auto rolling = Panel->ShowRoleSkillDice({dice}, false);
    Seconds(0.3f);
    // Nothing is thrown here: the result is a success by itself, so there is no rolling to skip
    // and one tap is enough.
    EXPECT_EQ(dice->Result, EDiceResult::Success);
    EXPECT_FALSE(rolling.IsDone());
    TapOn();
    Frames(2);
    EXPECT_TRUE(rolling.IsDone());
    // The card made by hand is taken away again, so that the fight doesn't end with it as the
    // chosen one.
    hero.CurrentBehaviourData->SkillData = nullptr;
}

// Whoever is impatient still gets the outcome, and nothing is left on the screen.
TEST_F(BattlePanelTest, ATapBeforeTheRollIsRemembered)
{
    Begin({2});
    auto slow = Make<SlowRole>();
    // The slow role borrows the hero's data, so the card has something to show. It gets the second
    // card on the left, which is free because the hero fights alone.
    slow->Data = Content()->Hero->Data;
    Panel->Cards(true)[1]->Install(slow, 1, false, true);
    auto dice = Check(slow);
    dice->CheckType = EDiceValueType::Skill;
    auto rolling = Panel->ShowRoleSkillDice({dice}, false);
    Seconds(0.3f);
    TapOn();
    Seconds(0.3f);
    // 0.6 seconds have passed, the equipment needs a whole one, and the tap at 0.3 must neither
    // throw the dice early nor end the task.
    EXPECT_EQ(dice->Result, EDiceResult::None);
    EXPECT_FALSE(rolling.IsDone());
    // Now 1.2 seconds have passed and the equipment is done. The early tap has replaced the one
    // for skipping, so a single further tap ends the task.
    Seconds(0.6f);
    EXPECT_NE(dice->Result, EDiceResult::None);
    TapOn();
    Frames(2);
    EXPECT_TRUE(rolling.IsDone());
    Seconds(1);
    EXPECT_FALSE(Panel->Cards(true)[1]->Owner()->Find("Trans_DiceContent")->IsActive());
    // The slow role exists only in this test and isn't one of the fight's allies, so its card is
    // emptied before the end.
    Panel->Cards(true)[1]->Install(nullptr, 1, false, true);
}

TEST_F(BattlePanelTest, CardsFollowTheirRoles)
{
    Begin({2, 2}, {4});
    auto& hero = *Content()->Hero->Data;
    hero.Hp = 3;
    hero.Bullet = 7;
    Content()->CurWaveEnemies[0]->Data->SetLifeState(ELifeState::Death);
    // Nothing is called to refresh the cards: they have to pick up the new values by themselves
    // within these frames.
    Frames(2);
    const std::string card = ReadText("Trans_Left/CharacterCard");
    EXPECT_THAT(card, testing::HasSubstr(hero.Name()));
    EXPECT_THAT(card, testing::HasSubstr("3/" + ToText(hero.MaxHp)));
    EXPECT_THAT(card, testing::HasSubstr("7"));
    EXPECT_TRUE(IsShown("Trans_Right/CharacterCardRight/Trans_Content/Image_Dead"));
    // Both enemies still have a card, but only one of them counts as living.
    EXPECT_EQ(Panel->LivingRoles(false).size(), 1u);

    Forget(BuffHelper::AddBuff(Content()->Hero, Content()->Hero, 105, "3"));
    // Unlike life and bullets, the signs for effects are refreshed by a call here.
    Panel->UpdateRoleBuffShow(Content()->Hero);
    auto layers = Get<Text>("Trans_Left/CharacterCard/Trans_Content/Signs/BuffSign/Text_Layer");
    EXPECT_EQ(layers->Content(), "3");
    for (bool isChosen : {true, false}) {
        Panel->Cards(true)[0]->SetSelectState(isChosen);
        EXPECT_EQ(layers->Color.R < 0.5f, isChosen) << "dark on the light card, light on the dark one";
    }

    // Dead people keep their card until this call. Afterwards the first card is empty and the
    // second keeps its role, so nobody moves up.
    Panel->UpdateAllCharacterElements(false);
    EXPECT_FALSE(Panel->Cards(false)[0]->Role) << "the dead leave their card";
    EXPECT_TRUE(Panel->Cards(false)[1]->Role);
}

// The marks on all cards, the investigator's side first: + for who can still be picked, a number for how often somebody is,
// ? for whom chance may choose.
std::string Marks()
{
    std::string marks;
    for (bool isAlly : {true, false}) {
        for (auto& card : UIBattlePanel::Instance()->Cards(isAlly)) {
            // The picture carries the meaning: its path contains "Chance" for a random choice, and
            // otherwise ends in the number that is shown.
            auto sprite = card->Owner()->Find("Trans_TargetSelect/SelectCount/Image_CountFirst")->Get<Image>()->Sprite();
            if (card->Owner()->Find("Trans_TargetSelect")->IsActive())
                marks += sprite->Path().find("Chance") != std::string::npos
                             ? "?"
                             : sprite->Path().substr(sprite->Path().size() - 1);
            marks += card->CanSelect ? "+" : "";
            // Each card ends with a space even if it has no mark. Three unmarked cards on both
            // sides therefore give three spaces, the bar and four more.
            marks += " ";
        }
        marks += isAlly ? "| " : "";
    }
    return marks;
}

TEST_F(BattlePanelTest, MarksTellWhomAnActionIsFor)
{
    using enum ETargetSelect;
    Begin({2, 2}, {4});
    // This is a copy of the list, and so is the next, so the table below can name people by their
    // place.
    auto friends = Content()->Allies;
    auto enemies = Content()->CurWaveEnemies;
    auto& action = *Content()->Hero->CurrentBehaviourData;
    // With a limit of two, one choice leaves the others open, as in "1+", and the second choice
    // takes away all plus signs, as in "2". Kinds that aim at places also offer the third card,
    // where nobody stands. Random kinds show question marks and no plus.
    const struct
    {
        ETargetSelect Kind;
        std::vector<Ref<BattleRole>> Roles;
        std::vector<TargetPositionData> Places;
        std::string Marks;
    } cases[] = {
        {Enemy_Single, {}, {}, "   | + +  "},
        {Enemy_Single, {enemies[1]}, {}, "   | + 1+  "},
        {Enemy_Single, {enemies[1], enemies[1]}, {}, "   |  2  "},
        {Self_Single, {friends[0]}, {}, "1+ +  |    "},
        {Enemy_Random, {enemies[0]}, {}, "   | ? ?  "},
        {Self_Random, {}, {}, "? ?  |    "},
        {Enemy_Single_Pos, {}, {}, "   | + + + "},
        {Enemy_Single_Pos, {}, {{2, false}}, "   | + + 1+ "},
        {Self_Single_Pos, {}, {{1, true}, {1, true}}, " 2  |    "},
        {Enemy_Random_Pos, {}, {{0, false}}, "   | ? ? ? "},
    };
    auto card = Make<BattleSkillData>();
    auto config = Make<BattleSkillConfig>();
    config->Sheet = Make<sheets::BattleCardSheet>();
    config->Sheet->MaxTargetLimit = 2;
    card->Install(config);
    action.BehaviorType = BattleActiveBehaviorType::UseSkill;
    for (auto& [kind, roles, places, marks] : cases) {
        config->Sheet->EffectSelectTarget = static_cast<int32_t>(kind);
        action.SkillData = card;
        action.Targets.assign(roles.begin(), roles.end());
        action.TargetsPos = places;
        // This relies on the order of the enumeration, in which the kinds that aim at places come
        // after those that aim at people.
        action.IsSelectPosition = kind >= Enemy_Single_Pos;
        // The player is selecting only where he has a say, so the random kinds of the table turn
        // it off.
        Panel->SelectState = kind != Enemy_Random && kind != Self_Random && kind != Enemy_Random_Pos;
        Panel->UpdateCharacterSelectState(Content()->Hero, false);
        EXPECT_EQ(Marks(), marks) << EnumText(kind) << " with " << roles.size() + places.size();
    }
    Panel->HideAllCharacterSelectShow();
    // After hiding, neither a number nor a plus sign may be left on either side.
    EXPECT_EQ(Marks(), "   |    ");
}

TEST_F(BattlePanelTest, OthersMakeRoomForTheInvestigator)
{
    Begin({2}, {4, 3});
    auto& plan = *Content()->Hero->CurrentPlanActionData;
    Panel->PositionBox->ShowChangePositionPanel();
    Frames(2);
    // The digits are the numbers of the people: the hero, who is 1, stands in front of his two
    // friends.
    EXPECT_EQ(Places(), "143");
    // Moving him to place 2 takes him out and lets the others close up, which turns 143 into 431.
    // Asking for the same place twice changes nothing, and going back to 0, where he really
    // stands, removes the plan.
    const struct
    {
        int32_t To;
        std::string Places;
        EPlanActionType Plan;
    } steps[] = {{2, "431", EPlanActionType::ChangePosition},
                 {2, "431", EPlanActionType::ChangePosition},
                 {1, "413", EPlanActionType::ChangePosition},
                 {0, "143", EPlanActionType::None}};
    for (auto& step : steps) {
        Panel->PositionBox->PreviewChangePositionResult(step.To);
        EXPECT_EQ(Places(), step.Places);
        EXPECT_EQ(plan.Type, step.Plan);
        // Without a plan the target is -1, not 0, since 0 is a valid place.
        EXPECT_EQ(plan.TargetPosition, step.To == 0 ? -1 : step.To);
    }
    Panel->PositionBox->HideChangePositionPanel();
    EXPECT_EQ(Panel->PositionBox->CurrentHeroPosition, -1);
}

TEST_F(BattlePanelTest, MessagesAreReadAtThePlayersPace)
{
    Begin({2});
    auto& log = *Content()->LogRecorder;
    // With nothing in the log there is no page, and the task is done at once.
    EXPECT_TRUE(Panel->UpdateBattleMessageAfterActionEnd().IsDone());

    // This sentence has 32 characters. After 0.2 seconds fewer than 20 are visible, and the first
    // tap shows more than 30, so the tap has completed the writing.
    log.AddActionStringToLogString("Nobody has asked for supper yet.");
    log.BuffMessage.push_back({"Nell", 1, "It is late,"});
    auto telling = Panel->UpdateBattleMessageAfterActionEnd();
    auto written = Get<Text>("Text_BattleMessageText_Base");
    Seconds(0.2f);
    EXPECT_LT(written->VisibleCharacters, 20u);
    TapOn();
    Seconds(0.1f);
    EXPECT_GT(written->VisibleCharacters, 30u);
    EXPECT_TRUE(IsShown("Trans_BattleMessage/Image_Continue"));
    TapOn(); // the second page scrolls up first
    Seconds(3);
    // The entry was added with a comma at its end, which is dropped when it is the last one on the
    // page.
    EXPECT_THAT(written->Content(), testing::EndsWith("It is late"));
    EXPECT_FALSE(telling.IsDone());
    TapOn();
    Frames(2);
    EXPECT_TRUE(telling.IsDone());
    EXPECT_FALSE(IsShown("Trans_BattleMessage")) << "it was closed before";

    // The second round gets an entry and the third gets none, so the log has to go back to the
    // second to have something to show.
    log.AddRoundLog(1, 2);
    log.AddActionStringToLogString("And again.");
    log.AddRoundLog(1, 3);
    Content()->Round = 3; // nothing has happened in it yet
    Tap("Button_BattleLog");
    Seconds(0.3f);
    EXPECT_THAT(ReadText("Text_BattleLog"), testing::HasSubstr("And again."));
    // This button widens the view from the latest entries to the older ones, where the messages
    // from before are found.
    Tap("LogButton/Button_ShowLog");
    EXPECT_THAT(ReadText("Text_BattleLog"), testing::HasSubstr("It is late"));
    Tap("Button_CloseBattleLog");
    EXPECT_FALSE(IsShown("Trans_BattleLog"));
}

TEST_F(BattlePanelTest, AMessageGoesOnWhereverItIsTapped)
{
    Begin({2});
    // An empty name stands for the sheet itself. The offsets lead to its left rim and to a point
    // above its middle, which no path could name.
    for (auto [part, besideIt] : {std::pair<const char*, Vec2>{"Image_Continue", {}},
                                  {"ScrollView_BattleMessage", {}},
                                  {"", {-232, 0}}, // its rim
                                  {"", {0, 100}}}) {
        Content()->LogRecorder->AddActionStringToLogString("It is late.");
        auto telling = Panel->UpdateBattleMessageAfterActionEnd();
        // Three seconds are enough for the page to be written in full, so one touch has to end it.
        // The check that follows makes sure that it isn't over already.
        Seconds(3);
        ASSERT_FALSE(telling.IsDone());
        auto sheet = Panel->MessageView->Owner();
        const Vec3 at = (*part ? sheet->Find(part) : sheet)->Rect()->WorldCenter() + Vec3{besideIt.X, besideIt.Y, 0};
        // The place is known in the world of the panels, while a touch is given in pixels of the
        // screen.
        const Vec2 finger = UIRoot::Instance()->UICamera->WorldToScreen(at).Flat();
        Input::PutTouch(1, Touch::Began, finger);
        Frames();
        Input::PutTouch(1, Touch::Ended, finger);
        Frames(3);
        EXPECT_TRUE(telling.IsDone()) << part << " " << besideIt.X;
    }
}

TEST_F(BattlePanelTest, NobodyTapsForAPageWithoutWords)
{
    Begin({2});
    // Only the list for effects is filled and there is no sentence about an action, so the page
    // for the action is left out and a single tap ends everything.
    Content()->LogRecorder->BuffMessage = {{"Nell", 1, "It is late."}};
    auto telling = Panel->UpdateBattleMessageAfterActionEnd();
    Seconds(3);
    EXPECT_THAT(ReadText("Text_BattleMessageText_Base"), testing::HasSubstr("It is late"));
    TapOn();
    Frames(2);
    EXPECT_TRUE(telling.IsDone());
}

TEST_F(BattlePanelTest, NumbersRiseOverWhoeverIsHurt)
{
    Begin({2});
    auto look = Content()->Hero->Model.Lock();
    Frames(2);
    auto body = look->Hud->Owner()->Find("Rect_Scale");
    // The place is remembered so that the next lines can show that the display above him follows
    // when the figure moves.
    const Vec3 place = body->Trans()->Position();
    look->Trans()->SetLocalPosition({1, 0, 0});
    Frames(2);
    EXPECT_GT(body->Trans()->Position().X, place.X);

    // The same number is shown as a hit and as a recovery. The sign on the screen comes from this
    // flag and not from the number: -7 appears as "+7" in the second case.
    for (bool isHit : {true, false})
        Forget(look->Hud->ShowHudNum(-7, look->Trans_Center.Lock(), isHit));
    Frames(2);
    EXPECT_EQ(ReadText("HUDElement/Rect_Scale/Trans_HudNum"), "-7\n+7");
    Seconds(0.6f);
    EXPECT_EQ(ReadText("HUDElement/Rect_Scale/Trans_HudNum"), "");
    // He would recover one point per check, but he has lost none, so no number may rise.
    Content()->Hero->Data->AutoRecoverHpInBattle = 1;
    Content()->Hero->OnRecoverConCheckOver();
    Frames(2);
    EXPECT_EQ(ReadText("HUDElement/Rect_Scale/Trans_HudNum"), "") << "he is whole";
}

TEST_F(BattlePanelTest, TheUnconsciousStayDown)
{
    Begin({2});
    auto guest = Content()->CurWaveEnemies.front();
    // This is a reference to the player's current key, not a copy, so the checks below see each
    // later change of the pose.
    auto& movement = guest->Model->SpriteAnim->CurrentPlayAnimKey;
    guest->Data->AbnormalState = EAbnormalState::Coma;
    Finish(guest->Model->ShowComaTip());
    auto hero = Content()->Hero;
    auto stone = ResManager::Instance()->BattleCardFactory->GetCardData(105);
    Finish(stone->UseAction(hero, guest, hero->CurrentBehaviourData));
    EXPECT_EQ(movement, "coma") << "hit by a stone";
    // He is the one who strikes here, which would normally change his pose as well.
    Finish(guest->OnAttack(hero, 1));
    EXPECT_EQ(movement, "coma") << "struck down during his own blow";
}

} // namespace
