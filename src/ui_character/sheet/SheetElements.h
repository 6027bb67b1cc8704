#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <vector>

class BuffData;
class Button;
class Image;
class ItemData;
class Text;
class UIImageSwitch;

// The small things of UICharacterInfoPanel, which come from its pools.

// A speciality in the list.
class UISpecialityButtonElement final : public Component
{
public:
    int32_t SpecialityId = -1;

    void Reset();
    void SetButtonState(bool select);
    void SetButtonElement(int32_t specialityId, const std::string& key, std::function<void(int32_t)> onClickCallBack);

    void Describe(Fields& f) override;

private:
    Weak<SceneObject> Image_Deselect, Image_Select;
    Weak<Text> Text_SpecialityName;
    Weak<Button> Button_SelectSpeciality;
};

// A state that he is in.
class UICharacterInfoBuffElement final : public Component
{
public:
    // The last one has no line after it.
    void SetElement(const Ref<BuffData>& data, bool isLast);

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_Icon;
    Weak<Text> Text_Layer;
    Weak<SceneObject> Image_Line;
};

// What is put together, or what may come of it: one thing, or several of which nobody knows which it will be.
class UIItemCraftElement final : public Component
{
public:
    int32_t Index = -1; // in its row; -1 while it is empty
    std::vector<Ref<ItemData>> Items;
    bool Locked = false;

    void SetElement(int32_t index, std::vector<Ref<ItemData>> items, std::function<void(int32_t)> callBack,
                    bool isResultElement);
    void Reset();
    void SetLocked(bool locked);
    void SetSelected(bool select);

    void Describe(Fields& f) override;

private:
    Weak<Button> Button_Click;
    Weak<UIImageSwitch> ImageSwitch_Icon;
    Weak<SceneObject> Image_RandomItem, Image_Locked, Image_Select, Image_NoneResult;
};
