#pragma once

#include "engine/base/Object.h"

// Makes buffs by their id.
class BuffResFactory final : public Object
{
public:
    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
};
