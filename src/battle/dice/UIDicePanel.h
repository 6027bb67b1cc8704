#pragma once

#include "battle/dice/CheckDiceData.h"
#include "battle/dice/DiceDial.h"
#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

#include <array>
#include <span>

class Animator;
class Button;
class FastPrefabPool;
class Image;
class Text;
class UIDiceRewardElement;

// Rolls the checks of exploration: a single one, or two against each other. The results stay readable until the next
// roll.
class UIDicePanel : public PrefabSingleton<UIDicePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIDicePanel/UIDicePanel";

    // Whether the investigator's luck can buy another roll, and why not.
    enum class EConsumeMode { None, NotLoop, NotLuck };

    bool IsOpen = false;
    // The outcome that callers go by. They may set it themselves to skip a roll.
    EDiceResult CurrentResult = EDiceResult::None;
    // Of the one who was rolled against.
    EDiceResult DefResult = EDiceResult::None;
    // Whether the check reached what was asked, and whether a contest was won.
    bool IsCheckVec = false;
    bool IsCombatVec = false;
    // The first die, whatever the others made of it.
    int32_t RollResultValue = 0;

    // These last until the player goes on; with `isLoop` he may buy another roll. A value above 0 is what the first die
    // shows. While a check is open, and where nothing is asked, nothing is rolled.
    virtual Task<> Roll(EDiceShowType rollType, CheckDiceData check, bool isLoop, EDiceResult checkDiff, int setVaule);
    // A contest of two. A tie is lost.
    virtual Task<> RollSkill(EDiceShowType rollType, CheckDiceData atkRole, CheckDiceData defRole, bool isLoop,
                             EDarkType darkType, int setRoleVaule, int setNpcVaule);
    // Until nobody rolls, for scripts that start beside each other. What a roll itself waits for must not wait for it.
    Task<> UntilFree();
    // The next check is one of sanity, with these two losses.
    virtual void SetSanCheckText(const std::string& sucCheckText, const std::string& failCheckText);
    virtual void CleanSanCheckText();
    // Moments of its opening animation: the dice lie still and the pointers turn, then the outcome is shown.
    virtual void SetPointToTarAngle();
    virtual void SetResultImage();
    virtual void Close();

    void Initialize() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    // One who rolls: the left one checks or attacks, the right one defends.
    struct Side
    {
        CheckDiceData Data;
        DiceDial Dial;
        int32_t FirstDie = 0;
        int32_t Kept = 0;
        int32_t ExtraDice = 0; // reward dice above 0, penalty dice below
        EDiceResult Result = EDiceResult::None;
        std::vector<Ref<UIDiceRewardElement>> Elements;

        Weak<RectTransform> Trans_Dice, Trans_Pointer, Trans_Mark;
        Weak<Image> Image_Ten, Image_One;
        Weak<Text> Text_Ten, Text_One, Text_Name, Text_Mark;
        Weak<FastPrefabPool> Pool_RewardDice;

        void Bind(Fields& f, const std::string& name);
    };

    // --- Rolling (UIDicePanel.cpp) ---

    bool IsContest() const { return _sides[0].Dial.IsContest(); }
    // Those who roll.
    std::span<Side> Rollers() { return std::span(_sides).first(IsContest() ? 2 : 1); }
    Task<> Prepare(std::vector<CheckDiceData> checks);
    Task<> Run(std::array<int32_t, 2> firstDice);
    void Throw(std::array<int32_t, 2> firstDice, bool isAgain);
    Task<> ThrowExtraDice(uint32_t turn);
    void KeepOneDie(Side& side);
    void Settle(bool isRecorded);
    void UpdataAgainCunsume();
    Task<> ThrowAgain();
    void Continue();

    // --- What it shows (UIDicePanelLook.cpp) ---

    bool IsHidden(const Side& side) const;
    void ShowCheck();
    void ShowBorders();
    void ShowMark(Side& side);
    // Digits run while the dice do.
    void ShowTumbling();
    void ShowDigits(const Side& side);
    // Before the outcome is known every arc has its own colour; then only that of the outcome is lit.
    void ShowArcs(bool isOver);
    void ShowOutcome();
    void ShowAgain();
    void TurnPointers();
    void TurnPointersBack();

    // Seconds for a pointer's way, and for dice that don't count to fade.
    float RotaTime = 0.4f;
    // Where the left dice lie in a contest, the right ones opposite; a single check has them in the middle.
    Vec2 ContestPlace;
    // The outcome lies below the dice, or in the middle where a contest has none.
    Vec2 ResultPlace, ContestResultPlace;

    Weak<SceneObject> Trans_Mask;
    Weak<Animator> Anim_Content;
    Weak<Image> Image_GreatSuccess, Image_HardSuccess, Image_Success, Image_Fail, Image_GreatFail, Image_Glow;
    Weak<Text> Text_MaxCountLeftOne, Text_MinCountRightOne, Text_MaxCountLeftTwo, Text_MinCountRightTwo, Text_HardCount;
    Weak<Text> Text_Title, Text_Difficulty, Text_Result, Text_Outcome, Text_SanSuccess, Text_SanFail, Text_Again;
    Weak<RectTransform> Trans_Result;
    Weak<SceneObject> Trans_ButtonContent;
    Weak<Button> Button_Again, Button_Continue;

    EDiceShowType _panelType = EDiceShowType::None;
    EDarkType _darkType = EDarkType::None;
    EDiceResult _checkDiff = EDiceResult::None;
    std::array<Side, 2> _sides;
    bool _isSanCheck = false;
    bool _isLoopRoll = false;
    bool _isPaying = false;
    bool _isAwaited = false;
    bool _isTumbling = false;
    int32_t _againConsume = 2;
    EConsumeMode _consumeMode = EConsumeMode::None;
    Opening _opening;
    Opening _throw;
};
