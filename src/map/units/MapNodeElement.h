#pragma once

#include "engine/data/Asset.h"
#include "events/Kinds.h"
#include "map/units/MapUnitElement.h"

class EventData;

// What a thing in a room is for.
class BattleMapCardData final : public DataAsset
{
public:
    BattleMapCardData();

    ECardTag Tag = ECardTag::None;
    TransPosData PosData;
    Ref<EventData> MapEventData;

    void Describe(Fields& f) override;
};

// A thing in a room.
class MapNodeElement : public MapUnitElement
{
public:
    // By which scripts find it; saves know it by its record's key.
    std::string Key;
    Ref<UnitRecordData> CurrentRecordData;
    std::vector<Weak<SceneObject>> Trans_Nodes;
    Ref<BattleMapCardData> NodeData;

    Ref<UnitRecordData> ViewData() const override;
    Task<> Install(Ref<BattleRoom> room) override;
    Task<> OnTriggerEvent(ETriggerType type);
    // An item that lies here is there or gone.
    void ActiveSceneItemNode(int index, bool active);
    Task<> ActiveUnitNode(int index, bool active);

    void Describe(Fields& f) override;
};
