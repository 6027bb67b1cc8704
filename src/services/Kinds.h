#pragma once

#include "engine/data/Fields.h"

// Max is a bound, never a language.
enum class ELanguageType { SimpleChinese, English, Max };
BOOST_DESCRIBE_ENUM(ELanguageType, SimpleChinese, English, Max)

// Through which store the game was installed, and so whose login it shows.
enum class ChannelType { None, Tovo, Lumora };
BOOST_DESCRIBE_ENUM(ChannelType, None, Tovo, Lumora)

// Who speaks a line.
enum class ESpeakerRole {
    None,
    NarrRole,
    StoryRole,
    BlackRole,
    AdultYanan = 10,
    ChildYanna,
    YannaMouther,
    YannaFather,
    YannaGrandfather,
    Carl,
    Aimi,
    Julie,
    HuGong,
    DollBrother,
    DollGeGe,
    LibDetective,
    LibRed,
    Meili,
    Rayan,
    Towensend,
    Horn,
    Wende,
    SouthOldMan,
    Orvagoth,
    Yorm,
    principal,
    Tawer,
    Shop_Pharmacy,
    Shop_Grocery,
    Shop_Black,
    MiddleVoice_Male = 101,
    Monster,
    YoungVoice_Female
};
BOOST_DESCRIBE_ENUM(ESpeakerRole, None, NarrRole, StoryRole, BlackRole, AdultYanan, ChildYanna, YannaMouther, YannaFather,
                    YannaGrandfather, Carl, Aimi, Julie, HuGong, DollBrother, DollGeGe, LibDetective, LibRed, Meili, Rayan,
                    Towensend, Horn, Wende, SouthOldMan, Orvagoth, Yorm, principal, Tawer, Shop_Pharmacy, Shop_Grocery,
                    Shop_Black, MiddleVoice_Male, Monster, YoungVoice_Female)

// The voices of the speech service, by its own names.
enum class ESpeaker {
    None,
    x2_xiaolan,
    x2_chaoge,
    x2_xiaofeng,
    x2_qianxue2,
    x2_xiaozhong = 6,
    x2_xiaoguo,
    x2_yifei,
    x2_qige,
    x2_xiaoxi,
    x2_xiaoyuan,
    x2_chongchong,
    x2_xiaoxue,
    x2_yezi,
    x2_xiaoxuan,
    x2_xiaoshi_cts
};
BOOST_DESCRIBE_ENUM(ESpeaker, None, x2_xiaolan, x2_chaoge, x2_xiaofeng, x2_qianxue2, x2_xiaozhong, x2_xiaoguo, x2_yifei,
                    x2_qige, x2_xiaoxi, x2_xiaoyuan, x2_chongchong, x2_xiaoxue, x2_yezi, x2_xiaoxuan, x2_xiaoshi_cts)

// A sound by its path, as loud as it was authored. One without a path is silence.
struct AudioClipData
{
    std::string AudioRes;
    float Volume = 1;

    explicit operator bool() const { return !AudioRes.empty(); }
    void Describe(Fields& f)
    {
        f("AudioRes", AudioRes);
        f("Volume", Volume);
    }
};

// How somebody sounds.
struct SpeakRoleParames
{
    ESpeaker speaker = ESpeaker::x2_xiaoguo;
    int32_t volume = 1, speed = 1, pitch = 50;

    // Part of the name of every file that this voice speaks in.
    std::string ToString() const
    {
        auto voice = EnumText(speaker);
        return (voice.starts_with("x2_") ? voice : "") + ToText(volume) + ToText(speed) + ToText(pitch);
    }
    void Describe(Fields& f)
    {
        f("speaker", speaker);
        f("volume", volume);
        f("speed", speed);
        f("pitch", pitch);
    }
};
