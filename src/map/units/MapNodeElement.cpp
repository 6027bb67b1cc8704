#include "map/units/MapNodeElement.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "events/MapEventHelper.h"
#include "model/UnitRecordData.h"

REGISTER_CLASS(BattleMapCardData);
REGISTER_CLASS(MapNodeElement);

BattleMapCardData::BattleMapCardData() : MapEventData(Make<EventData>()) {}

void BattleMapCardData::Describe(Fields& f)
{
    f("Tag", Tag);
    f("PosData", PosData);
    f("MapEventData", MapEventData);
}

Ref<UnitRecordData> MapNodeElement::ViewData() const
{
    return CurrentRecordData;
}

Task<> MapNodeElement::Install(Ref<BattleRoom> room)
{
    co_await MapUnitElement::Install(std::move(room));
    CurrentRecordData = Make<UnitRecordData>();
    CurrentRecordData->Key = RoomKey + Name();
}

Task<> MapNodeElement::OnTriggerEvent(ETriggerType type)
{
    if (NodeData && NodeData->MapEventData)
        co_await MapEventHelper::OnTriggerEvent(NodeData->MapEventData->Triggers, type, Ref<MapUnitElement>(this));
}

void MapNodeElement::ActiveSceneItemNode(int index, bool active)
{
    auto& records = CurrentRecordData->SceneItemActive;
    auto found = std::find_if(records.begin(), records.end(), [&](auto& record) { return record.Index == index; });
    if (found == records.end())
        records.push_back({index, active, false});
    else
        found->IsActive = active;
}

Task<> MapNodeElement::ActiveUnitNode(int index, bool active)
{
    if (index >= 0 && index < static_cast<int>(Trans_Nodes.size()) && Trans_Nodes[index])
        Trans_Nodes[index]->SetActive(active);
    return {};
}

void MapNodeElement::Describe(Fields& f)
{
    MapUnitElement::Describe(f);
    f("Key", Key);
    f("CurrentRecordData", CurrentRecordData, Saved);
    f("Trans_Nodes", Trans_Nodes);
    f("NodeData", NodeData);
}
