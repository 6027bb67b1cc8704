#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

// Burns its sprite away.
class FXDieDisCtrl final : public Component
{
public:
    bool IsAwake = false; // by itself
    float PlayTime = 0;   // seconds
    float DelayTime = 0;
    bool IsStart = false;

    void OnStarted() override;
    void OnRecycled() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    bool _beginsItself = false;
    float _time = 0; // since it has begun
};

// A picture that runs on and on, like water or a belt.
class FXTileMoveTip final : public Component
{
public:
    enum class EDir { X, Y };
    BOOST_DESCRIBE_NESTED_ENUM(EDir, X, Y)

    Weak<SpriteRenderer> Render;
    EDir Dir = EDir::X;
    float Speed = 0; // pictures a second
    Ref<Material> TarSetMat;

    void OnLate() override;
    void Describe(Fields& f) override;

private:
    bool _isSetMat = false;
};

// Turns towards something, within limits, and may let another thing grow as that comes near.
class FXRotationLookTarget final : public Component
{
public:
    Weak<Transform> Target;
    bool IsControlScale = false;
    Weak<Transform> ScaleTarget;
    float ScaleRatio = 0.8f, BaseScale = 0.2f, Speed = 1;
    Vec2 ClampRot{195, 234}; // degrees

    void OnLate() override;
    void Describe(Fields& f) override;
};
