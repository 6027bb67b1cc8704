#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

// Turns, mirrors, sizes and moves a mesh: where its X axis, its Y axis and its origin come to lie.
struct Affine
{
    Vec2 Right{1, 0}, Up{0, 1}, Origin;

    Vec2 operator()(Vec2 p) const { return Right * p.X + Up * p.Y + Origin; }
};

constexpr Rect Everywhere{-1e9f, -1e9f, 2e9f, 2e9f};

// One thing to draw. The mesh stays where it is, unchanged, until the batch was drawn: keep it and build it anew only
// when the thing itself changes; place and tint cost nothing.
struct Drawing
{
    std::span<const Vertex> Mesh;
    const class Texture* Texture = nullptr; // none: plain white
    const class Material* Material = nullptr;
    Affine Place;
    Color Tint;
    Rect Clip = Everywhere; // in the world
    int SortingLayer = 0;   // see SortingLayers.h
    int Order = 0;
};

// Collects what one camera sees and draws it with as few calls as the order allows: by sorting layer, then order, then
// as it came.
class Batch
{
public:
    void Add(const Drawing& drawing);
    bool IsEmpty() const { return _drawings.empty(); }

    // Draws everything into the current target and starts anew. View is the part of the world that fills the target.
    void Draw(Rect view);

private:
    struct Entry
    {
        uint64_t Key;
        uint32_t Index;
    };
    std::vector<Drawing> _drawings;
    std::vector<Entry> _order;
    std::vector<Vertex> _vertices;
};
