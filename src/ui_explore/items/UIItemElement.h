#pragma once

#include "engine/base/Vectors.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

#include <functional>

class Button;
class GoldData;
class Image;
class ItemData;
class RoleData;
class ScrollView;
class Text;

// A square that shows an item, some money, an attribute such as luck, or nothing. Every grid of items is made of these:
// "UI/Shared/ItemSlot".
class UIItemElement : public Component
{
public:
    Ref<class ItemData> ItemData;
    Ref<class GoldData> GoldData;
    int32_t BulletCount = 0;
    int32_t IndexInPanel = -1;
    Vec3 Offset; // from here to the words about it
    Weak<ScrollView> Scroll;
    bool Locked = false, Masked = false; // taps do nothing
    int32_t TokenId = 0;
    bool IsTokenShow = false;

    // A tap calls back, also on an empty place. Hidden items look like one.
    void FreshData(int32_t index, const Ref<class ItemData>& data, std::function<void()> callback, bool IsDisactive,
                   const Ref<ScrollView>& scroll);
    void FreshData(const Ref<class GoldData>& data, std::function<void()> callback, const Ref<ScrollView>& scroll);
    // An attribute by its number.
    void FreshTokenData(int32_t attrId, const std::string& count, std::function<void()> callback);
    void Clear();
    // How it looks without any mark.
    void Reset();
    void SetElementSelected(bool select);
    void SetLocked(bool locked);
    void SetMasked(bool mask);
    // Before it goes back to a pool.
    void UnRegisterIconEvent();

    // On the investigator, or off him.
    static Task<> EquipItem(const Ref<class ItemData>& item);
    static Task<> UnEquip(const Ref<class ItemData>& item);
    // Which hand takes the next weapon: with both full, one after the other. Remembers in `cursor` whose turn it is.
    static int32_t ChooseHand(const RoleData& role, const class ItemData& weapon, int32_t& cursor);

    // Long Chinese names, cut to a slot's width.
    static std::string DiscriSet(const std::string& str);
    void OnSelectEnter();
    void OnSelectExit();

    void OnLate() override;
    void Describe(Fields& f) override;

private:
    void ListenToIcon();
    void SetTap(std::function<void()> callback);
    void ShowCharge(bool isShown);
    void ShowCount(const std::string& count);
    void ShowIcon(const std::string& name);

    bool _isRegisterEvent = false;
    int32_t _shownCharge = -1;
    Weak<Button> Button_Click;
    Weak<Image> Image_BG, Image_BGEquip, Image_Icon, Image_Mask, Image_Lock, Image_Disable, Image_Select;
    Weak<Image> Image_UsingCountBg, Image_FoodTip;
    Weak<Text> Text_Dis, Text_Charge, Text_Num;
};

// The same in another look.
class UIItemShowElement final : public UIItemElement
{
};
