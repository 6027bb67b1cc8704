#pragma once

#include "engine/data/Asset.h"
#include "engine/data/Fields.h"
#include "model/Kinds.h"

// What the guide of the hall says about each situation, as keys of texts.
class HallAIConfig final : public DataAsset
{
public:
    OrderedMap<EHallNpcState, std::string> HallNpcDialogDir;

    void Describe(Fields& f) override;
};
