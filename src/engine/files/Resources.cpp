#include "engine/files/Resources.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

#include <filesystem>
#include <future>
#include <unordered_map>

namespace {

struct Key
{
    std::string Path;
    Resources::Opener Open;
    bool operator==(const Key&) const = default;
};

struct KeyHash
{
    size_t operator()(const Key& key) const
    {
        return std::hash<std::string>()(key.Path) ^ reinterpret_cast<uintptr_t>(key.Open);
    }
};

using Read = std::unordered_map<std::string, std::string>;

std::unordered_map<Key, Ref<Object>, KeyHash> loaded;
Read prefetched;
Read given;
// Of files that name each other: they would keep each other for ever, and count as lost.
auto& circles = *new std::vector<Ref<Object>>;

std::string FullPath(const std::string& file)
{
    try {
        return Folders::Content(file);
    } catch (const std::invalid_argument&) {
        return "";
    }
}

Read ReadFiles(std::vector<std::string> files)
{
    Read result;
    for (auto& file : files)
        try {
            if (auto path = FullPath(file); !path.empty())
                if (auto bytes = Files::Read(path))
                    result[file] = std::move(*bytes);
        } catch (const std::exception&) {
            // Whoever opens the file reads it again, and tells.
        }
    return result;
}

} // namespace

Ref<Object> Resources::Known(const std::string& path, Opener open)
{
    auto found = loaded.find({path, open});
    return found == loaded.end() ? nullptr : found->second;
}

Ref<Object> Resources::Find(const std::string& path, Opener open)
{
    if (auto known = Known(path, open)) {
        if (auto named = Cast<Asset>(known); named && named->Path().empty())
            circles.push_back(known); // it is still being read
        return known;
    }
    auto asset = open(path);
    if (!asset)
        return nullptr;
    if (auto named = Cast<Asset>(asset))
        named->SetPath(path);
    // One that leads to itself is known already: the first one stays.
    return loaded.emplace(Key{path, open}, asset).first->second;
}

void Resources::Give(const std::string& file, std::string bytes) { given[file] = std::move(bytes); }

bool Resources::Exists(const std::string& file)
{
    std::error_code error;
    auto path = FullPath(file);
    return given.contains(file) || prefetched.contains(file) ||
           (!path.empty() && std::filesystem::is_regular_file(path, error));
}

std::optional<std::string> Resources::ReadText(const std::string& file)
{
    for (auto* files : {&given, &prefetched})
        if (auto found = files->find(file); found != files->end())
            return found->second;
    auto path = FullPath(file);
    if (path.empty())
        return std::nullopt;
    try {
        return Files::Read(path);
    } catch (const std::exception& failure) {
        Log::Exception(failure, file);
        return std::nullopt;
    }
}

std::string Resources::PathOf(const std::string& file)
{
    std::error_code error;
    auto path = given.contains(file) ? "" : FullPath(file);
    return std::filesystem::is_regular_file(path, error) ? path : "";
}

Task<> Resources::Prefetch(std::string path)
{
    // What the kinds of asset open; others, and pictures, read their files themselves.
    std::vector<std::string> files = {path + ".json", path + ".txt", path + ".bytes"};
    auto reading = std::make_shared<std::future<Read>>(std::async(std::launch::async, ReadFiles, files));
    co_await NextFrame(); // also where the disk was quicker: what comes after it is the same every time
    co_await Until([reading] { return reading->wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    prefetched = reading->get();
}

void Resources::DropPrefetched() { prefetched.clear(); }

void Resources::Close()
{
    loaded.clear();
    prefetched.clear();
    given.clear();
}

Ref<Object> TextAsset::Open(const std::string& path)
{
    for (auto* ending : {".txt", ".bytes"})
        if (auto bytes = Resources::ReadText(path + ending)) {
            auto asset = Make<TextAsset>();
            asset->Bytes = std::move(*bytes);
            return asset;
        }
    return nullptr;
}

namespace {

// Files may name each other: whoever asks for one that is still being read gets it as far as it is.
class AssetReader final : public FieldReader
{
public:
    explicit AssetReader(const std::string& path) : FieldReader(Authored, path + ".json"), _path(path) {}

private:
    void Met(const Value&, const Object& object) override
    {
        if (!std::exchange(_isKnown, true))
            loaded.emplace(Key{_path, &DataAsset::Open}, Ref<Object>(const_cast<Object*>(&object)));
    }

    std::string _path;
    bool _isKnown = false;
};

} // namespace

Ref<Object> DataAsset::Open(const std::string& path)
{
    auto text = Resources::ReadText(path + ".json");
    if (!text)
        return nullptr;
    try {
        Value value = Value::Parse(*text);
        if (value["$type"].IsNone())
            return nullptr; // a template, or something else that is no data
        AssetReader reader(path);
        auto asset = reader.ReadWhole(value);
        reader.Connect();
        return asset;
    } catch (const Value::Broken& broken) {
        Log::Error(path + ".json: " + broken.what());
        return nullptr;
    }
}
