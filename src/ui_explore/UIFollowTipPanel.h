#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"

// A title and a few words at a place in the world.
class UIFollowTipPanel : public PrefabSingleton<UIFollowTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIFollowTipPanel/UIFollowTipPanel";

    virtual void ShowInfo(Vec3 pos, Vec2 pivot, const std::string& title, const std::string& des);
    virtual void Close();
};
