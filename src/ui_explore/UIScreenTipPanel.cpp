#include "ui_explore/UIScreenTipPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIScreenTipPanel);

Task<> UIScreenTipPanel::AutoShowTip(ScreenTipData data)
{
    for (auto& option : data.Opts)
        co_await option->Run(data.Element.Lock());
}

Task<> UIScreenTipPanel::OpenScreen(float time, Color screenColor)
{
    return {};
}

Task<> UIScreenTipPanel::CloseScreen(float time)
{
    return {};
}

Task<> UIScreenTipPanel::AutoShowScreen(float time, Color screenColor)
{
    return {};
}
