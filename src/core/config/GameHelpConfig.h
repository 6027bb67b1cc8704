#pragma once

#include "core/config/ConfigAsset.h"

class Sprite;

struct HelpCaptionData
{
    std::string Des;
    Ref<Sprite> Caption;

    void Describe(Fields& f);
};

struct HelpButtonData
{
    std::string ButtonName;
    std::vector<HelpCaptionData> Captions;

    void Describe(Fields& f);
};

// Pictures with captions. The help that players open is written in HelpSystemSheet.
class GameHelpConfig final : public ConfigAsset<GameHelpConfig>
{
public:
    static constexpr const char* ResKey = "Config/HelpConfig";

    std::vector<HelpButtonData> HelpButtonDatas;

    void Describe(Fields& f) override;
};
