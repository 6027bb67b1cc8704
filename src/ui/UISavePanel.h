#pragma once

#include "core/objects/PrefabSingleton.h"

// The saves of the current investigator.
class UISavePanel : public PrefabSingleton<UISavePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UISavePanel/UISavePanel";

    bool IsOpen = false;

    virtual void Open();
    virtual void Close();
    virtual void FreshSaveRecord();
    // Until the mark of an automatic save has come or gone.
    virtual Task<> SetActiveAutoSaveTip(bool isActive);
};
