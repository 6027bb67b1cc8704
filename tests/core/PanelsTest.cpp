/*
 * Checks that a test can take the place of a panel, and that the templates in the content folder
 * can be made and fit the screen. UIRoot is created first where real panels are needed, as they
 * hang below it.
 */
#include "tests/Panels.h"
#include "engine/draw/Camera.h"
#include "engine/files/Folders.h"
#include "engine/ui/Canvas.h"
#include "ui/UIRoot.h"
#include "ui/messages/UIMsgConfirmPanel.h"

#include <filesystem>

namespace {

class Refusing final : public UIMsgConfirmPanel
{
public:
    Task<> ShowOpt(std::string content, std::string, std::string, std::function<void()>,
                   std::function<void()> cancel) override
    {
        Asked = content;
        // The answer comes before the task is returned, so no frame passes. An empty function
        // would throw here, so callers have to give one.
        cancel();
        return {};
    }
    std::string Asked;
};

} // namespace

class PanelsTest : public Game
{
};

TEST_F(PanelsTest, ATestAnswersForThePlayer)
{
    // From here on Instance gives this object, and the reference kept here shows what it was
    // asked.
    auto panel = StandIn<Refusing>();
    bool agreed = true;
    Finish(UIMsgConfirmPanel::Instance()->ShowOpt("leave?", "", "", nullptr, [&] { agreed = false; }));
    EXPECT_FALSE(agreed);
    EXPECT_EQ(panel->Asked, "leave?");
}

// A template that misses what its components bind gives nothing.
TEST_F(PanelsTest, EveryTemplateCanBeMade)
{
    Finish(UIRoot::CreateInstance());
    const std::string root = Folders::Content();
    int count = 0;
    for (auto& file : std::filesystem::recursive_directory_iterator(root)) {
        // Resources go by their path below the content folder, with forward slashes and without an
        // ending.
        auto path = std::filesystem::relative(file.path(), root).replace_extension().generic_string();
        if (file.path().extension() != ".json" || path.find("Prefabs/") == path.npos)
            continue;
        ++count;
        auto copy = GameHelper::Alloc<SceneObject>(path);
        ASSERT_TRUE(copy) << path;
        copy->Destroy();
    }
    // With a wrong folder or filter the loop would check nothing and still pass.
    EXPECT_GT(count, 40);
}

TEST_F(PanelsTest, PanelsFillTheScreen)
{
    Finish(UIRoot::CreateInstance());
    Finish(UIMsgConfirmPanel::CreateInstance());
    auto panel = UIMsgConfirmPanel::Instance()->Owner();
    Frames();
    EXPECT_EQ(panel->Path(), "UIRoot/Canvas/Views/UIMsgConfirmPanel");
    EXPECT_EQ(panel->Rect()->Size(), Canvas::ScreenSize());
    EXPECT_EQ(panel->Get<Canvas>()->ShownBy(), UIRoot::Instance()->UICamera.Lock());
}
