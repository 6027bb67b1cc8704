/*
 * Stores attributes and their temporary multipliers apart and joins them only when a value is
 * read. Setting and adding change the stored number, so a multiplier can go without leaving a
 * trace. Health, magic and damage are worked out anew from the multiplied values at each call.
 */
#include "model/roles/HeroAttr.h"

#include "core/config/BattleConfig.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "model/roles/HeroRoleData.h"

#include <cmath>

int32_t BaseAttribute::GetValue(EHeroAttribute type) const
{
    auto* value = AttrDict.Find(type);
    auto* ratio = AttrRatioDict.Find(type);
    return !value ? 0 : ratio ? ratio->Apply(*value) : *value;
}

void BaseAttribute::SetValue(EHeroAttribute type, int32_t value) { AttrDict[type] = value; }

void BaseAttribute::AddValue(EHeroAttribute type, int32_t addValue)
{
    const int64_t highest = GetMaxValue(type);
    // Summed in 64 bits, so that a large change can't overflow before the limits are applied; 5
    // and -20 give 0.
    int64_t value = std::max<int64_t>(0, int64_t{AttrDict[type]} + addValue);
    value = std::min(value, highest < 0 ? std::numeric_limits<int32_t>::max() : highest);
    AttrDict[type] = static_cast<int32_t>(value);
}

void BaseAttribute::AddRatio(EHeroAttribute type, float ratio) { AttrRatioDict[type].Add(ratio); }

void BaseAttribute::ReturnRatio(EHeroAttribute type, float ratio)
{
    // Looks without creating: an attribute that never had a multiplier stays as it is.
    if (auto* ratios = AttrRatioDict.Find(type))
        ratios->Return(ratio);
}

int32_t BaseAttribute::GetMaxValue(EHeroAttribute type)
{
    auto tables = SheetManager::Instance()->MainSheet;
    auto row = tables ? tables->VoroSttrSheet.Find(static_cast<int32_t>(type)) : nullptr;
    return row && row->HighestNum != 0 ? row->HighestNum : -1;
}

RECORD_FIELDS_OF(BaseAttribute, AttrDict, AttrRatioDict)

int32_t HeroAttr::Part(int32_t points, float ratio)
{
    return static_cast<int32_t>(std::ceil(ratio * static_cast<float>(points)));
}

void HeroAttr::SetPOW(int32_t value)
{
    SetValue(EHeroAttribute::POW, value);
    // Sanity is cut down to the new POW, multipliers included; a higher POW doesn't raise it.
    if (auto hero = BattleHelper::HeroData())
        hero->SetSan(std::clamp(hero->San(), 0, std::max(0, POW())));
}

uint32_t HeroAttr::MaxHp() const
{
    // Negative results become 0 before the cast, which would otherwise turn them into huge
    // unsigned numbers.
    return static_cast<uint32_t>(std::max(0, Part(CON(), BattleConfig::Instance()->HpCalculationRatio)));
}

uint32_t HeroAttr::MaxMp() const
{
    return static_cast<uint32_t>(std::max(0, Part(INT(), BattleConfig::Instance()->MpCalculationRatio)));
}

int32_t HeroAttr::GetAddDamage(int32_t str) { return str < 43 ? 1 : str <= 56 ? 2 : 4; }

std::string HeroAttr::DamageBonusText() const
{
    const int32_t size = InitAddDamage();
    return size == 1 ? "1" : "1D" + ToText(size);
}
