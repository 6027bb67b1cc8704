/*
 * Pins down what must not vary: the numbers drawn from a seed, the forms of one stopped moment,
 * and the digests and Base64 of known texts. The upper end of Range is exclusive, so Range(1, 101)
 * draws from 1 to 100.
 */
#include "engine/base/Random.h"
#include "engine/base/Clock.h"
#include "engine/base/Digest.h"

#include <gmock/gmock.h>

#include <limits>

using testing::ElementsAre;

TEST(Random, IsTheSameEverywhere)
{
    Random random(1234);
    std::vector<int> drawn;
    for (int i = 0; i < 6; ++i)
        drawn.push_back(random.Range(1, 101));
    EXPECT_THAT(drawn, ElementsAre(74, 60, 21, 31, 73, 70));
}

TEST(Random, KeepsToItsRange)
{
    constexpr int least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    Random random(5);
    int counts[6] = {};
    for (int i = 0; i < 6000; ++i)
        ++counts[random.Range(-3, 3) + 3];
    for (int count : counts)
        EXPECT_NEAR(count, 1000, 150);
    bool low = false, high = false;
    // The width of this range doesn't fit into an int; both signs must still turn up.
    for (int i = 0; i < 100; ++i)
        (random.Range(least, most) < 0 ? low : high) = true;
    EXPECT_TRUE(low && high);

    auto before = random.Draws();
    // An empty range gives its lower end but still costs a draw, so the numbers that follow don't
    // depend on it.
    EXPECT_EQ(random.Range(7, 7), 7);
    EXPECT_EQ(random.Draws(), before + 1);
    EXPECT_THROW(random.Range(2, 1), std::invalid_argument);
}

TEST(Random, CanBeAnswered)
{
    Random random;
    random.Answer({100, 3, 0.25, 101});
    EXPECT_EQ(random.Range(1, 101), 100);
    EXPECT_EQ(random.Range(3, 3), 3);
    EXPECT_EQ(random.Value(), 0.25);
    // The answer 101 lies outside 1 to 100 and is refused, yet it counts as the fourth draw.
    EXPECT_THROW(random.Range(1, 101), std::out_of_range);
    EXPECT_EQ(random.Draws(), 4u);

    Random::AnswerFresh({0.5});
    EXPECT_EQ(Random::Fresh().Value(), 0.5);
    EXPECT_NE(Random::Fresh().Next(), Random::Fresh().Next());
}

TEST(Clock, TellsOneTimeInAllItsForms)
{
    Clock::Stop(1'709'210'096'789); // 29 February 2024, 12:34:56.789
    auto seconds = Clock::Seconds();
    Clock::Advance(0.5);
    auto local = Clock::Local();
    EXPECT_THAT((std::vector{local.Year, local.Month, local.Day, local.Hour, local.Minute, local.Second}),
                ElementsAre(2024, 2, 29, 12, 34, 57));
    // Ticks are 100 nanoseconds counted from the year 1, so the 57.289 seconds end in 2'890'000.
    EXPECT_EQ(Clock::LocalTicks(), 638'448'068'972'890'000);
    EXPECT_DOUBLE_EQ(Clock::LocalUnixSeconds(), 1'709'210'097.289);
    EXPECT_NEAR(Clock::Seconds() - seconds, 0.5, 1e-9);
    Clock::Run();
    // Later than the stopped moment, so a clock that still stood would fail.
    EXPECT_GT(Clock::UtcMilliseconds(), 1'750'000'000'000);
}

TEST(Digest, AgreesWithTheRestOfTheWorld)
{
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    // One, two and three bytes cover both paddings and none; the last text needs the plus sign of
    // the standard alphabet.
    for (auto [plain, text] : std::vector<std::pair<const char*, const char*>>{
             {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"雾", "6Zu+"}})
        EXPECT_EQ(Base64(plain), text);
}
