#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"

#include <span>
#include <vector>

class Sprite;

// Red, green, blue, alpha, from the lowest byte on.
uint32_t Pack(Color color);

constexpr Rect Everywhere{-1e9f, -1e9f, 2e9f, 2e9f};

struct Vertex
{
    Vec2 At;
    Vec2 Uv;
    uint32_t Color = 0xffffffff;
    uint32_t Slot = 0; // filled in by the batch
};

// Everything on the screen is quads: four corners each, in a ring. A triangle repeats its last corner.
using Mesh = std::vector<Vertex>;

enum class EFill { Horizontal, Vertical, Radial };
BOOST_DESCRIBE_ENUM(EFill, Horizontal, Vertical, Radial)

// These append to a mesh. Places are in the space of whoever draws it; X and Y are the lower left corner.
namespace Meshes {

// Uv.Y is the top of the place: V runs downwards.
void AddQuad(Mesh& mesh, Rect place, Rect uv, Color color = {});
void AddSprite(Mesh& mesh, const Sprite& sprite, Rect place, Color color = {});
// Corners keep their size, edges and middle stretch.
void AddSliced(Mesh& mesh, const Sprite& sprite, Rect place, Color color = {});
// Repeated from the lower left corner on, at its own size or that of a tile, scrolled by so many pictures.
void AddTiled(Mesh& mesh, const Sprite& sprite, Rect place, Color color = {}, Vec2 offset = {}, Vec2 tile = {});
// The part from 0 to 1 of a bar or a dial: from the left, from the bottom, or clockwise from the top.
void AddFilled(Mesh& mesh, const Sprite& sprite, Rect place, EFill fill, float amount, Color color = {});
// Joined at the corners; the width goes evenly from the start's to the end's.
void AddLine(Mesh& mesh, std::span<const Vec2> points, float startWidth, float endWidth, Color color = {});
// A fan from the first point.
void AddPolygon(Mesh& mesh, std::span<const Vec2> points, Color color = {});

} // namespace Meshes
