#include "tests/SourceFolder.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

// The software graphics driver leaks a little, and once it is unloaded the leak checker can't tell that it was the
// driver: so nothing is ever unloaded in the tests.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium\nleak:libEGL_mesa"; }

std::string SourceFolder() { return SOURCE_FOLDER; }

namespace {

// Under ./test whatever never ends is ended, and named there.
struct Usher : testing::EmptyTestEventListener
{
    void OnTestStart(const testing::TestInfo&) override
    {
        if (auto* seconds = std::getenv("HOLLOWMERE_TEST_SECONDS"))
            alarm(std::atoi(seconds));
    }
};

} // namespace

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new Usher);

    // Several runs may go on at once: each has a folder of its own for what it writes.
    std::string folder = std::filesystem::temp_directory_path() / "hollowmere_tests_XXXXXX";
    if (!mkdtemp(folder.data()))
        return 1;
    for (auto* name : {"TMPDIR", "TEST_TMPDIR", "HOLLOWMERE_HOME"})
        setenv(name, folder.c_str(), 1);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}

#if !__has_feature(address_sanitizer)
// Without the checks nobody counts memory.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*))
{
    return 0;
}
extern "C" size_t __sanitizer_get_current_allocated_bytes() { return 0; }
#endif
