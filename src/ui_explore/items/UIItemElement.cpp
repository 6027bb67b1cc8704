/*
 * Draws one slot of an item grid and reacts to fingers on it. The FreshData overloads and
 * FreshTokenData fill it with an item, money or an attribute, and Clear empties it again. A tap
 * runs the callback from the last filling, while a press on the icon makes the slot the
 * CurrentItem of an open storage panel, which then shows the words about it. OnLate keeps the
 * number of charges current. The static methods at the end put items on the investigator or take
 * them off.
 */
#include "ui_explore/items/UIItemElement.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/sheets/ItemSheets.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/items/ItemStorageData.h"
#include "model/roles/RoleData.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"

REGISTER_CLASS(UIItemElement);
REGISTER_CLASS(UIItemShowElement);

namespace {

template <class T>
void Show(const Weak<T>& widget, bool isShown)
{
    widget->Owner()->SetActive(isShown);
}

// Null unless the panel exists and is open, so callers need a single test.
Ref<UIItemStoragePanel> OpenStorage()
{
    auto panel = UIItemStoragePanel::Existing();
    return panel && panel->IsOpen ? panel : nullptr;
}

} // namespace

void UIItemElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("Offset", Offset, Authored | Copied);
    const std::string button = "Button_Click";
    f.Bind(button, Button_Click);
    BIND_ALL(button + "/", Image_BG, Image_BGEquip, Image_Icon, Image_Mask, Image_Lock, Text_Dis, Image_Disable,
             Image_Select, Image_UsingCountBg, Text_Charge, Image_FoodTip, Text_Num);
}

// --- What it shows ---

void UIItemElement::FreshData(int32_t index, const Ref<class ItemData>& data, std::function<void()> callback,
                              bool IsDisactive, const Ref<ScrollView>& scroll)
{
    if (data && !data->IsHide()) {
        ListenToIcon();
        // Has to come before the marks below, because it hides them all, the equipment background
        // and the food mark included.
        Reset();
        Scroll = scroll;
        IndexInPanel = index;
        // Reset hides the pictures but leaves these flags, and a slot that stays locked would
        // swallow taps on its new item.
        Locked = Masked = false;
        ItemData = data;
        Show(Image_BGEquip, data->HaveTag(EItemTag::CanWeapon) || data->HaveTag(EItemTag::CanEquipe));
        Show(Image_FoodTip, data->HaveTag(EItemTag::CanEat));
        Show(Text_Num, false);
        ShowCharge(data->IsShowCharge() && !data->IsOnlyTry());
        GameHelper::SetLocalization(Text_Dis.Lock(), data->Config ? data->Config->Name : "");
        // Cut after localization, because the length that counts is that of the shown name, not of
        // its key.
        Text_Dis->SetContent(DiscriSet(Text_Dis->Content()));
        Show(Text_Dis, false);
        ShowIcon(data->Config ? data->Config->Icon : "");
        // This is a picture and nothing more: the slot still calls back, unlike one that is Locked
        // or Masked.
        Show(Image_Disable, IsDisactive);
    } else
        Clear();
    SetTap(std::move(callback));
}

void UIItemElement::FreshData(const Ref<class GoldData>& data, std::function<void()> callback,
                              const Ref<ScrollView>& scroll)
{
    Button_Click->OnClick.RemoveAll();
    if (!data)
        return Clear();
    Reset();
    ListenToIcon();
    Scroll = scroll;
    GoldData = data;
    ShowCharge(false);
    // No money gives an empty text, and ShowCount hides the number for that.
    ShowCount(data->Num > 0 ? ToText(data->Num) : "");
    GameHelper::SetLocalization(Text_Dis.Lock(), "ui_gold_name");
    data->FreshPaperMoneyRes();
    Image_Icon->SetSprite(data->Res);
    Show(Image_Icon, true);
    SetTap(std::move(callback));
}

void UIItemElement::FreshTokenData(int32_t attrId, const std::string& count, std::function<void()> callback)
{
    Button_Click->OnClick.RemoveAll();
    if (attrId <= 0)
        return Clear();
    Reset();
    ListenToIcon();
    IsTokenShow = true;
    TokenId = attrId;
    ShowCharge(false);
    ShowCount(count);
    if (auto row = SheetManager::Instance()->MainSheet->VoroSttrSheet.Find(attrId))
        ShowIcon(row->Icon);
    SetTap(std::move(callback));
}

// Drops the press listener, the data and the flags, so that the slot can go back to a pool. The
// click handler stays; FreshData for items replaces it right after clearing.
void UIItemElement::Clear()
{
    UnRegisterIconEvent();
    Reset();
    TokenId = 0;
    ItemData = nullptr;
    GoldData = nullptr;
    BulletCount = 0;
    Show(Text_Num, false);
    ShowCharge(false);
    Show(Image_Icon, false);
    Show(Text_Dis, false);
    Locked = Masked = false;
    IndexInPanel = -1;
    IsTokenShow = false;
}

// Pictures only. Locked, Masked and the data keep their values.
void UIItemElement::Reset()
{
    for (auto& mark : {Image_FoodTip, Image_BGEquip, Image_Select, Image_Lock, Image_Mask, Image_Disable})
        Show(mark, false);
}

void UIItemElement::ShowCharge(bool isShown)
{
    Show(Text_Charge, isShown);
    Show(Image_UsingCountBg, isShown);
    // Makes OnLate write the number anew, even if the next item happens to have as many charges as
    // the last one.
    _shownCharge = -1;
}

void UIItemElement::ShowCount(const std::string& count)
{
    Show(Text_Num, !count.empty());
    Text_Num->SetContent(count);
}

void UIItemElement::ShowIcon(const std::string& name)
{
    Image_Icon->SetSprite(Resources::Load<Sprite>("UI/Textures/Icon/Item/" + name));
    Show(Image_Icon, true);
}

// Charges go while somebody looks on.
void UIItemElement::OnLate()
{
    // The text is touched only when the count differs from the one shown: an item with 3 charges
    // is written once, and again when it drops to 2.
    if (!ItemData || !Text_Charge->Owner()->IsActive() || ItemData->ChargeCount() == _shownCharge)
        return;
    _shownCharge = ItemData->ChargeCount();
    Text_Charge->SetContent(ToText(_shownCharge));
}

void UIItemElement::SetElementSelected(bool select) { Show(Image_Select, select); }

void UIItemElement::SetLocked(bool locked)
{
    Locked = locked;
    Show(Image_Lock, locked);
}

void UIItemElement::SetMasked(bool mask)
{
    Masked = mask;
    Show(Image_Mask, mask);
}

std::string UIItemElement::DiscriSet(const std::string& str)
{
    // Characters are counted, not bytes. A name of four stays whole; one of six becomes its first
    // three and two dots.
    if (CountCharacters(str) <= 4 || LocalizationManager::Instance()->CurrentLanguage != ELanguageType::SimpleChinese)
        return str;
    return std::string(FirstCharacters(str, 3)) + "..";
}

// --- Fingers ---

void UIItemElement::SetTap(std::function<void()> callback)
{
    Button_Click->OnClick.RemoveAll();
    Button_Click->OnClick.Add([self = Weak<UIItemElement>(this), callback = std::move(callback)] {
        // Asked at the time of the tap, so SetLocked and SetMasked take effect without a new
        // handler.
        if (callback && !self->Locked && !self->Masked)
            callback();
    });
}

void UIItemElement::ListenToIcon()
{
    // Slots are refreshed often, and this flag keeps the icon from being registered twice.
    // UnRegisterIconEvent sets it back, after which the next filling registers again.
    if (std::exchange(_isRegisterEvent, true))
        return;
    const Weak<UIItemElement> self(this);
    InputListenerManager::RegisterInputEvent(Image_Icon->Owner(),
                                             {.PressCallBack = [self] { self->OnSelectEnter(); },
                                              .CancelCallBack = [self](EPressState) { self->OnSelectExit(); }},
                                             InputListenerManager::UITigger);
}

void UIItemElement::UnRegisterIconEvent()
{
    if (std::exchange(_isRegisterEvent, false))
        InputListenerManager::UnInputRegister(Image_Icon->Owner());
}

void UIItemElement::OnSelectEnter()
{
    if (auto panel = OpenStorage())
        panel->CurrentItem = Ref<UIItemElement>(this);
}

void UIItemElement::OnSelectExit()
{
    if (auto panel = UIDetailedTipPanel::Existing())
        panel->Close();
    // Another slot may have become the current one in the meantime, and that one must not be lost.
    if (auto panel = OpenStorage(); panel && panel->CurrentItem == Ref<UIItemElement>(this))
        panel->CurrentItem = nullptr;
}

// --- Wearing it ---

int32_t UIItemElement::ChooseHand(const RoleData& role, const class ItemData& weapon, int32_t& cursor)
{
    // A list that is too short counts as an empty hand.
    auto held = [&](size_t hand) { return hand < role.Weapons.size() ? role.Weapons[hand] : nullptr; };
    auto needsBoth = [](const class ItemData& item) { return item.Config->Sheet->NeedBothHands == 1; };
    // An empty hand goes first. If hand 0 holds something for both hands, hand 1 only looks empty,
    // so the new weapon goes to hand 0. With both hands full the cursor stays as the last call
    // left it.
    if (!held(0))
        cursor = 0;
    else if (!held(1))
        cursor = needsBoth(*held(0)) ? 0 : 1;
    // A hurt hand leaves it to the other one.
    auto isHurt = [&](ERoleBody hand) { return std::ranges::count(role.BodyDisables, hand) > 0; };
    // Applies when exactly one hand is hurt. With both hurt or both well, the choice above stands.
    if (isHurt(ERoleBody::MasterHand) != isHurt(ERoleBody::OffHand))
        cursor = isHurt(ERoleBody::MasterHand) ? 1 : 0;
    // A weapon for both hands goes to hand 0, whatever the cursor says.
    const int32_t hand = cursor == 1 && !needsBoth(weapon) ? 1 : 0;
    // Passes the turn on. With two one-handed weapons held and the cursor at 0, this call gives
    // hand 0 and leaves 1, so the next gives hand 1.
    cursor = 1 - cursor;
    return hand;
}

Task<> UIItemElement::EquipItem(const Ref<class ItemData>& item)
{
    auto hero = BattleHelper::HeroInfo();
    if (!item || !hero)
        return {};
    // Comes first, so an item with both tags is worn as equipment and doesn't use up a hand's
    // turn.
    if (item->HaveTag(EItemTag::CanEquipe))
        return item->EquipItem(hero);
    // The cursor is a static of the character panel and is changed through the reference, so the
    // turn lasts from one call to the next.
    if (item->HaveTag(EItemTag::CanWeapon))
        return item->EquipWeapon(hero, ChooseHand(*hero->Data, *item, UICharacterInfoPanel::_index));
    return {};
}

// From wherever he wears it: some things can be worn in several places.
Task<> UIItemElement::UnEquip(const Ref<class ItemData>& item)
{
    auto hero = BattleHelper::HeroInfo();
    return item && hero ? item->TakeOff(hero) : Task<>();
}
