/*
 * Reads the rows of specialities into configs and keeps the state of each effect that a role has.
 * The factory numbers a row's effects by their place, and a SpecialityData finds its config again
 * by id and index. Install copies the config and clears the state, Matches notes the occasion, and
 * OnSpecialityDoEffect marks the effect as done, which from then on bars one that happens only
 * once.
 */
#include "skills/SpecialityData.h"

#include "core/config/SheetManager.h"
#include "core/objects/ResManager.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "model/ChangeInfoData.h"

REGISTER_CLASS(SpecialityData);

static Ref<SpecialityConfig> ReadConfig(const Ref<sheets::RoleSpecialitySheet>& row, const std::string& group,
                                        int32_t index)
{
    auto config = Make<SpecialityConfig>();
    config->Sheet = row;
    config->Id = row->Id;
    config->Index = index;
    config->MutualExclusive = row->MutuallyExclusive;
    config->Keyword = ReadKeyword<BaseKeyword>(ReplaceAll(group, "\n", ""), EKeywordFamily::Speciality);
    // Without a keyword the config keeps its defaults: no trigger, and every time.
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
        // The size before the push is the index, so "a;b" gives 0 and 1. Entries look their effect
        // up by it, so reordering a row makes them find another one.
        for (auto& group : Split(row->Result, ";"))
            configs.push_back(ReadConfig(row, group, static_cast<int32_t>(configs.size())));
    }
}

std::vector<Ref<SpecialityConfig>> SpecialityResFactory::Find(int32_t id) const
{
    return SpecialityTable.ValueOr(id, {});
}

Ref<SpecialityConfig> SpecialityResFactory::Find(int32_t id, int32_t index) const
{
    for (auto& config : Find(id))
        if (config->Index == index)
            return config;
    return nullptr;
}

void SpecialityData::Install(const Ref<SpecialityConfig>& config)
{
    if (!config)
        return;
    Config = config;
    Id = config->Id;
    Index = config->Index;
    Trigger = config->Trigger;
    TriggerParam = config->TriggerParam;
    TriggerOnce = config->TriggerType == SpecialityConfig::Once;
    MultiRoomTrigger = config->TriggerType == SpecialityConfig::OncePerRoom;
    Reset();
}

void SpecialityData::Install()
{
    Config = ResManager::Instance()->SpecialityFactory->Find(Id, Index);
    // Without a config the call below returns at once and this false remains; with one, Reset
    // turns it to true.
    Enabled = bool(Config);
    Install(Config);
}

// What happens only once stays done, however often the story is loaded.
void SpecialityData::Reload()
{
    // Both must be read before Install, which clears them through Reset.
    const bool wasEffected = Effected, wasEnabled = Enabled;
    Install();
    Effected = wasEffected;
    // It works on only if the config was found and it had not been disabled before.
    Enabled = Enabled && wasEnabled;
}

void SpecialityData::Reset()
{
    Effected = false;
    Enabled = true;
    ActualParam = {};
}

bool SpecialityData::Matches(ESpecialityTrigger type, const SpecialityParam& param)
{
    if (Trigger != type || (TriggerOnce && Effected))
        return false;
    // Kept only on a match, so a refused occasion leaves the former one in place.
    ActualParam = param;
    return true;
}

Task<> SpecialityData::OnSpecialityDoEffect(Ref<ChangeInfoData>, int32_t)
{
    if (Enabled && !(Effected && TriggerOnce))
        Effected = true;
    return {};
}

Task<> SpecialityData::TriggerNoneEffect(Ref<ChangeInfoData> changeData, int32_t id)
{
    // No trigger marks a passive effect; the others wait for Matches.
    if (Enabled && Trigger == ESpecialityTrigger::None && CheckConditions())
        co_await OnSpecialityDoEffect(changeData, id);
}

Task<> SpecialityData::OnSpecialityRemoved()
{
    Effected = false;
    Enabled = false;
    return {};
}

void SpecialityData::Describe(Fields& f)
{
    // The config is not among these fields, as Id and Index are enough to find it again.
    f("Id", Id);
    f("Index", Index);
    f("Trigger", Trigger);
    f("TriggerParam", TriggerParam);
    f("TriggerOnce", TriggerOnce);
    f("MultiRoomTrigger", MultiRoomTrigger);
    f("Effected", Effected);
    f("Enabled", Enabled);
}
