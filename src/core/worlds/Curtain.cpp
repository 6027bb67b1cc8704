/*
 * Passes opening and closing on to the loading panel, and does nothing without one.
 */
#include "core/worlds/Curtain.h"

#include "ui/messages/UILoadingPanel.h"

Task<> Curtain::Open()
{
    if (auto panel = UILoadingPanel::Instance())
        co_await panel->OpenLoading();
}

Task<> Curtain::Close()
{
    if (auto panel = UILoadingPanel::Instance())
        co_await panel->CloseLoading(0);
}
