#pragma once

#include "engine/base/Vectors.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

#include <memory>

class Passes;

// Looks straight at the world from its object's place and draws what it sees: onto the screen, or into a texture.
// Lights and full-screen passes change what this camera drew; the cameras stacked on it draw over the result.
class Camera : public Component
{
public:
    float OrthographicSize = 5; // half the height of what it sees, in units
    Color BackgroundColor{0, 0, 0, 1};
    // Layers of objects it draws, and of lights that shine. The canvas has a camera of its own.
    uint32_t CullingMask = ~(1u << Layers::UI);
    uint32_t VolumeMask = 1; // layers of volumes whose passes it takes
    // Among several on the screen, later ones cover earlier ones.
    int Depth = 0;
    // Draws over what is there already. One that no other camera stacks is drawn last, by itself.
    bool IsOverlay = false;
    std::vector<Weak<Camera>> Stack;
    // Which of the authored lists of passes it takes; 0 is none.
    int RendererIndex = 0;
    // Where it draws, instead of the screen.
    Ref<RenderTexture> Target;

    Camera();
    ~Camera() override;

    void AddLayer(std::string_view name);
    void AddVolumeLayer(std::string_view name);
    // Once; a camera that is stacked already stays where it is.
    void AddToStack(const Ref<Camera>& overlay);
    bool Stacks(const Camera& overlay) const;

    // The part of the world that it sees.
    Rect View() const;
    // Pixels from the lower left corner; Z is the distance from the camera.
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;

    // Draws into its target, or onto the screen, and its stack over that.
    void Draw();
    // What it sees right now, without its stack, at any size.
    Picture Capture(int width, int height);

    // All that run: lower depths first, then in the order in which they were switched on.
    static const std::vector<Camera*>& Running();
    // The one that draws the ground of the screen: the map's or the battle's. None while there are only panels.
    static Ref<Camera> Main();

    void OnEnabled() override;
    void OnDisabled() override;
    void Describe(Fields& f) override;

private:
    Rect ViewFor(Vec2 size) const;
    Vec2 TargetSize() const;
    // Everything but the stack, into a texture or, with 0, onto the screen.
    void DrawPicture(uint32_t target, Vec2 size);
    void DrawThings(Rect view) const;
    void DrawLights(Rect view);

    std::unique_ptr<Passes> _passes; // made when it first needs them
};
