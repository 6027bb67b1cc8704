#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

class Animator;
class FastPrefabPool;
class RoleModel;
class Text;

// A number that rises and is gone.
class UIHudNumElement final : public Component
{
public:
    // What was lost or gained, whatever its sign.
    Task<> Run(int32_t num, bool isHit);

    void Describe(Fields& f) override;

private:
    Color _positiveColor, _negativeColor;
    Weak<Text> Text_Value;
};

// What floats over a role, on the map and in battles: the numbers it gains and loses, and a mark on whom the player
// looks at.
class HUDElement final : public Component
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/Common/HUDElement";

    Weak<RoleModel> Model;
    // How far beside the role its numbers rise.
    float HudNumDistance = 0;

    void Install(const Ref<RoleModel>& model);
    void UnInstall() { Model = nullptr; }
    Task<> ShowHudNum(int32_t num, Ref<Transform> modelPos, bool isHit);
    // To where the role stands on the screen now.
    void FollowRolePos();
    void SetTargetSelectState(bool selected);

    void OnLate() override;
    void Describe(Fields& f) override;

private:
    Weak<FastPrefabPool> Pool_HudNum;
    Weak<RectTransform> Rect_Scale;
    Weak<SceneObject> Trans_Battle;
    Weak<Animator> Anim_TargetSelect;
};
