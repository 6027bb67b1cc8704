/*
 * Works out one skill in layers: a stored number from 0 to 90, the multipliers on it, and then
 * what an injury of its owner does. The table row that gives names and growth is found by Id and
 * is not saved. It is therefore looked up again after construction, reloading and reading.
 */
#include "model/roles/InterestSkill.h"

#include "core/config/ConfigureFactory.h"
#include "core/config/SheetManager.h"
#include "engine/data/Classes.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"

#include <cmath>

REGISTER_CLASS(InterestSkill);

InterestSkill::InterestSkill(EExploreSkill id, int32_t value) : Id(id)
{
    SetValue(value);
    FindCfg();
}

// Halving takes 45 to 22 and 47 to 24. The 10 points are added without a limit, so 85 becomes 95,
// above Highest.
static int32_t Influenced(int32_t value, EInfluence influence)
{
    switch (influence) {
    case EInfluence::Unable: return 0;
    case EInfluence::Halve:
        // To the nearest; from the middle to the even one.
        return static_cast<int32_t>(std::nearbyint(static_cast<float>(value) * 0.5f));
    case EInfluence::Enhance10: return value + 10;
    default: return value;
    }
}

int32_t InterestSkill::GetValue() const
{
    auto role = Self.Lock();
    if (!role)
        return Value();
    // The first match decides, in the order of BodyDisables; further injuries to the same skill
    // don't add up.
    for (ERoleBody part : role->BodyDisables)
        for (auto& injury : ConfigureFactory::Instance()->BodyDisableInfluences)
            if (injury.Type == part)
                for (auto& [influence, skills] : injury.InfluenceSkillMap)
                    if (influence <= EInfluence::Enhance10 && std::find(skills.begin(), skills.end(), Id) != skills.end())
                        return Influenced(Value(), influence);
    return Value();
}

std::string InterestSkill::Name() const { return Localized(Cfg->SkillName); }

std::string InterestSkill::Des() const { return Localized(Cfg->Des); }

void InterestSkill::SetValue(int32_t value) { _value = std::clamp(value, 0, Highest); }

void InterestSkill::Reload(const Ref<RoleData>& role)
{
    // Until this is set, GetValue knows no owner and leaves injuries out.
    Self = role;
    FindCfg();
}

void InterestSkill::Grow()
{
    // With a GrowCount of 3, two successes are only counted; the third adds GrowValue and the
    // count starts again.
    if (++GreatSuccessCount < Cfg->GrowCount)
        return;
    AddValue(Cfg->GrowValue);
    GreatSuccessCount = 0;
}

void InterestSkill::FindCfg()
{
    auto tables = SheetManager::Instance()->MainSheet;
    Cfg = tables ? tables->VoroSkillSheet.Find(static_cast<int32_t>(Id)) : nullptr;
    if (!Cfg)
        Cfg = Make<sheets::VoroSkillSheet>();
}

void InterestSkill::Describe(Fields& f)
{
    // Must be read before FindCfg runs below, which searches by it.
    f("Id", Id);
    f("CanUse", CanUse);
    f("GreatSuccessCount", GreatSuccessCount);
    f("_value", _value);
    f("_ratio", _ratio);
    // The library shows investigators who are in no story, and so were never reloaded.
    if (f.IsReading())
        FindCfg();
}
