/*
 * Checks that events bear listeners which change or destroy them while they are raised, and that
 * the log hands its lines to listeners and keeps its files small. LogTest collects the text of the
 * lines it hears in Seen.
 */
#include "engine/base/Log.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

using testing::ElementsAre;

namespace {

struct LogTest : testing::Test
{
    std::vector<std::string> Seen;
    // Declared after Seen, which the listener fills; the destructor takes the listener away before
    // Seen is gone.
    uint32_t Token = Log::Lines().Add([this](const LogLine& line) { Seen.push_back(line.Text); });
    ~LogTest() override { Log::Lines().Remove(Token); }
};

} // namespace

TEST(Event, ListenersComeAndGoWhileItIsRaised)
{
    Event<int> event;
    std::vector<int> calls;
    uint32_t second = 0;
    event.Add([&](int) {
        calls.push_back(1);
        // The removed listener is skipped in this very round, while the one added next waits for
        // the following round. The second raise removes the same token again, which does nothing.
        event.Remove(second);
        event.Add([&](int) { calls.push_back(3); });
    });
    second = event.Add([&](int) { calls.push_back(2); });
    event.Raise(0);
    EXPECT_THAT(calls, ElementsAre(1));
    event.Raise(0);
    EXPECT_THAT(calls, ElementsAre(1, 1, 3));
}

TEST(Event, MayBeDestroyedByItsOwnListener)
{
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    // The lambda reads its own capture after the event is gone, so it must outlive the event until
    // it returns. 100 and not 101: the second listener isn't called any more.
    event->Add([&, kept = std::string(100, 'x')] {
        event.reset();
        calls += kept.size();
    });
    event->Add([&] { ++calls; });
    event->Raise();
    EXPECT_EQ(calls, 100);
}

TEST_F(LogTest, LinesOfOtherThreadsComeWithTheFrame)
{
    std::thread([] { Log::Info("from afar"); }).join();
    Log::Info("here");
    EXPECT_THAT(Seen, ElementsAre("here"));
    Log::DeliverFromThreads();
    EXPECT_THAT(Seen, ElementsAre("here", "from afar"));
}

TEST_F(LogTest, AListenerThatLogsOrFailsDoesNoHarm)
{
    auto chatty = Log::Lines().Add([](const LogLine&) {
        Log::Info("again");
        throw std::runtime_error("enough");
    });
    Log::Info("once");
    Log::Lines().Remove(chatty);
    EXPECT_EQ(Seen.front(), "once");
    EXPECT_LT(Seen.size(), 10u);
}

TEST_F(LogTest, TheFileStaysSmall)
{
    auto path = testing::TempDir() + "rolling.log";
    std::filesystem::remove(path);
    Log::OpenFile(path);
    for (int i = 0; i < 30; ++i)
        Log::Info(std::string(100'000, 'x'));
    // 3,000,000 bytes went in, more than both files may hold together, so the oldest lines are
    // dropped.
    Log::CloseFile();
    for (auto file : {path, path + ".old"})
        EXPECT_LT(std::filesystem::file_size(file), 1'200'000u);
}
