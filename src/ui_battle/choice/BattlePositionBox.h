#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class BattleRole;
class Button;
class Image;
class Text;

// One of the places that the investigator can move to, with whoever will stand there then.
class BattleCharacterPositionChooseElement final : public Component
{
public:
    int32_t Index = 0;
    Ref<BattleRole> Role;

    void Install(int32_t index);
    void SetElement(const Ref<BattleRole>& role);
    // The investigator stands here.
    void SetSelectState(bool select);

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_Deselect, Image_Select, Image_Model;
    Weak<Button> Button_ChoosePosition;
};

// Where the investigator moves to if his plan is to change places. Shows how the others close up and make room.
class BattlePositionBox final : public Component
{
public:
    // Where he stands in the preview; -1 while this is closed.
    int32_t CurrentHeroPosition = -1;

    void ShowChangePositionPanel();
    void HideChangePositionPanel();
    void PreviewChangePositionResult(int32_t targetPosition);

    void Describe(Fields& f) override;

private:
    void UpdateCharacterPositionShow(const OrderedMap<int32_t, Ref<BattleRole>>& places);

    Weak<Text> Text_ChangePositionDesc;
    std::vector<Weak<BattleCharacterPositionChooseElement>> _positionChooseElement;
};
