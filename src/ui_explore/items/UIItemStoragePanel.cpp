/*
 * Shows items and money in a grid of pooled slots and waits until that showing is over. Appear
 * starts an opening, the Open methods and ItemOpen fill the slots, and each slot's tap leads
 * through WhenTapped to the handler for that kind of opening. Container loot passes through
 * TakeOut, which empties the slot and records the taking, and then Give, which hands it to the
 * investigator. Since handing over takes time, the tasks keep the number of their opening and
 * compare it before they touch the panel again. OnLate shows the tip for CurrentItem.
 */
#include "ui_explore/items/UIItemStoragePanel.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/objects/ResManager.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/items/ItemStorageData.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "ui/UIRoot.h"
#include "ui/widgets/ScreenFit.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/items/UIItemElement.h"
#include "ui_explore/shop/UIMapShopPanel.h"

REGISTER_CLASS(UIItemStoragePanel);
REGISTER_OPERATION(UIItemStoragePanel, Close);

static void CloseTip()
{
    if (auto panel = UIDetailedTipPanel::Existing())
        panel->Close();
}

void UIItemStoragePanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("MaxShowCount", MaxShowCount, Authored | Copied);
    f("Offest", Offest, Authored | Copied);
    f.Bind("Anim_Content", Anim_Content);
    BIND_ALL("Anim_Content/", Pool_Items, Button_Close, Rect_Content);
    f.Bind("Anim_Content/Rect_Content/Button_Get", Button_Get);
}

void UIItemStoragePanel::Initialize()
{
    Button_Get->OnClick.Add([self = Weak<UIItemStoragePanel>(this)] { Forget(self->OnGetAllItem()); });
    Button_Close->OnClick.Add([self = Weak<UIItemStoragePanel>(this)] { self->Close(); });
    // Goes through Close, so the panel starts hidden however the prefab was saved.
    Close();
}

static bool HasAnything(const std::vector<Weak<UIItemElement>>& slots)
{
    return std::ranges::any_of(slots, [](auto& slot) { return slot->ItemData || slot->GoldData; });
}

// --- Opening and closing ---

uint32_t UIItemStoragePanel::Appear(const Ref<MapUnitElement>& unit, bool isContainer)
{
    // Slots of an earlier showing go back first, or the new ones would be added behind them.
    ReturnSlots();
    IsOpen = true;
    Node = unit;
    Anim_Content->SetActive(true);
    Button_Get->Owner()->SetActive(isContainer);
    return _opening.Begin();
}

void UIItemStoragePanel::Close()
{
    _opening.End();
    IsOpen = false;
    Anim_Content->SetActive(false);
    // TakeOut records under this key, so whatever is taken must be taken out before the panel
    // closes.
    _nowElementKey.clear();
    ReturnSlots();
    CloseTip();
}

Task<> UIItemStoragePanel::Open(Ref<MapUnitElement> triggerNode, Ref<ItemStorageData> data, std::string baseKey)
{
    const uint32_t opening = Appear(triggerNode, true);
    Data = data;
    _nowElementKey = baseKey;
    auto record = triggerNode->ViewData();
    for (int32_t id : data->GetAllItem(record, baseKey)) {
        auto slot = AddSlot();
        // AddSlot has already put the slot into the list, so the first one gets index 0.
        slot->FreshData(static_cast<int32_t>(_cacheElemets.size()) - 1,
                        ResManager::Instance()->BattleItemFactory->GetData(id),
                        WhenTapped(slot, &UIItemStoragePanel::OnSelectTakeOutItem), false, nullptr);
    }
    for (auto& gold : data->GetAllGold(record, baseKey)) {
        auto slot = AddSlot();
        slot->FreshData(gold, WhenTapped(slot, &UIItemStoragePanel::OnSelectTakeOutItem), nullptr);
    }
    // Appear switched the button on; a container that was emptied earlier has nothing to get, so
    // it goes off again.
    Button_Get->Owner()->SetActive(HasAnything(_cacheElemets));
    // What was taken leaves a gap.
    while (_cacheElemets.size() < data->Items.size() + data->Golds.size())
        AddSlot()->Clear();
    PlaceGrid();
    ShowFirstSlots();
    // Ends with this opening, or with the world if that goes while the grid is still open.
    co_await Until([this, opening] { return !_opening.Is(opening) || !GameWorld::HasInstance(); });
    // Uses the parameter rather than the member Data, which may belong to another opening by now.
    co_await BattleHelper::TriggerOpts(data->GetCallback, triggerNode);
}

Task<> UIItemStoragePanel::OpenItems(Ref<MapUnitElement> unit, std::vector<Ref<ItemData>> items, Tap tap)
{
    // Nothing to show: the panel isn't touched, and one that is already open stays.
    if (items.empty())
        co_return;
    const uint32_t opening = Appear(unit, false);
    for (size_t i = 0; i < items.size(); ++i) {
        auto slot = AddSlot();
        slot->FreshData(static_cast<int32_t>(i), items[i], WhenTapped(slot, tap), false, nullptr);
    }
    PlaceGrid();
    ShowFirstSlots();
    co_await Until([this, opening] { return !_opening.Is(opening) || !GameWorld::HasInstance(); });
}

Task<> UIItemStoragePanel::Open(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data)
{
    return OpenItems(std::move(triggerNode), std::move(data), &UIItemStoragePanel::OnSelectStealItem);
}

Task<> UIItemStoragePanel::ItemOpen(Ref<MapUnitElement> triggerNode, std::vector<Ref<ItemData>> data)
{
    // Cleared before the list is looked at, so an empty one also leaves no choice from last time.
    SelectItemData = nullptr;
    return OpenItems(std::move(triggerNode), std::move(data), &UIItemStoragePanel::OnSelectSkillItem);
}

// --- The grid ---

Ref<UIItemElement> UIItemStoragePanel::AddSlot()
{
    auto slot = Pool_Items->Alloc<UIItemElement>();
    slot->Owner()->SetActive(true);
    _cacheElemets.push_back(slot);
    return slot;
}

std::function<void()> UIItemStoragePanel::WhenTapped(const Ref<UIItemElement>& slot, Tap tap)
{
    // Holds both weakly, because the slot's own button keeps this function, and a strong reference
    // there could keep the slot alive.
    return [self = Weak<UIItemStoragePanel>(this), slot = Weak<UIItemElement>(slot), tap] {
        Forget((self.Lock().Raw()->*tap)(slot.Lock()));
    };
}

// Beside the investigator, and always on the screen.
void UIItemStoragePanel::PlaceGrid()
{
    // The shop has a fixed place for the grid, which is then moved only as far as it takes to stay
    // on the screen.
    if (IsAnyOpen<UIMapShopPanel>()) {
        Rect_Content->SetAnchoredPosition({-204, 101});
        return KeepWithin(Rect_Content.Lock(), Anim_Content->Rect(), 16); // with its cross
    }
    auto hero = BattleHelper::MapHero();
    auto map = BattleHelper::MapCam();
    auto ui = UIRoot::HasInstance() ? UIRoot::Instance()->UICamera.Lock() : nullptr;
    if (!hero || !map || !ui)
        return Rect_Content->SetAnchoredPosition({});
    auto screen = Anim_Content->Rect();
    const Rect room = screen->LocalRect();
    // From the map to the screen by the map's camera, from there into the interface by its own,
    // and then into the panel's space. Offest is added last, so it is measured in the panel's
    // units.
    const Vec3 there = screen->ToLocal(ui->ScreenToWorld(map->WorldToScreen(hero->Trans()->Position()))) + Offest;
    const Vec2 half = Rect_Content->Size() * 0.5f;
    constexpr float edge = 12;
    // Keeps the middle of the grid half its size and 12 more away from each edge. In a room from
    // -400 to 400, a grid 200 wide may have its middle between -288 and 288. The clamp needs a
    // room at least as large as the grid and both margins.
    Rect_Content->SetLocalPosition({std::clamp(there.X, room.X + half.X + edge, room.Right() - half.X - edge),
                                    std::clamp(there.Y, room.Y + half.Y + edge, room.Top() - half.Y - edge), there.Z});
}

void UIItemStoragePanel::ShowFirstSlots()
{
    // With 8 slots and a MaxShowCount of 6, the slots 6 and 7 wait hidden. With 6 or fewer the
    // loop doesn't run.
    for (size_t i = static_cast<size_t>(MaxShowCount); i < _cacheElemets.size(); ++i)
        _cacheElemets[i]->Owner()->SetActive(false);
}

// One that didn't fit takes the empty place.
void UIItemStoragePanel::ShowNextItemDisplay(const Ref<UIItemElement>& slot)
{
    // When all slots fit, the emptied one stays as a gap and the others keep their places.
    if (_cacheElemets.size() <= static_cast<size_t>(MaxShowCount))
        return;
    // Of 8 slots with 6 shown, the first taking leaves 7 and shows one that was hidden, and the
    // second leaves 6 and shows the last. From then on takings leave gaps.
    std::erase(_cacheElemets, slot);
    Pool_Items->Recycle(slot->Trans());
    for (auto& each : _cacheElemets)
        if (!each->Owner()->IsActive())
            return each->Owner()->SetActive(true);
}

void UIItemStoragePanel::ReturnSlots()
{
    CurrentItem = nullptr;
    // The list is emptied before the slots are cleared, and slots that no longer exist are
    // skipped.
    for (auto& each : std::exchange(_cacheElemets, {}))
        if (auto slot = each.Lock()) {
            slot->Clear();
            Pool_Items->Recycle(slot->Trans());
        }
}

void UIItemStoragePanel::OnLate()
{
    // While the grid is open it rules the tip: each frame it either opens it for the slot under
    // the finger or closes it, no matter who opened it.
    if (!IsOpen)
        return;
    auto slot = CurrentItem.Lock();
    if (!slot)
        return CloseTip();
    auto tip = UIDetailedTipPanel::Instance();
    const Vec3 place = slot->Trans()->Position() + slot->Offset;
    if (slot->ItemData)
        tip->Open(slot->ItemData, place);
    else if (slot->GoldData)
        tip->Open(slot->GoldData, place);
    else if (slot->BulletCount > 0)
        tip->Open(slot->BulletCount, place);
    else
        Log::Info("无显示道具数据");
}

// --- Taking ---

// Whatever is taken leaves the grid, and is remembered as taken, before anything else happens: a second tap finds nothing.
UIItemStoragePanel::Loot UIItemStoragePanel::TakeOut(UIItemElement& slot)
{
    // Copied before Clear, which drops the slot's own references.
    Loot loot{slot.ItemData, slot.GoldData, slot.BulletCount};
    slot.Clear();
    if (loot.Item)
        Data->TakeOutItem(Node.Lock(), loot.Item->Id, _nowElementKey);
    if (loot.Gold)
        Data->TakeOutItem(Node.Lock(), loot.Gold->Id, _nowElementKey);
    return loot;
}

Task<> UIItemStoragePanel::Give(Loot loot)
{
    auto hero = BattleHelper::HeroData();
    if (loot.Bullets > 0)
        co_await hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::Bullet, ToText(loot.Bullets), "");
    if (loot.Item)
        co_await hero->AddItem(loot.Item, "");
    if (loot.Gold)
        co_await hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::Gold, ToText(loot.Gold->Num), "");
}

Task<> UIItemStoragePanel::OnSelectTakeOutItem(Ref<UIItemElement> slot)
{
    // A gap, or a slot that an earlier tap has emptied.
    if (!slot->ItemData && !slot->GoldData)
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::EventSwitchElement);
    auto loot = TakeOut(*slot);
    // The slot is empty now and may go back to the pool, so the tip must not follow it any longer.
    CurrentItem = nullptr;
    ShowNextItemDisplay(slot);
    Button_Get->Owner()->SetActive(HasAnything(_cacheElemets));
    // Comes last, when the grid is in order again: the player may close it or go on taking while
    // this runs.
    co_await Give(std::move(loot));
}

Task<> UIItemStoragePanel::OnGetAllItem()
{
    // Giving takes time, and by then the player may have closed the grid or opened another, which
    // must not be closed from here.
    const uint32_t opening = _opening.Current();
    std::vector<Loot> all;
    // Empties all slots before the first wait, while Node, Data and the key still belong to this
    // opening. Runs from the last slot to the first, and the loot is given in that order.
    for (size_t i = _cacheElemets.size(); i-- > 0;)
        if (auto slot = _cacheElemets[i].Lock(); slot->ItemData || slot->GoldData || slot->BulletCount > 0)
            all.push_back(TakeOut(*slot));
    for (auto& loot : all)
        co_await Give(loot);
    if (!_opening.Is(opening))
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::EventSwitchElement);
    Close();
}

Task<> UIItemStoragePanel::OnSelectStealItem(Ref<UIItemElement> slot)
{
    auto item = slot->ItemData;
    if (!item)
        co_return;
    const uint32_t opening = _opening.Current();
    // One thing only.
    for (auto& each : _cacheElemets)
        each->Clear();
    // The item leaves its former owner before it goes into the bag. Without an owner that has a
    // role, it is simply added.
    if (auto npc = Node ? Node->Npc() : nullptr; npc && npc->Role)
        co_await item->RemoveItem(npc->Role);
    co_await BattleHelper::HeroData()->AddItem(item, "");
    if (_opening.Is(opening))
        Close();
    co_await UIRoleChangeInfoTipPanel::Instance()->OpenOnceDefaultItemChange(item->Id);
}

Task<> UIItemStoragePanel::OnSelectSkillItem(Ref<UIItemElement> slot)
{
    if (!slot->ItemData)
        return {};
    // Must come before Close, which clears the slot and ends the wait in OpenItems, after which
    // the caller reads the choice.
    SelectItemData = slot->ItemData;
    Close();
    return {};
}
