#pragma once

#include "core/objects/PrefabSingleton.h"

#include <vector>

class BaseOption;
class MapUnitElement;
class MutiStoryTimeInfoData;

// Tells a part of the story in pictures and lines.
class UIStoryTimePanel : public PrefabSingleton<UIStoryTimePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIStoryTimePanel/UIStoryTimePanel";

    bool IsOpen = false;

    // Runs the steps at the end.
    virtual Task<> Show(Ref<MapUnitElement> element, std::vector<Ref<MutiStoryTimeInfoData>> pages,
                        std::vector<Ref<BaseOption>> opts, bool isNoBackRoomBgm);
    // The room's music comes back, unless the flag says otherwise.
    virtual void Close(bool isNoBackRoomBgm);
};
