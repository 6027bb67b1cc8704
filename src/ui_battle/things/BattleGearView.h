#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui_battle/things/BattleBag.h"

class BattleItemButtonElement;
class BattleRole;
class Text;

// What the investigator holds and wears, and what else he could.
class BattleGearView final : public Component
{
public:
    Task<> ShowCharacterItemMenu(Ref<BattleRole> role);
    // None: nothing is picked any more.
    void OnClickItem(const Ref<ItemData>& item);

    void Describe(Fields& f) override;

private:
    // Something that puts an item elsewhere.
    using Change = Task<> (*)(Ref<ItemData> item, Ref<BattleRole> role);

    void Update();
    void UpdateEquipElements();
    void Offer(const char* key, Change change);
    Task<> Make(Change change);

    Weak<Transform> Trans_WeaponElementRoot, Trans_EquipElementRoot, Trans_ItemInfoElementRoot, Trans_ItemInfoButtonRoot;
    Weak<SceneObject> Trans_ItemInfoContent;
    Weak<Text> Text_ItemNameText, Text_ItemInfo;

    BattleBag::Slots _weaponElements, _equipElements, _itemElements;
    std::vector<Weak<BattleItemButtonElement>> _itemButtonElements;
    Ref<ItemData> _curSelectItem;
    bool _isChanging = false;
};
