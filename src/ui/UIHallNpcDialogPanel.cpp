/*
 * Registers UIHallNpcDialogPanel, which takes either a state or a text.
 */
#include "ui/UIHallNpcDialogPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIHallNpcDialogPanel);

void UIHallNpcDialogPanel::Run(EHallNpcState state) {}
void UIHallNpcDialogPanel::Run(const std::string& text) {}
