#include "battle/fight/BattleFightContent.h"
#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/physics/Collider.h"
#include "events/EventData.h"
#include "model/items/ItemData.h"
#include "skills/specialities/SpecialityResFactory.h"
#include "tests/events/Script.h"
#include "tests/events/Told.h"
#include "tests/model/Things.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_explore/items/UIRewardPanel.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Ids = std::vector<int32_t>;

class PeopleTest : public Script
{
protected:
    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
    // The tests read Hp and LifeState through this Ref after a script has run, so it has to be the
    // very data that scripts change, not a copy.
    Ref<NpcRoleData> Her = Tamsin()->NpcData();
    Ref<Told> Tips = StandIn<Told>();
};

TEST_F(PeopleTest, NpcsChangeInSilence)
{
    const int hp = Her->Hp;
    Run(R"({"$type": "ChangeNpcValueOption", "EattrType": "CurrentHp", "ChangeValue": -2})", Tamsin());
    EXPECT_EQ(Her->Hp, hp - 2);
    // No unit is passed, so Run falls back to the well and only TarNpcKey can lead to her.
    // Together with the 2 lost above that makes hp - 3.
    Run(R"({"$type": "ChangeNpcValueOption", "EattrType": "CurrentHp", "ChangeValue": -1,
            "IsKeyFind": true, "TarNpcKey": "tamsin"})");
    EXPECT_EQ(Her->Hp, hp - 3);
    EXPECT_EQ(Her->LifeState(), ELifeState::None);
    EXPECT_THAT(Tips->Take(), IsEmpty());
}

TEST_F(PeopleTest, ScriptsAskHowSheIs)
{
    const std::string dead = R"({"$type": "NpcDeathOption", "Death_Opt": [#dead], "Alive_Opt": [#alive]})",
                      here = R"({"$type": "NpcInHeroRoom", "SameOpts": [#here], "DifferentOpts": [#away]})";
    EXPECT_THAT(Run(dead, Tamsin()), ElementsAre("alive"));
    // Asked of the well, the step runs neither branch, so an empty answer differs from "alive".
    EXPECT_THAT(Run(dead), IsEmpty());
    Her->SetLifeState(ELifeState::Death);
    EXPECT_THAT(Run(dead, Tamsin()), ElementsAre("dead"));
    EXPECT_THAT(Run(here, Tamsin()), ElementsAre("here"));
    // She isn't moved. Switching off the art of the yard is enough to turn the answer from "here"
    // to "away".
    Room("yard")->RoomArt->Owner()->SetActive(false);
    EXPECT_THAT(Run(here, Tamsin()), ElementsAre("away"));
    EXPECT_THAT(
        Run(R"({"$type": "NpcRelationshipCheckOption", "Opts": {"Irrelevant": [#stranger], "Key": [#friend]}})", Tamsin()),
        ElementsAre("stranger"));
}

TEST_F(PeopleTest, ScriptsWakeTraitsInWhoeverHeIs)
{
    // Teaches the hero a trait made up on the spot. The row goes into the sheet before the factory
    // reloads, and the hero gets the id last, when the factory can already know it.
    auto learn = [this](int32_t id, const char* result) {
        auto row = Make<sheets::RoleSpecialitySheet>();
        row->Id = id;
        row->Result = result;
        SheetManager::Instance()->MainSheet->RoleSpecialitySheet.Add(row);
        ResManager::Instance()->SpecialityFactory->Reload();
        Finish(Hero->AddSpeciality({id}, ESpecialityDropTrigger::None, true));
    };
    learn(91, "trigger:OnSpecificEvent,triggertype:1,effect:changeattr,effectparam:1,value:1");
    // The two traits give different amounts, so the gain alone tells which of them woke: 1 for
    // trait 91, 5 for trait 92, 6 if both did.
    learn(92, "trigger:OnSpecificEvent,triggerparam:fog,effect:changeattr,effectparam:1,value:5");
    // Asks for the hero's data anew on both sides of the step instead of using Hero, because
    // ReplaceHeroModelOption further down may put other data in its place. The argument begins
    // with a comma since it is pasted in behind the last field of the JSON object.
    auto gains = [this](const char* event) {
        const int32_t before = BattleHelper::HeroData()->Attribute.STR();
        Run(Format(R"({"$type": "TriggerSpecialityOption", "Trigger": "OnSpecificEvent"{0}})", event));
        return BattleHelper::HeroData()->Attribute.STR() - before;
    };
    EXPECT_EQ(gains(R"(, "Param": "fog")"), 5);
    EXPECT_EQ(gains(""), 1) << "an event without a name";
    EXPECT_EQ(gains(""), 0) << "once";
    Run(R"({"$type": "ReplaceHeroModelOption", "RoleId": 4, "IsInheritAttr": true})");
    Run(R"({"$type": "ResetSpecialityOption"})");
    // Trait 91 had been used up, as the 0 above shows. After the change of model and the reset it
    // gives its 1 again, so the trait came along and its use was forgotten.
    EXPECT_EQ(gains(""), 1);
}

// Gives the well its click script when the village is built, so the path to Tamsin is resolved as
// part of authored map data and not in a step read later.
class PoisonTest : public Script
{
protected:
    PoisonTest()
        : Script(
              R"({"ClickEventContents": [{"$type": "SetRoleAttrOption", "LifeState": "Death", "Others": ["../Tamsin"]}]})")
    {
    }
};

TEST_F(PoisonTest, AThingKillsWhomItNames)
{
    // The unit handed over is the well. Her death can therefore come only through the path in
    // Others.
    Finish(Node("well")->NodeData->MapEventData->ClickEventContents[0]->Enter(Node("well"), true));
    EXPECT_EQ(Tamsin()->NpcData()->LifeState(), ELifeState::Death);
}

TEST_F(PeopleTest, WhatFallsHitsAllWhoStandThere)
{
    Tamsin()->Trans()->SetPosition({0.2f, 0, 0});
    Tamsin()->Owner()->Add<BoxCollider>();
    const std::string fall = R"({"$type": "AreaRoleSetStateOption", "Shape": "Box",
                                 "Option": {"EattrType": "CurrentHp", "ChangeValue": -1}})";
    const int hp = Her->Hp;
    Run(fall);
    EXPECT_EQ(Her->Hp, hp - 1);
    EXPECT_THAT(Errors(), ElementsAre("Tamsin被砸中"));
    // At x 0.2 she was hit and lost 1. At x 3 the same step must leave her at hp - 1, which shows
    // that the area counts and not her being in the village.
    Tamsin()->Trans()->SetPosition({3, 0, 0});
    Run(fall);
    EXPECT_EQ(Her->Hp, hp - 1);
}

// Stands in for the reward panel. Every call starts a new list, so a panel opened with nothing in
// it, {{}}, can be told from one that was not opened, {}.
class Gifts final : public UIRewardPanel
{
public:
    // Records the ids and takes nothing, which is why her bag must still hold three items after
    // each case.
    Task<> ShowReward(std::vector<Ref<ItemData>> items) override
    {
        Offered.emplace_back();
        for (auto& item : items)
            Offered.back().push_back(item->Id);
        return {};
    }
    std::vector<Ids> Offered;
};

TEST_F(PeopleTest, NobodyGrabsWhatCannotBeGrabbed)
{
    auto gifts = StandIn<Gifts>();
    // She carries 4001, 1002 and 5001. With Num 3, item 1002 is held back, while Num -1 offers it
    // too. Named items come in the order of the request: 5001, 1002, 5001, 4001 shrinks to 5001,
    // 4001, because she has a single 5001 and 1002 is again left out. An item she doesn't carry
    // opens no panel at all.
    const std::pair<const char*, std::vector<Ids>> cases[] = {
        {R"({"$type": "SleightOfHandOption", "Num": 3})", {{4001, 5001}}},
        {R"({"$type": "SleightOfHandOption"})", {}},
        {R"({"$type": "SleightOfHandOption", "Num": -1})", {{4001, 1002, 5001}}},
        {R"({"$type": "StealItemOption", "Items": [5001, 1002, 5001, 4001]})", {{5001, 4001}}},
        {R"({"$type": "StealItemOption", "RoleKey": "tamsin", "Items": [2001]})", {}},
    };
    for (auto& [step, offered] : cases) {
        // Bag and weapons are set up anew for each case, so that no case depends on what the one
        // before did to them.
        Her->BagItems.clear();
        for (auto id : {4001, 1002, 5001})
            Finish(Her->AddItem(id, ""));
        Her->Weapons.clear();
        // Fixes the random answers for this one step. They are withdrawn right after it, so that
        // none is left over for the next case or for the sneaking below.
        BattleHelper::Record()->Random.Answer({0, 0});
        Run(step, Tamsin());
        BattleHelper::Record()->Random.Answer({});
        // Takes the lists out and leaves Offered empty, otherwise the next case would see this
        // one's offers as well.
        EXPECT_EQ(std::exchange(gifts->Offered, {}), offered) << step;
        EXPECT_EQ(Her->BagItems.size(), 3) << step << ": the player has left it all with her";
    }
    const auto hp = Her->Hp;
    EXPECT_THAT(Run(R"({"$type": "SneakOption"})", Tamsin()), IsEmpty());
    EXPECT_LT(Her->Hp, hp);
    // Without any battle skill he has nothing to strike with, and the step reports that a
    // bare-handed attack is impossible.
    Hero->BattleSkills.clear();
    Run(R"({"$type": "SneakOption"})", Tamsin());
    EXPECT_THAT(Errors(), ElementsAre("无法进行徒手攻击"));
}

TEST_F(PeopleTest, WhatTheEndOfAFightBeginsComesAfterIt)
{
    auto world = GameWorld::Instance();
    for (auto* step : {R"({"$type": "EnterFightOption", "BattleId": 1, "Suc_Opt": [#won]})",
                       R"({"$type": "BattleOption", "BattleId": 1, "IsUseNpcData": true})"}) {
        // Poses as a fight that is decided but not yet wound up: there is a result, and the world
        // still waits for the check of its end. A step that starts a battle now has to return
        // without replacing this fight.
        auto first = world->FightContent = Make<BattleFightContent>();
        first->CurrentResult = EFightResult::HeroWin;
        world->IsWaitBattleOverCheck = true;
        Run(step, Tamsin());
        EXPECT_EQ(world->FightContent, first);
        EXPECT_THAT(Words(), IsEmpty()) << "nobody has fought yet";
        // Clearing both is what lets the postponed fight begin. The flag turns true again once
        // that fight is under way, and this is what Until waits for.
        world->FightContent = nullptr;
        world->IsWaitBattleOverCheck = false;
        Until([&] { return world->IsWaitBattleOverCheck; });
        EXPECT_THAT(world->FightContent->CreateInfo->Enemeys, ElementsAre(Tamsin()->Role));
        world->FightContent->CurrentResult = EFightResult::HeroWin;
        Finish(world->ExitBattle());
        world->IsWaitBattleOverCheck = false;
        // Gives whatever follows the victory time to run, then throws its words away.
        // EnterFightOption may leave "won", which would spoil the check for silence in the next
        // round.
        Frames(5);
        Words();
    }
    Errors(); // there is no stage to fight on
}

TEST_F(PeopleTest, OfSeveralFightsThatAnEndBeginsNoneIsLeftOut)
{
    auto world = GameWorld::Instance();
    world->FightContent = Make<BattleFightContent>();
    world->FightContent->CurrentResult = EFightResult::HeroWin;
    world->IsWaitBattleOverCheck = true;
    // Both steps return while the first fight is still pending, so two battles are waiting before
    // either could start.
    for (auto* monsters : {"[2]", "[4]"})
        Run(std::string(R"({"$type": "BattleOption", "BattleId": 1, "Monsters": )") + monsters + "}");
    Ids fought;
    for (int fight = 0; fight < 2; ++fight) {
        // In the first round this removes the made-up fight, in the second the one just won. Each
        // time exactly one waiting battle may follow, in the order they were asked for: 2, then 4.
        world->FightContent = nullptr;
        world->IsWaitBattleOverCheck = false;
        Until([&] { return world->IsWaitBattleOverCheck; });
        fought.push_back(world->FightContent->CreateInfo->Enemeys.front()->Data->Id);
        world->FightContent->CurrentResult = EFightResult::HeroWin;
        Finish(world->ExitBattle());
    }
    world->IsWaitBattleOverCheck = false;
    EXPECT_THAT(fought, ElementsAre(2, 4));
    Errors(); // there is no stage to fight on
}

TEST_F(PeopleTest, AfterTheBattleTheScriptGoesOnByItsOutcome)
{
    auto world = GameWorld::Instance();
    // Plays a battle step to its end with the given result and returns the ids of the enemies. The
    // step is entered without waiting for it, since it can't finish until the fight has a result.
    auto fight = [&](const std::string& step, const Ref<MapUnitElement>& unit, EFightResult result) {
        auto running = Read<BaseOption>(step)->Enter(unit, true);
        // A step that starts no battle never sets the flag. The second condition ends the wait
        // then, and the list stays empty.
        Until([&] { return world->IsWaitBattleOverCheck || running.IsDone(); });
        Ids enemies;
        if (world->FightContent) {
            // The enemies are noted before ExitBattle, while the content of this fight is still at
            // hand.
            for (auto& enemy : world->FightContent->CreateInfo->Enemeys)
                enemies.push_back(enemy->Data->Id);
            world->FightContent->CurrentResult = result;
            Finish(world->ExitBattle());
            world->IsWaitBattleOverCheck = false;
            world->FightResult = EFightResult::None; // the next one has begun already
        }
        Finish(std::move(running));
        return enemies;
    };
    const std::string ends = R"("Suc_Opt": [#won], "Fail_Opt": [#lost]})";
    const std::string enter = R"({"$type": "EnterFightOption", )";
    EXPECT_THAT(fight(enter + ends, Tamsin(), EFightResult::HeroWin), ElementsAre(3));
    EXPECT_THAT(Words(), ElementsAre("won"));
    // Monsters by id come first, then people by key: 2, 2 and Tamsin, who is 3. The lost fight has
    // to take Fail_Opt.
    EXPECT_THAT(fight(enter + R"("CustomBattleCotent": true, "MonsterCfgIds": [2, 2], "EnemyKeys": ["tamsin"], )" + ends,
                      Tamsin(), EFightResult::EnemeyWin),
                ElementsAre(2, 2, 3));
    EXPECT_THAT(Words(), ElementsAre("lost"));
    EXPECT_THAT(fight(enter + R"("CustomBattleCotent": true, "MonsterCfgIds": [2], "IsCustomPlayContent": true,
                    "PlayKeys": ["tamsin"]})",
                      Tamsin(), EFightResult::HeroWin),
                ElementsAre(2))
        << "she is on his side";
    // The well is nobody to fight with, so naming no enemy starts nothing, whereas the same step
    // on Tamsin makes her the enemy.
    EXPECT_THAT(fight(enter + ends, Node("well"), EFightResult::HeroWin), IsEmpty());
    Errors(); // the music of battles isn't there yet

    // A battle that can't begin isn't the last one over again.
    fight(enter + ends, Tamsin(), EFightResult::HeroWin);
    Words();
    // The fight before was won. If its result were still used, "won" would turn up here although
    // battle 77 has no configuration.
    EXPECT_THAT(fight(enter + R"("BattleId": 77, )" + ends, Tamsin(), EFightResult::HeroWin), IsEmpty());
    EXPECT_THAT(Words(), IsEmpty());
    EXPECT_THAT(Errors(), ElementsAre("找不到配置", "错误的战斗结果"));

    const std::string battle = R"({"$type": "BattleOption", "BattleId": 1, )";
    EXPECT_THAT(fight(battle + R"("Monsters": [2]})", Tamsin(), EFightResult::HeroWin), ElementsAre(2));
    // IsUseNpcData outweighs the list of monsters: she is fought instead of monster 2.
    EXPECT_THAT(fight(battle + R"("Monsters": [2], "IsUseNpcData": true})", Tamsin(), EFightResult::HeroWin),
                ElementsAre(3));
    EXPECT_THAT(fight(battle + R"("RoleKey": "nobody"})", Tamsin(), EFightResult::HeroWin), IsEmpty());
    EXPECT_THAT(Errors(), Contains("错误的战斗数据"));
}

class Wizard final : public UICreateCharacterPanel
{
public:
    // Sets the two flags and creates no hero, so the step can go on only when the test changes one
    // of them.
    void Open(const Ref<HeroRoleData>&) override
    {
        IsOpen = true;
        IsOver = false;
    }
};

// Also when everything is closed on the way to the title.
TEST_F(PeopleTest, TheScriptWaitsForTheNewInvestigator)
{
    auto panel = StandIn<Wizard>();
    // Either flag alone has to end the wait. Open leaves IsOpen true and IsOver false, so flipping
    // means "over" in the first round and "closed" in the second; the second Open sets both back.
    for (bool Wizard::* end : {&Wizard::IsOver, &Wizard::IsOpen}) {
        auto step = Read<BaseOption>(R"({"$type": "CreateHeroOption"})")->Enter(Node("well"), true);
        Frames(3);
        EXPECT_FALSE(step.IsDone());
        panel.Raw()->*end = !(panel.Raw()->*end);
        Frames(2);
        EXPECT_TRUE(step.IsDone());
    }
}

} // namespace
