/*
 * Follows three kinds of singleton from first use to destruction: plain objects, components with a
 * scene object of their own, and panels built from a template. The small classes record what
 * happens to them through a pointer, counters and a switch that makes one start fail. Panels take
 * the longest path, since their creation is a task that needs the template file and places the
 * result under UIRoot.
 */
#include "core/objects/MonoSingleton.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "tests/Game.h"
#include "ui/UIRoot.h"

using namespace testing;

namespace {

class Clerk final : public Singleton<Clerk>
{
public:
    static constexpr bool AutoCreate = true;
    // Instance() is called from within Initialize, so the new object must already be registered by
    // then; otherwise Seen would not be the object itself.
    void Initialize() override { Seen = Instance().Raw(); }
    Clerk* Seen = nullptr;
};

class Stranger final : public Singleton<Stranger>
{
};

class Listener : public MonoSingleton<Listener>
{
public:
    void Initialize() override { ++Starts; }
    void Uninitialize() override { ++Ends; }
    inline static int Starts = 0, Ends = 0;
};

class UILampPanel : public PrefabSingleton<UILampPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILampPanel/UILampPanel";
    void Initialize() override
    {
        // The switch turns itself off as it throws, so just one creation fails and the next can
        // succeed.
        if (std::exchange(Breaks, false))
            throw std::runtime_error("the wick is wet");
    }
    virtual std::string Ask() { return "nobody"; }
    inline static bool Breaks = false;
};

class AnsweringLampPanel final : public UILampPanel
{
public:
    std::string Ask() override { return "the test"; }
};
REGISTER_CLASS(AnsweringLampPanel);

} // namespace

class SingletonTest : public Game
{
protected:
    void GiveTemplates()
    {
        Resources::Give("UI/Prefabs/UILampPanel/UILampPanel.json", R"({"Name": "UILampPanel", "AnsweringLampPanel": {}})");
    }
};

TEST_F(SingletonTest, PlainOnesComeOnFirstUseOnlyIfTheySaySo)
{
    EXPECT_FALSE(Stranger::Instance());
    EXPECT_FALSE(Stranger::HasInstance());
    auto first = Clerk::Instance();
    EXPECT_EQ(first->Seen, first.Raw());
    Clerk::DestroyInstance();
    EXPECT_FALSE(Clerk::HasInstance());
    // first still holds the old object, so the new one can't pass for it by getting the same
    // address.
    EXPECT_FALSE(Clerk::Instance() == first);
}

TEST_F(SingletonTest, ComponentsSurviveScenesAndGoWithTheirObject)
{
    EXPECT_EQ(Listener::Instance()->Name(), "Listener");
    EXPECT_TRUE(Listener::Instance()->Owner()->SurvivesScenes());
    EXPECT_EQ(Listener::Starts, 1);
    Listener::Instance()->Owner()->Destroy();
    EXPECT_EQ(Listener::Ends, 1);
    EXPECT_FALSE(Listener::HasInstance());
}

TEST_F(SingletonTest, PanelsComeFromTheirTemplateAndStandUnderTheRoot)
{
    GiveTemplates();
    Finish(UIRoot::CreateInstance());
    EXPECT_FALSE(UIRoot::Instance()->Owner()->Parent());

    int calls = 0;
    auto creation = UILampPanel::CreateInstance(nullptr, [&] { ++calls; });
    EXPECT_FALSE(UILampPanel::Instance());
    // A second request during the first is done at once, and calls ends at 1: one of the two
    // callbacks runs, not both.
    EXPECT_TRUE(UILampPanel::CreateInstance(nullptr, [&] { ++calls; }).IsDone());
    Finish(std::move(creation));
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(UILampPanel::Instance()->Ask(), "the test");
    EXPECT_EQ(UILampPanel::Instance()->Owner()->Path(), "UIRoot/Canvas/Views/UILampPanel");

    UILampPanel::DestroyInstance();
    EXPECT_FALSE(UILampPanel::HasInstance());
    EXPECT_TRUE(UILampPanel::Instance()) << "the pool knows the template by now";
}

TEST_F(SingletonTest, AFailedCreationCanBeTriedAgain)
{
    Finish(UILampPanel::CreateInstance());
    EXPECT_THAT(Errors(), ElementsAre("加载资源为空:UI/Prefabs/UILampPanel/UILampPanel",
                                      "不存在资源：UI/Prefabs/UILampPanel/UILampPanel"));
    GiveTemplates();
    UILampPanel::Breaks = true;
    EXPECT_THROW(Finish(UILampPanel::CreateInstance()), std::runtime_error);
    // A start that throws must clear the loading state too, or later requests would take the
    // creation for one still under way.
    EXPECT_FALSE(UILampPanel::IsLoad());
    UILampPanel::DestroyInstance();
    Finish(UILampPanel::CreateInstance());
    EXPECT_TRUE(UILampPanel::HasInstance());
}
