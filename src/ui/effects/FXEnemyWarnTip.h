#pragma once

#include "engine/draw/SpriteRenderer.h"

// Over an enemy who has noticed the hero.
class FXEnemyWarnTip final : public Component
{
public:
    static constexpr const char* ResKey = "Effect/Prefabs/FXEnemyWarnTip";

    Weak<SpriteRenderer> Sprite_Render;

    void Describe(Fields& f) override;
};
