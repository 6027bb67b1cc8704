#pragma once

#include "battle/Kinds.h"
#include "core/config/ConfigAsset.h"
#include "engine/base/OrderedMap.h"
#include "model/Kinds.h"

class BaseOption;
class NoiseProfile;
class Sprite;

// How something is shown; Name and Des are text keys.
struct ViewData
{
    std::string Name, Des;
    Ref<Sprite> Icon;

    void Describe(Fields& f);
};

struct PlanSkillViewData : ViewData
{
    EPlanActionType PlanType = EPlanActionType::None;

    void Describe(Fields& f);
};

struct DefenseSkillViewData : ViewData
{
    EDefenseActionType DefenseType = EDefenseActionType::None;

    void Describe(Fields& f);
};

struct RoleAttrData : ViewData
{
    std::string Key;
    EHeroAttribute DefenseType = EHeroAttribute::None; // the attribute, for all its name

    void Describe(Fields& f);
};

struct RoleEtraAttrData : ViewData
{
    std::string Key;
    ERoleExtraAttribute ExtraAttra = ERoleExtraAttribute::None;

    void Describe(Fields& f);
};

struct BuffViewData : ViewData
{
    std::string Key;

    void Describe(Fields& f);
};

// What an injury does to skills.
struct BodyDisableInfluenceData : ViewData
{
    ERoleBody Type = ERoleBody::None;
    OrderedMap<EInfluence, std::vector<EExploreSkill>> InfluenceSkillMap;

    void Describe(Fields& f);
};

// Steps that several scripts share.
struct PrefabsOptions
{
    std::string Key;
    std::vector<Ref<BaseOption>> Opts;

    void Describe(Fields& f);
};

struct PlotNodeKeyData
{
    std::string ChaptId;
    std::vector<std::string> Keys;

    void Describe(Fields& f);
};

// Rules and descriptions that fit no table. Of entries for the same thing the first one counts.
class ConfigureFactory final : public ConfigAsset<ConfigureFactory>
{
public:
    static constexpr const char* ResKey = "Config/ConfigureFactory";

    // What figures on the map can do, in small letters.
    std::vector<std::string> RoleAnimList, RoleAnimtorList;
    // How the camera trembles when the ground does.
    Ref<NoiseProfile> ShakeNoiseSetting;

    std::vector<PlanSkillViewData> SkillPlanViews;
    std::vector<DefenseSkillViewData> SkillDefenseViews;
    std::vector<RoleAttrData> RoleAttrViews;
    std::vector<RoleEtraAttrData> RoleEtraAttrViews;
    std::vector<BuffViewData> BuffViews;
    std::vector<BodyDisableInfluenceData> BodyDisableInfluences;
    std::vector<PrefabsOptions> PrefabOptSets;
    std::vector<PlotNodeKeyData> PlotNodes;

    // What confused fighters do to themselves: a number or dice.
    std::string ConfuseDamage = "1";

    void Describe(Fields& f) override;
};
