#pragma once

#include "engine/task/Task.h"

class BattleRole;

// How a role decides in a battle, unless the player does it. This one does nothing; the table names others by class.
class BattleBaseAI : public Object
{
public:
    Weak<BattleRole> Self;

    virtual Task<> OnBattleFirstRound() { return {}; }
    virtual Task<> OnSelectAction() { return {}; }

    void Describe(Fields& f) override;
};
