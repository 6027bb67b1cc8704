#pragma once

#include "engine/scene/SceneObject.h"

class Button;
class Image;
class Text;
namespace sheets {
struct RoleSpecialitySheet;
struct VoroSttrSheet;
} // namespace sheets

// What the pages are made of on which an investigator is made.

// One attribute, with a button to lower and one to raise it.
class UIAttrPointDistributElement final : public Component
{
public:
    int32_t AttrId = 0;
    Ref<sheets::VoroSttrSheet> Data;
    int32_t AttrValue = 0, MaxValue = 0, MinValue = 0;

    // To the least that it can be.
    void Reset(const std::string& title, int32_t id);
    void ListenToPress();
    void Clear();
    void AddAndSubAttrPoint(int32_t value, bool isPlaySound);
    // Between this attribute and what is left for all of them.
    void SetValue(int32_t Difference);
    // What can't be lowered or raised right now looks so.
    void ShowMarks(int32_t left, int32_t all);

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_BG;
    Weak<SceneObject> Image_LeftOff, Image_RightOff;
    Weak<Text> Text_Title, Text_Value;
    Weak<Button> Button_Left, Button_Right;
};

// A profession in the list.
class UIProfessionButtonElement final : public Component
{
public:
    int32_t ProfessionId = 0;
    bool CanChoose = false;

    void Fresh(int32_t id, const std::string& name);
    void SetCanChoose(bool canChoose);
    void BeSelect(bool isselect);
    void OnClick();

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Weak<SceneObject> Image_CantUse, Image_Select;
    Weak<Button> Button_Click;
    Weak<Text> Text_Pro;
};

// A speciality that was drawn, or a place for one.
class UISpecialityElement final : public Component
{
public:
    Ref<sheets::RoleSpecialitySheet> Speciality;

    void Fresh(const Ref<sheets::RoleSpecialitySheet>& speciality);

    void Describe(Fields& f) override;

private:
    Weak<SceneObject> Image_Empty, Image_BG;
    Weak<Text> Text_Name, Text_Effect;
};
