#pragma once

#include "engine/draw/Device.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Affine.h"

// One thing to draw. The mesh stays where it is, unchanged, until the batch was drawn: keep it and build it anew only
// when the thing itself changes; place and tint cost nothing.
struct Drawing
{
    std::span<const Vertex> Mesh{};
    const class Texture* Texture = nullptr; // none: plain white
    const class Material* Material = nullptr;
    Affine Place{}; // a transform's Pose()
    Color Tint{};
    Rect Clip = Everywhere; // in the world
    int SortingLayer = 0;   // see SortingLayers.h
    int Order = 0;
    uint32_t Line = 0; // among those of one order: see Standing.h
};

// Collects what one camera sees and draws it with as few calls as the order allows: by sorting layer, then order, then
// line, then as it came.
class Batch
{
public:
    void Add(const Drawing& drawing);

    // Draws everything into the current target and starts anew. View is the part of the world that fills the target.
    void Draw(Rect view);

    // How far anything goes from frame to frame, in heights of the view; far more than one if there is something new. A
    // single jump doesn't count, for so figures change their pictures, and neither do colours.
    static float TakeLongestWay();

private:
    struct Place
    {
        uint32_t Order, Line, Number;
        auto operator<=>(const Place&) const = default;
    };

    uint32_t Join(const Drawing& drawing);
    void Append(const Drawing& drawing);

    std::vector<Drawing> _drawings;
    std::vector<Place> _order;
    std::vector<Vertex> _vertices; // keeps its size; the calls tell how much of it counts
    size_t _vertexCount = 0;
    std::vector<DrawCall> _calls;
    const Material* _material = nullptr; // of the last call
};
