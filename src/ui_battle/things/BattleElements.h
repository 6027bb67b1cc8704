#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class BattleItemUsageData;
class Button;
class Image;
class InterestSkill;
class ItemData;
class Text;

// A place for an item in the views of a battle.
class UIBattleItemElement final : public Component
{
public:
    Ref<ItemData> Data;
    bool Select = false;
    // With its item; with none if it was picked already.
    std::function<void(Ref<ItemData>)> OnClickItem;

    void FreshData(const Ref<ItemData>& data, std::function<void(Ref<ItemData>)> callBack);
    void Reset();
    void SetDisableState(bool disable);
    void SetUsageState(bool usage);
    void SetSelectState(bool select);
    void SetEmptyState(bool empty);
    void SetMaskState(bool isMask);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Weak<Button> Button_Click;
    Weak<Image> Image_NormalItemBG, Image_EquipItemBG, Image_Usage, Image_Icon, Image_Select, Image_Empty, Image_Mask,
        Image_Disable, Image_ChargeCountBG;
    Weak<Text> Text_Count;
};

// One way to use an item.
class BattleItemButtonElement final : public Component
{
public:
    Ref<ItemData> Data;
    Ref<BattleItemUsageData> UsageData;

    void SetButtonElement(const std::string& content, const Ref<ItemData>& data,
                          std::function<void(Ref<ItemData>)> callback);
    void SetSelectSkillButtonElement(const std::string& content, const Ref<BattleItemUsageData>& usageData,
                                     std::function<void(Ref<BattleItemButtonElement>)> callback);
    void SetSelectState(bool select);
    void Reset();

    void Describe(Fields& f) override;

private:
    void Fill(const std::string& content, const Ref<ItemData>& data, const Ref<BattleItemUsageData>& usageData);

    Weak<Image> Image_SelectState, Image_SelectTip;
    Weak<Text> Text_ButtonContent;
    Weak<Button> Button_Select;
};

// One of the investigator's skills.
class BattleSkillInfoElement final : public Component
{
public:
    void SetElement(const Ref<InterestSkill>& skill);

    void Describe(Fields& f) override;

private:
    Weak<Text> Text_SkillName, Text_SkillValue;
};

// Lets a template take something away: its object goes when it is told to.
class UIBattleSKillClose final : public Component
{
public:
    void SelectOver() { Owner()->SetActive(false); }
};
