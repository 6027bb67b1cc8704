#pragma once

// One turn of the game, the same with a window or without: tests step it by hand.
namespace Frame {

// Input, first starts, fixed steps, per-frame hooks, tasks, tweens and animators, cameras, late hooks, layout, drawing,
// tasks that wait for the end of the frame, deferred destruction. In this order, always.
void Step(float realSeconds);
// After some seconds in which nothing moved and nobody touched anything: then half as many frames do, until it ends.
bool IsResting();

} // namespace Frame
