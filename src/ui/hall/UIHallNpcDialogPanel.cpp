/*
 * Looks up a line for a state of the hall, writes it on a slip of paper and takes the slip away
 * after a tap. Both forms of Run end in TalkDisplay, which runs on its own and shares two flags
 * with the rest: _isTalk keeps a second line out, and _isClickScreen carries the tap from the
 * input listener to the waiting coroutine.
 */
#include "ui/hall/UIHallNpcDialogPanel.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Text.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "ui/hall/HallAIConfig.h"

REGISTER_CLASS(UIHallNpcDialogPanel);

namespace {

constexpr float MoveSeconds = 0.3f; // of the slip of paper, in and out
constexpr float LetterSeconds = 0.05f;

} // namespace

void UIHallNpcDialogPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("Anim_Content", Anim_Content);
    f("Data", Data, Authored | Copied);
    f.Bind("Trans_Content", Trans_Content);
    BIND_ALL("Trans_Content/", Text_Dialog, Text_NextStepTip);
}

void UIHallNpcDialogPanel::Initialize()
{
    Trans_Content->SetActive(false);
    InputListenerManager::RegisterTouchUpEvent(Ref(this), [this] { _isClickScreen = true; });
}

void UIHallNpcDialogPanel::Uninitialize() { InputListenerManager::UnRegisterTouchUpEvent(Ref(this)); }

std::string UIHallNpcDialogPanel::LineAbout(EHallNpcState state) const
{
    return Data ? Data->HallNpcDialogDir.ValueOr(state, "") : "";
}

void UIHallNpcDialogPanel::Run(EHallNpcState state)
{
    if (const auto key = LineAbout(state); !key.empty())
        Run(Localized(key));
    else
        Log::Error("The guide of the hall has nothing to say about " + EnumText(state));
}

void UIHallNpcDialogPanel::Run(const std::string& text)
{
    // A line that comes while another is shown is dropped, not queued.
    if (!_isTalk)
        Forget(TalkDisplay(text));
}

// The text is taken by value because it must outlive the waits.
Task<> UIHallNpcDialogPanel::TalkDisplay(std::string text)
{
    _isTalk = true;
    Text_Dialog->SetContent(text);
    Text_Dialog->VisibleCharacters = 0;
    Text_NextStepTip->SetActive(false);
    Trans_Content->SetActive(true);
    Anim_Content->Play("Show");
    co_await Seconds(MoveSeconds);
    co_await Text_Dialog->Write(LetterSeconds);

    Text_NextStepTip->SetActive(true);
    // Taps made while the letters were being written don't count, so the whole line can be read.
    _isClickScreen = false;
    co_await Until([this] { return _isClickScreen; }, Wait::AtEndOfFrame);
    Anim_Content->Play("Hide");
    co_await Seconds(MoveSeconds);
    Trans_Content->SetActive(false);
    _isTalk = false;
}
