/*
 * Runs the content checks over the real content, which must give no findings, and over small
 * broken content written into the test's own folder, which must give exactly the expected ones.
 * CheckContent finds its files through an environment variable and returns its findings as a list.
 * The table check instead works on sheets read from text, and what it finds is collected from
 * Errors(). The last test looks at the listing of fields that can be written for a class.
 */
#include "tests/Game.h"

#include "core/config/SheetManager.h"
#include "engine/data/Classes.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "tools/tables/SheetText.h"
#include "tools/templates/Check.h"
#include "tools/templates/FieldList.h"
#include "tools/templates/NameCheck.h"
#include "tools/templates/TableCheck.h"

#include <filesystem>

using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;
using testing::UnorderedElementsAre;

class TemplatesTest : public Game
{
};

TEST_F(TemplatesTest, NothingIsWrongInTheContent)
{
    EXPECT_THAT(CheckContent(), IsEmpty());
    Errors();
}

TEST_F(TemplatesTest, TellsWhatIsWrongAndWhere)
{
    // Files go below the test's own folder, so the real content stays as it is.
    auto write = [&](const std::string& file, const std::string& text) {
        Files::Write(Folder() + "/content/" + file, text);
    };
    // Seven mistakes in one template: two unknown fields, an unknown component, a missing sprite,
    // a button and a scroll view that point at nothing, and an unknown enum name. The check has to
    // go on after each of them.
    write("Pub.json", R"({"Name": "Pub", "Rect": {"Sise": [1, 2]}, "Fireplace": {}, "Children": [
        {"Name": "Door", "Image": {"Sprite": "UI/Gone", "Colour": "#FFFFFF"}, "Button": {"OnClick": "../Bar:Open"}},
        {"Name": "List", "ScrollView": {"Content": "Rows", "Movement": "Jumpy"}}]})");
    write("Tint.json", R"({"$type": "Material", "Kind": "Grey", "Fate": 1})");
    // This text breaks off in the middle, which must become a finding of its own and not end the
    // whole check.
    write("Torn.json", R"({"Name": )");

    // The variable is set just for the one call, because it belongs to the process and would send
    // later tests to this folder too.
    setenv("HOLLOWMERE_CONTENT", (Folder() + "/content").c_str(), true);
    auto found = CheckContent();
    unsetenv("HOLLOWMERE_CONTENT");
    Errors();
    // The match is one to one: a finding too many, or the same one told twice, fails as surely as
    // a missing one.
    EXPECT_THAT(found,
                UnorderedElementsAre(AllOf(HasSubstr("Pub"), HasSubstr("unknown component \"Fireplace\"")),
                                     HasSubstr("Pub: Pub: there is no field \"Sise\""),
                                     HasSubstr("Pub: Pub/Door, Image.Sprite: there is no Sprite \"UI/Gone\""),
                                     HasSubstr("Pub: Pub/Door, Image: there is no field \"Colour\""),
                                     HasSubstr("Pub: Pub/Door, Button.OnClick: there is no object for \"../Bar:Open\""),
                                     HasSubstr("Pub: Pub/List, ScrollView.Content: nothing fitting at \"Rows\""),
                                     HasSubstr("Pub: Pub/List, ScrollView.Movement: unknown name \"Jumpy\""),
                                     HasSubstr("Tint.json: there is no field \"Fate\""), HasSubstr("Torn.json: ")));
}

TEST_F(TemplatesTest, TellsWhatDoesNotFitTogetherInAStory)
{
    // The path of the real content is taken before the variable points elsewhere, as the links
    // made further down have to lead there.
    const std::string real = Folders::Content(), content = Folder() + "/content/";
    auto write = [&](const std::string& file, const std::string& text) { Files::Write(content + file + ".json", text); };
    // Wraps the given objects in the nesting a room has, TimeLine/DesignRoot/Common. The text is
    // pasted in as it is, so it must be a valid list of JSON objects without the brackets.
    auto room = [&](const std::string& name, const std::string& things) {
        write("Rooms/" + name, R"({"Name": ")" + name + R"(", "Template": "Scene/Common/Prefabs/Room", "Children": [
            {"Name": "TimeLine", "Children": [{"Name": "DesignRoot", "Children": [
                {"Name": "Common", "Children": [)" +
                                   things + "]}]}]}]}");
    };
    SheetManager::Instance()->Load();
    // The stories come from the real tables. Each gets map data that leads to the stage Shore, and
    // no finding about their maps is expected below.
    for (auto& story : SheetManager::Instance()->MainSheet->StoryModuleSheet)
        write("GameModule/" + story->MapResPath + "/MapData", R"({"$type": "MapData", "Stages": ["Shore"]})");
    // Three mistakes here: the key shop is used twice, Rooms/Shed has no file, and clue_oli is a
    // misspelt clue_oil. The clue written as plain oil is accepted.
    write("Shore", R"({"$type": "StageConfig", "Data": {"Rooms": [
        {"Key": "jetty", "Type": "Born", "ArtPath": "Rooms/Jetty"}, {"Key": "shop", "ArtPath": "Rooms/Shop"},
        {"Key": "shop", "ArtPath": "Rooms/Shed"}, {"Key": "view", "ArtPath": "Rooms/View"}],
        "RecordSign": {"ChaptClueConfigs": [{"ClueKey": "oil"}, {"ClueKey": "clue_oli", "IsAchievement": true}]}}})");
    // Written out by hand, since it has another template than the helper gives. Back is the
    // ExitNode and has no collider, and that must not be reported.
    write("Rooms/View", R"({"Name": "View", "Template": "Scene/Common/Prefabs/VisualRoom",
        "BattleArtVisualRoom": {"ExitNode": "TimeLine/DesignRoot/Common/Back"},
        "Children": [{"Name": "TimeLine", "Children": [{"Name": "DesignRoot", "Children": [
            {"Name": "Common", "Children": [{"Name": "Back", "MapNodeElement": {"NodeData": "Can"}}]}]}]}]})");
    // Five findings come from this room: two objects called Can, no collider on a Can, data
    // written in place instead of in a file, no StartPoint although the room is of type Born, and
    // a door whose target is misspelt.
    room("Jetty", R"({"Name": "Can", "MapNodeElement": {"NodeData": "Can"}}, {"Name": "Can", "MapNodeElement": {}},
        {"Name": "Rope", "MapNodeElement": {"NodeData": {"Tag": "None"}}},
        {"Name": "Up", "BoxCollider": {}, "BattleArtRoomDoor": {"SelfKey": "jetty_shop", "TargetKey": "shop_jety"}})");
    // The other side of the door is right. Its SelfKey is also what the check must suggest for the
    // misspelt shop_jety.
    room(
        "Shop",
        R"({"Name": "Down", "BoxCollider": {}, "BattleArtRoomDoor": {"SelfKey": "shop_jetty", "TargetKey": "jetty_shop"}})");
    // Right and wrong entries stand side by side, so that a check which reports too much fails as
    // well. The record bell_rung is saved by option 9 and may be asked for, while bell_rang is
    // saved nowhere. The key opened is saved with the type Element, but the third check asks
    // without that type and so finds nothing. In the lists, 2004 and person 2 pass, while 9 and
    // 999 are reported.
    write("Can",
          R"({"$type": "BattleMapCardData", "MapEventData": {"ClickEventContents": [{"$type": "CheckOption", "$id": 1,
        "Checks": [{"$type": "RoomCheck", "$id": 2, "RoomKey": "jety"}, {"$type": "RecordCheck", "$id": 5, "WorldKey": "bell_rang"},
                   {"$type": "RecordCheck", "$id": 6, "ElementKey": "opened"}, {"$type": "RecordCheck", "$id": 7, "WorldKey": "bell_rung"},
                   {"$type": "RecordCheck", "$id": 8, "Type": "Element", "ElementKey": "lid_TagRecord"}]},
        {"$type": "SaveRecordOption", "$id": 9, "_baseKey": "lid", "WorldKey": "bell_rung"},
        {"$type": "SaveRecordOption", "$id": 10, "RecordType": "Element", "ElementKey": "opened"},
        {"$type": "LoadDiceOption", "$id": 11, "ResultFuncs": {"Success": [], "Succes": []}},
        {"$type": "RewardOption", "$id": 12, "Data": {"FixedDrop": "2004,9"}},
        {"$type": "PlaySoundOption", "$id": 13, "Data": {"AudioRes": "Sound/Bel"}},
        {"$type": "RoleUsePerformanceStatus", "$id": 14, "StatusKey": "bench"},
        {"$type": "CameraFollowToNpcOption", "$id": 15, "NodeName": "stool"},
        {"$type": "BattleOption", "$id": 3, "BattleId": 9, "Monsters": [2, 999]},
        {"$type": "ShowContentOption", "$id": 4, "Data": {"Name": "role_nobody", "SceneSprite": "UI/Gone", "CharaObj": "Rooms/Gone",
            "Contents": [{"TrackImage": null}, {"IsScreenTextShow": true}]}}]}})");
    // The role has its five Trans_ points in place and lacks just the BoxCollider, so one finding
    // is due.
    write("Ghost", R"({"Name": "Ghost", "RoleModel": {}, "Children": [{"Name": "Scale", "Children": [{"Name": "Trans_Head"},
        {"Name": "Trans_Center"}, {"Name": "Trans_Base"}, {"Name": "Trans_Front"}, {"Name": "Trans_Back"}]}]})");
    // The data itself is in order; what is wrong is that no other file refers to it.
    write("Pump", R"({"$type": "BattleMapCardData"})");
    // UI has to be a real folder here, because a link can't be made inside a folder that doesn't
    // exist. Only its Textures are linked, the other folders as a whole.
    std::filesystem::create_directory(content + "UI");
    for (auto* folder : {"Scene", "Sheet", "Charator", "Effect", "Sound", "UI/Textures"})
        std::filesystem::create_directory_symlink(real + "/" + folder, content + folder);

    setenv("HOLLOWMERE_CONTENT", content.c_str(), true);
    auto found = CheckContent();
    unsetenv("HOLLOWMERE_CONTENT");
    Errors();
    // 24 findings, again matched one to one. Where a similar name exists, the suggestion is part
    // of what is tested.
    EXPECT_THAT(
        found,
        UnorderedElementsAre(
            AllOf(HasSubstr("Rope, MapNodeElement.NodeData"), HasSubstr("a file of its own")),
            AllOf(HasSubstr("Common/Can: "), HasSubstr("the same Name")),
            AllOf(HasSubstr("Common/Can: "), HasSubstr("no collider")),
            AllOf(HasSubstr("Rooms/Jetty"), HasSubstr("StartPoint")),
            AllOf(HasSubstr("Up: "), HasSubstr("\"shop_jety\""), HasSubstr("do you mean \"shop_jetty\"?")),
            AllOf(HasSubstr("Shore.json"), HasSubstr("another room has the same Key")),
            AllOf(HasSubstr("Shore.json"), HasSubstr("no text \"clue_oli\""), HasSubstr("\"clue_oil\"?")),
            AllOf(HasSubstr("Shore.json"), HasSubstr("there is no template \"Rooms/Shed\"")),
            AllOf(HasSubstr("Can.json: MapEventData.ClickEventContents[0].Checks[0].RoomKey"), HasSubstr("\"jetty\"?")),
            AllOf(HasSubstr("Checks[1]"), HasSubstr("no record of the story \"bell_rang\""), HasSubstr("\"bell_rung\"?")),
            AllOf(HasSubstr("Checks[2]"), HasSubstr("no record of the story \"opened\"")), // but one of the thing
            AllOf(HasSubstr("ResultFuncs.Succes: "), HasSubstr("unknown name \"Succes\"")),
            AllOf(HasSubstr("FixedDrop"), HasSubstr("no item \"9\"")),
            AllOf(HasSubstr("AudioRes"), HasSubstr("no sound \"Sound/Bel\"")),
            AllOf(HasSubstr("StatusKey"), HasSubstr("no seat \"bench\"")),
            AllOf(HasSubstr("NodeName"), HasSubstr("no seat \"stool\"")), // on an area map it is a text
            AllOf(HasSubstr("Data.Name"), HasSubstr("no text \"role_nobody\"")),
            AllOf(HasSubstr("SceneSprite"), HasSubstr("no picture \"UI/Gone\"")),
            AllOf(HasSubstr("CharaObj"), HasSubstr("no template \"Rooms/Gone\"")),
            AllOf(HasSubstr("BattleId"), HasSubstr("no place to fight \"9\"")),
            AllOf(HasSubstr("Monsters[1]"), HasSubstr("no person \"999\"")),
            AllOf(HasSubstr("Contents[1]"), HasSubstr("never ends")), AllOf(HasSubstr("Ghost"), HasSubstr("BoxCollider")),
            AllOf(HasSubstr("Pump.json"), HasSubstr("nothing names this file"))));
}

TEST_F(TemplatesTest, TellsWhichWordsOfATableNobodyKnows)
{
    auto tables = Make<sheets::Table>();
    // The sheet's name is also passed as the place, so text that can't be read would be reported
    // under it. The sheet must exist in the table, as the result of FindSheet is used unchecked.
    auto read = [&](const std::string& sheet, const std::string& text) {
        ReadSheetText(*tables->FindSheet(sheet), text, sheet);
    };
    // Four unknown words in one row: CanThorw, lamp_use, effect:atr and trigger:equp. Their
    // neighbours in the same cells must pass, so the cells have to be taken apart at semicolons
    // and bars.
    read("ItemWeaponSheet", "ID\tIcon\tDes\tTag\tDesKey\tSuccessEffect\n"
                            "1\titem_lantern\tlamp\tCanWeapon; CanThorw\tweapon; "
                            "lamp_use\teffect:attr,id:101,value:1|effect:atr|trigger:equp\n");
    read("BuffStateSheet", "Id\tBuffResult1\tTrigger1\n5\teffect:atr\ttrigger:Nevr\n");
    // State 7 is missing because the only row in BuffStateSheet has the Id 5.
    read("BattleCardSheet", "ID\tEffect1\n6\teffect:buff,id:7\n");
    // The second row has a known word with a wrong value: triggertype wants a number, and once is
    // none.
    read("RoleSpecialitySheet", "Id\tResult\n8\tcheck:itemBought\n9\ttriggertype:once\n");
    read("MissionSheet", "ID\tBGM\tRes\n2\tbgm_bottle\tBattle_Steps\n");
    read("VoroCareerSheet", "Id\tModel\n4\tModel_Hero_001\n");
    // Item 1 is the weapon read above and passes; item 11 is in no sheet. This is why the sheets
    // are read first and checked together afterwards.
    read("BattleRewardSheet", "Id\tRewards\n3\titem:1,11; attr:106-1D6\n");
    read("LocalizationSheet", "Key\tEnglish\tChinese\nlamp\tLamp\t\n");
    NameCheck names;
    CheckTables(*tables, names);
    // Tell has to come before Errors() is read, so that what was gathered in names is in the list
    // too.
    names.Tell();
    // effect:atr is expected twice, once for each sheet that uses it, so a word may not be dropped
    // because it was reported elsewhere.
    EXPECT_THAT(Errors(), UnorderedElementsAre(HasSubstr("ItemWeaponSheet 1, Tag: nobody knows \"CanThorw\""),
                                               HasSubstr("ItemWeaponSheet 1, effect:atr: nobody knows \"effect:atr\""),
                                               HasSubstr("nobody knows \"trigger:equp\""),
                                               HasSubstr("ItemWeaponSheet 1, DesKey: there is no text \"lamp_use\""),
                                               HasSubstr("BuffStateSheet 5, effect:atr: nobody knows"),
                                               HasSubstr("nobody knows \"trigger:Nevr\""),
                                               HasSubstr("nobody knows \"check:itemBought\""),
                                               HasSubstr("RoleSpecialitySheet 9, not a number: \"once\""),
                                               HasSubstr("MissionSheet 2, BGM: there is no sound"),
                                               HasSubstr("VoroCareerSheet 4, HeadIcon: there is no picture"),
                                               HasSubstr("BattleRewardSheet 3, Rewards: there is no item \"11\""),
                                               HasSubstr("there is no state \"7\""), HasSubstr("lamp: it has no Chinese")));
}

TEST_F(TemplatesTest, ListsWhatMayBeWritten)
{
    // A line gives the field, what may be written there and, after the comma, the value it has if
    // nothing is written.
    auto fields = ListFields("Image");
    for (auto* line :
         {"Sprite: path of a Sprite", "Type: Auto | Simple | Sliced | Tiled | Filled, Auto", "FillAmount: number, 1"})
        EXPECT_THAT(fields, HasSubstr(line));
    // The fields of a nested record follow their list, indented by four more spaces.
    EXPECT_THAT(ListFields("AnimatorController"),
                HasSubstr("\n        Events: list of records:\n            At: number, 0"));
    EXPECT_THAT(ListFields("CheckOption"),
                HasSubstr("FailOpts: list of IOptionFunction with \"$type\": one of those above"));
    // Goes through the whole registry, so a newly registered class that can't be listed fails here
    // without a test of its own.
    for (auto* entry : Classes::All())
        EXPECT_THAT(ListFields(entry->Name), StartsWith(entry->Name));
    EXPECT_THROW(ListFields("Fireplace"), std::invalid_argument);
}
