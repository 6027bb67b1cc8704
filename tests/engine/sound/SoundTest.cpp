/*
 * Plays small sound files made on the spot and checks how long they last, what is told about bad
 * ones and how loud they come out. The fixture writes them into the test's folder and makes that
 * the content folder, so Resources finds them by name. AudioSource plays for an object in the
 * scene, while Mixer is shared by all and is closed after each test. Sounds run by real time and
 * not by frames, so the tests sleep and leave some room in their limits.
 */
#include "engine/files/Resources.h"
#include "engine/sound/AudioSource.h"
#include "tests/Game.h"

#include <fstream>
#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using Clock = std::chrono::steady_clock;

float SecondsSince(Clock::time_point start) { return std::chrono::duration<float>(Clock::now() - start).count(); }

// The stream is closed at the end of the statement, so the file is complete when the next line
// reads it.
void WriteFile(const std::string& path, const std::string& bytes) { std::ofstream(path, std::ios::binary) << bytes; }

// A loud steady tone at 44100 Hz.
std::string Wave(float seconds)
{
    // Gives the lowest bytes first, as WAV wants them, on a machine that keeps its numbers that
    // way.
    auto number = [](uint32_t value, int bytes) { return std::string(reinterpret_cast<char*>(&value), bytes); };
    std::string samples;
    // Changes sides every 50 samples, a square wave of 441 Hz. Its peak is always 10000, so the
    // volume can later be read off a single loudest sample.
    for (int i = 0; i < seconds * 44100; ++i)
        samples += number(static_cast<uint16_t>(i / 50 % 2 ? 10000 : -10000), 2);
    // The size after "RIFF" leaves out the first eight bytes: 36 of head and then the samples. One
    // channel of two bytes at 44100 Hz makes 88200 bytes a second.
    return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(44100, 4) + number(88200, 4) + number(2, 2) + number(16, 2) + "data" + number(samples.size(), 4) +
           samples;
}

// Frames of MPEG audio without content are silence.
std::string Mp3(int frames)
{
    std::string frame(417, '\0');
    frame.replace(0, 4, "\xFF\xFB\x90\xC4");
    std::string result;
    while (frames--)
        result += frame;
    return result;
}

struct SoundTest : Game
{
    SoundTest()
    {
        setenv("HOLLOWMERE_CONTENT", Folder().c_str(), 1);
        WriteFile(Folder() + "/Knock.wav", Wave(0.15f));
        WriteFile(Folder() + "/Broken.ogg", "this is no sound");
        WriteFile(Folder() + "/Voice.mp3", Mp3(40));
    }
    ~SoundTest() override
    {
        // Done before the base class is taken down, so that nothing plays on from a folder that is
        // going away.
        Mixer::Close();
        unsetenv("HOLLOWMERE_CONTENT");
    }
};

} // namespace

TEST_F(SoundTest, LastsAsLongWithoutADevice)
{
    const char* driver = getenv("SDL_AUDIODRIVER");
    std::string before = driver ? driver : "";
    // No driver has this name, so no device can be opened. The sound must still take its time, or
    // a game that waits for it would rush on or hang.
    setenv("SDL_AUDIODRIVER", "nosuchdevice", 1);
    auto source = SceneObject::Create("Source")->Add<AudioSource>();
    source->Clip = Resources::Load<AudioClip>("Knock");
    ASSERT_TRUE(source->Clip);
    EXPECT_NEAR(source->Clip->Length(), 0.15f, 0.01f);
    auto start = Clock::now();
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    // Gives up after 5 seconds, so that a sound that never ends fails the test.
    while (source->IsPlaying() && SecondsSince(start) < 5)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_GT(SecondsSince(start), 0.1f);
    EXPECT_LT(SecondsSince(start), 2);
    setenv("SDL_AUDIODRIVER", before.c_str(), 1);
}

TEST_F(SoundTest, MissingAndBrokenClipsAreSilentAndToldOnce)
{
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(Resources::Load<AudioClip>("Nowhere"));
        EXPECT_FALSE(Resources::Load<AudioClip>("Broken"));
    }
    // Three tries each, but one error each: a failure is remembered and not told again.
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Nowhere"), HasSubstr("Broken.ogg")));
    EXPECT_EQ(Mixer::Play(nullptr, ESoundGroup::Effects, 1, false), 0);
}

TEST_F(SoundTest, LoopsGoOnWhenTheirObjectComesBack)
{
    for (auto group : {ESoundGroup::Effects, ESoundGroup::Music}) {
        auto source = SceneObject::Create("Source")->Add<AudioSource>();
        source->Clip = Resources::Load<AudioClip>("Knock");
        source->Loop = true;
        source->Group = group;
        source->Play();
        // Longer than the clip of 0.15 seconds, so it can still be playing only because it loops.
        std::this_thread::sleep_for(std::chrono::milliseconds(250));
        EXPECT_TRUE(source->IsPlaying());
        source->Owner()->SetActive(false);
        EXPECT_FALSE(source->IsPlaying());
        // Play on an inactive object is not heard at once. The loop goes on when the object is
        // active again.
        source->Play();
        EXPECT_FALSE(source->IsPlaying());
        source->Owner()->SetActive(true);
        EXPECT_TRUE(source->IsPlaying());
        source->Pause();
        // A paused source still counts as playing, a stopped one does not.
        EXPECT_TRUE(source->IsPlaying());
        source->Stop();
        EXPECT_FALSE(source->IsPlaying());
    }
}

TEST_F(SoundTest, VoicesAreReadWhileTheGameGoesOn)
{
    auto voice = Finish(AudioClip::LoadFile(Folder() + "/Voice.mp3"));
    ASSERT_TRUE(voice);
    // Forty frames of 1152 samples are 46080 samples, about 1.045 seconds at 44100 Hz.
    EXPECT_NEAR(voice->Length(), 40 * 1152 / 44100.0f, 0.06f);
    EXPECT_FALSE(Finish(AudioClip::LoadFile(Folder() + "/Voice2.mp3")));
    Frames(); // the line comes from another thread
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Voice2.mp3")));
}

// What reaches the loudspeaker, from SDL's device that writes it to a file.
TEST_F(SoundTest, LevelsAndDuckMultiply)
{
    const char* driver = getenv("SDL_AUDIODRIVER");
    std::string before = driver ? driver : "", file = Folder() + "/heard.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    auto listen = [&](ESoundGroup group, float volume) {
        auto voice = Mixer::Play(Resources::Load<AudioClip>("Knock"), group, volume, false);
        while (Mixer::IsPlaying(voice))
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        // Closing finishes the file before it is read and makes the next sound open the device
        // again. The peak divided by 10000 is then the volume that was applied.
        Mixer::Close();
        std::ifstream stream(file, std::ios::binary);
        int result = 0;
        for (int16_t sample; stream.read(reinterpret_cast<char*>(&sample), 2);)
            result = std::max<int>(result, sample);
        return result / 10000.0f;
    };
    // On a busy machine a sound can be over before it is decoded: then it is played again.
    auto loudest = [&](ESoundGroup group, float volume) {
        float result = 0;
        for (int tries = 0; tries < 20 && result == 0; ++tries)
            result = listen(group, volume);
        return result;
    };
    Mixer::SetLevel("SFXVolume", 0);
    EXPECT_NEAR(loudest(ESoundGroup::Effects, 1), 1, 0.02f);
    Mixer::SetLevel("SFXVolume", -10);
    // Levels are in decibels: -10 is a factor of 0.316, and half of that is 0.158. For the music
    // below, -8 is 0.398, and the duck of 0.5 makes it 0.199.
    EXPECT_NEAR(loudest(ESoundGroup::Effects, 0.5f), 0.158f, 0.02f);
    Mixer::SetLevel("BgmVolume", -8);
    Mixer::SetMusicDuck(0.5f);
    EXPECT_NEAR(loudest(ESoundGroup::Music, 1), 0.199f, 0.02f);
    Mixer::SetMusicDuck(1);
    EXPECT_NEAR(loudest(ESoundGroup::Music, 1), 0.398f, 0.02f);
    Mixer::SetLevel("BgmVolume", -80);
    // Must be full silence, though -80 decibels by the formula would still leave 1 of 10000. It
    // listens once, as loudest would take silence for a failed try and repeat it 20 times.
    EXPECT_EQ(listen(ESoundGroup::Music, 1), 0);
    // Levels outlast Mixer::Close, as the measurements above rely on, so they are put back for
    // other tests.
    Mixer::SetLevel("BgmVolume", 0);
    Mixer::SetLevel("SFXVolume", 0);
    setenv("SDL_AUDIODRIVER", before.c_str(), 1);
}
