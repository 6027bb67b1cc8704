#include "ui_character/UILibraryPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UILibraryPanel);

void UILibraryPanel::Open(bool isEnterLib, bool IsContinue) {}

void UILibraryPanel::Close()
{
    IsOpen = false;
}
