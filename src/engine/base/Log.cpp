/*
 * Takes lines from any thread, prints them with time and kind, and keeps them in a ring of the
 * newest ones and in the file, if one is open. One mutex guards the ring, the file and the queue
 * of lines from other threads. Listeners run only outside that lock: at once for lines of the main
 * thread, and from DeliverFromThreads for the queued ones.
 */
#include "engine/base/Log.h"

#include "engine/base/WriteAll.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <mutex>
#include <thread>
#include <vector>

#include <fcntl.h>
#include <sys/stat.h>

namespace {

constexpr off_t FileLimit = 1 << 20;
constexpr size_t LastCount = 64;
constexpr int DeepestRaise = 2;

struct State
{
    Event<const LogLine&> Lines;
    // Atomic because Write compares it before it takes the lock.
    std::atomic<std::thread::id> MainThread = std::this_thread::get_id();
    int Raising = 0; // main thread only

    std::mutex Mutex; // guards what follows
    std::vector<LogLine> FromThreads;
    std::string Path;
    int File = -1;
    off_t FileSize = 0;
    std::array<std::array<char, 512>, LastCount> Last{};
    std::atomic<size_t> Written = 0;
};

// Never destroyed: the last objects of the program may still have something to say.
State& Get()
{
    static auto& state = *new State;
    return state;
}
// The thread that starts the program is the main one until a frame says otherwise.
[[maybe_unused]] State& started = Get();

std::string Printed(const LogLine& line)
{
    constexpr const char* kinds[] = {"Info", "Warning", "Error", "Exception", "Assert"};
    auto now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    char head[64];
    auto length = std::strftime(head, sizeof head, "%F %T ", &parts);
    auto text = std::string(head, length) + kinds[static_cast<int>(line.Kind)] + ": " + line.Text + "\n";
    if (!line.Stack.empty())
        text += line.Stack + "\n";
    return text;
}

void OpenAnew(State& state)
{
    // An existing file is continued, so its present size has to count towards the limit.
    state.File = open(state.Path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    struct stat facts{};
    state.FileSize = state.File >= 0 && fstat(state.File, &facts) == 0 ? facts.st_size : 0;
}

void Close(State& state)
{
    if (state.File >= 0)
        close(state.File);
    state.File = -1;
}

void WriteToFile(State& state, const std::string& text)
{
    if (state.File < 0)
        return;
    // The check comes before the write, so the last line may carry the file past the limit.
    // Renaming replaces the previous ".old".
    if (state.FileSize >= FileLimit) {
        Close(state);
        std::rename(state.Path.c_str(), (state.Path + ".old").c_str());
        OpenAnew(state);
    }
    WriteAll(state.File, text);
    state.FileSize += text.size();
}

void Remember(State& state, const std::string& text)
{
    // The ring reuses its slots: with 69 lines written, the next goes to slot 69 % 64 = 5.
    auto& slot = state.Last[state.Written % LastCount];
    // At most 511 bytes stay, which leaves room for the closing zero. Printed text ends with a
    // line break, so the length is at least 1, and a shortened line gets its break back below.
    auto length = std::min(text.size(), slot.size() - 1);
    std::memcpy(slot.data(), text.data(), length);
    slot[length - 1] = '\n';
    slot[length] = 0;
    // Counted only after the slot is filled, because DumpLastLines reads this number without the
    // lock.
    ++state.Written;
}

// A listener that logs is heard too, but not without end.
void Raise(State& state, const LogLine& line)
{
    // A line logged by a listener is raised once more; one logged while that second line is raised
    // still reaches the file and the ring, but no listener.
    if (state.Raising >= DeepestRaise)
        return;
    ++state.Raising;
    try {
        state.Lines.Raise(line);
    } catch (...) {
        // Logged while this raise still counts, so a listener that fails on each line can't go on
        // forever.
        Log::CurrentException("a listener of the log");
    }
    --state.Raising;
}

} // namespace

namespace Log {

void Write(ELogKind kind, std::string text, std::string stack)
{
    auto& state = Get();
    LogLine line{kind, std::move(text), std::move(stack)};
    bool isMain = state.MainThread.load() == std::this_thread::get_id();
    {
        auto printed = Printed(line);
        std::lock_guard lock(state.Mutex);
        Remember(state, printed);
        WriteToFile(state, printed);
        if (kind != ELogKind::Info)
            WriteAll(STDERR_FILENO, printed);
        // The line may be moved away here, since only the main thread raises it below.
        if (!isMain)
            state.FromThreads.push_back(std::move(line));
    }
    // The lock is released by now; a listener that logs would otherwise wait for a mutex its own
    // thread holds.
    if (isMain)
        Raise(state, line);
}

void Exception(const std::exception& failure, std::string_view where)
{
    auto text = std::string(where);
    if (!text.empty())
        text += ": ";
    Write(ELogKind::Exception, text + failure.what());
}

void CurrentException(std::string_view where)
{
    try {
        // Throws the current exception again to learn its type; with none being handled, this ends
        // the program.
        throw;
    } catch (const std::exception& failure) {
        Exception(failure, where);
    } catch (...) {
        Exception(std::runtime_error("unknown failure"), where);
    }
}

Event<const LogLine&>& Lines() { return Get().Lines; }

void DeliverFromThreads()
{
    auto& state = Get();
    // Whichever thread calls this counts as the main one from here on.
    state.MainThread = std::this_thread::get_id();
    std::vector<LogLine> lines;
    {
        std::lock_guard lock(state.Mutex);
        // Swapping empties the queue in one short step, and the listeners then run without the
        // lock.
        lines.swap(state.FromThreads);
    }
    for (auto& line : lines)
        Raise(state, line);
}

void OpenFile(const std::string& path)
{
    auto& state = Get();
    std::error_code ignored; // opening tells enough
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    {
        std::lock_guard lock(state.Mutex);
        Close(state);
        state.Path = path;
        OpenAnew(state);
        // The warning waits until the block has ended, because Write takes the same mutex.
        if (state.File >= 0)
            return;
    }
    Warning("the log can't be written to " + path);
}

void CloseFile()
{
    std::lock_guard lock(Get().Mutex);
    Close(Get());
}

void DumpLastLines(int file)
{
    auto& state = Get();
    size_t end = state.Written;
    // After 70 lines this runs from 6 to 69, after 10 lines from 0 to 9.
    for (size_t i = end > LastCount ? end - LastCount : 0; i < end; ++i) {
        auto& slot = state.Last[i % LastCount];
        WriteAll(file, {slot.data(), strnlen(slot.data(), slot.size())});
    }
}

} // namespace Log
