#pragma once

#include "engine/base/Event.h"

#include <exception>
#include <string>
#include <string_view>

enum class ELogKind { Info, Warning, Error, Exception, Assert };

struct LogLine
{
    ELogKind Kind;
    std::string Text;
    std::string Stack; // of exceptions and assertions, where one is known
};

// One event for every line; the file in the player's folder, the debug screen and the tests listen to it. Any thread may
// write; lines of other threads reach the listeners with the next frame. From warnings on they also go to the console.
namespace Log {

void Write(ELogKind kind, std::string text, std::string stack = "");
inline void Info(std::string text) { Write(ELogKind::Info, std::move(text)); }
inline void Warning(std::string text) { Write(ELogKind::Warning, std::move(text)); }
inline void Error(std::string text) { Write(ELogKind::Error, std::move(text)); }
void Exception(const std::exception& failure, std::string_view where = "");
// The same for whatever is being handled right now; call it in a catch block.
void CurrentException(std::string_view where = "");

Event<const LogLine&>& Lines();

// An event for each line written on other threads since the last call. The frame calls it, on the main thread.
void DeliverFromThreads();

// Writes every line also to this file, which starts anew (and keeps one older self) once it has grown to a megabyte.
// Makes the folder where it is missing.
void OpenFile(const std::string& path);
void CloseFile();
// Writes the newest lines to an open file, oldest first. It takes no lock and no memory: the crash report needs it when
// nothing else can be relied on.
void DumpLastLines(int file);

} // namespace Log
