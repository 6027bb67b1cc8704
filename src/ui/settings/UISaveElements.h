#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/Kinds.h"

#include <functional>

class Button;
class Image;
class SaveData;
class Text;

// A save in the list, or the place for a new one.
class UISaveDataElement final : public Component
{
public:
    Ref<SaveData> Data;
    bool IsAddSave = false;

    void FreshData(const Ref<SaveData>& data, bool IsNormal);
    void OpenActionView();
    void CloseActionView();

    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    Weak<Button> Button_AddSave, Button_Click;
    Weak<SceneObject> Trans_Info, Trans_SaveBG, Trans_SelectBg, Trans_AutoBG, Trans_Select;
    Weak<Image> RawImage_Screenshot;
    Weak<Text> Text_Name, Text_Date;
};

// What can be done with the chosen one.
class UISaveButtonElement final : public Component
{
public:
    // The label is a key.
    void Fresh(ESavePanelButtonState state, const std::string& str);
    void SetAction(std::function<void()> action);
    void OnSelected() { Select(true); }
    void UnSelected() { Select(false); }

    void Describe(Fields& f) override;

private:
    void Select(bool isSelected);

    Weak<Image> Image_Background, Image_Checkmark, Image_Frame;
    Weak<Text> Text_UnSelect, Text_OnSelect;
    Weak<Button> Button_Click;
};
