/*
 * Runs the shop: it pages through the goods, follows what is chosen, takes the payment and sees
 * the customer out. Open prepares the counter and then runs the shop's opening steps; choosing,
 * buying and leaving run theirs in the same way through RunShopOption. Since other taps can come
 * in during a co_await, the coroutines note the number of _opening or _selection before it and
 * give up if that has changed afterwards. ShowRightDisplay builds the buttons from CurItem and
 * _choices, so it has to follow a change to either.
 */
#include "ui_explore/shop/UIMapShopPanel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/task/Busy.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "map/BattleMapContent.h"
#include "model/items/ItemConfig.h"
#include "model/items/ItemData.h"
#include "model/items/ShopData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopItemElement.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIMapShopPanel);

static constexpr int32_t PageSize = 6;
// Counted from the latest tap, not from the last purchase: taps at 10.0, 10.4 and 10.8 seconds buy
// once, because a swallowed tap moves _wishedAt too.
static constexpr double SteadyTapSeconds = 0.5;

void UIMapShopPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_ShopItem, Anim_Content);
    const std::string content = "Anim_Content/", center = content + "Trans_Center/";
    BIND_ALL(content, Button_Bg, Image_RoleTexture, Image_DialogueBf);
    f.Bind(content + "Image_DialogueBf/Text_ShopText", Text_ShopText);
    BIND_ALL(content + "Trans_Left/", Button_RoleBtn, Trans_NextStepTip);
    BIND_ALL(center, Trans_ItemContent, Button_Left, Button_Right);
    f.Bind(center + "Bg_GoldNumber/Text_GoldNum", Text_GoldNum);
    f.Bind(center + "Text_PageText", Text_PageText);
    f.Bind(center + "Bg_BulletMask/Text_BulletCount", Text_BulletCount);
    f.Bind(content + "Trans_Right/Button_Exit", Button_Exit);
    f.Bind(content + "Button_UpBtn", Button_UpBtn);
}

void UIMapShopPanel::Initialize()
{
    const Weak<UIMapShopPanel> self(this);
    Button_Bg->OnClick.Add([self] { Forget(self->_TouchBgClick()); });
    Button_RoleBtn->OnClick.Add([self] { Forget(self->_OnClickTouchRole()); });
    Button_Exit->OnClick.Add([self] { self->OnClickClose(); });
    Button_Left->OnClick.Add([self] { self->TurnPage(-1); });
    Button_Right->OnClick.Add([self] { self->TurnPage(1); });
    Button_UpBtn->OnClick.Add([self] { self->Hear(); });
    Hide();
}

// --- Coming ---

Task<> UIMapShopPanel::Open(Ref<ShopData> shopData)
{
    // Numbers this visit, so that a purchase or a farewell still waiting from an earlier one finds
    // its own number stale and keeps off the new shop.
    const uint32_t opening = _opening.Begin();
    IsOpen = true;
    _isPlayExitLog = false;
    EndSpeech(); // of the shop before
    // The visit works on a clone, because Pay lowers the stock in the lines and AddShopItems
    // appends to them.
    CurShopData = GameHelper::Clone(shopData);
    if (auto panel = UIMapViewPanel::Existing())
        panel->CloseAllMaps();
    if (auto menu = UIOptionOperationPanel::Existing())
        menu->Close(); // it would lie over the buttons
    AudioManager::PlayFx(&SoundFxConfig::EventTransform);
    ShopRecord = ShopViewRecord::Visit(CurShopData);
    auto portrait = CurShopData->RoleSpr.empty() ? nullptr : Resources::Load<Sprite>(CurShopData->RoleSpr);
    Image_RoleTexture->SetSprite(portrait);
    Image_RoleTexture->Owner()->SetActive(portrait != nullptr);
    if (!portrait && !CurShopData->RoleSpr.empty())
        Log::Error("错误的人物资源路径： " + CurShopData->RoleSpr);
    PlayShopBgm();

    // The slots outlive a visit. Later openings find six of them and don't add the click handler a
    // second time.
    while (ShopItemList.size() < PageSize) {
        auto slot = Pool_ShopItem->Alloc<UIMapShopItemElement>();
        slot->Button_IconClick->OnClick.Add([self = Weak<UIMapShopPanel>(this), slot = Weak<UIMapShopItemElement>(slot)] {
            Forget(self->ItemOnClick(slot.Lock()));
        });
        ShopItemList.push_back(slot);
    }
    CurItem = nullptr;
    _choices.clear();
    Anim_Content->SetActive(true);
    Trans_ItemContent->SetActive(true); // a script may have hidden the goods of the shop before
    auto info = UICommonInfoPanel::Instance();
    info->Open(false);
    info->UpdateRightRegionShow(false);
    Forget(info->ShowItemInfo(nullptr));
    // Trans_ItemContent has to be active by now, since ShowPage hides the paging buttons when the
    // goods are hidden.
    ShowPage(1);
    ShowRightDisplay();
    if (auto audio = AudioManager::Existing())
        audio->SetBgmFadeInOut(BattleConfig::Instance()->BGMCfg.ShopBGM, 3);
    if (_opening.Is(opening))
        co_await RunShopOption(EShopTriggerType::OpenShop);
}

// --- The counter ---

const std::vector<Ref<BuyItemData>>& UIMapShopPanel::Lines() const { return CurShopData->ShopItemData->Lines; }

// Rounds up: 13 lines give (13 + 5) / 6 = 3 pages, and an empty shop gives 0.
int32_t UIMapShopPanel::PageCount() const { return (static_cast<int32_t>(Lines().size()) + PageSize - 1) / PageSize; }

void UIMapShopPanel::ShowPage(int32_t page)
{
    _pageIndex = page;
    const auto& lines = Lines();
    for (size_t i = 0; i < ShopItemList.size(); ++i) {
        const size_t line = (page - 1) * PageSize + i;
        ShopItemList[i]->Owner()->SetActive(line < lines.size());
        if (line < lines.size())
            ShopItemList[i]->FreshData(lines[line]);
    }
    const bool hasPages = PageCount() > 1 && Trans_ItemContent->IsActive();
    Text_PageText->Owner()->SetActive(hasPages);
    Button_Left->Owner()->SetActive(hasPages);
    Button_Right->Owner()->SetActive(hasPages);
    Button_Left->SetInteractable(page > 1);
    Button_Right->SetInteractable(page < PageCount());
    Text_PageText->SetContent(ToText(page) + "/" + ToText(PageCount()));
}

void UIMapShopPanel::TurnPage(int32_t by)
{
    if (HurryFarewell())
        return;
    // The slots are about to get other goods, so the choice has to go first. It goes even if there
    // is no such page.
    UpdateCurItemRightBtn();
    const int32_t page = _pageIndex + by;
    if (page < 1 || page > PageCount())
        return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    ShowPage(page);
}

void UIMapShopPanel::UpdataShopItemList()
{
    if (!IsOpen)
        return;
    // An empty shop has 0 pages; the inner max keeps the upper bound from falling below the lower
    // one, which std::clamp doesn't allow.
    ShowPage(std::clamp(_pageIndex, 1, std::max(PageCount(), 1)));
    // Refilling has unselected the slot, so the mark is put back; the number wanted starts again
    // at 1.
    if (CurItem)
        CurItem->SwitchSelectState(true);
}

// The counter isn't redrawn here: new lines show after UpdataShopItemList or the next turn of a
// page.
void UIMapShopPanel::AddShopItems(const std::vector<Ref<BuyItemData>>& addData)
{
    for (auto& line : addData)
        if (line)
            CurShopData->ShopItemData->Lines.push_back(Make<BuyItemData>(*line));
}

void UIMapShopPanel::SetItemPrice(int tarPrice)
{
    if (!CurItem || !CurItem->Line)
        return;
    // The price is set first, because UpdateCurItemRightBtn empties CurItem. The list is refilled
    // last and shows the new price.
    ShopRecord->SetPrice(CurItem->Line, static_cast<float>(tarPrice));
    UpdateCurItemRightBtn();
    UpdataShopItemList();
}

// The type of the argument decides: an int is the new price itself, a float goes to Discount.
// SetItemPrice(2) and SetItemPrice(2.0f) are different calls.
void UIMapShopPanel::SetItemPrice(float DiscountVaule)
{
    if (!CurItem || !CurItem->Line)
        return;
    ShopRecord->Discount(CurItem->Line, DiscountVaule);
    UpdateCurItemRightBtn();
    UpdataShopItemList();
}

void UIMapShopPanel::SetAllItemPrice(float DiscountVaule)
{
    for (auto& line : Lines())
        ShopRecord->Discount(line, DiscountVaule);
    UpdataShopItemList();
    // The choice stays here, and BuyButton compares the gold with the slot's ItemMoney, so the
    // buttons are rebuilt after the slots have taken the new prices.
    ShowRightDisplay();
}

void UIMapShopPanel::UpdataGoldText()
{
    auto hero = BattleHelper::HeroData();
    if (!hero)
        return;
    Text_GoldNum->SetContent(ToText(hero->Gold));
    Text_BulletCount->SetContent(ToText(hero->Bullet));
}

// Whatever changes it shows at once.
void UIMapShopPanel::OnLate()
{
    if (IsOpen)
        UpdataGoldText();
}

// --- Choosing ---

int32_t UIMapShopPanel::SelectedItemId() { return CurItem && CurItem->Line ? CurItem->Line->itemId : 0; }

// Whoever still shows the old choice stops. The script that puts the goods aside goes on speaking of them.
void UIMapShopPanel::Unselect()
{
    if (!IsBegunByChosen())
        _selection.Begin();
    // Forgets the last tap on the buy button, so that the first one for the next goods isn't
    // swallowed as a steady tap.
    _wishedAt = -1;
    if (auto slot = std::exchange(CurItem, nullptr).Lock(); slot && slot->Line)
        slot->SwitchSelectState(false);
}

// Puts the goods aside together with their explanation and the answers of their script. The
// buttons come last, as they are built from what remains.
void UIMapShopPanel::UpdateCurItemRightBtn()
{
    Unselect();
    _choices.clear();
    Forget(UICommonInfoPanel::Instance()->ShowItemInfo(nullptr));
    ShowRightDisplay();
}

Task<> UIMapShopPanel::ItemOnClick(Ref<UIMapShopItemElement> slot)
{
    if (HurryFarewell() || _isBuying || !slot->Line)
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Another tap on the chosen goods asks for one more piece; SetShopingCount stops at the stock.
    if (slot == CurItem.Lock())
        co_return slot->SetShopingCount(slot->GetShoppingCount() + 1);
    Unselect();
    // Read after Unselect, which begins a new number or, for a script begun by the goods, leaves
    // the old one standing.
    const uint32_t selection = _selection.Current();
    CurItem = slot;
    slot->SwitchSelectState(true);
    _choices.clear();
    co_await UICommonInfoPanel::Instance()->ShowItemInfo(slot->GetItemData());
    // Other goods may have been chosen during the wait; the buttons and the Touch steps then
    // belong to them.
    if (!_selection.Is(selection))
        co_return;
    ShowRightDisplay();
    // Sold-out goods are explained, but start no steps.
    if (slot->IsNone())
        co_return;
    if (_isSpeakDone)
        Image_DialogueBf->SetActive(false);
    co_await RunShopOption(EShopTriggerType::Touch);
}

Task<> UIMapShopPanel::_TouchBgClick()
{
    if (_isBuying)
        co_return;
    _choices.clear();
    if (CurItem) {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        // CurItem stays set while the steps run. The new number shows afterwards whether something
        // else was chosen meanwhile, which must not be emptied here.
        const uint32_t selection = _selection.Begin();
        CurItem->SwitchSelectState(false);
        co_await RunShopOption(EShopTriggerType::ExitSelect); // may ask what it was
        if (!_selection.Is(selection))
            co_return;
        CurItem = nullptr;
    }
    Forget(UICommonInfoPanel::Instance()->ShowItemInfo(nullptr));
    ShowRightDisplay();
    // If the steps have offered answers, the bubble stays beside them.
    if (_isSpeakDone && _choices.empty())
        Image_DialogueBf->SetActive(false);
}

Task<> UIMapShopPanel::_OnClickTouchRole()
{
    if (HurryFarewell() || _isBuying)
        co_return;
    if (CurItem)
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Comes before the steps, so that they find SelectedItemId at 0 and no answers left over from
    // the goods.
    UpdateCurItemRightBtn();
    co_await RunShopOption(EShopTriggerType::ClickNpc);
}

// --- Buying ---

std::optional<UIMapShopPanel::ButtonElement> UIMapShopPanel::BuyButton()
{
    if (!CurItem || CurItem->IsNone())
        return std::nullopt;
    // Judged by a single piece: with 10 gold and a price of 4 the button stays active for a count
    // of 3, and ShoppingItem then turns down the 12.
    const bool isRich = BattleHelper::HeroData()->Gold >= CurItem->ItemMoney;
    ButtonElement button;
    button.ButtonLocKey = isRich ? "common_shop_btntitle_01" : "common_shop_btntitle_03";
    button.Interactive = isRich;
    button.OnClickCallBack = [self = Weak<UIMapShopPanel>(this)](int32_t, auto) { Forget(self->OnClickBuy()); };
    return button;
}

void UIMapShopPanel::ShowRightDisplay()
{
    auto info = UICommonInfoPanel::Instance();
    info->ClearButtonElements();
    std::vector<ButtonElement> buttons;
    if (auto buy = BuyButton())
        buttons.push_back(*buy);
    buttons.insert(buttons.end(), _choices.begin(), _choices.end());
    // Numbered after merging: with a buy button at 0 the first answer gets 1, without one it gets
    // 0. The button for leaving is handed over apart from these.
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i].Index = static_cast<int32_t>(i);
    ButtonElement leave;
    leave.ButtonLocKey = "common_login_tuichu";
    leave.OnClickCallBack = [self = Weak<UIMapShopPanel>(this)](int32_t, auto) { self->OnClickClose(); };
    // Without chosen goods there is no buy button, so what is in the list then are answers of a
    // script.
    if (!CurItem && !buttons.empty())
        info->ShowOnlyButtonInfo(buttons, leave);
    else
        info->UpdateButtons(buttons, leave);
}

// Whoever wants to buy has heard enough of the remark.
Task<> UIMapShopPanel::OnClickBuy()
{
    // Steady taps are one wish: several pieces are counted on the goods.
    if (Time::Now() < std::exchange(_wishedAt, Time::Now()) + SteadyTapSeconds)
        co_return;
    if (HurryFarewell())
        co_return;
    EndSpeech();
    co_await ShoppingItem();
}

Task<> UIMapShopPanel::ShoppingItem()
{
    auto slot = CurItem.Lock();
    auto hero = BattleHelper::HeroData();
    // Asked again, because gold and stock may have changed since the button was built.
    if (_isBuying || !slot || slot->IsNone() || hero->Gold < slot->ItemMoney)
        co_return;
    // Noted before the waits: by the time OnBuyItem is triggered, the slot may hold other goods or
    // none.
    const int32_t count = slot->GetShoppingCount(), id = slot->Line->itemId;
    const uint32_t opening = _opening.Current();
    {
        // The block ends before the Shoping steps run, so that taps on the goods work again during
        // them.
        const Busy busy(_isBuying);
        constexpr float hair = 0.005f; // three times 0.15 isn't quite 0.45
        if (slot->ItemMoney * static_cast<float>(count) > hero->Gold + hair) {
            co_await UIMsgHintPanel::Instance()->ShowPopup("金钱不足，无法购买!", true);
            co_return slot->SetShopingCount(1);
        }
        co_await Pay(slot->Line, slot->ItemMoney, count);
        // His also if he puts the game away while it is still being talked about. What he has cut short ends first. What
        // else a script does with it would be lost: then he goes on from before it.
        if (IsOnlyTalk(EShopTriggerType::Shoping)) {
            // Waits at most 0.3 seconds for a moment that can be saved; RememberNow is called
            // either way.
            co_await Until([end = Time::Now() + 0.3] { return SaveManager::CanSave() || Time::Now() > end; });
            SaveManager::Instance()->RememberNow();
        }
    }
    // The payment stands even if the shop was closed meanwhile. What concerns the counter is
    // skipped, and so are the steps.
    if (!_opening.Is(opening))
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::BuyItem);
    ++ShopItemNum;
    slot->SwitchToNoneState();
    slot->SetShopingCount(1);
    ShowRightDisplay();
    co_await RunShopOption(EShopTriggerType::Shoping);
    // Sold-out goods stay chosen until the steps have run, so that these can still ask for the id.
    // If something else was chosen meanwhile, it is left alone.
    if (CurItem == slot && slot->IsNone())
        UpdateCurItemRightBtn();
    co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnBuyItem, id);
}

// The goods leave the counter before anything else can happen.
Task<> UIMapShopPanel::Pay(Ref<BuyItemData> line, float price, int32_t count)
{
    auto hero = BattleHelper::HeroData();
    line->itemNum -= count;
    // Piece by piece, each payment followed by its item: 3 pieces at 4 are three changes of -4,
    // not one of -12.
    while (count-- > 0) {
        co_await hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::Gold, ToText(-price), "");
        co_await hero->AddItem(line->itemId, "");
    }
}

// --- Going ---

// Words above somebody's head lie over the shop: the tap is theirs.
void UIMapShopPanel::Hear() { _isTouch |= !UIDialogBoxElement::IsAnyAsking(); }

// The last words to somebody who leaves are heard: whatever he taps then is a tap on them.
bool UIMapShopPanel::HurryFarewell()
{
    // True while the exit steps run, once the shop is no longer open, and during a speech marked
    // as the last. It is more than a question: it also passes the tap on to Hear, so handlers ask
    // it before they do anything else.
    const bool isFarewell = _isTouchClose || !IsOpen || (!_isSpeakDone && _isPlayExitLog);
    if (isFarewell)
        Hear();
    return isFarewell;
}

void UIMapShopPanel::OnClickClose()
{
    if (HurryFarewell())
        return GameHelper::MyDebug("在对话当中，点击无法退出!", 1);
    EndSpeech();
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Close();
}

void UIMapShopPanel::Close()
{
    // The music stops at once, while the farewell goes on by itself after Close has returned.
    StopShopBgm();
    Forget(Leave());
}

// Whatever is said on the way out is heard to its end.
Task<> UIMapShopPanel::Leave()
{
    if (!IsOpen || _isTouchClose)
        co_return;
    const uint32_t opening = _opening.Current();
    // Held until this coroutine ends: a second Leave returns at once, and HurryFarewell treats
    // taps as meant for the last words.
    const Busy busy(_isTouchClose);
    // Reset before the steps, so that the pause of half a second follows only if this farewell had
    // words.
    _hasSpoken = false;
    UpdateCurItemRightBtn();
    co_await RunShopOption(EShopTriggerType::ExitShop);
    if (_hasSpoken)
        co_await Seconds(0.5f);
    if (_opening.Is(opening))
        Forget(HideCloseUI());
}

Task<> UIMapShopPanel::HideCloseUI()
{
    if (!IsOpen)
        co_return;
    const uint32_t opening = _opening.Current();
    auto closing = RunShopOption(EShopTriggerType::CloseShop);
    // Falls before the wait: a second HideCloseUI returns at once, and OnLate leaves the gold
    // alone. The panel itself stays visible until Hide.
    IsOpen = false;
    co_await closing;
    if (!_opening.Is(opening))
        co_return; // he came back at once
    Hide();
    if (auto map = BattleHelper::MapContent(); map && !IsAnyOpen<UIMapViewPanel>())
        map->BackToRoom();
    // Hands over the number of purchases and sets it to 0 for the next visit.
    co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnLeaveShop, std::exchange(ShopItemNum, 0));
}

bool UIMapShopPanel::IsSeen() const { return Anim_Content->IsActive(); }

void UIMapShopPanel::BackToTitleClose()
{
    Hide();
    // Hide leaves this number alone, because HideCloseUI still needs it after hiding.
    ShopItemNum = 0;
}

void UIMapShopPanel::Hide()
{
    // Ending both numbers lets the coroutines that still wait fail their checks and stop.
    _opening.End();
    _selection.End();
    IsOpen = false;
    _isPlayExitLog = false;
    EndSpeech();
    StopShopBgm();
    _choices.clear();
    CurItem = nullptr;
    // Asked before Anim_Content is switched off below. If the shop wasn't showing, the info panel
    // is left to whoever uses it.
    if (auto panel = UICommonInfoPanel::Existing(); Anim_Content->IsActive() && panel) {
        panel->ClearButtonElements();
        panel->Close();
    }
    Anim_Content->SetActive(false);
}
