#include "map/rooms/RoomPerformanceStatus.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "map/people/BaseRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "ui/widgets/PlaySpriteAnimation.h"

REGISTER_CLASS(RoomPerformanceStatus);

Task<> RoomPerformanceStatus::Use(Ref<BaseRoleModel> role)
{
    co_await role->CancelPerformanceStatus();
    if (role->SpotOrSelf(Key) != Trans())
        co_return; // the place has gone with its variant while he was getting up
    role->ClearFindWay();
    role->EnterState(EMapRoleState::Idle, true); // or he would slide on to where he was going
    std::erase_if(_roles, [](auto& each) { return !each; });
    _roles.push_back(role);
    role->PerformanceStateName = Key;
    const auto place = EnterNode ? EnterNode.Lock() : Trans();
    GameHelper::RestTransform(role->Trans(), place);
    // Free seats go to those who wait, in the order of arrival; nobody who has one moves over. They wait where one
    // comes in: if that is a seat, the first there has it.
    const int seated = std::ranges::find(EnterQueue, place) != EnterQueue.end();
    for (auto& seat : EnterQueue)
        if (auto next = seat && !RoleAt(*seat.Lock(), 0) ? RoleAt(*place, seated) : nullptr)
            GameHelper::RestTransform(next->Trans(), seat.Lock());
    role->Dir = Dir;
    role->FreshDir();
    co_await role->SetActive(true);
    Pose(*role);
}

Ref<BaseRoleModel> RoomPerformanceStatus::RoleAt(const Transform& place, int index) const
{
    for (auto& role : _roles)
        if (role->Owner()->Parent() == place.Owner() && index-- == 0)
            return role.Lock();
    return nullptr;
}

void RoomPerformanceStatus::Pose(const BaseRoleModel& role) const
{
    if (!AnimName.empty() && role.Model)
        role.Model->PlaySpriteAnim(AnimName, IsLoopAnim, 1);
}

// After a load their figures are new, and stand.
void RoomPerformanceStatus::OnStarted()
{
    for (auto& role : _roles)
        if (role)
            Pose(*role.Lock());
}

static Ref<Transform> PlaceOnMap(const BaseRoleModel& role)
{
    auto room = role.Npc() ? role.Room() : nullptr;
    if (room && room->RoomArt && room->RoomArt->DesignRoot)
        return room->RoomArt->DesignRoot->Common->Trans();
    return BattleHelper::Record()->MapRoot.Lock();
}

Task<> RoomPerformanceStatus::Cancel(Ref<BaseRoleModel> role)
{
    std::erase_if(_roles, [&](auto& each) { return !each || each == role; });
    if (!LeaveAnimName.empty() && role->Model)
        co_await Seconds(role->Model->PlaySpriteAnim(LeaveAnimName, IsLoopLeaveAnim, 1));
    if (!role || role->PerformanceStateName != Key)
        co_return;
    // Whoever doesn't wait for it walks on from where he is, and so does whom a script has put elsewhere.
    const bool hasLeft = role->Trans()->LocalPosition() != Vec3();
    role->PerformanceStateName.clear();
    if (role->Model) {
        role->Model->PlayIdle(false);
        if (Dir == ERoleDir::Fixed) // from now on he can turn again
            role->Dir = role->Model->Trans()->LocalAngles().Y == 0 ? ERoleDir::Right : ERoleDir::Left;
    }
    co_await EndOfFrame();
    if (!role) {
        GameHelper::MyDebug("人物死亡,无法设置表演位置", 1);
        co_return;
    }
    const Vec3 target = LeaveNode && !hasLeft ? LeaveNode->Position() : role->Trans()->Position();
    GameHelper::RestTransform(role->Trans(), PlaceOnMap(*role));
    role->Trans()->SetPosition(target);
}

// Whatever else puts them back on their feet is overruled.
void RoomPerformanceStatus::OnLate()
{
    if (!IsLoopAnim || AnimName.empty() || AnimName == "idle")
        return;
    for (auto& role : _roles) {
        auto model = role ? role->Model.Lock() : nullptr;
        if (model && model->SpriteAnim && model->SpriteAnim->CurrentPlayAnimKey != AnimName)
            model->PlaySpriteAnim(AnimName, true, 1);
    }
}

void RoomPerformanceStatus::Describe(Fields& f)
{
    Component::Describe(f);
    f("Key", Key, Authored | Copied);
    f("Dir", Dir, Authored | Copied);
    f("AnimName", AnimName, Authored | Copied);
    f("IsLoopAnim", IsLoopAnim, Authored | Copied);
    f("LeaveAnimName", LeaveAnimName, Authored | Copied);
    f("IsLoopLeaveAnim", IsLoopLeaveAnim, Authored | Copied);
    f("EnterNode", EnterNode, Authored | Copied);
    f("LeaveNode", LeaveNode, Authored | Copied);
    f("EnterQueue", EnterQueue, Authored | Copied);
    f("_roles", _roles, Saved);
}
