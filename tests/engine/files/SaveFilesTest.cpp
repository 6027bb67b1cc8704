/*
 * Saves values, objects and pictures under file and key, and checks what can be loaded after good
 * saves, failed ones, damage on disk and a killed process. Save returns at once with something to
 * wait for: Finish waits and tells whether it worked, Forget goes on without waiting. Loads see
 * saves that were asked for before them, in order. Some tests go round SaveFiles and read or write
 * the file in Folder() themselves, and they call Flush first where a save may still be waiting.
 */
#include "engine/files/SaveFiles.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Files.h"
#include "tests/Game.h"

#include <filesystem>
#include <limits>

#include <sys/wait.h>
#include <unistd.h>

using testing::Contains;
using testing::HasSubstr;

namespace {

// Refers to its own kind, so that a test can build a chain of any depth. Describe names the fields
// under which they are kept.
class Letter : public Object
{
public:
    std::string Text;
    Ref<Letter> Next;
    float Weight = 1;
    void Describe(Fields& f) override
    {
        f("Text", Text);
        f("Next", Next);
        f("Weight", Weight);
    }
};
REGISTER_CLASS(Letter);

class SaveFilesTest : public Game
{
};

TEST_F(SaveFilesTest, KeepsKeysApartAndInOrder)
{
    auto letter = Make<Letter>();
    // The text breaks off after two of the three bytes of a character. What is left of it comes
    // back as a single replacement character, and the line break after it is kept.
    letter->Text = "灯\xE7\x81"
                   "\n";
    letter->Weight = std::numeric_limits<float>::infinity();
    // Nobody waits for these ten, and they must still be done in this order, so that the last one,
    // 9, is what stays.
    for (int i = 0; i < 10; ++i)
        Forget(SaveFiles::Save("SaveData/a/WorldFile", "Count", i));
    auto saving = SaveFiles::Save("SaveData/a/WorldFile", "Letter", letter);
    // Save has taken down the content by the time it returns, so a change made while it is still
    // being written does not get into the file.
    letter->Text = "later";
    EXPECT_TRUE(Finish(std::move(saving)));
    EXPECT_EQ(SaveFiles::Load("SaveData/a/WorldFile", "Count").AsInt(), 9);
    auto back = SaveFiles::Load<Letter>("SaveData/a/WorldFile", "Letter");
    EXPECT_EQ(back->Text, "灯\uFFFD\n");
    // Infinity is kept as the largest float.
    EXPECT_EQ(back->Weight, std::numeric_limits<float>::max());
    EXPECT_EQ(back->Next, nullptr);

    Picture picture{1, 2, {1, 2, 3, 255, 5, 6, 7, 255}};
    Forget(SaveFiles::SavePicture("SaveData/a/screenshot.png", picture));
    EXPECT_EQ(SaveFiles::LoadPicture("SaveData/a/screenshot.png").Pixels, picture.Pixels);

    SaveFiles::Delete("SaveData/a/WorldFile");
    // The second Delete finds nothing and does no harm. The picture beside the file stays until
    // the folder goes.
    SaveFiles::Delete("SaveData/a/WorldFile");
    EXPECT_FALSE(SaveFiles::HasKey("SaveData/a/WorldFile", "Letter"));
    EXPECT_TRUE(SaveFiles::Exists("SaveData/a/screenshot.png"));
    SaveFiles::Delete("SaveData");
    EXPECT_FALSE(SaveFiles::Exists("SaveData/a/screenshot.png"));
}

TEST_F(SaveFilesTest, AFailureIsToldAndCostsNothing)
{
    ASSERT_TRUE(Finish(SaveFiles::Save("World", "Day", 1)));
    // Nested beyond what could ever be read again.
    auto letter = Make<Letter>();
    // Each turn puts a new letter around the one before, which makes a chain of 301.
    for (int i = 0; i < 300; ++i)
        letter = [&] {
            auto outer = Make<Letter>();
            outer->Next = letter;
            return outer;
        }();
    EXPECT_FALSE(Finish(SaveFiles::Save("World", "Day", letter)));
    // World is a file, so nothing can be kept below it. After these failures the first save of
    // World is still what is loaded.
    EXPECT_FALSE(Finish(SaveFiles::Save("World/Below", "Day", 1)));
    EXPECT_FALSE(Finish(SaveFiles::Save("../World", "Day", 1)));
    EXPECT_FALSE(SaveFiles::Exists("../World"));
    EXPECT_TRUE(SaveFiles::Load("/etc/passwd", "root").IsNone());
    EXPECT_EQ(SaveFiles::Load("World", "Day").AsInt(), 1);
    Frames();
    EXPECT_THAT(Errors(), Contains(HasSubstr("nested too deeply")));
}

TEST_F(SaveFilesTest, WhatBelongsTogetherEndsAtTheFirstFailure)
{
    auto save = [](const std::string& world, int day) {
        // While this lives, saves and deletions belong together. The last Save is called before it
        // goes out of scope, so it is part of them too, and its result tells of them all.
        SaveFiles::Together together;
        Forget(SaveFiles::Save(world, "Day", day));
        SaveFiles::Delete("Picture");
        return SaveFiles::Save("Hall", "Day", day);
    };
    Forget(SaveFiles::Save("Picture", "Day", 1));
    ASSERT_TRUE(Finish(SaveFiles::Save("Hall", "Day", 1)));
    // The first save fails for its path, so the picture is not deleted and Hall keeps day 1. With
    // a good path all three steps are done.
    EXPECT_FALSE(Finish(save("../World", 2)));
    EXPECT_EQ(SaveFiles::Load("Hall", "Day").AsInt(), 1);
    EXPECT_TRUE(SaveFiles::Exists("Picture"));
    EXPECT_TRUE(Finish(save("World", 3)));
    EXPECT_EQ(SaveFiles::Load("Hall", "Day").AsInt(), 3);
    EXPECT_FALSE(SaveFiles::Exists("Picture"));
    Errors();
}

TEST_F(SaveFilesTest, ADamagedFileGivesWayToTheOneBefore)
{
    Forget(SaveFiles::Save("Hall", "Day", 1));
    // The second save makes the first one the file before, which is what a damaged Hall falls back
    // to.
    Forget(SaveFiles::Save("Hall", "Day", 2));
    SaveFiles::Flush();
    auto whole = Files::Read(Folder() + "/Hall").value();
    // One byte short, empty, whole but wrapped in a list, and nothing but zeros. In each case day
    // 1 must come, not 2 and not nothing.
    for (auto& damaged : {whole.substr(0, whole.size() - 1), std::string(), "[" + whole + "]", std::string(100, '\0')}) {
        Files::Write(Folder() + "/Hall", damaged);
        EXPECT_EQ(SaveFiles::Load("Hall", "Day").AsInt(), 1) << damaged;
    }
    const std::string inTheWay = Folder() + "/Hall.new";
    // A folder of this name stands where the new file would be written, so the save fails.
    std::filesystem::create_directory(inTheWay);
    EXPECT_FALSE(Finish(SaveFiles::Save("Hall", "Hour", 3)));
    EXPECT_EQ(SaveFiles::Load("Hall", "Day").AsInt(), 1) << "lost by a save that failed";
    std::filesystem::remove(inTheWay);
    // Saving another key starts from the older file that was found whole, so day 1 is carried
    // over. The damaged file, by now the hundred zeros, is moved aside.
    ASSERT_TRUE(Finish(SaveFiles::Save("Hall", "Hour", 3)));
    EXPECT_EQ(SaveFiles::Load("Hall", "Day").AsInt(), 1);
    EXPECT_EQ(Files::Read(Folder() + "/Hall.broken"), std::string(100, '\0'));
    Errors();
}

// A child saves one state after the other and is killed in the end. Before that it is stopped many times over: what the
// disk holds then is what a kill at that moment would leave. It is a whole save each time, and no older than the last.
TEST_F(SaveFilesTest, AnEndAtAnyMomentLeavesAWholeSave)
{
    constexpr int kills = 10, stops = 30;
    const std::string text(5'000, 'x');
    auto save = [&](int64_t state) {
        // The number stands before and after 5000 letters, so a file made of two saves would show
        // two different numbers.
        Forget(SaveFiles::Save("World", "State", Value::List{state, text, state}));
        SaveFiles::Flush();
    };
    save(1);
    // A forked child has just the thread that called fork. Closing first means that none of the
    // work is left to a thread the child would not have.
    SaveFiles::Close();
    int64_t newest = 1;
    for (int round = 0; round < kills; ++round) {
        auto child = fork();
        // Counts on from the newest state seen, so that numbers grow over all rounds and an older
        // file can be told.
        if (child == 0)
            for (int64_t state = newest + 1;; ++state)
                save(state);
        ASSERT_GT(child, 0);
        for (int stop = 0; stop <= stops; ++stop) {
            usleep(Random::General().Range(0, 6000));
            kill(child, stop < stops ? SIGSTOP : SIGKILL);
            // Returns also when the child has merely stopped, so the file is read while nobody
            // writes. At the last stop it collects the killed child.
            waitpid(child, nullptr, WUNTRACED);
            // Read past SaveFiles, which might hide a torn file by giving the one before.
            auto found = Value::Parse(Files::Read(Folder() + "/World").value())["State"];
            if (stop < stops)
                kill(child, SIGCONT);
            ASSERT_EQ(found[0], found[2]);
            ASSERT_EQ(found[1].AsText(), text);
            ASSERT_GE(found[0].AsInt(), newest);
            newest = found[0].AsInt();
        }
    }
    // Without this the test would pass even if no child had ever saved.
    EXPECT_GT(newest, 1);
}

} // namespace
