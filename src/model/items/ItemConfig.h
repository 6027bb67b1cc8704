#pragma once

#include "battle/Kinds.h"
#include "engine/base/OrderedMap.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"

#include <string>

class FixedKeyword;
namespace sheets {
struct ItemWeaponSheet;
}

// One way to use an item. Tables of usages compare it as the object that it is: two equal ones stay two.
class ItemUsageData final : public Object
{
public:
    // Which cell of the row's lists it comes from.
    int32_t Index = 0;
    // What has to be rolled; None for both where it just works.
    EExploreSkill Skill = EExploreSkill::None;
    EHeroAttribute Attribute = EHeroAttribute::None;
    std::string DesLocKey;
    std::string ButtonLocKey;

    // From the cell that tells what to roll; none without one.
    static Ref<ItemUsageData> ConvertToUsageData(const Ref<FixedKeyword>& keyWord, int32_t index);
};

// When one effect happens. It, too, counts as the object that it is: an item may do several things on one occasion.
class ItemTriggerData final : public Object
{
public:
    ESkillModuleType ModuleType = ESkillModuleType::Any;
    ESkillTriggerType TriggerType = ESkillTriggerType::Use;
    // Of UseSkill: the number of the skill. Empty where the row says nothing.
    std::string TriggerParam;
};

// Effects as the table writes them, in its order.
using ItemKeywords = OrderedMap<Ref<ItemTriggerData>, Ref<FixedKeyword>>;

// A row of the item table, taken apart once. Every item of the kind shares it, and nobody changes it.
class ItemConfig final : public Object
{
public:
    Ref<sheets::ItemWeaponSheet> Sheet;
    int32_t Id = 0;
    std::string Name; // text key
    std::string Icon;

    OrderedMap<Ref<ItemUsageData>, ItemKeywords> NormalUsageKeywords;
    // By outcome: Success, GreatSuccess, Fail, GreatFail, as far as the row fills them.
    OrderedMap<Ref<ItemUsageData>, OrderedMap<EDiceResult, ItemKeywords>> SkillUsageKeywordsTable;
    // What happens by itself: when it is worn, strikes, is struck.
    ItemKeywords ExtraKeywords;
    // Items that it uses up, and how many charges of each go for one use.
    OrderedMap<int32_t, int32_t> BindChargeItems;
};
