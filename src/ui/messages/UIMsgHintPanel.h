#pragma once

#include "core/objects/PrefabSingleton.h"
#include "ui/widgets/Turns.h"

class Animator;
class Button;
class Text;

// A hint that goes by itself, or with a tap. Hints that come while one is up wait for their turn.
class UIMsgHintPanel : public PrefabSingleton<UIMsgHintPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMsgHintPanel/UIMsgHintPanel";

    bool IsOpen = false;

    // The text is a key, or stands for itself.
    virtual Task<> ShowPopup(std::string contentKey, bool needClick);
    // Until it has gone. All who wait for a hint go on.
    virtual Task<> Close();

    void Describe(Fields& f) override;

private:
    Task<> Hide();

    Weak<Animator> Anim_Content;
    Weak<SceneObject> Waits; // the mark of what goes on with a tap
    Weak<Button> Button_Mask;
    Weak<Text> Text_Content;
    Turns _turns;
    uint32_t _shown = 0; // counts them
};
