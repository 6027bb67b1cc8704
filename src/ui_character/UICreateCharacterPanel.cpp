#include "ui_character/UICreateCharacterPanel.h"

#include "engine/data/Classes.h"
#include "model/HeroRoleData.h"

REGISTER_CLASS(UICreateCharacterPanel);

void UICreateCharacterPanel::Open(const Ref<HeroRoleData>& data)
{
    CreateRoleData = data ? data : Make<HeroRoleData>();
    IsOver = true;
}

void UICreateCharacterPanel::Close()
{
    IsOpen = false;
}
