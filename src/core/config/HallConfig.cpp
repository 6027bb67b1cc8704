/*
 * Names the limits and steps for making an investigator, and corrects the one that serves as a
 * divisor.
 */
#include "core/config/HallConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Material.h"

REGISTER_CLASS(HallConfig);

void HallConfig::Describe(Fields& f)
{
    f("Mat", Mat);
    f("MaxAttrPoint", MaxAttrPoint);
    f("AttrAddPoint", AttrAddPoint);
    f("SkillAddPoint", SkillAddPoint);
    f("SkillUnit", SkillUnit);
    // Has to come after the field is read: 0 or -3 becomes 1, while 10 stays.
    SkillUnit = std::max(SkillUnit, 1); // bars are divided by it
}
