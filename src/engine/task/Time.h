#pragma once

#include <cstdint>

// The game's own time. Seconds, tweens, animators, fixed steps and sprites follow it; presses and sound follow the real
// clock.
namespace Time {

// Scaled seconds since the start; constant within a frame.
double Now();
// Scaled seconds since the last frame.
float Delta();
float RealDelta();
constexpr float FixedDelta = 0.02f;
uint64_t Frame();

float Scale();
void SetScale(float scale);

// The frame calls these. TakeFixedStep is true once for every fixed step that is due.
void Advance(float realSeconds);
bool TakeFixedStep();
void Reset();

} // namespace Time
