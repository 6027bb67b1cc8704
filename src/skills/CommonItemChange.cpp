/*
 * Carries out the keyword effects that give, take, forbid or recharge items, and those that set an
 * item's armour. ItemChange deals with the count first and with the switch second; the id that the
 * first step settles on, drawn or taken from the effect's own item, is the one that the switch
 * then works on.
 */
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/BaseKeyword.h"
#include "skills/CommonSkill.h"

// Nobody loses what the story needs, nor twice what is on its way out.
static std::vector<Ref<ItemData>> SelectableItems(const Ref<BattleRole>& role)
{
    if (!role || !role->Data)
        return {};
    auto items = role->AllItem();
    std::erase_if(items, [](const Ref<ItemData>& item) { return item->ToRemove || item->HaveAttr(EItemAttr::StoryProp); });
    return items;
}

// The parameters are values because a coroutine keeps a reference as it is, and the caller's
// argument may be gone when it resumes.
static Task<> GiveItems(CommonSkill::Targets targets, int32_t id, int32_t count)
{
    auto sheet = SheetManager::Instance()->MainSheet;
    if (!sheet || !sheet->ItemWeaponSheet.Find(id))
        co_return;
    for (const auto& target : targets)
        for (int32_t i = 0; target && i < count; ++i)
            co_await target->Data->AddItem(id, "");
}

// With id -1 the first target's luck decides what all of them lose.
static Task<int32_t> TakeItems(CommonSkill::Targets targets, int32_t id, int32_t count)
{
    for (const auto& target : targets) {
        auto items = SelectableItems(target);
        if (items.empty())
            continue;
        // Drawn from the first target that has something to lose, then fixed for those after it
        // and handed back for the switch. It stays -1 if nobody has anything.
        if (id == -1)
            id = items[BattleHelper::RandomRange(0, static_cast<int32_t>(items.size()))]->Id;
        // Chosen before anything is removed, in the order of the bag, at most count per target; an
        // item that is listed twice counts once.
        std::vector<Ref<ItemData>> chosen;
        for (const auto& item : items)
            if (item->Id == id && std::ssize(chosen) < count && std::ranges::find(chosen, item) == chosen.end())
                chosen.push_back(item);
        for (const auto& item : chosen)
            co_await item->RemoveItem(target);
    }
    co_return id;
}

Task<> CommonSkill::ItemChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword, Ref<ItemData> item)
{
    if (!source || !keyword)
        co_return;
    int32_t id = ParseInt(keyword->GetEffectParams("id"));
    int32_t count = 0;
    if (keyword->HaveEffectParams("value"))
        TryParse(keyword->GetEffectParams("value"), count);
    if (count > 0) {
        // Another of the effect's own item. With the id filled in, the switch below reaches all
        // that the targets have of it, not just this one.
        if (id == 0 && item)
            id = item->Id;
        co_await GiveItems(targets, id, count);
    } else if (count < 0 && id != 0)
        id = co_await TakeItems(targets, id, -count);
    else if (count < 0 && item)
        co_await item->RemoveItem(source);

    const std::string use = keyword->GetEffectParams("switch");
    if (use != "1" && use != "2")
        co_return;
    // Neither the keyword nor a gain has named an item, so the switch falls on the effect's own,
    // whoever the targets are.
    if (id == 0) {
        if (item)
            item->CanUse = use == "2";
        co_return;
    }
    for (const auto& target : targets)
        for (const auto& other : SelectableItems(target))
            if (other->Id == id)
                other->CanUse = use == "2";
}

Task<> CommonSkill::ItemChargeChange(Ref<BattleRole> source, Targets targets, Ref<BaseKeyword> keyword, Ref<ItemData> item)
{
    int32_t change;
    if (!source || !keyword || !TryParse(keyword->GetEffectParams("othervalue"), change))
        co_return;
    const int32_t id = keyword->GetEffectParams("effect") == "item" ? ParseInt(keyword->GetEffectParams("id")) : 0;
    if (id == 0) {
        if (item)
            co_await item->ChangeCharge(source, change);
        co_return;
    }
    for (const auto& target : targets) {
        // SetCharge takes the new total: a charge of 5 and a change of -2 set 3.
        if (auto other = target ? target->Data->FindInBag(id) : nullptr)
            co_await other->SetCharge(target, other->GetCharge(target->Data) + change);
    }
}

Task<> CommonSkill::ArmorChange(Ref<BaseKeyword> keyword, Ref<ItemData> item)
{
    int32_t value, type;
    if (!keyword || !item || !keyword->HaveEffectParams("value") || !keyword->HaveEffectParams("hittype") ||
        !TryParse(keyword->GetEffectParams("value"), value) || !TryParse(keyword->GetEffectParams("hittype"), type))
        co_return;
    // The value replaces the old armour instead of adding to it; a type without an entry changes
    // nothing.
    if (auto* armor = item->Armor.Against(static_cast<EDamageType>(type)))
        *armor = value;
}
