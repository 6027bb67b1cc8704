/*
 * Crashes a forked child in three ways and checks that the report it leaves names the function at
 * fault. The parent survives, waits for the child and reads the file.
 */
#include "engine/base/Crash.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdio>
#include <functional>

#include <sys/wait.h>
#include <unistd.h>

using testing::AllOf;
using testing::HasSubstr;

namespace {

[[gnu::noinline]] void FallIntoTheWell() { raise(SIGSEGV); }

// Uses up the stack. Adding earth[0] after the inner call returns keeps the frames from being
// folded into a loop.
[[gnu::noinline]] int DigForEver(int depth)
{
    volatile char earth[4096];
    earth[0] = static_cast<char>(depth);
    return depth < 0 ? 0 : DigForEver(depth + 1) + earth[0];
}

// The exception can't leave a noexcept function, so it ends in std::terminate.
[[gnu::noinline]] void LoseTheLamp() noexcept { ParseInt("a lamp"); }

std::string ReportOf(const std::function<void()>& crash)
{
    auto path = testing::TempDir() + "crash.txt";
    // A report left by an earlier crash would otherwise pass for this one.
    Files::Delete(path);
    auto child = fork();
    if (child == 0) {
        // The console of the tests is no place for it.
        std::freopen("/dev/null", "w", stderr);
        Crash::Install(path);
        Log::Info("the last words");
        crash();
        // Reached only if nothing crashed; WIFSIGNALED is then false and the test fails.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_TRUE(WIFSIGNALED(status));
    return Files::Read(path).value_or("");
}

} // namespace

TEST(Crash, LeavesAReportThatNamesTheCulprit)
{
    EXPECT_THAT(ReportOf(FallIntoTheWell), AllOf(HasSubstr("the last words"), HasSubstr("FallIntoTheWell()")));
    EXPECT_THAT(ReportOf([] { DigForEver(0); }), HasSubstr("DigForEver(int"));
    EXPECT_THAT(ReportOf(LoseTheLamp), AllOf(HasSubstr("a lamp"), HasSubstr("LoseTheLamp()")));
}
