#pragma once

#include "events/BaseBranchCheck.h"
#include "events/BaseOption.h"

#include <functional>

// Steps and conditions of a test's own, to be put where authored ones stand.

class Step final : public BaseOption
{
public:
    explicit Step(std::function<void()> run = nullptr) : _run(std::move(run)) {}
    Task<> Run(Ref<MapUnitElement>) override
    {
        _run();
        return {};
    }

private:
    std::function<void()> _run;
};

class Check final : public BaseBranchCheck
{
public:
    explicit Check(bool holds = true) : Holds(holds) {}
    bool IsReach(const Ref<MapUnitElement>&) override
    {
        ++Asked;
        return Holds;
    }
    bool Holds;
    int Asked = 0;
};
