/*
 * Names the fields of the help pictures on three levels: config, buttons and their captions.
 */
#include "core/config/GameHelpConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

REGISTER_CLASS(GameHelpConfig);

RECORD_FIELDS_OF(HelpCaptionData, Des, Caption)

RECORD_FIELDS_OF(HelpButtonData, ButtonName, Captions)

RECORD_FIELDS_OF(GameHelpConfig, HelpButtonDatas)
