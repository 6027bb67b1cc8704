/*
 * Taps its way through the option menu and checks what a tap tells, what it runs and when the
 * caller is let go. The fixture sets up a kitchen with a node and an NPC, and builds options whose
 * callbacks note their names in a shared list. Opening gives back a task that ends once an option
 * has run or the menu is closed, so tests compare that task, the list and the open state. Rows
 * come one by one, and taps that follow too quickly are passed over.
 */
#include "engine/task/Time.h"
#include "engine/ui/ScrollView.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tests/core/Story.h"
#include "ui/UIRoot.h"
#include "ui_explore/talk/UIOptionOperationElement.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

using testing::ElementsAre;

namespace {

class OptionMenuTest : public Story
{
protected:
    OptionMenuTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UIOptionOperationPanel::CreateInstance());
        _menu = UIOptionOperationPanel::Instance();
        Begin();
        _room = AddRoom("kitchen");
        _stove = _room->Nodes[0].Lock();
        _tamsin = _room->Npcs[0].Lock();
        BattleHelper::Record()->SetCurrentActiveRoom(_room);
        _room->RoomArt->RoomType = EArtRoomType::ExploreRoom;
    }

    // Options that write down that they ran.
    Ref<OperationViewData> Options(const std::vector<std::string>& names)
    {
        auto data = Make<OperationViewData>();
        for (auto& name : names) {
            auto& option = data->Options.emplace_back();
            option.OptionName = name;
            option.OptionDes.FirstDes = "about " + name;
            // The name is copied into the callback, which runs long after the loop variable is
            // gone.
            option.Callback = [this, name]() -> Task<> {
                Done.push_back(name);
                return {};
            };
        }
        return data;
    }
    // Where one thing can be done.
    void ComeToTheStove(const std::string& what)
    {
        Resources::Give("Stove.json", Format(R"({"$type": "BattleMapCardData", "MapEventData": {
            "ClickEventName": "{0}", "ClickEventContents": [{"$type": "DelayOption", "$id": 1}]}})",
                                             what));
        _stove->NodeData = Resources::Load<BattleMapCardData>("Stove");
        auto hero = BattleHelper::MapHero();
        hero->RoomKey = "kitchen";
        hero->CurrentNestElement = _stove;
        // The hero is put in the kitchen and at the stove before this is asked for. The task is
        // dropped and the opening itself is waited for, so the menu is open on return.
        Forget(_menu->OfferAgain(_stove));
        Until([&] { return _menu->IsOpen; });
    }
    void TapRow(size_t row)
    {
        // The row gets a name of its own, so that the path finds it among the others. It has to be
        // there already, or at() throws. Choosing may close the menu and empty the cache, hence
        // the check before the name is put back.
        _menu->CacheElements.at(row)->Owner()->SetName("tapped");
        Tap("tapped/Anim_Content/Toggle_Button");
        _menu->CacheElements.empty() ? void() : _menu->CacheElements.at(row)->Owner()->SetName("row");
        Frames(2);
    }

    std::vector<std::string> Done;
    Ref<UIOptionOperationPanel> _menu;
    Ref<BattleRoom> _room;
    Ref<MapNodeElement> _stove;
    Ref<NpcRoleModel> _tamsin;
};

} // namespace

TEST_F(OptionMenuTest, TheFirstTapTellsAndTheSecondDoes)
{
    auto opened = _menu->Open(_stove, Options({"look inside", "light it", "leave it"}), false);
    EXPECT_EQ(_menu->CacheElements.size(), 1u);
    Seconds(0.3f);
    EXPECT_EQ(_menu->CacheElements.size(), 2u);
    Seconds(0.2f);
    EXPECT_EQ(ReadText("ToggleGroup_Content"), "look inside\nlight it\nleave it");

    TapRow(2);
    EXPECT_EQ(ReadText("Trans_Top"), "about leave it");
    TapRow(1);
    EXPECT_EQ(ReadText("Trans_Top"), "about light it");
    EXPECT_TRUE(_menu->IsOpen && !opened.IsDone() && Done.empty());
    // The row was tapped two frames ago, so this tap comes too soon and is passed over; 0.3
    // seconds later the same tap counts.
    TapRow(1);
    EXPECT_TRUE(_menu->IsOpen) << "whoever taps everything twice hasn't read it";
    Seconds(0.3f);
    TapRow(1);
    EXPECT_TRUE(opened.IsDone() && !_menu->IsOpen);
    EXPECT_THAT(Done, ElementsAre("light it"));
}

TEST_F(OptionMenuTest, WhatIsToldOfEachIsReadFromItsBeginning)
{
    auto options = Options({"wait", "go"});
    // Each pass doubles the text and adds a line break: "about go" grows from 8 characters to 17,
    // 35, 71, 143 and 287, with 31 breaks, so there is something to scroll.
    for (auto& option : options->Options)
        for (int i = 0; i < 5; ++i)
            option.OptionDes.FirstDes += option.OptionDes.FirstDes + "\n";
    Forget(_menu->Open(_stove, options, false));
    Seconds(1);
    auto view = Get<ScrollView>("Trans_Top/Scroll View");
    for (size_t row : {0, 1}) {
        TapRow(row);
        EXPECT_EQ(view->NormalizedPosition().Y, 1);
        view->SetNormalizedPosition({});
    }
}

TEST_F(OptionMenuTest, ASingleOptionNeedsOneTap)
{
    auto opened = _menu->Open(_stove, Options({"knock"}), false);
    Seconds(0.3f);
    // A single option is told of without a tap, so the first tap already runs it. In the menu
    // after it, which has two options, the same row tells first again.
    EXPECT_EQ(ReadText("Trans_Top"), "about knock");
    TapRow(0);
    EXPECT_THAT(Done, ElementsAre("knock"));

    // The row is used again, and looks like any other.
    Forget(_menu->Open(_stove, Options({"knock again", "wait"}), false));
    Seconds(0.5f);
    EXPECT_FALSE(_menu->CurrentSelectElement);
    TapRow(0);
    EXPECT_EQ(Done.size(), 1u);
}

TEST_F(OptionMenuTest, WhatHasNothingToTellNeedsOneTap)
{
    auto data = Options({"plums", "bread"});
    data->Options[1].OptionDes = {};
    Forget(_menu->Open(_stove, data, false));
    Seconds(0.5f);
    TapRow(0);
    EXPECT_TRUE(_menu->IsOpen);
    TapRow(1);
    EXPECT_THAT(Done, ElementsAre("bread"));
}

TEST_F(OptionMenuTest, ATipGoesByItselfAndHoldsNobodyUp)
{
    _menu->Open("It is too dark.");
    EXPECT_EQ(ReadText("Trans_Top"), "It is too dark.");
    EXPECT_FALSE(Find("Trans_Content/Trans_Line")->IsActive()) << "there is nothing below it";
    EXPECT_TRUE(_menu->IsOpen && !_menu->IsChoosing());
    Seconds(8);
    EXPECT_FALSE(_menu->IsOpen);
}

TEST_F(OptionMenuTest, WhoeverIsSentAwayRunsNothing)
{
    auto first = _menu->Open(_stove, Options({"first", "other"}), false);
    // An open menu stays as it is when the same unit asks again or another has nothing to offer:
    // both get a task that is already done. Another unit with options takes its place, and the
    // first caller is let go without a callback.
    EXPECT_TRUE(_menu->Open(_stove, Options({"the same unit"}), false).IsDone());
    EXPECT_TRUE(_menu->Open(_tamsin, Options({}), false).IsDone());
    EXPECT_EQ(_menu->Element, _stove);

    auto second = _menu->Open(_tamsin, Options({"second"}), false);
    Seconds(0.5f);
    EXPECT_TRUE(first.IsDone());
    EXPECT_EQ(_menu->CacheElements.size(), 1u);
    // Chosen and closed with no frame in between: the close wins, and the callback isn't run.
    _menu->SetActionData(_menu->Data->Options[0]);
    _menu->Close();
    Frames(2);
    EXPECT_TRUE(second.IsDone() && Done.empty());
    EXPECT_FALSE(Find("UIOptionOperationPanel/Anim_Content")->IsActive());
}

TEST_F(OptionMenuTest, WhoeverStandsThereAlreadyTurnsRound)
{
    auto hero = BattleHelper::MapHero();
    // At -0.7 he stands to the left of her and looks left, away from her, so he has to end up
    // looking right; at 0.7 it is the other way round.
    for (float side : {-0.7f, 0.7f}) {
        hero->Trans()->SetPosition(_tamsin->Trans()->Position() + Vec3(side, 0));
        hero->Dir = side < 0 ? ERoleDir::Left : ERoleDir::Right;
        hero->CurrentNestElement = _tamsin;
        Forget(_menu->Open(_tamsin, Options({"ask"}), true));
        Seconds(0.5f);
        TapRow(0);
        EXPECT_EQ(hero->Dir, side < 0 ? ERoleDir::Right : ERoleDir::Left);
    }
}

TEST_F(OptionMenuTest, AFailingOptionLetsItsCallerGoOn)
{
    auto data = Options({"break"});
    // Throws straight from the call, before there is a task to await, and still has to end as one
    // error with the caller set free.
    data->Options[0].Callback = []() -> Task<> { throw std::runtime_error("broken"); };
    auto opened = _menu->Open(_stove, data, false);
    TapRow(0);
    EXPECT_TRUE(opened.IsDone());
    EXPECT_EQ(Errors().size(), 1u);
}

TEST_F(OptionMenuTest, ItEndsWithTheStory)
{
    auto opened = _menu->Open(_stove, Options({"stay"}), false);
    GameWorld::Instance()->UnInstall();
    Frames(2);
    EXPECT_TRUE(opened.IsDone() && !_menu->IsOpen);
}

TEST_F(OptionMenuTest, WhatWasOfferedKeepsItsPlaceAfterwards)
{
    Resources::Give("Stove.json", R"({"$type": "BattleMapCardData", "MapEventData": {
        "Tags": {"Tags": [{"Config": {"$type": "TouchTriggerConfig", "$id": 3, "IsCustomBtnName": true, "CustomName": "warm up"}}]},
        "SkillContents": [{"$id": 1, "TrackData": {"Des": "force it"}}],
        "ClickEventName": "look at it", "ClickEventContents": [{"$type": "SwitchContentOption", "$id": 2}]}})");
    _stove->NodeData = Resources::Load<BattleMapCardData>("Stove");
    auto names = [](const Ref<OperationViewData>& menu) {
        std::vector<std::string> names;
        for (auto& option : menu->Options)
            names.push_back(option.OptionName);
        return names;
    };
    // The names are copied before the menu opens, to be compared with what it holds afterwards.
    // Tag, skill and click event come in that order.
    const auto before = names(_stove->GetOptions());
    BattleHelper::MapHero()->CurrentPlayerState = EPlayerState::Action;
    Forget(_menu->TagAwakenOpen(_stove));
    EXPECT_EQ(BattleHelper::MapHero()->CurrentPlayerState, EPlayerState::None);
    Seconds(0.5f);
    EXPECT_THAT(before, ElementsAre("warm up", "force it", "look at it"));
    EXPECT_EQ(names(_menu->Data), before);
    EXPECT_FALSE(_menu->CanUseMoveNode);
}

// It may come under a finger that is still tapping.
TEST_F(OptionMenuTest, WhatComesByItselfIsSeenBeforeItIsChosen)
{
    ComeToTheStove("look at it");
    TapRow(0);
    EXPECT_FALSE(_menu->IsOpen) << "nobody was tapping";
    BattleHelper::MapHero()->CurrentNestElement = _stove;
    Forget(_menu->OfferAgain(_stove));
    Until([&] { return _menu->IsOpen; });
    // Three taps 0.3 seconds apart choose nothing, although the menu has then been open for 0.9
    // seconds; after a gap of 0.6 seconds one tap does. What counts is the pause since the last
    // tap, not the age of the menu.
    for (auto [pause, isOpen] : {std::pair(0.3f, true), {0.3f, true}, {0.3f, true}, {0.6f, false}}) {
        Seconds(pause);
        TapRow(0);
        EXPECT_EQ(_menu->IsOpen, isOpen);
    }
}

TEST_F(OptionMenuTest, WhatIsOfferedFollowsTheLanguage)
{
    ComeToTheStove("common_queren_name");
    EXPECT_EQ(_menu->Data->Options[0].OptionName, "确定");
    BattleHelper::MapHero()->CurrentNestElement = _stove;
    LocalizationManager::Instance()->ChangeLanguege(ELanguageType::English);
    Until([&] { return _menu->IsOpen; });
    EXPECT_EQ(_menu->Data->Options[0].OptionName, "Yes");
}

// Its rows come one after the other, and push each other up under the finger.
TEST_F(OptionMenuTest, AListIsChosenFromOnlyWhenItStandsStill)
{
    auto options = Options({"yes", "no", "perhaps", "later"});
    for (auto& option : options->Options)
        option.OptionDes = {};
    Forget(_menu->Open(_stove, options, false));
    Seconds(1);
    TapRow(3);
    for (float pause : {0.36f, 0.42f, 0.48f}) {
        Forget(_menu->Open(_stove, options, false));
        double still = 0;
        for (int taps = 0; _menu->IsOpen && taps < 20; ++taps) {
            TapAgain(pause);
            if (still == 0 && _menu->CacheElements.size() == 4)
                still = Time::Now();
        }
        EXPECT_GT(still, 0) << "he has never seen it " << pause;
        // Time runs from the tap after which four rows were first seen. With taps about 0.36
        // seconds apart the next one comes too early, as 0.36 is below 0.45, and a later one
        // chooses. The limit of 20 taps ends the loop if the menu stays open.
        EXPECT_GT(Time::Now() - still, 0.45) << pause;
        EXPECT_FALSE(_menu->IsOpen);
    }
}

TEST(OptionLabels, BreakWhereTheirLanguageAllows)
{
    struct Case
    {
        const char *Label, *Row;
    };
    // With a width of 10, labels under five characters get two spaces for each missing one: three
    // characters get four spaces, an empty label ten. Twelve characters break after the tenth, but
    // closing marks may not start a row, and colour tags aren't counted. Breaks already in the
    // text stay, and the English label is left whole.
    for (auto& [label, row] :
         {Case{"开门了", "开门了    "}, Case{"", "          "}, Case{"一二三四五", "一二三四五"},
          Case{"一二三四五六七八九十", "一二三四五六七八九十"}, Case{"「二三四五六七八九十」", "「二三四五六七八九十」"},
          Case{"一二三四五六七八九十加二", "一二三四五六七八九十\n加二"},
          Case{"「二三四五六七八九十？」", "「二三四五六七八九十？」"},
          Case{"<color=#FFA500>一二</color>三四五六七八九十加二", "<color=#FFA500>一二</color>三四五六七八九十\n加二"},
          Case{"「二三四五六七。\n九十加二。」", "「二三四五六七。\n九十加二。」"},
          Case{"Search the drawers", "Search the drawers"}})
        EXPECT_EQ(UIOptionOperationElement::Arrange(label, 10), row);
}
