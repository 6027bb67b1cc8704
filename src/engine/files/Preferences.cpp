/*
 * Keeps the preferences in a map in memory and mirrors them to one JSON file, which is read at the
 * first use. A change is made in the map, then a full copy is left for a worker thread. The worker
 * writes without holding the mutex, so the main thread waits for the disk only when it loads,
 * flushes or closes. The map itself has no lock.
 */
#include "engine/files/Preferences.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

#include <nlohmann/json.hpp>

#include <condition_variable>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <variant>

namespace {

using Json = nlohmann::json;
using Value = std::variant<int32_t, float, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

constexpr size_t FileLimit = 1 << 20;

std::optional<Value> FromJson(const Json& json)
{
    if (json.is_string())
        return json.get<std::string>();
    // A number too large for 32 bits changes in the conversion and becomes a float below:
    // 3000000000 would turn into -1294967296, which isn't equal.
    if (json.is_number_integer() && json == json.get<int32_t>())
        return json.get<int32_t>();
    if (json.is_number())
        return json.get<float>();
    return {};
}

Values Load(const std::string& path)
{
    Values values;
    try {
        auto text = Files::Read(path, FileLimit);
        if (!text)
            return values;
        const auto all = Json::parse(*text);
        // Throws if the top of the file is no object, which counts as broken too. Values such as
        // null, true or lists are skipped, and are gone from the file after the next write.
        for (auto& [key, json] : all.get_ref<const Json::object_t&>())
            if (auto value = FromJson(json))
                values.emplace(key, *value);
    } catch (const std::exception& failure) {
        Log::Exception(failure, "the preferences start anew; the old file is kept beside them");
        std::rename(path.c_str(), (path + ".broken").c_str());
        values.clear();
    }
    return values;
}

void Store(const std::string& path, const Values& values)
{
    auto json = Json::object();
    for (auto& [key, value] : values)
        std::visit([&](auto& plain) { json[key] = plain; }, value);
    try {
        // Text that isn't valid UTF-8 gets replacement characters; by default dump would throw,
        // and nothing would be stored.
        Files::Write(path, json.dump(4, ' ', false, Json::error_handler_t::replace) + "\n");
    } catch (const std::exception& failure) {
        Log::Exception(failure, "the preferences are not stored");
    }
}

class PreferencesFile
{
public:
    // What still waits is written first, for the worker leaves only when nothing is waiting.
    ~PreferencesFile()
    {
        {
            std::lock_guard lock(_mutex);
            _closing = true;
        }
        _changed.notify_all();
        _worker.join();
    }

    const Value* Find(std::string_view key) const
    {
        auto found = _values.find(key);
        return found == _values.end() ? nullptr : &found->second;
    }

    void Set(std::string_view key, Value value)
    {
        auto* known = Find(key);
        // The kind counts as well: 1 and 1.0 differ, so a change between them is stored.
        if (known && *known == value)
            return;
        _values.insert_or_assign(std::string(key), std::move(value));
        Save();
    }

    void Clear()
    {
        _values.clear();
        Save();
    }

    void Flush()
    {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [this] { return !_waiting && !_writing; });
    }

private:
    void Save()
    {
        {
            std::lock_guard lock(_mutex);
            // Replaces a copy that the worker hasn't taken yet: three changes during one write
            // lead to one more write, with the last state.
            _waiting = _values;
        }
        _changed.notify_all();
    }

    void Work()
    {
        std::unique_lock lock(_mutex);
        for (;;) {
            _changed.wait(lock, [this] { return _waiting || _closing; });
            if (!_waiting)
                return;
            auto values = *std::exchange(_waiting, std::nullopt);
            // Set under the same lock that empties the waiting values, so Flush can't slip in
            // between and return too early.
            _writing = true;
            lock.unlock();
            Store(_path, values);
            lock.lock();
            _writing = false;
            _changed.notify_all();
        }
    }

    const std::string _path = Folders::Player("preferences.json");
    Values _values = Load(_path);

    std::mutex _mutex; // guards what the worker shares
    std::condition_variable _changed;
    std::optional<Values> _waiting;
    bool _writing = false;
    bool _closing = false;
    // Declared last, because the thread starts at once and uses the members above.
    std::thread _worker{[this] { Work(); }};
};

std::unique_ptr<PreferencesFile> opened;

PreferencesFile& File()
{
    if (!opened)
        opened = std::make_unique<PreferencesFile>();
    return *opened;
}

} // namespace

namespace Preferences {

int32_t GetInt(std::string_view key, int32_t otherwise)
{
    // get_if gives null for a null pointer too, so a missing key and another kind end the same
    // way.
    auto* number = std::get_if<int32_t>(File().Find(key));
    return number ? *number : otherwise;
}

float GetFloat(std::string_view key, float otherwise)
{
    auto* value = File().Find(key);
    if (auto* number = std::get_if<float>(value))
        return *number;
    // Whoever edits the file by hand writes 1 for 1.0.
    auto* whole = std::get_if<int32_t>(value);
    return whole ? static_cast<float>(*whole) : otherwise;
}

std::string GetString(std::string_view key, std::string_view otherwise)
{
    auto* text = std::get_if<std::string>(File().Find(key));
    return text ? *text : std::string(otherwise);
}

bool Has(std::string_view key) { return File().Find(key); }
void Set(std::string_view key, int32_t value) { File().Set(key, value); }
void Set(std::string_view key, float value) { File().Set(key, value); }
void Set(std::string_view key, std::string value) { File().Set(key, std::move(value)); }
void DeleteAll() { File().Clear(); }

void Flush()
{
    // Where nothing was used yet there is nothing to wait for, and the file isn't opened just for
    // this.
    if (opened)
        opened->Flush();
}

void Close() { opened.reset(); }

} // namespace Preferences
