/*
 * Checks what a door asks of whoever wants to pass, and what it remembers: keys, picking, forcing,
 * the price in action power, refusals, and who follows through it. The fixture replaces the panels
 * that would wait for a player and begins in the yard, whose door leads to the parlour. Offer and
 * Price read the door's last option, Choose and Try carry it out; the options are asked for anew
 * on each call, so a change to the door shows at once. Tests that pass more than once bring the
 * hero back through the parlour door first.
 */
#include "battle/dice/UIDicePanel.h"
#include "core/config/BattleConfig.h"
#include "model/items/ItemData.h"
#include "model/records/UnitRecordData.h"
#include "services/LocalizationManager.h"
#include "tests/Panels.h"
#include "tests/core/Script.h"
#include "tests/map/Village.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Rolls nothing: the result is whatever the test has put into Next, a failure unless it says
// otherwise. RolledOn keeps the name of what was tested, which tells picking from forcing.
class Dice final : public UIDicePanel
{
public:
    Task<> Roll(EDiceShowType, CheckDiceData check, bool, EDiceResult, int) override
    {
        RolledOn = check.TypeName;
        CurrentResult = Next;
        return {};
    }
    std::string RolledOn;
    EDiceResult Next = EDiceResult::Fail;
};

// Notes each text and returns at once, so no test has to press a button to go on.
class Messages final : public UIMsgConfirmPanel
{
public:
    Task<> Show(std::string text) override
    {
        Shown.push_back(text);
        return {};
    }
    std::vector<std::string> Shown;
};

// Opens nothing, so that a change in the hero's values brings no panel that a test would have to
// wait for.
class Tips final : public UIRoleChangeInfoTipPanel
{
public:
    Task<> Open(Ref<ChangeInfoData>, bool) override { return {}; }
};

class BattleArtRoomDoorTest : public Village
{
protected:
    BattleArtRoomDoorTest()
    {
        // Both are put in place before Begin, so the world finds them from its first moment.
        StandIn<Tips>();
        StandIn<UIOptionOperationPanel>();
        Begin();
    }
    // What the door offers: "unlock", "enter", or nothing.
    static std::string Offer()
    {
        // The last option decides, and whatever isn't the unlock text counts as "enter". Where a
        // door can be forced as well, "enter" alone doesn't prove that it is open, so such a test
        // counts the options too.
        auto options = Door("yard door")->GetOptions()->Options;
        if (options.empty())
            return "";
        return options.back().OptionName == Localized("common_door_unlock") ? "unlock" : "enter";
    }
    // Needs a door with at least one option, as do Choose and Try. The text is empty when there is
    // nothing to pay.
    static std::string Price() { return Door("yard door")->GetOptions()->Options.back().OptionDes.FirstDes; }
    void Choose() { Finish(Door("yard door")->GetOptions()->Options.back().Callback()); }
    // Tries the lock, and takes his time to read what has come of it.
    std::string Try()
    {
        auto attempt = Door("yard door")->GetOptions()->Options.back().Callback();
        Seconds(5);
        auto words = ReadText("UIMsgHintPanel");
        Finish(UIMsgHintPanel::Instance()->Close());
        Finish(std::move(attempt));
        return words;
    }
    static int32_t Power() { return BattleHelper::HeroData()->StagePower; }
};

TEST_F(BattleArtRoomDoorTest, OpensToWhoeverHasWhatItAsksFor)
{
    struct Case
    {
        ENodeLock Lock;
        int32_t Item;
        bool HasItem;
        std::string Offer;
    };
    for (auto& [lock, item, hasItem, offer] : {
             // An item of 0 means that none is asked for: OnlyKey then lets everybody in, while
             // OnlyKeyOrSkill still wants the skill. When 2001 is asked for and missing, the first
             // offers nothing and the second the lock.
             Case{ENodeLock::None, 0, false, "enter"},
             {ENodeLock::OnlyKey, 2001, false, ""},
             {ENodeLock::OnlyKey, 2001, true, "enter"},
             {ENodeLock::OnlyKey, 0, false, "enter"},
             {ENodeLock::OnlyKeyOrSkill, 2001, true, "enter"},
             {ENodeLock::OnlyKeyOrSkill, 2001, false, "unlock"},
             {ENodeLock::OnlyKeyOrSkill, 0, false, "unlock"},
         }) {
        Door("yard door")->LockValue = lock;
        Door("yard door")->IsNeedItemId = item;
        // Emptied for each case, or the key of the third would still be there in the fourth.
        BattleHelper::HeroData()->BagItems.clear();
        if (hasItem)
            BattleHelper::HeroData()->BagItems = {Make<ItemData>(2001)};
        EXPECT_EQ(Offer(), offer) << EnumText(lock) << item << hasItem;
    }
}

TEST_F(BattleArtRoomDoorTest, AKeyOpensALockOnce)
{
    int turns = 0;
    auto door = Door("yard door");
    door->LockValue = ENodeLock::OnlyKeyOrSkill;
    door->IsNeedItemId = 2001;
    door->KeyOpts = {Make<Step>([&] { ++turns; })};
    BattleHelper::HeroData()->BagItems = {Make<ItemData>(2001)};
    for (int way = 0; way < 2; ++way) {
        Choose();
        // Back to the yard, so that the second round goes through the same door in the same
        // direction.
        Finish(Door("parlour door")->EnterRoom(BattleHelper::MapHero()));
    }
    EXPECT_EQ(turns, 1);
    BattleHelper::HeroData()->BagItems.clear();
    EXPECT_EQ(Offer(), "enter") << "nobody has locked it again";
}

TEST_F(BattleArtRoomDoorTest, TellsWhyItStaysShutEachTimeSomebodyComes)
{
    int refusals = 0;
    Door("yard door")->Checks = {Make<Check>(false)};
    Door("yard door")->FailOpts = {Make<Step>([&] { ++refusals; })};
    for (int visit = 1; visit <= 2; ++visit) {
        Door("yard door")->EnterNode();
        // Offer is asked twice on purpose: the refusal runs once for each EnterNode, not once for
        // each look at the options.
        EXPECT_EQ(Offer() + Offer(), "") << "he is still there, as after a fight";
        EXPECT_EQ(refusals, visit);
    }
}

TEST_F(BattleArtRoomDoorTest, PickingTheLockIsTiringAndLastsForEver)
{
    auto dice = StandIn<Dice>();
    auto messages = StandIn<Messages>();
    StandIn<UIMsgHintPanel>();
    Door("yard door")->LockValue = ENodeLock::OnlyKeyOrSkill;
    BattleHelper::HeroData()->StagePower = 0;
    Choose();
    EXPECT_THAT(messages->Shown, ElementsAre("common_actionpowner_nopower"));
    BattleHelper::HeroData()->StagePower = 3;
    EXPECT_TRUE(Door("yard door")->GetOptions()->Options.back().IsSkillBtn);
    EXPECT_EQ(Try(), Localized("common_door_unlock_lost"));
    EXPECT_EQ(dice->RolledOn, BattleHelper::GetLocalization(EExploreSkill::SleightOfHand));
    EXPECT_EQ(Offer(), "unlock");
    // An attempt costs one, whether it fails or not: 3 becomes 2 here and 1 after the success
    // below.
    EXPECT_EQ(Power(), 2);
    dice->Next = EDiceResult::GreatSuccess;
    EXPECT_EQ(Try(), Localized("common_door_unlock_won"));
    EXPECT_EQ(Offer(), "enter");
    EXPECT_EQ(Power(), 1);
    SaveAndLoad();
    // The lock is put on again, and the door still offers the way in: that it was picked is
    // remembered apart from LockValue, and saved.
    Door("yard door")->LockValue = ENodeLock::OnlyKeyOrSkill;
    EXPECT_EQ(Offer(), "enter");
}

TEST_F(BattleArtRoomDoorTest, ForcingItHurtsUntilItIsOpenForGood)
{
    auto dice = StandIn<Dice>();
    StandIn<UIMsgHintPanel>();
    auto lock = [] {
        Door("yard door")->LockValue = ENodeLock::OnlyKeyOrSkill;
        Door("yard door")->CanForce = true;
    };
    lock();
    auto hero = BattleHelper::HeroData();
    hero->Hp = 3;
    // From 3 a failure takes one each time, 2 and then 1, and there it stops.
    for (uint32_t left : {2, 1, 1}) {
        EXPECT_EQ(Try(), Localized("common_door_force_lost"));
        EXPECT_EQ(hero->Hp, left) << "nobody dies of a door";
    }
    // Strength, not sleight of hand: where both are possible, forcing is the last option, the one
    // that Try takes.
    EXPECT_EQ(dice->RolledOn, BattleHelper::GetLocalization(EHeroAttribute::STR, true));
    dice->Next = EDiceResult::Success;
    EXPECT_EQ(Try(), Localized("common_door_force_won"));
    EXPECT_EQ(hero->Hp, 1u);
    EXPECT_EQ(Power(), 1);
    // Once in the same world and once after a load; the lock is put on again both times, so only
    // the memory of the forced door can keep it open.
    for (bool isLoaded : {false, true}) {
        if (isLoaded)
            SaveAndLoad();
        lock();
        EXPECT_EQ(Door("yard door")->GetOptions()->Options.size(), 1u) << "nothing is left to pick or to force";
        EXPECT_EQ(Offer(), "enter");
    }
}

TEST_F(BattleArtRoomDoorTest, TheWayThroughIsPaidOnce)
{
    StandIn<Messages>();
    auto door = Door("yard door");
    std::vector<std::string> rooms;
    // One of the two lists runs while he is still in the yard, the other when he is in the
    // parlour. Look notes only the room, so the test doesn't say which list is which.
    auto look = [&] { rooms.push_back(BattleHelper::MapHero()->RoomKey); };
    door->AfterOpts = {Make<Step>(look)};
    door->BeforeOpts = {Make<Step>(look)};
    for (auto lock : {ENodeLock::None, ENodeLock::OnlyKey}) {
        // Forgets that the way was paid in the round before; otherwise the second lock would find
        // nothing left to pay.
        door->CurrentRecordData->DynamicDataMap.Clear();
        door->LockValue = lock;
        door->ConsumeActionPower = 3;
        BattleHelper::HeroData()->StagePower = 5;
        EXPECT_EQ(Price(), Format(Localized("ui_enterdoor_useactionpower"), 3));
        Choose();
        // 5 less 3. The second passage below leaves it at 2.
        EXPECT_EQ(Power(), 2);
        EXPECT_EQ(Price(), "");
        EXPECT_EQ(BattleHelper::MapHero()->Trans()->Position(), Door("parlour door")->Trans()->Position());
        Finish(Door("parlour door")->EnterRoom(BattleHelper::MapHero()));
        Choose();
        EXPECT_EQ(Power(), 2);
        EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::None);
        Finish(Door("parlour door")->EnterRoom(BattleHelper::MapHero()));
    }
    EXPECT_THAT(std::vector(rooms.begin(), rooms.begin() + 2), ElementsAre("yard", "parlour"));
}

TEST_F(BattleArtRoomDoorTest, WhoeverComesInLooksIntoTheRoom)
{
    BattleHelper::MapHero()->Dir = ERoleDir::Right;
    // Neither left nor right, so the test also fails if the step doesn't run.
    ERoleDir met = ERoleDir::Fixed;
    Door("yard door")->BeforeOpts = {Make<Step>([&] { met = BattleHelper::MapHero()->Dir; })};
    Choose();
    EXPECT_EQ(met, ERoleDir::Left);
}

TEST_F(BattleArtRoomDoorTest, LeadsDownFromAGallery)
{
    Door("yard door")->SeekerLayer = ESeekerType::Hight;
    BattleHelper::MapHero()->SetSeekerLayer(ESeekerType::Hight);
    Choose();
    // A graph in the new room means that he was put on a floor it has, although he came from the
    // upper one.
    EXPECT_TRUE(BattleHelper::MapHero()->GetPathGraph());
}

TEST_F(BattleArtRoomDoorTest, NobodyStopsInADoorToWhereTheHeroHasNeverBeen)
{
    auto tamsin = Tamsin();
    Finish(Door("yard door")->EnterRoom(tamsin));
    EXPECT_EQ(tamsin->RoomKey, "parlour");
    EXPECT_GT(Distance(tamsin->Trans()->Position(), Door("parlour door")->Trans()->Position()), 0.6f);
}

TEST_F(BattleArtRoomDoorTest, ADoorToNowhereStaysShut)
{
    Door("yard door")->TargetKey = "cellar door";
    EXPECT_EQ(Offer(), "");
    // Asking for the options is enough to log the error; going through the door afterwards leaves
    // him where he is.
    EXPECT_THAT(Errors(), ElementsAre("找不到门对象：cellar door"));
    Finish(Door("yard door")->EnterRoom(BattleHelper::MapHero()));
    EXPECT_EQ(BattleHelper::MapHero()->RoomKey, "yard");
}

// Only whoever is after him, and near enough.
TEST_F(BattleArtRoomDoorTest, ThoseWhoChaseSomebodyFollowThroughTheDoor)
{
    auto tamsin = Tamsin();
    // Matters only at the end, when she has followed and must have found a floor in the parlour.
    tamsin->SetSeekerLayer(ESeekerType::Hight);
    Finish(BattleHelper::MapHero()->EnterRoom(Room("parlour"), {}, false));
    struct Case
    {
        float Away;
        EAlertState State;
        ENpcType Type;
        bool IsQuiet, Comes;
    };
    // The first four cases each miss one condition: too far at 1.6, not alert, no enemy, a door
    // that draws nobody. The last meets them all and has to stay last, since it takes her out of
    // the yard.
    for (auto& [away, state, type, isQuiet, comes] : {
             Case{1.6f, EAlertState::Alert, ENpcType::Enemey, false, false},
             {1.5f, EAlertState::Wait, ENpcType::Enemey, false, false},
             {1.5f, EAlertState::Alert, ENpcType::Npc, false, false},
             {1.5f, EAlertState::Alert, ENpcType::Enemey, true, false},
             {1.5f, EAlertState::Alert, ENpcType::Enemey, false, true},
         }) {
        tamsin->Trans()->SetPosition(Door("yard door")->Trans()->Position() - Vec3(away, 0, 0));
        tamsin->CurrentState = state;
        tamsin->NpcType = type;
        // Set on the parlour door, the one on the hero's side, which is also the one he leaves
        // below; she stands at its counterpart in the yard.
        Door("parlour door")->IsNoAttractEnemey = isQuiet;
        Door("parlour door")->LeaveNode();
        Frames(3);
        EXPECT_EQ(tamsin->RoomKey == "parlour", comes) << away << EnumText(state) << EnumText(type) << isQuiet;
    }
    EXPECT_TRUE(tamsin->GetPathGraph()) << "down from a gallery";
}

} // namespace
