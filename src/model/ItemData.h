#pragma once

#include "model/AdditionalDiceData.h"
#include "model/Kinds.h"

// One thing that a role carries.
class ItemData final : public Object, public AdditionalDice
{
public:
    explicit ItemData(int32_t id = 0) : Id(id) {}

    int32_t Id = 0;
    EItemInState InState = EItemInState::None;

    // Everything from its row: the item is new.
    void Install() {}
    // After a load, what follows from the row.
    void Reload() {}

    void Describe(Fields& f) override;
};
