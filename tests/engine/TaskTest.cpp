/*
 * Runs tasks on a bare clock and checks when they resume, where their failures go and what ends
 * them. Frames() plays the game loop: it moves the time and then resumes the two phases in order.
 * Tasks report through Say(), and Said() hands over the lines and empties them. Later tests use a
 * Span, which groups tasks so that they can be ended together, and ask who goes on after its end.
 */
#include "engine/task/Task.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/task/Time.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> said;

void Say(std::string text) { said.push_back(std::move(text)); }

std::vector<std::string> Said() { return std::exchange(said, {}); }

class TaskTest : public testing::Test
{
protected:
    ~TaskTest() override
    {
        // The span goes first, then the scene with its components, then whatever tasks are left;
        // after that none may be living. The handler stays until the end, so failures on the way
        // are still heard.
        Span::SetCurrent(nullptr);
        Scene::Close();
        Tasks::Close();
        EXPECT_EQ(Tasks::CountLiving(), 0);
        // One test has already removed this token itself, so removing it again must do no harm.
        Tasks::Unobserved().Remove(_token);
        Time::Reset();
    }

    void Frames(int count = 1)
    {
        while (count--) {
            Time::Advance(0.1f);
            Tasks::Resume(Wait::InFrame);
            Tasks::Resume(Wait::AtEndOfFrame);
        }
    }

    uint32_t _token = Tasks::Unobserved().Add([](std::exception_ptr failure) {
        try {
            // An exception_ptr shows its message only when it is thrown again and caught.
            std::rethrow_exception(failure);
        } catch (const std::exception& error) {
            Say(error.what());
        }
    });
};

Task<int> Innermost()
{
    co_await NextFrame();
    co_return 0;
}

// Takes the inner task by value, so each layer owns the one below it, and adds one to its result.
// That makes the final result the length of the chain.
Task<int> Around(Task<int> inner)
{
    int depth = co_await inner;
    co_return depth + 1;
}

TEST_F(TaskTest, AnyChainEndsInOneFrame)
{
    // Long enough that resuming or freeing each layer from within the one before would use up the
    // stack.
    constexpr int length = 200'000;
    auto chain = Innermost();
    for (int i = 0; i < length; ++i)
        chain = Around(std::move(chain));
    Frames();
    ASSERT_TRUE(chain.IsDone());
    // The chain is a parameter and not a capture: parameters live in the coroutine, while captures
    // would die with this temporary lambda.
    Forget([](Task<int> chain) -> Task<> { Say(std::to_string(co_await chain)); }(std::move(chain)));
    EXPECT_THAT(Said(), ElementsAre(std::to_string(length)));
}

TEST_F(TaskTest, AnyChainIsFreedWhileItWaits)
{
    auto chain = Innermost();
    for (int i = 0; i < 200'000; ++i)
        chain = Around(std::move(chain));
    Forget(std::move(chain));
    // The whole chain still hangs on its first frame, so all 200,001 tasks are freed unfinished.
    Tasks::Close();
    EXPECT_EQ(Tasks::CountLiving(), 0);
}

TEST_F(TaskTest, StartsAtOnceAndResumesInOrder)
{
    struct Actor : Object
    {
        Task<> Act(std::string name, Wait::EPhase phase)
        {
            co_await Until([] { return true; }); // costs no frame
            Say(name);
            co_await FrameWait(phase);
            Say(name + "!");
        }
        Task<> Both()
        {
            co_await Act("done", Wait::InFrame);
            Say("awaited");
        }
    };
    auto actor = Make<Actor>();
    Forget(actor->Act("end", Wait::AtEndOfFrame));
    Forget(actor->Act("one", Wait::InFrame));
    Forget(actor->Both());
    // Each task runs at once up to its first real wait, in the order of the calls.
    EXPECT_THAT(Said(), ElementsAre("end", "one", "done"));
    Frames();
    // "end!" was begun first but waits for the later phase. "awaited" follows "done!" directly, as
    // an awaiter goes on in the same phase and not a frame later.
    EXPECT_THAT(Said(), ElementsAre("one!", "done!", "awaited", "end!"));
}

TEST_F(TaskTest, SecondsFollowTheTimeScale)
{
    Forget([]() -> Task<> {
        co_await Seconds(0.25f);
        Say("now");
    }());
    Time::SetScale(0);
    // At scale 0 ten frames add no time to the wait. After that two frames make 0.2 seconds, short
    // of 0.25, and the third makes 0.3.
    Frames(10);
    EXPECT_THAT(Said(), ElementsAre());
    Time::SetScale(1);
    Frames(2);
    EXPECT_THAT(Said(), ElementsAre());
    Frames();
    EXPECT_THAT(Said(), ElementsAre("now"));
}

TEST_F(TaskTest, FailuresReachWhoeverAwaitsOrTheLog)
{
    auto fail = [](bool waits) -> Task<int> {
        if (waits)
            co_await NextFrame();
        throw std::runtime_error("broken");
    };
    auto guard = [](Task<int> task) -> Task<> {
        try {
            co_await task;
        } catch (const std::runtime_error&) {
            Say("caught");
        }
    };
    Forget(guard(fail(false)));
    Forget(guard(fail(true)));
    Forget(fail(false));
    Forget(fail(true));
    Forget([]() -> Task<> { co_await Until([]() -> bool { throw std::runtime_error("condition"); }); }());
    Frames();
    // The first three lines come before any frame, from the tasks that fail as they start; the
    // last two come from those that waited a frame.
    EXPECT_THAT(Said(), ElementsAre("caught", "broken", "condition", "caught", "broken"));
}

struct Panel : Component
{
    Task<int> Ask()
    {
        // Never true, so the task can't reach its 7 and ends with its panel alone.
        co_await Until([] { return false; });
        co_return 7;
    }
};

TEST_F(TaskTest, AComponentsTasksEndWithItAndItsAwaitersGoOn)
{
    struct Caller : Object
    {
        Task<> Call(Weak<Panel> panel)
        {
            int answer = co_await panel->Ask();
            Say("answer " + std::to_string(answer));
        }
    };
    auto object = SceneObject::Create("panel");
    auto panel = object->Add<Panel>();
    Forget(Make<Caller>()->Call(panel));
    object->Destroy();
    EXPECT_FALSE(panel);
    // The weak reference is empty now, and calling through it throws before any task begins.
    EXPECT_THROW(Forget(panel->Ask()), MissingObject);
    Frames();
    // The caller gets 0, the empty int, in place of an answer that never came.
    EXPECT_THAT(Said(), ElementsAre("answer 0"));
}

// A world holds a battle. The task that leaves the battle belongs to it, and goes on with all who await it.
struct Battle : Object
{
    Ref<Span> Own;

    Task<> Fight()
    {
        Forget(Hit());
        co_await Leave();
        Say("the fight goes on to its end");
    }
    Task<> Hit()
    {
        // Hit() waits two frames, but Leave() ends the span in the first, so the blow is never
        // told.
        co_await NextFrame();
        co_await NextFrame();
        Say("a blow after the battle");
    }
    Task<> Leave()
    {
        co_await NextFrame();
        Own->End();
        Say("left");
        co_await NextFrame();
        Say("back on the map");
    }
    Task<> Enter()
    {
        Own = Make<Span>(Span::Current());
        Task<> fight;
        {
            // Own is current just while Fight() begins, so the fight and what it starts belong to
            // the battle. Enter() itself stays in the outer span and may await the fight beyond
            // the battle's end.
            Span::Scope scope(Own);
            fight = Fight();
        }
        co_await fight;
        Say("the script that began it goes on");
    }
};

TEST_F(TaskTest, EndingASpanEndsWhatMustEndAndNothingElse)
{
    auto world = Make<Span>();
    Span::SetCurrent(world);
    auto elsewhere = []() -> Task<> {
        co_await Seconds(1);
        Say("the clock strikes");
    };
    Forget(elsewhere());
    auto battle = Make<Battle>();
    Forget(battle->Enter());
    // Four frames are 0.4 seconds, so the clock, which needs a full one, is still waiting when the
    // world ends. The 20 frames after that would be enough for it to strike.
    Frames(4);
    EXPECT_THAT(Said(),
                ElementsAre("left", "back on the map", "the fight goes on to its end", "the script that began it goes on"));
    world->End();
    Frames(20);
    EXPECT_THAT(Said(), ElementsAre());
}

// The end comes while the script that asked for it still stands below on the stack.
TEST_F(TaskTest, WhoAwaitsTheEndGoesOnAndWhoOnlyStartedItDoesNot)
{
    struct Script : Object
    {
        static Task<> Leave(bool isAtOnce)
        {
            if (!isAtOnce)
                co_await NextFrame();
            // Called at once, this ends the span while Run() and Call() are still below on the
            // stack, not yet suspended.
            Span::Current()->End();
        }
        Task<> Run(bool waits, bool isAtOnce)
        {
            if (waits)
                co_await Leave(isAtOnce);
            else
                Forget(Leave(isAtOnce));
            co_await NextFrame();
            co_await NextFrame();
            Say("goes on");
        }
        Task<> Call(bool waits, bool isAtOnce)
        {
            co_await Run(waits, isAtOnce);
            co_await NextFrame();
            Say("so does the caller");
        }
    };
    for (bool isAtOnce : {true, false})
        for (bool waits : {true, false}) {
            Span::SetCurrent(Make<Span>());
            Forget(Make<Script>()->Call(waits, isAtOnce));
            Frames(5);
            // Where Run() awaits the end, both it and its caller go on, which makes two lines.
            // Where it merely started it, both end with the span and say nothing.
            EXPECT_EQ(Said().size(), waits ? 2 : 0) << waits << isAtOnce;
            EXPECT_EQ(Span::Current(), nullptr);
        }
}

// A panel stays when the world goes, and what it begins afterwards is no part of that world.
TEST_F(TaskTest, AComponentsTaskOutlivesItsSpanWithWhatItStarts)
{
    struct Curtain : Component
    {
        Task<> Fall()
        {
            co_await NextFrame();
            co_await NextFrame();
            Say(co_await Fetch() ? "fetched" : "nothing came");
        }
        // Static, so it belongs to no component of its own. It begins in the second frame, after
        // the world has ended in the first, and must still give its result to Fall().
        static Task<bool> Fetch()
        {
            co_await NextFrame();
            co_return true;
        }
    };
    auto world = Make<Span>();
    Span::SetCurrent(world);
    auto curtain = SceneObject::Create("curtain")->Add<Curtain>();
    Forget(curtain->Fall());
    Frames();
    world->End();
    Frames(3);
    EXPECT_THAT(Said(), ElementsAre("fetched"));
}

// Nothing ends the program, and nothing fails in silence.
TEST_F(TaskTest, AFailureIsLoggedWhereNobodyHandlesIt)
{
    auto fail = []() -> Task<> {
        throw std::runtime_error("broken");
        // Never reached, but it makes the lambda a coroutine. Without it the exception would hit
        // the caller instead of going into a task.
        co_return;
    };
    auto lines = Log::Lines().Add([](const LogLine& line) { Say("log: " + line.Text); });
    auto handler = Tasks::Unobserved().Add([](auto) { throw std::runtime_error("the handler too"); });
    Forget(fail());
    Tasks::Unobserved().Remove(handler);
    Tasks::Unobserved().Remove(_token);
    Forget(fail());
    Log::Lines().Remove(lines);
    // The first failure reaches the fixture's handler, and then the second handler throws, which
    // is logged. With both removed, the last failure goes to the log itself.
    EXPECT_THAT(Said(), ElementsAre("broken", "log: a task that nobody awaits: the handler too",
                                    "log: a task that nobody awaits: broken"));
}

TEST_F(TaskTest, ClosingFreesAThousandWaiters)
{
    struct Guest : Object
    {
        Task<> Stay(Ref<Object> luggage)
        {
            co_await Until([] { return false; });
            Say("nobody runs this");
        }
    };
    for (int i = 0; i < 1000; ++i)
        Forget(Make<Guest>()->Stay(Make<Guest>()));
    // One task for each guest: waiting in Until() doesn't count as another.
    EXPECT_EQ(Tasks::CountLiving(), 1000);
    Tasks::Close();
    EXPECT_EQ(Tasks::CountLiving(), 0);
    EXPECT_THAT(Said(), ElementsAre());
}

} // namespace
