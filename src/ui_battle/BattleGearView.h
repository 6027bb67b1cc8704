#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

class BattleRole;
class ItemData;

// What the investigator holds and wears, and what else he could.
class BattleGearView final : public Component
{
public:
    // Opens it, or closes it again.
    Task<> ShowCharacterItemMenu(Ref<BattleRole> role);
    // None: nothing is picked any more.
    void OnClickItem(const Ref<ItemData>& item);

    void Describe(Fields& f) override;
};
