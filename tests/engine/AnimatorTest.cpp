/*
 * Drives an Animator through a small box whose lid is moved by keyed tracks. The constructor
 * builds the box from JSON, and the events the animator raises land in _events, so tests advance
 * frames or play states and then compare the lid's height, the current state and the event list. A
 * state that a test adds to the controller has to be there before Play is called with its name.
 */
#include "engine/motion/Animator.h"
#include "engine/data/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class AnimatorTest : public Game
{
protected:
    AnimatorTest()
    {
        // Show is as long as its last key, 0.2 seconds, and Hide with its single key at 0 is over
        // at once. The transition to Hide has no From and so applies during Show as well. The
        // track to Nowhere has no target and must do no harm.
        Resources::Give("Box.json", R"({"Name": "Box", "Rect": {}, "Animator": {"Controller": {
            "States": [
                {"Name": "Show", "Tracks": [{"Path": "Lid", "Property": "Y", "Ease": "Linear", "Keys": [[0, 0], [0.2, 10]]}],
                 "Events": [{"At": 0, "Name": "begin"}, {"At": 0.2, "Name": "end"}], "Next": "Idle"},
                {"Name": "Idle", "IsLoop": true, "Length": 1},
                {"Name": "Hide", "Tracks": [{"Path": "Lid", "Property": "Y", "Keys": [[0, 5]]},
                                            {"Path": "Nowhere", "Property": "Y"}]}],
            "Transitions": [{"To": "Hide", "Parameter": "Hide"}, {"From": "Hide", "To": "Show", "Parameter": "IsShow"}]}},
            "Children": [{"Name": "Lid"}]})");
        _box = Template::Load("Box")->Create();
        _animator = _box->Get<Animator>();
        _animator->Happened.Add([this](const std::string& name) { _events.push_back(name); });
    }
    float Lid() const { return _box->Find("Lid")->Rect()->AnchoredPosition().Y; }

    Ref<SceneObject> _box;
    Ref<Animator> _animator;
    std::vector<std::string> _events;
};

TEST_F(AnimatorTest, PlaysItsFirstStateAndGoesOn)
{
    // Five frames are 0.1 seconds, half of Show, so the lid is at 5 of 10.
    Frames(5);
    EXPECT_NEAR(Lid(), 5, 0.01f);
    EXPECT_NEAR(_animator->Progress(), 0.5f, 0.01f);
    Frames(6);
    EXPECT_EQ(Lid(), 10);
    EXPECT_EQ(_animator->State(), "Idle");
    EXPECT_THAT(_events, ElementsAre("begin", "end"));
    // Switching the object off and on starts it again with the first state.
    _box->SetActive(false);
    _box->SetActive(true);
    EXPECT_EQ(_animator->State(), "Show");
    EXPECT_EQ(Lid(), 0);
}

TEST_F(AnimatorTest, EveryTurnOfALoopHasItsEvents)
{
    AnimatorState walk;
    walk.Name = "Walk";
    walk.Length = 0.1f;
    walk.IsLoop = true;
    walk.Events = {{0, "left"}, {0.005f, "right"}};
    _animator->Controller->States.push_back(walk);
    _animator->Play("Walk");
    // One step can hold the end of a turn and both events: the step from 0.09 to 0.12 has to bring
    // "left" and "right" of the second turn.
    for (int i = 0; i < 12; ++i)
        Frame::Step(0.03f); // 0.36 seconds are three turns and a half
    EXPECT_THAT(_events, ElementsAre("left", "right", "left", "right", "left", "right", "left", "right"));
}

TEST_F(AnimatorTest, TellsOfTheBeginningOnceHoweverLongTimeStandsStill)
{
    Time::SetScale(0);
    Frames(5);
    EXPECT_TRUE(_events.empty());
    Time::SetScale(1);
    Frames(3);
    EXPECT_THAT(_events, ElementsAre("begin"));
}

TEST_F(AnimatorTest, FollowsTriggersAndParameters)
{
    _animator->SetTrigger("Hide");
    EXPECT_EQ(_animator->State(), "Hide");
    EXPECT_EQ(Lid(), 5);
    EXPECT_TRUE(_animator->IsOver());
    _animator->SetBool("IsShow", true);
    EXPECT_EQ(_animator->State(), "Show");
}

TEST_F(AnimatorTest, AMissingStateCountsAsFinished)
{
    _animator->Play("Dance");
    EXPECT_TRUE(_animator->IsOver());
    // The second attempt must not log the name again.
    _animator->Play("Dance");
    EXPECT_EQ(_animator->LengthOf("Dance"), 0);
    EXPECT_THAT(Lines(), Contains(HasSubstr("Dance")).Times(1));
}

} // namespace

TEST_F(AnimatorTest, FadesWhateverTheObjectHas)
{
    auto group = _box->Add<CanvasGroup>();
    auto image = _box->Find("Lid")->Add<Image>();
    auto sprite = SceneObject::Create("Sprite", _box)->Add<SpriteRenderer>();
    AnimatorState fade;
    fade.Name = "Fade";
    // The empty path means the animator's own object.
    for (auto* path : {"", "Lid", "Sprite"})
        fade.Tracks.push_back({path, "Alpha", {{0, 0.25f}}, EEase::Linear});
    fade.Tracks.push_back({"Lid", "Fill", {{0, 0.5f}}, EEase::Linear});
    _animator->Controller->States.push_back(fade);
    _animator->Play("Fade");
    EXPECT_TRUE(group->Alpha == 0.25f && image->Alpha() == 0.25f && sprite->Color.A == 0.25f && image->FillAmount == 0.5f);
}
