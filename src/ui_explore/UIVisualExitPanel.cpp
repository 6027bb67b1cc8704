#include "ui_explore/UIVisualExitPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIVisualExitPanel);

void UIVisualExitPanel::Open() {}
void UIVisualExitPanel::Close() {}
