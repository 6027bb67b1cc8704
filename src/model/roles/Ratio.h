#pragma once

#include "engine/base/Numbers.h"
#include "engine/data/Fields.h"

// Multipliers that are on for a while, such as those of a drug and of a curse. They are kept one by one: when the last
// one goes, the value is exactly what it was, which no product of floats can promise, least of all after a zero.
struct Ratio
{
    std::vector<float> Factors;

    float Value() const
    {
        float product = 1;
        for (float factor : Factors)
            product *= factor;
        return product;
    }
    void Add(float factor) { Factors.push_back(factor); }
    // Takes away one that was added; another one divides.
    void Return(float factor)
    {
        auto found = std::find(Factors.begin(), Factors.end(), factor);
        if (found != Factors.end())
            Factors.erase(found);
        else if (factor != 0)
            Factors.push_back(1 / factor);
    }
    int32_t Apply(int32_t value) const { return WholePart(Value() * static_cast<float>(value)); }

    void Describe(Fields& f) { f("Factors", Factors); }
};
