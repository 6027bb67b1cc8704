#pragma once

#include "engine/base/Object.h"

// Makes battle cards by their id.
class CardResFactory final : public Object
{
public:
    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
};
