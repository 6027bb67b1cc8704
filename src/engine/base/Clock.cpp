/*
 * Tells the time from the system's clocks, or from stopped values while a test holds them.
 * UtcTicks and Seconds are the two sources, and the other readings derive from them. Stop fills
 * the held values, Advance moves only those, and Run clears them so that the system's clocks are
 * read again.
 */
#include "engine/base/Clock.h"

#include <chrono>
#include <ctime>

namespace {

constexpr int64_t TicksInSecond = 10'000'000;
// 719,162 days of 86,400 seconds.
constexpr int64_t SecondsFromYearOneTo1970 = 62'135'596'800;

struct StoppedClock
{
    bool IsStopped = false;
    int64_t Ticks = 0; // since 1970
    double Seconds = 0;
} stopped;

const auto start = std::chrono::steady_clock::now();

int64_t UtcTicks()
{
    if (stopped.IsStopped)
        return stopped.Ticks;
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::duration<int64_t, std::ratio<1, TicksInSecond>>>(now).count();
}

// Since 1970, as if the wall clock showed the time of Greenwich.
int64_t LocalTicksSince1970()
{
    auto ticks = UtcTicks();
    // A stopped clock adds no zone, so local time equals UTC and doesn't depend on the device.
    if (stopped.IsStopped)
        return ticks;
    std::time_t seconds = ticks / TicksInSecond;
    std::tm parts{};
    localtime_r(&seconds, &parts);
    // The offset is in seconds east of Greenwich: two hours ahead adds 7,200 * 10,000,000 ticks.
    return ticks + parts.tm_gmtoff * TicksInSecond;
}

} // namespace

namespace Clock {

double Seconds()
{
    if (stopped.IsStopped)
        return stopped.Seconds;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

Moment Local() { return ToMoment(LocalTicksSince1970() / TicksInSecond); }

Moment ToMoment(int64_t localSeconds)
{
    const std::time_t seconds = localSeconds;
    std::tm parts{};
    gmtime_r(&seconds, &parts);
    // The system counts years from 1900 and months from 0, so 124 and 0 become 2024 and 1.
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min, parts.tm_sec};
}

int64_t LocalTicks() { return LocalTicksSince1970() + SecondsFromYearOneTo1970 * TicksInSecond; }
double LocalUnixSeconds() { return static_cast<double>(LocalTicksSince1970()) / TicksInSecond; }
int64_t UtcMilliseconds() { return UtcTicks() / (TicksInSecond / 1000); }

// Seconds() is read before the assignment, so the held value goes on from the current one, stopped
// or not.
void Stop(int64_t utcMilliseconds) { stopped = {true, utcMilliseconds * (TicksInSecond / 1000), Seconds()}; }

void Advance(double seconds)
{
    stopped.Ticks += static_cast<int64_t>(seconds * TicksInSecond);
    stopped.Seconds += seconds;
}

void Run() { stopped = {}; }

} // namespace Clock
