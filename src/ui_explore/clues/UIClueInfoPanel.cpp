#include "ui_explore/clues/UIClueInfoPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIClueInfoPanel);

void UIClueInfoPanel::Open(const Ref<HeroRoleData>& hero) {}

void UIClueInfoPanel::Close()
{
    IsOpen = false;
}
