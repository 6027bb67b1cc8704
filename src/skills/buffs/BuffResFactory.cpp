/*
 * Reads the buff table into one BuffConfig per id, which the buffs of that id then share. Each
 * cell becomes a keyword, sorted by group and by the place that it names; cells that give no
 * keyword are left out.
 */
#include "skills/buffs/BuffResFactory.h"

#include "core/config/SheetManager.h"
#include "skills/buffs/BaseBuffSkill.h"

static Ref<FixedBuffKeyword> Read(const std::string& cell)
{
    return ReadKeyword<FixedBuffKeyword>(cell, EKeywordFamily::Buff);
}

static Ref<BuffConfig> ReadConfig(const Ref<sheets::BuffStateSheet>& row)
{
    auto config = Make<BuffConfig>();
    config->Sheet = row;
    config->Id = row->Id;
    // Each result column belongs to the trigger column of the same number. The groups count from
    // 1, which leaves 0 free to mean that no group was found.
    const std::pair<const std::vector<std::string>&, const std::vector<std::string>&> groups[] = {
        {row->BuffResult1, row->Trigger1}, {row->BuffResult2, row->Trigger2}, {row->BuffResult3, row->Trigger3}};
    int32_t group = 0;
    for (auto& [results, triggers] : groups) {
        ++group;
        for (auto& cell : results)
            if (auto keyword = Read(cell))
                config->BuffEffects[group][keyword->ModuleType()].push_back(keyword);
        // A place gathers any number of effects but has just one trigger per group: a later cell
        // for the same place replaces the earlier one.
        for (auto& cell : triggers)
            if (auto keyword = Read(cell))
                config->BuffTriggers[group][keyword->ModuleType()] = keyword;
    }
    for (auto& cell : row->Dismiss)
        if (auto keyword = Read(cell))
            config->BuffDismissTriggers[keyword->ModuleType()] = keyword;
    return config;
}

void BuffResFactory::Reload()
{
    // Cleared before the tables are looked for, so without them no buff is known.
    BuffTable.Clear();
    auto tables = SheetManager::Instance()->MainSheet;
    if (!tables)
        return;
    for (auto& row : tables->BuffStateSheet)
        InRow("BuffStateSheet", row->Id, [&] {
            // If an id comes twice, the first row counts.
            if (!BuffTable.Contains(row->Id))
                BuffTable[row->Id] = ReadConfig(row);
        });
}
