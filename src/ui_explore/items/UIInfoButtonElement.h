#pragma once

#include "engine/base/Vectors.h"
#include "engine/scene/SceneObject.h"
#include "model/Kinds.h"

#include <functional>
#include <optional>

class Button;
class Image;
class Text;

// A button of UICommonInfoPanel.
class UIInfoButtonElement final : public Component
{
public:
    // Which use of an item it stands for.
    struct ButtonClickCallBackData
    {
        EItemUsageType UsageType = EItemUsageType::Normal;
        int32_t Id = 0;
        int32_t NormalUsageIndex = 0;
    };
    // What whoever shows the panel asks for. The close button calls back without data.
    struct ButtonElement
    {
        int32_t Index = 0;
        EItemUsageType UsageType = EItemUsageType::Normal;
        int32_t Id = 0; // of the attribute or skill that is rolled; its name goes into the label
        int32_t NormalUsageIndex = -1;
        std::string ButtonLocKey;
        std::function<void(int32_t, std::optional<ButtonClickCallBackData>)> OnClickCallBack;
        bool Interactive = true;
    };

    int32_t Index = -1;
    std::optional<ButtonClickCallBackData> CallBackData;

    void Reset();
    void SetButtonElement(const ButtonElement& element);
    void SetButtonState(bool select);
    void SetButtonInteractiveState(bool interactive);

    void Describe(Fields& f) override;

private:
    Weak<Button> Button_Click;
    Weak<Image> Image_Select, Image_Deselect, Image_NonInteractive;
    Weak<Text> Text_Button;
};
