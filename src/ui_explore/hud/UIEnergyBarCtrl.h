#pragma once

#include "engine/scene/SceneObject.h"

class Image;
class Tween;

// How long the hero can still run from somebody who is after him. The bar floats over his head.
class UIEnergyBarCtrl final : public Component
{
public:
    // From his first step on the run until he has his breath back.
    bool IsOpen = false;

    void Init();
    // In every frame in which the player moves the hero, and in those in which he doesn't.
    void StartMove();
    void StopMove(bool setShowDisplay);
    // He runs.
    static bool CheckCanShowView();

    void Describe(Fields& f) override;

private:
    void BeginRun();
    void Drain();
    void Recover(bool setShowDisplay);
    void FollowHead();
    void Show(bool isShown);
    float Ratio() const { return _maxEnergy > 0 ? _nowEnergy / _maxEnergy : 1; }

    Weak<Image> Image_BarBg, Image_SliderBar;
    Weak<SceneObject> Anim_FxAnim;
    Weak<Transform> Trans_SnakePos;
    float _maxEnergy = 0, _nowEnergy = 0;
    Ref<Tween> _snakePosAnim;
    bool _isInit = false;
};
