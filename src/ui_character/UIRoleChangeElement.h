/*
 * Declares the row that shows one change, either as words with an icon or with its old and new
 * value.
 */
#pragma once

#include "engine/scene/SceneObject.h"

class BaseChangeData;
class Text;
class UIImageSwitch;

// One line of a message about changes.
class UIRoleChangeElement final : public Component
{
public:
    void Refesh(const Ref<BaseChangeData>& changeData);

    void Describe(Fields& f) override;

private:
    // The order matters: the value itself is handed to Image_ChangeIconImg to pick the picture.
    enum EIcon { Gain, Loss, Item, Clue };
    void ShowText(EIcon icon, bool isLoss);
    void ShowValues(int32_t before, int32_t after);

    Weak<UIImageSwitch> Image_InfoImgBg, Image_ChangeIconImg;
    Weak<SceneObject> Image_ArrowImg;
    Weak<Text> Text_InfoText, Text_VauleChangeLeft, Text_VauleChangeRight;
};
