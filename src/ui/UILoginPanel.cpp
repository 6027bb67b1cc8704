/*
 * Registers UILoginPanel, which keeps no open flag of its own.
 */
#include "ui/UILoginPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UILoginPanel);

Task<> UILoginPanel::Open()
{
    return {};
}

void UILoginPanel::Close() {}
