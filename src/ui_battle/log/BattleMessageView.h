#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui/widgets/Turns.h"

class BattleLogRecorder;
class Image;
class ScrollView;
class Text;

// Tells what happens, letter by letter. The player's taps set the pace.
class BattleMessageView final : public Component
{
public:
    void ClearBattleMessageText();
    // Two pages: what was done and what came of it, then what states did. Nothing if there is nothing to tell.
    Task<> UpdateBattleMessageAfterActionEnd();
    // The mark that a tap goes on.
    void HideContinue();

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Task<> Tell(Ref<BattleLogRecorder> log);
    // Until the player has read it.
    Task<> ShowPage(std::string message);
    Task<> Write(std::string message);
    void ScrollToEnd(float seconds);

    Weak<ScrollView> ScrollView_BattleMessage;
    // The first gives the page its size, the second is what is written so far.
    Weak<Text> Text_BattleMessageText, Text_BattleMessageText_Base;
    Weak<Image> Image_Continue;
    Turns _turns;
};
