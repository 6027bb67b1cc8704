#pragma once

#include "engine/files/Resources.h"

// An asset of which the game has one, read when somebody first asks for it:
//
//     class HallConfig final : public ConfigAsset<HallConfig>
//     {
//     public:
//         static constexpr const char* ResKey = "Config/Hall/HallConfig";
template <class T>
class ConfigAsset : public DataAsset
{
public:
    // Where the file is missing, the values that stand in the class.
    static Ref<T> Instance()
    {
        if (!_instance)
            Reload();
        if (auto instance = _instance.Lock())
            return instance;
        static const auto defaults = Make<T>();
        return defaults;
    }
    static void Reload() { _instance = Resources::Load<T>(T::ResKey); }

private:
    // The resources own it, so that the pictures and materials in it go with all others.
    inline static Weak<T> _instance;
};
