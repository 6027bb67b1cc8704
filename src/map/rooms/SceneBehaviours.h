#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "map/Kinds.h"

class Camera;
class Text;
class VirtualCamera;

// Small things that room templates may carry, and that move by themselves.

// Layers of scenery that drift against each other: after the pointer, and as the camera moves.
class SceneObjectSwingManager final : public Component
{
public:
    enum class SwingDirection { Up, Down, Left, Right };
    BOOST_DESCRIBE_NESTED_ENUM(SwingDirection, Up, Down, Left, Right)

    // How far a piece goes for a unit of the pointer, and how far at most.
    struct SwingConfig
    {
        SwingDirection Direction = SwingDirection::Up;
        float ChangeRate = 0;
        float MaxMoveDistance = 0;

        void Describe(Fields& f);
    };
    // What is said of one direction holds for the opposite one, too, if that has nothing of its own.
    struct SceneObjectSwingElement
    {
        Weak<Transform> Root;
        Vec3 InitPos;
        std::vector<SwingConfig> SwingConfigElements;

        void Describe(Fields& f);
    };

    void OnStarted() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Place(Vec3 point);

    std::vector<SceneObjectSwingElement> _swingElements;
    float _moveTriggerDistance = 0.1f; // of the pointer, for one unit
    bool _reverse = false;
    Vec3 _centerPoint, _currentPoint;
};

// Goes where the hero goes.
class SceneObjectFollowHero final : public Component
{
public:
    enum class FollowType { All, X, Y };
    BOOST_DESCRIBE_NESTED_ENUM(FollowType, All, X, Y)

    FollowType CurrentType = FollowType::All;
    ERolePointType Type = ERolePointType::None; // of his figure

    void OnLate() override;
    void Describe(Fields& f) override;
};

// Keeps the same width in view on every screen.
class SceneCameraRatioAdjust final : public Component
{
public:
    float AdjustSize = 4;
    float AdjustRatio = 16.0f / 9; // where the size is just that

    void OnLate() override;
    void Describe(Fields& f) override;
};

// Draws the panels over what the camera on this object sees. It waits for them.
class AutoAddCameraStack final : public Component
{
public:
    Weak<Camera> Cam;

    void OnStarted() override;
    void OnFrame() override;
};

// A line that somebody in a scene says when he is asked to.
class SceneLibMain final : public Component
{
public:
    std::string Talk;
    Weak<Text> TextDialog;

    void SetDialog();
    void Close();
    void Describe(Fields& f) override;
};
