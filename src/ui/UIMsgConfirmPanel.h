#pragma once

#include "core/PrefabSingleton.h"

#include <functional>

// A message, or a question. Texts are keys, or stand for themselves.
class UIMsgConfirmPanel : public PrefabSingleton<UIMsgConfirmPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMsgConfirmPanel/UIMsgConfirmPanel";

    // Until the player has tapped it.
    virtual Task<> Show(std::string str);
    // Until one of the buttons is pressed; its action runs before that. Either may be none.
    virtual Task<> ShowOpt(std::string contentKey, std::string yesButtonKey, std::string noButtonKey,
                           std::function<void()> confirmCallbak, std::function<void()> cancelCallback);
    virtual void Close();
};
