/*
 * Runs whole battles while random touches land on buttons, cards and empty places, and expects
 * that each battle ends and that no errors were collected. The loop advances the frames, touches
 * the screen now and then and counts how long the fight has been waiting for a choice. When that
 * takes too long, it strikes on the player's behalf. Battle and touches draw from separate random
 * generators with fixed seeds, and a limit in real time stops a battle that hangs.
 */
#include "core/worlds/GameWorld.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/ui/Button.h"
#include "model/saves/GameWorldRecord.h"
#include "tests/ui_battle/Fight.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui_battle/UIBattleOverPanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"

#include <chrono>

using testing::IsEmpty;

namespace {

// Somebody who touches whatever he sees, at any moment.
class AnyTapTest : public Fight
{
protected:
    AnyTapTest()
    {
        // Both panels have to exist before a battle is entered, since the test goes through the
        // whole way from loading to the end.
        Finish(UILoadingPanel::CreateInstance());
        Finish(UIBattleOverPanel::CreateInstance());
    }

    Vec2 AnyPlace()
    {
        std::vector<Ref<SceneObject>> things;
        for (auto& button : UIRoot::Instance()->Owner()->AllInChildren<Button>())
            things.push_back(button->Owner());
        // These rows are looked up apart from the buttons, so that they are touched as well.
        for (auto& entry : UIRoot::Instance()->Owner()->AllInChildren<UIBattleSkillElement>())
            things.push_back(entry->Owner());
        // The upper bound of the range is exclusive, as the index below needs, so one touch in
        // five goes to a random pixel. With nothing to aim at, all of them do, and the index below
        // never meets an empty list.
        if (things.empty() || Taps.Range(0, 5) == 0)
            return {static_cast<float>(Taps.Range(0, Window::Width())),
                    static_cast<float>(Taps.Range(0, Window::Height()))};
        auto& thing = things[Taps.Range(0, static_cast<int>(things.size()))];
        return UIRoot::Instance()->UICamera->WorldToScreen(thing->Rect()->WorldCenter()).Flat();
    }
    void TouchIt()
    {
        // Began, Held and Ended must carry the same number to count as one touch.
        constexpr int finger = 7;
        const Vec2 at = AnyPlace();
        Input::PutTouch(finger, Touch::Began, at);
        // The finger stays down for one to three frames.
        Frames(Taps.Range(1, 4));
        // One touch in four moves by 80 and 30 pixels before it ends, which makes it a short drag.
        if (Taps.Range(0, 4) == 0) {
            Input::PutTouch(finger, Touch::Held, at + Vec2{80, 30});
            Frames();
        }
        Input::PutTouch(finger, Touch::Ended, at);
    }
    // So that the fight goes on although he chooses nothing that makes sense.
    static void Strike()
    {
        // The choice is written straight into the hero's data, past the panels: his first card
        // against the first enemy. Both lookups throw on an empty list, so the caller makes sure
        // that there is an enemy.
        auto& action = *BattleHelper::HeroInfo()->CurrentBehaviourData;
        action.BehaviorType = BattleActiveBehaviorType::UseSkill;
        action.EquipSkill(BattleHelper::HeroData()->BattleSkills.at(0));
        action.Targets = {Content()->CurWaveEnemies.at(0)};
        Content()->OnActionOver();
    }

    // It is not seeded again between the two battles, so the second one gets other touches than
    // the first.
    Random Taps{1};
};

} // namespace

TEST_F(AnyTapTest, AFightSurvivesIt)
{
    for (int seed : {1, 2}) {
        Arena::Restore(1);
        // The battle's own dice depend on the number of the pass, which the message of a failure
        // names.
        BattleHelper::Record()->Random = Random(seed);
        auto ends = Make<BattleOverCheckData>();
        // A limit on the rounds lets the battle end even if neither side beats the other. The
        // parameter is passed as text.
        ends->FailCheckType = EBattleOverCheck::Rounds;
        ends->FailParam = "4";
        auto battle = GameWorld::Instance()->EnterBattle(1, {BattleHelper::HeroInfo(), Arena::Bring({4}).front()},
                                                         Arena::Bring({2, 2, 2, 2}), ends, true);
        int choosing = 0;
        // By the real clock: a busy machine loads slowly, while frames pass as fast as ever.
        const auto begin = std::chrono::steady_clock::now();
        while (!battle.IsDone()) {
            ASSERT_LT(std::chrono::steady_clock::now() - begin, std::chrono::minutes(3))
                << "it never ends, with seed " << seed;
            if (Taps.Range(0, 4) == 0)
                TouchIt();
            Frames();
            // There may be no fight yet, or none any more, while the task is still running, so the
            // content is checked before its phase is read.
            const bool isChoosing = Content() && Content()->CurrentPhase == EFightPhase::ActionStage;
            choosing = isChoosing ? choosing + 1 : 0;
            // Only consecutive frames in this phase count. Without an enemy to hit, the count
            // keeps growing and the blow follows as soon as there is one.
            if (choosing > 300 && !Content()->CurWaveEnemies.empty()) {
                Strike();
                choosing = 0;
            }
        }
        EXPECT_THAT(Errors(), IsEmpty());
    }
}
