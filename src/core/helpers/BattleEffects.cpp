/*
 * Puts effects on roles and works out positions. A word from the tables becomes an ERolePointType,
 * PointOf turns that into a transform of the model, and CreateFxToNode allocates an object by its
 * path and places it there.
 */
#include "core/helpers/BattleHelper.h"
#include "core/objects/GamePoolManager.h"
#include "engine/ways/PathFollower.h"
#include "events/Kinds.h"
#include "map/people/RoleModel.h"

ERolePointType BattleHelper::GetFxPositionType(std::string_view word)
{
    if (word == "top")
        return ERolePointType::Head;
    if (word == "bottom")
        return ERolePointType::Base;
    if (word == "front")
        return ERolePointType::Front;
    if (word == "back")
        return ERolePointType::Back;
    // Unknown and empty words land here too, without an error.
    return ERolePointType::Center;
}

static Ref<Transform> PointOf(const RoleModel& model, ERolePointType point)
{
    // The named points are weak references: one that is gone gives null, not the model's own
    // transform.
    switch (point) {
    case ERolePointType::Head: return model.Trans_Head.Lock();
    case ERolePointType::Center: return model.Trans_Center.Lock();
    case ERolePointType::Base: return model.Trans_Base.Lock();
    case ERolePointType::Front: return model.Trans_Front.Lock();
    case ERolePointType::Back: return model.Trans_Back.Lock();
    default: return model.Trans();
    }
}

Ref<SceneObject> BattleHelper::CreateFxToRole(const Ref<RoleModel>& model, const std::string& path, ERolePointType point)
{
    return model ? CreateFxToNode(PointOf(*model, point), path) : nullptr;
}

Ref<SceneObject> BattleHelper::CreateFxToNode(const Ref<Transform>& node, const std::string& path)
{
    auto effect = GameHelper::Alloc<SceneObject>(path);
    if (effect)
        GameHelper::RestTransform(effect->Trans(), node);
    return effect;
}

// The numbers are those of the components.
void BattleHelper::AddFathFindComponent(const Ref<SceneObject>& object, bool)
{
    object->GetOrAdd<Seeker>();
    object->GetOrAdd<PathFollower>();
}

Vec3 BattleHelper::GetDataPos(const TransPosData& data, const Ref<Transform>& target)
{
    // The offset is only added, not turned with the target: a target at (2, 0, 1) and Pos (0, 1,
    // 0) give (2, 1, 1).
    return data.IsWorld || !target ? data.Pos : target->Position() + data.Pos;
}
