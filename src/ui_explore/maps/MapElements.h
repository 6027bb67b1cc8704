#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class Button;
class Image;
class MapNodeData;
class RectTransform;
class Text;
class Tween;

// A place on the area map, in the list beside it.
class UIMapChooseElement final : public Component
{
public:
    // What it takes to go there: effort each time, the first time, or none.
    enum class ENodeState { Loop, Consume, NotConsume };

    Ref<MapNodeData> NodeData;
    bool NodeIsTrigger = false; // one can go there now
    ENodeState State = ENodeState::Loop;

    void Refesh(const Ref<MapNodeData>& data, std::function<void()> onClick);
    void SetState(ENodeState state);
    void SetSelected(bool selected);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Ref<Sprite> SelectLoopSpr, SelectConsumeSpr, SelectNotSpr, NoneLoopSpr, NoneConsumeSpr, NoneNotSpr;
    Color SelectColor, NotColor;
    float MoveTime = 0.15f, MoveXDis = -5;

    Weak<Image> Image_SelectBg, Image_NotBg;
    Weak<Text> Text_NodeName;
    Weak<Button> Button_Click;
    Vec2 _labelPlace, _selectPlace;
};

// One of the efforts that he has, or could have.
class UIMapPowerElement final : public Component
{
public:
    enum class EPowerState { Complete, Consume, None };

    void SwitchPowerSpr(EPowerState state);

    void Describe(Fields& f) override;

private:
    Ref<Sprite> GreenSpr, YelSpr, NoneSpr;
    Weak<Image> Image_Power;
    Ref<Tween> _blink;
};
