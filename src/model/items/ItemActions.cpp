/*
 * Decides which buttons an item offers, carries out the chosen one, and makes one item out of two.
 * Of turns the item's state, tags and usages into actions; Run takes one of them back and hands it
 * to the matching operation of the item, counting extra dice first where a usage is rolled. For
 * crafting, ResultsOf lists the candidates by kind of recipe, and Craft rolls and swaps the
 * things. The tasks take their Refs by value, so the objects stay alive while a task waits.
 */
#include "model/items/ItemActions.h"

#include "battle/dice/BattleDiceHelper.h"
#include "battle/dice/UIDicePanel.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameData.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/ResManager.h"
#include "core/sheets/ItemSheets.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/RoleData.h"

static ItemAction WithSkill(EItemUsageType type, const char* label, EExploreSkill skill)
{
    return {.Type = type, .Label = label, .Id = static_cast<int32_t>(skill)};
}

bool ItemActions::WorksHere(const ItemEffectData& effect)
{
    // Any has to be asked for separately, because HaveModuleType matches one exact type.
    return effect.HaveModuleType(ESkillModuleType::Any) ||
           effect.HaveModuleType(BattleHelper::IsInBattle() ? ESkillModuleType::Battle : ESkillModuleType::Map);
}

static ItemAction WithCheck(const ItemUsageData& usage)
{
    // The attribute is rolled only where the usage names no skill; with both set, the skill wins.
    if (usage.Skill == EExploreSkill::None && usage.Attribute != EHeroAttribute::None)
        return {
            .Type = EItemUsageType::Attribute, .Label = usage.ButtonLocKey, .Id = static_cast<int32_t>(usage.Attribute)};
    return {.Type = EItemUsageType::Skill, .Label = usage.ButtonLocKey, .Id = static_cast<int32_t>(usage.Skill)};
}

std::vector<ItemAction> ItemActions::Of(const ItemData& item)
{
    std::vector<ItemAction> actions;
    // A ClickUseLimit of 0 takes away all buttons, even those for repairing or taking off.
    if (!item.Config || item.Config->Sheet->ClickUseLimit == 0)
        return actions;
    // Only its own charges count: where IsShowCharge is false, the item isn't empty here, even if
    // the bullets or bound items that it needs are gone.
    const bool isEmpty = item.IsShowCharge() && item.ChargeCount() < 1;
    const bool canWear = item.HaveTag(EItemTag::CanEquipe) || item.HaveTag(EItemTag::CanWeapon);
    auto addMaking = [&] {
        if (item.HaveTag(EItemTag::CanMake) && !isEmpty)
            actions.push_back({.Type = EItemUsageType::Make, .Label = "can_make_name"});
    };

    // Outside the bag it can only be taken off or made into something. Taking off has the same
    // type as putting on; just the label differs.
    if (item.InState != EItemInState::InBag) {
        if (canWear)
            actions.push_back({.Type = EItemUsageType::Equip, .Label = "item_use_tip_xiexia"});
        addMaking();
        return actions;
    }
    // This has to come before the test for charges. An item that breaks with its last charge has
    // none left, and would otherwise get no repair button.
    if (item.IsBroken())
        return {WithSkill(EItemUsageType::Repair, "can_repair_name", EExploreSkill::SleightOfHand)};
    if (isEmpty)
        return actions;

    if (canWear)
        actions.push_back({.Type = EItemUsageType::Equip, .Label = "item_use_tip_zhuangbei"});
    // The action keeps the usage's own Index, not its place among the buttons, so a usage that is
    // skipped here doesn't shift the others.
    for (const auto& [usage, effect] : item.NormalUsageEffect)
        if (WorksHere(effect))
            actions.push_back({.Label = usage->ButtonLocKey, .NormalUsageIndex = usage->Index});
    // The first outcome decides for the whole usage whether it works here; the test for empty has
    // to stand before front().
    for (const auto& [usage, effects] : item.SkillUsageEffects)
        if (!effects.empty() && WorksHere(effects.front()))
            actions.push_back(WithCheck(*usage));
    addMaking();
    if (item.HaveTag(EItemTag::CanImprove) && item.HaveAttr(EItemAttr::Unimproved))
        actions.push_back(WithSkill(EItemUsageType::Improve, "can_improve_name", EExploreSkill::ScienceTechnology));
    if (item.HaveTag(EItemTag::CanDecrypt))
        actions.push_back(WithSkill(EItemUsageType::Decrype, "can_decrypt_name", EExploreSkill::Erudite));
    return actions;
}

// His own extra dice, and those of what he wears.
static Task<> UseWithCheck(Ref<BattleRole> hero, Ref<ItemData> item, ItemAction action)
{
    auto kind = EDiceValueType::Skill;
    // The id alone tells the two kinds of attribute apart: 99 is counted as Attr, 100 as
    // ExtraAttr.
    if (action.Type == EItemUsageType::Attribute)
        kind = action.Id >= 100 ? EDiceValueType::ExtraAttr : EDiceValueType::Attr;
    const int32_t extra = BattleDiceHelper::CountRoleDice(hero, kind, action.Id, false) -
                          BattleDiceHelper::CountRoleDice(hero, kind, action.Id, true);
    // The sign of the difference picks the kind of dice: 2 becomes two reward dice and no
    // punishing ones, -1 becomes none and one.
    return item->SkillUsageProcess(hero, action.Type, action.Id, std::nullopt, false, std::max(extra, 0),
                                   std::max(-extra, 0));
}

Task<> ItemActions::Run(Ref<BattleRole> hero, Ref<ItemData> item, ItemAction action)
{
    // Equip and Make end in the default case, which gives an empty task, so the caller has to
    // handle those two itself.
    switch (action.Type) {
    case EItemUsageType::Normal: return item->TriggerNormalUsageEffect(hero, action.NormalUsageIndex, std::nullopt, false);
    case EItemUsageType::Attribute:
    case EItemUsageType::Skill: return UseWithCheck(hero, item, action);
    case EItemUsageType::Repair: return item->RepairItem(hero);
    case EItemUsageType::Improve: return item->ImproveItem(hero);
    case EItemUsageType::Decrype: return item->DecryptItem(hero);
    default: return {};
    }
}

// --- Making something of two things ---

CraftResults ItemActions::ResultsOf(const Ref<ItemData>& first, const Ref<ItemData>& second)
{
    // The order is that of CraftResults, since ways[i] fills results[i]; both must keep the same
    // length. Ids for which the factory gives no item are dropped, so a list may stay empty.
    constexpr std::pair<ItemCraftType, ItemCraftType> ways[] = {{ItemCraftType::Item, ItemCraftType::Item},
                                                                {ItemCraftType::Item, ItemCraftType::Attr},
                                                                {ItemCraftType::Attr, ItemCraftType::Attr}};
    CraftResults results;
    for (size_t i = 0; i < results.size(); ++i)
        for (int32_t id : BattleHelper::GetCraftResultByType(first, second, ways[i].first, ways[i].second))
            if (auto item = ResManager::Instance()->BattleItemFactory->GetData(id))
                results[i].push_back(item);
    return results;
}

static bool HasAll(const BattleRole& hero, const std::vector<Ref<ItemData>>& items)
{
    const auto all = hero.AllItem();
    return std::ranges::all_of(items, [&](auto& item) { return std::ranges::find(all, item) != all.end(); });
}

Task<> ItemActions::Craft(Ref<BattleRole> hero, std::vector<Ref<ItemData>> ingredients, std::vector<Ref<ItemData>> results,
                          bool isAny)
{
    // Both things must be with him before the dice panel is touched; a wrong number of ingredients
    // or an empty list of results ends it without a roll.
    if (results.empty() || ingredients.size() != 2 || !HasAll(*hero, ingredients))
        co_return;
    auto check =
        BattleHelper::GetDiceData(hero, EExploreSkill::SleightOfHand, EHeroAttribute::None, ERoleExtraAttribute::None);
    check.CheckSkill = EExploreSkill::SleightOfHand;
    auto panel = UIDicePanel::Instance();
    if (panel->IsOpen)
        co_return; // what it says now belongs to somebody else
    co_await panel->Roll(EDiceShowType::None, check, true, EDiceResult::Success, -1);
    if (!HasAll(*hero, ingredients))
        co_return; // something took one of them while the dice rolled

    auto tip = Make<ChangeInfoData>(EChangeType::Item);
    if (BattleHelper::IsSuccess(panel->CurrentResult)) {
        const int32_t count = static_cast<int32_t>(results.size());
        // The draw serves as an index, so RandomRange must leave out its upper bound: with three
        // results it may give 0 to 2. Just the id goes on to AddItem, not the object from the
        // list.
        const int32_t made = results[isAny ? BattleHelper::RandomRange(0, count) : 0]->Id;
        tip->CreatItemData(made, false);
        for (auto& item : ingredients)
            co_await item->RemoveItem(hero);
        co_await hero->Data->AddItem(made, "");
    } else {
        // A failure costs one of the two at random, index 0 or 1; the other one stays with him.
        auto spoilt = ingredients[BattleHelper::RandomRange(0, 2)];
        tip->CreatItemData(spoilt->Id, true);
        co_await spoilt->RemoveItem(hero);
    }
    // Shown last, when the things have already changed hands.
    co_await tip->Show();
}
