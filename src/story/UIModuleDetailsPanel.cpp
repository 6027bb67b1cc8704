#include "story/UIModuleDetailsPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIModuleDetailsPanel);

void UIModuleDetailsPanel::Open() {}

void UIModuleDetailsPanel::Close()
{
    IsOpen = false;
}

void UIModuleDetailsPanel::ActiveModuleDetailChoose(bool active) {}
