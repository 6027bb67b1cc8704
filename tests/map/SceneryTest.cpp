/*
 * Checks what rooms contain apart from the people's own walks: light and weather, benches with
 * seats, furniture that exists in one variant only, music, and cameras. The fixture fills the
 * parlour, begins the game and shows the yard, and the tests then change rooms or build small
 * scenes of their own. Much of this fades, so the values are read after the fade has had time to
 * end. Loading builds the rooms again, which is why many lookups are lambdas that search afresh at
 * each call.
 */
#include "engine/draw/Light2D.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/draw/Volume.h"
#include "engine/draw/Window.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "map/rooms/SceneBehaviours.h"
#include "map/rooms/WeatherLightCtrl.h"
#include "services/AudioManager.h"
#include "tests/core/Script.h"
#include "tests/map/Village.h"
#include "ui/effects/PostProcessAutoAdjust.h"
#include "ui/widgets/PlaySpriteAnimation.h"

namespace {

// What a room has beside those who live there.
class SceneryTest : public Village
{
protected:
    SceneryTest()
    {
        // Each person ends with a comma, so that several can be put before the bench. Their order
        // is also the order in Npcs, on which the indices below rely.
        const std::string person = R"({"Name": "{0}", "MapNpcLink": {"CurrentData": {"RoleKey": "{0}", "RoleConfigId": 3,
            "Model": "Charator/Prefabs/Model_Pim"}}}, )";
        // The bench stands at x = 1 with seats 0.2 to either side, that is at 0.8 and 1.2, and is
        // left half a unit further down. The bed belongs to the first variant and is missing in
        // the second.
        GiveRoom(
            "Parlour", "yard door", Format(person, "one") + Format(person, "two") + Format(person, "three") + R"(
            {"Name": "Bench", "Transform": {"Position": [1, 0, 0]}, "RoomPerformanceStatus": {"Key": "bench", "Dir": "Right",
             "AnimName": "coma", "IsLoopAnim": false, "EnterQueue": ["Left", "Right"], "LeaveNode": "Before"},
             "Children": [{"Name": "Left", "Transform": {"Position": [-0.2, 0, 0]}},
                          {"Name": "Right", "Transform": {"Position": [0.2, 0, 0]}},
                          {"Name": "Before", "Transform": {"Position": [0, -0.5, 0]}}]})",
            R"({"Name": "Silk", "Transform": {}, "FXSilkAnim": {"Pool": "Pool", "InitNum": 2, "Interval": 1, "EndY": 5}, "Children": [
                    {"Name": "Pool", "FastPrefabPool": {"Content": ".."}, "Children": [{"Name": "Strip"}]}]})",
            {R"({"Name": "Bed", "Transform": {}, "RoomPerformanceStatus": {"Key": "bed"}})", ""});
        Begin();
        Room("yard")->SetActive(true);
    }
    // Asks for the room anew each time. A reference kept across SaveAndLoad would show the room
    // from before.
    static Ref<BaseArtRoom> Yard() { return Room("yard")->RoomArt.Lock(); }
};

TEST_F(SceneryTest, TheEdgesGrowDarkAndBrightAgain)
{
    auto record = BattleHelper::Record();
    auto become = [&](EVolumeEffectType type) {
        record->VolumeEffectType = type;
        Yard()->FreshRoom();
        // A little longer than the fade, so the value returned is the final one.
        Seconds(1.1f);
        return Yard()->LightRoot->CurrentVolume->Get<Vignette>()->Intensity;
    };
    const float bright = become(EVolumeEffectType::None);
    const float dark = become(EVolumeEffectType::Dark);
    // The darkness takes 0.64 of what is missing to 1. From 0.25 it would go to 0.25 + 0.75 * 0.64
    // = 0.73.
    EXPECT_NEAR(dark, bright + (1 - bright) * 0.64f, 0.01f);
    SaveAndLoad();
    // The load has made a new record, and changing the old one would have no effect on the room.
    record = BattleHelper::Record();
    Seconds(1.1f);
    EXPECT_NEAR(Yard()->LightRoot->CurrentVolume->Get<Vignette>()->Intensity, dark, 0.01f);
    // Every change must start from the original value. If Dark were applied to its own result,
    // 0.73 would become about 0.9, and the way back would no longer lead to bright.
    for (int i = 0; i < 3; ++i) {
        become(EVolumeEffectType::None);
        become(EVolumeEffectType::Dark);
        become(EVolumeEffectType::Dark);
    }
    for (int i = 0; i < 5; ++i)
        become(EVolumeEffectType::None);
    EXPECT_NEAR(become(EVolumeEffectType::None), bright, 0.01f);

    record->VolumeEffectType = EVolumeEffectType::Dark;
    // No time passes before become asks for None, so the darkening is cut off at its start. The
    // original value must not be taken from the middle of it.
    Yard()->FreshRoom();
    EXPECT_NEAR(become(EVolumeEffectType::None), bright, 0.02f) << "he has only brought it along";
}

TEST_F(SceneryTest, NightFallsSlowlyAndStays)
{
    auto sky = [] { return Yard()->Owner()->Find("TimeLine/LightRoot/Atmosphere/Sky")->Get<Light2D>()->Intensity; };
    auto lamps = [] { return Yard()->Owner()->Find("TimeLine/LightRoot/Atmosphere/Lamps/Night")->IsActive(); };
    const float day = sky();
    // With true the lamps burn at once and the sky follows slowly. It still has its daylight right
    // after the call.
    Yard()->SwitchWeatherLight(EWeatherType::Night, true);
    EXPECT_TRUE(lamps());
    EXPECT_EQ(sky(), day);
    Seconds(1);
    EXPECT_LT(sky(), day);
    Seconds(2);
    const float night = sky();
    SaveAndLoad();
    // Exactly equal and without waiting: a load restores the night and doesn't let it fall again.
    EXPECT_EQ(sky(), night);
    EXPECT_TRUE(lamps());
    // With false there is no fade, so both can be checked immediately.
    Yard()->SwitchWeatherLight(EWeatherType::Day, false);
    EXPECT_EQ(sky(), day);
    EXPECT_FALSE(lamps());
}

TEST_F(SceneryTest, ARoomMayBeginAtNight)
{
    auto room = Template::Load("Scene/Common/Prefabs/Room")->Create()->Get<BattleArtRoom>();
    // Has to be set before Install, which lights the room accordingly.
    room->RoomWeathType = EWeatherType::Night;
    room->Install();
    EXPECT_TRUE(room->Owner()->Find("TimeLine/LightRoot/Atmosphere/Lamps/Night")->IsActive());
}

TEST_F(SceneryTest, AFifthVariantIsLitLikeTheOthers)
{
    // Variants are counted from 0, so this is the fifth.
    Yard()->ActiveBranch(4);
    EXPECT_TRUE(Yard()->Owner()->Find("TimeLine/LightRoot/Atmosphere")->IsActive());
}

TEST_F(SceneryTest, WhoeverWantsToSeePlainlyGetsAPlainLight)
{
    Show(R"([{"Name": "Plain", "Active": false, "Transform": {}, "Light2D": {"Type": "Global"}},
             {"Name": "Mood", "Transform": {}, "PostProcessAutoAdjust": {"DefaultLight": "../Plain"}}])");
    EXPECT_FALSE(Find("Plain")->IsActive());
    // The scene names no light for the mood, so this works with DefaultLight alone.
    Get<PostProcessAutoAdjust>("Mood")->FreshLightSet(false);
    EXPECT_TRUE(Find("Plain")->IsActive());
}

TEST_F(SceneryTest, OneOfTwoLightsBurns)
{
    Show(R"([{"Name": "Dusk", "Transform": {}, "Light2D": {"Type": "Global"}},
             {"Name": "Plain", "Transform": {}, "Light2D": {"Type": "Global"}},
             {"Name": "Mood", "Transform": {}, "PostProcessAutoAdjust": {"OpenLight": "../Dusk", "DefaultLight": "../Plain"}}])");
    // The second true shows that the way back works too and that exactly one light is left burning
    // each time.
    for (bool hasMood : {true, false, true}) {
        Get<PostProcessAutoAdjust>("Mood")->FreshLightSet(hasMood);
        EXPECT_EQ(Find("Dusk")->IsActive(), hasMood);
        EXPECT_EQ(Find("Plain")->IsActive(), !hasMood);
    }
}

TEST_F(SceneryTest, WhoeverSawPlainlyWhenNightFellSeesTheNightAfterwards)
{
    Show(R"([{"Name": "Atmosphere", "Template": "Scene/Common/Prefabs/Atmosphere"}])");
    auto sky = Get<Light2D>("Atmosphere/Sky");
    auto look = Get<PostProcessAutoAdjust>("Atmosphere/Volume");
    look->FreshLightSet(false);
    // The night falls while the plain look is on. Returning to the mood must bring the values of
    // the night, not those the sky had when the plain look began.
    Get<WeatherLightCtrl>("Atmosphere")->SwitchWeather(EWeatherType::Night, false);
    look->FreshLightSet(true);
    EXPECT_EQ(sky->Intensity, 0.9f);
    EXPECT_NE(sky->Color, Color());
}

TEST_F(SceneryTest, WhatMovesInARoomIsThereAfterEveryLoad)
{
    for (int load = 0; load < 3; ++load) {
        Room("parlour")->SetActive(true);
        Seconds(1);
        // The pool itself and the two strips of InitNum: 1 + 2 = 3. Strips that were saved and
        // then made again would raise the number with each load.
        EXPECT_EQ(Room("parlour")->RoomArt->Owner()->Find("TimeLine/ArtRoot/Silk")->Children().size(), 3u) << load;
        SaveAndLoad();
    }
}

TEST_F(SceneryTest, ThoseWhoComeFirstGetTheSeats)
{
    auto parlour = Room("parlour");
    parlour->SetActive(true);
    auto bench = parlour->PerformaceStatusList()[0].Lock();
    // One after the other, since the order of arrival decides about the seats.
    for (auto& npc : parlour->Npcs)
        Finish(bench->Use(npc.Lock()));
    auto at = [&](size_t npc) { return parlour->Npcs[npc]->Trans()->Position(); };
    EXPECT_EQ(at(0), Vec3(0.8f, 0, 0));
    EXPECT_EQ(at(1), Vec3(1.2f, 0, 0));
    // Both seats are taken, so the third gets the place of the bench itself.
    EXPECT_EQ(at(2), Vec3(1, 0, 0));
    EXPECT_EQ(parlour->Npcs[0]->Dir, ERoleDir::Right);

    Finish(bench->Cancel(parlour->Npcs[0].Lock()));
    // He leaves by the node Before: x stays 1 and y becomes 0 - 0.5.
    EXPECT_EQ(at(0), Vec3(1, -0.5f, 0));
    EXPECT_EQ(parlour->Npcs[0]->PerformanceStateName, "");
    bench->Dir = ERoleDir::Fixed;
    Finish(bench->Use(parlour->Npcs[0].Lock()));
    // The third has moved to the seat that was given up, so the first, who comes again, doesn't
    // get it back.
    EXPECT_EQ(at(2), Vec3(0.8f, 0, 0));
    EXPECT_EQ(at(1), Vec3(1.2f, 0, 0)) << "nobody moves over";
    Finish(bench->Cancel(parlour->Npcs[0].Lock()));
    EXPECT_EQ(parlour->Npcs[0]->Dir, ERoleDir::Right) << "he can turn again";
    // Cancel compares this name with its own bench and lets go of nobody who is registered
    // elsewhere. The seat therefore keeps its position here.
    parlour->Npcs[1]->PerformanceStateName = "another bench";
    Finish(bench->Cancel(parlour->Npcs[1].Lock()));
    EXPECT_EQ(at(1), Vec3(1.2f, 0, 0)) << "he sits elsewhere by now";
}

TEST_F(SceneryTest, TheFirstSeatMayBeWhereOneComesIn)
{
    auto parlour = Room("parlour");
    auto bench = parlour->PerformaceStatusList()[0].Lock();
    // The way in and the first seat are now the same node. The second person comes in where the
    // first sits and must not drive him away.
    bench->EnterNode = bench->EnterQueue[0];
    for (float x : {0.8f, 1.2f}) {
        // 0.8 gives index 0 and 1.2 gives index 1.
        auto npc = parlour->Npcs[x > 1].Lock();
        Finish(bench->Use(npc));
        EXPECT_EQ(npc->Trans()->Position().X, x);
    }
    EXPECT_EQ(parlour->Npcs[0]->Trans()->Position().X, 0.8f);
}

TEST_F(SceneryTest, WhoeverSitsStaysAsHeSits)
{
    auto npc = [] { return BattleHelper::GetTarNpcModel("one"); };
    Finish(npc()->UsePerformanceStatus("bench"));
    npc()->LookAtHero(false);
    EXPECT_EQ(npc()->Dir, ERoleDir::Left);
    // Turning to the hero is temporary, and the way back leads to the direction of the bench.
    npc()->BackToDir();
    EXPECT_EQ(npc()->Dir, ERoleDir::Right);
    SaveAndLoad();
    // The load alone doesn't show the parlour. It has to be active for some frames before the
    // figure takes up its animation again.
    Room("parlour")->SetActive(true);
    Frames(2);
    EXPECT_EQ(npc()->Model->SpriteAnim->CurrentPlayAnimKey, "coma");
}

TEST_F(SceneryTest, NobodyGoesWithWhatHeSitsOn)
{
    auto hero = BattleHelper::MapHero();
    // The bed vanishes with the first variant. Whoever uses it has to be taken off before the
    // change, or he would be inactive along with it.
    Finish(hero->UsePerformanceStatus("bed"));
    Finish(Room("parlour")->SwitchBranch(1, true));
    EXPECT_TRUE(hero->Owner()->IsActiveInTree());

    Finish(Room("parlour")->SwitchBranch(0, true));
    Finish(hero->UsePerformanceStatus("bench"));
    // Started but not awaited, so that the variant changes between the two seats.
    auto changesSeats = hero->UsePerformanceStatus("bed");
    Finish(Room("parlour")->SwitchBranch(1, true));
    Finish(std::move(changesSeats));
    EXPECT_TRUE(hero->Owner()->IsActiveInTree()) << "the bed has gone while he was getting up";

    Finish(Room("parlour")->SwitchBranch(0, true));
    Finish(BattleHelper::GetTarNpcModel("one")->UsePerformanceStatus("bed"));
    // Here the change begins first and has to wait for the one who lies on the bed. The hero takes
    // the place in that time, so it must be looked at again before the bed goes.
    auto changes = Room("parlour")->SwitchBranch(1, true);
    Finish(hero->UsePerformanceStatus("bed"));
    Finish(std::move(changes));
    EXPECT_TRUE(hero->Owner()->IsActiveInTree()) << "he came while somebody else was getting up";
}

class VariantsTest : public Village
{
protected:
    VariantsTest()
    {
        const std::string pim =
            R"({"Name": "Pim", "MapNpcLink": {"CurrentData": {"RoleKey": "pim", "RoleConfigId": 3, "Model": "Charator/Prefabs/Model_Pim"}}})";
        // Both variants have a person with the same key, but the bed is in the first alone.
        GiveRoom("Parlour", "yard door", "", "",
                 {pim + R"(, {"Name": "Bed", "Transform": {}, "RoomPerformanceStatus": {"Key": "bed"}})", pim});
        Begin();
    }
};

TEST_F(VariantsTest, WhomEachHasIsThereOnce)
{
    Finish(BattleHelper::GetTarNpcModel("pim")->UsePerformanceStatus("bed"));
    Finish(Room("parlour")->SwitchBranch(1, true));
    // Entries may be empty, so they are tested before use. He may have come along from the first
    // variant or stand in the second, but not both.
    EXPECT_EQ(std::ranges::count_if(Room("parlour")->Npcs, [](auto& npc) { return npc && npc->Owner()->IsActive(); }), 1);
}

TEST_F(VariantsTest, AfterALoadInOneTheOtherIsStillThere)
{
    Finish(Room("parlour")->SwitchBranch(1, true));
    SaveAndLoad();
    Finish(Room("parlour")->SwitchBranch(0, true));
    // Saved in the second variant, the person of the first has to be found with a figure after the
    // change back.
    EXPECT_TRUE(BattleHelper::GetTarNpcModel("pim")->Model);
}

TEST_F(VariantsTest, WhoeverHasComeByADoorStays)
{
    auto pim = BattleHelper::GetTarNpcModel("pim");
    // By going out and coming in again he stops being part of the variant and belongs to what all
    // variants share. Even using its bed doesn't bind him to it again.
    for (auto* room : {"yard", "parlour"})
        Finish(pim->EnterRoom(Room(room), {}, false));
    Finish(pim->UsePerformanceStatus("bed"));
    Finish(Room("parlour")->SwitchBranch(1, true));
    EXPECT_TRUE(pim->Owner()->IsBelow(Room("parlour")->RoomArt->DesignRoot->Common.Lock()));
}

TEST_F(SceneryTest, TheFirstMusicThatFitsIsPlayed)
{
    Finish(AudioManager::CreateInstance());
    auto audio = AudioManager::Instance();
    auto music = Make<AudioTrigger>();
    auto isLate = Make<Check>(false);
    music->DefaultAudio = {"Sound/Audio/BGM/Hall"};
    // The entries are tried in order, and the first whose conditions hold wins. The second one
    // doesn't hold at any time here, so DefaultAudio is used until isLate changes.
    music->AudioTriggers = {{{isLate}, {"Sound/Audio/BGM/Title"}}, {{Make<Check>(false)}, {}}};
    music->PlayBgm();
    EXPECT_EQ(audio->CurrentBgm, "Sound/Audio/BGM/Hall");
    isLate->Holds = true;
    music->PlayBgm();
    // The old music fades out before the new one is current.
    Seconds(3.1f);
    EXPECT_EQ(audio->CurrentBgm, "Sound/Audio/BGM/Title");
    isLate->Holds = false;
    music->DefaultAudio = {};
    // No condition holds and there is no default left, so the running music has to end.
    music->PlayBgm();
    Seconds(3.1f);
    EXPECT_EQ(audio->CurrentBgm, "");
}

TEST_F(SceneryTest, WideScreensShowTheSameWidth)
{
    auto camera = SceneObject::Create("Camera");
    auto lens = camera->Add<VirtualCamera>();
    camera->Add<SceneCameraRatioAdjust>();
    Frames(2);
    // The size is half the height of the picture. Doubled and multiplied by width / height it
    // gives the visible width, which must stay 8 * 16 / 9, about 14.2. A window twice as wide as
    // high would need a size of about 3.56.
    EXPECT_FLOAT_EQ(lens->OrthographicSize * 2 * Window::Width() / Window::Height(), 8 * 16.0f / 9);
}

TEST_F(SceneryTest, SomeThingsGoWhereTheHeroGoes)
{
    auto gulls = SceneObject::Create("Gulls");
    gulls->Trans()->SetPosition({5, 5, 5});
    auto follow = gulls->Add<SceneObjectFollowHero>();
    // Only x is taken from the hero: (5, 5, 5) becomes (1, 5, 5), although he stands at y = 2.
    follow->CurrentType = SceneObjectFollowHero::FollowType::X;
    follow->Type = ERolePointType::Base;
    BattleHelper::MapHero()->Trans()->SetPosition({1, 2, 0});
    Frames(2);
    EXPECT_EQ(gulls->Trans()->Position(), Vec3(1, 5, 5));
}

} // namespace
