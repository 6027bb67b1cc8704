#pragma once

#include "core/objects/PrefabSingleton.h"

class BranchContent;
class MapUnitElement;
class OperationViewData;
class ShowContent;

// The menu of what can be done with a unit.
class UIOptionOperationPanel : public PrefabSingleton<UIOptionOperationPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIOptionOperationPanel/UIOptionOperationPanel";

    bool IsOpen = false;
    // The hero walks up to the unit before an option runs.
    bool CanUseMoveNode = false;
    Weak<MapUnitElement> Element;

    // These end when the menu has closed, or the chosen option is done.
    virtual Task<> Open(Ref<MapUnitElement> element, Ref<OperationViewData> viewData, bool MoveNode);
    virtual Task<> Open(Ref<MapUnitElement> element, bool MoveNode);
    virtual Task<> Open(Ref<BranchContent> branch, Ref<ShowContent> content, Ref<MapUnitElement> element);
    // Again, after a tag was used.
    virtual Task<> TagAwakenOpen(Ref<MapUnitElement> element);
    // Only a text.
    virtual void Open(const std::string& tipsStr);
    virtual void Close();
};
