#pragma once

#include "engine/base/Object.h"
#include "engine/task/Task.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"

class BattleRole;

// A state that a role is in for a while: bleeding, blessed, afraid.
class BuffData final : public Object
{
public:
    int32_t Id = 0;
    EBuffOverlyingType OverlayType = EBuffOverlyingType::OverlyLayer;
    EBuffType BuffType = EBuffType::None;
    int32_t CurLayer = 0;
    bool Active = true;
    ERoleBody BodyInjuryType = ERoleBody::None;

    // After a load: everything that follows from its id, and its effect on the model.
    Task<> Reload(Ref<BattleRole>) { return {}; }
    Task<> ReloadBuffFx(Ref<BattleRole>) { return {}; }

    void Describe(Fields& f) override;
};
