/*
 * Registers UISetAndTimeCtrlPanel; Close lowers IsOpen and does not touch the settings button.
 */
#include "ui/UISetAndTimeCtrlPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UISetAndTimeCtrlPanel);

void UISetAndTimeCtrlPanel::Open() {}

void UISetAndTimeCtrlPanel::Close()
{
    IsOpen = false;
}

void UISetAndTimeCtrlPanel::ActiveSetbtn(bool isActive) {}
