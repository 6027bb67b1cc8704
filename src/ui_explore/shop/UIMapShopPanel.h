#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "model/Kinds.h"
#include "ui_explore/items/UIInfoButtonElement.h"

#include <vector>

class BuyItemData;
class FastPrefabPool;
class IOptionFunction;
class OptionData;
class ShopData;
class ShopViewRecord;
class UICommonInfoPanel;
class UIMapShopItemElement;

// A shop with somebody behind the counter: six kinds of goods at a time, and what is said about them. The chosen one is
// explained on UICommonInfoPanel, where all buttons are.
class UIMapShopPanel : public PrefabSingleton<UIMapShopPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapShopPanel/UIMapShopPanel";

    bool IsOpen = false;
    std::vector<Weak<UIMapShopItemElement>> ShopItemList;
    Weak<UIMapShopItemElement> CurItem;
    // Of the shop that is open, or was last.
    Ref<ShopViewRecord> ShopRecord;
    Ref<ShopData> CurShopData;
    // How often something was bought since it opened.
    int32_t ShopItemNum = 0;
    Weak<SceneObject> Trans_ItemContent;

    // Until its first steps have run; the shop stays open.
    virtual Task<> Open(Ref<ShopData> shopData);
    virtual void Close();
    // At once, without any steps.
    virtual void BackToTitleClose();
    // Also while the steps of its end run.
    bool IsSeen() const;

    // --- The goods ---

    // Copies of these lines: scripts keep theirs.
    virtual void AddShopItems(const std::vector<Ref<BuyItemData>>& addData);
    virtual void UpdataShopItemList();
    // Of what is chosen, which isn't any more then.
    virtual void SetItemPrice(int tarPrice);
    virtual void SetItemPrice(float DiscountVaule);
    virtual void SetAllItemPrice(float DiscountVaule);
    virtual void UpdateCurItemRightBtn();
    virtual void UpdataGoldText();
    // The item that the player has chosen; 0 for none.
    virtual int32_t SelectedItemId();

    // --- What is said (ShopTalk.cpp) ---

    // Not for a script that goods have begun which he has left since: its answers would lie beside others, and its prices
    // would be theirs.
    bool IsAboutChosen() const;
    // Until the player has heard all of it.
    virtual Task<> PlayShopSpeak(std::string speckKey);
    bool IsSpeaking() const { return !_isSpeakDone; }
    virtual void AddSelectBtn(const std::vector<Ref<OptionData>>& eventDatas);
    // It closes after the next speech.
    virtual void SetCloseTag();

    void Initialize() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    using ButtonElement = UIInfoButtonElement::ButtonElement;

    const std::vector<Ref<BuyItemData>>& Lines() const;
    int32_t PageCount() const;
    void ShowPage(int32_t page);
    void TurnPage(int32_t by);
    void Unselect();
    Task<> ItemOnClick(Ref<UIMapShopItemElement> slot);
    Task<> _TouchBgClick();
    Task<> _OnClickTouchRole();
    std::optional<ButtonElement> BuyButton();
    void ShowRightDisplay();
    Task<> OnClickBuy();
    Task<> ShoppingItem();
    Task<> Pay(Ref<BuyItemData> line, float price, int32_t count);

    void Hear();
    bool HurryFarewell();
    void OnClickClose();
    Task<> Leave();
    Task<> HideCloseUI();
    void Hide();
    Task<> RunShopOption(EShopTriggerType triggerType);
    Task<> RunSteps(std::vector<Ref<IOptionFunction>> steps);
    bool IsBegunByChosen() const;
    bool IsOnlyTalk(EShopTriggerType triggerType) const;
    Task<> Say(uint32_t speech, std::string words);
    void EndSpeech();
    void PlayShopBgm();
    void StopShopBgm();

    Opening _opening, _selection, _speech;
    int32_t _pageIndex = 1;
    bool _isBuying = false;
    double _wishedAt = -1;      // when he last tapped to buy what is chosen
    bool _isTouchClose = false; // he is on his way out
    bool _isSpeakDone = true;
    bool _isPlayExitLog = false;
    bool _isTouch = false;
    bool _hasSpoken = false; // since he wanted to leave
    uint32_t _audioSoundId = 0;
    std::vector<ButtonElement> _choices;

    Weak<FastPrefabPool> Pool_ShopItem;
    Weak<SceneObject> Anim_Content, Image_DialogueBf, Trans_NextStepTip;
    Weak<Image> Image_RoleTexture;
    Weak<Text> Text_ShopText, Text_GoldNum, Text_BulletCount, Text_PageText;
    Weak<Button> Button_Bg, Button_RoleBtn, Button_Left, Button_Right, Button_Exit, Button_UpBtn;
};
