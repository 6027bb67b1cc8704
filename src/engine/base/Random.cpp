/*
 * Steps a 64-bit state once per draw and turns the stirred result into a whole number, a fraction
 * or 32 raw bits. A queued answer can take the place of the result, but the state has moved on by
 * then, so the numbers that follow a list of answers are those that would have come without it.
 * Answers for a source that does not exist yet wait in freshAnswers until Fresh takes them.
 */
#include "engine/base/Random.h"

#include "engine/base/Text.h"

#include <random>
#include <stdexcept>
#include <utility>

namespace {

std::deque<double> freshAnswers;

int32_t SeedByChance() { return static_cast<int32_t>(std::random_device{}()); }

} // namespace

// SplitMix64: one addition and a good stir, without bad seeds.
uint64_t Random::Advance()
{
    ++_draws;
    uint64_t mixed = _state += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
    return mixed ^ mixed >> 31;
}

bool Random::TakeAnswer(double min, double max, double& answer)
{
    if (_answers.empty())
        return false;
    answer = _answers.front();
    _answers.pop_front();
    // The answer has left the queue already, so a refused one does not come up again.
    if (answer < min || answer >= max)
        throw std::out_of_range(Format("{0} is no answer to a draw from {1} to below {2}", static_cast<float>(answer),
                                       static_cast<float>(min), static_cast<float>(max)));
    return true;
}

int32_t Random::Range(int32_t min, int32_t max)
{
    if (min > max)
        throw std::invalid_argument(Format("a random number from {0} to {1}", min, max));
    uint64_t drawn = Advance() >> 32;
    double answer;
    // With min equal to max no answer would fit, so the upper end moves up by one to let min
    // itself pass.
    if (TakeAnswer(min, min == max ? min + 1.0 : max, answer))
        return static_cast<int32_t>(answer);
    // Taken in 64 bits, since the full int32_t span does not fit into 32. The product keeps its
    // upper half: drawn 0x80000000 and width 10 give 5.
    uint64_t width = static_cast<int64_t>(max) - min;
    return static_cast<int32_t>(min + static_cast<int64_t>(drawn * width >> 32));
}

double Random::Value()
{
    double value = (Advance() >> 11) * 0x1p-53;
    TakeAnswer(0, 1, value);
    return value;
}

uint32_t Random::Next()
{
    uint32_t drawn = Advance() >> 32;
    double answer;
    return TakeAnswer(0, 0x1p32, answer) ? static_cast<uint32_t>(answer) : drawn;
}

Random& Random::General()
{
    static Random general(SeedByChance());
    return general;
}

Random Random::Fresh()
{
    Random fresh(SeedByChance());
    fresh.Answer(std::exchange(freshAnswers, {}));
    return fresh;
}

void Random::AnswerFresh(std::deque<double> answers) { freshAnswers = std::move(answers); }
