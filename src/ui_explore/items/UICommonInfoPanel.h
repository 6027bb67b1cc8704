#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "ui_explore/items/UIInfoButtonElement.h"
#include "ui_explore/items/UIInfoElement.h"

#include <vector>

class Animator;
class BuffData;
class Button;
class FastPrefabPool;
class Image;
class ItemData;
class Text;
namespace sheets {
struct RoleSpecialitySheet;
}

// Explains an item, a speciality, a state, with buttons for what can be done about it. Whoever opens it chooses the layout,
// then what is explained, then the buttons.
class UICommonInfoPanel : public PrefabSingleton<UICommonInfoPanel>
{
public:
    using ButtonElement = UIInfoButtonElement::ButtonElement;
    static constexpr const char* ResKey = "UI/Prefabs/UICommonInfoPanel/UICommonInfoPanel";

    bool IsOpen = false;
    std::vector<Weak<UIInfoElement>> InfoElements;
    std::vector<Weak<UIInfoButtonElement>> InfoButtons;

    virtual void Open(bool isPlayStartAnim);
    virtual void Open(const Ref<ItemData>& item);
    virtual void OpenInBattleOverPanel();
    virtual void Close();
    virtual void UpdateRightRegionShow(bool isWithoutButton);
    void SetLayer(int32_t layer);

    // What an item is called, also where it is broken.
    static std::string TitleOf(const ItemData& item);

    // --- What it tells (InfoViews.cpp). The newest one counts; none leaves an empty page. ---

    virtual Task<> ShowItemInfo(Ref<ItemData> data);
    virtual Task<> ShowItemCraftInfo(Ref<ItemData> data);
    virtual Task<> ShowItemCraftResultInfo(std::vector<Ref<ItemData>> items);
    // An attribute that investigators carry like a thing: luck, money, bullets, stage power.
    virtual Task<> ShowTokenInfo(int32_t attrId);
    virtual Task<> ShowSpecialityInfo(Ref<sheets::RoleSpecialitySheet> sheet);
    virtual Task<> ShowBuffInfo(std::vector<Ref<BuffData>> buffs);

    // --- Buttons: added to those that are there ---

    virtual void UpdateButtons(const std::vector<ButtonElement>& infoButtons,
                               const std::optional<ButtonElement>& closeButton);
    // Without anything to read.
    virtual void ShowOnlyButtonInfo(const std::vector<ButtonElement>& infoButtons,
                                    const std::optional<ButtonElement>& closeButton);
    void UpdateButton(const ButtonElement& element);
    void UpdateCloseButton(const ButtonElement& element);
    void SetButtonsSelectState(bool select);
    void SetButtonSelectState(int32_t index, bool select);
    // While words about an attribute are open, a touch anywhere closes them.
    void ActiveMaskCloseButton();

    void ClearInfoElements();
    void ClearButtonElements();
    void Clear();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    // A page of paragraphs.
    struct Page;

    void Appear(int32_t layer, bool isPlayStartAnim);
    void CloseWords();
    void ShowEmpty(bool isWithoutButton);
    Task<> ShowNothing(bool isWithoutButton);
    Task<> ShowItem(const Ref<ItemData>& data, bool withTags);
    Task<> Show(Page page);

    Opening _view;
    Weak<Transform> _curInfoElementRoot;
    Weak<FastPrefabPool> Pool_InfoElement, Pool_UseButton;
    Weak<Animator> Anim_Content;
    Weak<SceneObject> Trans_RightRange, Trans_Title, Trans_WithButton, Trans_WithoutButton;
    Weak<Transform> Trans_Root_WithButton, Trans_Root_ButtonElement, Trans_Root_WithoutButton;
    Weak<Image> Image_ItemInfoBG, Image_SpecialityInfoBG, Image_EmptyTip, Image_CreateRoleBG;
    Weak<Text> Text_Title, Text_Close;
    Weak<Button> Button_Close, Button_MaskClose;
};
