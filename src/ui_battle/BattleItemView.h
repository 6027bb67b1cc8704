#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

// The items that can be used in a battle, and how.
class BattleItemView final : public Component
{
public:
    Task<> ShowItemSelectPanel();
    void HideItemSelectPanel();

    void Describe(Fields& f) override;
};
