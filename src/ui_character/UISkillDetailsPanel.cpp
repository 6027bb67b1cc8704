#include "ui_character/UISkillDetailsPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UISkillDetailsPanel);

void UISkillDetailsPanel::Open(const Ref<HeroRoleData>& hero) {}

void UISkillDetailsPanel::Close()
{
    IsOpen = false;
}
