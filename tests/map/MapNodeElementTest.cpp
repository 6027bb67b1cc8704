/*
 * Checks what a map node shows and offers: the item lying on it with its glimmer, the sign that
 * something can be done, effects, options and its switchable parts. The constructor calls Begin(),
 * so every test starts in a running village. Letter() and Glimmers() look their objects up on each
 * call, so they can be used again after SaveAndLoad() without holding on to anything from before
 * it.
 */
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Standing.h"
#include "events/EventData.h"
#include "model/records/UnitRecordData.h"
#include "services/LocalizationManager.h"
#include "tests/core/Script.h"
#include "tests/map/Village.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

class MapNodeElementTest : public Village
{
protected:
    MapNodeElementTest() { Begin(); }
    static bool LetterLies() { return Letter()->IsActive(); }
    static Ref<SceneObject> Letter() { return Room("yard")->RoomArt->Owner()->Find("TimeLine/ArtRoot/Letter"); }
    static const std::vector<Ref<SceneObject>>& Glimmers()
    {
        return Room("yard")->RoomArt->SceneTipRoot->Owner()->Children();
    }
};

TEST_F(MapNodeElementTest, AnItemGlimmersUntilItIsTaken)
{
    ASSERT_THAT(Glimmers(), SizeIs(1));
    EXPECT_EQ(Glimmers()[0]->Trans()->Position(), Vec3(0, 0.625f, 0));
    // Switching the branch and loading could each add another glimmer, but there must still be
    // one.
    Finish(Room("yard")->SwitchBranch(0, false));
    SaveAndLoad();
    EXPECT_THAT(Glimmers(), SizeIs(1));

    // The second round finds the item already gone and must change nothing and report nothing.
    for (int i = 0; i < 2; ++i) {
        Node("well")->ActiveSceneItemNode(0, false);
        EXPECT_FALSE(LetterLies());
        EXPECT_THAT(Glimmers(), IsEmpty());
    }
    SaveAndLoad();
    EXPECT_FALSE(LetterLies());
    EXPECT_THAT(Glimmers(), IsEmpty());

    // Item 0 is there, 1 is past the end: the call reports an error and goes on.
    Node("well")->ActiveSceneItemNode(1, true);
    EXPECT_THAT(Errors(), ElementsAre("Well道具节点丢失1"));
}

TEST_F(MapNodeElementTest, WhatLiesOnAThingGoesWithIt)
{
    auto well = Node("well");
    Finish(well->SetActive(false));
    EXPECT_FALSE(LetterLies());
    Finish(well->SetActive(true));
    EXPECT_FALSE(LetterLies()) << "whoever took it away has to put it back";
}

TEST_F(MapNodeElementTest, ShowsThatSomethingCanBeDone)
{
    auto well = Node("well");
    auto tip = well->InteractiveTip.Lock();
    well->ShowActionTip(true);
    // Asking twice must not light a second flame.
    well->ShowActionTip(true);
    ASSERT_THAT(tip->Children(), SizeIs(1));
    auto flame = tip->Children()[0];
    EXPECT_NEAR(flame->Trans()->Position().Y + flame->Get<Standing>()->Foot, 0.15f, 0.001f) << "or it burns on his head";
    well->ShowActionTip(false);
    EXPECT_THAT(tip->Children(), IsEmpty());

    // Without a tip object the sign moves to the linked sprite, which is highlighted instead.
    well->InteractiveTip = nullptr;
    well->LinkRender = Letter();
    auto sprite = Letter()->Add<SpriteRenderer>();
    Room("yard")->SetActive(true);
    well->ShowActionTip(true);
    EXPECT_EQ(sprite->Material->Kind, EMaterial::Highlight);
    Letter()->SetActive(false); // he has taken it
    // The material has to be put back even though the letter is inactive by now.
    well->ShowActionTip(false);
    EXPECT_EQ(sprite->Material->Kind, EMaterial::Normal);
}

TEST_F(MapNodeElementTest, EffectsLastOverALoad)
{
    auto add = [](const std::string& path) {
        FXRecordData record{path, ERolePointType::None, ""};
        Node("well")->AddFxElement(BattleHelper::CreateFxToNode(Node("well")->Trans(), path), &record);
    };
    // Both names begin with "FX", so the removal below has two candidates and their order decides.
    add("Effect/Prefabs/FXHit");
    add("Effect/Prefabs/FXSplash");
    SaveAndLoad();
    auto well = Node("well");
    ASSERT_THAT(well->FxList, SizeIs(2));
    well->RemoveFxElement("FX"); // only the first that is called so
    ASSERT_THAT(well->FxList, SizeIs(1));
    EXPECT_EQ(well->FxList[0]->Name(), "FXSplash");
    // The saved record has to go with the effect, or the list and the save would disagree after
    // the next load.
    ASSERT_THAT(well->ViewData()->FxRecords, SizeIs(1));
    EXPECT_EQ(well->ViewData()->FxRecords[0].Path, "Effect/Prefabs/FXSplash");
}

TEST_F(MapNodeElementTest, OffersWhatItsConditionsAllow)
{
    auto well = Node("well");
    EXPECT_THAT(well->GetOptions()->Options, IsEmpty());
    auto check = Make<Check>();
    auto event = well->NodeData->MapEventData;
    // An option needs something to run and checks that hold. The test keeps the check, so changing
    // Holds below acts on the very object in the event's list.
    event->ClickEventContents = {Make<Step>()};
    event->ClickChecks = {check};
    ASSERT_THAT(well->GetOptions()->Options, SizeIs(1));
    EXPECT_EQ(well->GetOptions()->Options[0].OptionName, Localized("event_common_button_diaocha"));
    check->Holds = false;
    EXPECT_THAT(well->GetOptions()->Options, IsEmpty());
}

TEST_F(MapNodeElementTest, SwitchesItsParts)
{
    auto well = Node("well");
    auto bucket = SceneObject::Create("Bucket", well->Owner());
    // Entries 0 and 1 can be switched off and entry 2 is an empty reference. The loop also tries
    // -1 and 3, and of these three bad indices just one is reported.
    well->Trans_Nodes = {bucket, Tamsin()->Owner(), Weak<SceneObject>()};
    for (int i = -1; i < 4; ++i)
        Finish(well->ActiveUnitNode(i, false));
    EXPECT_FALSE(bucket->IsActive());
    EXPECT_FALSE(Tamsin()->Owner()->IsActive());
    EXPECT_THAT(Errors(), ElementsAre("Well子节点数据丢失"));
}

} // namespace
