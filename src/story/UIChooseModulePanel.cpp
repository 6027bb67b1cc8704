#include "story/UIChooseModulePanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIChooseModulePanel);

void UIChooseModulePanel::Open(bool IsReset) {}

void UIChooseModulePanel::Close()
{
    IsOpen = false;
}
