/*
 * Decides what a door offers the hero and takes people through to its counterpart. GetOptions
 * tests the conditions and the lock and returns a menu, whose callbacks lead later to Pass or to
 * Unlock. What has to last is kept as marks in the door's record: Open for a lock that has given
 * way, and SelfKey for a passage already paid. The other side is looked up by TargetKey whenever
 * it is needed, and without it or its room nobody is moved.
 */
#include "map/rooms/BattleArtRoomDoor.h"

#include "battle/dice/UIDicePanel.h"
#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/ways/GridGraphs.h"
#include "events/BaseBranchCheck.h"
#include "events/dice/DiceOptions.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/records/HeroChange.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(BattleArtRoomDoor);

// What its record remembers beside the passage that was paid.
static const std::string Open = "open";

Ref<BattleArtRoomDoor> BattleArtRoomDoor::Counterpart() const
{
    auto map = BattleHelper::MapContent();
    return map ? map->GetDoor(TargetKey) : nullptr;
}

// Some keys are weapons, and in his hand.
bool BattleArtRoomDoor::HasKey() const { return IsNeedItemId != 0 && BattleHelper::HeroInfo()->HaveItem(IsNeedItemId); }

// Only the presence of the entry counts, not its value, so a mark is set by indexing the map and
// nothing more.
bool BattleArtRoomDoor::IsMarked(const std::string& mark) const { return CurrentRecordData->DynamicDataMap.Contains(mark); }

// --- What it offers ---

Ref<OperationViewData> BattleArtRoomDoor::GetOptions()
{
    Ref<MapUnitElement> self(this);
    if (!BattleHelper::TriggerChecks(Checks, self)) {
        // The exchange returns the old flag, so FailOpts start at the first refusal only, however
        // often the menu is asked for. EnterNode clears the flag for the next visit.
        if (!std::exchange(_hasRefused, true))
            Forget(BattleHelper::TriggerOpts(FailOpts, self));
        return MapNodeElement::GetOptions();
    }
    if (LockValue == ENodeLock::None || HasKey())
        return OpenDoorOpt();
    // HasKey has already failed above, so he lacks the item that this door names, and only the
    // plain options are left.
    if (LockValue == ENodeLock::OnlyKey && IsNeedItemId != 0)
        return MapNodeElement::GetOptions();
    // OnlyKey gets this far just when no item is named, and then the door opens freely. Any other
    // lock needs the mark left by TryLock or Pass.
    if (LockValue == ENodeLock::OnlyKey || IsMarked(Open))
        return OpenDoorOpt();
    auto menu = MapNodeElement::GetOptions();
    menu->Options.push_back(UnlockOption(false));
    if (CanForce)
        menu->Options.push_back(UnlockOption(true));
    return menu;
}

Ref<OperationViewData> BattleArtRoomDoor::OpenDoorOpt()
{
    auto menu = MapNodeElement::GetOptions();
    auto other = Counterpart();
    auto room = other ? other->Room() : nullptr;
    // The art is needed as well as the room, because the option's name is built from the art's
    // RoomName.
    if (!room || !room->RoomArt) {
        Log::Error("找不到门对象：" + TargetKey);
        return menu;
    }
    auto& option = menu->Options.emplace_back();
    option.OptionName = Localized("ui_enterdoor_useactionpower_use") + Localized(room->RoomArt->RoomName);
    // The price is shown only while it is still owed: with a cost of 2 the first passage names 2,
    // and later ones name nothing.
    if (!IsPaid())
        option.OptionDes.FirstDes = Format(Localized("ui_enterdoor_useactionpower"), ToText(ConsumeActionPower));
    // Holds a Ref to the door, as the menu calls this after the method has returned.
    option.Callback = [self = Ref<BattleArtRoomDoor>(this)] { return self->Pass(); };
    return menu;
}

// --- The lock ---

static Ref<DiceCheckOption> LockCheck(bool isForced)
{
    // UnlockOption announces one such check and TryLock rolls another. Both are built here, so
    // what the menu says and what is rolled stay the same.
    auto check = Make<DiceCheckOption>();
    if (isForced)
        check->CheckAttr = EHeroAttribute::STR;
    else
        check->CheckSkillId = EExploreSkill::SleightOfHand;
    check->IgnoreGreatResult = false;
    return check;
}

static std::string LockText(bool isForced, const char* ending = "")
{
    // A failed attempt by force gives common_door_force_lost, and picking without an ending gives
    // common_door_unlock.
    return (isForced ? "common_door_force" : "common_door_unlock") + std::string(ending);
}

OptionViewData BattleArtRoomDoor::UnlockOption(bool isForced)
{
    OptionViewData option;
    option.OptionName = Localized(LockText(isForced));
    LockCheck(isForced)->Announce(option, 1, true);
    option.Callback = [self = Ref<BattleArtRoomDoor>(this), isForced] { return self->Unlock(isForced); };
    return option;
}

// Whoever tries is tired afterwards, whether it opened or not.
Task<> BattleArtRoomDoor::TryLock(bool isForced)
{
    co_await LockCheck(isForced)->Enter(Ref<MapUnitElement>(this), true);
    // The result is read from the shared dice panel, so the roll must be awaited before this.
    const bool isOpen = BattleHelper::IsSuccess(UIDicePanel::Instance()->CurrentResult);
    if (isOpen)
        CurrentRecordData->DynamicDataMap[Open];
    auto hero = BattleHelper::HeroData();
    // Only a failed attempt by force hurts: with 2 points of health he is left with 1, and with 1
    // he loses nothing.
    if (isForced && !isOpen && hero->Hp > 1) // nobody dies of a door
        co_await hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::CurrentHp, "-1", "");
    co_await HeroChange::Apply(ERoleExtraAttribute::StagePower, -1);
    co_await UIMsgHintPanel::Instance()->ShowPopup(LockText(isForced, isOpen ? "_won" : "_lost"), true);
}

Task<> BattleArtRoomDoor::Unlock(bool isForced)
{
    // An attempt takes 1 StagePower, so with none left he gets the message and no roll.
    if (BattleHelper::HeroData()->StagePower > 0)
        co_await TryLock(isForced);
    else
        co_await UIMsgConfirmPanel::Instance()->Show("common_actionpowner_nopower");
    // The menu comes back after a success, a failure or a refusal. It is not awaited, so this task
    // ends without waiting for his next choice.
    Forget(UIOptionOperationPanel::Instance()->Open(Ref<MapUnitElement>(this), true));
}

// --- The way through ---

Task<> BattleArtRoomDoor::Pass()
{
    Ref<MapUnitElement> self(this);
    // Marked before KeyOpts run, so they run once for this record. A lock that was picked or
    // forced has the mark already and skips them.
    if (LockValue != ENodeLock::None && HasKey() && !IsMarked(Open)) {
        CurrentRecordData->DynamicDataMap[Open];
        co_await BattleHelper::TriggerOpts(KeyOpts, self);
    }
    co_await BattleHelper::TriggerOpts(AfterOpts, self);
    // AfterOpts may have killed him, and then he is neither moved nor charged, and BeforeOpts
    // don't run.
    if (GameWorld::HasInstance() && GameWorld::Instance()->GameworldState == EGameworldState::HeroDead)
        co_return; // that was too much for him
    co_await PassHero(BattleHelper::MapHero());
    co_await BattleHelper::TriggerOpts(BeforeOpts, self);
}

Task<> BattleArtRoomDoor::PassHero(Ref<HeroRoleModel> hero)
{
    auto other = Counterpart();
    auto room = other ? other->Room() : nullptr;
    if (!room)
        co_return;
    // Lives until this coroutine ends, and so covers the whole awaited move.
    const HeroRoleModel::Hold onHisWay(hero);
    hero->EnterState(EMapRoleState::Idle, true);
    co_await EnterRoom(hero);
    // He pays only on arrival, since EnterRoom can leave him where he was. The mark is set before
    // the charge, so a cost of 2 is taken once as "-2".
    if (IsPaid() || hero->Room() != room)
        co_return;
    CurrentRecordData->DynamicDataMap[SelfKey];
    Forget(BattleHelper::HeroData()->ChangeRoleExtraAttribute(ERoleExtraAttribute::StagePower, ToText(-ConsumeActionPower),
                                                              ""));
}

// Whoever stood in the door would be met in its place, and nobody could leave. Several come one after another.
static void StepAside(const Ref<NpcRoleModel>& role)
{
    const Vec3 door = role->Trans()->Position();
    auto room = role->Room();
    auto graph = role->GetPathGraph();
    if (!graph)
        return;
    if (!graph->NearestNode(door, ENodes::Any))
        room->RoomArt->PathFind->Rescan(); // nobody has seen the room yet
    // He himself and inactive people don't count. Those who step aside one after another therefore
    // find the earlier ones' places taken.
    auto isTaken = [&](Vec3 place) {
        return std::ranges::any_of(room->Npcs, [&](auto& npc) {
            return npc && npc != role && npc->Owner()->IsActive() &&
                   (npc->Trans()->Position() - place).Flat().Length() < 0.6f;
        });
    };
    // The nearest walkable node may lie back towards the door, so the distance is tested again.
    // With the door at X 5, a try at 5.9 that lands on 5.5 is only 0.5 away and is refused; 4.1
    // comes next, then 6.8 and 3.2. If none will do, he stays where he is.
    for (float side : {0.9f, -0.9f, 1.8f, -1.8f})
        if (auto floor = graph->NearestNode(door + Vec3(side, 0), ENodes::Walkable);
            floor && std::abs(floor->Position.X - door.X) > 0.6f && !isTaken(floor->Position))
            return role->Trans()->SetPosition(floor->Position);
}

Task<> BattleArtRoomDoor::EnterRoom(Ref<BaseRoleModel> role)
{
    auto other = Counterpart();
    auto room = other ? other->Room() : nullptr;
    if (!room)
        co_return;
    co_await role->EnterRoom(room, other->Trans()->Position(), bool(role->Hero()));
    // From a gallery down into a room that has none.
    if (role->Room() != room)
        co_return;
    // Set only once he is known to be in the new room; someone who was left behind keeps his own
    // layer.
    role->SetSeekerLayer(other->SeekerLayer);
    if (auto npc = role->Npc())
        StepAside(npc);
}

void BattleArtRoomDoor::EnterNode()
{
    _hasRefused = false;
    MapNodeElement::EnterNode();
}

void BattleArtRoomDoor::LeaveNode()
{
    MapNodeElement::LeaveNode();
    if (!IsNoAttractEnemey)
        Forget(AttractEnemey(BattleHelper::MapHero()));
}

Task<> BattleArtRoomDoor::AttractEnemey(Ref<BaseRoleModel> role)
{
    auto other = Counterpart();
    auto room = other ? other->Room() : nullptr;
    // The way is the reverse of EnterRoom: people leave the counterpart's room, arrive at this
    // door and take this side's layer.
    if (!room)
        co_return;
    const float reach = BattleConfig::Instance()->DoorAttractDistance;
    for (auto& npc : std::vector(room->Npcs)) // each who comes leaves the list
        if (npc && npc->CurrentState == EAlertState::Alert && npc->NpcType == ENpcType::Enemey &&
            Distance(npc->Trans()->Position(), other->Trans()->Position()) <= reach) {
            co_await npc->EnterRoom(role->Room(), Trans()->Position(), false);
            npc->SetSeekerLayer(SeekerLayer);
        }
}

void BattleArtRoomDoor::OnStarted()
{
    if (auto collider = Owner()->Get<Collider>())
        collider->IsTrigger = false;
}

void BattleArtRoomDoor::Describe(Fields& f)
{
    MapNodeElement::Describe(f);
    f("Checks", Checks, Authored | Copied);
    f("FailOpts", FailOpts, Authored | Copied);
    f("SelfKey", SelfKey, Authored | Copied);
    f("TargetKey", TargetKey, Authored | Copied);
    f("ConsumeActionPower", ConsumeActionPower, Authored | Copied);
    f("LockValue", LockValue, Authored | Copied);
    f("CanForce", CanForce, Authored | Copied);
    f("IsNoAttractEnemey", IsNoAttractEnemey, Authored | Copied);
    f("ShieldType", ShieldType, Authored | Copied);
    f("IsNeedItemId", IsNeedItemId, Authored | Copied);
    f("KeyOpts", KeyOpts, Authored | Copied);
    f("AfterOpts", AfterOpts, Authored | Copied);
    f("BeforeOpts", BeforeOpts, Authored | Copied);
}
