/*
 * Drives the one AudioManager under a clock that the fixture stops, so that the test and not the
 * machine decides how long a sound lasts. The tests play clips and then look at the handles that
 * PlaySound returns, which count upwards and are 0 for a refusal, at the audio sources in the
 * scene, or at the manager's own state. VoiceTest adds a content folder with a voice file to the
 * same fixture.
 */
#include "services/AudioManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Digest.h"
#include "engine/files/Preferences.h"
#include "services/SoundPlayData.h"
#include "tests/Game.h"

#include <filesystem>
#include <fstream>

using testing::ElementsAre;

class AudioManagerTest : public Game
{
protected:
    AudioManagerTest()
    {
        Clock::Stop(0);
        Game::Finish(AudioManager::CreateInstance());
        _audio = AudioManager::Instance();
    }
    ~AudioManagerTest() override
    {
        Clock::Run();
        Mixer::Close();
    }
    void Pass(double seconds)
    {
        // The clock moves first, so that the frames after it already see the new time.
        Clock::Advance(seconds);
        Frames(2);
    }

    Ref<AudioManager> _audio;
};

TEST_F(AudioManagerTest, RemembersTheVolumes)
{
    EXPECT_FLOAT_EQ(_audio->BgmVolume(), 0.6f);
    // The scale is no straight line from -80 to 0, which would put 0.6 at -32.
    EXPECT_FLOAT_EQ(AudioManager::VolumeToDb(0.6f), -8);
    EXPECT_FLOAT_EQ(AudioManager::VolumeToDb(1), 0);
    EXPECT_FLOAT_EQ(AudioManager::VolumeToDb(0), -80);
    _audio->SetBgmVolume(0.25f);
    _audio->SetSoundVolume(0);
    // A new instance can know the volumes only if they were stored outside the old one.
    AudioManager::DestroyInstance();
    Finish(AudioManager::CreateInstance());
    EXPECT_EQ(AudioManager::Instance()->BgmVolume(), 0.25f);
    EXPECT_EQ(AudioManager::Instance()->SoundVolume(), 0);
}

TEST_F(AudioManagerTest, HasRoomForSixtyFourSounds)
{
    const AudioClipData dice{"Sound/Audio/FX/Dice"};
    for (uint32_t i = 1; i <= 64; ++i)
        EXPECT_EQ(_audio->PlaySound(dice, i == 1), i);
    EXPECT_EQ(_audio->PlaySound(dice), 0u);
    Frames();
    _audio->StopSound(7);
    // One stopped sound makes one place free. The handle is 65, so the refused call used up no
    // number and 7 is not given out again.
    EXPECT_EQ(_audio->PlaySound(dice), 65u);
    Frames();
    // Of the 64 sounds only the first was started as endless. The other 63 are over by now, so 63
    // fit and the next is refused.
    Pass(5);
    for (int i = 0; i < 63; ++i)
        EXPECT_NE(_audio->PlaySound(dice), 0u);
    EXPECT_EQ(_audio->PlaySound(dice), 0u) << "the first one never ends";
    EXPECT_EQ(_audio->PlaySound(AudioClipData{}), 0u);
}

TEST_F(AudioManagerTest, DiceThatFallTogetherSoundOnce)
{
    auto next = [&] { return _audio->PlaySound(AudioClipData{"Sound/Audio/FX/Page"}); };
    const uint32_t before = next();
    for (int frame = 0; frame < 2; ++frame) {
        AudioManager::PlayFx(&SoundFxConfig::RollDice);
        AudioManager::PlayFx(&SoundFxConfig::RollDice);
        Frames();
    }
    // Playing a sound is how the test reads the counter. Each of the two frames takes one handle
    // for its pair of dice and this call takes the third: from 1 it comes to 4, where four
    // separate dice would make it 6.
    EXPECT_EQ(next(), before + 3);
}

TEST_F(AudioManagerTest, TheTapThatEndsAllIsHeard)
{
    const AudioClipData dice{"Sound/Audio/FX/Dice"};
    _audio->PlaySound(dice);
    Frames();
    // The three sounds differ on purpose: one is a frame old, one is endless, and one is plain and
    // as new as the stop. One source may still play afterwards.
    _audio->PlaySound(dice, true);
    _audio->PlaySound(dice);
    _audio->StopAllSound();
    Frames();
    auto sources = Find("AudioManager/AudioNode")->AllInChildren<AudioSource>();
    EXPECT_EQ(std::ranges::count_if(sources, [](auto& source) { return source->IsPlaying(); }), 1);
}

TEST_F(AudioManagerTest, TheLatestMusicWins)
{
    const AudioClipData a{"Sound/Audio/FX/Page"}, b{"Sound/Audio/FX/Match", 0.5f}, c{"Sound/Audio/FX/Fold"};
    // These share their resource with a and b and differ in volume alone, so a new volume for the
    // same music must count as a request too.
    const AudioClipData quietA{a.AudioRes, 0.25f}, quietB{b.AudioRes, 0.25f};
    auto source = Get<AudioSource>("AudioManager/BgmSource");
    // Then interrupts what First began, and Heard is what must be left in the end, with an empty
    // clip for silence.
    const struct
    {
        std::function<void()> First, Then;
        AudioClipData Heard;
    } cases[] = {
        {[&] { _audio->SetBgmFadeInOut(b, 1); }, [] {}, b},
        {[&] { _audio->SetBgmFadeInOut(b, 1); }, [&] { _audio->SetBgmFadeInOut(a, 1); }, a},
        {[&] { _audio->SetBgmFadeInOut(b, 1); }, [&] { _audio->SetBgmFadeInOut(c, 1); }, c},
        {[&] { _audio->SetBgmFadeInOut(b, 1); }, [&] { _audio->SetBgmFadeOut(1); }, {}},
        {[&] { _audio->SetBgmFadeInOut(b, 1); }, [&] { _audio->SetBgm(c); }, c},
        {[&] { _audio->SetBgmFadeOut(1); }, [&] { _audio->SetBgmFadeInOut(a, 1); }, a},
        {[&] { _audio->SetBgmFadeInOut(quietA, 1); }, [] {}, quietA},
        {[&] { _audio->SetBgmFadeInOut(b, 1); }, [&] { _audio->SetBgmFadeInOut(quietB, 1); }, quietB},
    };
    for (auto& each : cases) {
        _audio->SetBgm(a);
        each.First();
        Seconds(0.5f);
        EXPECT_EQ(_audio->CurrentBgm, a.AudioRes) << "while it fades";
        each.Then();
        Seconds(3);
        EXPECT_EQ(_audio->CurrentBgm, each.Heard.AudioRes);
        EXPECT_EQ(source->IsPlaying(), bool(each.Heard));
        if (each.Heard)
            EXPECT_EQ(source->Volume(), each.Heard.Volume);
    }
}

TEST_F(AudioManagerTest, MovementsSoundAgainAndAgain)
{
    SoundPlayData steps;
    steps.IntervalTime = 0.1f;
    steps.AudioData = {"Sound/Audio/FX/Card"};
    auto next = [&] { return _audio->PlaySound(steps.AudioData); };
    steps.Rest();
    uint32_t before = next();
    for (int i = 0; i < 20; ++i) {
        steps.Run();
        Frames();
    }
    // The second call of next takes a handle itself, hence the 1 taken off: from 5 to 10 there are
    // four sounds in between.
    EXPECT_NEAR(static_cast<float>(next() - before - 1), 4, 1);
}

class VoiceTest : public AudioManagerTest
{
protected:
    VoiceTest()
    {
        std::string frame("\xFF\xFB\x90\xC4", 4);
        frame.resize(417);
        std::filesystem::create_directories(Folder() + "/streaming/Voice/CN");
        // The name is the digest of the line as it must look once cleaned, with the tags gone and
        // the line break turned into an ellipsis, plus a suffix. The voice is found only if the
        // cleaning gives exactly this text.
        std::ofstream file(Folder() + "/streaming/Voice/CN/" + Md5("Who…there?x2_xiaoguo1150") + ".mp3", std::ios::binary);
        for (int i = 0; i < 40; ++i)
            file << frame;
        file.close();
        setenv("HOLLOWMERE_CONTENT", Folder().c_str(), 1);
        Resources::Give("Config/BattleConfig.json",
                        R"({"$type": "BattleConfig", "RoleParams": {"Carl": {}, "Horn": {"speaker": 5}}})");
    }
    ~VoiceTest() override { unsetenv("HOLLOWMERE_CONTENT"); }
};

TEST_F(VoiceTest, SaysALineAsLongAsItLasts)
{
    const std::string line = "<color=#FFF>Who</color>\nthere?";
    Finish(_audio->PlayVoice(ESpeakerRole::Carl, line));
    // No frame passes in between: a voice ends here even when it has only just begun.
    _audio->StopAllSound();
    EXPECT_FALSE(_audio->IsPlayVoiceing());
    Finish(_audio->PlayVoice(ESpeakerRole::Carl, line));
    EXPECT_TRUE(_audio->IsPlayVoiceing());
    Frames();
    for (auto role : {ESpeakerRole::Horn, ESpeakerRole::Aimi, ESpeakerRole::None})
        Finish(_audio->PlayVoice(role, line));
    EXPECT_TRUE(_audio->IsPlayVoiceing()) << "who has no voice interrupts nobody";
    Pass(0.5);
    EXPECT_TRUE(_audio->IsPlayVoiceing());
    Pass(1);
    EXPECT_FALSE(_audio->IsPlayVoiceing());

    _audio->SetVoiceEnable(false);
    Finish(_audio->PlayVoice(ESpeakerRole::Carl, "Nobody."));
    // The old line is still the current one, so a voice that is switched off does not take the new
    // text.
    EXPECT_EQ(_audio->CurrentContent, line);
}
