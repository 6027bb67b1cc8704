#pragma once

#include "core/objects/PrefabSingleton.h"
#include "ui/widgets/Turns.h"

#include <functional>

class Animator;
class Button;
class Text;

// A message, or a question. Texts are keys, or stand for themselves. What is asked while the box is up waits for its turn.
class UIMsgConfirmPanel : public PrefabSingleton<UIMsgConfirmPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMsgConfirmPanel/UIMsgConfirmPanel";

    enum class EState { None, Yes, No };
    // The answer to the question.
    EState State = EState::None;
    bool IsOpen() const;

    // Until the player has tapped it.
    virtual Task<> Show(std::string str);
    // Until one of the buttons is pressed; its action runs before that. Either may be none.
    virtual Task<> ShowOpt(std::string contentKey, std::string yesButtonKey, std::string noButtonKey,
                           std::function<void()> confirmCallbak, std::function<void()> cancelCallback);
    // At once. Nobody has answered: every call is done, and no action runs.
    virtual void Close();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    void Open(const std::string& contentKey, bool hasButtons);
    void Hide();
    void Answer(EState state);

    Weak<Animator> Anim_Content;
    Weak<SceneObject> Waits; // the mark of what goes on with a tap
    Weak<Button> Button_Mask, Button_N, Button_Y;
    Weak<Text> Text_Content, Text_No, Text_Yes;
    Turns _turns;
};
