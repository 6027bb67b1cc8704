#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui_battle/things/BattleBag.h"

class BattleItemButtonElement;
class BattleItemUsageData;
class Text;

// The items that can be used in a battle, and how.
class BattleItemView final : public Component
{
public:
    // With what the investigator is about to use, if he is.
    Task<> ShowItemSelectPanel();
    void HideItemSelectPanel();

    void Describe(Fields& f) override;

private:
    void OnClickSelectItem(const Ref<ItemData>& data);
    void UpdateItemSelectInfoPanel(const Ref<ItemData>& data);
    void Offer(const std::string& label, const Ref<BattleItemUsageData>& usage);
    void OnClickUsage(const Ref<BattleItemUsageData>& usage);
    void UpdateMarks();

    Weak<Transform> Trans_ItemElementRoot, Trans_SelectItemButtonRoot;
    Weak<SceneObject> Trans_SelectItemInfoContent;
    Weak<Text> Trans_ItemSelectEmpty, Text_SelectItemNameText, Text_SelectItemInfo;

    BattleBag::Slots _itemElements;
    std::vector<Weak<BattleItemButtonElement>> _itemButtonElements;
    Ref<ItemData> _curSelectItem;
};
