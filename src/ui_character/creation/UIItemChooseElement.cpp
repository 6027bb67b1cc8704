/*
 * Shows one place in the luggage page, either in the pool of things on offer or in a bag, and lets
 * the player move what lies there. Fresh fills it and registers the tap, OnClick selects it and
 * opens the item information, and the button there leads to Act. The selection is shared through
 * the creation panel's SelectItem, so one place at a time carries the frame.
 */
#include "ui_character/creation/UIItemChooseElement.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"

REGISTER_CLASS(UIItemChooseElement);

void UIItemChooseElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Common, Image_Career, Image_Disable, Image_Item, Image_ChargeBg, Text_Charge, Image_Select);
}

void UIItemChooseElement::Fresh(const Ref<ItemData>& data, EItemState state)
{
    // Without data the place is shown empty. ItemState has to be set before IsCareer is asked,
    // since the background depends on it.
    Data = data;
    ItemState = state;
    IsCanPut = bool(data);
    IsEmpty = !data;
    Image_Career->SetActive(IsCareer());
    Image_Common->SetActive(!IsCareer());
    Image_Disable->SetActive(false);
    Image_Select->SetActive(false);
    // A single charge isn't worth a number: a count of 1 hides the badge, a count of 3 shows "3".
    const bool hasCharges = data && data->ChargeCount() > 1;
    Image_ChargeBg->SetActive(hasCharges);
    Text_Charge->Owner()->SetActive(hasCharges);
    auto icon = data ? Resources::Load<Sprite>("UI/Textures/Icon/Item/" + data->Config->Icon) : nullptr;
    Image_Item->SetSprite(icon);
    Image_Item->SetEnabled(bool(icon));
    // Takes back the grey that _ChangeState gave to a packed item.
    Image_Item->Color = {};
    if (hasCharges)
        Text_Charge->SetContent(ToText(data->ChargeCount()));

    InputListenerManager::RegisterInputEvent(Owner(),
                                             {.ClickCallBack =
                                                  [self = Weak<UIItemChooseElement>(this)] {
                                                      AudioManager::PlayFx(&SoundFxConfig::NormalButton);
                                                      self->OnClick();
                                                  }},
                                             InputListenerManager::UI);
}

void UIItemChooseElement::Disable()
{
    Image_Career->SetActive(false);
    Image_Disable->SetActive(true);
}

void UIItemChooseElement::OnClick()
{
    if (!Data)
        return;
    auto panel = UICreateCharacterPanel::Instance();
    // The old frame goes off before the new one comes on. The other way round, tapping the
    // selected place again would remove its own frame.
    if (panel->SelectItem)
        panel->SelectItem->Image_Select->SetActive(false);
    Image_Select->SetActive(true);
    panel->SelectItem = Weak<UIItemChooseElement>(this);

    auto info = UICommonInfoPanel::Instance();
    if (!info)
        return;
    info->Open(Data);
    info->SetLayer(panel->Owner()->Get<Canvas>()->SortingOrder + 1);
    // Removes the button of the item shown before; a new one follows only if something can be
    // done. Things in a bag can be taken out, things in the pool need IsCanPut and room in the
    // matching bag.
    info->ClearButtonElements();
    if (IsInBag() || (IsCanPut && panel->HasRoom(IsCareer())))
        info->UpdateButton({.ButtonLocKey = IsInBag() ? "ui_createrole_takeputitem" : "ui_createrole_putitem",
                            .OnClickCallBack = [self = Weak<UIItemChooseElement>(this)](auto...) { self->Act(); }});
}

void UIItemChooseElement::Act()
{
    if (IsEmpty)
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    UICommonInfoPanel::Instance()->ClearButtonElements();
    // The panel acts while this place still has its old flags; _ChangeState alters them
    // afterwards.
    UICreateCharacterPanel::Instance()->PutAndTakeItem();
    _ChangeState();
}

void UIItemChooseElement::_ChangeState()
{
    IsCanPut = false;
    if (IsInBag()) {
        Image_Select->SetActive(false);
        Forget(UICommonInfoPanel::Instance()->ShowItemInfo(nullptr));
    } else {
        // Data stays, so a packed item can still be tapped and explained, but with IsCanPut false
        // it gets no button.
        IsEmpty = true;
        Image_Item->Color = {0.4f, 0.4f, 0.4f, 0.5f};
    }
}
