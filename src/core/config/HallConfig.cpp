#include "core/config/HallConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Material.h"

REGISTER_CLASS(HallConfig);

RECORD_FIELDS_OF(HallConfig, Mat, MaxAttrPoint, AttrAddPoint, SkillAddPoint, SkillUnit)
