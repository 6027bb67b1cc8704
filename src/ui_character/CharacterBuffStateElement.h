#pragma once

#include "engine/scene/SceneObject.h"

class BuffData;
class Image;
class Text;

// The sign of a state on a card, with its layers if there are several.
class CharacterBuffStateElement final : public Component
{
public:
    void SetBuffElement(const Ref<BuffData>& buff);
    // The card of whoever is chosen is light.
    void SetSelectState(bool select);

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_Icon;
    Weak<Text> Text_Layer;
};
