#include "map/people/HeroRoleModel.h"

#include "battle/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/GamePoolManager.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/RoleModel.h"
#include "model/HeroRoleData.h"
#include "model/UnitRecordData.h"

REGISTER_CLASS(HeroRoleModel);

static void Bind(const Ref<RoleModel>& model, const Ref<BattleRole>& role)
{
    role->Model = model;
    if (model)
        model->Install(role, false);
}

Task<> HeroRoleModel::Install(Ref<BattleRoom> room)
{
    co_await BaseRoleModel::Install(std::move(room));
    auto role = BattleHelper::HeroInfo();
    CurrentRecordData = Make<RoleRecordData>();
    CurrentRecordData->Res = RoleModel::PathOf(role->Data->Res);
    Bind(Model.Lock(), role);
}

void HeroRoleModel::Reload()
{
    if (auto old = Model.Lock())
        GameHelper::Recycle(old->Trans(), true);
    auto look = GameHelper::Alloc<SceneObject>(CurrentRecordData->Res);
    if (look)
        GameHelper::RestTransform(look->Trans(), Trans());
    Model = look ? look->Get<RoleModel>() : nullptr;
    auto role = BattleHelper::HeroInfo();
    Bind(Model.Lock(), role);
    role->Reload();
    BaseRoleModel::Reload();
    // Whoever led him when the story was saved is gone, and would never have let him go.
    TriggerAuthority = ETriggerAuthority::MoveTrigger;
    if (State == EMapRoleState::Move)
        EnterState(EMapRoleState::Idle, true);
}

bool HeroRoleModel::IsEnableControl() const { return CurrentPlayerState == EPlayerState::None; }
void HeroRoleModel::EnterState(EMapRoleState state, bool isAnim) { BaseRoleModel::EnterState(state, isAnim); }
void HeroRoleModel::FreshPos() {}
void HeroRoleModel::OnLate() {}
Task<> HeroRoleModel::TriggerNearbyNodes() { return {}; }
void HeroRoleModel::SetRoomCameraSize(const Ref<BattleRoom>&) {}
void HeroRoleModel::SetRoomCameraBackColor(const Ref<BattleRoom>&) {}
void HeroRoleModel::RoleRoomSetting(const Ref<BattleRoom>&) {}
void HeroRoleModel::LookAtTarget(const Ref<Transform>&) {}
void HeroRoleModel::SetHide(bool) {}
void HeroRoleModel::HeroMove(float, float) {}
void HeroRoleModel::MoveByJockeyStick(Vec3, float) {}

Task<> HeroRoleModel::EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool isShowLoad)
{
    return BaseRoleModel::EnterRoom(std::move(room), pos, isShowLoad);
}

void HeroRoleModel::Describe(Fields& f)
{
    BaseRoleModel::Describe(f);
    f("NodeSize", NodeSize);
}
