/*
 * Lets the investigator treat a person on the map with an item from his bag. The button needs such
 * a person and at least one item with a medical effect. Use has the player choose the item, rolls
 * the family's check, applies the effect that the item has for this outcome, and then runs the
 * author's steps for it.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "skills/items/ItemSkills.h"
#include "tags/JudgeTagConfig.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

namespace {

using Treatment = Ref<itemskills::AttrChange>;

// What the medicine does to whoever is treated with this outcome. Great ones do as well what the plain ones do.
Treatment FindTreatment(const ItemData& item, EDiceResult result)
{
    // With an entry for Success alone, GreatSuccess finds nothing and is looked up again as
    // Success. The plain outcomes have no further fallback, so this goes one level deep at most. A
    // great outcome with an entry of its own is not looked up again, even if that entry changes no
    // attribute. Among several attribute changes the last one wins.
    const auto outcomes = item.GetSkillUseEffect(EExploreSkill::Medicine);
    auto found = std::ranges::find(outcomes, result, &ItemEffectData::DiceResult);
    if (found == outcomes.end() && result == EDiceResult::GreatSuccess)
        return FindTreatment(item, EDiceResult::Success);
    if (found == outcomes.end() && result == EDiceResult::GreatFail)
        return FindTreatment(item, EDiceResult::Fail);
    Treatment treatment;
    if (found != outcomes.end())
        for (const auto& [trigger, effect] : found->Effects)
            if (auto change = Cast<itemskills::AttrChange>(effect))
                treatment = change;
    return treatment;
}

// The investigator treats somebody with what he carries.
class HealthTagConfig final : public JudgeTagConfig
{
public:
    HealthTagConfig() : JudgeTagConfig(EMapTag::Healthy) {}

    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override
    {
        return element && element->Npc() && !FindHeroHealthy().empty() ? GetOptionViewData(element) : std::nullopt;
    }

protected:
    static std::vector<Ref<ItemData>> FindHeroHealthy()
    {
        // A copy, so the filtering leaves the bag itself alone.
        auto items = BattleHelper::HeroData()->BagItems;
        std::erase_if(items, [](auto& item) {
            // Asking for the two great outcomes covers the plain ones too, through the fallback in
            // FindTreatment.
            return !FindTreatment(*item, EDiceResult::GreatSuccess) && !FindTreatment(*item, EDiceResult::GreatFail);
        });
        return items;
    }

    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        auto panel = UIItemStoragePanel::Instance();
        {
            // The hold lasts for the choice of the item and is given up before the dice are
            // rolled.
            const HeroRoleModel::Hold busy(BattleHelper::MapHero());
            co_await panel->ItemOpen(element, FindHeroHealthy());
        }
        auto item = panel->SelectItemData;
        if (!item) {
            // There may be something else to do with whoever lies there.
            Forget(UIOptionOperationPanel::Instance()->OfferAgain(element));
            co_return EMenu::Never;
        }
        const auto result = co_await Roll();
        // Medicine that does nothing was not given.
        if (auto treatment = FindTreatment(*item, result)) {
            // The item is used up first. The patient is looked up again after the wait, because he
            // may be gone by then.
            co_await BattleHelper::HeroData()->RemoveItem(item);
            if (auto patient = element ? element->Npc() : nullptr)
                co_await treatment->MedTagSkillOnAction(patient->Role);
        } else
            Log::Error("当前道具医疗使用不存在属性变化");
        // The steps follow the roll, whether or not the item had an effect for it.
        co_await TriggerOption(result, element);
        co_return EMenu::AsAuthored;
    }
};
REGISTER_CLASS(HealthTagConfig);

} // namespace
