#include "ui_explore/UIItemStoragePanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIItemStoragePanel);

Task<> UIItemStoragePanel::Open(Ref<MapUnitElement> triggerNode, Ref<ItemStorageData> data, std::string baseKey)
{
    return {};
}

Task<> UIItemStoragePanel::Open(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data)
{
    return {};
}

Task<> UIItemStoragePanel::ItemOpen(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data)
{
    SelectItemData = data.empty() ? nullptr : data.front();
    return {};
}

void UIItemStoragePanel::Close()
{
    IsOpen = false;
}
