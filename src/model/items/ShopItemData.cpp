/*
 * Carries out a service bought in a shop, driven by the keywords in its row. Action first lets
 * Check compare the row's limit with the hero's bag, then applies the effect and confirms the
 * purchase.
 */
#include "model/items/ShopItemData.h"

#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/items/ItemData.h"
#include "model/roles/HeroRoleData.h"
#include "skills/BaseKeyword.h"
#include "ui/messages/UIMsgConfirmPanel.h"

static Ref<ItemData> FindInBag(const std::string& id)
{
    auto hero = BattleHelper::HeroData();
    return hero ? hero->FindInBag(ParseInt(id)) : nullptr;
}

void ShopItemData::Install(const Ref<ShopItemConfig>& config)
{
    Config = config;
    Price = config->Cfg->Price;
}

Task<> ShopItemData::Action()
{
    if (!co_await Check())
        co_return;
    if (Config->GetEffectParams("effect") == "charge")
        AddCharge();
    co_await UIMsgConfirmPanel::Instance()->Show("购买成功");
}

Task<bool> ShopItemData::Check()
{
    const auto limit = ParseKeywords(Config->Cfg->Limit, EKeywordFamily::Shop);
    if (limit.ValueOr("limit", "") != "charge")
        co_return true;
    // The limit and the effect each name their own target, and AddCharge uses the effect's. A row
    // has to name the same item in both, or the wrong one is checked.
    auto item = FindInBag(limit.ValueOr("target", "0"));
    if (item && item->ChargeCount() < item->Config->Sheet->MaxChargeCount)
        co_return true;
    co_await UIMsgConfirmPanel::Instance()->Show(item ? "充能数量已满" : "没有目标类型的枪械道具");
    co_return false;
}

void ShopItemData::AddCharge()
{
    auto item = FindInBag(Config->GetEffectParams("target"));
    const int32_t value = ParseInt(Config->GetEffectParams("value"));
    // A value of -1 fills up to the maximum; 3 on top of 2 charges asks for 5.
    if (item)
        item->SetChargeCount(value == -1 ? item->Config->Sheet->MaxChargeCount : item->ChargeCount() + value);
}
