/*
 * Registers the asset class and describes the map it holds.
 */
#include "ui/hall/HallAIConfig.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(HallAIConfig);

FIELDS_OF(HallAIConfig, DataAsset, HallNpcDialogDir)
