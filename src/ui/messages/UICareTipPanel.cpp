/*
 * Waits for a click on the close button, then plays the sound and the hiding animation. The click
 * only sets IsClick; Run does the rest.
 */
#include "ui/messages/UICareTipPanel.h"

#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "services/AudioManager.h"

REGISTER_CLASS(UICareTipPanel);

void UICareTipPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Button_Close", Button_Close);
}

void UICareTipPanel::Initialize()
{
    Button_Close->OnClick.RemoveAll();
    Button_Close->OnClick.Add([self = Weak<UICareTipPanel>(this)] { self->IsClick = true; });
}

Task<> UICareTipPanel::Run()
{
    // A click from an earlier run must not end this one.
    IsClick = false;
    co_await Until([this] { return IsClick; }, Wait::AtEndOfFrame);
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Anim_Content->Play("Hide");
    co_await Seconds(0.8f);
}
