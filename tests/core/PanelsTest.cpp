#include "tests/Panels.h"
#include "ui/UIMsgConfirmPanel.h"
#include "ui/UIRoot.h"

namespace {

class Refusing final : public UIMsgConfirmPanel
{
public:
    Task<> ShowOpt(std::string content, std::string, std::string, std::function<void()>,
                   std::function<void()> cancel) override
    {
        Asked = content;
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
    auto panel = StandIn<Refusing>();
    bool agreed = true;
    Finish(UIMsgConfirmPanel::Instance()->ShowOpt("leave?", "", "", nullptr, [&] { agreed = false; }));
    EXPECT_FALSE(agreed);
    EXPECT_EQ(panel->Asked, "leave?");
}

// Every panel and whatever else is one of its kind must come from its template.
TEST_F(PanelsTest, TheShippedTemplatesHoldTheirPanels)
{
    Finish(UIRoot::CreateInstance());
    Finish(UIMsgConfirmPanel::CreateInstance());
    ASSERT_TRUE(UIMsgConfirmPanel::HasInstance());
    EXPECT_EQ(UIMsgConfirmPanel::Instance()->Owner()->Path(), "UIRoot/Views/UIMsgConfirmPanel");
}
