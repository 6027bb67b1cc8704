/*
 * Registers UIMsgHintPanel; Close lowers IsOpen before it hands back its task.
 */
#include "ui/UIMsgHintPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIMsgHintPanel);

Task<> UIMsgHintPanel::ShowPopup(std::string contentKey, bool needClick)
{
    return {};
}

Task<> UIMsgHintPanel::Close()
{
    IsOpen = false;
    return {};
}
