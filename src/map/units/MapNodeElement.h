#pragma once

#include "engine/base/OrderedMap.h"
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
    TransPosData PosData; // where the hero stands to use it
    Ref<EventData> MapEventData;

    bool StandsAlone() const override { return true; }
    void Describe(Fields& f) override;
};

// An item that can be seen lying in a room, and glimmers until somebody takes it.
struct SceneItemTipData
{
    std::string Path; // in the room; or
    Weak<SceneObject> Bind;
    Vec3 Offset{0, 0.125f, 0}; // of the glimmer

    Ref<SceneObject> GetBind(const Ref<BattleRoom>& room) const;
    void Describe(Fields& f);
};

// A thing in a room.
class MapNodeElement : public MapUnitElement
{
public:
    // By which scripts find it; saves know it by its record's key.
    std::string Key;
    Ref<UnitRecordData> CurrentRecordData;
    std::vector<Weak<SceneObject>> Trans_Nodes;
    std::vector<SceneItemTipData> SceneItems;
    Ref<BattleMapCardData> NodeData;
    // What lights up when something can be done here, if there is no place for a hint.
    Weak<SceneObject> LinkRender;

    Ref<UnitRecordData> ViewData() const override;
    Task<> Install(Ref<BattleRoom> room) override;
    Task<> UnInstall() override;
    void Reload() override;
    Task<> SetActive(bool active) override;
    Ref<OperationViewData> GetOptions() override;
    Task<> OnTriggerEvent(ETriggerType type);
    // An item that lies here is there or gone.
    void ActiveSceneItemNode(int index, bool active);
    Task<> ActiveUnitNode(int index, bool active);
    // Shows each item that is there, with its glimmer, and hides the others.
    void FreshSceneItemTip();
    void ClearFxItemTip();

    void Describe(Fields& f) override;

protected:
    void ShowOnLook(bool active) override;

private:
    void RecordSceneItems();

    OrderedMap<int32_t, Weak<SceneObject>> _itemTips; // by the index of the item
};
