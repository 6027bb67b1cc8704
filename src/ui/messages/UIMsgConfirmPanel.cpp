/*
 * Shows one message box at a time, with a tap to dismiss it or with a yes and a no. Show and
 * ShowOpt join _turns, wait until their turn comes and leave when they are done, so that the next
 * can use the same panel. Close ends the turns; a coroutine that finds its own over returns
 * without touching the box, which may belong to another by then.
 */
#include "ui/messages/UIMsgConfirmPanel.h"

#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"

REGISTER_CLASS(UIMsgConfirmPanel);

void UIMsgConfirmPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Button_Mask", Button_Mask);
    BIND_ALL("Anim_Content/Trans_Content/", Text_Content, Waits, Button_N);
    f.Bind("Anim_Content/Trans_Content/Button_N/Text_No", Text_No);
    f.Bind("Anim_Content/Trans_Content/Button_Y", Button_Y);
    f.Bind("Anim_Content/Trans_Content/Button_Y/Text_Yes", Text_Yes);
}

void UIMsgConfirmPanel::Initialize()
{
    for (auto [button, state] : {std::pair(Button_Y, EState::Yes), std::pair(Button_N, EState::No)}) {
        button->OnClick.RemoveAll();
        button->OnClick.Add([self = Weak<UIMsgConfirmPanel>(this), state] { self->Answer(state); });
    }
}

bool UIMsgConfirmPanel::IsOpen() const { return Anim_Content->Owner()->IsActive(); }

void UIMsgConfirmPanel::Answer(EState state)
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    State = state;
}

void UIMsgConfirmPanel::Open(const std::string& contentKey, bool hasButtons)
{
    Button_N->Owner()->SetActive(hasButtons);
    Button_Y->Owner()->SetActive(hasButtons);
    Waits->SetActive(!hasButtons);
    Anim_Content->Owner()->SetActive(true);
    Anim_Content->SetTrigger("Show");
    Anim_Content->SetBool("IsAutoClose", false);
    Text_Content->SetContent(Localized(contentKey));
    // Drops the listener of an earlier box. Show adds its own afterwards; under ShowOpt a tap on
    // the mask does nothing.
    Button_Mask->OnClick.RemoveAll();
}

void UIMsgConfirmPanel::Hide() { Anim_Content->Owner()->SetActive(false); }

Task<> UIMsgConfirmPanel::Show(std::string str)
{
    const uint32_t turn = _turns.Join();
    co_await _turns.Comes(turn);
    if (_turns.IsOver(turn))
        co_return;
    Open(str, false);
    // Shared with the listener, which may stay on the button after this coroutine has ended.
    auto isClick = std::make_shared<bool>(false);
    Button_Mask->OnClick.Add([isClick] { *isClick = true; });
    co_await Until([this, turn, isClick] { return *isClick || _turns.IsOver(turn); }, Wait::AtEndOfFrame);
    if (_turns.IsOver(turn))
        co_return;
    Button_Mask->OnClick.RemoveAll();
    Hide();
    // Last, so that the next box isn't hidden by this one.
    _turns.Leave(turn);
}

// The parameters are copies, because the caller's own may be gone when the turn comes.
Task<> UIMsgConfirmPanel::ShowOpt(std::string contentKey, std::string yesButtonKey, std::string noButtonKey,
                                  std::function<void()> confirmCallbak, std::function<void()> cancelCallback)
{
    const uint32_t turn = _turns.Join();
    co_await _turns.Comes(turn);
    if (_turns.IsOver(turn))
        co_return;
    Open(contentKey, true);
    Text_Yes->SetContent(Localized(yesButtonKey));
    Text_No->SetContent(Localized(noButtonKey));
    // State still holds the last answer: an earlier Yes would otherwise confirm this box at once.
    State = EState::None;
    co_await Until([this, turn] { return State != EState::None || _turns.IsOver(turn); }, Wait::AtEndOfFrame);
    if (_turns.IsOver(turn))
        co_return;
    std::exception_ptr failure;
    try {
        // Either callback may be empty; the box then just closes.
        if (auto& callback = State == EState::Yes ? confirmCallbak : cancelCallback)
            callback();
    } catch (...) {
        // The caller hears of it, but a box that stays for ever would lock the player out.
        failure = std::current_exception();
    }
    // The action may have closed the box itself, and somebody else may have it by now.
    if (!_turns.IsOver(turn)) {
        Hide();
        Button_N->Owner()->SetActive(false);
        Button_Y->Owner()->SetActive(false);
        Text_Content->SetContent("");
        _turns.Leave(turn);
    }
    // Thrown only after the turn has been left, so the next box can come.
    if (failure)
        std::rethrow_exception(failure);
}

void UIMsgConfirmPanel::Close()
{
    _turns.Close();
    Hide();
}
