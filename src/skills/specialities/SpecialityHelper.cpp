/*
 * Links what happens in play to the hero's specialities. Triggering and resetting are handed to
 * the data of the hero that BattleHelper gives, while FindSpeciality collects the entries that
 * match an occasion and runs none of them. TriggerSpecialityDropEvent works the other way round:
 * it compares the size of a change with the drop table and grants new specialities. Without a hero
 * these calls do nothing or return an empty list.
 */
#include "skills/specialities/SpecialityHelper.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "skills/specialities/SpecialityData.h"

Task<> SpecialityHelper::TriggerSpeciality(ESpecialityTrigger trigger, SpecialityParam param)
{
    if (auto hero = BattleHelper::HeroData())
        co_await hero->TriggerSpeciality(-1, trigger, param);
}

Task<> SpecialityHelper::TriggerSpeciality(int32_t id, ESpecialityTrigger trigger, SpecialityParam param)
{
    if (auto hero = BattleHelper::HeroData())
        co_await hero->TriggerSpeciality(id, trigger, param);
}

std::vector<Ref<SpecialityData>> SpecialityHelper::FindSpeciality(int32_t id, ESpecialityTrigger type,
                                                                  const SpecialityParam& param)
{
    std::vector<Ref<SpecialityData>> found;
    auto hero = BattleHelper::HeroData();
    if (!hero)
        return found;
    // The result holds its own references, so a caller can walk through it even if Specialities
    // changes meanwhile.
    for (auto& [held, entries] : hero->Specialities)
        for (auto& entry : entries)
            if ((id <= 0 || id == held) && entry->Matches(type, param))
                found.push_back(entry);
    return found;
}

void SpecialityHelper::ResetAllSpeciality()
{
    if (auto hero = BattleHelper::HeroData())
        hero->ResetAllSpeciality();
}

// --- What changes leave behind ---

// "5-10", or one number.
static bool CheckInRange(int32_t value, const std::string& range)
{
    // Both ends count: "5-10" takes 5, 7 and 10 but not 11, and "7" takes 7 alone. A single part
    // that isn't a number matches nothing, and neither does a text of three or more parts.
    const auto ends = Split(range, "-");
    int32_t least = 0, most = 0;
    const bool isNumber = TryParse(ends.front(), least);
    if (ends.size() == 1)
        return isNumber && value == least;
    TryParse(ends[1], most);
    return ends.size() == 2 && least <= value && value <= most;
}

static std::vector<int32_t> ReadIds(const std::vector<std::string>& cells)
{
    // Cells that don't parse are dropped, so the result may be shorter than the row's list, or
    // empty.
    std::vector<int32_t> ids;
    for (const auto& cell : cells)
        if (int32_t id; TryParse(cell, id))
            ids.push_back(id);
    return ids;
}

Task<> SpecialityHelper::TriggerSpecialityDropEvent(ESpecialityDropTrigger trigger, int32_t change)
{
    auto hero = BattleHelper::HeroInfo();
    auto tables = SheetManager::Instance()->MainSheet;
    if (!hero || !tables)
        co_return;
    auto data = hero->Data;
    for (const auto& row : tables->SpecialityDropSheet) {
        // The direction of the change lies in the trigger and the table holds sizes only, so -7
        // and 7 both fall into "5-10".
        if (row->TriggerType != static_cast<int32_t>(trigger) || !CheckInRange(std::abs(change), row->TriggerParam))
            continue;
        auto ids = ReadIds(row->SpecialityId);
        // Done before the draw, so that chance picks among those he can still gain. It is asked
        // anew for each row, after the grants of earlier rows have been awaited.
        std::erase_if(ids, [&](int32_t id) { return data->HaveSpeciality(id) || data->HaveCounterSpeciality(id); });
        // 1 draws a single id from those left, 0 grants all of them, and other values skip the
        // row. The draw relies on RandomRange leaving out its upper bound: three ids need an index
        // from 0 to 2.
        if (row->DropType == 1) {
            if (!ids.empty())
                ids = {ids[BattleHelper::RandomRange(0, static_cast<int32_t>(ids.size()))]};
        } else if (row->DropType != 0)
            continue;
        if (!ids.empty())
            co_await data->AddSpeciality(ids, trigger, false);
    }
}

static const char* TitleOf(ESpecialityDropTrigger trigger)
{
    switch (trigger) {
    case ESpecialityDropTrigger::OnSanIncrease: return "common_specialitydrop_sanincrease";
    case ESpecialityDropTrigger::OnSanDecrease: return "common_specialitydrop_sandecrease";
    case ESpecialityDropTrigger::OnHpIncrease: return "common_specialitydrop_hpincrease";
    case ESpecialityDropTrigger::OnHpDecrease: return "common_specialitydrop_hpdecrease";
    case ESpecialityDropTrigger::OnPOWIncrease: return "common_specialitydrop_powincrease";
    case ESpecialityDropTrigger::OnPOWDecrease: return "common_specialitydrop_powdecrease";
    // Triggers without a title of their own share this key, so the caller has a key to localize
    // for any value.
    default: return "ui_changepanel_title_name_05";
    }
}

std::string SpecialityHelper::GetDropTriggerString(ESpecialityDropTrigger trigger) { return Localized(TitleOf(trigger)); }
