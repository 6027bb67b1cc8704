/*
 * Checks a town in which resting, or dying, leads back to the recorded beginning of the day.
 * EnterTownSendRecord stores that beginning; TownsendRestOption tells the evening, restores what
 * was stored, carries the memories over and tells the morning. The tests change people and record
 * between these steps and then see what was reset and what was kept. The restored world has new
 * objects, so hero, record and people are fetched again after each rest.
 */
#include "core/objects/ResManager.h"
#include "core/sheets/SkillSheets.h"
#include "engine/files/SaveFiles.h"
#include "events/MapEventHelper.h"
#include "map/levels/LevelModules_Townsend.h"
#include "map/people/BaseAI.h"
#include "skills/specialities/SpecialityData.h"
#include "skills/specialities/SpecialityResFactory.h"
#include "tests/events/Script.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A place where every day is the same one.
class TownsendTest : public Script
{
protected:
    // Both arguments are pieces of JSON put in as they are, so morning may hold several steps
    // separated by commas.
    explicit TownsendTest(const std::string& well = "{}", const std::string& morning = "#morning")
        : Script(well, "{}",
                 R"({"$type": "LevelModules_Townsend", "RestList": [#evening], "NoAnimRestList": [#nap],
            "NewList": [)" +
                     morning + "]}")
    {
        // Gives the room for the dead the content of the parlour, so that there is something to
        // load when the hero dies.
        Resources::Give("GameModule/Common/Prefabs/Room_Die.json", *Resources::ReadText("Rooms/Parlour.json"));
    }
};

TEST_F(TownsendTest, OnlyMemoriesOutliveTheDay)
{
    Tamsin()->AI = Read<BaseAI>(R"({"$type": "RoleAI_Horn"})");
    // Reading creates the AI without its person, so the link is set by hand.
    Tamsin()->AI->Self = Tamsin();
    // The beginning of the day is stored here. What is changed below comes later, and survives a
    // rest only if it counts as a memory.
    Cast<LevelModules_Townsend>(BattleHelper::Record()->LevelModule())->EnterTownSendRecord();
    Tamsin()->CurrentRecordData->RecordSigns = {"warned"};
    Tamsin()->Owner()->SetActive(false);
    BattleHelper::HeroData()->Hp = 1;
    BattleHelper::Record()->GameTime = 20;
    BattleHelper::HeroData()->Info.ClueRecords = {{"bell", ""}};
    const int32_t trait = SheetManager::Instance()->MainSheet->RoleSpecialitySheet.begin()->Raw()->Id;
    const Ref<RoleData> people[] = {BattleHelper::HeroData(), Tamsin()->NpcData()};
    for (auto& role : people)
        if (!role->HaveSpeciality(trait))
            Finish(role->AddSpeciality({trait}, ESpecialityDropTrigger::None, true));
    EXPECT_THAT(Run(R"({"$type": "TownsendRestOption"})"), ElementsAre("evening", "morning"));
    EXPECT_GT(BattleHelper::HeroData()->Hp, 1u);
    EXPECT_EQ(BattleHelper::Record()->GameTime, 0);
    EXPECT_EQ(BattleHelper::HeroData()->Info.ClueRecords.size(), 1);
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "yard");
    EXPECT_THAT(Tamsin()->CurrentRecordData->RecordSigns, ElementsAre("warned"));
    EXPECT_FALSE(Tamsin()->Owner()->IsActive());
    // Asked for again, because the people from before the rest are gone. A trait carried over must
    // belong to the new person and not to the old one.
    for (auto& role : {Ref<RoleData>(BattleHelper::HeroData()), Ref<RoleData>(Tamsin()->NpcData())})
        EXPECT_EQ(role->Specialities.At(trait).at(0)->Owner, role) << "or it does nothing any more";
    // IsNoAnim chooses NoAnimRestList for the evening. The morning stays the same.
    EXPECT_THAT(Run(R"({"$type": "TownsendRestOption", "IsNoAnim": true})"), ElementsAre("nap", "morning"));
}

TEST_F(TownsendTest, ATraitOfTheDayBeforeStillGivesWhatItGave)
{
    for (int32_t id : {91, 92, 93}) {
        auto row = Make<sheets::RoleSpecialitySheet>();
        row->Id = id;
        row->Result = "triggertype:1,effect:changeattr,effectparam:1,value:5";
        SheetManager::Instance()->MainSheet->RoleSpecialitySheet.Add(row);
    }
    // The rows were added after the start, so the factory has to read the sheet again before it
    // can make these traits.
    ResManager::Instance()->SpecialityFactory->Reload();
    auto strength = [] { return BattleHelper::HeroData()->Attribute.STR(); };
    const int32_t own = strength();
    Finish(BattleHelper::HeroData()->AddSpeciality({93}, ESpecialityDropTrigger::None, true));
    // At this moment he has 93 and not yet 91. Afterwards it is the other way round, so each of
    // the two is known to one side alone.
    Cast<LevelModules_Townsend>(BattleHelper::Record()->LevelModule())->EnterTownSendRecord();
    Finish(BattleHelper::HeroData()->RemoveSpeciality(93));
    Finish(BattleHelper::HeroData()->AddSpeciality({91}, ESpecialityDropTrigger::None, true));
    // Access by key creates an entry without a trait. It has to be carried over without harm and
    // adds nothing.
    BattleHelper::HeroData()->Specialities[92]; // he was still reading about it
    for (int day = 0; day < 2; ++day) {
        Run(R"({"$type": "TownsendRestOption"})");
        // 93 comes back with the stored day and 91 is carried over: 5 + 5 = 10. The second day and
        // the loads show that neither is added twice or lost.
        EXPECT_EQ(strength(), own + 10);
        SaveAndLoad();
        EXPECT_EQ(strength(), own + 10);
    }
    Finish(BattleHelper::HeroData()->ClearSpeciality());
    // What was added can be taken off completely, so nothing of it has slipped into his own value.
    EXPECT_EQ(strength(), own);
}

TEST_F(TownsendTest, DeathIsOneMoreMorning)
{
    // At 0 he dies without a rest. The evening is therefore not told, and the game goes on instead
    // of ending.
    BattleHelper::HeroData()->SetSan(0);
    Seconds(5);
    EXPECT_EQ(GameWorld::Instance()->GameworldState, EGameworldState::None);
    EXPECT_THAT(Words(), ElementsAre("morning"));
    EXPECT_GT(BattleHelper::HeroData()->San(), 0);
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "yard");
    EXPECT_TRUE(BattleHelper::MapHero()->IsEnableControl());
    EXPECT_THAT(Errors(), ElementsAre("汤森镇死亡重置"));
}

class SlowMorningTest : public TownsendTest
{
protected:
    SlowMorningTest()
        : TownsendTest(
              R"({"Triggers": [{"Type": "EnterRoom", "Funcs": [{"$type": "DelayOption", "Duration": 2}, #seen]}]})",
              R"(#morning, {"$type": "DelayOption", "Duration": 2}, #noon)")
    {
        // Entering the room starts a delay of two seconds and then tells something. Three seconds
        // let this pass, and reading the words empties the list for the test.
        Seconds(3); // of the first day
        Words();
    }
};

TEST_F(SlowMorningTest, WhatADayBeginsEndsWithItsStory)
{
    // Kept as text, so that it can be read back after the world it was taken from has gone.
    const auto saved = SavedTree::Write(BattleHelper::Record()->Owner()).Print();
    for (bool isLoaded : {true, false}) {
        Forget(Read<BaseOption>(R"({"$type": "TownsendRestOption"})")->Enter(Node("well"), true));
        // Each call of Words takes away what was told, so its result is kept for both conditions.
        // When morning is the last word, the story is in its delay and noon is still to come.
        Until([] {
            const auto words = Words();
            return !words.empty() && words.back() == "morning";
        });
        // The day is broken off in two ways. Loading comes first, since the other one leaves no
        // world for another pass.
        if (isLoaded)
            Finish(SaveManager::Exchange(SavedTree(Value::Parse(saved))));
        else
            GameWorld::DestroyInstance();
        Seconds(1);
        EXPECT_FALSE(MapEventHelper::Telling::IsAny()) << "or nothing is saved";
        Seconds(3);
        // Four seconds have passed since then, more than the delay of two. Had the old story lived
        // on, noon would have been told by now.
        EXPECT_THAT(Words(), IsEmpty());
        EXPECT_EQ(GameWorld::HasInstance(), isLoaded);
    }
}

TEST_F(TownsendTest, ALostMorningLeavesTheDayAsItIs)
{
    auto town = Cast<LevelModules_Townsend>(BattleHelper::Record()->LevelModule());
    // Without the stored day there is nothing to return to. The evening is still told, but the
    // world stays the same object and no morning follows.
    SaveFiles::Delete(town->GetSaveFileName());
    auto world = BattleHelper::Record();
    EXPECT_THAT(Run(R"({"$type": "TownsendRestOption"})"), ElementsAre("evening"));
    EXPECT_EQ(BattleHelper::Record(), world);
    EXPECT_THAT(Errors(), Contains(HasSubstr("nobody remembers")));
}

} // namespace
