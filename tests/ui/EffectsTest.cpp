/*
 * Lets visual effects run for a set time and compares position, fade, scale or number of pieces
 * with what their settings work out to. Most effects are built from a short JSON tree through
 * Create, others from a template or the pool. The tests then let frames or seconds pass and read
 * the result from the scene objects, so the expected numbers follow from the delays, speeds and
 * distances in the tree.
 */
#include "core/objects/GamePoolManager.h"
#include "engine/base/Random.h"
#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/files/Resources.h"
#include "tests/Game.h"
#include "ui/effects/FXArrowLine.h"
#include "ui/effects/FXMarks.h"
#include "ui/effects/FXSprites.h"
#include "ui/effects/FXSwarms.h"
#include "ui/widgets/PlaySpriteAnimation.h"

namespace {

class EffectsTest : public Game
{
protected:
    // Builds the tree and returns the first T found in it. The returned component leads back to
    // its object through Owner().
    template <class T>
    static Ref<T> Create(const std::string& tree)
    {
        return Template::From(Value::Parse(tree), "Effect")->Create()->GetInChildren<T>(true);
    }
};

TEST_F(EffectsTest, AnArrowEndsWhereItPoints)
{
    auto arrow = Template::Load(FXArrowLine::ResKey)->Create()->Get<FXArrowLine>();
    arrow->Open({0, 0, 0}, {2, 0, 0});
    Frames(2);
    auto head = arrow->Trans_Target;
    EXPECT_NEAR(head->Position().X, 2, 0.15f);
    EXPECT_LT(head->Up().Y, -0.2f) << "it comes down from above";
    EXPECT_EQ(arrow->Owner()->Children().size(), 15u) << "the pool, the head, and 13 pieces";
    arrow->Close();
    // Closing gives the 13 pieces back; the pool and the head remain for the next Open.
    EXPECT_EQ(arrow->Owner()->Children().size(), 2u);
}

TEST_F(EffectsTest, ASpriteBurnsAwayAfterAWhile)
{
    auto fire =
        Create<FXDieDisCtrl>(R"({"Name": "Fire", "Transform": {}, "SpriteRenderer": {"Material": {"Kind": "Dissolve"}},
                                         "FXDieDisCtrl": {"IsAwake": true, "PlayTime": 2, "DelayTime": 1}})");
    auto left = [&] { return fire->Owner()->Get<SpriteRenderer>()->Material->Fade; };
    // The delay lasts 1 second and the burning 2. At 0.9 nothing has happened, at 2.0 half the
    // burning is over and Fade is 0.5, and at 3.1 it is past its end at 3.
    Seconds(0.9f);
    EXPECT_EQ(left(), 1);
    Seconds(1.1f);
    EXPECT_NEAR(left(), 0.5f, 0.03f);
    Seconds(1.1f);
    EXPECT_EQ(left(), 0);
    EXPECT_FALSE(fire->IsStart);
}

TEST_F(EffectsTest, FromItsPoolAnEffectBeginsAnew)
{
    GamePoolManager::CreateInstance();
    Resources::Give("Effect/Prefabs/Flash.json",
                    R"({"Name": "Flash", "Transform": {}, "SpriteRenderer": {"Material": {"Kind": "Dissolve"}},
        "FXDieDisCtrl": {"IsStart": true, "PlayTime": 1, "DelayTime": 0.5},
        "TweenAnimation": {"Property": "X", "To": 1, "Ease": "Linear", "PlaysItself": true},
        "PlayerAnim": {"SpriteAnim": "", "AnimName": "burn"}, "PlaySpriteAnimation": {"AnimationList": [{"Key": "burn", "Sprites": ["UI/Shared/Panel"]}]}})");
    // The second turn comes after a Recycle and must show the same values as the first, so fade,
    // movement and animation all have to start over.
    for (int turn = 0; turn < 2; ++turn) {
        Ref<SceneObject> flash;
        Finish(GameHelper::Alloc<SceneObject>("Effect/Prefabs/Flash", [&](Ref<SceneObject> made) { flash = made; }));
        // Half a second of delay and half of the 1 second of burning have passed, hence a Fade of
        // 0.5.
        Seconds(1);
        EXPECT_NEAR(flash->Get<SpriteRenderer>()->Material->Fade, 0.5f, 0.05f) << turn;
        EXPECT_NEAR(flash->Trans()->LocalPosition().X, 1, 0.05f) << turn;
        EXPECT_EQ(flash->Get<PlaySpriteAnimation>()->CurrentPlayAnimKey, "burn") << turn;
        // The burning ends at 1.5 seconds, so the effect is given back in its finished state,
        // which is the hard case for starting over.
        Seconds(1);
        GameHelper::Recycle(flash->Trans());
    }
}

TEST_F(EffectsTest, SomethingGrowsAsItsTargetComesNear)
{
    auto eye = Create<FXRotationLookTarget>(R"({"Name": "Eye", "Transform": {}, "FXRotationLookTarget": {
        "Target": "/Moth", "ScaleTarget": "/Pupil", "IsControlScale": true}, "Children": [{"Name": "Moth"}, {"Name": "Pupil"}]})");
    // The scale falls evenly from 1.2 by 0.8 for each unit of distance: 0.4 at 1 and 0.2 at 1.25.
    // From there on it stays at 0.2, as the distance of 9 shows.
    for (auto [distance, scale] : {std::pair(0.0f, 1.2f), {1, 0.4f}, {1.25f, 0.2f}, {9, 0.2f}}) {
        eye->Target->SetPosition(eye->ScaleTarget->Position() + Vec3(distance, 0));
        // Called directly, so the new position counts at once without waiting for a frame.
        eye->OnLate();
        EXPECT_NEAR(eye->ScaleTarget->LocalScale().X, scale, 0.001f) << distance;
        // Angles below zero are brought into the range up to 360 before they are compared.
        EXPECT_GE(eye->Trans()->LocalAngles().Z + (eye->Trans()->LocalAngles().Z < 0 ? 360 : 0), 194.9f);
    }
}

TEST_F(EffectsTest, SparksFindTheirWay)
{
    auto fire = Create<FXEmissionAbsorb>(R"({"Name": "Fire", "Transform": {}, "FXEmissionAbsorb": {"EmitObj": "Spark",
        "Target": "Lamp", "NumRange": [3, 5]}, "Children": [{"Name": "Spark", "Active": false},
        {"Name": "Lamp", "Transform": {"Position": [0.5, 0, 0]}}]})");
    // Fixes the random number, so that 4 sparks fly. With Spark and Lamp themselves that makes 6
    // children, and 2 again once the sparks have arrived.
    Random::General().Answer({4});
    Finish(fire->Emit());
    EXPECT_EQ(fire->Owner()->Children().size(), 6u);
    Until([&] { return fire->Owner()->Children().size() == 2; }, 10);
}

TEST_F(EffectsTest, AChainMovesOnePlaceASecond)
{
    auto chain = Create<FXLerpNodeTip>(
        R"({"Name": "Chain", "Transform": {}, "FXLerpNodeTip": {"Nodes": ["A", "B", "C"]}, "Children": [
        {"Name": "A", "Transform": {"Angles": [0, 0, 350]}}, {"Name": "B", "Transform": {"Position": [1, 0, 0], "Angles": [0, 0, 10]}},
        {"Name": "C", "Transform": {"Position": [2, 0, 0]}}]})");
    // Rounds to one decimal, because the time that passes is a little more or less than asked for.
    auto places = [&] {
        std::vector<float> places;
        for (auto& child : chain->Owner()->Children())
            if (child->IsActive())
                places.push_back(std::round(child->Trans()->Position().X * 10) / 10);
        return places;
    };
    Seconds(0.5f);
    EXPECT_THAT(places(), testing::ElementsAre(0.5f, 1.5f, 2));
    // The fourth child is the first piece after the three nodes. Halfway from 350 to 10 degrees it
    // must be at 0 and not at 180; remainder turns 359 into -1, so both sides of 0 are near it.
    EXPECT_NEAR(std::remainder(chain->Owner()->Children()[3]->Trans()->Angles().Z, 360), 0, 1) << "the short way round";
    Seconds(1.04f);
    // A second later each has moved up one place, and the piece that was at the end is back at the
    // start.
    EXPECT_THAT(places(), testing::ElementsAre(1.5f, 2, 0.5f));
}

TEST_F(EffectsTest, StripsFollowEachOther)
{
    auto silk =
        Create<FXSilkAnim>(R"({"Name": "Silk", "Transform": {}, "FXSilkAnim": {"Pool": "Pool", "InitNum": 3, "EndY": 3,
        "Interval": 1, "MoveSpeed": 1}, "Children": [{"Name": "Pool", "FastPrefabPool": {"Content": ".."}, "Children": [{"Name": "Strip"}]}]})");
    // A strip starts each second and climbs 1 a second up to 3, so three are under way at once, 1
    // apart.
    Seconds(5.5f);
    std::vector<float> heights;
    for (auto& child : silk->Owner()->Children())
        if (child->Name() == "Strip" && child->IsActive())
            heights.push_back(child->Trans()->LocalPosition().Y);
    ASSERT_EQ(heights.size(), 3u);
    // Strips come from a pool, so their order among the children needn't be their order in height.
    std::sort(heights.begin(), heights.end());
    EXPECT_NEAR(heights[1] - heights[0], 1, 0.05f);
}

} // namespace
