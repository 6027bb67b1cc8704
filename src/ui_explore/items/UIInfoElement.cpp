/*
 * Shows a paragraph with an optional picture and title. SetElement and SetItemAttributeElement
 * both turn their input into finished text and pass it to SetElementWithContent, which does the
 * switching on and off. Attribute names become links whose target is the attribute's number, and a
 * tap on one leads to Explain, which turns the number back into an attribute and opens its
 * description.
 */
#include "ui_explore/items/UIInfoElement.h"

#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/HyperlinkText.h"
#include "ui/widgets/UIImageSwitch.h"
#include "ui_explore/items/UICommonInfoPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

REGISTER_CLASS(UIInfoElement);

void UIInfoElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Trans_Title", Trans_Title);
    BIND_ALL("Trans_Title/", ImageSwitch_Title, Text_Title);
    f.Bind("Text_Content", _hyperLinkText);
}

void UIInfoElement::SetElement(InfoElementType type, const std::string& titleKey, const std::string& contentKey)
{
    SetElementWithContent(type, Localized(titleKey), Localized(contentKey));
}

void UIInfoElement::SetElementWithContent(InfoElementType type, const std::string& title, const std::string& content)
{
    // Indexed by the order of InfoElementType: EquipInfo is 2 and gets picture 2, WeaponInfo is 6
    // and gets picture 4. The entry for None is a filler that is not read. A new or moved type
    // needs its entry here at the same place.
    constexpr int pictures[] = {0, 0, 2, 3, 0, 1, 4};
    Trans_Title->SetActive(type != InfoElementType::None);
    if (type != InfoElementType::None)
        ImageSwitch_Title->SetImage(pictures[static_cast<size_t>(type)]);
    Text_Title->Owner()->SetActive(!title.empty());
    Text_Title->SetContent(title);
    _hyperLinkText->Owner()->SetActive(!content.empty());
    _hyperLinkText->SetContent(content);
}

void UIInfoElement::SetItemAttributeElement(InfoElementType type, const std::string& titleKey,
                                            const std::vector<EItemAttr>& itemAttrList)
{
    std::vector<std::string> links;
    // The number is what Explain gets back; the name in brackets is what the player sees.
    for (auto attr : itemAttrList)
        links.push_back(Format("<a href={0}>[{1}]</a>", static_cast<int32_t>(attr), BattleHelper::GetName(attr)));
    // Links are for dark panels; on parchment they need more ink.
    SetElementWithContent(type, Localized(titleKey), "<color=#8A4B14>" + Join(links, " ") + "</color>");
    _hyperLinkText->SetHyperlinkTextClickCallBack(
        [self = Weak<UIInfoElement>(this)](const std::string& link) { self->Explain(link); });
}

void UIInfoElement::Explain(const std::string& link)
{
    int32_t number = 0;
    // A link that isn't a number is ignored.
    if (!TryParse(link, number))
        return;
    const auto attr = static_cast<EItemAttr>(number);
    UIDetailedTipPanel::Instance()->Open(BattleHelper::GetDesc(attr), _hyperLinkText->Trans()->Position() + Vec3{0, -5, 0},
                                         BattleHelper::GetName(attr));
    UICommonInfoPanel::Instance()->ActiveMaskCloseButton();
}
