/*
 * Decides who may lead the hero, keeps his figure in step with his data, takes him from room to
 * room and runs his part of each frame. CurrentPlayerState is the gate: Hold and Lead close it,
 * IsFree reads it, and a push in HeroMove opens it again. OnLate handles dangers and scripts
 * first, then either lets Explore read the stick or puts him to rest. Explore moves him and lets
 * LookForUnit open the menu of the nearest unit. EnterRoom wraps Arrive in the curtain and tells
 * everybody afterwards.
 */
#include "map/people/HeroRoleModel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/physics/Collider.h"
#include "engine/task/Time.h"
#include "engine/ways/PathFollower.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/BaseAI.h"
#include "map/people/JoyStickControler.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui/widgets/ComingPictures.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/hud/UIEnergyBarCtrl.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(HeroRoleModel);

bool HeroRoleModel::IsEnableControl() const
{
    return IsFree() && !IsAnyOpen<UICharacterInfoPanel, UIClueInfoPanel, UISavePanel>();
}

bool HeroRoleModel::IsFree() const
{
    // Action and AutoMove, which Hold and Lead set, both keep the player out.
    if (IsAutoMove || (CurrentPlayerState != EPlayerState::None && CurrentPlayerState != EPlayerState::Move))
        return false;
    auto record = BattleHelper::Record();
    return record && record->CurrentActiveRoom() && !BattleHelper::IsInBattle() && !GameWorld::Instance()->PlotState() &&
           !SaveManager::Instance()->IsAutoSave && !BattleHelper::IsScreenOpen();
}

HeroRoleModel::Hold::Hold(const Ref<HeroRoleModel>& hero)
{
    // With no hero, _hero stays empty and the destructor has nothing to do.
    if (!hero)
        return;
    // Only the first one closes the gate and starts a new number; later ones join it. A begins:
    // number 1, one holder. B begins: still number 1, two holders. When both have gone, in
    // whatever order, the count is 0 and he is free.
    if (hero->CurrentPlayerState == EPlayerState::None) {
        hero->CurrentPlayerState = EPlayerState::Action;
        ++hero->_hold;
        hero->_holders = 0;
    }
    _hero = hero;
    _number = hero->_hold;
    ++hero->_holders;
}

HeroRoleModel::Hold::~Hold()
{
    // If he was freed early and C has held him since, the number is 2 and the count began anew. A
    // still carries 1, so its end neither lowers C's count nor frees him. A state other than
    // Action belongs to somebody else and is left alone.
    if (_hero && _number == _hero->_hold && --_hero->_holders == 0 && _hero->CurrentPlayerState == EPlayerState::Action)
        _hero->CurrentPlayerState = EPlayerState::None;
}

HeroRoleModel::Lead::Lead(const Ref<HeroRoleModel>& hero) : Hold(hero)
{
    // After the base constructor, which must still see None to count this as a new hold.
    hero->CurrentPlayerState = EPlayerState::AutoMove;
}

// Somebody may have set him free meanwhile.
HeroRoleModel::Lead::~Lead()
{
    // This runs before ~Hold, which frees him only from Action. Left at AutoMove, he would stay
    // held for good.
    if (_hero && _hero->CurrentPlayerState == EPlayerState::AutoMove)
        _hero->CurrentPlayerState = EPlayerState::Action;
}

// --- How he looks ---

void HeroRoleModel::TakeModel(const Ref<RoleModel>& model)
{
    // The figure is linked from both sides: he and his battle role point to it, and it points back
    // to him. An empty model clears the first two and ends there.
    Model = model;
    auto role = BattleHelper::HeroInfo();
    role->Model = model;
    if (!model)
        return;
    model->Model = Ref<BaseRoleModel>(this);
    model->Install(role, false);
    // Nobody bumps into him while he looks for others.
    if (model->Collider)
        model->Collider->SetEnabled(false);
}

Task<> HeroRoleModel::Install(Ref<BattleRoom> room)
{
    co_await BaseRoleModel::Install(std::move(room));
    CurrentRecordData = Make<RoleRecordData>();
    // Reload builds the figure again from this path, so it has to be set here.
    CurrentRecordData->Res = RoleModel::PathOf(BattleHelper::HeroData()->Res);
    TakeModel(Model.Lock());
    SetMoveStateData(ERoleMoveType::Walk);
    FreshDir();
    Forget(SetActive(true));
    SetSeekerLayer(ESeekerType::Base);
}

void HeroRoleModel::Reload()
{
    // The old figure is given back before a new one is fetched. If none comes, TakeModel gets null
    // and no link to the old one remains.
    if (auto old = Model.Lock())
        GameHelper::Recycle(old->Trans(), true);
    auto look = GameHelper::Alloc<SceneObject>(CurrentRecordData->Res);
    if (look)
        GameHelper::RestTransform(look->Trans(), Trans());
    TakeModel(look ? look->Get<RoleModel>() : nullptr);
    BattleHelper::HeroInfo()->Reload();
    BaseRoleModel::Reload();
    ClearFindWay();
    // These calls pass values that he has already: the figure is new and has to be given his way
    // of moving, his layer and his direction again.
    SetMoveStateData(GetCurrentStateData());
    SetSeekerLayer(SeekerLayer);
    FreshDir();
    // The scene that hid him doesn't go on.
    if (auto room = Room(); room && room->Data)
        Owner()->SetActive(room->Data->MoveType != ERoomMoveType::HideModel);
    if (auto panel = UIMapPanel::Existing())
        panel->UpdataMoveTypeBtn();
}

void HeroRoleModel::LookAtTarget(const Ref<Transform>& target)
{
    if (!target || target->Position() == Trans()->Position())
        return;
    // A target straight above or below has the same X and counts as left; one in the very same
    // place leaves his direction alone.
    Dir = target->Position().X > Trans()->Position().X ? ERoleDir::Right : ERoleDir::Left;
    FreshDir();
}

void HeroRoleModel::SetHide(bool isHide)
{
    IsHide = isHide;
    if (PathFind)
        PathFind->SetEnabled(!isHide);
    GameHelper::SetLayer(Trans(), isHide ? "Hide" : "Actor");
}

void HeroRoleModel::StayWith(const Ref<MapUnitElement>& unit)
{
    CurrentNestElement = unit;
    _canTriggerElement = false;
    // Hero minus unit, so it changes when either of them moves. With him at (2, 1) and the unit at
    // (1, 1) it is (1, 0); once the unit goes to (3, 1) it would be (-1, 0), and Explore lets him
    // search again.
    _staysAt = Trans()->Position() - unit->Trans()->Position();
}

void HeroRoleModel::LookAgain()
{
    _canTriggerElement = true;
    // CurrentTriggerElement is kept on purpose: LookForUnit then sees the same unit without an
    // engagement and opens its menu anew, without leaving the unit first.
    _isEngaged = false;
}

// --- Into a room ---

Task<> HeroRoleModel::EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool isShowLoad)
{
    if (!room || !room->RoomArt) {
        Log::Error((room && room->Data ? room->Data->Key : "") + "美术资源丢失");
        co_return;
    }
    EnterState(EMapRoleState::Idle, true);
    // Its pictures come while the curtain closes, or else before anything changes.
    auto isThere = [room] { return !room->RoomArt || ComingPictures::Prepare(*room->RoomArt->Owner()); };
    // The first call is made for its effect alone: it starts loading before the curtain moves.
    // Curtain::Open covers the view here, and Curtain::Close uncovers it.
    if (isThere(); isShowLoad) {
        co_await Curtain::Open();
        SaveManager::Instance()->RememberView(); // nobody sees how long it takes
    } else
        co_await Until(isThere);
    // Whatever goes wrong there, the curtain opens and the room is shown.
    try {
        co_await Arrive(room, pos);
        if (isShowLoad)
            LookAtTarget(room->RoomArt->Trans()); // into the room, wherever he came from
    } catch (const std::exception& failure) {
        Log::Exception(failure);
    }
    // Not awaited, so the room is switched on and refreshed while the curtain still moves.
    if (isShowLoad)
        Forget(Curtain::Close());
    room->SetActive(true);
    BattleHelper::MapContent()->BackRoomBgm();
    // Asked again, because the art may have gone during the waits above.
    if (room->RoomArt)
        room->RoomArt->FreshRoom();
    TellOfArrival(room);
    if (auto menu = UIOptionOperationPanel::Existing())
        Forget(menu->OfferNearest()); // wherever he came in, and whoever has led him
}

Task<> HeroRoleModel::Arrive(Ref<BattleRoom> room, Vec3 pos)
{
    auto record = BattleHelper::Record();
    // The old room is left while it is still the active one. Coming back into the same room leaves
    // nothing.
    if (auto before = record->CurrentActiveRoom(); before && before != room)
        before->LeaveRoom();
    // Without the curtain, which is the business of EnterRoom.
    co_await BaseRoleModel::EnterRoom(room, pos, false);
    Owner()->SetParent(record->MapRoot->Owner(), true);
    RoleRoomSetting(room);
    record->SetCurrentActiveRoom(room);
    // Nothing at the door offers itself until a push or LookAgain allows it. The offset must go as
    // well: Explore would find it without a unit and allow the search at once.
    _canTriggerElement = false;
    _staysAt.reset();
    CurrentNestElement = nullptr; // he has left it, also where he comes back to the same room
    RoomKey = room->Data->Key;
    // A step that ran beside may have led him away from what he was choosing from.
    if (auto menu = UIOptionOperationPanel::Existing(); menu && menu->IsChoosing() && menu->Element->RoomKey != RoomKey)
        menu->Close();
    if (!GetPathGraph())
        SetSeekerLayer(ESeekerType::Base);
    Forget(SetActive(room->Data->MoveType != ERoomMoveType::HideModel));
    EnterState(EMapRoleState::Idle, true);
    Trans()->SetPosition(pos);
    // TakeModel may have left him without a figure, and then there is nothing for the camera to
    // follow.
    if (Model)
        co_await room->RoomArt->SetFollowCamera(Model->Trans_Center.Lock());
    if (auto panel = UIMapPanel::Existing())
        panel->FreshView();
}

void HeroRoleModel::TellOfArrival(const Ref<BattleRoom>& room)
{
    for (auto& unit : room->AllUnits())
        Forget(BattleHelper::OnTrigger(unit, ETriggerType::EnterRoom));
    // The npcs are asked of the map and not of the room, so scripts elsewhere hear of his arrival,
    // too.
    if (auto map = BattleHelper::MapContent())
        for (auto& npc : map->GetAllNpc())
            if (npc->AI)
                npc->AI->TriggerEnterRoom();
    Forget(SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnEnterRoom, Ref<Object>(room->RoomArt.Lock())));
}

void HeroRoleModel::SetRoomCameraSize(const Ref<BattleRoom>& room)
{
    if (!room || !room->RoomArt)
        return;
    // A room to explore sets its own size; others get a fixed one.
    if (auto explored = room->RoomArt->ExploreRoom())
        explored->SetRoomCameraSize();
    else if (room->RoomArt->VirtualCam)
        room->RoomArt->VirtualCam->OrthographicSize = 2.7f;
}

void HeroRoleModel::SetRoomCameraBackColor(const Ref<BattleRoom>& room)
{
    if (room)
        room->SetRoomCameraBackColor();
}

void HeroRoleModel::RoleRoomSetting(const Ref<BattleRoom>& room)
{
    SetRoomCameraSize(room);
    SetRoomCameraBackColor(room);
}

// --- Every frame ---

void HeroRoleModel::OnLate()
{
    BaseRoleModel::OnLate();
    auto room = Room();
    // In an inactive room the whole round is skipped, scripts included.
    if (!room || !room->IsActive())
        return;
    CheckShelterObj();
    FreshAlerts();
    if (CheckEnterBattle())
        return;
    // Before the question whether the player may act, so scripts go on during plots and under open
    // panels. It also means that a script which takes control now is respected in this same frame.
    UpdateScripts();
    auto panel = UIMapPanel::Existing();
    const bool isExploring = room->RoomArt && room->RoomArt->RoomType == EArtRoomType::ExploreRoom;
    if (isExploring && IsEnableControl())
        return Explore();
    if (isExploring) {
        LateSetDir = true;
        // Done once at the start of a rest, not in each frame, so a time state set during the rest
        // isn't overwritten. Explore clears the mark.
        if (!_isRest) {
            BattleHelper::Record()->GameTimeState = EGameTimeState::Stop;
            _isRest = true;
            EnterState(EMapRoleState::Idle, true);
        }
    }
    if (!panel)
        return;
    if (panel->EnergyBarCtrl)
        panel->EnergyBarCtrl->StopMove(false);
    panel->SetJoyStickHide(false);
}

// Of everybody, in other rooms too. A script may take somebody from one room to another meanwhile.
void HeroRoleModel::UpdateScripts()
{
    auto record = BattleHelper::Record();
    // Sizes are read anew in each round, as an Update may change both lists.
    for (size_t i = 0; record && i < record->Rooms.size(); ++i) {
        auto room = record->Rooms[i];
        // The extra Ref keeps the AI alive through its own Update, even if the script takes it
        // away from the npc.
        for (size_t j = 0; j < room->Npcs.size(); ++j)
            if (auto npc = room->Npcs[j].Lock(); npc && npc->AI)
                Ref(npc->AI)->Update();
    }
}

void HeroRoleModel::Explore()
{
    _isRest = false;
    auto panel = UIMapPanel::Existing();
    const bool isCovered = IsAnyOpen<UIMapShopPanel, UIMapViewPanel, UISkillDetailsPanel, UIGameSetPanel>();
    // A covered or missing stick gives no push. HeroMove still gets it, and lets him stand idle.
    const Vec2 lean = panel && panel->JoySitck && !isCovered ? panel->JoySitck->Lean() : Vec2{};
    if ((Target && !CurrentRecordData->IsReachTarget) || CurrentRecordData->IsFindWay) {
        // A script leads him and waits for nothing.
        LateSetDir = true;
        if (_isEngaged)
            _SetActionTip(false);
    } else {
        HeroMove(lean.X, lean.Y);
        // Where a script has led one of them away from the other, or hidden him, there may be something else.
        auto unit = CurrentNestElement.Lock();
        // Compared exactly: the smallest shift between the two ends the stay, as does a unit that
        // is gone or hidden.
        if (_staysAt &&
            (!unit || !unit->Owner()->IsActiveInTree() || *_staysAt != Trans()->Position() - unit->Trans()->Position())) {
            _staysAt.reset();
            _canTriggerElement = true;
        }
        if (_canTriggerElement)
            LookForUnit();
    }
    // Undoes the stop that OnLate sets at rest. The record is asked again, since the search above
    // may have set something off.
    if (auto record = BattleHelper::Record())
        record->GameTimeState = EGameTimeState::Normal;
    // The argument is true when the stick may be used, whatever the method's name suggests:
    // nothing covers it here, while OnLate passes false at rest.
    if (panel)
        panel->SetJoyStickHide(!isCovered);
}

void HeroRoleModel::LookForUnit()
{
    FindNearestUnit();
    if (!IsEnableControl())
        return; // something began by itself; what can be done here is asked after it
    auto nearest = CurrentNestElement.Lock();
    // Nothing new: the same unit and engaged, or none and not engaged. The second half matters
    // when the unit has been destroyed: both sides are null then, but he still counts as engaged,
    // so the menu gets closed below.
    if (nearest == CurrentTriggerElement.Lock() && bool(nearest) == _isEngaged)
        return;
    // After a load he is still where he was, and has left nothing.
    if (!nearest || nearest != CurrentTriggerElement.Lock())
        _SetActionTip(false);
    if (!nearest)
        return;
    // Noted before the options are read, so a unit with nothing to offer isn't asked again in
    // every frame.
    CurrentTriggerElement = nearest;
    _isEngaged = true;
    auto options = nearest->GetOptions();
    if (!options || options->Options.empty())
        return;
    _SetActionTip(true);
    if (auto menu = UIOptionOperationPanel::Instance())
        Forget(menu->Open(nearest, options, true));
}

void HeroRoleModel::_SetActionTip(bool isActive)
{
    // Taken first, because the member is cleared below and the unit is still needed after that.
    auto unit = CurrentTriggerElement.Lock();
    if (isActive) {
        if (unit)
            unit->ShowActionTip(true);
        return;
    }
    // A menu that a script has opened stays while he wanders about.
    if (auto panel = UIOptionOperationPanel::Existing(); _isEngaged && panel)
        panel->Close();
    // Cleared before the unit is told, so whatever it sets off finds him free already. This also
    // happens if the unit no longer exists.
    _isEngaged = false;
    CurrentTriggerElement = nullptr;
    if (!unit)
        return;
    unit->ShowActionTip(false);
    if (auto npc = unit->Npc(); npc && npc->LinkData && !npc->LinkData->IsDialogNoLookHero)
        npc->BackToDir();
    // Not what he left behind in another room: nobody there comes after him any more.
    if (unit->RoomKey == RoomKey)
        unit->LeaveNode();
}

// --- Time and distance ---

void HeroRoleModel::FreshPos()
{
    if (TriggerAuthority != ETriggerAuthority::MoveTrigger)
        return;
    // Sixty steps make a second, however many pictures the screen shows in it.
    constexpr float step = 1.0f / 60;
    // The small tolerance lets a frame that is a hair shorter than a step still count; the rest
    // then dips just below 0 and evens out later. A frame of 0.05 seconds makes three steps. The
    // loop ends if the record goes away.
    for (_sinceTimeStep += Time::Delta(); _sinceTimeStep > 0.99f * step && BattleHelper::Record(); _sinceTimeStep -= step)
        Forget(GameWorld::Instance()->AddGameTimeByGrid());
    // Seconds spent walking, not a length.
    float& walked = CurrentRecordData->CacheCheckDisTime;
    walked += Time::Delta();
    const float interval = BattleConfig::Instance()->CheckMoveInterval;
    if (walked < interval)
        return;
    walked -= interval;
    Forget(TriggerNearbyNodes());
}

Task<> HeroRoleModel::TriggerNearbyNodes()
{
    auto room = Room();
    // Each event is awaited before the next node is looked at, and the lists may change meanwhile:
    // hence the index, and the locked reference that keeps the node alive.
    for (size_t i = 0; room && i < room->Nodes.size(); ++i)
        if (auto node = room->Nodes[i].Lock();
            node && node->Owner()->IsActive() && node->NodeData && node->NodeData->MapEventData)
            co_await MapEventHelper::OnTriggerDistanceEvent(node->NodeData->MapEventData->Triggers, node);
    for (size_t i = 0; room && i < room->Npcs.size(); ++i)
        if (auto npc = room->Npcs[i].Lock(); npc && npc->Owner()->IsActive() && npc->LinkData && npc->LinkData->ModelData)
            co_await MapEventHelper::OnTriggerDistanceEvent(npc->LinkData->ModelData->Triggers, npc);
}

FIELDS_OF(HeroRoleModel, BaseRoleModel, NodeSize)
