/*
 * Declares the log view and its round buttons. The view finds a button and its page by the same
 * pair, Round and Wave, so both have to be set on a button before it can open anything.
 */
#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

class BattleLogData;
class Button;
class Image;
class ScrollView;
class Text;

// Opens what happened in one round.
class BattleLogChooseButtonElement final : public Component
{
public:
    // Neither number is enough alone: the view compares both with those of a page.
    int32_t Round = 0;
    int32_t Wave = 0;
    // Changed through SetSelectState, which keeps it in step with the image.
    bool Selected = false;

    void Install();
    void SetButtonText(int32_t round, int32_t wave);
    void SetSelectState(bool select);

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_Selected;
    Weak<Text> Text_RoundInfo;
    Weak<Button> Button_ShowLog;
};

// Everything that has happened in the battle, by rounds.
class BattleLogView final : public Component
{
public:
    void AddLogButtonElement(const Ref<BattleLogData>& data);
    // Opens on the current round.
    void ShowBattleLog();
    void HideBattleLog();
    // Does nothing if there is no fight or no page for this pair.
    void OnClickLogElementButton(int32_t round, int32_t wave);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Weak<Button> Button_CloseBattleLog;
    Weak<ScrollView> Trans_LogButtonScroll, ScrollView_BattleLog;
    Weak<Text> Text_BattleLog;
    std::vector<Weak<BattleLogChooseButtonElement>> _logButtonElement;
};
