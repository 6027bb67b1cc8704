/*
 * Divides the enemies into waves, gives both sides their slots and removes those who have fallen.
 * FormWaves sets up the first wave, and UpdateCurrentWaveEnemies brings the next one when the
 * current is empty. AlliesPos and EnemiesPos say who stands where, and each role's
 * PositionInBattle has to agree with them. The current wave exists twice, as CurWaveEnemies and at
 * the front of EnemyWaves, so whoever leaves must leave both.
 */
#include "battle/fight/BattleFightContent.h"

#include "battle/fight/BattleScene.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/helpers/GameHelper.h"
#include "core/sheets/RoleSheets.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffHelper.h"
#include "ui_battle/UIBattlePanel.h"

using Slots = OrderedMap<int32_t, Ref<BattleRole>>;

// --- Names and waves ---

// Several of a kind are told apart by numbers.
template <class R>
static void Name(const std::vector<Ref<R>>& side)
{
    // Two passes are needed, because the first of a kind must already know whether others follow.
    // Two roles with the same Id get 1 and 2 after their names, and a single one gets no number.
    OrderedMap<int32_t, int32_t> counts, given;
    for (auto& role : side)
        ++counts[role->Data->Id];
    for (auto& role : side) {
        auto& data = *role->Data;
        // Built anew from the plain name, so naming them again doesn't add a second number.
        data.NameInBattle = data.NameAlone();
        if (counts[data.Id] > 1)
            data.NameInBattle += ToText(++given[data.Id]);
    }
}

void BattleFightContent::NameEverybody() const
{
    Name(Allies);
    // All the enemies are numbered together, not wave by wave, so a number doesn't return in a
    // later wave.
    Name(CreateInfo->Enemeys);
}

// At most three at once, and nobody comes alone unless he is the only one.
void BattleFightContent::FormWaves()
{
    auto& enemies = CreateInfo->Enemeys;
    const size_t count = enemies.size();
    // The number of waves of three; the rest are pairs. A remainder of 1 gives up one three to
    // make two pairs: 7 becomes 3, 2, 2 and 4 becomes 2, 2, while 8 is 3, 3, 2.
    const size_t threes = count <= 3 ? 1 : count / 3 - (count % 3 == 1);
    // Without enemies there is still one wave, an empty one, so that front() below has something
    // to return.
    for (size_t at = 0; EnemyWaves.empty() || at < count;) {
        const size_t end = std::min(count, at + (EnemyWaves.size() < threes ? 3 : 2));
        EnemyWaves.emplace_back(enemies.begin() + at, enemies.begin() + end);
        at = end;
    }
    TotalWave = static_cast<int32_t>(EnemyWaves.size());
    CurWaveEnemies = EnemyWaves.front();
    TakeSlots(AlliesPos, Allies);
    TakeSlots(EnemiesPos, {CurWaveEnemies.begin(), CurWaveEnemies.end()});
}

static bool IsSpared(const Ref<BattleNpcRole>& role) { return role->Data->LifeState() == ELifeState::NearDeath; }

Task<> BattleFightContent::UpdateCurrentWaveEnemies()
{
    ClearDeadRole();
    // Nobody will kill those whom the story needs: they make room for the next as they are.
    if (CreateInfo->IsBattleVictoryForStory() && EnemyWaves.size() > 1 && std::ranges::all_of(CurWaveEnemies, IsSpared)) {
        for (auto& enemy : std::exchange(CurWaveEnemies, {}))
            TakeAway(enemy);
        EnemyWaves.erase(EnemyWaves.begin());
    }
    if (!CurWaveEnemies.empty() || EnemyWaves.empty())
        co_return;
    ++CurWave;
    CurWaveEnemies = EnemyWaves.front();
    const std::vector<Ref<BattleRole>> wave(CurWaveEnemies.begin(), CurWaveEnemies.end());
    // The places of the last wave are forgotten before the new one is set down.
    CurrentScene->EnemyPositionTable.Clear();
    co_await CurrentScene->SetRolePosition(wave, false);
    CurrentScene->SetCamera();
    TakeSlots(EnemiesPos, wave);
    // Nobody waits for these, unlike in Look, where the first wave is awaited one by one.
    for (auto& role : wave)
        Forget(role->OnBattleFirstRound());
    UIBattlePanel::Instance()->UpdateWaveTip(true);
}

// --- Slots ---

void BattleFightContent::TakeSlots(Slots& slots, const std::vector<Ref<BattleRole>>& roles)
{
    slots.Clear();
    for (auto& role : roles) {
        role->PositionInBattle = static_cast<int32_t>(slots.Count());
        slots.Append(role->PositionInBattle) = role;
    }
    // Free slots exist as well, with nobody in them. With two roles, slot 2 is empty but can still
    // be chosen in ChangeRolePosition, which refuses slots that aren't in the table.
    while (slots.Count() < 3)
        slots.Append(static_cast<int32_t>(slots.Count()));
}

Ref<BattleRole> BattleFightContent::GetPositionRole(int32_t index, bool isAlly) const
{
    // An empty slot and a number that doesn't exist look the same to the caller: both give null.
    return (isAlly ? AlliesPos : EnemiesPos).ValueOr(index, nullptr);
}

int32_t BattleFightContent::GetRolePositionIndex(const Ref<BattleRole>& role, bool isAlly) const
{
    for (auto& [slot, holder] : isAlly ? AlliesPos : EnemiesPos)
        if (holder && holder == role)
            return slot;
    return -1;
}

Task<> BattleFightContent::ChangeRolePosition(Ref<BattleRole> role, int32_t targetPosition)
{
    GameHelper::MyDebug(
        "ChangeRolePosition, role:" + role->Data->NameInBattle + ", targetPosition:" + ToText(targetPosition), 5);
    auto& slots = role->IsAlly() ? AlliesPos : EnemiesPos;
    const int32_t from = GetRolePositionIndex(role, role->IsAlly());
    if (from == targetPosition) {
        GameHelper::MyDebug("change to current position, return", 5);
        co_return;
    }
    // He may have fallen before his plan came to pass.
    if (from < 0 || !slots.Contains(targetPosition))
        co_return;
    // He moves by changing places with each neighbour on the way, so the others shift by one and
    // keep their order. If A goes from 0 to 2, then A, B, C becomes B, C, A.
    for (int32_t at = from, step = from < targetPosition ? 1 : -1; at != targetPosition; at += step)
        std::swap(slots[at], slots[at + step]);
    // Those he passed have moved too, so every position is written again before the scene is
    // updated.
    for (auto& [slot, holder] : slots)
        if (holder)
            holder->PositionInBattle = slot;
    co_await CurrentScene->UpdateRolePosition();
    UIBattlePanel::Instance()->UpdateAllCharacterElements(true);
}

// --- Those who leave ---

// His figure in the battle goes with him. Where he has only the one on the map, that one stays.
void BattleFightContent::TakeAway(const Ref<BattleRole>& role)
{
    auto look = role->Model.Lock();
    auto scene = CurrentScene.Lock();
    // A figure outside the battle scene is let go before UnInstall, which then can't reach it
    // through the role. Without a scene, every figure counts as outside.
    if (look && !(scene && look->Owner()->IsBelow(scene->Owner())))
        role->Model = nullptr;
    role->UnInstall();
}

void BattleFightContent::ClearDeadRole()
{
    const auto leave = [this](const Ref<BattleRole>& role, Slots& slots) {
        // The slot is emptied, not removed, so the numbers of the others stay as they are.
        for (auto& [slot, holder] : slots)
            if (holder == role)
                holder = nullptr;
        TakeAway(role);
    };
    const auto isDead = [](auto& role) { return role->IsDeath(); };
    // Goes over a copy, because Allies shrinks inside the loop. The dead who have this state keep
    // their place and slot.
    for (auto& ally : std::vector(Allies))
        if (isDead(ally) && !BuffHelper::HaveBuff(ally, GameConstants::GOLDENFINGER_BUFF_ID)) {
            leave(ally, AlliesPos);
            std::erase(Allies, ally);
        }
    for (auto& wave : EnemyWaves) {
        std::vector<Ref<BattleNpcRole>> dead;
        std::ranges::copy_if(wave, std::back_inserter(dead), isDead);
        // Their things are gathered before they are taken away.
        UpdateEnemyItems(dead);
        for (auto& enemy : dead)
            leave(enemy, EnemiesPos);
        std::erase_if(wave, isDead);
    }
    // This list is a copy of the front wave and has to be cleaned separately. Then empty waves go,
    // so that the front is the next one to come.
    std::erase_if(CurWaveEnemies, isDead);
    std::erase_if(EnemyWaves, [](auto& wave) { return wave.empty(); });
    if (auto panel = UIBattlePanel::Existing())
        panel->UpdateAllCharacterElements(false);
}

void BattleFightContent::UpdateEnemyItems(const std::vector<Ref<BattleNpcRole>>& roles)
{
    // An entry is either an item without a count or a currency without an item.
    const auto add = [this](const Ref<ItemData>& item, ERoleExtraAttribute currency, std::string count) {
        auto loot = Make<BattleEnemyItemData>();
        loot->Item = item;
        loot->ExtraAttr = currency;
        loot->Count = std::move(count);
        EnemyItemsList.push_back(loot);
    };
    for (auto& role : roles) {
        auto& data = *role->Data;
        // Whoever has a reward in his sheet leaves neither items nor money here.
        if (data.Sheet && data.Sheet->Reward > 0)
            continue;
        for (auto& item : role->AllItem())
            if (!item->IsHide()) {
                Forget(item->TakeOff(role));
                add(item, ERoleExtraAttribute::None, "");
            }
        if (data.Gold > 0)
            add(nullptr, ERoleExtraAttribute::Gold, ToText(data.Gold));
        if (data.Bullet > 0)
            add(nullptr, ERoleExtraAttribute::Bullet, ToText(data.Bullet));
    }
}

// What was used up in their hands goes now.
Task<> BattleFightContent::UpdateRoleItems(Ref<BattleRole> role)
{
    auto& data = *role->Data;
    // The lists are copied together first, because the check may take an item out of them while
    // the loop waits. Empty places are skipped.
    auto items = data.Weapons;
    items.insert(items.end(), data.Equips.begin(), data.Equips.end());
    items.insert(items.end(), data.BagItems.begin(), data.BagItems.end());
    for (auto& item : items)
        if (item)
            co_await item->CheckItemStateAfterActionEnd(role);
}
