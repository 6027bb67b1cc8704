#include "ui_character/UILibraryPanel.h"

#include "engine/data/Classes.h"
#include "ui/UIHallNpcDialogPanel.h"
#include "ui/UIHallPanel.h"

REGISTER_CLASS(UILibraryPanel);

void UILibraryPanel::Open(bool isEnterLib, bool IsContinue)
{
    // There is nothing to choose from yet: the player hears about it, and stays in the hall.
    if (UIHallPanel::HasInstance())
        UIHallPanel::Instance()->ActiveMessageInfo(false);
    if (UIHallNpcDialogPanel::HasInstance())
        UIHallNpcDialogPanel::Instance()->Run(EHallNpcState::LibraryArea);
}

void UILibraryPanel::Close()
{
    IsOpen = false;
}
