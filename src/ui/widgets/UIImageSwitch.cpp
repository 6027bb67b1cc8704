/*
 * Switches a picture, a set of objects or both by one index. SetImage stores the number and calls
 * ShowSprite and ShowObject, which treat a number out of range differently: the sprite stays as it
 * was, while the objects are turned off. OnCreated brings just the objects into line, so the image
 * keeps its sprite until the number changes.
 */
#include "ui/widgets/UIImageSwitch.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(UIImageSwitch);
REGISTER_OPERATION(UIImageSwitch, SetImage);

void UIImageSwitch::SetImage(int32_t index)
{
    // Where CurIndex starts at 0, a first SetImage(0) changes nothing.
    if (index == CurIndex)
        return;
    CurIndex = index;
    ShowSprite();
    ShowObject();
}

void UIImageSwitch::ShowSprite()
{
    auto image = TargetImage();
    if (!image || CurIndex < 0 || CurIndex >= static_cast<int32_t>(Sprites.size()))
        return;
    image->SetSprite(Sprites[CurIndex]);
    if (IsSetNativeSize)
        image->SetNativeSize();
    // Comes last, so these limits win when both flags are set.
    if (IsAdjustSize)
        GameHelper::AdjustImage(image, AdjustSize);
}

void UIImageSwitch::ShowObject()
{
    for (int32_t i = 0; i < static_cast<int32_t>(ImageObjs.size()); ++i)
        if (ImageObjs[i])
            ImageObjs[i]->SetActive(i == CurIndex);
}

Ref<SceneObject> UIImageSwitch::GetObj() const
{
    return CurIndex >= 0 && CurIndex < static_cast<int32_t>(ImageObjs.size()) ? ImageObjs[CurIndex].Lock() : nullptr;
}

Ref<Image> UIImageSwitch::TargetImage() const
{
    if (auto image = Owner()->Get<Image>())
        return image;
    auto button = Owner()->Get<Button>();
    // The graphic of a button needn't be an image; then there is none and ShowSprite returns.
    return button ? Cast<Image>(button->TargetGraphic.Lock()) : nullptr;
}

Ref<RectTransform> UIImageSwitch::RectTrans() const { return Owner()->Rect(); }

void UIImageSwitch::OnCreated() { ShowObject(); }

void UIImageSwitch::Describe(Fields& f)
{
    Component::Describe(f);
    f("IsSetNativeSize", IsSetNativeSize, Authored | Copied);
    f("IsAdjustSize", IsAdjustSize, Authored | Copied);
    f("AdjustSize", AdjustSize, Authored | Copied);
    f("Sprites", Sprites, Authored | Copied);
    f("ImageObjs", ImageObjs, Authored | Copied);
    // Not saved: whoever switches it does so again after a load, and must not be told that it is shown already.
    f("CurIndex", CurIndex, Authored | Copied);
}
