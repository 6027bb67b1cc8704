#pragma once

#include "core/objects/PrefabSingleton.h"

class Camera;
class ScreenBlurEffect;

// The root of everything drawn on the canvas: every panel stands below Trans_Views, every head-up element of a role
// below Trans_ChildElement, and UICamera draws them.
class UIRoot : public PrefabSingleton<UIRoot>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIRoot";

    void Describe(Fields& f) override;

    // Fits the canvas of a panel or head-up element, if it has one, to the camera. A negative order keeps the authored.
    static void SetCanvas(const Ref<SceneObject>& object, int sortingOrder);
    // The frame that keeps clear of a notch follows the player's setting from here on.
    virtual void AddOutBoundAdaptate();
    // Panels ask for a blurred ground. The dark shade behind them does that job, so these do nothing.
    virtual void OpenBlurEffect(Ref<Transform>) {}
    virtual void CloseBlurEffect(Ref<Transform>) {}

    // Cameras of scenes stack both on themselves, in this order.
    Weak<Camera> UICamera, NoBlurUICamera;
    Weak<ScreenBlurEffect> BlurEffect;
    Weak<Transform> Trans_Views;
    Weak<Transform> Trans_ChildElement;
    // All panels stand in it. What must reach the very edge of the screen is made wider than it.
    Weak<Transform> OutBoundPanel;
};
