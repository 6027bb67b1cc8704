#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "ui_explore/Kinds.h"

#include <array>
#include <functional>
#include <vector>

class BattleRole;
class Button;
class FastPrefabPool;
class HeroRoleData;
class Image;
class ItemData;
class NpcRoleModel;
class RectTransform;
class RoleData;
class RoleModel;
class ScrollView;
class Text;
class UICharacterInfoBuffElement;
class UICommonInfoPanel;
class UIItemCraftElement;
class UIItemElement;
class UISpecialityButtonElement;
struct ItemAction;

// Everything about one role: what he is, wears and carries. The investigator at play can use it all here; others are only
// read. What is chosen is explained on UICommonInfoPanel beside it.
class UICharacterInfoPanel : public PrefabSingleton<UICharacterInfoPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICharacterInfoPanel/UICharacterInfoPanel";

    enum class ItemMenuType { None, Normal, Novel };

    // Which hand takes the next weapon when both are full.
    inline static int32_t _index = 0;

    bool IsOpen = false;
    // Something is being used, made or thrown away.
    bool IsActing() const { return _isActing; }
    // It shows somebody of the library.
    bool IsEnterGame = false;
    // Whom it shows; in the hall nobody else owns him.
    Ref<BattleRole> DisplayRole;
    Ref<RoleData> Data;
    // The figure that it shows.
    Weak<RoleModel> Model;
    std::vector<Weak<UIItemElement>> Weapons, Equips, Items;
    std::vector<Weak<UIItemCraftElement>> ItemCraftSource, ItemCraftResult;
    std::vector<Weak<UISpecialityButtonElement>> SpecialityButtons;
    std::vector<Weak<UICharacterInfoBuffElement>> BuffIconElements;

    virtual void Open(const Ref<NpcRoleModel>& model);
    virtual void Open(const Ref<HeroRoleData>& data, MainPageType type = MainPageType::None, bool isEnter = false,
                      bool isFromLib = false);
    virtual void Close();
    // After any change of the role; nothing while it is closed.
    virtual void FreshData();
    virtual void FreshRoleMessage(const Ref<RoleData>& data);
    // The item is not what it was: nothing is chosen any more.
    virtual void UpdateCurrentItemShow(const Ref<ItemData>& item);
    static void ResetWeponsPointer() { _index = 0; }

    // --- What he is in for (CharacterTraits.cpp) ---

    Task<> ShowBuffDetailInfo();
    void HideBuffDetailInfo();
    void FreshBuffInfo();

    // --- The camera of his room (CharacterCamera.cpp). Animations of the template may use it. ---

    // Close to him, so that he stands where the panel wants him; and back to where it was before the last pull.
    void PullCameraProcess();
    void ResetCameraProcess();

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    // --- The frame (UICharacterInfoPanel.cpp) ---

    bool CanAct() const { return !IsEnterGame && !_isNpc; }
    void Appear(bool hasClose);
    void ShowModel();
    void HideModel();
    void ShowPage(bool isSpeciality);
    void OnClickCharacterPage();
    void OnClickSpecialityPage();
    Ref<UICommonInfoPanel> Info() const;

    // --- His things (CharacterItems.cpp) ---

    void SetItemMenu(ItemMenuType type);
    void _UpdateItemMenu();
    void FillBag(const std::vector<Ref<ItemData>>& items);
    void FillWorn();
    void Fill(const Weak<UIItemElement>& slot, int32_t index, const Ref<ItemData>& item, bool isSecondHand = false);
    // The bag comes first.
    void ForEachSlot(const std::function<void(UIItemElement&)>& act) const;
    void MarkSelected();
    void Select(const Ref<ItemData>& item);
    void _OnClickItemElement(const Ref<UIItemElement>& element);
    Task<> _UpdateItemInfo(Ref<ItemData> item);
    Task<> Act(Ref<ItemData> item, ItemAction action, int32_t button);
    Task<> _OnClickItemButtonFinish();
    Task<> _OnClickDeleteItemButton();

    // --- What he is like (CharacterTraits.cpp) ---

    void _UpdateSpecialityInfo();
    Task<> _UpdateSpecialityInfo(int32_t id);
    void _OnClickSpecialityElementButton(int32_t id);
    void _ClearBuffIconElements();
    float BuffRowWidth() const;

    // --- Making something of two things (CharacterCrafting.cpp) ---

    void _ShowItemCraftPanel(const Ref<ItemData>& item);
    void _HideItemCraftPanel();
    void LeaveCrafting();
    Ref<ItemData> Ingredient(size_t index) const;
    void SetIngredient(int32_t index, const Ref<ItemData>& item);
    void _OnClickItemElementInCraft(const Ref<UIItemElement>& element);
    void _UpdateItemElementsOnCraft();
    void _UpdateItemElementCraftState(UIItemElement& element) const;
    void _UpdateItemCraftResult();
    void SelectCraftElement(const Weak<UIItemCraftElement>& element);
    void _OnClickItemCraftSource(int32_t index);
    void _OnClickItemCraftResult(int32_t index);
    Task<> _OnConfirmItemCraft();

    Opening _view; // of what is explained
    bool _isNpc = false;
    bool _isActing = false; // he does one thing at a time
    bool _isSpecialityPage = false;
    bool _showBuffInfo = false;
    bool _inItemCraftState = false;
    ItemMenuType _itemMenuType = ItemMenuType::Normal;
    Ref<ItemData> _selectedItem;
    Weak<UIItemCraftElement> _curSelectedCraftElement;
    // Before the last pull; a size of 0 if there was none.
    float _defaultCameraDistance = 0, _defaultCameraPosX = 0, _defaultCameraPosY = 0;
    float _defaultDampingX = 0, _defaultDampingY = 0;

    Weak<FastPrefabPool> Pool_WeaponInfo, Pool_ItemInfo, Pool_EquipInfo, Pool_SpecialityButton, Pool_ItemCraft,
        Pool_CraftResult, Pool_BuffIcon;
    Weak<SceneObject> Trans_Character, Trans_LeftRange, Image_FromLibBG, Trans_CharacterInfoPage, Trans_SpecialityInfoPage,
        Image_EmptyTip, Trans_NoItems;
    Weak<SceneObject> Trans_BuffInfo, Trans_Craft, Trans_ConfirmCraft, Image_CharacterInfoBG, Image_SpecialityBG;
    Weak<SceneObject> Image_Item, Image_NovelItem, Text_SpecialityInfoLock, Image_SpecialityLock;
    Weak<RectTransform> Trans_RoleModel, Trans_AimPoint, Rect_BuffTitle, Image_BuffSelect;
    Weak<ScrollView> Trans_ItemMenuScrollRect;
    Weak<Button> Button_Close, Button_CharacterInfo, Button_SpecialityInfo, Button_Item_Menu, Button_NovelItem_Menu,
        Button_DeleteItem, Button_CloseCraft, Button_ConfirmCraft, Button_ShowBuffInfo;
    Weak<Text> Text_Close, Text_CharacterInfo, Text_SpecialityInfo, Text_Title_Item, Text_Title_NovelItem;
    Weak<Text> Text_Value_Name, Text_Value_Job, Text_Value_Sex, Text_Value_Hp, Text_Value_San, Text_Value_Mp,
        Text_Value_AddDamage, Text_Value_Luck;
    std::array<Weak<Text>, 6> _attributes; // in the order of their numbers
};
