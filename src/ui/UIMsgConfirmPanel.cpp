/*
 * Registers UIMsgConfirmPanel; ShowOpt takes the answer as yes, running confirmCallbak, if there
 * is one, before it returns its task.
 */
#include "ui/UIMsgConfirmPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIMsgConfirmPanel);

Task<> UIMsgConfirmPanel::Show(std::string str)
{
    return {};
}

Task<> UIMsgConfirmPanel::ShowOpt(std::string contentKey, std::string yesButtonKey, std::string noButtonKey,
                                  std::function<void()> confirmCallbak, std::function<void()> cancelCallback)
{
    if (confirmCallbak)
        confirmCallbak();
    return {};
}

void UIMsgConfirmPanel::Close() {}
