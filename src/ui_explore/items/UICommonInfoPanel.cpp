/*
 * Opens and closes the info panel, switches its right side between the layouts with and without
 * buttons, and fills and empties its list of buttons. A closed panel opens through Appear, which
 * resets the visible parts and picks the layout with buttons; then a page can be shown and buttons
 * added. UpdateRightRegionShow also sets _curInfoElementRoot, the parent of new paragraphs, so a
 * change of layout has to come before the page. Close only hides: paragraphs and buttons stay in
 * their lists until they are cleared.
 */
#include "ui_explore/items/UICommonInfoPanel.h"

#include "core/objects/FastPrefabPool.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

REGISTER_CLASS(UICommonInfoPanel);

void UICommonInfoPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_InfoElement, Pool_UseButton, Anim_Content);
    const std::string content = "Anim_Content/Content", right = content + "/Trans_RightRange";
    f.Bind(right, Trans_RightRange);
    BIND_ALL(right + "/BG_Right/", Image_ItemInfoBG, Image_SpecialityInfoBG, Image_EmptyTip, Image_CreateRoleBG);
    f.Bind(right + "/Trans_Title", Trans_Title);
    f.Bind(right + "/Trans_Title/Text_Title", Text_Title);
    f.Bind(right + "/Trans_WithButton", Trans_WithButton);
    f.Bind(right + "/Trans_WithButton/WithButtonInfoScrollRect/Viewport/Trans_Root_WithButton", Trans_Root_WithButton);
    f.Bind(right + "/Trans_WithButton/Trans_Root_ButtonElement", Trans_Root_ButtonElement);
    f.Bind(right + "/Trans_WithoutButton", Trans_WithoutButton);
    f.Bind(right + "/Trans_WithoutButton/WithoutButtonInfoScrollView/Viewport/Trans_Root_WithoutButton",
           Trans_Root_WithoutButton);
    f.Bind(content + "/Button_Close", Button_Close);
    f.Bind(content + "/Button_Close/Text_Close", Text_Close);
    f.Bind(content + "/Button_MaskClose", Button_MaskClose);
}

void UICommonInfoPanel::Initialize()
{
    IsOpen = false;
    Anim_Content->Owner()->SetActive(false);
    Button_MaskClose->OnClick.Add([self = Weak<UICommonInfoPanel>(this)] { self->CloseWords(); });
}

// --- Opening ---

void UICommonInfoPanel::Appear(int32_t layer, bool isPlayStartAnim)
{
    IsOpen = true;
    SetLayer(layer);
    Anim_Content->Owner()->SetActive(true);
    Anim_Content->Play("Open", isPlayStartAnim ? 0 : 1); // it may have been closed half seen
    UpdateRightRegionShow(false);
    Image_EmptyTip->Owner()->SetActive(false);
    Button_Close->Owner()->SetActive(false);
    Button_MaskClose->Owner()->SetActive(false);
}

void UICommonInfoPanel::Open(bool isPlayStartAnim)
{
    if (IsOpen)
        return;
    Appear(5, isPlayStartAnim);
    // Twice, because each call hides one container; a page shown later brings its own back.
    ShowEmpty(false);
    ShowEmpty(true);
}

void UICommonInfoPanel::Open(const Ref<ItemData>& item)
{
    // An open panel keeps its layer and layout and just gets new content.
    if (!IsOpen)
        Appear(13, true);
    Forget(ShowItemInfo(item));
    // Must follow Appear, whose UpdateRightRegionShow turns the item background on.
    Image_CreateRoleBG->Owner()->SetActive(true);
    Image_ItemInfoBG->Owner()->SetActive(false);
}

void UICommonInfoPanel::OpenInBattleOverPanel()
{
    if (IsOpen)
        return;
    Appear(5, true);
    Image_CreateRoleBG->Owner()->SetActive(true);
    Image_ItemInfoBG->Owner()->SetActive(false);
}

void UICommonInfoPanel::Close()
{
    if (!IsOpen)
        return;
    IsOpen = false;
    CloseWords();
    Anim_Content->Owner()->SetActive(false);
    // Appear doesn't touch this background, so left on it would still be there at the next plain
    // Open.
    Image_CreateRoleBG->Owner()->SetActive(false);
}

void UICommonInfoPanel::SetLayer(int32_t layer) { Owner()->Get<Canvas>()->SortingOrder = layer; }

void UICommonInfoPanel::UpdateRightRegionShow(bool isWithoutButton)
{
    Image_ItemInfoBG->Owner()->SetActive(!isWithoutButton);
    Trans_WithButton->SetActive(!isWithoutButton);
    Image_SpecialityInfoBG->Owner()->SetActive(isWithoutButton);
    Trans_WithoutButton->SetActive(isWithoutButton);
    // Paragraphs already placed stay under the old root; only those allocated from now on go to
    // the new one.
    _curInfoElementRoot = isWithoutButton ? Trans_Root_WithoutButton : Trans_Root_WithButton;
}

void UICommonInfoPanel::ShowEmpty(bool isWithoutButton)
{
    Trans_Title->SetActive(false);
    (isWithoutButton ? Trans_WithoutButton : Trans_WithButton)->SetActive(false);
    Image_EmptyTip->Owner()->SetActive(true);
}

// --- Buttons ---

void UICommonInfoPanel::UpdateButtons(const std::vector<ButtonElement>& infoButtons,
                                      const std::optional<ButtonElement>& closeButton)
{
    for (auto& button : infoButtons)
        UpdateButton(button);
    // No close button given means that one from an earlier call goes away.
    if (closeButton)
        UpdateCloseButton(*closeButton);
    else
        Button_Close->Owner()->SetActive(false);
}

void UICommonInfoPanel::ShowOnlyButtonInfo(const std::vector<ButtonElement>& infoButtons,
                                           const std::optional<ButtonElement>& closeButton)
{
    Trans_Title->SetActive(false);
    Trans_WithButton->SetActive(true);
    Image_EmptyTip->Owner()->SetActive(false);
    UpdateButtons(infoButtons, closeButton);
}

void UICommonInfoPanel::UpdateButton(const ButtonElement& element)
{
    auto button = Pool_UseButton->Alloc<UIInfoButtonElement>();
    // When Alloc gives nothing, no button is added, and positions in InfoButtons then no longer
    // match those in the caller's list.
    if (!button)
        return;
    // A pooled button may still carry the state of its last use.
    button->Reset();
    button->SetButtonElement(element);
    button->Owner()->SetActive(true);
    InfoButtons.push_back(button);
}

void UICommonInfoPanel::UpdateCloseButton(const ButtonElement& element)
{
    // Button_Close is the same button in every call; without this, callbacks of earlier calls
    // would run as well.
    Button_Close->OnClick.RemoveAll();
    // Index and callback are copied, as the element may be gone when the button is pressed.
    Button_Close->OnClick.Add([index = element.Index, callback = element.OnClickCallBack] {
        if (callback)
            callback(index, std::nullopt);
    });
    Text_Close->SetContent(Localized(element.ButtonLocKey));
    Button_Close->Owner()->SetActive(true);
    Button_Close->SetInteractable(element.Interactive);
}

void UICommonInfoPanel::SetButtonsSelectState(bool select)
{
    for (auto& button : InfoButtons)
        button->SetButtonState(select);
}

void UICommonInfoPanel::SetButtonSelectState(int32_t index, bool select)
{
    // Counts positions in InfoButtons, not ButtonElement::Index. A bad index throws
    // std::out_of_range; -1 does too, since the cast makes it a huge number.
    InfoButtons.at(static_cast<size_t>(index))->SetButtonState(select);
}

void UICommonInfoPanel::ActiveMaskCloseButton() { Button_MaskClose->Owner()->SetActive(true); }

void UICommonInfoPanel::CloseWords()
{
    // The mask tells whether the words belong to this panel. Without it a tip opened elsewhere
    // stays open when this panel closes.
    if (!Button_MaskClose->Owner()->IsActive())
        return;
    Button_MaskClose->Owner()->SetActive(false);
    if (auto panel = UIDetailedTipPanel::Existing())
        panel->Close();
}

// --- Back into the pools ---

void UICommonInfoPanel::ClearInfoElements() { Pool_InfoElement->Recycle(InfoElements); }

void UICommonInfoPanel::ClearButtonElements() { Pool_UseButton->Recycle(InfoButtons); }

void UICommonInfoPanel::Clear()
{
    ClearInfoElements();
    ClearButtonElements();
}
