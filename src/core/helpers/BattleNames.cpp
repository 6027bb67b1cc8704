/*
 * Finds the words and icons shown for enum values. Skill and attribute names take their key from a
 * row of the loaded sheet, with the enum value as row id; plans, defenses and attribute
 * descriptions come from view lists in ConfigureFactory; dice results and life states have their
 * keys in the code. A key becomes text through Localized, whereas MapTagToName gives its fixed
 * words as they are.
 */
#include "core/config/ConfigureFactory.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/draw/Sprite.h"
#include "services/LocalizationManager.h"

std::string BattleHelper::GetLocalization(EDiceResult result)
{
    switch (result) {
    case EDiceResult::GreatSuccess: return Localized("common_dicecheck_greatsuccess");
    case EDiceResult::Success: return Localized("common_dicecheck_success");
    case EDiceResult::GreatFail: return Localized("common_dicecheck_greatfail");
    case EDiceResult::Fail: return Localized("common_dicecheck_fail");
    case EDiceResult::DiffSuc: return Localized("common_dicecheck_difficultysuccess");
    default: return EnumText(result);
    }
}

std::string BattleHelper::GetLocalization(EExploreSkill skill)
{
    auto sheet = SheetManager::Instance()->MainSheet;
    auto row = sheet ? sheet->VoroSkillSheet.Find(static_cast<int32_t>(skill)) : nullptr;
    // No loaded sheet gives the same empty name as an unknown id.
    return row ? Localized(row->SkillName) : "";
}

// Serves EHeroAttribute and ERoleExtraAttribute from one sheet, so their values share a range of
// ids: equal numbers would give the same name.
static std::string AttributeName(int32_t id)
{
    auto sheet = SheetManager::Instance()->MainSheet;
    auto row = sheet ? sheet->VoroSttrSheet.Find(id) : nullptr;
    return row ? Localized(row->Name) : "";
}

std::string BattleHelper::GetLocalization(EHeroAttribute attribute, bool isRoll)
{
    if (attribute == EHeroAttribute::INT && isRoll)
        return Localized("common_attr_linggan_name");
    return AttributeName(static_cast<int32_t>(attribute));
}

std::string BattleHelper::GetLocalization(ERoleExtraAttribute attribute)
{
    return AttributeName(static_cast<int32_t>(attribute));
}

// Empty where nobody described it.
template <class View, class Type>
static ViewData ViewOf(const std::vector<View>& views, Type View::* field, Type type)
{
    // Searched from the front: if a type is listed twice, the first entry counts.
    auto found = std::ranges::find(views, type, field);
    if (found == views.end())
        return {};
    // Only the ViewData part is copied out, so callers hold no reference into the configured list.
    return *found;
}

static ViewData ViewOf(EPlanActionType plan)
{
    return ViewOf(ConfigureFactory::Instance()->SkillPlanViews, &PlanSkillViewData::PlanType, plan);
}

static ViewData ViewOf(EDefenseActionType defense)
{
    return ViewOf(ConfigureFactory::Instance()->SkillDefenseViews, &DefenseSkillViewData::DefenseType, defense);
}

static ViewData ViewOf(EHeroAttribute attribute)
{
    return ViewOf(ConfigureFactory::Instance()->RoleAttrViews, &RoleAttrData::DefenseType, attribute);
}

std::string BattleHelper::GetLocalization(EPlanActionType plan) { return Localized(ViewOf(plan).Name); }
std::string BattleHelper::GetLocalization(EDefenseActionType defense) { return Localized(ViewOf(defense).Name); }
std::string BattleHelper::GetDes(EPlanActionType plan) { return Localized(ViewOf(plan).Des); }
std::string BattleHelper::GetDes(EDefenseActionType defense) { return Localized(ViewOf(defense).Des); }
std::string BattleHelper::GetDes(EHeroAttribute attribute) { return Localized(ViewOf(attribute).Des); }
Ref<Sprite> BattleHelper::GetSprite(EPlanActionType plan) { return ViewOf(plan).Icon; }
Ref<Sprite> BattleHelper::GetSprite(EDefenseActionType defense) { return ViewOf(defense).Icon; }
Ref<Sprite> BattleHelper::GetAttrIcon(EHeroAttribute attribute) { return ViewOf(attribute).Icon; }

static std::string LifeStateText(ELifeState state, const char* ending)
{
    // Outside the known states the number itself serves as the text.
    if (state < ELifeState::None || state > ELifeState::Death)
        return ToText(static_cast<int32_t>(state));
    // Keys count from one more than the enum value: a state of value 2 with the ending "_des"
    // gives battle_common_life_zhuangtai_03_des. The 0 is fixed text, so a value of 9 would end in
    // 010.
    return Localized("battle_common_life_zhuangtai_0" + ToText(static_cast<int32_t>(state) + 1) + ending);
}

std::string BattleHelper::GetName(ELifeState state) { return LifeStateText(state, "_name"); }
std::string BattleHelper::GetDesc(ELifeState state) { return LifeStateText(state, "_des"); }

std::string BattleHelper::MapTagToName(EMapTag tag)
{
    static constexpr const char* names[] = {"None",     "可偷窃", "可移动", "可聆听", "资料",
                                            "危机预警", "可对话", "交涉",   "神秘",   "医疗"};
    // Names are found by position, so their order has to follow EMapTag. Index 1 gives the second
    // entry, while 10 is past the ten names and gives an empty text; a negative value turns into a
    // huge index and does the same.
    const auto index = static_cast<size_t>(tag);
    return index < std::size(names) ? names[index] : "";
}
