/*
 * Runs whole frames and checks what they cost when little happens: the memory taken while a scene
 * stands still, and the number of frames once nothing but a lamp flickers. The first test counts
 * heap allocations through the sanitizer's hooks, the second counts the steps that fit into a
 * stretch of game time. Both let the scene run for a while first, so that the work of building it
 * isn't measured.
 */
#include "engine/data/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light2D.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "tests/Game.h"

#include <sanitizer/allocator_interface.h>

namespace {

int allocations = 0;

// Runs inside the allocation itself, so it must not take memory: that would call the hook again.
void CountAllocation(const volatile void*, size_t) { ++allocations; }
void IgnoreRelease(const volatile void*) {}

Task<> WaitForMorning(float seconds = 1000) { co_await Seconds(seconds); }

// As the program runs them, for so many seconds.
int CountFrames(double seconds)
{
    int count = 0;
    // The resting state is asked before every step, so a stretch in which it changes is counted
    // with both step lengths. A remainder below a millisecond is ignored, as rounding in the float
    // steps could otherwise add a frame.
    for (double left = seconds; left > 1e-3; ++count) {
        const float step = (Frame::IsResting() ? 2.f : 1.f) / 60;
        Frame::Step(step);
        left -= step;
    }
    return count;
}

} // namespace

class FrameTest : public Game
{
};

// Memory taken in every frame is what makes a cheap phone stutter.
TEST_F(FrameTest, TakesNoMemoryWhileNothingChanges)
{
    SceneObject::Create("Eye")->Add<Camera>();
    for (int i = 0; i < 20; ++i)
        SceneObject::Create("Stone")->Add<SpriteRenderer>()->Sprite = Sprite::White();
    Resources::Give("Breath.json", R"({"$type": "AnimatorController", "States": [{"Name": "Breathe", "IsLoop": true,
        "Tracks": [{"Property": "Y", "Keys": [[0, 0], [1, 2], [2, 0]]}]}]})");
    Show(R"([
        {"Name": "Group", "CanvasGroup": {"Alpha": 0.5}, "Mask": {}, "Animator": {"Controller": "Breath"}, "Children": [
            {"Name": "Title", "Text": {"Content": "守夜人 <b>waits</b>"}}]},
        {"Name": "List", "Rect": {"Size": [100, 50]}, "ScrollView": {"Content": "Rows"}, "Children": [
            {"Name": "Rows", "VerticalLayoutGroup": {}, "ContentSizeFitter": {}, "Children": [
                {"Name": "A", "Image": {}, "Button": {}}, {"Name": "B", "Image": {}, "Toggle": {}},
                {"Name": "C", "Image": {}, "Slider": {}}, {"Name": "D", "Text": {"Content": "bed"}}]}]}])");
    // A thousand seconds outlast the frames below by far, so a waiting task is part of what is
    // measured.
    Forget(WaitForMorning());
    Frames(5);

    if (!__sanitizer_install_malloc_and_free_hooks(CountAllocation, IgnoreRelease))
        GTEST_SKIP() << "nobody counts";
    allocations = 0;
    for (int i = 0; i < 10; ++i)
        Frame::Step(0.02f);
    EXPECT_EQ(std::exchange(allocations, 0), 0);
    // Creating an object must raise the counter. Without this check, hooks that are never called
    // would pass the test above too.
    SceneObject::Create("Bird");
    EXPECT_GT(allocations, 0) << "nobody counts";
}

// A phone on the table stays cool. Nobody notices: the game's time goes on as before, and whatever happens ends it.
TEST_F(FrameTest, RestsWhileOnlyALampFlickers)
{
    SceneObject::Create("Eye")->Add<Camera>();
    auto lamp = SceneObject::Create("Lamp")->Add<Light2D>();
    lamp->Flicker = 1;
    auto walker = SceneObject::Create("Walker");
    walker->Add<SpriteRenderer>()->Sprite = Sprite::White();
    CountFrames(1);
    EXPECT_FALSE(Frame::IsResting());
    CountFrames(5);
    EXPECT_TRUE(Frame::IsResting());

    auto morning = WaitForMorning(10);
    // At rest 9.9 seconds take 297 steps of 1/30; at the full rate they would take 594. So a task
    // that waits for its time doesn't end the rest.
    EXPECT_NEAR(CountFrames(9.9), 9.9 * 30, 2);
    EXPECT_FALSE(morning.IsDone());
    CountFrames(0.2);
    EXPECT_TRUE(morning.IsDone());

    // The order matters: the finger that leaves is the one that the entry before it put down.
    const std::pair<const char*, std::function<void()>> happenings[] = {
        {"a walk",
         [&] {
             walker->Trans()->SetPosition({0.1f, 0, 0});
             Frame::Step(1.f / 30);
             walker->Trans()->SetPosition({0.2f, 0, 0});
         }},
        {"somebody new", [] { SceneObject::Create("Guest")->Add<SpriteRenderer>()->Sprite = Sprite::White(); }},
        {"a touch", [] { Input::PutTouch(1, Touch::Began, {}); }},
        {"the finger leaves", [] { Input::PutTouch(1, Touch::Ended, {}); }},
        {"a key", [] { Input::PutKey(EKey::Escape, true), Input::PutKey(EKey::Escape, false); }},
    };
    for (auto& [name, happen] : happenings) {
        happen();
        Frame::Step(1.f / 30);
        EXPECT_FALSE(Frame::IsResting()) << name;
        // Three seconds at the full rate are 180 steps, against 90 at rest. The two seconds after
        // them give the scene about five quiet ones, so that the next happening finds it resting
        // again.
        EXPECT_NEAR(CountFrames(3), 3 * 60, 2) << name;
        CountFrames(2);
    }
}
