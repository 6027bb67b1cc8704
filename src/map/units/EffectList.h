#pragma once

#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <string>
#include <vector>

// Ends the first of somebody's lasting effects whose name has this in it. Says whether there was one.
inline bool DestroyNamed(std::vector<Weak<SceneObject>>& effects, const std::string& name)
{
    auto found = std::ranges::find_if(
        effects, [&](auto& effect) { return effect && effect->Name().find(name) != std::string::npos; });
    if (found == effects.end())
        return false;
    auto effect = found->Lock();
    effects.erase(found);
    effect->Destroy();
    return true;
}
