#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

// A single movement that an author gives an object: a lamp that swings, fog that comes.
class TweenAnimation final : public Component
{
public:
    std::string Property; // see Properties.cpp
    float From = 0, To = 0;
    float Seconds = 1;
    EEase Ease = EEase::InOutSine;
    int32_t Times = 1; // -1: until somebody stops it
    bool AndBack = false;
    bool PlaysItself = false;

    void Play();
    // Everything stays where it is.
    void Kill();

    void OnStarted() override;
    void OnRecycled() override { StartAnew(); }
    void Describe(Fields& f) override;

private:
    Ref<Tween> _tween;
};
