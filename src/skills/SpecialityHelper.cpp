/*
 * Passes occasions on to the investigator's specialities, picks out those that answer to one, and
 * names the cause of a gained speciality. Everything that concerns the investigator comes to
 * nothing while there is none.
 */
#include "skills/SpecialityHelper.h"

#include "core/helpers/BattleHelper.h"
#include "model/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "skills/SpecialityData.h"

Task<> SpecialityHelper::TriggerSpeciality(ESpecialityTrigger trigger, SpecialityParam param)
{
    if (auto hero = BattleHelper::HeroData())
        co_await hero->TriggerSpeciality(-1, trigger, param);
}

std::vector<Ref<SpecialityData>> SpecialityHelper::FindSpeciality(int32_t id, ESpecialityTrigger type,
                                                                  const SpecialityParam& param)
{
    std::vector<Ref<SpecialityData>> found;
    auto hero = BattleHelper::HeroData();
    if (!hero)
        return found;
    // An id of 0 or below means any speciality. The id is tested first because Matches is more
    // than a question: it stores the occasion in the entry, which must not happen to those that
    // were not asked for.
    for (auto& [held, entries] : hero->Specialities)
        for (auto& entry : entries)
            if ((id <= 0 || id == held) && entry->Matches(type, param))
                found.push_back(entry);
    return found;
}

Task<> SpecialityHelper::TriggerSpecialityDropEvent(ESpecialityDropTrigger, int32_t) { return {}; }

static const char* TitleOf(ESpecialityDropTrigger trigger)
{
    switch (trigger) {
    case ESpecialityDropTrigger::OnSanIncrease:
        return "common_specialitydrop_sanincrease";
    case ESpecialityDropTrigger::OnSanDecrease:
        return "common_specialitydrop_sandecrease";
    case ESpecialityDropTrigger::OnHpIncrease:
        return "common_specialitydrop_hpincrease";
    case ESpecialityDropTrigger::OnHpDecrease:
        return "common_specialitydrop_hpdecrease";
    case ESpecialityDropTrigger::OnPOWIncrease:
        return "common_specialitydrop_powincrease";
    case ESpecialityDropTrigger::OnPOWDecrease:
        return "common_specialitydrop_powdecrease";
    // None has no cause to name and gets the general title.
    default:
        return "ui_changepanel_title_name_05";
    }
}

std::string SpecialityHelper::GetDropTriggerString(ESpecialityDropTrigger trigger)
{
    // TitleOf gives only a key; the text is looked up here on each call.
    return Localized(TitleOf(trigger));
}
