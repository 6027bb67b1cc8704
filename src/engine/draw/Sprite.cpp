#include "engine/draw/Sprite.h"

#include "engine/base/Log.h"
#include "engine/draw/Device.h"
#include "engine/draw/Packing.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>
#include <unordered_map>

using nlohmann::json;

Sprite::Sprite(Ref<class Texture> texture, float pixelsPerUnit)
    : Texture(std::move(texture)), Size(Vec2{static_cast<float>(Texture->Width()), static_cast<float>(Texture->Height())} / pixelsPerUnit)
{
}

namespace {

constexpr int PageSize = 2048;
constexpr int LargestShared = 640; // what is longer gets its own texture
constexpr int Margin = 2;          // the edge goes on around each picture, so that no neighbour shines in

struct Page
{
    Ref<Texture> Texture;
    Packing Room{PageSize, PageSize};
};

struct Cache
{
    std::unordered_map<std::string, Ref<Sprite>> Sprites;
    std::unordered_map<std::string, json> Descriptions; // by folder
    std::vector<Page> Pages;
    Ref<Sprite> White;
    const Device* Owner = nullptr;
};

// Textures live and die with their device; so does what was loaded for it.
Cache& Current()
{
    static Cache cache;
    if (cache.Owner != &Device::Current()) {
        cache = {};
        cache.Owner = &Device::Current();
    }
    return cache;
}

Picture WithMargin(const Picture& picture)
{
    Picture result{picture.Width + 2 * Margin, picture.Height + 2 * Margin, {}};
    result.Pixels.resize(static_cast<size_t>(result.Width) * result.Height * 4);
    auto* to = result.Pixels.data();
    for (int y = -Margin; y < picture.Height + Margin; ++y)
        for (int x = -Margin; x < picture.Width + Margin; ++x, to += 4)
            std::copy_n(picture.At(std::clamp(x, 0, picture.Width - 1), std::clamp(y, 0, picture.Height - 1)), 4, to);
    return result;
}

Ref<Sprite> PutOnPage(const Picture& picture, float pixelsPerUnit)
{
    auto framed = WithMargin(picture);
    auto& pages = Current().Pages;
    int x = 0, y = 0;
    auto page = std::find_if(pages.begin(), pages.end(), [&](Page& p) { return p.Room.Place(framed.Width, framed.Height, x, y); });
    if (page == pages.end()) {
        page = pages.insert(pages.end(), Page{Make<Texture>(PageSize, PageSize)});
        page->Room.Place(framed.Width, framed.Height, x, y);
    }
    page->Texture->Update(x, y, framed.Width, framed.Height, framed.Pixels.data());

    auto sprite = Make<Sprite>(page->Texture, pixelsPerUnit);
    auto part = [](int pixels) { return static_cast<float>(pixels) / PageSize; };
    sprite->Uv = {part(x + Margin), part(y + Margin), part(picture.Width), part(picture.Height)};
    sprite->Size = Vec2{static_cast<float>(picture.Width), static_cast<float>(picture.Height)} / pixelsPerUnit;
    return sprite;
}

const json& DescriptionOf(const std::string& folder)
{
    auto& known = Current().Descriptions;
    if (auto found = known.find(folder); found != known.end())
        return found->second;
    auto& description = known[folder];
    std::string file = folder + "sprites.json";
    if (std::ifstream stream(file); stream) {
        description = json::parse(stream, nullptr, false, true);
        if (!description.is_object())
            Log::Error("Broken description of sprites: " + file);
    }
    return description;
}

// What the folder says about all of its pictures, and above it what it says about this one.
struct Traits
{
    float PixelsPerUnit = Sprite::DefaultPixelsPerUnit;
    Vec2 Pivot{0.5f, 0.5f};
    Border PixelBorder;

    void Read(const json& entry)
    {
        PixelsPerUnit = std::max(entry.value("PixelsPerUnit", PixelsPerUnit), 0.001f);
        if (auto pivot = entry.find("Pivot"); pivot != entry.end())
            Pivot = {pivot->at(0).get<float>(), pivot->at(1).get<float>()};
        if (auto border = entry.find("Border"); border != entry.end())
            PixelBorder = {border->at(0).get<float>(), border->at(1).get<float>(), border->at(2).get<float>(),
                           border->at(3).get<float>()};
    }
};

Traits TraitsOf(const std::string& file)
{
    size_t start = file.rfind('/') + 1; // npos + 1 is 0
    std::string name = file.substr(start, file.rfind('.') - start);
    auto& description = DescriptionOf(file.substr(0, start));
    Traits traits;
    try {
        for (auto& key : {std::string("*"), name})
            if (auto entry = description.find(key); entry != description.end())
                traits.Read(*entry);
    } catch (const json::exception& failure) {
        Log::Error("Broken description of sprite " + file + ": " + failure.what());
    }
    return traits;
}

// Lets go of it for a moment and sees whether it is still there.
template <class T>
bool IsHeldElsewhere(Ref<T>& object)
{
    Weak<T> watch = object;
    object = nullptr;
    object = watch.Lock();
    return static_cast<bool>(object);
}

} // namespace

Ref<Sprite> Sprites::Load(const std::string& file)
{
    auto& known = Current().Sprites;
    if (auto found = known.find(file); found != known.end())
        return found->second;
    return Keep(file, Picture::Load(file));
}

Ref<Sprite> Sprites::Keep(const std::string& file, const Picture& picture)
{
    if (picture.IsEmpty())
        return {};
    auto traits = TraitsOf(file);
    bool isShared = std::max(picture.Width, picture.Height) <= LargestShared;
    auto sprite = isShared ? PutOnPage(picture, traits.PixelsPerUnit)
                           : Make<Sprite>(Make<Texture>(picture), traits.PixelsPerUnit);
    sprite->Pivot = traits.Pivot;
    auto& border = traits.PixelBorder;
    sprite->Border = {border.Left / traits.PixelsPerUnit, border.Bottom / traits.PixelsPerUnit,
                      border.Right / traits.PixelsPerUnit, border.Top / traits.PixelsPerUnit};
    sprite->Path = file;
    return Current().Sprites[file] = sprite;
}

Ref<Sprite> Sprites::White()
{
    auto& white = Current().White;
    if (!white) {
        white = PutOnPage({4, 4, std::vector<uint8_t>(64, 255)}, 4);
        white->Uv = {white->Uv.Center().X, white->Uv.Center().Y, 0, 0}; // however far it is stretched
    }
    return white;
}

void Sprites::ReleaseUnused()
{
    auto& cache = Current();
    for (auto entry = cache.Sprites.begin(); entry != cache.Sprites.end();)
        entry = IsHeldElsewhere(entry->second) ? std::next(entry) : cache.Sprites.erase(entry);
    std::erase_if(cache.Pages, [](Page& page) { return !IsHeldElsewhere(page.Texture); });
}
