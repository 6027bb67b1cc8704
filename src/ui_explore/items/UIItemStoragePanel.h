#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"
#include "engine/task/Opening.h"

#include <functional>
#include <vector>

class Button;
class FastPrefabPool;
class GoldData;
class ItemData;
class ItemStorageData;
class MapUnitElement;
class UIItemElement;

// What lies in a container, or in somebody's pockets: a small grid beside the investigator.
class UIItemStoragePanel : public PrefabSingleton<UIItemStoragePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIItemStoragePanel/UIItemStoragePanel";

    bool IsOpen = false;
    Weak<MapUnitElement> Node;
    Ref<ItemStorageData> Data;
    // What was chosen in the last ItemOpen; none if nothing was.
    Ref<ItemData> SelectItemData;
    // The one under the finger: words about it stand beside it.
    Weak<UIItemElement> CurrentItem;
    int32_t MaxShowCount = 6;
    Vec3 Offest; // from the investigator to the grid

    // Each ends when this opening is over, and the first one when the container's own steps have run as well.

    // A container. What is taken out is remembered under the key.
    virtual Task<> Open(Ref<MapUnitElement> triggerNode, Ref<ItemStorageData> data, std::string baseKey);
    // Pockets: the player takes one.
    virtual Task<> Open(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data);
    // The player chooses one of his own.
    virtual Task<> ItemOpen(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data);
    virtual void Close();

    void Initialize() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    // Something that was taken off the grid and is now on its way to the investigator.
    struct Loot
    {
        Ref<ItemData> Item;
        Ref<GoldData> Gold;
        int32_t Bullets = 0;
    };
    using Tap = Task<> (UIItemStoragePanel::*)(Ref<UIItemElement>);

    uint32_t Appear(const Ref<MapUnitElement>& unit, bool isContainer);
    Task<> OpenItems(Ref<MapUnitElement> unit, std::vector<Ref<ItemData>> items, Tap tap);
    Ref<UIItemElement> AddSlot();
    std::function<void()> WhenTapped(const Ref<UIItemElement>& slot, Tap tap);
    void PlaceGrid();
    void ShowFirstSlots();
    void ShowNextItemDisplay(const Ref<UIItemElement>& slot);
    void ReturnSlots();

    Loot TakeOut(UIItemElement& slot);
    Task<> Give(Loot loot);
    Task<> OnSelectTakeOutItem(Ref<UIItemElement> slot);
    Task<> OnGetAllItem();
    Task<> OnSelectStealItem(Ref<UIItemElement> slot);
    Task<> OnSelectSkillItem(Ref<UIItemElement> slot);

    Opening _opening;
    std::string _nowElementKey;
    std::vector<Weak<UIItemElement>> _cacheElemets;
    Weak<SceneObject> Anim_Content;
    Weak<FastPrefabPool> Pool_Items;
    Weak<Button> Button_Close, Button_Get;
    Weak<RectTransform> Rect_Content;
};
