/*
 * Hands exceptions and broken assertions from the log to a single callback, listening from
 * Initialize until Uninitialize.
 */
#include "core/worlds/LogHandler.h"

void LogHandler::Initialize()
{
    _listener = Log::Lines().Add([](const LogLine& line) {
        if (HasInstance())
            Instance()->LogCallback(line.Text, line.Stack, line.Kind);
    });
}

void LogHandler::Uninitialize() { Log::Lines().Remove(_listener); }

void LogHandler::LogCallback(const std::string& message, const std::string& stack, ELogKind kind)
{
    // Without a callback the line is dropped here, not kept for later.
    if (HandleExceptionCallback && (kind == ELogKind::Exception || kind == ELogKind::Assert))
        HandleExceptionCallback(message, stack);
}

// Whoever listens hears of it from the log.
void LogHandler::AddException(const std::exception& failure) { Log::Exception(failure); }

// Goes straight to the callback and writes nothing to the log.
void LogHandler::AddException(const std::string& message, const std::string& stack)
{
    LogCallback(message, stack, ELogKind::Exception);
}
