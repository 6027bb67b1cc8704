/*
 * Checks how a stage's rooms are built from their templates and how a saved world is fitted to
 * templates that have changed since. A test usually gives its rooms first, begins, changes
 * something and looks at nodes, people and variants; those about saves then change the template,
 * the stage's configuration or the saved text and load again. What a saved room holds has to meet
 * what its template says now, and the tests settle which of the two wins. Nodes and people are
 * looked up anew after a load, for it builds another world.
 */
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/files/Files.h"
#include "engine/files/SaveFiles.h"
#include "events/EventData.h"
#include "map/people/MapNpcLink.h"
#include "model/records/RecordHelper.h"
#include "model/records/UnitRecordData.h"
#include "tests/core/Script.h"
#include "tests/map/Village.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

class BattleRoomTest : public Village
{
protected:
    BattleRoomTest()
    {
        // The clock is in what all variants share; the table is in both variants under a key of
        // its own, so the keys tell which variant is shown.
        GiveRoom("Parlour", "yard door", R"({"Name": "Clock", "MapNodeElement": {"Key": "clock"}})", "",
                 {R"({"Name": "Table", "MapNodeElement": {"Key": "laid"}})",
                  R"({"Name": "Table", "MapNodeElement": {"Key": "cleared"}})"});
    }
    std::vector<std::string> Keys(const std::string& room)
    {
        std::vector<std::string> keys;
        for (auto& node : Room(room)->Nodes)
            keys.push_back(node->Key);
        return keys;
    }
};

TEST_F(BattleRoomTest, AStageHasItsRoomsWithAllThatStandsInThem)
{
    Begin();
    auto yard = Room("yard");
    EXPECT_EQ(yard->InitPos, Vec3(-2, 0, 0));
    EXPECT_EQ(yard->AllUnits().size(), 4u);
    EXPECT_EQ(Node("well")->CurrentRecordData->Key, "yardWell");
    EXPECT_EQ(Node("well")->Room(), yard);
    auto map = BattleHelper::MapContent();
    EXPECT_EQ(map->GetDoor("yard", "parlour"), Door("yard door"));
    // No door is no error: a room has none to itself, and a room that doesn't exist has none
    // either.
    EXPECT_EQ(map->GetDoor("yard", "yard"), nullptr);
    EXPECT_EQ(map->GetDoor("yard", "attic"), nullptr);
    EXPECT_EQ(Room("parlour")->RoomArt->VirtualCam->OrthographicSize, Room("yard")->RoomArt->VirtualCam->OrthographicSize)
        << "somebody may be shown there before the hero comes";
}

TEST_F(BattleRoomTest, AStoryMayBeginUpstairs)
{
    Begin();
    auto& floors = Room("yard")->RoomArt->PathFind->Graphs;
    // The same graph a second time makes an upper floor for the hero to stand on.
    floors.push_back(floors.front());
    // First up, then down again, so the second round can't pass by leaving the hero where the
    // first one put him.
    for (auto layer : {ESeekerType::Hight, ESeekerType::Base}) {
        Room("yard")->Nodes[1]->SeekerLayer = layer;
        Finish(Room("yard")->SwitchBranch(0, true));
        Finish(GameWorld::Instance()->EnterStart());
        EXPECT_EQ(BattleHelper::MapHero()->SeekerLayer, layer);
    }
}

TEST_F(BattleRoomTest, PeopleMayStandUpstairs)
{
    // Given before Begin, which loads the rooms; it takes the place of the fixture's parlour.
    GiveRoom("Parlour", "yard door", R"({"Name": "Reuben", "NpcRoleModel": {"SeekerLayer": "Hight"}, "MapNpcLink": {
        "CurrentData": {"Model": "Charator/Prefabs/Model_Tamsin", "RoleKey": "reuben", "RoleConfigId": 3}}})");
    Begin();
    auto reuben = BattleHelper::MapContent()->GetNpcRoleModel("reuben");
    ASSERT_TRUE(reuben);
    EXPECT_EQ(reuben->SeekerLayer, ESeekerType::Hight);
}

TEST_F(BattleRoomTest, ARoomWithoutArtIsThereAndEmpty)
{
    Resources::Give("Rooms/Parlour.json", R"({"Name": "Parlour"})");
    Begin();
    auto parlour = Room("parlour");
    EXPECT_THAT(Errors(), ElementsAre("美术资源丢失:parlour"));
    // Without art it can't be switched on, and the call does no harm.
    parlour->SetActive(true);
    EXPECT_FALSE(parlour->IsActive());
    EXPECT_THAT(parlour->AllUnits(), IsEmpty());
    EXPECT_EQ(BattleHelper::MapContent()->GetDoor("yard", "parlour"), nullptr);
}

TEST_F(BattleRoomTest, AnotherVariantHasOtherThings)
{
    Begin();
    EXPECT_THAT(Keys("parlour"), ElementsAre("parlour door", "clock", "laid"));
    auto parlour = Room("parlour");
    auto clock = Node("clock")->CurrentRecordData;
    Finish(parlour->SwitchBranch(1, true));
    EXPECT_THAT(Keys("parlour"), ElementsAre("parlour door", "clock", "cleared"));
    // The very same record, not an equal one: what is shared isn't built again when the variant
    // changes.
    EXPECT_EQ(Node("clock")->CurrentRecordData, clock) << "what was there stays as it was";
    // There is no variant 7, which leaves just what is shared.
    Finish(parlour->SwitchBranch(7, true));
    EXPECT_THAT(Keys("parlour"), ElementsAre("parlour door", "clock"));
}

// Something grows on the list while it is walked, and the story ends in the middle of it.
TEST_F(BattleRoomTest, NewsReachEverybodyWhileTheWorldLasts)
{
    Begin();
    std::vector<std::string> heard;
    // Gives a node a trigger that notes its key when the plot changes. The key is noted before
    // then runs, because that may end the world.
    auto listen = [&](const std::string& key, std::function<void()> then = nullptr) {
        auto trigger = Make<TriggerEvent>();
        trigger->Type = ETriggerType::PlotChange;
        trigger->Funcs = {Make<Step>([&heard, key, then] {
            heard.push_back(key);
            if (then)
                then();
        })};
        auto node = Node(key);
        node->NodeData = Make<BattleMapCardData>();
        node->NodeData->MapEventData->Triggers = {trigger};
    };
    listen("well");
    listen("clock");
    // The last to hear ends the world, while the news is still on its way.
    listen("laid", [] { GameWorld::DestroyInstance(); });
    auto map = BattleHelper::MapContent();
    // The news is addressed by the key of a record: "nobody" fits no one, so nothing is heard;
    // "tamsin" fits from here on.
    Tamsin()->CurrentRecordData->Key = "tamsin";
    Finish(map->AddNpcEventSign("nobody", "late"));
    EXPECT_THAT(heard, IsEmpty());
    // Not finished like the one before, since the world it runs in ends underneath it; two frames
    // are enough for all three to hear.
    Forget(map->AddNpcEventSign("tamsin", "late"));
    Frames(2);
    EXPECT_THAT(heard, ElementsAre("well", "clock", "laid"));
}

// A save that was written before the story got them knows neither the lamp nor Reuben. The lamp's first script comes when
// the world is back, and the load waits for it; whom it leads away stays away.
TEST_F(BattleRoomTest, WhatTheStoryGotSinceASaveIsThere)
{
    // {0} is the key to record and {1} leaves room for further steps. The record is written only
    // after 0.2 seconds, so it is there after a load only if the load has waited for the script.
    const std::string init = R"("Triggers": [{"Type": "Init", "Funcs": [{"$type": "DelayOption", "Duration": 0.2},
        {"$type": "SaveRecordOption", "WorldKey": "{0}", "RecordType": "World"}{1}]}])";
    GiveRoom("Parlour", "yard door",
             R"(
        {"Name": "Lamp", "MapNodeElement": {"Key": "lamp", "NodeData": {"MapEventData": {)" +
                 Format(init, "lamp", R"(, {"$type": "ActiveNodeOption", "NpcKey": "tamsin", "IsActive": false})") +
                 R"(}}}},
        {"Name": "Reuben", "NpcRoleModel": {"SeekerLayer": "Hight"},
         "MapNpcLink": {"CurrentData": {"Model": "Charator/Prefabs/Model_Tamsin", "RoleKey": "reuben",
            "RoleConfigId": 3, "ModelData": {)" +
                 Format(init, "reuben", "") + "}}}}");
    Begin();
    auto reuben = BattleHelper::MapContent()->GetNpcRoleModel("reuben");
    // Left out of the save and, below, out of the room's own lists as well: so the save looks as
    // if neither had existed yet.
    for (auto& unit : {Node("lamp")->Owner(), reuben->Owner()})
        unit->SetSaved(false);
    std::erase(Room("parlour")->Nodes, Node("lamp"));
    Room("parlour")->Npcs.clear();
    auto isKnown = [](const char* key) { return RecordHelper::LoadRecord(key, ERecordType::World, nullptr); };
    // In the first round the save doesn't know them, so their scripts run: both records are
    // written and Tamsin is sent away. In the second it does, so the scripts must not run again:
    // the deleted records stay deleted, and Tamsin, switched off beforehand, stays off.
    for (bool isNew : {true, false}) {
        for (auto* key : {"lamp", "reuben"})
            RecordHelper::DeleteRecord(key, ERecordType::World, nullptr);
        Finish(Tamsin()->SetActive(isNew));
        SaveAndLoad();
        EXPECT_EQ(isKnown("lamp") && isKnown("reuben"), isNew);
        EXPECT_FALSE(Tamsin()->Owner()->IsActive());
        ASSERT_TRUE(Node("lamp") && BattleHelper::MapContent()->GetNpcRoleModel("reuben"));
        // The door, the lamp and Reuben, so nobody has been put there twice.
        EXPECT_EQ(Room("parlour")->AllUnits().size(), 3u);
        EXPECT_EQ(BattleHelper::MapContent()->GetNpcRoleModel("reuben")->SeekerLayer, ESeekerType::Hight);
    }
}

// A save names files and rooms as they were called when it was written.
TEST_F(BattleRoomTest, WhatHasMovedSinceASaveIsWhereItIsNow)
{
    Resources::Give("Events/Reuben.json", R"({"$type": "NPCModelData"})");
    Resources::Give("Events/Round.json", R"({"$type": "LevelRoleAIConfig"})");
    GiveRoom("Parlour", "yard door", R"({"Name": "Reuben", "MapNpcLink": {"CurrentData": {
        "Model": "Charator/Prefabs/Model_Reuben", "RoleKey": "reuben", "RoleConfigId": 3, "ModelData": "Events/Reuben",
        "AIConifg": "Events/Round"}}},
        {"Name": "Rug", "SpriteRenderer": {"Sprite": "UI/Shared/Button"}})",
             "", {"", ""});
    Begin();
    Finish(BattleHelper::MapHero()->EnterRoom(Room("parlour"), {}, false));
    // The second variant, so that the check below can tell a remembered variant from the one a
    // room starts with.
    Finish(Room("parlour")->SwitchBranch(1, true));
    auto saves = SaveManager::Instance();
    auto slot = HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave;
    Finish(saves->AutoSave());
    // The file is read straight from the disk, so the writing has to be over first.
    SaveFiles::Flush();
    const std::string file = Folder() + "/" + saves->GetFilePath(slot->Key), saved = Files::Read(file).value();
    for (std::string moved : {"Rooms/Parlour", "Rooms/Yard", "yard", "Events/Reuben", "Events/Round",
                              "Charator/Prefabs/Model_Reuben", "UI/Shared/Button"}) {
        SCOPED_TRACE(moved);
        // Made from the text as first saved, so only one name is wrong at a time. The quotation
        // marks are part of the search: "yard" touches neither "yard door" nor "Rooms/Yard".
        Files::Write(file, ReplaceAll(saved, "\"" + moved + "\"", "\"Elsewhere\""));
        ASSERT_TRUE(Finish(saves->LoadData(slot)));
        EXPECT_TRUE(Room("parlour")->IsActive());
        EXPECT_EQ(Room("parlour")->RoomArt->ActiveBranchId, 1);
        EXPECT_TRUE(Room("yard") && Door("yard door"));
        auto reuben = BattleHelper::MapContent()->GetNpcRoleModel("reuben");
        ASSERT_TRUE(reuben && reuben->Model);
        EXPECT_EQ(reuben->LinkData->ModelData->Path(), "Events/Reuben");
        EXPECT_TRUE(reuben->Owner()->Get<MapNpcLink>()->CurrentData->AIConifg);
        EXPECT_TRUE(reuben->Owner()->Parent()->Find("Rug")->Get<SpriteRenderer>()->Sprite);
    }
    // Takes whatever was logged about the names that weren't found; the test doesn't judge it.
    Errors();
}

TEST_F(BattleRoomTest, RoomsThatSharedATemplateMayHaveOneEach)
{
    // A reference into the loaded configuration: what is assigned to it is what the next Begin or
    // load finds. Here both rooms are saved with the yard's template, and the parlour gets its own
    // before the load.
    auto& path = Resources::Load<StageConfig>("GameModule/Chapter1/Shore")->Data->Rooms[1]->ArtPath;
    path = "Rooms/Yard";
    Begin();
    path = "Rooms/Parlour";
    // A room that only the save knows; the stage has no entry for it, so it must not come back.
    auto left = BattleHelper::Record()->Rooms.emplace_back(Make<BattleRoom>());
    left->Data = Make<LevelRoomData>();
    left->Data->Key = "attic";
    SaveAndLoad();
    for (auto* key : {"yard", "parlour"})
        EXPECT_EQ(Room(key)->RoomArt->RoomName, key);
    EXPECT_FALSE(Room("attic")) << "it has left the story";
    Errors();
}

// A room is rebuilt: clock and sign hang elsewhere, the chair has another name, and nobody walks upstairs any more.
TEST_F(BattleRoomTest, WhoeverWasInARoomIsThereWhenItWasRebuilt)
{
    auto& path = Resources::Load<StageConfig>("GameModule/Chapter1/Shore")->Data->Rooms[1]->ArtPath;
    for (std::string name : {"Parlour", "Rebuilt"}) {
        // The old edition has clock and sign at 1, the clock upstairs, and a chair; the new one
        // has them at 2, the clock below, and a sofa.
        const bool isOld = name == "Parlour";
        GiveRoom(name, "yard door",
                 Format(R"({"Name": "Clock", "Transform": {"Position": [{0}, 0, 0]},
                        "MapNodeElement": {"Key": "clock", "SeekerLayer": "{1}"}},
                     {"Name": "Sign", "Transform": {"Position": [{0}, 0, 0]}},
                     {"Name": "Wind", "SceneObjectSwingManager": {"_swingElements": [{"Root": "../Sign",
                        "SwingConfigElements": [{"Direction": "Left", "ChangeRate": 0.1, "MaxMoveDistance": 0.3}]}]}},
                     {"Name": "Cat", "MapNodeElement": {"Key": "cat"}})",
                        isOld ? 1 : 2, isOld ? "Hight" : "Base"),
                 "", {Format(R"({"Name": "{0}", "RoomPerformanceStatus": {"Key": "{0}"}})", isOld ? "Chair" : "Sofa"), ""});
    }
    Begin();
    // Moved away from where its template has it, unlike the clock. That is the difference the load
    // has to see: the cat keeps its place, the clock takes the new one.
    Node("cat")->Trans()->SetPosition({-1, 0, 0});
    Finish(BattleHelper::MapHero()->EnterRoom(Room("parlour"), {}, false));
    Finish(BattleHelper::MapHero()->UsePerformanceStatus("Chair"));
    BattleHelper::MapHero()->SetSeekerLayer(ESeekerType::Hight);
    auto sign = [] { return Room("parlour")->RoomArt->Owner()->Find("TimeLine/DesignRoot/Common/Sign"); };
    Seconds(2);
    // It hangs at 1 and the wind takes it 0.3 to the left. After the load it is 2 less 0.3: the
    // swing starts from the new place, not from where the wind had carried it when the save was
    // written.
    EXPECT_NEAR(sign()->Trans()->Position().X, 0.7f, 0.001f) << "in the wind";
    path = "Rooms/Rebuilt";
    SaveAndLoad();
    EXPECT_EQ(Node("clock")->Trans()->Position().X, 2);
    EXPECT_EQ(Node("clock")->SeekerLayer, ESeekerType::Base) << "or he couldn't reach it";
    EXPECT_EQ(Node("cat")->Trans()->Position().X, -1) << "it had gone there by itself";
    Seconds(2);
    EXPECT_NEAR(sign()->Trans()->Position().X, 1.7f, 0.001f);
    ASSERT_TRUE(BattleHelper::MapHero());
    EXPECT_TRUE(Room("parlour")->IsActive());
    // The chair was in the first variant; whoever sat on it must not vanish along with that
    // variant.
    Finish(Room("parlour")->SwitchBranch(1, true));
    EXPECT_TRUE(BattleHelper::MapHero()->Owner()->IsActiveInTree()) << "the chair had stood in the other variant";
    // He was upstairs and on a chair, neither of which the new room has. That he gets more than
    // 0.5 further shows that he has a floor and isn't held by the seat.
    const float before = BattleHelper::MapHero()->Trans()->Position().X;
    for (int i = 0; i < 25; ++i) {
        BattleHelper::MapHero()->HeroMove(1, 0);
        Frames();
    }
    EXPECT_GT(BattleHelper::MapHero()->Trans()->Position().X, before + 0.5f);
    Errors();
}

TEST_F(BattleRoomTest, WhoeverHadGoneToARoomThatHasLeftIsHomeAgain)
{
    Begin();
    Finish(Tamsin()->EnterRoom(Room("parlour"), {}, false));
    // There is no such template, so the parlour can't be built and Tamsin's place in it is lost;
    // she is expected at 1, where she stands in the yard.
    Resources::Load<StageConfig>("GameModule/Chapter1/Shore")->Data->Rooms[1]->ArtPath = "Rooms/Gone";
    SaveAndLoad();
    ASSERT_TRUE(Tamsin());
    EXPECT_EQ(Tamsin()->Trans()->Position().X, 1);
    EXPECT_TRUE(Tamsin()->Owner()->IsActiveInTree());
    Errors();
}

// Whoever had nothing to say, or something else, has it in the next edition; but what a step has made of him he stays.
TEST_F(BattleRoomTest, PeopleFollowTheScriptThatTheirPlaceHasNow)
{
    for (auto* name : {"Before", "Now"})
        Resources::Give(Format("Events/{0}.json", name), R"({"$type": "NPCModelData"})");
    GiveRoom("Parlour", "yard door", R"({"Name": "Reuben", "MapNpcLink": {"CurrentData": {
        "Model": "Charator/Prefabs/Model_Reuben", "RoleKey": "reuben", "RoleConfigId": 3, "ModelData": "Events/Now"}}})");
    Begin();
    auto reuben = [] { return BattleHelper::MapContent()->GetNpcRoleModel("reuben"); };
    auto before = Resources::Load<NPCModelData>("Events/Before"), now = Resources::Load<NPCModelData>("Events/Now");
    // What his place gave him when the save was written, what he had himself, and what he should
    // have now that the template names Events/Now.
    struct
    {
        Ref<NPCModelData> OfPlace, Own, Expected;
    } const cases[] = {
        {before, before, now}, {nullptr, Make<NPCModelData>(), now}, {now, before, before}, {now, nullptr, nullptr}};
    for (auto& [ofPlace, own, expected] : cases) {
        reuben()->Owner()->Get<MapNpcLink>()->CurrentData->ModelData = ofPlace;
        reuben()->LinkData->ModelData = own;
        SaveAndLoad();
        EXPECT_EQ(reuben()->LinkData->ModelData, expected);
    }
    // Who has become somebody else doesn't follow his old place.
    auto place = reuben()->Owner()->Get<MapNpcLink>()->CurrentData;
    // The place now has another model than he has, so he counts as somebody else and keeps the old
    // script, although it is the one his place gave him.
    place->Model = Template::Load("Charator/Prefabs/Model_Tamsin");
    reuben()->LinkData->ModelData = place->ModelData = before;
    SaveAndLoad();
    EXPECT_EQ(reuben()->LinkData->ModelData, before);
    // Who only looked different in the edition before does.
    reuben()->LinkData->Model = reuben()->Owner()->Get<MapNpcLink>()->CurrentData->Model;
    SaveAndLoad();
    EXPECT_EQ(reuben()->LinkData->ModelData, now);
    // So does who had become somebody else and kept its script, when that has moved.
    reuben()->LinkData->Model = Template::Load("Charator/Prefabs/Model_Reuben");
    // Both are null here, unlike in the last case of the table, where the place still had a script
    // and his null was kept.
    reuben()->LinkData->ModelData = reuben()->Owner()->Get<MapNpcLink>()->CurrentData->ModelData = nullptr;
    SaveAndLoad();
    EXPECT_EQ(reuben()->LinkData->ModelData, now);
}

TEST_F(BattleRoomTest, OnlyWhoeverCanBeReachedIsNear)
{
    Begin();
    auto yard = Room("yard");
    yard->SetActive(true);
    EXPECT_THAT(yard->ConstructNodes({0.5f, 0, 0}, 1), ElementsAre(Node("well")));
    // Tamsin stands at 1, half a step from 0.5: a reach of 0.4 misses her, 0.6 doesn't.
    EXPECT_THAT(yard->ConstructModels({0.5f, 0, 0}, 0.4f), IsEmpty());
    EXPECT_THAT(yard->ConstructModels({0.5f, 0, 0}, 0.6f), ElementsAre(Tamsin()));
    // A reach of 100 would cover her even from 40 above; what counts is that no floor is near the
    // point from which he would have to walk.
    EXPECT_THAT(yard->ConstructModels({0.5f, 40, 0}, 100), IsEmpty()) << "far from any floor";
}

} // namespace
