#pragma once

#include "core/objects/PrefabSingleton.h"

// A place for messages that nothing uses yet.
class UIPromptPanel : public PrefabSingleton<UIPromptPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIPromptMessagePanel/UIPromptPanel";
};
