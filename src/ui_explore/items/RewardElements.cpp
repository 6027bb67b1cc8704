/*
 * Fills the two kinds of reward rows from their data: FreshData keeps a copy in Data and writes it
 * to the bound widgets, and for a single item a tap runs ClickCallback.
 */
#include "ui_explore/items/RewardElements.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"

REGISTER_CLASS(UIRewardItemElement);
REGISTER_CLASS(UIRandomRewardElement);

void UIRewardItemElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Button_Click", Button_Click);
    BIND_ALL("Button_Click/", Image_Icon, Text_Content);
}

void UIRewardItemElement::OnCreated()
{
    // ClickCallback is looked up at the tap, so it can be set or changed after the element was
    // created.
    OnTap(Button_Click, this, [](auto& element) {
        if (element.ClickCallback)
            element.ClickCallback();
    });
}

void UIRewardItemElement::FreshData(const RewardData& data)
{
    // Without an item the row keeps its earlier data and look.
    if (!data.Item)
        return;
    Data = data;
    Image_Icon->SetSprite(Resources::Load<Sprite>("UI/Textures/Icon/Item/" + data.Item->Config->Icon));
    GameHelper::AdjustImage(Image_Icon.Lock(), {18, 18});
    // Count 3 gives "Rope x3"; 0 or less gives the bare name.
    Text_Content->SetContent(data.Item->Name() + (data.Count > 0 ? " x" + ToText(data.Count) : ""));
}

void UIRandomRewardElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Text_Content", Text_Content);
}

void UIRandomRewardElement::FreshData(const RandomRewardViewData& data)
{
    Data = data;
    for (auto& item : Data.Items)
        item->Install();
    Text_Content->SetContent(Localized(data.Name));
}
