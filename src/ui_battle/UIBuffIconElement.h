#pragma once

#include "engine/scene/SceneObject.h"

class BuffData;
class Image;

// The sign of a state that somebody is in. Pressed, it tells what that means.
class UIBuffIconElement final : public Component
{
public:
    void FreshData(const Ref<BuffData>& data);

    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    void ShowTip();

    Ref<BuffData> _nowShowData;
    Weak<Image> Image_Icon;
};
