#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

class Animator;
class Image;
class ItemData;
class Text;
class Toggle;

// Small parts that the lists of several panels are made of.

// A picture and what it is called; the text is a key.
class UICaptionElement final : public Component
{
public:
    void Install(const std::string& des, const Ref<Sprite>& sprite);
    void Describe(Fields& f) override;

private:
    Weak<Text> Text_Des;
    Weak<Image> Image_Caption;
};

// A name that stands for a longer description; both are keys.
class UIDescriptionElement final : public Component
{
public:
    std::string Title, Des;

    void Fresh(std::string title, std::string des);
    void Describe(Fields& f) override;

private:
    Weak<Text> Text_Name;
};

// An item that should not exist.
class UIMythologicalElement final : public Component
{
public:
    Ref<ItemData> Data;

    void Fresh(const Ref<ItemData>& item);
    void Describe(Fields& f) override;

private:
    Weak<Image> Image_ItemIcon;
    Weak<Text> Text_Name;
};

// Dots under pages, one for each.
class UIPagePointElement final : public Component
{
public:
    void Fresh(bool isSelected);
    void Describe(Fields& f) override;

private:
    Weak<Image> Image_UnSelected, Image_Selected;
};

class ButtonPointElement final : public Component
{
public:
    void SetCurrentPointSelect(bool select);
    void Describe(Fields& f) override;

private:
    Weak<Image> Image_NonSelect, Image_Select;
};

// A row of labels for a row of values.
class UITextValueElement final : public Component
{
public:
    std::vector<Weak<Text>> Texts;

    // Values without a label are left out, and labels without a value stay as they are.
    template <class... A>
    void SetValue(const A&... values)
    {
        SetTexts({ToText(values)...});
    }
    void Describe(Fields& f) override;

private:
    void SetTexts(const std::vector<std::string>& texts);
};

// On the list of a dropdown: while it is open, the dropdown looks open.
class SetDropDown final : public Component
{
public:
    Weak<Image> Mask;
    Weak<Text> Title;
    Color ColorOpen, ColorClose;

    void OnStarted() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void Show(bool isOpen);
};

// Colours the label of a toggle. Templates bind SetLabel to the toggle's change.
class SetToggleLabel final : public Component
{
public:
    Weak<Text> Label;
    Weak<Toggle> TargetToggle;
    Color Select, NotSelect; // the one that it takes when it is off, and when it is on

    void SetLabel();
    void Describe(Fields& f) override;
};

// The parts of a row of tabs, for the panel that drives them.
class TabButtons final : public Component
{
public:
    Weak<Animator> Anim;
    std::vector<Weak<Toggle>> Buttons;
    std::vector<Weak<Text>> Texts;
    std::vector<Weak<Image>> Images;

    void Describe(Fields& f) override;
};
