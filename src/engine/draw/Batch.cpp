/*
 * Sorts what one camera sees, copies its vertices into one buffer and hands them to the device in
 * runs that share material, clip and up to four textures. Add only notes things down; Draw sorts
 * them, lets Append fill the buffer while Join picks the call, then uploads, draws and empties the
 * batch. Follow remembers corners by their number for all batches together, so TakeLongestWay
 * belongs after the last batch of a frame.
 */
#include "engine/draw/Batch.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float VeryFar = 1e9f;
struct Corner
{
    Vec2 Place;    // in heights of its view
    float Way = 0; // since the frame before
};
std::vector<Corner> corners;
size_t cornerCount = 0;
float longestWay = 0;

void Follow(Vec2 place)
{
    if (cornerCount == corners.size()) {
        corners.push_back({place});
        longestWay = VeryFar;
    }
    auto& corner = corners[cornerCount++];
    const Vec2 step = place - std::exchange(corner.Place, place);
    const float way = std::max(std::abs(step.X), std::abs(step.Y));
    longestWay = std::max(longestWay, std::min(way, std::exchange(corner.Way, way)));
}

uint32_t Tinted(uint32_t color, const std::array<uint32_t, 4>& tint)
{
    uint32_t result = 0;
    // A tint of 256 keeps a channel, as 255 * 256 >> 8 is 255; a tint of 129 turns 255 into 128.
    for (int i = 0; i < 4; ++i)
        result |= ((color >> i * 8 & 0xff) * tint[i] >> 8) << i * 8;
    return result;
}

void Describe(const Material* material, DrawCall& call)
{
    if (!material)
        return;
    call.Shader = static_cast<EShader>(material->Kind);
    call.Values = {material->Fade, 0, 0, 0, material->Glow.R, material->Glow.G, material->Glow.B, material->Glow.A};
}

} // namespace

void Batch::Add(const Drawing& drawing)
{
    if (drawing.Mesh.empty() || drawing.Tint.A <= 0)
        return;
    // The number of the drawing makes the order stable.
    auto order = static_cast<uint32_t>(std::clamp(drawing.Order, -32768, 32767) + 32768);
    // The layer goes above the lower 16 bits, which the order fills: layer 2 with order -1 gives 2
    // << 16 | 32767. Without the clamp an order could spill into the layer.
    _order.push_back(
        {static_cast<uint32_t>(drawing.SortingLayer) << 16 | order, drawing.Line, static_cast<uint32_t>(_drawings.size())});
    _drawings.push_back(drawing);
}

void Batch::Draw(Rect view)
{
    // Most frames look like the one before and come in order, or nearly.
    if (!std::is_sorted(_order.begin(), _order.end()))
        std::sort(_order.begin(), _order.end());

    size_t most = 0;
    for (auto& drawing : _drawings)
        most += drawing.Mesh.size();
    // Append writes through a bare pointer, so room for all vertices must be there before it runs.
    if (_vertices.size() < most)
        _vertices.resize(most + most / 4);
    for (auto& place : _order)
        Append(_drawings[place.Number]);

    for (size_t i = 0; i < _vertexCount; ++i)
        Follow((_vertices[i].At - Vec2{view.X, view.Y}) / view.Height);

    auto& device = Device::Current();
    if (_vertexCount)
        device.Upload({_vertices.data(), _vertexCount});
    for (auto& call : _calls)
        device.Draw(call, view);

    _drawings.clear();
    _order.clear();
    _calls.clear();
    _vertexCount = 0;
}

float Batch::TakeLongestWay()
{
    // Fewer corners than in the frame before mean that something has gone, which counts as very
    // far too.
    if (cornerCount < corners.size()) {
        corners.resize(cornerCount);
        longestWay = VeryFar;
    }
    cornerCount = 0;
    return std::exchange(longestWay, 0);
}

// The slot in which the last call finds this texture; a new call where it has no room or draws differently.
uint32_t Batch::Join(const Drawing& drawing)
{
    uint32_t texture = drawing.Texture ? drawing.Texture->Number() : 0;
    if (!_calls.empty() && _material == drawing.Material && _calls.back().Clip == drawing.Clip) {
        auto& call = _calls.back();
        auto end = call.Textures.begin() + call.TextureCount;
        // A texture not found gets the next free slot: with 7 and 9 in the call, 9 gives slot 1
        // and 12 gives slot 2. A fifth texture gives 4, beyond the last slot, and so starts a new
        // call.
        auto slot = static_cast<uint32_t>(std::find(call.Textures.begin(), end, texture) - call.Textures.begin());
        if (slot < DrawCall::Slots) {
            call.Textures[slot] = texture;
            call.TextureCount = std::max(call.TextureCount, static_cast<int>(slot) + 1);
            return slot;
        }
    }
    auto& call = _calls.emplace_back();
    Describe(drawing.Material, call);
    call.Clip = drawing.Clip;
    call.Textures[0] = texture;
    call.FirstQuad = static_cast<int>(_vertexCount / 4);
    _material = drawing.Material;
    return 0;
}

void Batch::Append(const Drawing& drawing)
{
    uint32_t slot = Join(drawing);
    // All cameras look straight at the world, so depth moves nothing.
    Vec2 right = drawing.Place.Right.Flat(), up = drawing.Place.Up.Flat(), origin = drawing.Place.Origin.Flat();
    auto* to = &_vertices[_vertexCount];
    for (auto& corner : drawing.Mesh)
        *to++ = {right * corner.At.X + up * corner.At.Y + origin, corner.Uv, corner.Color, slot};

    if (drawing.Tint != Color{}) {
        auto packed = Pack(drawing.Tint);
        std::array<uint32_t, 4> tint{};
        for (int i = 0; i < 4; ++i) {
            uint32_t channel = packed >> i * 8 & 0xff;
            tint[i] = channel + (channel >> 7); // 255 becomes 256: white changes nothing
        }
        for (auto* corner = to - drawing.Mesh.size(); corner != to; ++corner)
            corner->Color = Tinted(corner->Color, tint);
    }
    _vertexCount += drawing.Mesh.size();
    _calls.back().QuadCount += static_cast<int>(drawing.Mesh.size() / 4);
}
