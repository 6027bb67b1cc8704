#include "story/UIChooseModulePanel.h"

#include "engine/data/Classes.h"
#include "ui/UIHallNpcDialogPanel.h"
#include "ui/UIHallPanel.h"

REGISTER_CLASS(UIChooseModulePanel);

void UIChooseModulePanel::Open(bool IsReset)
{
    // There is nothing to choose from yet: the player hears about it, and stays in the hall.
    if (UIHallPanel::HasInstance())
        UIHallPanel::Instance()->ActiveMessageInfo(false);
    if (UIHallNpcDialogPanel::HasInstance())
        UIHallNpcDialogPanel::Instance()->Run(EHallNpcState::ModulesArea);
}

void UIChooseModulePanel::Close()
{
    IsOpen = false;
}
