#pragma once

#include "events/BaseOption.h"

#include <functional>

// Leads from a script back into the code that made it; authored files can't.
class CallbackOption final : public BaseOption
{
public:
    CallbackOption() = default;
    explicit CallbackOption(std::function<void()> callback) : Callback(std::move(callback)) {}

    std::function<void()> Callback;

    Task<> Run(Ref<MapUnitElement>) override
    {
        Callback();
        co_return;
    }
};
