/*
 * Passes events of a fight on to what a role carries: its buffs, its clothes and weapons, its
 * items and its cards. Triggers walk the lists in Data and await each effect in turn, so effects
 * never overlap within one call. Those effects may change the very lists being walked, which is
 * why the loops use indexes or copies. Taking all items goes through the reward panel, and
 * whatever does not end up there returns to the role.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "engine/base/Text.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/cards/CardResFactory.h"
#include "ui_explore/items/UIRewardPanel.h"

using Items = std::vector<Ref<ItemData>>;

// --- States ---

// Lists change while this happens: what a state does may end another one, or bring it about.
static Task<> WakeBuffs(Ref<BattleRole> role, ESkillModuleType module, EBuffTriggerType trigger)
{
    // The size is read again at every step, so a buff added at the end meanwhile is woken too. The
    // extra Ref keeps the buff alive while its effect is awaited, even if it leaves the list.
    for (size_t i = 0; i < role->Data->BuffList.size(); ++i)
        co_await Ref<BuffData>(role->Data->BuffList[i])->TriggerBuffEffect(role, module, trigger, "");
}

Task<> BattleRole::TriggerBuffs(ESkillModuleType module, EBuffTriggerType trigger)
{
    const Ref<BattleRole> self(this);
    if (!Data)
        co_return;
    // Ended buffs are only noted by id in this pass and removed afterwards, so that the removal
    // doesn't shift the list under the index. What is left is then woken, and an ended buff has no
    // last effect.
    std::vector<int32_t> ended;
    for (size_t i = 0; i < Data->BuffList.size(); ++i) {
        const auto buff = Data->BuffList[i];
        if (co_await buff->TriggerDismissData(self, module, trigger))
            ended.push_back(buff->Id);
    }
    for (int32_t id : ended)
        co_await BuffHelper::RemoveBuff(self, id);
    co_await WakeBuffs(self, module, trigger);
}

Task<> BattleRole::ActionStart()
{
    return WakeBuffs(Ref<BattleRole>(this), BuffHelper::CurrentModule(), EBuffTriggerType::ActionStart);
}

Task<> BattleRole::ActionEnd()
{
    return WakeBuffs(Ref<BattleRole>(this), BuffHelper::CurrentModule(), EBuffTriggerType::ActionEnd);
}

// --- What it wears and wields ---

Task<> BattleRole::TriggerEquipItemsEffect(ESkillTriggerType type)
{
    // A role without Data has nothing to trigger; the empty task lets callers await it all the
    // same.
    return Data ? Data->TriggerEquipItemEffect(type, Ref<BattleRole>(this)) : Task<>();
}

Task<> BattleRole::TriggerEquipBrokenEffect()
{
    return Data ? Data->TriggerBrokenAttributeEffect(Ref<BattleRole>(this)) : Task<>();
}

// Clothes first.
static Task<> RunExtraEffects(Ref<BattleRole> role, ESkillTriggerType type, std::string param)
{
    // This is a copy, so an effect that breaks or swaps an item doesn't upset the loop. The role
    // is both the user and the only target, and empty places are skipped.
    Items items = role->Data->Equips;
    items.insert(items.end(), role->Data->Weapons.begin(), role->Data->Weapons.end());
    for (const auto& item : items)
        if (item)
            co_await item->TriggerExtraEffect(role, {role}, type, param);
}

Task<> BattleRole::TriggerEquipsAttackEffect()
{
    return RunExtraEffects(Ref<BattleRole>(this), ESkillTriggerType::Attack, "");
}

Task<> BattleRole::TriggerEquipsSkillUsageEffect(int32_t skillId)
{
    // The effects take their parameter as text, so skill 12 arrives as "12".
    return RunExtraEffects(Ref<BattleRole>(this), ESkillTriggerType::UseSkill, ToText(skillId));
}

void BattleRole::PlayEquipsAndWeaponsHitEffect()
{
    auto model = Model.Lock();
    if (!model || !Data)
        return;
    // Nobody waits for these effects: they all start together, and the hit goes on.
    for (auto* items : {&Data->Weapons, &Data->Equips})
        for (auto& item : *items)
            if (item)
                Forget(model->PlayFx(item->BeHitFx.FX_Path, false, item->BeHitFx.PosType));
}

Items BattleRole::AllItem() const
{
    // A weapon in HoldWeapon that is also among Weapons appears twice here. Empty places are
    // dropped at the end, so callers may use each item without a null check.
    Items items = Data->Weapons;
    items.push_back(Data->HoldWeapon);
    items.insert(items.end(), Data->BagItems.begin(), Data->BagItems.end());
    items.insert(items.end(), Data->Equips.begin(), Data->Equips.end());
    std::erase(items, nullptr);
    return items;
}

bool BattleRole::HaveItem(int32_t id) const
{
    return Data && std::ranges::any_of(AllItem(), [id](const Ref<ItemData>& item) { return item->Id == id; });
}

Task<> BattleRole::GetAllItem()
{
    Items taken;
    for (auto& item : AllItem()) {
        // Removing an item twice would be wrong, so a list of A, A, B removes and offers A and B
        // once each. AllItem gave a separate list, which the removals don't touch.
        if (std::find(taken.begin(), taken.end(), item) != taken.end())
            continue;
        co_await item->RemoveItem(Ref<BattleRole>(this));
        taken.push_back(item);
    }
    co_await Offer(std::move(taken));
}

Task<> BattleRole::Offer(Items taken)
{
    if (taken.empty())
        co_return;
    auto panel = UIRewardPanel::Instance();
    // The role gets its share only after the panel is done. If A and B were taken and RewardItems
    // then holds only A, B goes back to the role.
    co_await panel->ShowReward(taken);
    for (auto& item : taken)
        if (std::find(panel->RewardItems.begin(), panel->RewardItems.end(), item) == panel->RewardItems.end())
            co_await Data->AddItem(item, "");
}

void BattleRole::ClearBattleItemUsage(const Ref<ItemData>& item)
{
    const auto& choice = *CurrentBehaviourData;
    // The item itself is compared, not its id, so losing one of two equal items leaves a choice of
    // the other alone.
    if (BattleHelper::IsInBattle() && choice.BehaviorType == BattleActiveBehaviorType::UseItem && choice.ItemUsageData &&
        choice.ItemUsageData->Item == item)
        CurrentBehaviourData->Clear();
}

// --- Its cards ---

Task<> BattleRole::AddSkill(int32_t id)
{
    // An unknown id adds nothing. A card that the role already has is added once more.
    if (auto card = ResManager::Instance()->BattleCardFactory->GetCardData(id))
        Data->BattleSkills.push_back(card);
    return {};
}

Task<> BattleRole::RemoveSkill(int32_t id)
{
    // Only the first match goes: removing 5 from 5, 7, 5 leaves 7, 5. An id it doesn't have
    // changes nothing.
    auto card = std::ranges::find_if(Data->BattleSkills, [id](auto& each) { return each->Id == id; });
    if (card != Data->BattleSkills.end())
        Data->BattleSkills.erase(card);
    return {};
}
