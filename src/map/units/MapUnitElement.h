#pragma once

#include "core/Kinds.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "map/Kinds.h"

class BaseRoleModel;
class BattleRoom;
class HeroRoleModel;
class MapNodeElement;
class NpcRoleModel;
class OperationViewData;
class UnitRecordData;
struct FXRecordData;

// Everything in a room that the player can do something with: the hero, NPCs, things, doors, the stock of a shop.
class MapUnitElement : public Component
{
public:
    std::string RoomKey;
    ESeekerType SeekerLayer = ESeekerType::Base;
    // Effects that last, until the unit goes or somebody removes them.
    std::vector<Weak<SceneObject>> FxList;
    // Where the hint that something can be done here appears.
    Weak<SceneObject> InteractiveTip;
    EGameworldState RunWorldState = EGameworldState::None;

    Ref<BattleRoom> Room() const;
    // What a save knows of it.
    virtual Ref<UnitRecordData> ViewData() const { return nullptr; }
    // This unit as one of its kinds, or none.
    Ref<BaseRoleModel> Role() const;
    Ref<NpcRoleModel> Npc() const;
    Ref<HeroRoleModel> Hero() const;
    Ref<MapNodeElement> Node() const;

    virtual Task<> Install(Ref<BattleRoom> room);
    virtual Task<> UnInstall();
    // After a load, instead of Install.
    virtual void Reload() { ReloadFx(); }
    virtual Task<> SetActive(bool active);
    virtual Ref<OperationViewData> GetOptions() { return nullptr; }
    // Somebody touches it: the hero, or another one.
    virtual void NodeTrigger(bool isHero, const Ref<MapUnitElement>& target);
    virtual void EnterNode();
    virtual void LeaveNode();

    // Shows or hides one of the things below a unit, with all that belongs to it.
    static Task<> ActiveNode(const Component& unit, const std::vector<Weak<SceneObject>>& nodes, int index, bool active);

    void ShowActionTip(bool active);
    // With a record the effect comes back after a load.
    void AddFxElement(const Ref<SceneObject>& fx, const FXRecordData* record);
    void ClearFxElement();
    // Those with a record once more, also on another figure.
    void ReloadFx();
    // A place of its room where somebody could sit or stand, or its own.
    Ref<Transform> SpotOrSelf(const std::string& key) const;
    void RemoveFxElement(const std::string& name);

    void Describe(Fields& f) override;

protected:
    // The hint of a unit that has no place for one.
    virtual void ShowOnLook(bool) {}

private:
    void RemoveHint();

    bool _isShowRender = false;
};
