/*
 * Runs one frame as a fixed chain of calls into the engine's parts and measures how long the game
 * has been quiet. Time moves before everything else in the chain. Tasks resume at three points:
 * inside each fixed step, after the frame hooks, and once the picture is drawn.
 */
#include "engine/Frame.h"

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace {

// After a long pause the game goes on from where it was, instead of catching up.
constexpr float LongestStep = 0.25f;
constexpr float SecondsUntilRest = 4;
float quietSeconds = 0;

void RunFixedSteps()
{
    while (Time::TakeFixedStep()) {
        Scene::RunHooks(EHook::Fixed);
        Tasks::Resume(Wait::InFixedStep);
    }
}

} // namespace

void Frame::Step(float realSeconds)
{
    // A pause of 3 seconds counts as 0.25, a negative step as 0.
    Time::Advance(std::clamp(realSeconds, 0.0f, LongestStep));
    Log::DeliverFromThreads();
    Http::Deliver();
    Input::Sample();
    Pointer::Dispatch();
    Scene::RunStarts();
    RunFixedSteps();
    Scene::RunHooks(EHook::Frame);
    Tasks::Resume(Wait::InFrame);
    Tweens::Step(Time::Delta());
    Scene::RunStarts(); // what tasks made takes its place before it is drawn
    Scene::RunHooks(EHook::Motion);
    Scene::RunHooks(EHook::Camera);
    Scene::RunHooks(EHook::Late);
    Canvas::FitAll();
    Layout::Run();
    ScrollView::SettleAll();
    Screen::Draw();
    Tasks::Resume(Wait::AtEndOfFrame);
    Pointer::Forget();
    Scene::RunDestroyed();
    // Real seconds count here, not the shortened step; any use or movement starts the count again
    // from 0.
    quietSeconds = Input::IsUsed() || Screen::HasMoved() ? 0 : quietSeconds + realSeconds;
}

bool Frame::IsResting() { return quietSeconds > SecondsUntilRest; }
