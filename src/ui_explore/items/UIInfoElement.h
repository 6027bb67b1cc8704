#pragma once

#include "engine/scene/SceneObject.h"
#include "model/Kinds.h"

#include <vector>

class HyperlinkText;
class Text;
class UIImageSwitch;

// A titled paragraph of UICommonInfoPanel.
class UIInfoElement final : public Component
{
public:
    // What stands beside the title.
    enum class InfoElementType {
        None,
        NormalItemInfo,
        EquipInfo,
        SpecialUsage,
        SpecialityInfo,
        SpecialityEffect,
        WeaponInfo
    };

    // By keys, or as they are. Without a type there is no title.
    void SetElement(InfoElementType type, const std::string& titleKey, const std::string& contentKey);
    void SetElementWithContent(InfoElementType type, const std::string& title, const std::string& content);
    // Names that explain themselves when they are tapped.
    void SetItemAttributeElement(InfoElementType type, const std::string& titleKey,
                                 const std::vector<EItemAttr>& itemAttrList);

    void Describe(Fields& f) override;

private:
    void Explain(const std::string& link);

    Weak<HyperlinkText> _hyperLinkText;
    Weak<SceneObject> Trans_Title;
    Weak<UIImageSwitch> ImageSwitch_Title;
    Weak<Text> Text_Title;
};
