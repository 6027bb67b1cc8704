#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

class Animator;

// The curtain between two places. Whoever opens it may be called while an earlier one still closes it: the curtain stays.
class UILoadingPanel : public PrefabSingleton<UILoadingPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UILoadingPanel/UILoadingPanel";

    // From the first movement until it has gone: meanwhile nobody can do anything.
    bool IsOpen = false;

    // Until it covers the screen.
    virtual Task<> OpenLoading();
    // After so many seconds, until it has gone.
    virtual Task<> CloseLoading(float delay);

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    Weak<Animator> Anim_Content;
    Opening _opening;
};
