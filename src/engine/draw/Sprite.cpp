#include "engine/draw/Sprite.h"

#include "engine/base/Log.h"
#include "engine/data/Value.h"
#include "engine/draw/Device.h"
#include "engine/draw/FileTexture.h"
#include "engine/draw/Packing.h"
#include "engine/files/Resources.h"

#include <algorithm>

namespace {

constexpr int PageSize = 1024;
constexpr int LargestShared = 640; // what is longer gets its own texture
// The edge goes on around each picture, so that no neighbour shines in. Sizes are multiples of it: then this also holds
// where pictures are drawn small, from the texture's quarter-sized copy.
constexpr int Margin = 4;

Vec2 SizeOf(int width, int height, float pixelsPerUnit)
{
    return Vec2{static_cast<float>(width), static_cast<float>(height)} / pixelsPerUnit;
}

int Framed(int size) { return (size + 3 * Margin - 1) / Margin * Margin; }

// Pictures that no file could bring back, were the graphics card to lose them.
class PixelTexture final : public Texture
{
public:
    PixelTexture(int width, int height) : Texture(width, height, Later{}) {}

    void Add(int x, int y, Picture picture)
    {
        _parts.push_back({x, y, std::move(picture)});
        if (Device::Current().Has(Texture::Number())) // else all come with the next Number
            Put(_parts.back());
    }
    uint32_t Number() const override
    {
        if (!Device::Current().Has(Texture::Number())) {
            Release();
            Create();
            for (auto& part : _parts)
                Put(part);
        }
        return Texture::Number();
    }

private:
    struct Part
    {
        int X, Y;
        Picture Pixels;
    };

    void Put(const Part& part) const
    {
        Update(part.X, part.Y, part.Pixels.Width, part.Pixels.Height, part.Pixels.Pixels.data());
    }

    std::vector<Part> _parts;
};

// A large texture that many small pictures share, so that a whole screen of them is drawn at once. A page lives as long
// as a picture on it.
template <class T>
struct Page
{
    Weak<T> Texture;
    std::string Folder; // whose pictures it is for
    Packing Room{PageSize, PageSize};
};
std::vector<Page<PixelTexture>> pages;
std::vector<Page<FileTexture>> filePages;

// The page that has room for it; a new one if all are full.
template <class T, class F>
Ref<T> FindRoom(std::vector<Page<T>>& pages, const std::string& folder, int width, int height, int& x, int& y, F make)
{
    std::erase_if(pages, [](auto& page) { return !page.Texture; });
    for (auto& page : pages)
        if (page.Folder == folder && page.Room.Place(width, height, x, y))
            return page.Texture.Lock();
    auto texture = make();
    pages.push_back({texture, folder});
    pages.back().Room.Place(width, height, x, y);
    return texture;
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

// Puts a sprite on a part of a page.
static Ref<Sprite> OnPage(Ref<Texture> page, int x, int y, int width, int height, float pixelsPerUnit)
{
    auto part = [](int pixels) { return static_cast<float>(pixels) / PageSize; };
    auto sprite = Make<Sprite>(std::move(page), pixelsPerUnit);
    sprite->Uv = {part(x + Margin), part(y + Margin), part(width), part(height)};
    sprite->Size = SizeOf(width, height, pixelsPerUnit);
    return sprite;
}

Ref<Sprite> Sprite::From(const Picture& picture, float pixelsPerUnit)
{
    if (picture.IsEmpty())
        return nullptr;
    if (std::max(picture.Width, picture.Height) > LargestShared) {
        auto texture = Make<PixelTexture>(picture.Width, picture.Height);
        texture->Add(0, 0, picture);
        return Make<Sprite>(texture, pixelsPerUnit);
    }
    auto framed = picture.Framed(Framed(picture.Width), Framed(picture.Height), Margin);
    int x = 0, y = 0;
    auto page =
        FindRoom(pages, "", framed.Width, framed.Height, x, y, [] { return Make<PixelTexture>(PageSize, PageSize); });
    page->Add(x, y, std::move(framed));
    return OnPage(page, x, y, picture.Width, picture.Height, pixelsPerUnit);
}

// From a file that is read when somebody draws it. Small ones share the pages of their folder, or without one those that
// always stay.
static Ref<Sprite> FromFile(const std::string& file, const std::string& folder, int width, int height, float pixelsPerUnit)
{
    if (std::max(width, height) > LargestShared) {
        auto texture = Make<FileTexture>(width, height, false);
        texture->Add({file, 0, 0, width, height, 0});
        return Make<Sprite>(texture, pixelsPerUnit);
    }
    int x = 0, y = 0;
    auto page = FindRoom(filePages, folder, Framed(width), Framed(height), x, y,
                         [&] { return Make<FileTexture>(PageSize, PageSize, folder.empty()); });
    page->Add({file, x, y, Framed(width), Framed(height), Margin});
    return OnPage(page, x, y, width, height, pixelsPerUnit);
}

Ref<Sprite> Sprite::White()
{
    static Ref<Sprite> white;
    if (!white) {
        white = From({4, 4, std::vector<uint8_t>(64, 255)}, 4);
        white->Uv = {white->Uv.Center().X, white->Uv.Center().Y, 0, 0}; // however far it is stretched
    }
    return white;
}

Ref<Object> Sprite::Open(const std::string& path)
{
    const auto file = Resources::PathOf(path + ".png");
    const auto size = file.empty() ? std::nullopt : Picture::ReadSize(file);
    auto picture = size ? Picture() : ReadPicture(path);
    if (!size && picture.IsEmpty())
        return nullptr;

    // What the folder says about all of its pictures, and above it what it says about this one.
    size_t start = path.rfind('/') + 1; // npos + 1 is 0
    auto traits = Resources::Load<Traits>(path.substr(0, start) + "sprites");
    auto &common = traits->Content["*"], &own = traits->Content[path.substr(start)];
    auto trait = [&](const char* name) -> const Value& { return own[name].IsNone() ? common[name] : own[name]; };
    auto number = [](const Value& value, float otherwise) { return static_cast<float>(value.AsReal(otherwise)); };

    float pixelsPerUnit = std::max(number(trait("PixelsPerUnit"), DefaultPixelsPerUnit), 0.001f);
    const std::string folder = trait("IsTogether").AsBool() ? path.substr(0, start) : "";
    auto sprite = size ? FromFile(file, folder, size->Width, size->Height, pixelsPerUnit) : From(picture, pixelsPerUnit);
    if (size) {
        const Vec2 whole = SizeOf(size->WholeWidth, size->WholeHeight, 1);
        sprite->Size = whole / pixelsPerUnit;
        sprite->Held = {size->Left / whole.X, (whole.Y - size->Top - size->Height) / whole.Y, size->Width / whole.X,
                        size->Height / whole.Y};
    }
    auto& pivot = trait("Pivot");
    sprite->Pivot = {number(pivot[0], 0.5f), number(pivot[1], 0.5f)};
    auto& border = trait("Border");
    sprite->Border = {number(border[0], 0) / pixelsPerUnit, number(border[1], 0) / pixelsPerUnit,
                      number(border[2], 0) / pixelsPerUnit, number(border[3], 0) / pixelsPerUnit};
    return sprite;
}
