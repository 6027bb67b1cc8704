/*
 * Gives a skill check its place among authored files and answers what is asked about it before it
 * is offered. Its conditions go through the same IsReach as those of triggers, and its past is
 * looked up in the records of the unit.
 */
#include "events/SkillContent.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/MapEventHelper.h"
#include "map/units/MapUnitElement.h"
#include "model/RecordHelper.h"

REGISTER_CLASS(SkillContent);

void TrackInfoData::Describe(Fields& f)
{
    // The text is the name that the field goes by when it is read or written, so it has to stay
    // when the field is renamed.
    f("Des", Des);
    f("CheckSkill", CheckSkill);
    f("CheckAttr", CheckAttr);
    f("CheckDifficulty", CheckDifficulty);
    f("SuccessOpts", SuccessOpts);
    f("FailOpts", FailOpts);
}

bool SkillContent::CheckCondition(const Ref<MapUnitElement>& element) const
{
    // A check without conditions is open to everybody, since an empty list holds.
    return MapEventHelper::IsReach(Checks, element);
}

bool SkillContent::CheckEnter(const Ref<MapUnitElement>& element) const
{
    return !IsDouble && RecordHelper::LoadRecord(ToText(Identity()), ERecordType::Element, element);
}

Task<> SkillContent::Action(Ref<MapUnitElement>)
{
    return {};
}

void SkillContent::Describe(Fields& f)
{
    f("OtherDes", OtherDes);
    f("IsDouble", IsDouble);
    f("Checks", Checks);
    f("IgnoreGreatResult", IgnoreGreatResult);
    f("CanUseLuck", CanUseLuck);
    f("TrackData", TrackData);
    f("ResultFuncs", ResultFuncs);
}
