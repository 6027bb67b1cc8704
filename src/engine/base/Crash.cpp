#include "engine/base/Crash.h"

#include "engine/base/Log.h"
#include "engine/base/WriteAll.h"

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <iterator>
#include <string_view>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>

// A handler can rely on very little: the memory's book-keeping or the loader may be what broke. So everything is
// prepared at the start, and the report begins with what needs no help.
namespace {

constexpr int MostFrames = 128;
constexpr unsigned SecondsForNames = 5;

char reportPath[4096];
char handlerStack[64 << 10];
std::atomic_flag isReporting;

// The program's own table of names. It knows the functions that the loader doesn't, which are most of them.
struct Symbols
{
    const ElfW(Sym) * First = nullptr;
    size_t Count = 0;
    const char* Names = nullptr;
    uintptr_t Base = 0;

    const char* Find(uintptr_t address) const
    {
        address -= Base;
        for (size_t i = 0; i < Count; ++i)
            if (address >= First[i].st_value && address - First[i].st_value < First[i].st_size)
                return Names + First[i].st_name;
        return nullptr;
    }
} symbols;

void LoadSymbols()
{
    int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
    struct stat facts{};
    if (file < 0 || fstat(file, &facts) != 0)
        return;
    auto* start = static_cast<const char*>(mmap(nullptr, facts.st_size, PROT_READ, MAP_PRIVATE, file, 0));
    close(file);
    if (start == MAP_FAILED)
        return;
    auto* head = reinterpret_cast<const ElfW(Ehdr)*>(start);
    auto* sections = reinterpret_cast<const ElfW(Shdr)*>(start + head->e_shoff);
    for (int i = 0; i < head->e_shnum; ++i)
        if (sections[i].sh_type == SHT_SYMTAB) {
            symbols.First = reinterpret_cast<const ElfW(Sym)*>(start + sections[i].sh_offset);
            symbols.Count = sections[i].sh_size / sizeof(ElfW(Sym));
            symbols.Names = start + sections[sections[i].sh_link].sh_offset;
        }
    // The first in the loader's list is the program itself.
    dl_iterate_phdr(
        [](dl_phdr_info* info, size_t, void*) {
            symbols.Base = info->dlpi_addr;
            return 1;
        },
        nullptr);
}

struct Report
{
    int File = open(reportPath, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);

    void Write(std::string_view text) const
    {
        WriteAll(STDERR_FILENO, text);
        if (File >= 0)
            WriteAll(File, text);
    }
    void WriteHex(uintptr_t number) const
    {
        char digits[2 * sizeof number];
        auto* first = std::end(digits);
        do
            *--first = "0123456789abcdef"[number & 15];
        while (number >>= 4);
        Write("0x");
        Write({first, std::end(digits)});
    }
};

void WriteFrame(const Report& report, uintptr_t address)
{
    // A return address is the place after the call, which may belong to the next function already.
    --address;
    auto* name = symbols.Find(address);
    Dl_info info{};
    if (!name && dladdr(reinterpret_cast<void*>(address), &info))
        name = info.dli_sname ? info.dli_sname : info.dli_fname;
    auto* readable = name ? abi::__cxa_demangle(name, nullptr, nullptr, nullptr) : nullptr;
    report.Write("  ");
    report.Write(readable ? readable : name ? name : "?");
    report.Write("\n");
}

void WriteReport(std::string_view what)
{
    Report report;
    report.Write("Hollowmere " HOLLOWMERE_VERSION " broke down: ");
    report.Write(what);
    report.Write("\n\nThe newest lines of the log:\n");
    if (report.File >= 0)
        Log::DumpLastLines(report.File);

    void* frames[MostFrames];
    int count = backtrace(frames, MostFrames);
    report.Write("\nPlaces in the program, for tools:");
    for (int i = 0; i < count; ++i) {
        report.Write(" ");
        report.WriteHex(reinterpret_cast<uintptr_t>(frames[i]) - symbols.Base);
    }
    report.Write("\n\nWhat was running, innermost first:\n");
    // Making names readable takes memory. If that hangs, let it end: all the rest is written.
    signal(SIGALRM, SIG_DFL);
    alarm(SecondsForNames);
    for (int i = 0; i < count; ++i)
        WriteFrame(report, reinterpret_cast<uintptr_t>(frames[i]));
    alarm(0);
}

void OnSignal(int number)
{
    if (isReporting.test_and_set()) {
        // Another thread broke down too; the first one's report ends the program.
        pause();
        return;
    }
    WriteReport(number == SIGSEGV   ? "it touched memory that is not there"
                : number == SIGBUS  ? "it touched memory that can't be read"
                : number == SIGFPE  ? "a calculation without a result"
                : number == SIGILL  ? "an instruction that doesn't exist"
                : number == SIGABRT ? "it gave up"
                                    : "a signal");
    // The system then ends the program as it would have without this.
    signal(number, SIG_DFL);
    raise(number);
}

[[noreturn]] void OnTerminate()
{
    if (!isReporting.test_and_set()) {
        std::string what = "a failure that nobody caught";
        try {
            if (std::current_exception())
                throw;
        } catch (const std::exception& failure) {
            what += std::string(": ") + failure.what();
        } catch (...) {
        }
        WriteReport(what);
    }
    signal(SIGABRT, SIG_DFL);
    std::abort();
}

} // namespace

namespace Crash {

void Install(const std::string& path)
{
    path.copy(reportPath, sizeof reportPath - 1);
    LoadSymbols();
    void* frame;
    backtrace(&frame, 1); // its first call loads a library

    // An endless recursion leaves no room on the usual stack.
    stack_t stack{};
    stack.ss_sp = handlerStack;
    stack.ss_size = sizeof handlerStack;
    sigaltstack(&stack, nullptr);
    struct sigaction action{};
    action.sa_handler = OnSignal;
    action.sa_flags = SA_ONSTACK;
    for (int number : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        sigaction(number, &action, nullptr);
    std::set_terminate(OnTerminate);
}

} // namespace Crash
