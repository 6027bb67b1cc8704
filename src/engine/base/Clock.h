#pragma once

#include <cstdint>

// The time outside the game; the frame keeps the time inside. Tests stop this clock and move it by hand.
namespace Clock {

// Since the program started. Changes of the device's clock don't touch it.
double Seconds();

struct Moment
{
    int Year, Month, Day, Hour, Minute, Second;
};
// What the clock on the player's wall shows.
Moment Local();
// Of so many seconds since 1970 on that clock.
Moment ToMoment(int64_t localSeconds);
// The same as 100-nanosecond steps since the first of January of year 1.
int64_t LocalTicks();
// The same as seconds since 1970, with their fraction.
double LocalUnixSeconds();
// Since 1970, the same everywhere.
int64_t UtcMilliseconds();

// From now on it is this time here and everywhere, until somebody moves the clock or lets it run again.
void Stop(int64_t utcMilliseconds);
void Advance(double seconds);
void Run();

} // namespace Clock
