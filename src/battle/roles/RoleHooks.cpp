#include "battle/roles/BattleRole.h"

#include "engine/base/Text.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/BattleSkillData.h"
#include "ui_explore/items/UIRewardPanel.h"

Task<> BattleRole::TriggerBuffs(ESkillModuleType, EBuffTriggerType) { return {}; }
Task<> BattleRole::TriggerEquipItemsEffect(ESkillTriggerType) { return {}; }
Task<> BattleRole::TriggerEquipBrokenEffect() { return {}; }
Task<> BattleRole::TriggerEquipsAttackEffect() { return {}; }
void BattleRole::PlayEquipsAndWeaponsHitEffect() {}
Task<> BattleRole::AddSkill(int32_t) { return {}; }
Task<> BattleRole::RemoveSkill(int32_t) { return {}; }
bool BattleRole::HaveItem(int32_t) const { return false; }
void BattleRole::ClearBattleItemUsage(const Ref<ItemData>&) {}

Task<> BattleRole::TriggerEquipsSkillUsageEffect(int32_t skillId)
{
    const Ref<BattleRole> self(this);
    auto items = Data->Equips;
    items.insert(items.end(), Data->Weapons.begin(), Data->Weapons.end());
    for (const auto& item : items)
        if (item)
            co_await item->TriggerExtraEffect(self, {self}, ESkillTriggerType::UseSkill, ToText(skillId));
}

std::vector<Ref<ItemData>> BattleRole::AllItem() const
{
    std::vector<Ref<ItemData>> items = Data->Weapons;
    items.push_back(Data->HoldWeapon);
    items.insert(items.end(), Data->BagItems.begin(), Data->BagItems.end());
    items.insert(items.end(), Data->Equips.begin(), Data->Equips.end());
    std::erase(items, nullptr);
    return items;
}

Task<> BattleRole::GetAllItem()
{
    std::vector<Ref<ItemData>> taken;
    for (auto& item : AllItem()) {
        if (std::find(taken.begin(), taken.end(), item) != taken.end())
            continue;
        co_await item->RemoveItem(Ref<BattleRole>(this));
        taken.push_back(item);
    }
    if (!taken.empty())
        co_await UIRewardPanel::Instance()->ShowReward(taken);
}
