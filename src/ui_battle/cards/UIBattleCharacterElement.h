#pragma once

#include "battle/Kinds.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Opening.h"
#include "engine/task/Task.h"

#include <vector>

class Animator;
class BattleRole;
class Button;
class CharacterBuffStateElement;
class DiceResultData;
class FastPrefabPool;
class Image;
class Sprite;
class Text;
class UIDiceRewardElement;

namespace BattleDiceHelper {
struct Rolled;
}

// The card of one place in a battle: who stands there and how he is, whether he is aimed at, and his dice
// (CharacterDice.cpp).
class UIBattleCharacterElement final : public Component
{
public:
    int32_t Index = 0;
    // None while nobody stands there.
    Ref<BattleRole> Role;
    bool IsEnemy = false;
    // A tap picks it as a target.
    bool CanSelect = false;
    bool DiceAnimPlaying = false;

    void Install(const Ref<BattleRole>& role, int32_t index, bool isEnemy, bool freshBuff);
    void UnInstall();
    void SetEmptyState(bool empty);
    void UpdateBuffShow();

    // --- Choosing ---

    void SetSelectState(bool select);
    void SetTargetSelectState(bool select);
    // As a role or as a place, so many times, by its own side or the other. Chance chooses: nobody knows yet.
    void SetTargetSelectDetail(bool selectRole, int32_t count, bool isAlly, bool playAnim, bool randomSelect);
    void SetArrowState(bool active);

    // --- Dice ---

    // Rolls, and lasts until the dice lie still. The outcome is there before anything is shown.
    Task<> ShowDiceInfo(Ref<DiceResultData> data, bool ignoreGreat);
    void HideDiceInfo();
    // Also those that haven't been thrown yet.
    void SkipDiceAnim();

    // A finger that stays on the lamps of the life state.
    void OnLongPressLifeState();
    void OnFinishLongPressLifeState();

    void OnCreated() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    void DescribeDice(Fields& f);
    void OnClickShowInfoButton();
    void RecycleBuffs();
    void ShowCount(int32_t count, const std::vector<Ref<Sprite>>& digits);
    void SpaceDice();
    void ShowRoll(const DiceResultData& data, const BattleDiceHelper::Rolled& rolled);

    // In the order of ELifeState.
    std::vector<Weak<Animator>> _lifeStates;
    std::vector<Ref<Sprite>> _positiveNums, _negativeNums;
    // For the acting side, and for the other.
    std::vector<Ref<Sprite>> _cancelButtonSprites, _randomSelectSprites;

    Weak<FastPrefabPool> Pool_StateElement, Pool_AdditionalDiceElement;
    Weak<SceneObject> Trans_Empty, Trans_Content, Trans_Selected, Trans_Bullet, Trans_TargetSelect, Image_Dead;
    Weak<Text> Text_ChaName, Text_HpTitle, Text_Hp, Text_MpTitle, Text_Mp, Text_Bullet;
    Weak<Button> Button_ShowInfo, Button_CancelSelect;
    Weak<SceneObject> Button_LifeState;
    Weak<Animator> Anim_SelectType, Anim_Arrow;
    Weak<Image> Image_Attack_SelectTarget, Image_Attack_SelectPlace, Image_Cure_SelectTarget, Image_Cure_SelectPlace,
        Image_CountFirst, Image_CountSecond;

    Weak<Animator> DiceRootAnimator, DicesAnimator;
    Weak<SceneObject> Trans_DiceContent, Trans_AdditionalDice, Trans_UpLv, Trans_DownLv;
    Weak<Text> Text_DiceCount1, Text_DiceCount2, Text_SelfSkillName, Text_SelfSkillNum, Text_SelfSkillResult,
        Text_UpLvTitle, Text_UpLvNum, Text_DownLvTitle, Text_DownLvNum, Text_Result;

    std::vector<Weak<UIDiceRewardElement>> _diceRewardElement;
    std::vector<Weak<CharacterBuffStateElement>> _buffElements;
    int64_t _cacheHp = -1, _cacheMp = -1, _cacheBullet = -1;
    Opening _roll;
    bool _isSkipped = false;
};
