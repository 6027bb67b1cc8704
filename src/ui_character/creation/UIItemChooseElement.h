#pragma once

#include "engine/scene/SceneObject.h"
#include "ui_character/Kinds.h"

class Image;
class ItemData;
class Text;

// A place for something that a new investigator may take along, or has packed.
class UIItemChooseElement final : public Component
{
public:
    // Something lies here that can still be packed.
    bool IsCanPut = false;
    // What was packed still shows where it was taken from.
    bool IsEmpty = true;
    Ref<ItemData> Data;
    EItemState ItemState = EItemState::None;

    void Fresh(const Ref<ItemData>& data, EItemState state);
    // Explains what lies here, with a button to pack it or to take it out.
    void OnClick();
    // Where nothing can be put.
    void Disable();

    bool IsCareer() const { return ItemState == EItemState::InCareerBag || ItemState == EItemState::InCareerPool; }
    bool IsInBag() const { return ItemState == EItemState::InCommonBag || ItemState == EItemState::InCareerBag; }

    void Describe(Fields& f) override;

private:
    void Act();
    void _ChangeState();

    Weak<SceneObject> Image_Common, Image_Career, Image_Disable, Image_ChargeBg, Image_Select;
    Weak<Image> Image_Item;
    Weak<Text> Text_Charge;
};
