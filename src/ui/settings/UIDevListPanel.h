#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

class Button;
class RectTransform;
class ScrollView;

// Who made this game. The list rolls by itself until somebody touches the screen.
class UIDevListPanel : public PrefabSingleton<UIDevListPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIDevListPanel/UIDevListPanel";

    bool IsOpen = false;
    bool IsStopPlay = false;
    float Speed = 14; // units a second

    virtual void Open();
    virtual void Close();

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    Task<> MoveContent();

    Weak<SceneObject> Anim_Content, Anim_AvatarOne, Anim_AvatarTwo;
    Weak<ScrollView> ScrollView_List;
    Weak<RectTransform> Trans_NameList;
    Weak<Button> Button_AvatarOne, Button_AvatarTwo, Button_BackBtn;
    Opening _opening;
};
