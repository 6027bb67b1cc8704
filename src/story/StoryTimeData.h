#pragma once

#include "engine/draw/Sprite.h"
#include "services/Kinds.h"

#include <vector>

// A picture of a story that is told, and how it moves past.
class StoryCGShowData final : public Object
{
public:
    // Wide ones drift by, high ones sink back until their width fits.
    enum class EType { None, LeftToRight, RightToLeft, FromNearToFar, NoPlayAnim };
    BOOST_DESCRIBE_NESTED_ENUM(EType, None, LeftToRight, RightToLeft, FromNearToFar, NoPlayAnim)

    EType Type = EType::None;
    Ref<Sprite> Tex;
    AudioClipData BGM;
    float Duartion = 10; // seconds, at least 5

    void Describe(Fields& f) override;
};

struct StoryTimeInfoData
{
    bool IsCloseSpeak = false;
    ESpeakerRole OverrideSpeaker = ESpeakerRole::None; // the story's own voice
    std::string Desc;                                  // text key; none for a pause
    Ref<StoryCGShowData> CG;                           // comes with this line
    float Duartion = 5;

    void Describe(Fields& f);
};

// A page of it.
class MutiStoryTimeInfoData final : public Object
{
public:
    AudioClipData BGM;
    std::vector<StoryTimeInfoData> Infos;

    void Describe(Fields& f) override;
};
