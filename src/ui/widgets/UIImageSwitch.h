#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"

class Image;

// Shows one of several pictures, one of several objects, or both.
class UIImageSwitch final : public Component
{
public:
    bool IsSetNativeSize = false;
    // Native size as well, but held to these limits.
    bool IsAdjustSize = false;
    Vec2 AdjustSize;
    std::vector<Ref<Sprite>> Sprites;
    std::vector<Weak<SceneObject>> ImageObjs;
    int32_t CurIndex = 0;

    // Nothing happens if it is shown already.
    void SetImage(int32_t index);
    // None where there is no object of this number.
    Ref<SceneObject> GetObj() const;
    // Its own image, or that of its button.
    Ref<Image> TargetImage() const;
    Ref<RectTransform> RectTrans() const;

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void ShowSprite();
    void ShowObject();
};
