/*
 * Keeps one global game clock. Advance scales a frame's real time and adds it to the running time
 * and to a store, from which TakeFixedStep takes one FixedDelta per call.
 */
#include "engine/task/Time.h"

#include <algorithm>

namespace {

struct State
{
    double Now = 0;
    float Delta = 0;
    float RealDelta = 0;
    float Scale = 1;
    float Fixed = 0; // not yet taken by fixed steps
    uint64_t Frame = 0;
} state;

} // namespace

namespace Time {

double Now() { return state.Now; }

float Delta() { return state.Delta; }

float RealDelta() { return state.RealDelta; }

uint64_t Frame() { return state.Frame; }

float Scale() { return state.Scale; }

void SetScale(float scale) { state.Scale = std::max(scale, 0.0f); }

void Advance(float realSeconds)
{
    state.RealDelta = realSeconds;
    state.Delta = realSeconds * state.Scale;
    state.Now += state.Delta;
    state.Fixed += state.Delta;
    ++state.Frame;
}

bool TakeFixedStep()
{
    // After a Delta of 0.05, two calls return true and about 0.01 stays for the next frame.
    if (state.Fixed < FixedDelta)
        return false;
    state.Fixed -= FixedDelta;
    return true;
}

void Reset() { state = {}; }

} // namespace Time
