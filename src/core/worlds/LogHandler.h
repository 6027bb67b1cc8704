#pragma once

#include "core/objects/Singleton.h"
#include "engine/base/Log.h"

#include <functional>

// Tells somebody about every exception and broken assertion. Nobody has asked for it yet.
class LogHandler final : public Singleton<LogHandler>
{
public:
    // With the message and the functions that were running.
    std::function<void(const std::string&, const std::string&)> HandleExceptionCallback;

    void Initialize() override;
    void Uninitialize() override;

    void LogCallback(const std::string& message, const std::string& stack, ELogKind kind);
    void AddException(const std::exception& failure);
    void AddException(const std::string& message, const std::string& stack = "");

private:
    uint32_t _listener = 0;
};
