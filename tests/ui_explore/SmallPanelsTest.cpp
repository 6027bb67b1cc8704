/*
 * Drives the tips, the first-person view and the way out of a pictured room, and checks their
 * text, place, alpha and whether they are shown. The fixture adds the UI root and the input
 * listeners to the village before a test makes its own panel. Where a panel fades or follows the
 * game, the test lets frames or seconds pass between an act and its check.
 */
#include "engine/ui/Canvas.h"
#include "events/EventData.h"
#include "events/flow/CallbackOption.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tests/map/Village.h"
#include "ui/UIRoot.h"
#include "ui_explore/hud/UIFollowTipPanel.h"
#include "ui_explore/hud/UIVisualExitPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"

namespace {

// The test keeps its own reference and flips IsOpen later, so the same node first refuses and then
// lets through.
class Lock final : public BaseBranchCheck
{
public:
    bool IsOpen = false;
    bool IsReach(const Ref<MapUnitElement>&) override { return IsOpen; }
};

class SmallPanelsTest : public Village
{
protected:
    SmallPanelsTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
    }
    // Whether it can be seen whole.
    bool IsOnScreen(const std::string& path)
    {
        // Two opposite corners are enough because the box is taken to be neither turned nor
        // mirrored. World zero counts as the middle of the screen, so each side may reach half the
        // screen size, and touching the edge still passes.
        auto box = Find(path)->Rect();
        const Rect shape = box->LocalRect();
        const Vec3 low = box->ToWorld({shape.X, shape.Y}),
                   high = box->ToWorld({shape.X + shape.Width, shape.Y + shape.Height});
        const Vec2 half = Canvas::ScreenSize() / 2;
        return low.X >= -half.X && low.Y >= -half.Y && high.X <= half.X && high.Y <= half.Y;
    }
};

} // namespace

TEST_F(SmallPanelsTest, ATipKeepsItsWordsWhileItMoves)
{
    Finish(UIDetailedTipPanel::CreateInstance());
    auto tip = UIDetailedTipPanel::Instance();
    auto canvas = tip->Owner()->Get<Canvas>();
    const int order = canvas->SortingOrder;
    tip->Open("first", {}, "name");
    // Opened again without a Close, the tip takes the new place but not the new words: X becomes
    // 20 while the text stays that of the first call.
    tip->Open("second", {20, 0, 0}, "");
    EXPECT_EQ(ReadText("UIDetailedTipPanel"), "name\nfirst");
    EXPECT_EQ(Find("Trans_Content")->Trans()->Position().X, 20);
    EXPECT_EQ(canvas->SortingOrder, 4000);
    tip->Close();
    // This would fail if the second Open had remembered 4000 as the order to go back to.
    EXPECT_EQ(canvas->SortingOrder, order);
    tip->Open(5, {});
    EXPECT_EQ(ReadText("UIDetailedTipPanel"), Localized("item_des_30002"));

    // Four mirrored points with both settings of isBelow give eight places, and in none may the
    // background cross an edge.
    for (Vec3 corner : {Vec3(-315, 170), Vec3(315, 170), Vec3(-315, -170), Vec3(315, -170)})
        for (bool isBelow : {true, false}) {
            tip->Open(corner, "", "", isBelow);
            EXPECT_TRUE(IsOnScreen("Trans_Content/Image_BG")) << corner.X << " " << corner.Y;
        }
}

TEST_F(SmallPanelsTest, AFollowingTipGoesWithATapBesideIt)
{
    Finish(UIFollowTipPanel::CreateInstance());
    auto tip = UIFollowTipPanel::Instance();
    tip->ShowInfo({50, 40, 0}, {0.5f, 0}, "lamp", "It burns.");
    Frames(2);
    EXPECT_EQ(ReadText("UIFollowTipPanel"), "lamp\nIt burns.");
    EXPECT_EQ(Find("Rect_Content")->Trans()->Position().Flat(), (Vec2{50, 40}));
    Tap("UIFollowTipPanel/Anim_Content/Image_Mask");
    Frames(2);
    EXPECT_FALSE(Find("UIFollowTipPanel/Anim_Content")->IsActive());
}

TEST_F(SmallPanelsTest, TheMapIsNotSeenBetweenTwoViews)
{
    Finish(UIFirstPersonPanel::CreateInstance());
    auto view = Template::Load("GameModule/Chapter1/Prefabs/ViewBelow");
    for (int i = 0; i < 2; ++i) {
        Finish(UIFirstPersonPanel::Instance()->ShowPanel(view));
        // The counter is also the alpha expected: 0 after the first view, which has yet to fade
        // in, and 1 after the second, since fading out again would let the map through.
        EXPECT_EQ(Get<CanvasGroup>("UIFirstPersonPanel/Anim_Content")->Alpha, i);
        Seconds(0.5f);
    }
}

TEST_F(SmallPanelsTest, APictureOfARoomCanBeLeft)
{
    Finish(UIVisualExitPanel::CreateInstance());
    auto exit = UIVisualExitPanel::Instance();
    Begin();
    exit->Open();
    EXPECT_FALSE(exit->IsOpen) << "the yard is walked in";

    Resources::Give("Rooms/View.json",
                    R"({"Name": "View", "BattleArtVisualRoom": {"RoomType": "VisualRoom", "ExitNode": "Back"},
        "Children": [{"Name": "Back", "MapNodeElement": {}}]})");
    auto yard = BattleHelper::Record()->CurrentActiveRoom();
    auto view = Make<BattleRoom>();
    view->Data = Make<LevelRoomData>();
    view->Data->Key = "view";
    view->RoomArt = Template::Load("Rooms/View")->Create()->Get<BaseArtRoom>();
    BattleHelper::Record()->Rooms.push_back(view);
    BattleHelper::Record()->SetCurrentActiveRoom(view);
    auto lock = Make<Lock>();
    int left = 0;
    auto back = Make<BattleMapCardData>();
    back->MapEventData->ClickEventName = "common_queren_name";
    back->MapEventData->ClickChecks = {lock};
    // The first run leaves the room as it is and only the second goes back to the yard, so the
    // button must still work after a tap that changed nothing.
    back->MapEventData->ClickEventContents = {Make<CallbackOption>([&] {
        if (++left == 2)
            BattleHelper::Record()->SetCurrentActiveRoom(yard);
    })};
    view->RoomArt->VisualRoom()->ExitNode->NodeData = back;
    // Open is not called again after the room has changed; the panel has to notice the new room by
    // itself in this time.
    Seconds(0.6f);
    for (auto [language, name] : {std::pair{ELanguageType::SimpleChinese, "确定"}, {ELanguageType::English, "Yes"}}) {
        LocalizationManager::Instance()->ChangeLanguege(language);
        EXPECT_EQ(ReadText("UIVisualExitPanel"), name);
    }
    Finish(UIMapShopPanel::CreateInstance());
    // True comes first, so that the exit is open again when the taps begin.
    for (bool isShopping : {true, false}) {
        UIMapShopPanel::Instance()->IsOpen = isShopping;
        Seconds(0.6f);
        EXPECT_EQ(exit->IsOpen, !isShopping);
    }
    Tap("Button_ExitBtn");
    EXPECT_EQ(left, 0);
    // A refusal is no reason to refuse for ever, and neither is a way that leads nowhere.
    lock->IsOpen = true;
    Tap("Button_ExitBtn");
    Seconds(0.6f);
    Tap("Button_ExitBtn");
    EXPECT_EQ(left, 2);
    Seconds(0.6f);
    EXPECT_FALSE(exit->IsOpen || Find("UIVisualExitPanel/Anim_Content")->IsActive());
}
