/*
 * Offers rewards as rows to be taken one by one, or first spins a wheel to decide which rewards
 * those are. The wheel's ShowReward sets out the segments, waits for Spin, and passes the items of
 * the segment nearest the pointer to the ShowReward for rows. That one waits until the rows are
 * gone or the panel is closed, while Take moves each item to the investigator and notes it in
 * RewardItems. Close ends whatever is still waiting, through IsSkip and the opening.
 */
#include "ui_explore/items/UIRewardPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/objects/ResManager.h"
#include "core/sheets/ItemSheets.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/task/Time.h"
#include "model/items/DropRewardItemData.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/roles/HeroRoleData.h"
#include "ui_explore/items/RewardElements.h"

REGISTER_CLASS(UIRewardPanel);
REGISTER_OPERATION(UIRewardPanel, Close);

void UIRewardPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("RotSpeed", RotSpeed, Authored | Copied);
    f("RewardTip", RewardTip, Authored | Copied);
    BIND_ALL("", Pool_Reward, Pool_RandomReward, Anim_Content);
    f.Bind("Anim_Content/Trans_RandomReward", Trans_RandomReward);
    f.Bind("Anim_Content/Trans_RandomReward/Trans_Reward", Trans_Reward);
    f.Bind("Anim_Content/Trans_RandomReward/Point/Trans_Point", Trans_Point);
    f.Bind("Anim_Content/Trans_GetPanel", Trans_GetPanel);
}

void UIRewardPanel::Initialize() { Close(); }

bool UIRewardPanel::IsOpen() const { return Anim_Content->IsActive(); }

void UIRewardPanel::Close()
{
    _opening.End();
    IsSkip = true;
    Anim_Content->SetActive(false);
    Trans_RandomReward->SetActive(false);
    ReturnRows();
}

void UIRewardPanel::ReturnRows()
{
    // The list is emptied first; rows that no longer exist are skipped.
    for (auto& row : std::exchange(_cacheElements, {}))
        if (row)
            Pool_Reward->Recycle(row->Trans());
}

// --- Rows ---

// What is still there from before may be taken, too.
Task<> UIRewardPanel::ShowReward(std::vector<Ref<ItemData>> rewards)
{
    const uint32_t opening = _opening.Current();
    if (!IsOpen())
        RewardItems.clear(); // else whoever offered the first still asks what became of it
    IsSkip = false;
    Trans_GetPanel->SetActive(true);
    Anim_Content->SetActive(true);
    for (auto& item : rewards) {
        auto row = Pool_Reward->Alloc<UIRewardItemElement>();
        row->FreshData({item, 1});
        row->ClickCallback = [self = Weak<UIRewardPanel>(this), row = Weak<UIRewardItemElement>(row)] {
            Forget(self->Take(row.Lock()));
        };
        row->Owner()->SetActive(true);
        _cacheElements.push_back(row);
    }
    // An empty list isn't enough: the last row goes before its item has reached the bag, and
    // _giving holds the panel open until it has.
    co_await Until([this, opening] { return IsSkip || !_opening.Is(opening) || (_cacheElements.empty() && !_giving); },
                   Wait::AtEndOfFrame);
    // If Close has already run, there is nothing left to do here.
    if (_opening.Is(opening))
        Close();
}

Task<> UIRewardPanel::ShowReward(Ref<DropRewardItemData> data)
{
    // Unlike the call with a list, this one puts away the rows that are still there.
    ReturnRows();
    return ShowReward(ResManager::Instance()->BattleItemFactory->GetData(data->FixedDrop));
}

// A second tap finds the row gone.
Task<> UIRewardPanel::Take(Ref<UIRewardItemElement> row)
{
    auto item = std::exchange(row->Data, {}).Item;
    if (!item)
        co_return;
    std::erase(_cacheElements, row);
    Pool_Reward->Recycle(row->Trans());
    // Noted before the bag is looked at, so it counts whether it becomes a charge or an item of
    // its own.
    RewardItems.push_back(item);
    auto hero = BattleHelper::HeroData();
    // An item of the same kind with room for charges takes the reward as one more charge: with a
    // maximum of 5, one that has 3 goes to 4. Full ones are passed over, and if none has room the
    // item is added by itself.
    for (auto& own : hero->BagItems)
        if (own->Id == item->Id && own->ChargeCount() < own->Config->Sheet->MaxChargeCount) {
            own->SetChargeCount(own->ChargeCount() + 1);
            co_return;
        }
    // Counts the giving for as long as the task lives, however it ends. The panel may be gone by
    // then, so the destructor asks first.
    struct Giving
    {
        Weak<UIRewardPanel> Panel;
        explicit Giving(const Weak<UIRewardPanel>& panel) : Panel(panel) { ++Panel->_giving; }
        ~Giving()
        {
            if (Panel)
                --Panel->_giving;
        }
    } giving(Weak<UIRewardPanel>(this));
    co_await hero->AddItem(item, "");
}

// --- The wheel ---

Task<> UIRewardPanel::ShowReward(std::vector<RandomRewardViewData> items)
{
    const uint32_t opening = _opening.Current();
    RewardItems.clear();
    for (auto& segment : std::exchange(_cacheRandomElements, {}))
        Pool_RandomReward->Recycle(segment->Trans());
    // RewardTip decides how many segments there are and where each one hangs. There must be at
    // least as many items, as at() throws otherwise; further ones are left out.
    for (size_t i = 0; i < RewardTip.size(); ++i) {
        auto segment = Pool_RandomReward->Alloc<UIRandomRewardElement>(RewardTip[i].Lock());
        segment->FreshData(items.at(i));
        segment->Owner()->SetActive(true);
        _cacheRandomElements.push_back(segment);
    }
    Trans_GetPanel->SetActive(false);
    Trans_RandomReward->SetActive(true);
    Anim_Content->SetActive(true);
    co_await Spin();
    co_await Seconds(0.3f);
    // Closed during the spin: no rows are shown.
    if (_opening.Is(opening))
        co_await ShowReward(Chosen().Items);
}

Task<> UIRewardPanel::Spin()
{
    constexpr float turns = 720, nearEnough = 3;
    float angle = Trans_Reward->LocalAngles().Z;
    // At least two full turns and a random rest. From 30 with 100 drawn, the target is 850.
    const float target = angle + static_cast<float>(BattleHelper::RandomRange(0, 360)) + turns;
    for (const uint32_t opening = _opening.Current(); _opening.Is(opening);) {
        // Covers a share of the remaining way, so the wheel slows down by itself. At 0.02 seconds
        // a frame and a RotSpeed of 5 that is a tenth: 82 of 820 degrees, then 73.8 of 738. The
        // limit of 1 keeps a long frame from overshooting.
        angle += (target - angle) * std::min(Time::Delta() * RotSpeed, 1.0f);
        Trans_Reward->SetLocalAngles({0, 0, angle});
        // Such steps shrink without quite arriving, so the last 3 degrees are left out.
        if (std::abs(target - angle) < nearEnough)
            break;
        co_await EndOfFrame();
    }
}

RandomRewardViewData UIRewardPanel::Chosen() const
{
    auto distance = [this](const Weak<UIRandomRewardElement>& segment) {
        return Distance(segment->Trans()->Position(), Trans_Point->Position());
    };
    // The result is read from where the segments came to rest, not from the number drawn, so it
    // matches what the player sees. Needs at least one segment; of two equally near, the earlier
    // wins.
    return (*std::min_element(_cacheRandomElements.begin(), _cacheRandomElements.end(),
                              [&](auto& a, auto& b) { return distance(a) < distance(b); }))
        ->Data;
}
