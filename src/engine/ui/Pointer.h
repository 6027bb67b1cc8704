#pragma once

#include "engine/physics/Collider.h"
#include "engine/ui/PointerListener.h"

#include <vector>

// What lies under the pointer: the newest touch, or the mouse. Each is found out at most once a frame and shared by all
// who ask.
namespace Pointer {

// Objects of the canvas, the topmost first. Only what is shown, takes pointers and is not clipped there.
const std::vector<Ref<SceneObject>>& Hits();
// Objects of the scene whose colliders the main camera sees there, the nearest first; triggers don't count.
const std::vector<Ref<SceneObject>>& SceneHits();
// The same as Hits for any place on the screen, in pixels from the lower left corner.
std::vector<Ref<SceneObject>> HitsAt(Vec2 screen);

// Whether the last press can have an effect; see SingleTap and Surprise.
bool IsMeant();

// Seconds of the real clock, and when the player will have seen what comes now: a tap before that was meant for something
// else. Only what he has just brought there himself he may know.
double Now();
double SeenFrom();

// Fingers that were pushed from where `object` lies now, while something else lay there or nothing, drag it from then on.
void TakeOver(const Ref<SceneObject>& object);

// The frame calls these: after the input was taken, and at its end.
void Dispatch();
void Forget();
// No finger is on the screen any more, and none was.
void Close();

} // namespace Pointer
