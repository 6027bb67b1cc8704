#include "engine/data/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "tests/Game.h"

#include <sanitizer/allocator_interface.h>

namespace {

int allocations = 0;

void CountAllocation(const volatile void*, size_t) { ++allocations; }
void IgnoreRelease(const volatile void*) {}

Task<> WaitForMorning()
{
    co_await Seconds(1000);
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
    Forget(WaitForMorning());
    Frames(5);

    if (!__sanitizer_install_malloc_and_free_hooks(CountAllocation, IgnoreRelease))
        GTEST_SKIP() << "nobody counts";
    allocations = 0;
    for (int i = 0; i < 10; ++i)
        Frame::Step(0.02f);
    EXPECT_EQ(std::exchange(allocations, 0), 0);
    SceneObject::Create("Bird");
    EXPECT_GT(allocations, 0) << "nobody counts";
}
