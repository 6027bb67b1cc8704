/*
 * Fills the small pieces that the battle views are built from: places for items, buttons for their
 * use and lines for skills. A piece keeps what it shows and passes a tap to the callback its view
 * gave it, so what a tap leads to is decided there. Places and buttons are used again for other
 * items, so filling one first clears what was left: FreshData calls Reset, and Fill drops the old
 * listeners.
 */
#include "ui_battle/things/BattleElements.h"

#include "battle/actions/BattleActionData.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/roles/InterestSkill.h"

REGISTER_CLASS(UIBattleItemElement);
REGISTER_CLASS(BattleItemButtonElement);
REGISTER_CLASS(BattleSkillInfoElement);
REGISTER_CLASS(UIBattleSKillClose);
// Registered so that it can be called by name from data, as no code here calls it.
REGISTER_OPERATION(UIBattleSKillClose, SelectOver);

static void Show(const Weak<Image>& image, bool isShown) { image->Owner()->SetActive(isShown); }

// --- A place for an item ---

void UIBattleItemElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Button_Click", Button_Click);
    BIND_ALL("Button_Click/", Image_NormalItemBG, Image_EquipItemBG, Image_Usage, Image_Icon, Image_Select);
    BIND_ALL("", Image_Empty, Image_Mask, Image_Disable, Image_ChargeCountBG);
    f.Bind("Image_ChargeCountBG/Text_Count", Text_Count);
}

void UIBattleItemElement::OnCreated()
{
    Button_Click->OnClick.Add([self = Weak(this)] {
        // Kept before the state changes, since SetSelectState overwrites Select and the callback
        // still needs the old value.
        const bool isPicked = self->Select;
        // A second tap unmarks the place here. The mark of a first tap is left to the view, which
        // knows the other places.
        if (isPicked)
            self->SetSelectState(false);
        // Called through a copy: the callback may fill this very place again, and that would
        // replace OnClickItem while it runs.
        if (auto callBack = self->OnClickItem)
            callBack(isPicked ? nullptr : self->Data);
    });
}

// Without an item the place stays as Reset leaves it, empty. States such as mask and disabled are
// cleared too, so a caller has to set them afterwards.
void UIBattleItemElement::FreshData(const Ref<ItemData>& data, std::function<void(Ref<ItemData>)> callBack)
{
    Reset();
    if (!data)
        return;
    SetEmptyState(false);
    Data = data;
    OnClickItem = std::move(callBack);
    Show(Image_Icon, true);
    Image_Icon->SetSprite(data->Config ? Resources::Load<Sprite>("UI/Textures/Icon/Item/" + data->Config->Icon) : nullptr);
    // Set explicitly because the empty state hid the count, and leaving that state doesn't bring
    // it back.
    Show(Image_ChargeCountBG, data->IsShowCharge());
    Text_Count->SetContent(ToText(data->ChargeCount()));
    // Weapons and things to wear share one background, everything else has the other.
    const bool isGear = data->HaveTag(EItemTag::CanWeapon) || data->HaveTag(EItemTag::CanEquipe);
    Show(Image_EquipItemBG, isGear);
    Show(Image_NormalItemBG, !isGear);
}

void UIBattleItemElement::Reset()
{
    SetUsageState(false);
    SetSelectState(false);
    SetDisableState(false);
    SetMaskState(false);
    SetEmptyState(true);
    Data = nullptr;
    Show(Image_EquipItemBG, false);
    Show(Image_NormalItemBG, true);
    Show(Image_Icon, false);
}

void UIBattleItemElement::SetDisableState(bool disable)
{
    // Disabling hides the charge count as well. Enabling doesn't show it again; FreshData does
    // that.
    Show(Image_Disable, disable);
    if (disable)
        Show(Image_ChargeCountBG, false);
}

void UIBattleItemElement::SetEmptyState(bool empty)
{
    Show(Image_Empty, empty);
    if (empty)
        Show(Image_ChargeCountBG, false);
}

void UIBattleItemElement::SetUsageState(bool usage) { Show(Image_Usage, usage); }
void UIBattleItemElement::SetMaskState(bool isMask) { Show(Image_Mask, isMask); }
void UIBattleItemElement::SetSelectState(bool select)
{
    Select = select;
    Show(Image_Select, select);
}

// --- A way to use it ---

void BattleItemButtonElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_SelectState, Image_SelectTip, Text_ButtonContent, Button_Select);
}

// What both kinds of button have in common. The listeners are dropped here, so that each caller
// adds its own to an empty list and a tap is answered once.
void BattleItemButtonElement::Fill(const std::string& content, const Ref<ItemData>& data,
                                   const Ref<BattleItemUsageData>& usageData)
{
    Text_ButtonContent->SetContent(content);
    Data = data;
    UsageData = usageData;
    Button_Select->OnClick.RemoveAll();
}

void BattleItemButtonElement::SetButtonElement(const std::string& content, const Ref<ItemData>& data,
                                               std::function<void(Ref<ItemData>)> callback)
{
    Fill(content, data, nullptr);
    // Holds the item itself, so the callback gets this one even if Data changes later. Without a
    // callback the button does nothing.
    if (callback)
        Button_Select->OnClick.Add([data, callback = std::move(callback)] { callback(data); });
}

void BattleItemButtonElement::SetSelectSkillButtonElement(const std::string& content,
                                                          const Ref<BattleItemUsageData>& usageData,
                                                          std::function<void(Ref<BattleItemButtonElement>)> callback)
{
    // The item is taken from usageData, which therefore must not be null.
    Fill(content, usageData->Item, usageData);
    // Hands over the button instead of the item, so that the receiver can read UsageData and mark
    // it. The reference is weak because the button would otherwise keep itself alive through its
    // own listener.
    if (callback)
        Button_Select->OnClick.Add([self = Weak(this), callback = std::move(callback)] { callback(self.Lock()); });
}

void BattleItemButtonElement::SetSelectState(bool select)
{
    Show(Image_SelectState, select);
    Show(Image_SelectTip, select);
}

void BattleItemButtonElement::Reset()
{
    // Also lets go of the item and its usage, which an unused button would otherwise hold on to.
    Fill("", nullptr, nullptr);
    SetSelectState(false);
}

// --- A skill ---

void BattleSkillInfoElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Text_SkillName, Text_SkillValue);
}

void BattleSkillInfoElement::SetElement(const Ref<InterestSkill>& skill)
{
    // The line keeps its earlier text then.
    if (!skill)
        return;
    Text_SkillName->SetContent(skill->Name());
    Text_SkillValue->SetContent(ToText(skill->Value()));
}
