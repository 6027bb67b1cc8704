/*
 * Registers UILoadingPanel, whose IsOpen changes during the call, before any wait.
 */
#include "ui/UILoadingPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UILoadingPanel);

Task<> UILoadingPanel::OpenLoading()
{
    IsOpen = true;
    return {};
}

Task<> UILoadingPanel::CloseLoading(float delay)
{
    IsOpen = false;
    return {};
}
