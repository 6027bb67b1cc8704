/*
 * One skill of a role: its value, its growth and the table row that describes it. The row is not
 * saved; FindCfg fetches it by Id on construction, on Reload and after reading.
 */
#include "model/InterestSkill.h"

#include "core/SheetManager.h"
#include "engine/data/Classes.h"
#include "model/RoleData.h"
#include "services/LocalizationManager.h"

REGISTER_CLASS(InterestSkill);

InterestSkill::InterestSkill(EExploreSkill id, int32_t value) : Id(id)
{
    SetValue(value);
    FindCfg();
}

int32_t InterestSkill::GetValue() const
{
    return Value();
}

std::string InterestSkill::Name() const
{
    return LocalizationManager::Instance()->GetValue(Cfg->SkillName);
}

std::string InterestSkill::Des() const
{
    return LocalizationManager::Instance()->GetValue(Cfg->Des);
}

void InterestSkill::SetValue(int32_t value)
{
    // Values outside 0 to Highest are pulled to the nearer end.
    _value = std::clamp(value, 0, Highest);
}

void InterestSkill::Reload(const Ref<RoleData>& role)
{
    Self = role;
    FindCfg();
}

void InterestSkill::Grow()
{
    // With a GrowCount of 3, two calls only count; the third adds GrowValue and starts again from
    // 0.
    if (++GreatSuccessCount < Cfg->GrowCount)
        return;
    AddValue(Cfg->GrowValue);
    GreatSuccessCount = 0;
}

void InterestSkill::FindCfg()
{
    auto tables = SheetManager::Instance()->MainSheet;
    Cfg = tables ? tables->VoroSkillSheet.Find(static_cast<int32_t>(Id)) : nullptr;
    // An empty row stands in for a missing one, because Name, Des and Grow use Cfg unchecked.
    if (!Cfg)
        Cfg = Make<sheets::VoroSkillSheet>();
}

void InterestSkill::Describe(Fields& f)
{
    f("Id", Id);
    f("CanUse", CanUse);
    f("GreatSuccessCount", GreatSuccessCount);
    f("_value", _value);
    f("_ratio", _ratio);
    // The library shows investigators who are in no story, and so were never reloaded.
    if (f.IsReading())
        FindCfg();
}
