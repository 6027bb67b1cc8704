#include "battle/roles/BattleRole.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameHallData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "story/StoryModuleData.h"
#include "tests/Panels.h"
#include "ui/settings/UISavePanel.h"

using testing::HasSubstr;
using testing::Not;

// From the timetable on the wall into a story and back to its saves, by what a player sees and taps.
class IntoStoryTest : public Game
{
protected:
    IntoStoryTest() { Window::Close(); } // nobody looks, and drawing takes its time
    bool IsSeen(const std::string& path)
    {
        auto object = Scene::Find("UIRoot/Canvas/Views/" + path);
        return object && object->IsActiveInTree();
    }
    void WaitFor(const std::string& path)
    {
        Until([&] { return IsSeen(path); }, 60);
        Seconds(1); // until it has come to rest
    }
    void EnterHall()
    {
        Preferences::Set("IsCareTip", 1);
        Resources::Give("GameModule/Chapter1/MapData.json", R"({"$type": "MapData", "Stages": ["GameModule/Chapter1/Quiet"]})");
        Resources::Give("GameModule/Chapter1/Quiet.json", R"({"$type": "StageConfig", "Data": {"Name": "quiet"}})");
        Forget(Scene::Load("First"));
        WaitFor("UILoginPanel/Anim_Content");
        Tap("UILoginPanel/Anim_Content/Button_Start");
        WaitFor("UIHallPanel/Anim_Content");
    }
    void OpenStory()
    {
        Tap("HallScene/Module_Button");
        WaitFor("UIChooseModulePanel/Anim_Content");
        Tap("UIChooseModulePanel/Anim_Content/Trans_Down/Button_Enter");
        WaitFor("UIModuleDetailsPanel/Anim_Content");
    }
    Ref<GameWorldRecord> World()
    {
        return GameWorld::HasInstance() ? GameWorld::Instance()->WorldRecord.Lock() : nullptr;
    }
};

TEST_F(IntoStoryTest, SomebodyGoesAndComesBackToWhereHeSaved)
{
    EnterHall();
    OpenStory();
    EXPECT_THAT(ReadText("UIModuleDetailsPanel"), HasSubstr("四十加仑"));
    EXPECT_FALSE(IsSeen("UIModuleDetailsPanel/Anim_Content/StartButton/Button_Continue"));
    Tap("ToggleGroup_Index/Toggle_Contacts");
    Seconds(1);
    EXPECT_THAT(ReadText("UIModuleDetailsPanel"), HasSubstr("数一数桌上的杯子"));

    // Away from the investigators again, as often as one likes.
    for (int i = 0; i < 2; ++i) {
        Tap("StartButton/Button_New");
        WaitFor("UILibraryPanel/Anim_Content");
        EXPECT_THAT(ReadText("UILibraryPanel"), HasSubstr("内尔·哈罗"));
        if (i == 0)
            Press(EKey::Escape);
    }
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    WaitFor("UIGameStartTipPanel/CanvasGroup_Content");
    Tap("UIGameStartTipPanel/CanvasGroup_Content/Trans_EnterTip/Button_Close");
    Until([&] { return World() && World()->CurrentStage && !IsSeen("UILoadingPanel/Anim_Content"); }, 60);
    EXPECT_EQ(World()->HeroRole->HeroData()->RoleName, "role_nell");
    EXPECT_FALSE(IsSeen("UIHallPanel/Anim_Content"));

    UISavePanel::Instance()->Open();
    WaitFor("UISavePanel/Anim_Content");
    Tap("UISavePanel/Anim_Content/Trans_Center/BG/Scroll View/Viewport/Trans_Content/Save/Button_AddSave");
    Until([&] { return !SaveManager::Instance()->IsSave; });
    Seconds(1);
    Press(EKey::Escape);
    Close();

    // On the next evening the story offers to go on.
    EnterHall();
    OpenStory();
    Tap("StartButton/Button_Continue");
    WaitFor("UILibraryPanel/Anim_Content");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    WaitFor("UISavePanel/Anim_Content");
    Tap("Trans_Content/Save/Trans_Info/Button_Click");
    Tap("UISavePanel/Anim_Content/Trans_Buttons/Action/Button_Click");
    WaitFor("UIMsgConfirmPanel/Anim_Content");
    Tap("UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_Y");
    Until([&] { return World() && World()->HeroRole && !IsSeen("UILoadingPanel/Anim_Content"); }, 60);
    EXPECT_FALSE(IsSeen("UISavePanel/Anim_Content") || IsSeen("UILibraryPanel/Anim_Content"));
    EXPECT_EQ(World()->HeroRole->HeroData()->RoleName, "role_nell");
}

TEST_F(IntoStoryTest, NobodyLeavesForAStoryWithoutAMap)
{
    EnterHall();
    HallWorld::Instance()->HallData->StoryModules[0]->Config()->MapResPath = "Nowhere";
    Tap("HallScene/Module_Button");
    WaitFor("UIChooseModulePanel/Anim_Content");
    EXPECT_THAT(ReadText("UIChooseModulePanel"), HasSubstr("那里还没有通船"));
    Tap("UIChooseModulePanel/Anim_Content/Trans_Down/Button_Enter");
    WaitFor("UIModuleDetailsPanel/Anim_Content");
    EXPECT_THAT(ReadText("UIModuleDetailsPanel"), HasSubstr("那里还没有通船"));
    EXPECT_FALSE(IsSeen("UIModuleDetailsPanel/Anim_Content/StartButton/Button_New"));
    Press(EKey::Escape);
    Seconds(0.5f);
    Press(EKey::Escape);
    Seconds(0.5f);
    EXPECT_FALSE(IsSeen("UIModuleDetailsPanel/Anim_Content") || IsSeen("UIChooseModulePanel/Anim_Content"));
    EXPECT_TRUE(IsSeen("UIHallPanel/Anim_Content/Trans_Choose"));
}
