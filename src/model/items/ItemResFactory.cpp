/*
 * Reads the item sheet into configurations and makes items from them. Reload hands each row to
 * RefreshCard, which finds or adds the configuration of that id and fills it anew; the static
 * functions split the cells into keywords, triggers and usages. The position of a cell ties the
 * columns together: check, effects and button text at index 1 belong to the same usage. Bound
 * charge items form a graph over Items that RefreshCard keeps free of loops with UsesUp, and
 * GetData installs what Find returns in a new item.
 */
#include "model/items/ItemResFactory.h"

#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "model/items/ItemData.h"
#include "skills/items/FixedKeyword.h"

#include <optional>

static const std::string DEFAULT_NORMAL_USAGE_BUTTON_KEY = "item_use_tip_shiyong";
static const std::string DEFAULT_SKILL_USAGE_BUTTON_KEY = "item_use_tip_jiandingshiyong";

// Authors break long cells into lines.
static std::string Cell(const std::vector<std::string>& list, size_t index)
{
    // A column may be shorter than the others: what is beyond its end reads as empty.
    return index < list.size() ? ReplaceAll(list[index], "\n", "") : "";
}

static ESkillTriggerType TriggerOf(const std::string& value)
{
    if (value == "useskill")
        return ESkillTriggerType::UseSkill;
    if (value == "attack")
        return ESkillTriggerType::Attack;
    if (value == "damage")
        return ESkillTriggerType::Damage;
    if (value == "equip")
        return ESkillTriggerType::Equip;
    // Any word that is not listed here counts as a plain use.
    return value == "behit" ? ESkillTriggerType::BeHit : ESkillTriggerType::Use;
}

static Ref<FixedKeyword> GetKeyWord(const std::string& group)
{
    return ReadKeyword<FixedKeyword>(group, EKeywordFamily::Item);
}

// The groups of a cell; nothing for an empty one.
static std::optional<ItemKeywords> GetEffectFixedKeyword(const std::string& cell)
{
    if (cell.empty())
        return std::nullopt;
    // From here on the result is a table, even if no group could be read. An empty table still
    // makes a usage; only an empty cell makes none.
    ItemKeywords result;
    for (const auto& group : Split(cell, "|")) {
        auto keyword = GetKeyWord(group);
        if (!keyword)
            continue;
        // Each group gets a trigger object of its own, also when two groups name the same
        // occasion.
        auto trigger = Make<ItemTriggerData>();
        trigger->ModuleType = keyword->ModuleType();
        trigger->TriggerType = TriggerOf(keyword->GetEffectParams("trigger"));
        if (keyword->HaveEffectParams("triggerparam"))
            trigger->TriggerParam = keyword->GetEffectParams("triggerparam");
        result[trigger] = keyword;
    }
    return result;
}

static std::string ButtonKey(const sheets::ItemWeaponSheet& row, size_t index, const std::string& otherwise)
{
    // An absent or empty cell falls back to the general text of the caller.
    return index < row.ButtonKey.size() && !row.ButtonKey[index].empty() ? row.ButtonKey[index] : otherwise;
}

Ref<ItemUsageData> ItemUsageData::ConvertToUsageData(const Ref<FixedKeyword>& keyWord, int32_t index)
{
    if (!keyWord)
        return nullptr;
    auto usage = Make<ItemUsageData>();
    usage->Index = index;
    int32_t id = 0;
    TryParse(keyWord->GetEffectParams("id"), id);
    // One "id" serves both kinds, and "Check" tells whether it is a skill or an attribute. With
    // any other word both fields keep their defaults.
    const auto check = keyWord->GetEffectParams("Check");
    if (check == "skill")
        usage->Skill = static_cast<EExploreSkill>(id);
    else if (check == "attr")
        usage->Attribute = static_cast<EHeroAttribute>(id);
    return usage;
}

static void AddNormalUsage(ItemConfig& config, size_t index)
{
    auto effects = GetEffectFixedKeyword(Cell(config.Sheet->SuccessEffect, index));
    // No effect cell means no usage at this index, so there is nothing to offer for it.
    if (!effects)
        return;
    auto usage = Make<ItemUsageData>();
    usage->Index = static_cast<int32_t>(index);
    usage->ButtonLocKey = ButtonKey(*config.Sheet, index, DEFAULT_NORMAL_USAGE_BUTTON_KEY);
    config.NormalUsageKeywords[usage] = std::move(*effects);
}

static void AddSkillUsage(ItemConfig& config, size_t index, const std::string& check)
{
    const auto& row = *config.Sheet;
    auto usage = ItemUsageData::ConvertToUsageData(GetKeyWord(check), static_cast<int32_t>(index));
    usage->ButtonLocKey = ButtonKey(row, index, DEFAULT_SKILL_USAGE_BUTTON_KEY);
    // Whoever looks for what an outcome does goes through them in this order.
    auto& outcomes = config.SkillUsageKeywordsTable[usage];
    const std::pair<EDiceResult, const std::vector<std::string>*> columns[] = {
        {EDiceResult::Success, &row.SuccessEffect},
        {EDiceResult::GreatSuccess, &row.GreatSuccessEffect},
        {EDiceResult::Fail, &row.FailureEffect},
        {EDiceResult::GreatFail, &row.GreatFailureEffect},
    };
    // An empty cell leaves its outcome out of the table instead of storing an empty one. This lets
    // ChooseOutcome fall back from a great success to the plain success.
    for (const auto& [outcome, column] : columns)
        if (auto effects = GetEffectFixedKeyword(Cell(*column, index)))
            outcomes[outcome] = std::move(*effects);
}

void ItemResFactory::Reload()
{
    // Rows are added or refreshed, not removed: a configuration whose id has gone from the sheet
    // stays in Items.
    for (const auto& row : SheetManager::Instance()->MainSheet->ItemWeaponSheet)
        InRow("ItemWeaponSheet", row->ID, [&] { RefreshCard(row); });
}

void ItemResFactory::RefreshCard(const Ref<sheets::ItemWeaponSheet>& sheet)
{
    // A known id keeps its object and its place in Items; only the contents are replaced.
    auto config = Find(sheet->ID);
    if (!config) {
        config = Make<ItemConfig>();
        Items.push_back(config);
    }
    config->Sheet = sheet;
    config->Id = sheet->ID;
    config->Name = sheet->Name;
    config->Icon = sheet->Icon;
    // A reused configuration still holds the entries of its former row, and those that the new row
    // lacks would otherwise stay.
    config->NormalUsageKeywords.Clear();
    config->SkillUsageKeywordsTable.Clear();
    config->ExtraKeywords.Clear();
    config->BindChargeItems.Clear();

    // Without any check the loop below has nothing to go through, so the first effect cell becomes
    // the one normal usage.
    if (sheet->CheckSkill.empty())
        AddNormalUsage(*config, 0);
    // An empty check among others marks a normal usage: "" followed by a skill check gives normal
    // usage 0 and skill usage 1.
    for (size_t i = 0; i < sheet->CheckSkill.size(); ++i) {
        const auto check = Cell(sheet->CheckSkill, i);
        if (check.empty())
            AddNormalUsage(*config, i);
        else
            AddSkillUsage(*config, i, check);
    }
    for (size_t i = 0; i < sheet->ItemExtraEffect.size(); ++i)
        if (auto effects = GetEffectFixedKeyword(Cell(sheet->ItemExtraEffect, i)))
            config->ExtraKeywords = std::move(*effects);

    // A cell such as "1001:5" binds item 1001 at a ratio of 5. Cells that are not two numbers are
    // passed over.
    for (const auto& cell : sheet->BindItemDiscount) {
        const auto pair = Split(cell, ":");
        int32_t id, ratio;
        if (pair.size() != 2 || !TryParse(pair[0], id) || !TryParse(pair[1], ratio))
            continue;
        // Asked before the binding is stored. If A already lives on B, the row of B that names A
        // is refused, because the search from A reaches B.
        if (UsesUp(id, sheet->ID))
            Log::Error("道具充能循环绑定：" + ToText(sheet->ID) + "," + cell);
        else
            config->BindChargeItems[id] = ratio;
    }
}

bool ItemResFactory::UsesUp(int32_t id, int32_t other) const
{
    if (id == other)
        return true;
    auto config = Find(id);
    // A row that has not been read yet has no bindings to follow. If it closes a loop, that is
    // found when its own turn comes.
    if (!config)
        return false;
    const auto& bound = config->BindChargeItems;
    // Follows the bindings in depth. It comes to an end because RefreshCard stores no binding that
    // would close a loop.
    return std::any_of(bound.begin(), bound.end(), [&](const auto& entry) { return UsesUp(entry.first, other); });
}

Ref<ItemConfig> ItemResFactory::Find(int32_t id) const
{
    auto found = std::find_if(Items.begin(), Items.end(), [id](const Ref<ItemConfig>& item) { return item->Id == id; });
    return found == Items.end() ? nullptr : *found;
}

Ref<ItemData> ItemResFactory::GetData(int32_t id) const
{
    // Items that are made of the same id are installed from the same configuration object.
    auto config = Find(id);
    if (!config)
        return nullptr;
    auto item = Make<ItemData>();
    item->Install(config);
    return item;
}

std::vector<Ref<ItemData>> ItemResFactory::GetData(std::string_view ids) const
{
    // The order of the list is kept and a repeated id gives a separate item each time. Empty
    // pieces, as after a trailing comma, are skipped.
    std::vector<Ref<ItemData>> items;
    for (const auto& id : Split(ids, ","))
        if (auto item = id.empty() ? nullptr : GetData(ParseInt(id)))
            items.push_back(item);
    return items;
}

std::vector<Ref<ItemConfig>> ItemResFactory::GetItemsByAttribute(int32_t id) const
{
    std::vector<Ref<ItemConfig>> items;
    // The cells are text, so the number is compared as text and has to match a whole cell.
    const auto text = ToText(id);
    for (const auto& item : Items) {
        const auto& cells = item->Sheet->ItemAttr;
        if (std::find(cells.begin(), cells.end(), text) != cells.end())
            items.push_back(item);
    }
    return items;
}
