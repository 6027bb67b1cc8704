/*
 * Appends quads for sprites, bars, lines and polygons to a mesh the caller owns. Each quad is four
 * corners in a ring, and what is a triangle repeats its last one, so the mesh can be drawn with
 * one fixed pattern of indices. Places count upwards from the lower left, V counts downwards, and
 * the helpers at the top turn one into the other.
 */
#include "engine/draw/Mesh.h"

#include "engine/draw/Sprite.h"

#include <algorithm>
#include <array>

uint32_t Pack(Color color)
{
    // Adding a half rounds to the nearest step: 0.5 becomes 128. Clamping first keeps a bright
    // channel from spilling into its neighbour's bits.
    auto byte = [](float channel) { return static_cast<uint32_t>(Clamp01(channel) * 255 + 0.5f); };
    return byte(color.R) | byte(color.G) << 8 | byte(color.B) << 16 | byte(color.A) << 24;
}

namespace {

// A part of a rectangle, by fractions from the lower left corner.
Rect Part(Rect whole, float left, float bottom, float right, float top)
{
    return {whole.X + whole.Width * left, whole.Y + whole.Height * bottom, whole.Width * (right - left),
            whole.Height * (top - bottom)};
}

Rect UvPart(Rect uv, float left, float bottom, float right, float top)
{
    // Bottom and top trade places as V runs downwards: the lowest quarter of a picture, 0 to 0.25,
    // is V 0.75 to 1.
    return Part(uv, left, 1 - top, right, 1 - bottom);
}

// Fractions count over the whole sprite, but Uv covers just the part in Held, so the wish is cut
// to that and then measured within it. With Held from 0.25 to 0.75, a wish for 0 to 0.5 places
// 0.25 to 0.5 and takes the first half of Uv.
void AddPart(Mesh& mesh, const Sprite& sprite, Rect place, float left, float bottom, float right, float top, Color color)
{
    const Rect& held = sprite.Held;
    left = std::max(left, held.X);
    bottom = std::max(bottom, held.Y);
    right = std::min(right, held.Right());
    top = std::min(top, held.Top());
    // Also keeps the divisions below from a Held without any size.
    if (right > left && top > bottom)
        Meshes::AddQuad(mesh, Part(place, left, bottom, right, top),
                        UvPart(sprite.Uv, (left - held.X) / held.Width, (bottom - held.Y) / held.Height,
                               (right - held.X) / held.Width, (top - held.Y) / held.Height),
                        color);
}

// The ring of the unit square around its middle, clockwise from the top.
Vec2 OnRing(float turn)
{
    float angle = turn * 2 * Pi;
    Vec2 way{std::sin(angle), std::cos(angle)};
    // Dividing by the longer side pushes the circle out to the square: an eighth of a turn lands
    // on the corner (1, 1).
    return Vec2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.X), std::abs(way.Y)));
}

void AddDial(Mesh& mesh, const Sprite& sprite, Rect place, float amount, Color color)
{
    // Between two stops the edge is straight, so one triangle from the middle fills that stretch
    // exactly.
    constexpr float Stops[] = {0, 0.125f, 0.375f, 0.625f, 0.875f, 1}; // the corners lie between the eighths
    uint32_t packed = Pack(color);
    auto corner = [&](Vec2 p) {
        return Vertex{{place.X + p.X * place.Width, place.Y + p.Y * place.Height},
                      {sprite.Uv.X + p.X * sprite.Uv.Width, sprite.Uv.Y + (1 - p.Y) * sprite.Uv.Height},
                      packed};
    };
    // An amount of 0.25 gives two triangles: from the top to the upper right corner, then on to
    // the middle of the right side. At 0 there are none.
    for (int i = 0; i < 5 && Stops[i] < amount; ++i) {
        auto last = corner(OnRing(std::min(Stops[i + 1], amount)));
        mesh.insert(mesh.end(), {corner({0.5f, 0.5f}), corner(OnRing(Stops[i])), last, last});
    }
}

} // namespace

// The corners go around from the lower left over the lower right. The device cuts the quad along
// the line from the first to the third, so another order would tear it.
void Meshes::AddQuad(Mesh& mesh, Rect place, Rect uv, Color color)
{
    uint32_t packed = Pack(color);
    mesh.push_back({{place.X, place.Y}, {uv.X, uv.Top()}, packed});
    mesh.push_back({{place.Right(), place.Y}, {uv.Right(), uv.Top()}, packed});
    mesh.push_back({{place.Right(), place.Top()}, {uv.Right(), uv.Y}, packed});
    mesh.push_back({{place.X, place.Top()}, {uv.X, uv.Y}, packed});
}

void Meshes::AddSprite(Mesh& mesh, const Sprite& sprite, Rect place, Color color)
{
    AddPart(mesh, sprite, place, 0, 0, 1, 1, color);
}

void Meshes::AddSliced(Mesh& mesh, const Sprite& sprite, Rect place, Color color)
{
    auto border = sprite.Border;
    if (border.IsEmpty())
        return AddSprite(mesh, sprite, place, color);
    // A place smaller than its borders squeezes them evenly.
    float fitX = std::min(1.0f, std::abs(place.Width) / std::max(border.Left + border.Right, 1e-5f));
    // Borders of 10 and 10 in a place of 10 are halved, and the middle gets no room. The tiny
    // lower limit avoids dividing by zero when one direction has no borders.
    float fitY = std::min(1.0f, std::abs(place.Height) / std::max(border.Bottom + border.Top, 1e-5f));
    std::array<float, 4> x{0, border.Left * fitX, place.Width - border.Right * fitX, place.Width};
    std::array<float, 4> y{0, border.Bottom * fitY, place.Height - border.Top * fitY, place.Height};
    // These use the borders before squeezing, so a squeezed corner still shows its whole picture.
    std::array<float, 4> u{0, border.Left / sprite.Size.X, 1 - border.Right / sprite.Size.X, 1};
    std::array<float, 4> v{0, border.Bottom / sprite.Size.Y, 1 - border.Top / sprite.Size.Y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            Rect part{place.X + x[column], place.Y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            // Leaves out rows and columns without a border, or a middle that was squeezed away.
            if (part.Width > 1e-5f && part.Height > 1e-5f)
                AddQuad(mesh, part, UvPart(sprite.Uv, u[column], v[row], u[column + 1], v[row + 1]), color);
        }
}

void Meshes::AddTiled(Mesh& mesh, const Sprite& sprite, Rect place, Color color, Vec2 offset, Vec2 tile)
{
    // A tiny picture over a large place would be a flood of quads; nobody sees tiles that small.
    constexpr float MostTiles = 64;
    if (tile == Vec2{})
        tile = sprite.Size;
    // Tiles grow when more than 64 would fit along a side: a place 640 wide gets tiles of at least
    // 10.
    Vec2 size{std::max(tile.X, place.Width / MostTiles), std::max(tile.Y, place.Height / MostTiles)};
    if (size.X <= 0 || size.Y <= 0)
        return;
    // Only the fraction of the offset counts, and it comes out positive: 1.25 and -0.75 both start
    // a quarter of a tile in.
    Vec2 start{(offset.X - std::floor(offset.X)) * size.X, (offset.Y - std::floor(offset.Y)) * size.Y};
    // The first tile begins before the place and the last may reach beyond it, so both are cut.
    // With tiles of 10, a start of 2.5 and a place of 20 they lie at -2.5, 7.5 and 17.5; the first
    // loses its first quarter and the last keeps only its own. The small margin stops rounding
    // from adding a sliver.
    for (float y = -start.Y; y < place.Height - 1e-5f; y += size.Y)
        for (float x = -start.X; x < place.Width - 1e-5f; x += size.X)
            AddPart(mesh, sprite, {place.X + x, place.Y + y, size.X, size.Y}, std::max(0.0f, -x / size.X),
                    std::max(0.0f, -y / size.Y), std::min(1.0f, (place.Width - x) / size.X),
                    std::min(1.0f, (place.Height - y) / size.Y), color);
}

void Meshes::AddFilled(Mesh& mesh, const Sprite& sprite, Rect place, EFill fill, float amount, Color color)
{
    amount = Clamp01(amount);
    if (fill == EFill::Radial)
        AddDial(mesh, sprite, place, amount, color);
    else
        AddPart(mesh, sprite, place, 0, 0, fill == EFill::Horizontal ? amount : 1, fill == EFill::Vertical ? amount : 1,
                color);
}

void Meshes::AddLine(Mesh& mesh, std::span<const Vec2> points, float startWidth, float endWidth, Color color)
{
    if (points.size() < 2)
        return;
    uint32_t packed = Pack(color);
    float length = 0;
    // The whole length must be known first, since width and U at each point follow the share
    // already walked.
    for (size_t i = 1; i < points.size(); ++i)
        length += Distance(points[i - 1], points[i]);

    // At each point the two sides lie on the line that halves the angle there.
    float walked = 0;
    Vertex left, right;
    for (size_t i = 0; i < points.size(); ++i) {
        Vec2 in = i > 0 ? (points[i] - points[i - 1]).Normalized() : Vec2{};
        Vec2 out = i + 1 < points.size() ? (points[i + 1] - points[i]).Normalized() : Vec2{};
        if (i > 0)
            walked += Distance(points[i - 1], points[i]);
        float t = length > 0 ? walked / length : 0;
        Vec2 along = (in + out).Normalized();
        // At a point where the line turns straight back, both directions cancel out; the one it
        // came by is taken then.
        if (along == Vec2{})
            along = in == Vec2{} ? out : in;
        Vec2 side{-along.Y, along.X};
        Vec2 before = in == Vec2{} ? out : in;
        // This is the cosine of half the turn. Dividing by it keeps the width even around the
        // corner: a right angle gives 0.71 and makes the side 1.41 times as long. The limit of 0.4
        // stops that at 2.5 times.
        float sharpness = std::max(Dot(side, Vec2{-before.Y, before.X}), 0.4f); // very sharp corners are cut off
        side = side * (Lerp(startWidth, endWidth, t) / 2 / sharpness);

        Vertex newLeft{points[i] + side, {t, 0}, packed}, newRight{points[i] - side, {t, 1}, packed};
        if (i > 0)
            mesh.insert(mesh.end(), {left, right, newRight, newLeft});
        // The next quad starts from these same corners, so no gap opens at the joint.
        left = newLeft;
        right = newRight;
    }
}

void Meshes::AddPolygon(Mesh& mesh, std::span<const Vec2> points, Color color)
{
    uint32_t packed = Pack(color);
    constexpr Vec2 Middle{0.5f, 0.5f};
    // Each quad holds two triangles of the fan. Five points give 0, 1, 2, 3 and then 0, 3, 4, 4;
    // fewer than three give nothing.
    for (size_t i = 2; i < points.size(); i += 2) {
        auto last = points[std::min(i + 1, points.size() - 1)];
        mesh.insert(mesh.end(), {Vertex{points[0], Middle, packed},
                                 {points[i - 1], Middle, packed},
                                 {points[i], Middle, packed},
                                 {last, Middle, packed}});
    }
}
