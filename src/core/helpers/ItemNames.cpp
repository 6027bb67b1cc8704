/*
 * Turns enum values for targets, triggers, item tags and item attributes into localized texts.
 * Most functions hand a table of keys to NameIn, which uses the value as the index. The order of
 * each table therefore has to match the numbers of its enum.
 */
#include "core/helpers/BattleHelper.h"
#include "services/LocalizationManager.h"

// By the number of the value; empty keys stay empty texts.
template <class E, size_t N>
static std::string NameIn(const char* const (&keys)[N], E value, const char* ending = "")
{
    // A negative value becomes a huge index here and fails the range check, so it gives an empty
    // text like one past the end.
    const auto index = static_cast<size_t>(value);
    return index < N && *keys[index] ? Localized(std::string(keys[index]) + ending) : "";
}

std::string BattleHelper::GetLocalization(ETargetSelect type)
{
    // The position is the meaning: value 2 gives "item_damagesingle". A key put in the middle
    // would shift all that follow.
    static constexpr const char* keys[] = {
        "",
        "item_damageself",
        "item_damagesingle",
        "item_damageall",
        "item_damagerandom",
        "item_selfall",
        "item_selfrandom",
        "item_selfsingle",
        "item_targetsinglepos",
        "item_targetallpos",
        "item_targetrandompos",
        "item_selfsinglepos",
        "item_selfallpos",
        "item_selfrandompos",
    };
    return NameIn(keys, type);
}

std::string BattleHelper::GetLocalization(ESkillTriggerType type)
{
    static constexpr const char* keys[] = {
        "", "trigger_use", "trigger_damage", "trigger_equip", "trigger_behit", "trigger_attack", "trigger_useskill",
    };
    return NameIn(keys, type);
}

std::string BattleHelper::GetName(EItemTag tag)
{
    static constexpr const char* keys[] = {
        "",
        "can_equipe_name",
        "can_weapon_name",
        "can_use_name",
        "can_eat_name",
        "can_heal_name",
        "can_improve_name",
        "can_make_name",
        "can_repair_name",
        "can_study_name",
        "can_decrypt_name",
        "can_throw_name",
        "can_mysticism",
    };
    return NameIn(keys, tag);
}

std::string BattleHelper::GetDesc(EItemTag tag)
{
    // Just these three tags have a description; the others give an empty text.
    switch (tag) {
    case EItemTag::CanImprove: return Localized("can_improve_des");
    case EItemTag::CanMake: return Localized("can_make_des");
    case EItemTag::CanRepair: return Localized("can_repair_des");
    default: return "";
    }
}

// Names and descriptions share this table, so they can't drift apart. Value 5 gives the key
// "poison" for the name and "poison_des" for the description.
static constexpr const char* AttrKeys[] = {
    "",           "light_source", "fire_source",      "flammable",  "explosive",  "poison",
    "sharp",      "blunt",        "penetration",      "vulnerable", "metal",      "cloth",
    "timber",     "leather",      "the_best_quality", "improved",   "unimproved", "poor_quality",
    "broken",     "consumable",   "cold_weapon",      "hot_weapon", "only",       "mystery",
    "story_prop", "mythicalitem",
};

std::string BattleHelper::GetName(EItemAttr attr) { return NameIn(AttrKeys, attr); }
std::string BattleHelper::GetDesc(EItemAttr attr) { return NameIn(AttrKeys, attr, "_des"); }
