#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/Asset.h"
#include "model/Kinds.h"

#include <vector>

// What an injury does to skills.
struct BodyDisableInfluenceData
{
    // Text keys.
    std::string Name;
    std::string Des;
    ERoleBody Type = ERoleBody::None;
    OrderedMap<EInfluence, std::vector<EExploreSkill>> InfluenceSkillMap;

    void Describe(Fields& f);
};

// Rules and descriptions that fit no table.
class ConfigureFactory final : public DataAsset
{
public:
    // The first one that fits counts.
    std::vector<BodyDisableInfluenceData> BodyDisableInfluences;

    // Empty, where the asset is missing.
    static Ref<ConfigureFactory> Instance();
    static void Reload();

    void Describe(Fields& f) override;
};
