/*
 * Holds one effect of a role's speciality and decides when it happens. Install copies the
 * configuration and builds skills and conditions; Matches compares an occasion with Trigger and
 * TriggerParam, CheckConditions asks the conditions, and OnSpecialityDoEffect runs the skills and
 * marks the effect as done. TriggerNoneEffect is the way in for passive effects and doesn't go
 * through Matches. Effected, Enabled and the rooms seen steer all this, and Reset puts them back.
 */
#include "skills/specialities/SpecialityData.h"

#include "battle/roles/BattleRole.h"
#include "core/objects/ResManager.h"
#include "core/sheets/ItemSheets.h"
#include "engine/data/Classes.h"
#include "map/rooms/BaseArtRoom.h"
#include "model/items/ItemData.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/GameAchievement.h"
#include "model/roles/RoleData.h"
#include "skills/specialities/SpecialitySkills.h"

REGISTER_CLASS(SpecialityData);

SpecialityData::SpecialityData() = default;
SpecialityData::~SpecialityData() = default;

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
    Skills.clear();
    Conditions.clear();
    // No null gets into either list, so the loops below can call each entry directly.
    if (config->Keyword) {
        if (auto skill = config->Keyword->CreateSkill())
            Skills.push_back(skill);
        if (auto condition = config->Keyword->CreateCondition())
            Conditions.push_back(condition);
    }
    Reset();
}

void SpecialityData::Install()
{
    Config = ResManager::Instance()->SpecialityFactory->Find(Id, Index);
    // Without a configuration the other Install leaves at once and never reaches Reset, so Enabled
    // has to be cleared here for a row that is gone.
    Enabled = bool(Config);
    Install(Config);
}

void SpecialityData::Reset()
{
    Effected = false;
    Enabled = bool(Config);
    _triggerRooms.clear();
}

// --- On which occasions it happens ---

// "2|3" names what fits; "!2|3" fits whatever has something else.
static bool Fits(const std::string& list, const std::vector<std::string>& tags)
{
    const bool isNegated = list.starts_with('!');
    const auto entries = Split(ReplaceAll(list, "!", ""), "|");
    // One tag is enough: for "!2|3", tags 2 and 5 fit because of the 5, tags 2 and 3 don't, and
    // something without tags never fits, negated or not.
    return std::ranges::any_of(tags, [&](const std::string& tag) {
        return (std::ranges::find(entries, tag, Trim) != entries.end()) != isNegated;
    });
}

template <class E>
static std::vector<std::string> Numbers(const std::vector<E>& tags)
{
    std::vector<std::string> numbers;
    for (E tag : tags)
        numbers.push_back(ToText(static_cast<int32_t>(tag)));
    return numbers;
}

template <class T>
static Ref<T> ObjectOf(const SpecialityParam& param)
{
    auto* object = std::get_if<Ref<Object>>(&param);
    return object ? Cast<T>(*object) : nullptr;
}

static std::string TextOf(const SpecialityParam& param)
{
    if (auto* number = std::get_if<int32_t>(&param))
        return ToText(*number);
    if (auto* number = std::get_if<float>(&param))
        return ToText(*number);
    auto* text = std::get_if<std::string>(&param);
    // An occasion without a parameter counts as "0", so a TriggerParam of "0" meets it; an object
    // gives an empty text.
    return text ? *text : std::holds_alternative<std::monostate>(param) ? "0" : "";
}

static bool IsAbout(ESpecialityTrigger type, const std::string& wanted, const SpecialityParam& param)
{
    using enum ESpecialityTrigger;
    switch (type) {
    case OnSkillDice:
    case OnSkillDiceSuccess:
    case OnSkillDiceGreatSuccess:
    case OnSkillDiceFail:
    case OnSkillDiceGreatFail: return std::holds_alternative<int32_t>(param) && Fits(wanted, {TextOf(param)});
    case OnEnterRoom: {
        auto room = ObjectOf<BaseArtRoom>(param);
        return room && Fits(wanted, Numbers(room->RoomTags));
    }
    case OnInteractWithNPC: {
        auto role = ObjectOf<RoleData>(param);
        return role && Fits(wanted, Numbers(role->Tags));
    }
    case OnUseItem: {
        auto item = ObjectOf<ItemData>(param);
        return item && item->Config && Fits(wanted, item->Config->Sheet->Tag);
    }
    case None:
    case OnSpecificTime:
    case OnSpecificEvent: return wanted == TextOf(param);
    // For the remaining occasions TriggerParam isn't looked at.
    default: return true;
    }
}

bool SpecialityData::Matches(ESpecialityTrigger type, const SpecialityParam& param)
{
    if (Trigger != type || (TriggerOnce && Effected) || !IsAbout(type, TriggerParam, param))
        return false;
    auto room = MultiRoomTrigger ? ObjectOf<BaseArtRoom>(param) : nullptr;
    if (!room)
        return true;
    const std::pair seen(room->RoomType, room->RoomName);
    if (std::ranges::find(_triggerRooms, seen) != _triggerRooms.end())
        return false;
    // The question itself notes the room, whether or not the effect then runs: asked twice about
    // one room, it says yes, then no. A refusal further up notes nothing.
    _triggerRooms.push_back(seen);
    return true;
}

bool SpecialityData::CheckConditions(const SpecialityParam& param) const
{
    return std::ranges::all_of(Conditions, [&](const auto& condition) { return condition->IsFulfilled(param); });
}

// --- What it does ---

Task<> SpecialityData::OnSpecialityDoEffect(Ref<ChangeInfoData> changeData, int32_t id)
{
    if (!Enabled || (Effected && TriggerOnce))
        co_return;
    if (!ChangeInfoData::Silence::Reigns())
        GameAchievement::AddRecord(Make<TriggerSpecialityRecord>(id));
    // Set before the first skill is awaited, so an effect that works once isn't started again
    // while it still runs. The loop goes over a copy, as Install clears Skills and may be called
    // meanwhile.
    Effected = true;
    for (auto& skill : std::vector(Skills))
        co_await skill->Run(Ref<SpecialityData>(this), changeData);
}

Task<> SpecialityData::TriggerNoneEffect(Ref<ChangeInfoData> changeData, int32_t id)
{
    if (Enabled && Trigger == ESpecialityTrigger::None && CheckConditions({}))
        co_await OnSpecialityDoEffect(changeData, id);
}

Task<> SpecialityData::OnSpecialityRemoved()
{
    // Both are cleared before the early return, so an effect that isn't taken back stops working
    // as well.
    Effected = false;
    Enabled = false;
    if (!TriggerOnce || Trigger != ESpecialityTrigger::None)
        co_return;
    for (auto& skill : std::vector(Skills))
        co_await skill->ReverseRun(Ref<SpecialityData>(this));
}

// Config, Skills, Conditions and the rooms seen aren't in this list; Install() finds the first
// three again by Id and Index.
RECORD_FIELDS_OF(SpecialityData, Id, Index, Trigger, TriggerParam, TriggerOnce, MultiRoomTrigger, Effected, Enabled)
