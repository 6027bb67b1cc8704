#pragma once

#include <cstdint>
#include <deque>
#include <utility>

// Random numbers that are the same on every machine for the same seed. Any source can be answered from a list, and
// counts its draws, so a test can tell what was rolled and that nothing else was.
class Random
{
public:
    explicit Random(int32_t seed = 0) : _state(static_cast<uint32_t>(seed)) {}

    // min is possible, max is not. If both are equal the result is min, and the draw counts as any other. A min above
    // max throws std::invalid_argument.
    int32_t Range(int32_t min, int32_t max);
    // From 0 on and below 1.
    double Value();
    uint32_t Next();

    uint64_t Draws() const { return _draws; }
    // The next draws give these, each as it stands; after the last one chance goes on. An answer that its draw could
    // never give throws std::out_of_range.
    void Answer(std::deque<double> answers) { _answers = std::move(answers); }

    // The game's general source, for what no saved world depends on.
    static Random& General();
    // A new source with a seed of its own, for a single draw. A test gives the next one its answers before.
    static Random Fresh();
    static void AnswerFresh(std::deque<double> answers);

private:
    uint64_t Advance();
    bool TakeAnswer(double min, double max, double& answer);

    uint64_t _state;
    uint64_t _draws = 0;
    std::deque<double> _answers;
};
