/*
 * Registers UISavePanel; Close lowers IsOpen, and the tip for automatic saves leaves it alone.
 */
#include "ui/UISavePanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UISavePanel);

void UISavePanel::Open() {}

void UISavePanel::Close()
{
    IsOpen = false;
}

void UISavePanel::FreshSaveRecord() {}

Task<> UISavePanel::SetActiveAutoSaveTip(bool isActive)
{
    return {};
}
