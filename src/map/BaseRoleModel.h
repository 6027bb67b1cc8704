/*
 * Base for the hero and the NPCs: it holds their record, states and weak links to other things on
 * the map, and leaves entering rooms and changing state virtual so that each kind can do it
 * differently.
 */
#pragma once

#include "map/MapUnitElement.h"

class RoleModel;
class RoleRecordData;

// Somebody who walks about on the map.
class BaseRoleModel : public MapUnitElement
{
public:
    using EState = EAlertState;

    Ref<RoleRecordData> CurrentRecordData;
    EAlertState CurrentState = EAlertState::None;
    ERoleDir Dir = ERoleDir::Left;
    // None until something sets it; UnInstall puts it to Idle, not back to None.
    EMapRoleState State = EMapRoleState::None;
    ETriggerAuthority TriggerAuthority = ETriggerAuthority::MoveTrigger;
    std::string PerformanceStateName;
    // Weak and not in Describe, so a reload has to set it anew, as HeroRoleModel::Reload does.
    Weak<RoleModel> Model;
    Weak<Transform> Target;
    Weak<MapUnitElement> CurrentNestElement;
    Weak<MapUnitElement> CurrentTriggerElement;

    BaseRoleModel();
    Ref<UnitRecordData> ViewData() const override;
    Task<> UnInstall() override;
    virtual Task<> EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool isShowLoad);
    virtual void EnterState(EMapRoleState state, bool isAnim);
    virtual void FreshPos() {}
    Task<> CancelPerformanceStatus();

    void Describe(Fields& f) override;
};
