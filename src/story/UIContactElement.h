#pragma once

#include "engine/scene/SceneObject.h"

class Image;
class Text;

// Somebody who waits for the investigator: a face, and what is known about him.
class UIContactElement final : public Component
{
public:
    // The description is a key.
    void Fresh(const std::string& headSprite, const std::string& des);
    void Describe(Fields& f) override;

private:
    Weak<Image> Image_Head;
    Weak<Text> Text_Des;
};
