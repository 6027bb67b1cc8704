#include "engine/data/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

#include "tests/Game.h"

#include <gtest/gtest-spi.h>

using testing::ElementsAre;

class WidgetsTest : public Game {};

TEST_F(WidgetsTest, TapsWhatIsSeen)
{
    Show(R"([
        {"Name": "Low", "Image": {}, "Button": {}},
        {"Name": "High", "Active": false, "Image": {}, "Button": {}}])");
    int low = 0, high = 0;
    Get<Button>("Low")->OnClick.Add([&] { ++low; });
    Get<Button>("High")->OnClick.Add([&] { ++high; });
    Tap("Low");
    EXPECT_EQ(low, 1);
    Find("High")->SetActive(true);
    Tap("High");
    EXPECT_EQ(high, 1);
    EXPECT_NONFATAL_FAILURE(Tap("Low"), "is covered by Screen/Canvas/High");
    Find("High")->SetActive(false);
    EXPECT_NONFATAL_FAILURE(Tap("High"), "is not active");
    EXPECT_EQ(low, 1);
}
