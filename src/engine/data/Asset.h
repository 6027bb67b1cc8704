#pragma once

#include "engine/base/Object.h"

#include <string>

// Something loaded by a path: a picture, a sound, a template, a configuration. Fields that hold one are written as its
// path and come back as the same object. Each kind has `static Ref<Object> Open(const std::string& path)`, which makes
// it from its files and gives none where there are none; load it with Resources::Load<T>(path).
class Asset : public Object
{
public:
    // Empty for one that was made in code or stands inside another asset.
    const std::string& Path() const { return _path; }
    void SetPath(std::string path) { _path = std::move(path); }

private:
    std::string _path;
};

// An asset authored as fields, in the file path + ".json" with its class under "$type".
class DataAsset : public Asset
{
public:
    static Ref<Object> Open(const std::string& path);
    // What holds scripts is always a file of its own: saves keep its path, and so find in it what the next version of the
    // game has to say.
    virtual bool StandsAlone() const { return false; }
};
