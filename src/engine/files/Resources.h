#pragma once

#include "engine/data/Asset.h"
#include "engine/task/Task.h"

#include <optional>
#include <string>

// What the build made of the authored files, by paths without an ending: "UI/Prefabs/UILoadingPanel/UILoadingPanel".
// An asset, once loaded, stays for the whole run, so a second look-up is cheap. A thing of another kind counts as absent,
// and what is absent is no error here: callers chain their fallbacks.
namespace Resources {

template <class T>
Ref<T> Load(const std::string& path);
// Reads the file elsewhere while the frames go on.
template <class T>
Task<Ref<T>> LoadAsync(std::string path);

// Files with their ending.
bool Exists(const std::string& file);
std::optional<std::string> ReadText(const std::string& file);
// Where it is on the disk, for whoever reads it in a thread. Empty if it isn't there, or was given.
std::string PathOf(const std::string& file);

// A file that exists in this run only, before those on the disk.
void Give(const std::string& file, std::string bytes);

// Forgets everything, for tests and the end of the program.
void Close();

using Opener = Ref<Object> (*)(const std::string& path);
Ref<Object> Find(const std::string& path, Opener open);
// Only what is loaded already.
Ref<Object> Known(const std::string& path, Opener open);
// From here to DropPrefetched, the files of this path are read from memory.
Task<> Prefetch(std::string path);
void DropPrefetched();

template <class T>
Ref<T> Load(const std::string& path)
{
    return Cast<T>(Find(path, &T::Open));
}

template <class T>
Task<Ref<T>> LoadAsync(std::string path)
{
    if (auto known = Known(path, &T::Open))
        co_return Cast<T>(known);
    co_await Prefetch(path);
    auto asset = Load<T>(path);
    DropPrefetched();
    co_return asset;
}

} // namespace Resources

// The content of a file as it is: path + ".txt" or ".bytes".
class TextAsset : public Asset
{
public:
    std::string Bytes;
    static Ref<Object> Open(const std::string& path);
};
