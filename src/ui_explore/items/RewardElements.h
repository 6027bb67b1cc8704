/*
 * Two row components for rewards, one for a single item and one for a random group, which keep and
 * show the data handed to FreshData.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "model/items/RewardData.h"

#include <functional>

class Button;
class Image;
class Text;

// Something to take: a row of UIRewardPanel.
class UIRewardItemElement final : public Component
{
public:
    RewardData Data;
    // May be empty; a tap then does nothing.
    std::function<void()> ClickCallback;

    void FreshData(const RewardData& data);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Weak<Button> Button_Click;
    Weak<Image> Image_Icon;
    Weak<Text> Text_Content;
};

// A group on its wheel.
class UIRandomRewardElement final : public Component
{
public:
    RandomRewardViewData Data;

    void FreshData(const RandomRewardViewData& data);

    void Describe(Fields& f) override;

private:
    Weak<Text> Text_Content;
};
