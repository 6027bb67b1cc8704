#pragma once

#include "engine/data/Fields.h"

// A reward that a script gives: one item of each id, as in "1001,1002".
class DropRewardItemData final : public Object
{
public:
    std::string FixedDrop;

    void Describe(Fields& f) override;
};
