#pragma once

#include "engine/base/Object.h"

// Makes the goods of shops by their id.
class ShopItemResFactory final : public Object
{
public:
    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
};
