#pragma once

#include "engine/scene/SceneObject.h"

class Animator;
class PlaySpriteAnimation;
class RoleModel;
class SpriteRenderer;

// What pictures in the world need beside their player.

// As large as a rectangle of the canvas.
class SpriteAdjustRectTransform final : public Component
{
public:
    Weak<RectTransform> Rect_Target;
    float ScaleFactor = 1;

    void OnLate() override;
    void Describe(Fields& f) override;
};

// One opacity for all sprites from here down.
class SpriteGroupAlpha : public Component
{
public:
    float Alpha = 1;

    void OnLate() override { FreshSprite(); }
    void Describe(Fields& f) override;

private:
    void FreshSprite();

    std::vector<Weak<SpriteRenderer>> _renders;
    bool _isNeedFresh = true;
};

// The name that effects know it by.
class FXGroupSpriteAlpha final : public SpriteGroupAlpha
{
};

// Plays one animation from the start.
class PlayerAnim final : public Component
{
public:
    Weak<Animator> Anim;
    Weak<PlaySpriteAnimation> SpriteAnim;
    bool IsLoop = false;
    std::string AnimName;

    void OnStarted() override;
    void OnRecycled() override { StartAnew(); }
    void Describe(Fields& f) override;
};

// Shows how the figures of the game move, for whoever draws them.
class LookAnimTools final : public Component
{
public:
    std::vector<Ref<class Template>> Animitons;
    std::vector<std::string> TarKeys, AnimNames;
    std::string TarModelName, LookAnim;
    bool IsLoop = false;

    void PlayAnim();
    void FreshAnimPrefab();
    void OnChangeRoleModel();

    void OnStarted() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    Weak<SceneObject> _curShowModel;
    bool _isStartGame = false;
};
