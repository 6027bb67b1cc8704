/*
 * Turns the rows of the speciality table into configs, kept by speciality id. A row's Result is
 * split at ";" and each group becomes one config with its own keyword and trigger. Reload empties
 * the table before filling it, so until it has run with the tables present, both forms of Find
 * come back empty-handed.
 */
#include "skills/specialities/SpecialityResFactory.h"

#include "core/config/SheetManager.h"
#include "skills/specialities/SpecialitySkills.h"

static Ref<SpecialityConfig> ReadConfig(const Ref<sheets::RoleSpecialitySheet>& row, const std::string& group,
                                        int32_t index)
{
    auto config = Make<SpecialityConfig>();
    config->Sheet = row;
    config->Id = row->Id;
    config->Index = index;
    config->MutualExclusive = row->MutuallyExclusive;
    config->Keyword = ReadKeyword<FixedSpecialityKeyword>(ReplaceAll(group, "\n", ""), EKeywordFamily::Speciality);
    // Without a keyword the config keeps its defaults, no trigger and EveryTime, but it is still
    // returned and takes its place in the list.
    if (config->Keyword) {
        ParseEnum(config->Keyword->GetEffectParams("trigger"), config->Trigger);
        config->TriggerParam = config->Keyword->GetEffectParams("triggerparam");
        config->TriggerType = ParseInt(config->Keyword->GetEffectParams("triggertype"));
    }
    return config;
}

void SpecialityResFactory::Reload()
{
    SpecialityTable.Clear();
    auto tables = SheetManager::Instance()->MainSheet;
    if (!tables)
        return;
    for (auto& row : tables->RoleSpecialitySheet) {
        auto& configs = SpecialityTable[row->Id];
        InRow("RoleSpecialitySheet", row->Id, [&] {
            // The index is the size of the list before the push: "a;b" gives 0 and 1.
            for (auto& group : Split(row->Result, ";"))
                configs.push_back(ReadConfig(row, group, static_cast<int32_t>(configs.size())));
        });
    }
}

std::vector<Ref<SpecialityConfig>> SpecialityResFactory::Find(int32_t id) const { return SpecialityTable.ValueOr(id, {}); }

Ref<SpecialityConfig> SpecialityResFactory::Find(int32_t id, int32_t index) const
{
    // Compares the stored Index rather than using it as a position. An unknown id gives an empty
    // list and so ends in null.
    for (auto& config : Find(id))
        if (config->Index == index)
            return config;
    return nullptr;
}
