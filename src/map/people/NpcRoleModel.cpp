/*
 * Runs an NPC in a room: who he is, which figure he has, whether he notices the hero and where he
 * goes. Install makes his role from a copy of the place's data, while Reload keeps the role and
 * gives it a new figure. FreshAlertState weighs sight and distance and changes CurrentState
 * through EnterAIState, which sets target, mark and movement. OnLate then acts on that state.
 * TakeRole has to run before TakeModel, because the figure is installed with the role.
 */
#include "map/people/NpcRoleModel.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/ways/PathFollower.h"
#include "events/BaseBranchCheck.h"
#include "map/people/BaseAI.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/MapNpcLink.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "model/items/ItemData.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/NpcRoleData.h"
#include "tags/TagsConfig.h"
#include "ui/effects/FXEnemyWarnTip.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(NpcRoleModel);

Ref<NpcRoleData> NpcRoleModel::NpcData() const { return Role ? Role->NpcData() : nullptr; }

// --- Who he is ---

void NpcRoleModel::TakeModel(const Ref<RoleModel>& model)
{
    // The figure, the NPC and the role point at one another before Install, which works with the
    // role. Role must not be null here.
    Model = model;
    model->Model = Ref<BaseRoleModel>(this);
    Role->Model = model;
    model->Install(Role, false);
    // A new figure knows nothing of how he was moving or on which layer he stood, so both are
    // applied again.
    SetMoveStateData(GetCurrentStateData());
    SetSeekerLayer(SeekerLayer);
}

void NpcRoleModel::TakeRole(const NpcLinkData& link)
{
    if (!Role)
        Role = Make<BattleNpcRole>();
    // The role object stays the same when he turns into somebody else, and only its data is new.
    // Whoever holds the role keeps a valid one.
    auto data = Make<NpcRoleData>();
    data->Install(link.RoleConfigId, Role);
    Role->Install(data);
    // The items are cloned, so using one up doesn't change the link or the bag of another NPC made
    // from it.
    for (auto& item : link.Items)
        if (auto copy = item ? GameHelper::Clone(item) : nullptr) {
            copy->Install();
            data->BagItems.push_back(copy);
        }
    // After the installs, so that the names and keys of the link win. What the link leaves empty,
    // or at None, stays as it was: without a RoleKey he keeps his old record key when he changes.
    if (!link.OverrideName.empty())
        data->RoleName = link.OverrideName;
    if (!link.RoleKey.empty())
        CurrentRecordData->Key = link.RoleKey;
    if (link.Type != ENpcType::None)
        NpcType = link.Type;
    AI = link.AIConifg ? GameHelper::Clone(link.AIConifg->Data) : nullptr;
    // A plain BaseAI stands in for a missing one, so AI can be used without a test.
    if (!AI)
        AI = Make<BaseAI>();
    AI->Self = Ref<NpcRoleModel>(this);
}

Task<> NpcRoleModel::Install(Ref<BattleRoom> room)
{
    co_await BaseRoleModel::Install(std::move(room));
    auto link = Owner()->Get<MapNpcLink>();
    if (link)
        link->CreateModel();
    // Without a figure he stops here and gets no role or behaviour, which is why other methods
    // test Role or LinkData first.
    if (!link || !link->CurrentRoleModel) {
        Log::Error(Name() + "数据丢失");
        co_return;
    }
    // A clone, so that a step which gives him another script leaves the place as it was.
    // FollowScript relies on the two being able to differ.
    LinkData = link->CurrentData ? GameHelper::Clone(link->CurrentData) : Make<NpcLinkData>();
    if (!LinkData->ModelData)
        LinkData->ModelData = Make<NPCModelData>();
    CurrentRecordData = Make<RoleRecordData>();
    if (LinkData->RoleKey.empty()) {
        // The place where he stands is the same in every run.
        const std::string place = Owner()->PlaceInTemplate();
        // In room "Hall" the place "Npcs/2" gives "Hall/Npcs/2". An object without such a place
        // gets its instance id instead.
        LinkData->RoleKey = place.empty() ? ToText(Owner()->InstanceId()) : RoomKey + "/" + place;
    }
    Dir = LinkData->OriginDir;
    // TakeRole writes the key into CurrentRecordData, so the record and the key must both be ready
    // by now.
    TakeRole(*LinkData);
    TakeModel(link->CurrentRoleModel.Lock());
    EnterState(EMapRoleState::Idle, true);
}

Task<> NpcRoleModel::UnInstall()
{
    if (_warnTip)
        _warnTip->Owner()->Destroy();
    return {};
}

// After a load he has the script that his place has now, unless a step had given him another or made somebody else of him.
static void FollowScript(NpcLinkData& data, const MapNpcLink& place)
{
    // Paths are compared rather than objects, as a script read from a save need not be the same
    // object. A missing script counts as an empty path.
    auto pathOf = [](const Ref<NPCModelData>& script) { return script ? script->Path() : ""; };
    auto there = place.CurrentData;
    const bool isSomebodyElse = data.Model && data.Model != there->Model;
    if (pathOf(place.ScriptNow).empty() || (isSomebodyElse && there->ModelData))
        return;
    // If he and his place both have script "a" from the save and the room now has "b", both get
    // "b". If a step had given him "c", that differs from "a" and stays. The place is changed
    // along with him, so the next comparison starts from equal scripts again.
    if (pathOf(data.ModelData) == pathOf(there->ModelData))
        data.ModelData = there->ModelData = place.ScriptNow;
}

void NpcRoleModel::Reload()
{
    auto link = Owner()->Get<MapNpcLink>();
    if (link)
        link->CreateModel();
    if (!link || !link->CurrentRoleModel || !Role)
        return Log::Error(Name() + "数据丢失");
    if (LinkData)
        FollowScript(*LinkData, *link);
    // TakeRole is left out on purpose: it would replace his data and bag with new ones.
    TakeModel(link->CurrentRoleModel.Lock());
    FreshDir();
    Role->Reload();
    BaseRoleModel::Reload();
    SetWarnTipDisplay(CurrentState == EAlertState::Alert && NpcType == ENpcType::Enemey);
}

Task<> NpcRoleModel::DeletNpcItem(int32_t itemId)
{
    auto data = NpcData();
    return data ? data->RemoveItem(itemId) : Task<>();
}

Ref<OperationViewData> NpcRoleModel::GetOptions()
{
    auto view = Make<OperationViewData>();
    auto data = LinkData ? LinkData->ModelData : nullptr;
    if (!data)
        return view;
    Ref<MapUnitElement> self(this);
    // The checks guard only the options of the click. Skills and tags are offered even when they
    // fail.
    if (BattleHelper::TriggerChecks(data->ClickChecks, self))
        GameHelper::GetOption(data->ImmediateOpts, data->ClickEventName, data->ClickEventDes, self, view->Options);
    GameHelper::GetOption(data->Skills, self, view->Options);
    if (data->NpcTags)
        data->NpcTags->GetOption(self, view->Options);
    return view;
}

// --- How he notices the hero ---

Ref<FXEnemyWarnTip> NpcRoleModel::WarnTip()
{
    // Made when first needed, and hidden until somebody shows it. It hangs from the head of the
    // figure, so without a figure there is none.
    if (!_warnTip && Model) {
        _warnTip = GameHelper::Alloc<FXEnemyWarnTip>(FXEnemyWarnTip::ResKey);
        if (_warnTip) {
            GameHelper::RestTransform(_warnTip->Trans(), Model->Trans_Head.Lock());
            _warnTip->Owner()->SetActive(false);
        }
    }
    return _warnTip.Lock();
}

void NpcRoleModel::SetWarnTipDisplay(bool isShow)
{
    // Only showing may create the mark; hiding uses the one that exists, if there is one.
    if (auto tip = isShow ? WarnTip() : _warnTip.Lock())
        tip->Owner()->SetActive(isShow);
}

bool NpcRoleModel::SeesHero() const
{
    auto hero = BattleHelper::MapHero();
    // The cheap tests come first, so the detection runs only for an enemy in the hero's room and
    // on his layer.
    return NpcType == ENpcType::Enemey && hero->RoomKey == RoomKey && hero->SeekerLayer == SeekerLayer &&
           CheckDetectionTarget(hero);
}

bool NpcRoleModel::IsHeroNear() const
{
    const Vec3 self = Trans()->Position(), hero = BattleHelper::MapHero()->Trans()->Position();
    const float reach = NpcData()->AlertDis;
    // No way is shorter than the straight one.
    if (Distance(self.Flat(), hero.Flat()) >= reach)
        return false;
    // With an AlertDis of 5, a hero 4 away in a straight line but 7 along the way round a wall is
    // not near. Nor is one to whom no way leads.
    auto way = FindWay(hero, self);
    return way && way.Length < reach;
}

Task<> NpcRoleModel::FreshAlertState()
{
    // Whom a script leads notices nobody on his way.
    if (!BattleHelper::MapHero() || !Owner()->IsActiveInTree() || !NpcData() || CurrentRecordData->IsPlotMove)
        return {};
    // Once out of sight he gives up the alert, however near the hero still is.
    if (!SeesHero()) {
        if (CurrentState == EAlertState::Alert)
            EnterAIState(EAlertState::Wait);
        return {};
    }
    if (CurrentState == EAlertState::None)
        CurrentState = EAlertState::Wait;
    const bool isNear = IsHeroNear();
    if (CurrentState == EAlertState::Alert)
        Target = BattleHelper::MapHero()->Trans();
    // Only a change enters a state, or each call would set him back to idle. If he is at None and
    // the hero is near, he becomes Wait above and Alert here; if he is at Alert and still near,
    // nothing happens.
    if (isNear != (CurrentState == EAlertState::Alert))
        EnterAIState(isNear ? EAlertState::Alert : EAlertState::Wait);
    return {};
}

void NpcRoleModel::EnterAIState(EAlertState state)
{
    CurrentState = state;
    if (state == EAlertState::Alert) {
        auto hero = BattleHelper::MapHero();
        Target = hero ? hero->Trans() : nullptr;
        if (NpcType == ENpcType::Enemey) {
            SetWarnTipDisplay(true);
            // Only the first alert notes where his round was heading. RestUpPos then guards it, so
            // a later alert during a chase doesn't overwrite it with the way to the hero.
            if (!RestUpPos && PathFind) {
                UpTarPos = PathFind->Destination();
                RestUpPos = true;
            }
        }
        // A walk under way is broken off, so that he doesn't finish it before he turns to the
        // hero.
        if (CurrentRecordData->IsFindWay)
            EnterState(EMapRoleState::Idle, true);
    } else if (state == EAlertState::Wait) {
        Target = nullptr;
        SetWarnTipDisplay(false);
        EnterState(EMapRoleState::Idle, true);
    }
}

void NpcRoleModel::OnLate()
{
    if (Role && Role->IsDeath())
        return Forget(SetActive(false));
    auto hero = BattleHelper::MapHero();
    // He is no danger to whoever is just talking with him.
    if (_warnTip)
        SetWarnTipDisplay(CurrentState == EAlertState::Alert && NpcType == ENpcType::Enemey && hero &&
                          hero->IsEnableControl());
    if (CurrentState == EAlertState::Alert && !CurrentRecordData->IsPlotMove && !IsAutoMove) {
        // While the hero is choosing or can't be moved, an alerted NPC stands still and the rest
        // of the update is skipped. Walks led by a script or marked as automatic go on.
        const bool isChoosing = UIOptionOperationPanel::HasInstance() && UIOptionOperationPanel::Instance()->IsChoosing();
        if (isChoosing || !hero || !hero->IsEnableControl())
            return EnterState(EMapRoleState::Idle, true);
    }
    FindNearestUnit();
    CurrentTriggerElement = CurrentNestElement;
    BaseRoleModel::OnLate();
}

// --- Where he looks, and where he goes ---

void NpcRoleModel::LookAtPos(Vec3 pos)
{
    // Only X counts. A target at 3 seen from 1 is to the right; one within 0.02 leaves him as he
    // is, so he doesn't flip to and fro when he stands almost on it.
    const float way = pos.X - Trans()->Position().X;
    if (Dir == ERoleDir::Fixed || std::abs(way) <= 0.02f || (Role && Role->IsDeath()))
        return;
    Dir = way > 0 ? ERoleDir::Right : ERoleDir::Left;
    FreshDir();
}

void NpcRoleModel::LookAtHero(bool isForce)
{
    auto hero = BattleHelper::MapHero();
    if (hero && (Dir != ERoleDir::Fixed || isForce))
        LookAtPos(hero->Trans()->Position());
}

void NpcRoleModel::BackToDir()
{
    if (Dir == ERoleDir::Fixed || !LinkData)
        return;
    // A spot with a direction of its own comes before the one he started with.
    auto seat = SpotOrSelf(PerformanceStateName)->Owner()->Get<RoomPerformanceStatus>();
    Dir = seat ? seat->Dir : LinkData->OriginDir;
    FreshDir();
}

Task<> NpcRoleModel::EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool)
{
    // Tested before anything changes, so a room without its art leaves him where he was.
    if (!room || !room->RoomArt || !room->RoomArt->DesignRoot || !room->RoomArt->DesignRoot->Common) {
        Log::Error((room && room->Data ? room->Data->Key : "") + "美术资源丢失");
        co_return;
    }
    EnterState(EMapRoleState::Idle, true);
    co_await BaseRoleModel::EnterRoom(room, pos, false);
    Ref<NpcRoleModel> self(this);
    // He leaves the old list before RoomKey changes. Going into the room he is already in takes
    // him out and puts him back, so he is never listed twice there.
    if (auto before = Room())
        std::erase(before->Npcs, self);
    room->Npcs.push_back(self);
    RoomKey = room->Data->Key;
    EnterState(EMapRoleState::Idle, true);
    Owner()->SetParent(room->RoomArt->DesignRoot->Common.Lock());
    // Set once more after the change of parent, which may have moved him.
    Trans()->SetPosition(pos);
    LookAtPos(room->RoomArt->Trans()->Position());
}

void NpcRoleModel::Describe(Fields& f)
{
    BaseRoleModel::Describe(f);
    f("Role", Role, Saved);
    f("NpcType", NpcType);
    f("LinkData", LinkData);
    f("AI", AI);
    f("UpTarPos", UpTarPos, Saved);
    f("RestUpPos", RestUpPos, Saved);
}
