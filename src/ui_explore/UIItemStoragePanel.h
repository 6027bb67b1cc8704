#pragma once

#include "core/objects/PrefabSingleton.h"

#include <vector>

class ItemData;
class ItemStorageData;
class MapUnitElement;

// What lies in a container, or in somebody's pockets.
class UIItemStoragePanel : public PrefabSingleton<UIItemStoragePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIItemStoragePanel/UIItemStoragePanel";

    bool IsOpen = false;
    // What was chosen in the last ItemOpen; none if nothing was.
    Ref<ItemData> SelectItemData;

    // A container. What is taken out is remembered under the key.
    virtual Task<> Open(Ref<MapUnitElement> triggerNode, Ref<ItemStorageData> data, std::string baseKey);
    // Pockets: the player takes one.
    virtual Task<> Open(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data);
    // The player chooses one of his own.
    virtual Task<> ItemOpen(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data);
    virtual void Close();
};
