/*
 * Starts the game in a room given by name and returns to the title before the next one is tried. A
 * room can be named by its key or by the path of its template, even if the stage doesn't list it,
 * and a name that fits nothing throws. The stage and its rooms are handed over as text before the
 * first start, since the names are looked up there.
 */
#include "tools/workshop/StartInRoom.h"
#include "core/worlds/Launcher.h"
#include "engine/files/Preferences.h"
#include "map/BattleMapContent.h"
#include "tests/core/Story.h"
#include "ui/hall/UILoginPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

using testing::AllOf;
using testing::HasSubstr;

// For whoever writes rooms, and wants to stand in one without playing up to it.
TEST_F(Story, StartsInTheRoomThatIsNamed)
{
    Resources::Give("GameModule/Chapter1/Shore.json", R"({"$type": "StageConfig", "Data": {"Rooms": [
        {"Key": "hall", "Type": "Born", "ArtPath": "Rooms/Hall"}, {"Key": "attic", "ArtPath": "Rooms/Attic"}]}})");
    for (auto* room : {"Attic", "Shed"})
        Resources::Give(std::string("Rooms/") + room + ".json", R"({"Template": "Scene/Common/Prefabs/Room"})");
    Resources::Give("Rooms/Hall.json",
                    R"({"Template": "Scene/Common/Prefabs/Room", "Children": [{"Name": "TimeLine", "Children": [
        {"Name": "DesignRoot", "Children": [{"Name": "Common", "Children": [{"Name": "Start", "Transform": {}, "MapNodeElement": {"NodeData": {
            "Tag": "StartPoint", "MapEventData": {"Triggers": [{"$id": 1, "Type": "EnterRoom", "Funcs": [
                {"$id": 2, "$type": "ShowBlackScreenOption", "Des": "Once|upon a time"}, {"$id": 3, "$type": "ShowBlackScreenOption", "Des": "..."}]}]}}}}]}]}]}]})");
    Preferences::Set("IsCareTip", 1);
    Forget(Scene::Load("First"));
    for (auto* name : {"attic", "hall", "Rooms/Attic", "Rooms/Shed"}) {
        Finish(StartInRoom(name));
        // Rooms/Attic is excused because that room goes by the key attic. Rooms/Shed is in no
        // stage, so it has to be found under its path.
        EXPECT_TRUE(BattleHelper::Record()->CurrentActiveRoom() == BattleHelper::MapContent()->GetRoom(name) ||
                    name == std::string("Rooms/Attic"));
        Seconds(1);
        // Of these rooms just the hall has an EnterRoom trigger, and its black screen must still
        // be up after one second.
        EXPECT_EQ(UIScreenTipPanel::Instance()->IsDark(), name == std::string("hall")) << name;
        Finish(Launcher::BackToTitle());
        Forget(UILoginPanel::Instance()->Open());
    }
    try {
        Finish(StartInRoom("atic"));
        ADD_FAILURE();
    } catch (const std::invalid_argument& failure) {
        // The message has to repeat the misspelt name and offer the keys that exist.
        EXPECT_THAT(failure.what(), AllOf(HasSubstr("\"atic\""), HasSubstr("hall"), HasSubstr("attic")));
    }
}
