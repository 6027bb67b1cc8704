/*
 * Registers UIDevListPanel; its Close only lowers the IsOpen flag.
 */
#include "ui/UIDevListPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIDevListPanel);

void UIDevListPanel::Open() {}

void UIDevListPanel::Close()
{
    IsOpen = false;
}
