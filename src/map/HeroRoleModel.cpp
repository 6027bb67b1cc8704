/*
 * Joins the role from BattleHelper::HeroInfo() to the model shown for the hero. Install binds the
 * model already there and notes its path in a new record. Reload recycles the old model, allocates
 * another from that path and binds it the same way.
 */
#include "map/HeroRoleModel.h"

#include "battle/BattleRole.h"
#include "core/BattleHelper.h"
#include "core/GamePoolManager.h"
#include "engine/data/Classes.h"
#include "map/RoleModel.h"
#include "model/HeroRoleData.h"
#include "model/UnitRecordData.h"

REGISTER_CLASS(HeroRoleModel);

static void Bind(const Ref<RoleModel>& model, const Ref<BattleRole>& role)
{
    // Set even when model is null, so that the role lets go of the old one.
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
    // If nothing could be allocated, Model is null and Bind skips the model's Install.
    Model = look ? look->Get<RoleModel>() : nullptr;
    auto role = BattleHelper::HeroInfo();
    // Comes before role->Reload(), so that the role already has the new model when it reloads.
    Bind(Model.Lock(), role);
    role->Reload();
    BaseRoleModel::Reload();
    // Whoever led him when the story was saved is gone, and would never have let him go.
    TriggerAuthority = ETriggerAuthority::MoveTrigger;
    if (State == EMapRoleState::Move)
        EnterState(EMapRoleState::Idle, true);
}
