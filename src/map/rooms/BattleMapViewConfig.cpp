#include "map/rooms/BattleMapViewConfig.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"
#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"

REGISTER_CLASS(MapNodeData);
REGISTER_CLASS(MapViewData);
REGISTER_CLASS(BattleMapViewConfig);

void MapOptionsData::Describe(Fields& f)
{
    f("EType", EType);
    f("Checks", Checks);
    f("Options", Options);
}

void MapNodeData::Describe(Fields& f)
{
    f("LinkObjName", LinkObjName);
    f("Type", Type);
    f("IsStartNode", IsStartNode);
    f("CanUseSkill", CanUseSkill);
    f("NodeName", NodeName);
    f("AddExtraTips", AddExtraTips);
    f("Consume", Consume);
    f("IsRepeatConsume", IsRepeatConsume);
    f("IsRepeatedly", IsRepeatedly);
    f("NextMapKey", NextMapKey);
    f("Plots", Plots);
    f("DisplayChecks", DisplayChecks);
    f("TriggerChecks", TriggerChecks);
    f("OptionsDatas", OptionsDatas);
}

void MapViewData::Describe(Fields& f)
{
    f("MapKey", MapKey);
    f("MapName", MapName);
    f("MapPath", MapPath);
    f("Datas", Datas);
}

Ref<BattleMapViewConfig> BattleMapViewConfig::GetMapConfig(int32_t chaptId)
{
    return Resources::Load<BattleMapViewConfig>("GameModule/Chapter" + ToText(chaptId) + "/Config/MapView/MapsConfig");
}

std::vector<std::string> BattleMapViewConfig::GetAllNodeNames() const
{
    std::vector<std::string> names;
    for (auto& map : MapDatas)
        for (auto& node : map->Datas)
            names.push_back(node->LinkObjName);
    return names;
}

void BattleMapViewConfig::Describe(Fields& f)
{
    f("BigMapKey", BigMapKey);
    f("MapKeys", MapKeys);
    f("MapDatas", MapDatas);
}
