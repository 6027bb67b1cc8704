#pragma once

#include "core/objects/PrefabSingleton.h"

#include <vector>

class BattleMapViewConfig;

// The map of the area, on which the investigator travels.
class UIMapViewPanel : public PrefabSingleton<UIMapViewPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapViewPanel/UIMapViewPanel";

    bool IsOpen = false;

    virtual void OpenMapView(const Ref<BattleMapViewConfig>& configData, const std::string& openName);
    virtual void CloseAllMaps();
    virtual void RefeshMapViewPanel();
    // The keys that the open map remembers.
    virtual std::vector<std::string> Records();
};
