/*
 * Registers UIGameSetPanel; Close lowers IsOpen and leaves the chosen settings alone.
 */
#include "ui/UIGameSetPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIGameSetPanel);

Task<> UIGameSetPanel::Open(bool isOpenHelp, int index)
{
    return {};
}

void UIGameSetPanel::Close()
{
    IsOpen = false;
}

void UIGameSetPanel::ResetValue() {}
