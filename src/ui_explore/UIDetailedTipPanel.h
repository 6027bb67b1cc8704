#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"

class GoldData;
class ItemData;

// A few words about what is pressed right now. While it is open, opening it again only moves it.
class UIDetailedTipPanel : public PrefabSingleton<UIDetailedTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIDetailedTipPanel/UIDetailedTipPanel";

    bool IsOpen = false;

    virtual void Open(const std::string& des, Vec3 pos, const std::string& nameStr);
    virtual void Open(const Ref<GoldData>& gold, Vec3 pos);
    virtual void Open(int bulletCount, Vec3 pos);
    virtual void Open(const Ref<ItemData>& item, Vec3 pos);
    virtual void Open(Vec3 pos, const std::string& des, const std::string& nameStr, bool setBgPivot);
    virtual void Close();
};
