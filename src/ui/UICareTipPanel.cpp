/*
 * Registers UICareTipPanel and gives it a Run that returns at once.
 */
#include "ui/UICareTipPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UICareTipPanel);

Task<> UICareTipPanel::Run()
{
    return {};
}
