#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"

class Button;
class MapNodeElement;
class Text;
class Tween;

// The way out of a room that is only looked at. It is there whenever the player is free to take it.
class UIVisualExitPanel : public PrefabSingleton<UIVisualExitPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIVisualExitPanel/UIVisualExitPanel";

    bool IsOpen = false;
    float MoveTime = 0.5f;

    // It comes and goes by itself in every frame; nothing happens in a room that has no such way.
    virtual void Open();
    virtual void Close();

    void Initialize() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    Task<> Leave();
    void Slide(Vec2 to, std::function<void()> then);

    Weak<SceneObject> Anim_Content;
    Weak<Button> Button_ExitBtn;
    Weak<Text> Text_ExitTxt;
    Vec2 _startPos, _hidePos;
    bool _isLeaving = false;
};
