#pragma once

#include "core/objects/PrefabSingleton.h"

#include <vector>

class BuffData;
class ItemData;
namespace sheets {
struct RoleSpecialitySheet;
}

// Explains an item, a speciality, a buff, with buttons beside it.
class UICommonInfoPanel : public PrefabSingleton<UICommonInfoPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICommonInfoPanel/UICommonInfoPanel";

    bool IsOpen = false;

    virtual void Open(bool isPlayStartAnim);
    virtual void Open(const Ref<ItemData>& item);
    virtual void OpenInBattleOverPanel();
    virtual void Close();
    virtual void UpdateRightRegionShow(bool isWithoutButton);
    virtual Task<> ShowItemInfo(Ref<ItemData> data);
    virtual Task<> ShowItemCraftInfo(Ref<ItemData> data);
    virtual Task<> ShowItemCraftResultInfo(std::vector<Ref<ItemData>> items);
    virtual Task<> ShowTokenInfo(int32_t attrId);
    virtual Task<> ShowSpecialityInfo(Ref<sheets::RoleSpecialitySheet> sheet);
    virtual Task<> ShowBuffInfo(std::vector<Ref<BuffData>> buffs);
};
