/*
 * Matches two items against the crafting recipes and collects what they can become.
 * CheckSatisfyCraftByType judges one item against one ingredient and carries both searches:
 * CheckCanCraft stops at the first recipe that fits, while GetCraftResultByType goes through all
 * of them and gathers what ResultsOf gives.
 */
#include "core/config/GameData.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "model/items/ItemConfig.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"

bool BattleHelper::CheckSatisfyCraft(const Ref<ItemData>& item, const ItemCraftElement& element)
{
    return CheckSatisfyCraftByType(item, element, element.Type);
}

bool BattleHelper::CheckSatisfyCraftByType(const Ref<ItemData>& item, const ItemCraftElement& element, ItemCraftType type)
{
    if (!item || element.Type != type)
        return false;
    auto isAsked = [&](int32_t id) { return std::ranges::find(element.Ids, id) != element.Ids.end(); };
    if (type == ItemCraftType::Item)
        return isAsked(item->Id);
    // For other types Ids hold attribute numbers, and one in common is enough: Ids {3, 5} fit an
    // item with attributes {5, 7}.
    return std::ranges::any_of(item->ItemAttr, [&](EItemAttr attr) { return isAsked(static_cast<int32_t>(attr)); });
}

bool BattleHelper::CheckCanCraft(const Ref<ItemData>& item1, const Ref<ItemData>& item2)
{
    for (auto& [id, recipe] : GameData::Instance()->ItemCraftTable) {
        auto& first = recipe.Item1Element;
        auto& second = recipe.Item2Element;
        // Only the ingredients are compared, so a fit doesn't promise that GetCraftResultByType
        // returns anything.
        if (first && second &&
            ((CheckSatisfyCraft(item1, *first) && CheckSatisfyCraft(item2, *second)) ||
             (CheckSatisfyCraft(item2, *first) && CheckSatisfyCraft(item1, *second))))
            return true;
    }
    return false;
}

// What the recipe makes, whoever brings it.
static std::vector<int32_t> ResultsOf(const ItemCraftConfig& recipe)
{
    if (!recipe.ResultElement)
        return {};
    if (recipe.ResultElement->Type == ItemCraftType::Item)
        return recipe.ResultElement->Ids;
    std::vector<int32_t> ids;
    // Ids are attributes here, and each stands for the items that the factory lists for it. Hidden
    // items are left out, those without a sheet stay in.
    for (int32_t attribute : recipe.ResultElement->Ids)
        for (auto& item : ResManager::Instance()->BattleItemFactory->GetItemsByAttribute(attribute))
            if (!item->Sheet || !item->Sheet->IsHide)
                ids.push_back(item->Id);
    return ids;
}

std::vector<int32_t> BattleHelper::GetCraftResultByType(const Ref<ItemData>& item1, const Ref<ItemData>& item2,
                                                        ItemCraftType type1, ItemCraftType type2)
{
    std::vector<int32_t> results;
    if (!item1 || !item2)
        return results;
    for (auto& [id, recipe] : GameData::Instance()->ItemCraftTable) {
        if (!recipe.Item1Element || !recipe.Item2Element)
            continue;
        auto fits = [&](auto& first, auto& second, ItemCraftType firstType, ItemCraftType secondType) {
            return CheckSatisfyCraftByType(first, *recipe.Item1Element, firstType) &&
                   CheckSatisfyCraftByType(second, *recipe.Item2Element, secondType);
        };
        // Items and types are swapped separately, which makes four pairings. If the recipe wants
        // id 7 first and attribute 2 second, item1 has the attribute, item2 has the id and type2
        // is Item, the last pairing fits.
        if (!fits(item1, item2, type1, type2) && !fits(item2, item1, type1, type2) && !fits(item1, item2, type2, type1) &&
            !fits(item2, item1, type2, type1))
            continue;
        // Neither ingredient may come out as a result, and each id is added once: for items 4 and
        // 6, recipes giving {4, 9} and {9, 12} end as {9, 12}.
        for (int32_t result : ResultsOf(recipe))
            if (result != item1->Id && result != item2->Id && std::ranges::find(results, result) == results.end())
                results.push_back(result);
    }
    return results;
}
