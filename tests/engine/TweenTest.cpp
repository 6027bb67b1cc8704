/*
 * Moves one object along x with single tweens and sequences, and checks where it stands after a
 * given number of frames. MoveTo builds these movements with a linear ease, so the expected places
 * follow by proportion, and _ended counts those that reach their end. The expected numbers fit
 * frames of 0.02 seconds.
 */
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "tests/Game.h"

namespace {

class TweenTest : public Game
{
protected:
    Ref<SceneObject> _object = SceneObject::Create("lamp");
    // Must stay below _object, from which it is initialized.
    Ref<Transform> _place = _object->Trans();
    int _ended = 0;

    Ref<Tween> MoveTo(float x, float seconds)
    {
        return Tweens::Change(_place, &Transform::LocalPosition, &Transform::SetLocalPosition, Vec3(x, 0), seconds)
            ->Ease(EEase::Linear)
            ->Then([this] { ++_ended; });
    }
    float X() const { return _place->LocalPosition().X; }
};

TEST_F(TweenTest, StartsFromWhatItFindsAndEndsExactly)
{
    MoveTo(10, 0.2f)->After(0.1f);
    // The start is read when the delay is over, so this 2 counts: at 0.2 seconds half the movement
    // is done, 2 + 8 / 2 = 6.
    _place->SetLocalPosition({2, 0});
    Frames(10);
    EXPECT_NEAR(X(), 6, 0.01f);
    Frames(6);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(_ended, 1);
    EXPECT_EQ(Tweens::Count(), 0);
    MoveTo(3, 0);
    Frames();
    EXPECT_EQ(X(), 3);
}

TEST_F(TweenTest, EndsWithoutAWordWhenKilledReplacedOrOrphaned)
{
    MoveTo(10, 1)->Kill();
    MoveTo(10, 1);
    MoveTo(-1, 0.1f); // takes the place of the one before
    Frames(6);
    EXPECT_EQ(X(), -1);
    // Just the movement to -1 came to its end; the replaced one didn't count.
    EXPECT_EQ(_ended, 1);
    MoveTo(5, 1);
    _object->EndTasks();
    Frames();
    EXPECT_EQ(X(), -1);
    MoveTo(5, 1);
    _object->Destroy();
    // 60 frames outlast the second that the movement would have taken, so a late end would show in
    // _ended.
    Frames(60);
    EXPECT_EQ(_ended, 1);
    EXPECT_EQ(Tweens::Count(), 0);
}

// A light that fades in and, some time later, out.
TEST_F(TweenTest, TakesOverWhenItBeginsAndNotBefore)
{
    MoveTo(10, 0.2f);
    MoveTo(0, 0.2f)->After(0.4f);
    Frames(11);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(_ended, 1);
    // Frame 25 is at 0.5 seconds, halfway through the movement that began at 0.4.
    Frames(14);
    EXPECT_THAT(X(), testing::AllOf(testing::Gt(0), testing::Lt(10)));
    MoveTo(20, 1)->After(1);
    MoveTo(10, 0.1f); // and all that was planned before is off
    Frames(100);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(_ended, 2);
}

TEST_F(TweenTest, GoesThereAndBackAndFollowsTheTimeScale)
{
    auto endless = MoveTo(1, 0.1f)->Repeat(-1, true);
    Frames(7);
    // 0.14 seconds: there in 0.1, then 0.04 of the 0.1 back, so 1 - 0.4 = 0.6.
    EXPECT_NEAR(X(), 0.6f, 0.01f);
    Time::SetScale(0);
    Frames(50);
    EXPECT_NEAR(X(), 0.6f, 0.01f);
    Time::SetScale(1);
    Frames(100);
    EXPECT_TRUE(endless->IsRunning());
    endless->Complete();
    // There and back ends where it began, and Then runs once, not once a round.
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(_ended, 1);
}

TEST_F(TweenTest, ASequenceRunsItsPartsInTheirPlaces)
{
    std::vector<float> seen;
    auto look = [&] { seen.push_back(X()); };
    auto sequence = Sequence::Create();
    sequence->Append(MoveTo(10, 0.1f))->Call(look)->Wait(0.1f)->Append(MoveTo(4, 0.1f))->Call(look)->Then(look);
    Frames(8);
    EXPECT_EQ(X(), 10);
    Frames(10);
    EXPECT_THAT(seen, testing::ElementsAre(10, 4, 4));
    bool done = false;
    // Even a sequence without parts calls Then, within a frame.
    Sequence::Create()->Then([&] { done = true; });
    Frames();
    EXPECT_TRUE(done);
}

TEST_F(TweenTest, ASequenceRepeatsAllThatItDoes)
{
    // Made beforehand, the second doesn't take the place of the first.
    auto there = MoveTo(10, 0.1f), back = MoveTo(0, 0.1f);
    int calls = 0;
    Sequence::Create()->Append(there)->Append(back)->Call([&] { ++calls; })->Repeat(3);
    Frames(5);
    EXPECT_NEAR(X(), 10, 0.01f);
    // At 0.32 seconds the second round is 0.02 into its way back, near 8.
    Frames(11);
    EXPECT_EQ(calls, 1);
    EXPECT_GT(X(), 5);
    Frames(20);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(_ended, 6);
    EXPECT_EQ(X(), 0);
}

TEST_F(TweenTest, ASequenceGivesWayAndEndsWithItsTargets)
{
    bool done = false;
    Sequence::Create()->Append(MoveTo(10, 1))->Then([&] { done = true; });
    Frames(5);
    MoveTo(-5, 0.1f);
    Frames(10);
    EXPECT_EQ(X(), -5);
    _object->Destroy();
    Frames(60);
    EXPECT_FALSE(done);
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, WhatShakesComesBackToItsPlace)
{
    _place->SetLocalPosition({3, 4});
    Tweens::Shake(_place, 0.5f, {9, 9, 0});
    Frames(6);
    EXPECT_NE(_place->LocalPosition(), Vec3(3, 4));
    // Begins while the first shake has the object out of place, and must still bring it back to
    // (3, 4).
    Tweens::Shake(_place, 0.5f, {9, 9, 0});
    Frames(30);
    EXPECT_EQ(_place->LocalPosition(), Vec3(3, 4));
}

} // namespace
