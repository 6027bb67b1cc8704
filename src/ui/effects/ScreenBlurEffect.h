#pragma once

#include "engine/scene/Component.h"

struct BlurData
{
    float blur_size = 1;
    int32_t blur_iteration = 1;
    int32_t blur_down_sample = 1;
    float blur_spread = 1;
};

// On the camera of the panels, for a blurred ground behind them. Nobody turns it on: the dark shade does that job.
class ScreenBlurEffect final : public Component
{
public:
    BlurData Settings;
    bool IsSupported = false; // by this device

    void OnCreated() override;
    void Describe(Fields& f) override;
};
