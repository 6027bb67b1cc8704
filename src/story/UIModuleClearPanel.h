#pragma once

#include "core/objects/PrefabSingleton.h"

// How a story ended.
class UIModuleClearPanel : public PrefabSingleton<UIModuleClearPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIModuleClearPanel/UIModuleClearPanel";

    bool IsOpen = false;

    // Until it stands there. The description is a key.
    virtual Task<> Open(std::string name, std::string des);
    virtual void Close();
};
