#include "core/config/GameHelpConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

REGISTER_CLASS(GameHelpConfig);

void HelpCaptionData::Describe(Fields& f)
{
    f("Des", Des);
    f("Caption", Caption);
}

void HelpButtonData::Describe(Fields& f)
{
    f("ButtonName", ButtonName);
    f("Captions", Captions);
}

void GameHelpConfig::Describe(Fields& f)
{
    f("HelpButtonDatas", HelpButtonDatas);
}
