#include "engine/draw/Sprite.h"

#include "engine/base/Log.h"
#include "engine/data/Value.h"
#include "engine/draw/Device.h"
#include "engine/draw/Packing.h"
#include "engine/files/Resources.h"

#include <algorithm>

namespace {

constexpr int PageSize = 2048;
constexpr int LargestShared = 640; // what is longer gets its own texture
// The edge goes on around each picture, so that no neighbour shines in. Sizes are multiples of it: then this also holds
// where pictures are drawn small, from the texture's quarter-sized copy.
constexpr int Margin = 4;

Vec2 SizeOf(int width, int height, float pixelsPerUnit)
{
    return Vec2{static_cast<float>(width), static_cast<float>(height)} / pixelsPerUnit;
}

// A large texture that many small pictures share, so that a whole screen of them is drawn at once. A page lives as long
// as a picture on it.
struct Page
{
    Weak<Texture> Texture;
    Packing Room{PageSize, PageSize};
};
std::vector<Page> pages;

Ref<Texture> FindRoom(int width, int height, int& x, int& y)
{
    // Pages of an earlier device hold nothing any more.
    std::erase_if(pages, [](Page& page) { return !page.Texture || !Device::Current().Has(page.Texture->Number()); });
    for (auto& page : pages)
        if (page.Room.Place(width, height, x, y))
            return page.Texture.Lock();
    auto texture = Make<Texture>(PageSize, PageSize);
    pages.push_back({texture});
    pages.back().Room.Place(width, height, x, y);
    return texture;
}

Picture WithMargin(const Picture& picture)
{
    auto framed = [](int size) { return (size + 3 * Margin - 1) / Margin * Margin; };
    Picture result{framed(picture.Width), framed(picture.Height), {}};
    result.Pixels.resize(static_cast<size_t>(result.Width) * result.Height * 4);
    auto* to = result.Pixels.data();
    for (int y = -Margin; y < result.Height - Margin; ++y)
        for (int x = -Margin; x < result.Width - Margin; ++x, to += 4)
            std::copy_n(picture.At(std::clamp(x, 0, picture.Width - 1), std::clamp(y, 0, picture.Height - 1)), 4, to);
    return result;
}

// What sprites.json says about the pictures of its folder. Without such a file it is empty.
struct Traits : Asset
{
    Value Content;

    static Ref<Object> Open(const std::string& path)
    {
        auto traits = Make<Traits>();
        try {
            if (auto text = Resources::ReadText(path + ".json"))
                traits->Content = Value::Parse(*text);
        } catch (const Value::Broken& failure) {
            Log::Exception(failure, path);
        }
        return traits;
    }
};

Picture ReadPicture(const std::string& path)
{
    for (auto* ending : {".png", ".jpg"})
        if (auto bytes = Resources::ReadText(path + ending))
            return Picture::FromBytes(*bytes, path + ending);
    return {};
}

} // namespace

Sprite::Sprite(Ref<class Texture> texture, float pixelsPerUnit)
    : Texture(std::move(texture)), Size(SizeOf(Texture->Width(), Texture->Height(), pixelsPerUnit))
{
}

Ref<Sprite> Sprite::From(const Picture& picture, float pixelsPerUnit)
{
    if (picture.IsEmpty())
        return nullptr;
    if (std::max(picture.Width, picture.Height) > LargestShared)
        return Make<Sprite>(Make<class Texture>(picture), pixelsPerUnit);

    auto framed = WithMargin(picture);
    int x = 0, y = 0;
    auto sprite = Make<Sprite>(FindRoom(framed.Width, framed.Height, x, y), pixelsPerUnit);
    sprite->Texture->Update(x, y, framed.Width, framed.Height, framed.Pixels.data());
    auto part = [](int pixels) { return static_cast<float>(pixels) / PageSize; };
    sprite->Uv = {part(x + Margin), part(y + Margin), part(picture.Width), part(picture.Height)};
    sprite->Size = SizeOf(picture.Width, picture.Height, pixelsPerUnit);
    return sprite;
}

Ref<Sprite> Sprite::White()
{
    static Ref<Sprite> white;
    if (!white || !Device::Current().Has(white->Texture->Number())) {
        white = From({4, 4, std::vector<uint8_t>(64, 255)}, 4);
        white->Uv = {white->Uv.Center().X, white->Uv.Center().Y, 0, 0}; // however far it is stretched
    }
    return white;
}

Ref<Object> Sprite::Open(const std::string& path)
{
    auto picture = ReadPicture(path);
    if (picture.IsEmpty())
        return nullptr;

    // What the folder says about all of its pictures, and above it what it says about this one.
    size_t start = path.rfind('/') + 1; // npos + 1 is 0
    auto traits = Resources::Load<Traits>(path.substr(0, start) + "sprites");
    auto &common = traits->Content["*"], &own = traits->Content[path.substr(start)];
    auto trait = [&](const char* name) -> const Value& { return own[name].IsNone() ? common[name] : own[name]; };
    auto number = [](const Value& value, float otherwise) { return static_cast<float>(value.AsReal(otherwise)); };

    float pixelsPerUnit = std::max(number(trait("PixelsPerUnit"), DefaultPixelsPerUnit), 0.001f);
    auto sprite = From(picture, pixelsPerUnit);
    auto& pivot = trait("Pivot");
    sprite->Pivot = {number(pivot[0], 0.5f), number(pivot[1], 0.5f)};
    auto& border = trait("Border");
    sprite->Border = {number(border[0], 0) / pixelsPerUnit, number(border[1], 0) / pixelsPerUnit,
                      number(border[2], 0) / pixelsPerUnit, number(border[3], 0) / pixelsPerUnit};
    return sprite;
}
