#pragma once

#include "engine/scene/SceneObject.h"

class UIImageSwitch;

// Where somebody is going to stand: whether he can.
class FXCharaMoveTip final : public Component
{
public:
    static constexpr const char* ResKey = "Effect/Prefabs/FXCharaMoveTip";

    Vec3 Pos;
    Weak<UIImageSwitch> ImageSwitch_Obj;

    void FreshRender(Vec3 pos, bool canMove);
    void Describe(Fields& f) override;
};

// Around what is chosen.
class FXSelectTip final : public Component
{
public:
    static constexpr const char* ResKey = "Effect/Prefabs/FXSelectTip";

    Weak<UIImageSwitch> ImageSwitch_Obj;

    void FreshTip(Vec3 pos);
    void Describe(Fields& f) override;
};
