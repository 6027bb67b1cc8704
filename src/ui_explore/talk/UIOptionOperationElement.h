#pragma once

#include "core/helpers/OperationViewData.h"
#include "engine/scene/SceneObject.h"

class Animator;
class Button;
class CanvasGroup;
class Text;
class Toggle;
class ToggleGroup;
class UIImageSwitch;

// A row of the option menu.
class UIOptionOperationElement final : public Component
{
public:
    OptionViewData Data;
    int32_t ShowMaxCount = 10; // characters of the first line of a long label

    void FreshData(const OptionViewData& data, const Ref<ToggleGroup>& group);
    // Looks chosen or not.
    void FreshButtonActive(bool isSelected);
    // Ready for the pool.
    void Clear();
    // What stands on a row for this label.
    static std::string Arrange(const std::string& label, size_t firstLine);

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Weak<Animator> Anim_Content;
    Weak<CanvasGroup> _group;
    Weak<Toggle> Toggle_Button;
    Weak<UIImageSwitch> ImageSwitch_Select;
    Weak<Animator> _switchAnim;
    Weak<Text> Text_Select, Text_Confire;
    Weak<Button> Button_Select;
};
