#pragma once

#include "core/objects/PrefabSingleton.h"

class Animator;
class Button;

// What a player should know before the first start.
class UICareTipPanel : public PrefabSingleton<UICareTipPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICareTipPanel/UICareTipPanel";

    bool IsClick = false;

    // Until the player has read it.
    virtual Task<> Run();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    Weak<Animator> Anim_Content;
    Weak<Button> Button_Close;
};
