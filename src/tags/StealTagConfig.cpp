/*
 * Rolls to take an item from the bag of the NPC behind a unit. A success leads to Take, where a
 * great success opens the panel with the whole bag and an ordinary one draws an item at random. A
 * great failure starts a fight, and a plain one has no effect of its own. TriggerOption gets the
 * result after that.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "events/people/EnterFightOption.h"
#include "map/people/NpcRoleModel.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "tags/JudgeTagConfig.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"

namespace {

// A hand in somebody's pocket. Whoever notices it fights.
class StealTagConfig final : public JudgeTagConfig
{
public:
    StealTagConfig() : JudgeTagConfig(EMapTag::Steal) {}

protected:
    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        const auto result = co_await Roll();
        if (BattleHelper::IsSuccess(result))
            co_await Take(element, result == EDiceResult::GreatSuccess);
        else if (result == EDiceResult::GreatFail)
            co_await Make<EnterFightOption>()->Run(element);
        co_await TriggerOption(result, element);
        co_await EndOfFrame();
        co_return EMenu::AsAuthored;
    }

    // What the player likes, or whatever comes into his fingers.
    static Task<> Take(Ref<MapUnitElement> element, bool isChosen)
    {
        auto npc = element ? element->Npc() : nullptr;
        // This is a copy of the list, so removing an item below does not disturb it. A missing
        // unit, NPC or data gives an empty list and the same exit as an empty bag.
        auto pockets = npc && npc->NpcData() ? npc->NpcData()->BagItems : std::vector<Ref<ItemData>>();
        if (pockets.empty()) {
            GameHelper::MyDebug("当前NPC没有道具配置", 0);
            co_return;
        }
        if (isChosen)
            co_return co_await UIItemStoragePanel::Instance()->Open(element, pockets);
        // Relies on RandomRange leaving out its upper bound: three items need an index from 0 to
        // 2.
        auto item = pockets[BattleHelper::RandomRange(0, static_cast<int32_t>(pockets.size()))];
        // The local reference keeps the item alive between leaving one bag and entering the other.
        co_await item->RemoveItem(npc->Role);
        co_await BattleHelper::HeroData()->AddItem(item, "");
        co_await UIRoleChangeInfoTipPanel::Instance()->OpenOnceDefaultItemChange(item->Id);
    }
};
REGISTER_CLASS(StealTagConfig);

} // namespace
