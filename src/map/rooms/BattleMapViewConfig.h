#pragma once

#include "engine/data/Asset.h"
#include "map/Kinds.h"

#include <vector>

class BaseBranchCheck;
class BaseOption;

// Steps that run when a place on the area map is chosen or entered.
struct MapOptionsData
{
    EMapTrigger EType = EMapTrigger::None;
    std::vector<Ref<BaseBranchCheck>> Checks;
    std::vector<Ref<BaseOption>> Options;

    void Describe(Fields& f);
};

// A place on an area map. NodeName is its identity and the key of its name.
class MapNodeData final : public Object
{
public:
    std::string LinkObjName;
    EMapNodeType Type = EMapNodeType::None;
    bool IsStartNode = false;
    bool CanUseSkill = false;
    std::string NodeName;
    std::string AddExtraTips;
    int32_t Consume = 0;
    bool IsRepeatConsume = false;
    bool IsRepeatedly = false;
    std::string NextMapKey;
    std::vector<std::string> Plots; // records of the world; each is the key of a text as well
    std::vector<Ref<BaseBranchCheck>> DisplayChecks;
    std::vector<Ref<BaseBranchCheck>> TriggerChecks;
    std::vector<MapOptionsData> OptionsDatas;

    void Describe(Fields& f) override;
};

class MapViewData final : public Object
{
public:
    std::string MapKey;
    std::string MapName;
    std::string MapPath;
    std::vector<Ref<MapNodeData>> Datas;

    void Describe(Fields& f) override;
};

// The area maps of a chapter, on which the investigator travels from place to place.
class BattleMapViewConfig final : public DataAsset
{
public:
    std::string BigMapKey;
    std::vector<std::string> MapKeys;
    std::vector<Ref<MapViewData>> MapDatas;

    static Ref<BattleMapViewConfig> GetMapConfig(int32_t chaptId);
    std::vector<std::string> GetAllNodeNames() const;

    void Describe(Fields& f) override;
};
