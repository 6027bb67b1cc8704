#pragma once

#include "core/objects/PrefabSingleton.h"

class BranchContent;
class MapUnitElement;
class OptionData;
class ShowContent;

// Dialogues.
class UIMapEventPanel : public PrefabSingleton<UIMapEventPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapEventPanel/UIMapEventPanel";

    bool IsOpen = false;

    // Until the first page is done, with all that follow it by themselves.
    virtual Task<> Open(Ref<BranchContent> branch);
    virtual Task<> ShowSessionContent(std::string contentId);
    virtual Task<> ShowSessionContent(Ref<ShowContent> content);
    // One text. No page: nobody speaks it.
    virtual Task<> ShowDialogContent(Ref<ShowContent> content, bool isScreenTip, std::string des);
    virtual void RegisterOptButton(int index, const Ref<OptionData>& optData);
    // A key; shows the title.
    virtual void SetContentName(const std::string& name);
    virtual Task<> OpenAnim();
    virtual Task<> CloseAnim();
    virtual Task<> Close();
};
