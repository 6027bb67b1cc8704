/*
 * Takes the data of an investigator, or makes new data for null, and in the hall asks the library,
 * if there is one, to come back.
 */
#include "ui_character/UICreateCharacterPanel.h"

#include "core/worlds/HallWorld.h"
#include "engine/data/Classes.h"
#include "model/roles/HeroRoleData.h"
#include "ui_character/UILibraryPanel.h"

REGISTER_CLASS(UICreateCharacterPanel);

void UICreateCharacterPanel::Open(const Ref<HeroRoleData>& data)
{
    CreateRoleData = data ? data : Make<HeroRoleData>();
    IsOver = true;
    if (HallWorld::IsInHall() && UILibraryPanel::HasInstance())
        Forget(UILibraryPanel::Instance()->ComeBack(false));
}

void UICreateCharacterPanel::Close()
{
    IsOpen = false;
}
