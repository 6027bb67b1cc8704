#pragma once

#include "core/config/ConfigAsset.h"

class Material;

// How an investigator is made.
class HallConfig final : public ConfigAsset<HallConfig>
{
public:
    static constexpr const char* ResKey = "Config/Hall/HallConfig";

    Ref<Material> Mat; // of the chart of attributes
    int32_t MaxAttrPoint = 270;
    // What one press adds or takes.
    int32_t AttrAddPoint = 5;
    int32_t SkillAddPoint = 5;
    int32_t SkillUnit = 10; // points in one square of a skill's bar

    void Describe(Fields& f) override;
};
