#pragma once

#include "battle/Kinds.h"
#include "core/objects/PrefabSingleton.h"

class Animator;

// How a battle ended, and the way back to the map.
class UIBattleOverPanel : public PrefabSingleton<UIBattleOverPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIBattleOverPanel/UIBattleOverPanel";

    // A victory is being shown.
    bool IsOpen = false;

    // Until the map is back. AutoCloseLoading: it opens the curtain itself.
    virtual Task<> Open(bool autoCloseLoading);
    virtual void Close();

    void Uninitialize() override { Close(); }
    void Describe(Fields& f) override;

private:
    Task<> FreshResult();
    Task<> BackMap(EFightResult result);

    bool _autoCloseLoading = true;
    Weak<Animator> Anim_Result;
};
