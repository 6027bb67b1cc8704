/*
 * Walks the hero by held keys and by script, and checks his speed, his direction, walls, game time
 * and animation. Begin() adds the map panel to the village and gives it a stick, through which the
 * keys reach him. Wall() builds an obstacle in the yard, so it is called after Begin(). Push()
 * puts him somewhere, holds keys for a given time and returns the place he reached before they
 * were released.
 */
#include "engine/physics/Collider.h"
#include "engine/ways/PathFollower.h"
#include "map/people/JoyStickControler.h"
#include "tests/map/Village.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_explore/hud/UIMapPanel.h"

namespace {

class HeroStepsTest : public Village
{
protected:
    HeroStepsTest()
    {
        // Gives the hero's model the looks of Tamsin's by way of a template. It stands in the
        // constructor, so it is there before any test calls Begin().
        Resources::Give("Charator/Prefabs/Model_Hero_001.json", R"({"Template": "Charator/Prefabs/Model_Tamsin"})");
    }

    // Nothing walks through these.
    void Wall(Vec3 center, Vec2 size)
    {
        auto wall = SceneObject::Create("Wall", Room("yard")->RoomArt->Owner());
        wall->SetLayer(12);
        wall->Trans()->SetPosition(center);
        wall->Add<BoxCollider2D>()->Size = size;
        // Comes last, when the wall has its layer, place and size, so that the refreshed paths
        // take it as it stands.
        Room("yard")->FreshMapPath();
    }
    void Begin()
    {
        Story::Begin();
        Finish(UIMapPanel::CreateInstance());
        Show(
            R"([{"Name": "Stick", "Rect": {}, "JoyStickControler": {}, "Children": [{"Name": "Image_Stick", "Rect": {}}]}])");
        // The panel has to exist by now, since the stick is stored in its instance.
        UIMapPanel::Instance()->JoySitck = Get<JoyStickControler>("Stick");
    }
    // Where he gets from here when the player holds these keys for so long.
    Vec3 Push(Vec3 from, std::vector<EKey> keys, float seconds, float frame = 0.02f)
    {
        BattleHelper::MapHero()->Trans()->SetPosition(from);
        for (auto key : keys)
            Input::PutKey(key, true);
        // Time starts in the middle of a frame, so that rounding neither adds nor drops a step:
        // 0.2 seconds at 0.02 run from 0.01 to 0.19, which is ten steps.
        for (float time = frame / 2; time < seconds; time += frame)
            Frame::Step(frame);
        // Read before the keys are released, because the frame that lets the release take effect
        // is not part of the measured way.
        const Vec3 place = BattleHelper::MapHero()->Trans()->Position();
        for (auto key : keys)
            Input::PutKey(key, false);
        Frames();
        return place;
    }
};

TEST_F(HeroStepsTest, HeWalksAsFastInEveryDirection)
{
    Begin();
    auto hero = BattleHelper::MapHero();
    const float speed = hero->PathFind->MaxSpeed;
    const Vec3 from{-1, -0.5f, 0};
    // The tolerance is a little more than one frame of 0.02, so he may be one step behind. Adding
    // both directions at full speed would give about 0.283 instead of 0.2 on the diagonal and
    // fail.
    EXPECT_NEAR(Distance(from, Push(from, {EKey::Right}, 0.2f)), speed * 0.2f, speed * 0.021f);
    EXPECT_NEAR(Distance(from, Push(from, {EKey::Right, EKey::Up}, 0.2f)), speed * 0.2f, speed * 0.021f);
    EXPECT_EQ(hero->Dir, ERoleDir::Right);
    Push(from, {EKey::Up}, 0.1f);
    EXPECT_EQ(hero->Dir, ERoleDir::Right) << "whoever walks up or down keeps looking where he looked";
    hero->SetMoveStateData(ERoleMoveType::Run);
    EXPECT_FLOAT_EQ(hero->PathFind->MaxSpeed, speed * 1.8f);
}

TEST_F(HeroStepsTest, WallsStopHimAndHeSlidesAlongThem)
{
    Begin();
    Wall({0, 0, 0}, {0.25f, 2});
    // Squares are an eighth wide; the wall covers those from -0.125 on.
    const Vec3 stopped = Push({-1, 0.2f, 0}, {EKey::Right}, 1.5f);
    // The last free square reaches from -0.25 to -0.125, and he stops at its middle, -0.1875,
    // instead of at the face of the wall.
    EXPECT_NEAR(stopped.X, -0.1875f, 0.001f);
    EXPECT_EQ(Push(stopped, {EKey::Right}, 0.2f), stopped) << "pushing on moves him no further";

    Input::PutKey(EKey::Right, true);
    Input::PutKey(EKey::Up, true);
    auto hero = BattleHelper::MapHero()->Trans();
    // He starts a little to the left of that column, so he meets the wall on the way and slides up
    // along it. Every single frame has to gain height, so even one halt on touching the wall or
    // changing squares fails.
    hero->SetPosition({-0.3f, -0.6f, 0});
    for (int i = 0; i < 30; ++i) {
        const float before = hero->Position().Y;
        Frames();
        EXPECT_GT(hero->Position().Y, before + 0.01f) << "he never falters";
    }
    EXPECT_NEAR(hero->Position().X, -0.1875f, 0.001f);
}

// In a hurry, on a slow phone.
TEST_F(HeroStepsTest, AnEndlessFrameCarriesNobodyThroughAWall)
{
    Begin();
    Wall({0, 0, 0}, {0.15f, 2});
    BattleHelper::MapHero()->SetMoveStateData(ERoleMoveType::Run);
    // Two seconds become eight steps of a quarter second. Such a step could begin and end on free
    // ground with the thin wall between, so looking at its end alone would not stop him.
    EXPECT_LT(Push({-1, 0, 0}, {EKey::Right}, 2, 0.25f).X, 0);
}

TEST_F(HeroStepsTest, WhoeverStandsInAWallComesOut)
{
    Begin();
    Wall({0, 0, 0}, {0.6f, 0.6f});
    const Vec3 place = Push({0.05f, 0, 0}, {EKey::Right}, 1);
    // The wall reaches 0.3 from the middle on each side. He is out as soon as one coordinate is
    // beyond that, whichever side he takes.
    EXPECT_GT(std::max(std::abs(place.X), std::abs(place.Y)), 0.3f);
}

TEST_F(HeroStepsTest, WalkingPassesTime)
{
    Begin();
    const float before = BattleHelper::Record()->GameTime;
    Push({-1, 0, 0}, {EKey::Right}, 1);
    // A second of walking adds 60 * 0.003 = 0.18. Push() makes 50 frames of it, so counting 0.003
    // per frame would give 0.15 and fail.
    EXPECT_NEAR(BattleHelper::Record()->GameTime - before, 60 * 0.003f, 0.004f);
    Seconds(1);
    EXPECT_NEAR(BattleHelper::Record()->GameTime - before, 60 * 0.003f, 0.004f);
}

TEST_F(HeroStepsTest, HisFeetStopWithHim)
{
    Begin();
    // This wall lies across his way, its lower edge at -0.125, and he walks up towards it from
    // -0.6.
    Wall({0, 0, 0}, {2, 0.25f});
    auto anim = BattleHelper::MapHero()->Model->SpriteAnim;
    BattleHelper::MapHero()->Trans()->SetPosition({0, -0.6f, 0});
    Input::PutKey(EKey::Up, true);
    Frames();
    EXPECT_EQ(anim->CurrentPlayAnimKey, "move");
    EXPECT_GT(BattleHelper::MapHero()->Trans()->Position().Y, -0.6f) << "the first step comes with the first push";
    Seconds(1);
    EXPECT_EQ(anim->CurrentPlayAnimKey, "idle") << "nobody walks on the spot before a wall";
}

TEST_F(HeroStepsTest, AScriptCanTakeHimOverInTheMiddleOfAStep)
{
    Begin();
    Push({-1, 0, 0}, {EKey::Right}, 0.1f);
    // The key stays down from here on, so the scripted walks must reach their targets although the
    // player is still pushing to the right.
    Input::PutKey(EKey::Right, true);
    Frames(2);
    auto hero = BattleHelper::MapHero();
    hero->CurrentPlayerState = EPlayerState::Action;
    Finish(hero->MoveTarget(Node("well")->Trans(), true, true));
    EXPECT_NEAR(hero->Trans()->Position().X, 0, 0.1f);
    // The other kind of scripted walk comes in between, to show that it leaves nothing behind that
    // would disturb the next MoveTarget().
    Finish(hero->AutoMoveToPos({-1, 0, 0}, ETriggerAuthority::OnlyMove, 0.1f));
    Finish(hero->MoveTarget(Node("well")->Trans(), true, true));
    EXPECT_NEAR(hero->Trans()->Position().X, 0, 0.1f);
}

} // namespace
