#include "ui/hall/HallAIConfig.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(HallAIConfig);

void HallAIConfig::Describe(Fields& f)
{
    DataAsset::Describe(f);
    f("HallNpcDialogDir", HallNpcDialogDir);
}
