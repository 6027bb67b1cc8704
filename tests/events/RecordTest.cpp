/*
 * Checks the steps that write, delete and read records, and what follows from them: triggers,
 * clues, rests, automatic saves and the end of a stage. The well carries triggers that leave a
 * word, so the words returned by Run show whether a change was announced. The records themselves
 * are read back through RecordHelper. Within a test the order of steps matters, since later ones
 * build on the records left by earlier ones.
 */
#include "core/config/BattleConfig.h"
#include "map/people/BaseAI.h"
#include "model/records/ChangeInfoData.h"
#include "model/records/GameAchievement.h"
#include "model/records/RecordHelper.h"
#include "tests/events/Script.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Remembers what the player was told.
class Tips final : public UIRoleChangeInfoTipPanel
{
public:
    Task<> Open(Ref<ChangeInfoData> tip, bool) override
    {
        Shown.push_back(tip);
        return {};
    }
    std::vector<Ref<ChangeInfoData>> Shown;
};

// Lets the well leave "heard" when the plot changes and "woke" after a rest, so one word stands
// for one announcement.
class RecordTest : public Script
{
protected:
    RecordTest()
        : Script(R"({"Triggers": [{"Type": "PlotChange", "Funcs": [#heard]}, {"Type": "AfterRest", "Funcs": [#woke]}]})")
    {
    }
    // Reads from the well, which is also the unit Run uses by default. -1 means that there is no
    // record, which keeps a deleted one apart from one whose value is 0.
    static float Value(const std::string& key, ERecordType type = ERecordType::World)
    {
        auto record = RecordHelper::LoadRecord(key, type, Node("well"));
        return record ? record->Value : -1;
    }
};

TEST_F(RecordTest, WhatTheWorldMayKnowIsToldToEverybody)
{
    // The cases run in this order on the same records. Writing "seen" again is no news, yet a
    // random draw is announced both times although it gives 5 twice. Records of an element aren't
    // announced, nor is deleting what was never there. The step that deletes several has
    // RecordType Element, so it removes "used" and leaves "seen" alone.
    const std::pair<std::string, bool> cases[] = {
        {R"({"$type": "SaveRecordOption", "WorldKey": "seen"})", true},
        {R"({"$type": "SaveRecordOption", "RecordType": "Element", "ElementKey": "used"})", false},
        {R"({"$type": "SaveRecordOption", "WorldKey": "seen"})", false},
        {R"({"$type": "SaveRecordOption", "WorldKey": "drawn", "Result": "Random", "RandomList": [5]})", true},
        {R"({"$type": "SaveRecordOption", "WorldKey": "drawn", "Result": "Random", "RandomList": [5]})", true},
        {R"({"$type": "DeleteRecordOption", "WorldKey": "never written"})", false},
        {R"({"$type": "DeleteMutiRecordOption", "RecordType": "Element", "ElementKeys": ["used"], "WorldKeys": ["seen"]})",
         false},
        {R"({"$type": "SetClueStateOption", "ClueKey": "bell"})", true},
        {R"({"$type": "SetClueStateOption", "ClueKey": "bell"})", false},
    };
    for (auto& [step, isTold] : cases)
        EXPECT_EQ(Run(step).size(), isTold ? 1 : 0) << step;
    EXPECT_EQ(Value("seen"), 0) << "it was not the world's records that were to go";
    EXPECT_EQ(Value("used", ERecordType::Element), -1);
}

TEST_F(RecordTest, RecordsCountUpToTheirLastValue)
{
    // The first two draws give 5. The third reaches RecordCount and writes FinalFixedValue, 9, and
    // the fourth leaves it at that.
    const std::string draw = R"({"$type": "SaveRecordOption", "WorldKey": "draw", "Result": "Random", "RandomList": [5],
        "RecordCount": 3, "FinalFixedValue": 9})";
    std::vector<float> values;
    for (int i = 0; i < 4; ++i) {
        Run(draw);
        values.push_back(Value("draw"));
    }
    EXPECT_THAT(values, ElementsAre(5, 5, 9, 9));
    BattleHelper::Record()->GameTime = 7.5f;
    Run(R"({"$type": "SaveRecordOption", "WorldKey": "when", "Result": "GameTime"})");
    EXPECT_EQ(Value("when"), 7.5f);
    const std::string choose = R"({"$type": "SwitchOption", "RecordType": "World", "WorldKey": "when",
        "SwitchDict": {"7": #seven, "-1": #less}})";
    EXPECT_THAT(Run(choose), ElementsAre("seven"));
    // Changes the stored record directly. The fraction is cut off towards zero when a case is
    // chosen: 7.5 finds "7" and -1.5 finds "-1", where rounding down would look for "-2".
    RecordHelper::LoadRecord("when", ERecordType::World, nullptr)->Value = -1.5f;
    EXPECT_THAT(Run(choose), ElementsAre("less"));
}

TEST_F(RecordTest, AClueIsFoundOnce)
{
    auto tips = StandIn<Tips>();
    auto luck = [] { return BattleHelper::GetAttrVaule(EHeroAttribute::Luck); };
    // The reward comes from the configuration, so the test holds for other amounts of luck too.
    const int32_t before = luck(), reward = BattleConfig::Instance()->ClueRecoveryLuck;
    Run(R"({"$type": "SetClueStateOption", "ClueKey": "bell"})");
    Run(R"({"$type": "SetClueStateOption", "ClueKey": "bell"})");
    EXPECT_EQ(luck(), before + reward);
    EXPECT_THAT(tips->Shown, SizeIs(1));
    // Four entries, but "bell" is known already and "rope" comes twice. Only "rope" and "map" are
    // new, so the luck grows by two rewards on top of the first, three in all. The tip still lists
    // all four entries, while the achievements hold three clues.
    Run(R"({"$type": "SetClueStateOption", "SetMultiple": true,
        "data": [{"ClueKey": "bell"}, {"ClueKey": "rope"}, {"ClueKey": "rope"}, {"ClueKey": "map"}]})");
    EXPECT_EQ(luck(), before + 3 * reward);
    EXPECT_THAT(tips->Shown.back()->datas, SizeIs(4));
    EXPECT_THAT(GameAchievement::RoleAchievement()->ClueGetRecords, SizeIs(3));
    EXPECT_TRUE(Holds(R"({"$type": "ClueCheck", "ClueKey": "rope"})"));
}

TEST_F(RecordTest, ARestHealsAndThingsChangeOvernight)
{
    auto hero = BattleHelper::HeroData();
    // Starts both values as low as the test needs, so that a rest which does nothing can't pass.
    // Hp only has to rise, StagePower has to be full.
    hero->Hp = 1;
    hero->StagePower = 0;
    BattleHelper::Record()->SetCurrentActiveRoom(Room("yard"));
    EXPECT_THAT(Run(R"({"$type": "EnterRestState"})"), ElementsAre("woke"));
    EXPECT_GT(hero->Hp, 1u);
    EXPECT_EQ(hero->StagePower, hero->MaxPower());
}

// The hidden button of the settings comes back whatever becomes of the save.
TEST_F(RecordTest, AutomaticSavesAreMadeOnceForEachUnit)
{
    // The key joins the $id of the step below, 11, with "_AutoSave". The well is looked up at each
    // call, because loading a save may put another unit in its place.
    auto isMarked = [] { return bool(RecordHelper::LoadRecord("11_AutoSave", ERecordType::Element, Node("well"))); };
    auto settings = StandIn<UISetAndTimeCtrlPanel>();
    auto save = HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave;
    const std::string step = R"({"$type": "AutoSaveDataOption", "$id": 11})";
    // Marks the save as empty first; only a step that really writes turns this back, so an older
    // save can't be mistaken for a new one.
    auto isWritten = [&](Ref<MapUnitElement> unit) {
        save->IsEmpty = true;
        Run(step, unit);
        return !save->IsEmpty;
    };
    auto well = Node("well");
    EXPECT_TRUE(isWritten(well));
    EXPECT_FALSE(isWritten(well));
    // The mark has to be in the save itself. Were it set only after writing, the loaded game would
    // save at the same spot again.
    Finish(SaveManager::Instance()->LoadData(save));
    EXPECT_TRUE(isMarked()) << "whoever goes on from there isn't held up by it again";
    well = Node("well");
    // The same step on another unit writes again, so the mark belongs to the unit and not just to
    // the $id.
    EXPECT_TRUE(isWritten(Node("yard door")));
    // Without its mark the well could save again, so a refusal can now come only from the hero's
    // death. The refused step must not leave a mark either.
    RecordHelper::DeleteRecord("11_AutoSave", ERecordType::Element, well);
    GameWorld::Instance()->GameworldState = EGameworldState::HeroDead;
    EXPECT_FALSE(isWritten(well)) << "nobody saves his own death";
    EXPECT_FALSE(isMarked());
}

TEST_F(RecordTest, TheNextStageEndsTheFightThatHeWasIn)
{
    auto fight = GameWorld::Instance()->EnterBattle(1, {}, {}, nullptr, true);
    Until([] { return GameWorld::Instance()->IsWaitBattleOverCheck; });
    Run(R"({"$type": "SaveStageOption", "StageName": "shore"})");
    // Nothing here gives the fight a result. It can come to its end only through the change of
    // stage.
    Finish(std::move(fight));
    Errors(); // there is nothing to fight on
}

// Two who write down the time whenever they hear of anything, after some thought.
class NewsTest : public Script
{
protected:
    // Builds one trigger. Its last step writes a record of the world, which is itself a change
    // that others may hear of.
    static std::string Hear(const std::string& word)
    {
        return R"({"Type": "PlotChange", "Funcs": [#)" + word + R"(, {"$type": "DelayOption", "Duration": 0.1},
            {"$type": "GameTimeConsumeOption"}, {"$type": "SaveRecordOption", "WorldKey": "when", "Result": "GameTime"}]})";
    }
    NewsTest() : Script(R"({"Triggers": [)" + Hear("one") + ", " + Hear("two") + "]}") {}
};

TEST_F(NewsTest, NobodyHearsOfWhatHeChangesHimself)
{
    // The triggers run one after the other. "one" hears of "seen", and its own save reaches "two",
    // whose save reaches nobody, as both are still busy in this chain. Then "two" hears of "seen"
    // and its save reaches "one". Without this rule the two would wake each other forever.
    EXPECT_THAT(Run(R"({"$type": "SaveRecordOption", "WorldKey": "seen"})"), ElementsAre("one", "two", "two", "one"));
    auto told = Read<BaseOption>(R"({"$type": "SaveRecordOption", "WorldKey": "heard"})")->Enter(Node("well"), true);
    // Only "one" has spoken: it is in its delay, and "two" has to wait until it is through.
    EXPECT_THAT(Words(), ElementsAre("one"));
    // The first "one" is still busy, but this change comes from elsewhere, so it is heard all the
    // same.
    EXPECT_EQ(Run(R"({"$type": "DeleteRecordOption", "WorldKey": "seen"})").front(), "one")
        << "others change something meanwhile";
    Finish(std::move(told));
}

} // namespace
