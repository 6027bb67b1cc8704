#pragma once

#include "core/objects/PrefabSingleton.h"

class Button;
class Tween;
class UIImageSwitch;

// The buttons for the settings and for the speed of the time. They come and go by themselves.
class UISetAndTimeCtrlPanel : public PrefabSingleton<UISetAndTimeCtrlPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UISetAndTimeCtrlPanel/UISetAndTimeCtrlPanel";

    // The button for the speed is there.
    bool IsOpen = false;

    virtual void Open();
    virtual void Close();
    // The button for the settings, which nobody sees before the first call.
    virtual void ActiveSetbtn(bool isActive);

    bool IsShowSpeedBtn() const;
    bool IsShowSettingBtn() const;

    void Initialize() override;
    void OnFrame() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    void OnClickSpeedUp();
    void OnClickOpenSetPanel();
    void ShowSpeed();
    void Touch(const Weak<Button>& button);

    Weak<SceneObject> Anim_Content;
    Weak<Button> Button_SpeedUp, Button_Setting;
    Weak<UIImageSwitch> _speedSwitch;
    Ref<Tween> _touchTween;
    bool _firstShow = false;
    float _darkTime = 0;
};
