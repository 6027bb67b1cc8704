#pragma once

#include "engine/base/Object.h"

// Knows what each speciality does.
class SpecialityResFactory final : public Object
{
public:
    // Reads its sheet anew. What was made of the old rows stays valid.
    void Reload();
};
