/*
 * Loads the area maps of a chapter and lists the fields that their records are read by.
 * GetMapConfig finds the asset by chapter number; from there MapDatas leads to the maps, their
 * Datas to the places, and those to the steps that run there.
 */
#include "map/rooms/BattleMapViewConfig.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"

REGISTER_CLASS(MapNodeData);
REGISTER_CLASS(MapViewData);
REGISTER_CLASS(BattleMapViewConfig);

namespace {

// Another kind of area map, which authors planned with. It can be loaded, and nothing asks for it.
struct MapViewNodeData
{
    std::string NodeName, displayName;
    bool IsInitNode = false, IsTriggerOnce = false, IsReduceActionPoint = false;
    int32_t ReduceActionPoint = 0;
    std::vector<Ref<BaseBranchCheck>> OpenCheck;
    std::vector<Ref<BaseOption>> OnClickEvents;
    RECORD_FIELDS(NodeName, displayName, IsInitNode, IsTriggerOnce, IsReduceActionPoint, ReduceActionPoint, OpenCheck,
                  OnClickEvents)
};

// Nests through ChildConfigList, so one asset can hold a whole tree of maps.
class MapViewConfig final : public DataAsset
{
    std::string MapName;
    int32_t ActionPoint = 0;
    Ref<Template> MapPrefab;
    bool ShareActionPoint = false;
    std::vector<Ref<MapViewConfig>> ChildConfigList;
    std::vector<MapViewNodeData> NodeDatas;
    std::string _key;
    FIELDS(DataAsset, MapName, ActionPoint, MapPrefab, ShareActionPoint, ChildConfigList, NodeDatas, _key)
};
REGISTER_CLASS(MapViewConfig);

} // namespace

// These lists stand here because the header only declares the check and option classes, while this
// file includes them in full.
RECORD_FIELDS_OF(MapOptionsData, EType, Checks, Options)

RECORD_FIELDS_OF(MapNodeData, LinkObjName, Type, IsStartNode, CanUseSkill, NodeName, AddExtraTips, Consume, IsRepeatConsume,
                 IsRepeatedly, NextMapKey, Plots, DisplayChecks, TriggerChecks, OptionsDatas)

RECORD_FIELDS_OF(MapViewData, MapKey, MapName, MapPath, Datas)

Ref<BattleMapViewConfig> BattleMapViewConfig::GetMapConfig(int32_t chaptId)
{
    // Chapter 2 gives GameModule/Chapter2/Config/MapView/MapsConfig.
    return Resources::Load<BattleMapViewConfig>("GameModule/Chapter" + ToText(chaptId) + "/Config/MapView/MapsConfig");
}

std::vector<std::string> BattleMapViewConfig::GetAllNodeNames() const
{
    // Gathers LinkObjName, not NodeName, map by map. Empty and repeated names stay in, and the
    // lists must hold no null entries.
    std::vector<std::string> names;
    for (auto& map : MapDatas)
        for (auto& node : map->Datas)
            names.push_back(node->LinkObjName);
    return names;
}

RECORD_FIELDS_OF(BattleMapViewConfig, BigMapKey, MapKeys, MapDatas)
