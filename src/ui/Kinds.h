#pragma once

#include "engine/data/Fields.h"
#include "engine/draw/Sprite.h"

// A frame of a sprite animation, shown for so many of its intervals.
struct SpriteConfigData
{
    Ref<class Sprite> Sprite;
    float ShowCount = 1;

    void Describe(Fields& f)
    {
        f("Sprite", Sprite);
        f("ShowCount", ShowCount);
    }
};
