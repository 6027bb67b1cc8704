/*
 * Registers UIHallPanel; Close does no more than lower IsOpen, so calling it twice is harmless.
 */
#include "ui/UIHallPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIHallPanel);

Task<> UIHallPanel::Open()
{
    return {};
}

void UIHallPanel::Close()
{
    IsOpen = false;
}

void UIHallPanel::StartGame() {}
void UIHallPanel::ActiveButtons(bool active) {}
void UIHallPanel::ActiveMessageInfo(bool isOpen) {}
