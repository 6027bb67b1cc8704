/*
 * Registers UIGameStartTipPanel, whose FreshNextTip calls its callback before it returns, or
 * nothing if the callback is empty.
 */
#include "ui/UIGameStartTipPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIGameStartTipPanel);

void UIGameStartTipPanel::Open(float time) {}

Task<> UIGameStartTipPanel::Close(float time)
{
    return {};
}

void UIGameStartTipPanel::SetProgress(const std::string& text) {}

void UIGameStartTipPanel::FreshNextTip(std::function<void()> callback)
{
    if (callback)
        callback();
}
