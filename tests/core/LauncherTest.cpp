/*
 * Runs the start scene and the ways out of a game. The fixture provides bare scenes and a title
 * panel that counts how often it is opened, and Start loads the scene and waits for that count.
 * The tests then break a step or a panel and read what reaches the log and the text on the screen.
 */
#include "core/worlds/Launcher.h"
#include "core/worlds/GameWorld.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Text.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "services/SDKManager.h"
#include "tests/Panels.h"
#include "ui/hall/UILoginPanel.h"

using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

class Title final : public UILoginPanel
{
public:
    Task<> Open() override
    {
        // The count is static, so it can be read without an instance and outlives each panel. The
        // empty task is done at once.
        ++Opened;
        return {};
    }
    inline static int Opened = 0;
};

// A lone brace is no complete JSON, so the template of this panel can't be read.
void Break(const std::string& panel) { Resources::Give("UI/Prefabs/" + panel + "/" + panel + ".json", "{"); }

// Without co_await or co_return this is a plain function, so it throws when it is called and not
// when its task is awaited. A step has to be guarded from the call on.
Task<> Fail() { throw std::runtime_error("torn"); }

class LauncherTest : public Game
{
protected:
    LauncherTest()
    {
        StandIn<Title>();
        Title::DestroyInstance();
        Title::Opened = 0;
        Resources::Give("Scenes/Battle.json", "{}");
        Resources::Give("Scenes/Empty.json", "{}");
        // The launcher finds its log and text by these paths. Debug starts inactive, so finding it
        // active later means that a failure was shown.
        Resources::Give("Scenes/Start.json", R"({"Name": "Launcher", "Transform": {},
            "Launcher": {"DebugLog": "Debug", "Text_Log": "Debug/Text"},
            "Children": [{"Name": "Debug", "Active": false, "Rect": {}, "Children": [{"Name": "Text", "Text": {}}]}]})");
        Preferences::Set("IsCareTip", 1);
    }
    // What the start says on the screen.
    std::string Start()
    {
        Forget(Scene::Load("Start"));
        Until([] { return Title::Opened > 0; });
        return Launcher::Instance()->Text_Log->Content();
    }
};

TEST_F(LauncherTest, BringsUpTheTitle)
{
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(Scene::CurrentName(), "Battle");
    EXPECT_THAT(Lines(), Contains("表格读取"));
}

// Every step of the start, one run for each: the others go on, and the title opens.
TEST_F(LauncherTest, GoesOnWithoutWhatFails)
{
    // This is a copy, because the static list is changed for each run and put back from here.
    const auto steps = Launcher::StartSteps;
    for (size_t i = 0; i < steps.size(); ++i) {
        SCOPED_TRACE(steps[i].Failure);
        // With the count of the run before, Start would stop waiting at once and read the text too
        // early.
        Title::Opened = 0;
        Launcher::StartSteps[i].Run = &Fail;
        auto shown = Start();
        Launcher::StartSteps = steps;
        // The first three are wiped off when there is sound.
        // What needs it may fail in its turn.
        EXPECT_THAT(shown, StartsWith(i < 3 ? "" : steps[i].Failure + std::string("runtime_error: torn\n")));
        EXPECT_EQ(Launcher::Instance()->DebugLog->IsActive(), i >= 3);
        EXPECT_THAT(Errors(), Contains(HasSubstr("torn")));
        // The launcher and all singletons go, so that the next start finds nothing of this one.
        Launcher::DestroyInstance();
        Singletons::DestroyAll();
    }
}

TEST_F(LauncherTest, StartsWithoutSomePanels)
{
    Break("UIMapPanel");
    Break("UISavePanel");
    Break("UILoadingPanel");
    Start();
    EXPECT_THAT(Errors(), Contains("不存在资源：UI/Prefabs/UISavePanel/UISavePanel"));
    Finish(Launcher::BackToTitle());
    Errors();
}

TEST_F(LauncherTest, WhatIsNotOpenClosesWithoutASound)
{
    Start();
    // PlaySound gives numbers that rise by one with each sound. If closing the panels played one,
    // the second call would give before + 2.
    auto next = [] { return AudioManager::Instance()->PlaySound(AudioClipData{"Sound/Audio/FX/Card"}); };
    const uint32_t before = next();
    Launcher::CloseAllUI();
    EXPECT_EQ(next(), before + 1);
}

TEST_F(LauncherTest, NobodyLeavesWhileSomethingIsSaved)
{
    auto world = GameWorld::Instance();
    SaveManager::Instance()->IsSave = true;
    // While something is being saved, going back to the title ends at once and leaves the world
    // alone.
    Finish(Launcher::BackToTitle());
    EXPECT_TRUE(GameWorld::HasInstance());

    // The logout waits instead. It is still pending after five frames, and goes on to take down
    // the world and load Empty when the flag is cleared.
    auto logout = Launcher::SDKLogout();
    Frames(5);
    EXPECT_TRUE(GameWorld::HasInstance()) << "what is being saved is saved first";
    SaveManager::Instance()->IsSave = false;
    Finish(std::move(logout));
    EXPECT_FALSE(GameWorld::HasInstance());
    EXPECT_EQ(Scene::CurrentName(), "Empty");
}

} // namespace
