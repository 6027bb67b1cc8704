#pragma once

#include "engine/base/Object.h"

// A battle card in a role's hand.
class BattleSkillData final : public Object
{
public:
    int32_t Id = 0;

    // Reads the card again by its id.
    void Reload() {}
    void Describe(Fields& f) override;
};
