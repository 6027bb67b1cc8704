/*
 * Gives a role its specialities, lets them act and takes them away again. Each id leads to a list
 * with one entry per config. An id may be held with an empty list first, and GainSpeciality or
 * InitRoleSpeciality then makes the entries. Entries whose trigger is None act when they are
 * gained, while others wait for TriggerSpeciality. What the effects change is gathered in a
 * ChangeInfoData and shown once per speciality, if there is news.
 */
#include "model/roles/RoleData.h"

#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/base/Log.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/GameAchievement.h"
#include "services/LocalizationManager.h"
#include "skills/specialities/SpecialityData.h"
#include "skills/specialities/SpecialityHelper.h"
#include "skills/specialities/SpecialitySkills.h"
#include "ui_character/creation/UICreateCharacterPanel.h"

// A role's specialities. Their effects may add and remove others, so everything here works on lists of its own.

using Entries = std::vector<Ref<SpecialityData>>;

// While this panel is open, AddSpeciality and GainSpeciality still do their work but open no
// windows.
static bool IsCreatingCharacter() { return IsAnyOpen<UICreateCharacterPanel>(); }

// "Night Owl takes effect".
static void SetTriggerTitle(const Ref<ChangeInfoData>& change, const Ref<SpecialityData>& entry)
{
    change->TitleType = EChangeType::SpecTri;
    change->TitleStr = Format(Localized("ui_speciality_trigger"), Localized(entry->Config->Sheet->Name));
}

// An effect that tells of itself, or that gave nothing, hides no other.
static bool HasNews(const ChangeInfoData& change) { return !change.Triggered || !change.datas.empty(); }

void RoleData::FreshSpecialities()
{
    const ChangeInfoData::Silence silence;
    // Bare ids get their entries first. This function can't wait for the task, but entries that
    // come later get their owner in NewSpeciality.
    Forget(InitRoleSpeciality());
    for (auto& [id, entries] : Specialities)
        for (auto& entry : entries) {
            // The owner is set ahead of Install, in the same order as in NewSpeciality.
            entry->Owner = Ref<RoleData>(this);
            entry->Install();
        }
}

void RoleData::TakeOverSpecialities(OrderedMap<int32_t, Entries> specialities)
{
    const ChangeInfoData::Silence silence;
    // This copy shrinks to what is really new. Each old id is struck from it, and an old id that
    // isn't in it has its effects undone. With 1 and 2 before and 2 and 3 coming, 1 is undone, 2
    // is left alone and 3 remains to be run. By then the new map is already in place.
    auto gained = specialities;
    for (auto& [id, entries] : std::exchange(Specialities, std::move(specialities)))
        if (!gained.Remove(id))
            for (auto& entry : entries)
                Forget(entry->OnSpecialityRemoved());
    // Must come before RunPassive, whose conditions and skills get little more than the entry to
    // go by.
    for (auto& [id, entries] : Specialities)
        for (auto& entry : entries)
            entry->Owner = Ref<RoleData>(this);
    Forget(RunPassive(false, std::move(gained)));
    Forget(InitRoleSpeciality()); // of which he was still reading
}

Ref<SpecialityData> RoleData::NewSpeciality(const Ref<SpecialityConfig>& config)
{
    auto entry = Make<SpecialityData>();
    entry->Owner = Ref<RoleData>(this);
    entry->Install(config);
    // The entry is in the map before the callers run its effect, so an effect that looks at the
    // role finds it there. From now on the id no longer counts as bare.
    Specialities[config->Id].push_back(entry);
    return entry;
}

Task<> RoleData::InitRoleSpeciality()
{
    // The ids are collected first because NewSpeciality writes to the map that is being walked. An
    // id for which the factory has no config keeps its empty list and stays held.
    std::vector<int32_t> bare;
    for (auto& [id, entries] : Specialities)
        if (entries.empty())
            bare.push_back(id);
    for (int32_t id : bare)
        for (auto& config : ResManager::Instance()->SpecialityFactory->Find(id))
            co_await NewSpeciality(config)->TriggerNoneEffect(nullptr, id);
}

Task<> RoleData::RunPassive(bool isStory, OrderedMap<int32_t, Entries> specialities)
{
    // The map came by value and lives as long as the task, so effects may change the role's own
    // map between two waits. The conditions are asked anew for each skill, as the one before may
    // have changed the answer. With isStory just the LoadConfigSpeciality skills run, without it
    // just the others.
    for (const auto& [id, entries] : specialities)
        for (const auto& entry : entries)
            for (const auto& skill : std::vector(entry->Skills))
                if (entry->Trigger == ESpecialityTrigger::None && entry->CheckConditions({}) &&
                    bool(Cast<LoadConfigSpeciality>(skill)) == isStory)
                    co_await skill->Run(entry, nullptr);
}

Task<> RoleData::TakeFirstSteps() { return RunPassive(true, Specialities); }

Task<> RoleData::RegainPassive() { return RunPassive(false, Specialities); }

bool RoleData::HaveCounterSpeciality(int32_t id) const
{
    // Only the held side is asked: if 4 names 9 as its opposite, a role with 4 counters 9. What
    // the config of 9 says plays no part here. An id whose list is still empty counters nothing.
    for (auto& [held, entries] : Specialities)
        for (auto& entry : entries)
            if (entry->Config && entry->Config->MutualExclusive == id)
                return true;
    return false;
}

Task<> RoleData::AddSpeciality(std::vector<int32_t> idList, ESpecialityDropTrigger dropTrigger, bool isjump)
{
    std::vector<int32_t> gained;
    for (int32_t id : idList) {
        if (HaveCounterSpeciality(id)) {
            Log::Error("存在互斥特质，无法添加");
        } else if (HaveSpeciality(id)) {
            Log::Error("存在相同特质，无法添加");
        } else {
            gained.push_back(id);
            // It also catches repeats within one call: of 4, 4 the second is refused as already
            // held.
            Specialities[id]; // while the player reads about it, nothing gives it once more
            GameAchievement::AddRecord(Make<SpecialityGetRecord>(id));
        }
    }

    // One window names all that were gained. Their effects start after it is done, in the loop
    // below, which runs even when nothing is shown.
    if (!isjump && !IsCreatingCharacter() && !gained.empty()) {
        auto change = Make<ChangeInfoData>();
        change->TitleStr = SpecialityHelper::GetDropTriggerString(dropTrigger);
        change->TitleType = EChangeType::Speciality;
        for (int32_t id : gained)
            change->CreatSpecData(id);
        co_await EndOfFrame(); // first he reads what has left them behind
        co_await change->Show();
    }
    for (int32_t id : gained)
        co_await GainSpeciality(id, isjump);
}

Task<> RoleData::GainSpeciality(int32_t id, bool isjump)
{
    auto change = Make<ChangeInfoData>();
    bool hasWorked = false;
    // The entries share one change. As soon as one of them is disabled or waits for another
    // trigger, the change is dropped for good: later entries get null and no window follows,
    // though their effects still run.
    for (auto& config : ResManager::Instance()->SpecialityFactory->Find(id)) {
        auto entry = NewSpeciality(config);
        co_await entry->TriggerNoneEffect(change, id);
        // What waits for its occasion tells of itself then.
        if (!entry->Enabled || entry->Trigger != ESpecialityTrigger::None)
            change = nullptr;
        else if (change && entry->Effected && !std::exchange(hasWorked, true))
            SetTriggerTitle(change, entry);
    }
    if (change && hasWorked && HasNews(*change) && !isjump && !IsCreatingCharacter())
        co_await change->Show();
}

Task<> RoleData::RemoveSpeciality(int32_t id)
{
    // An id that the role doesn't have yields an empty list, so removing it does nothing.
    for (auto& entry : Specialities.ValueOr(id, {}))
        co_await entry->OnSpecialityRemoved();
    // The id goes last. Until its effects are undone it counts as held, and AddSpeciality refuses
    // it.
    Specialities.Remove(id);
}

Task<> RoleData::ClearSpeciality()
{
    // RemoveSpeciality erases from the map, so a copy is walked. An id that an earlier removal
    // took along is then simply not found, and one that is added meanwhile stays.
    for (auto& [id, entries] : OrderedMap(Specialities))
        co_await RemoveSpeciality(id);
}

// What fires together, by speciality, in the order in which they come first.
static OrderedMap<int32_t, Entries> ById(const Entries& entries)
{
    // Entries of 3, 8, 3 become two groups: 3 with two entries, then 8 with one.
    OrderedMap<int32_t, Entries> groups;
    for (auto& entry : entries)
        groups[entry->Id].push_back(entry);
    return groups;
}

Task<> RoleData::TriggerSpeciality(int32_t id, ESpecialityTrigger type, SpecialityParam param)
{
    // FindSpeciality decides who fires, from the id, the occasion and the parameter; the role's
    // own map isn't read here. Each speciality finishes, window included, before the next one
    // begins.
    for (auto& [speciality, entries] : ById(SpecialityHelper::FindSpeciality(id, type, param))) {
        auto change = Make<ChangeInfoData>();
        bool hasWorked = false;
        for (auto& entry : entries) {
            // Asked right before each effect, because the list was made earlier and an effect in
            // between may have switched an entry off or changed its conditions.
            if (!entry->Enabled || !entry->CheckConditions(param))
                continue;
            co_await entry->OnSpecialityDoEffect(change, speciality);
            if (!std::exchange(hasWorked, true))
                SetTriggerTitle(change, entry);
        }
        // The window stays away if no entry ran, or if the change is marked as Triggered and holds
        // no data.
        if (hasWorked && HasNews(*change))
            co_await change->Show();
    }
}

void RoleData::ResetAllSpeciality()
{
    for (auto& [id, entries] : Specialities)
        for (auto& entry : entries)
            entry->Reset();
}

// Entries without the MultiRoomTrigger mark stay as they are; ResetAllSpeciality covers those too.
void RoleData::ResetAllMultiRoomSpeciality()
{
    for (auto& [id, entries] : Specialities)
        for (auto& entry : entries)
            if (entry->MultiRoomTrigger)
                entry->Reset();
}
