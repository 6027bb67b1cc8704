/*
 * Fades a tip in and out and changes its text between progress and the call to tap. FreshNextTip
 * hands the caller's function to the button, and Close waits as long as its fade lasts.
 */
#include "ui/messages/UIGameStartTipPanel.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

REGISTER_CLASS(UIGameStartTipPanel);

void UIGameStartTipPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("CanvasGroup_Content", CanvasGroup_Content);
    BIND_ALL("CanvasGroup_Content/Trans_EnterTip/", Button_Close, Text_BaseTip);
}

// Open fades from here, so the start must be clear.
void UIGameStartTipPanel::Initialize() { CanvasGroup_Content->Alpha = 0; }

void UIGameStartTipPanel::Open(float time)
{
    Tweens::Change(CanvasGroup_Content.Lock(), &CanvasGroup::Alpha, 1, time);
    SetProgress("");
}

void UIGameStartTipPanel::SetProgress(const std::string& text)
{
    GameHelper::SetLocalization(Text_BaseTip.Lock(), "game_common_start_tip_02", {text});
}

void UIGameStartTipPanel::FreshNextTip(std::function<void()> callback)
{
    GameHelper::SetLocalization(Text_BaseTip.Lock(), "game_common_start_tip_03");
    // Only the newest callback may stay; an empty one leaves the button without any.
    Button_Close->OnClick.RemoveAll();
    if (callback)
        Button_Close->OnClick.Add(std::move(callback));
}

Task<> UIGameStartTipPanel::Close(float time)
{
    Tweens::Change(CanvasGroup_Content.Lock(), &CanvasGroup::Alpha, 0, time);
    co_await Seconds(time);
    // Open doesn't switch the content on again; the hall destroys the panel after this.
    CanvasGroup_Content->Owner()->SetActive(false);
}
