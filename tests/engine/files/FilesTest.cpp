/*
 * Checks Folders, Files and Preferences against the real disk, in a home folder that is made anew
 * for each test through HOLLOWMERE_HOME. Folders turns a relative path into a full one and refuses
 * what would lead outside, Files reads and writes whole files, and Preferences keeps its values in
 * preferences.json there. Two tests fork a child that fails or dies while writing, and the parent
 * then looks at what is left.
 */
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

struct FilesTest : testing::Test
{
    // The process number keeps test programs that run side by side out of each other's folders.
    std::string Home = testing::TempDir() + "hollowmere-files-" + std::to_string(getpid());
    std::string Before = std::getenv("HOLLOWMERE_HOME") ? std::getenv("HOLLOWMERE_HOME") : "";

    FilesTest()
    {
        // Preferences are shared by the whole program and Close writes what is still waiting. It
        // therefore comes before the folder is removed and before the variable points elsewhere.
        Preferences::Close();
        fs::remove_all(Home);
        setenv("HOLLOWMERE_HOME", Home.c_str(), 1);
    }
    ~FilesTest() override
    {
        Preferences::Close();
        fs::remove_all(Home);
        Before.empty() ? unsetenv("HOLLOWMERE_HOME") : setenv("HOLLOWMERE_HOME", Before.c_str(), 1);
    }
};

} // namespace

TEST_F(FilesTest, NoPathLeavesItsFolder)
{
    using namespace std::string_literals;
    // The suffix s keeps the zero byte in the last path, where a plain literal would end after the
    // "a". "a/.." is refused as well, since it means the folder itself.
    for (auto& path : {""s, "/etc/passwd"s, "../x"s, "a/../../x"s, "a/.."s, "."s, "a\\b"s, "a\0b"s}) {
        EXPECT_THROW(Folders::Player(path), std::invalid_argument) << path;
        EXPECT_THROW(Folders::Content(path), std::invalid_argument) << path;
    }
    EXPECT_EQ(Folders::Player("saves/a..b/雾.json"), Home + "/saves/a..b/雾.json");

    fs::create_directories(Home);
    // The text of these paths is harmless. They can be refused only by looking at the disk and
    // following the link.
    fs::create_symlink("/tmp", Home + "/way-out");
    EXPECT_THROW(Folders::Player("way-out/x"), std::invalid_argument);
    EXPECT_THROW(Folders::Player("way-out"), std::invalid_argument);
}

TEST_F(FilesTest, ReadsWritesAndDeletes)
{
    auto path = Folders::Player("a/b/c");
    EXPECT_EQ(Files::Read(path), std::nullopt);
    Files::Write(path, "one");
    Files::Write(path, std::string("t\0o", 3));
    EXPECT_EQ(Files::Read(path), std::string("t\0o", 3));
    // The file has three bytes and two are allowed: it is an error, not a shortened text.
    EXPECT_THROW(Files::Read(path, 2), std::runtime_error);
    EXPECT_THROW(Files::Read(Home), std::runtime_error);
    EXPECT_THROW(Files::Write(path + "/d", "below a file"), std::runtime_error);
    Files::Delete(Home + "/a");
    // Deleting what is no longer there is no error.
    Files::Delete(Home + "/a");
    EXPECT_FALSE(fs::exists(Home + "/a"));
}

TEST_F(FilesTest, AFullDiskKeepsTheOldFile)
{
    auto path = Folders::Player("save");
    Files::Write(path, "old");
    auto child = fork();
    if (child == 0) {
        // Going over the size limit would otherwise kill the child by signal. Ignored, it makes
        // the write fail as on a full disk: 1000 bytes are allowed and 5000 are asked for. The
        // limit is set in the child so that the parent can go on writing.
        signal(SIGXFSZ, SIG_IGN);
        rlimit limit{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &limit);
        try {
            Files::Write(path, std::string(5000, 'x'));
        } catch (const std::runtime_error&) {
            // Leaves without running destructors, as the fixture's would remove the folder that
            // the parent still needs. Seven tells the parent that Write threw.
            _exit(7);
        }
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 7);
    EXPECT_EQ(Files::Read(path), "old");
    EXPECT_FALSE(fs::exists(path + ".new"));
}

TEST_F(FilesTest, AnEndAtAnyMomentLeavesAWholeFile)
{
    auto path = Folders::Player("save");
    Files::Write(path, std::string(1 << 20, 'a'));
    for (int round = 0; round < 20; ++round) {
        auto child = fork();
        // The child never leaves this loop. Each file is a megabyte of a single letter, so a
        // mixture of two saves or a short file shows in the comparison below.
        if (child == 0)
            for (char letter = 'b';; letter = letter == 'z' ? 'b' : letter + 1)
                Files::Write(path, std::string(1 << 20, letter));
        // From 1 millisecond in the first round to about 15.8 in the last, so that the kill falls
        // into different moments of a write.
        usleep(1000 + round * 777);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        auto bytes = Files::Read(path).value();
        ASSERT_EQ(bytes, std::string(1 << 20, bytes[0]));
    }
}

TEST_F(FilesTest, PreferencesOutliveTheProgram)
{
    EXPECT_EQ(Preferences::GetFloat("BgmVolume", 0.6f), 0.6f);
    for (int step = 0; step <= 1000; ++step)
        Preferences::Set("BgmVolume", step / 1000.f);
    Preferences::Set("FirstLogin", -1);
    Preferences::Set("Name", "雾\xFF");
    Preferences::Flush();
    EXPECT_TRUE(fs::exists(Home + "/preferences.json"));

    // Set after the Flush, so it reaches the disk by Close alone. One third must come back as the
    // very same float, although it is kept as text.
    Preferences::Set("Third", 1 / 3.f);
    Preferences::Close();
    EXPECT_EQ(Preferences::GetFloat("BgmVolume"), 1);
    EXPECT_EQ(Preferences::GetFloat("Third"), 1 / 3.f);
    EXPECT_EQ(Preferences::GetInt("FirstLogin"), -1);
    // A byte that is not UTF-8 comes back as the replacement character. Asked for as a number, a
    // text gives the fallback.
    EXPECT_EQ(Preferences::GetString("Name"), "雾\uFFFD");
    EXPECT_EQ(Preferences::GetInt("Name", 5), 5);

    Preferences::DeleteAll();
    Preferences::Close();
    EXPECT_FALSE(Preferences::Has("FirstLogin"));
}

TEST_F(FilesTest, BrokenPreferencesAreMovedAside)
{
    // An object without its end, a list instead of an object, an empty file and a byte that is not
    // UTF-8. Each is kept as it was under .broken, in place of the one from the round before, and
    // new values can be saved at once.
    for (auto text : {"{\"a\": 1", "[1]", "", "\xFF"}) {
        Files::Write(Home + "/preferences.json", text);
        EXPECT_FALSE(Preferences::Has("a"));
        Preferences::Set("b", 2);
        Preferences::Close();
        EXPECT_EQ(Files::Read(Home + "/preferences.json.broken"), text);
        EXPECT_EQ(Preferences::GetInt("b"), 2);
        Preferences::Close();
    }
    // Here the file is whole and single values are odd. A list counts as not there, and a number
    // too large for an int gives the fallback of 3, while its neighbours stay readable.
    Files::Write(Home + "/preferences.json", R"({"a": 1, "b": [], "c": null, "d": 99999999999, "e": "x"})");
    EXPECT_EQ(Preferences::GetFloat("a"), 1);
    EXPECT_FALSE(Preferences::Has("b"));
    EXPECT_EQ(Preferences::GetInt("d", 3), 3);
    EXPECT_EQ(Preferences::GetString("e"), "x");
}
