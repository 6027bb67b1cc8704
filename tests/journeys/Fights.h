/*
 * Plays a battle through its panel, tapping what a player would tap and reading the fight's own
 * data to know when. NextTurn taps the fight forward until the hero may choose, Strike spends that
 * choice on one attack, and Beat alternates the two until the battle ends. Strike expects the
 * hero's turn to have come already, so Beat must be called when he can choose.
 */
#pragma once

#include "battle/fight/BattleFightContent.h"
#include "tests/journeys/Shore.h"

// Somebody who fights by taps.
class Fights : public Shore
{
protected:
    inline static const std::string Battle = "UIBattlePanel/Trans_Content/";

    bool IsChoosing()
    {
        // The data and the screen have to agree: the phase may already be right while the buttons
        // are still hidden.
        auto fight = BattleHelper::FightContent();
        return fight && fight->CurrentPhase == EFightPhase::ActionStage && !fight->Hero->IsActionDecision &&
               Sees(Battle + "BottomButtons");
    }
    // Whatever the fight shows him, he taps on, until it is his turn or all is over.
    bool NextTurn()
    {
        // 3000 steps of 0.1 make 300 seconds before the fight counts as stuck.
        for (int i = 0; i < 3000; ++i) {
            Seconds(0.1f);
            if (!BattleHelper::IsInBattle())
                return false;
            if (IsChoosing()) {
                Seconds(0.4f);
                return true;
            }
            TapAnywhere();
        }
        // The caller gets the same false as at the end of a battle, so Beat stops too; the
        // recorded failure tells the two apart.
        ADD_FAILURE() << "the fight stands still";
        return false;
    }
    void Open(const std::string& button)
    {
        Tap(Battle + "BottomButtons/" + button);
        Seconds(0.5f);
    }
    void Choose(const std::string& list, const std::string& words)
    {
        for (auto& entry : Find(list)->Children())
            if (entry->IsActiveInTree() && Says(*entry, words)) {
                TapThis(Ref<SceneObject>(entry));
                return Seconds(0.5f);
            }
        ADD_FAILURE() << "there is no " << words << " in " << ReadText(list);
    }
    void Strike()
    {
        // Whatever is open elsewhere closes first.
        for (int i = 0; i < 4 && !Sees(Battle + "BottomButtons/Button_ActionPhase/Image_ActionOnSelect"); ++i) {
            if (Sees(Battle + "Trans_BattleLog"))
                Tap("Button_CloseBattleLog");
            if (Sees("UIMsgConfirmPanel/Anim_Content"))
                TapAnywhere();
            Open("Button_ActionPhase");
        }
        for (; Sees("UIRoleChangeInfoTipPanel/Anim_Content"); Seconds(0.5f))
            TapAnywhere(); // some have traits that tell of themselves
        // A skill that is already set is kept; otherwise the row is dragged aside to reach Strike.
        if (!BattleHelper::HeroInfo()->CurrentBehaviourData->SkillData) {
            Drag("Trans_SwitchButtonRoot", {330, 0});
            Seconds(0.5f);
            Choose("Trans_SwitchButtonRoot/Viewport/Content", "Strike");
        }
        // With some weapons one may strike twice, and says whom.
        if (BattleHelper::HeroInfo()->CurrentBehaviourData->TargetCount() == 0)
            Choose("Trans_Right", BattleHelper::FightContent()->CurWaveEnemies.front()->Data->NameInBattle);
        Open("Button_NextPhase");
    }
    void Beat()
    {
        auto data = BattleHelper::HeroData();
        data->Hp = data->MaxHp = 60;
        Able(EExploreSkill::Combat, true);
        for (auto& enemy : BattleHelper::FightContent()->CurWaveEnemies)
            enemy->Data->Hp = enemy->Data->MaxHp = 1;
        // Round 0 skips NextTurn, since the hero is choosing already.
        for (int round = 0; round < 60 && (round == 0 || NextTurn()); ++round)
            Strike();
    }
};
