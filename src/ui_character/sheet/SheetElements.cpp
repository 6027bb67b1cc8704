/*
 * Draws the small pooled pieces of the character sheet: a speciality button, a state icon and a
 * crafting slot. The panel fills a piece through its SetElement or SetButtonElement, which
 * replaces the former click. Since the pieces are used again and again, the button and the
 * crafting slot have a Reset that brings back the empty state, with -1 as id or index.
 */
#include "ui_character/sheet/SheetElements.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "ui/widgets/Inks.h"
#include "ui/widgets/UIImageSwitch.h"

REGISTER_CLASS(UISpecialityButtonElement);
REGISTER_CLASS(UICharacterInfoBuffElement);
REGISTER_CLASS(UIItemCraftElement);

// --- A speciality ---

void UISpecialityButtonElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Deselect, Image_Select, Text_SpecialityName, Button_SelectSpeciality);
}

void UISpecialityButtonElement::Reset()
{
    Button_SelectSpeciality->OnClick.RemoveAll();
    Text_SpecialityName->SetContent("");
    SetButtonState(false);
    SpecialityId = -1;
}

void UISpecialityButtonElement::SetButtonState(bool select)
{
    Image_Select->SetActive(select);
    Image_Deselect->SetActive(!select);
    Text_SpecialityName->Color = select ? LightInk : DarkInk;
}

// The key is localized here, so callers pass the key and not the finished text.
void UISpecialityButtonElement::SetButtonElement(int32_t specialityId, const std::string& key,
                                                 std::function<void(int32_t)> onClickCallBack)
{
    SpecialityId = specialityId;
    Text_SpecialityName->SetContent(Localized(key));
    // Add does not replace, so without this a button filled twice would call both callbacks.
    Button_SelectSpeciality->OnClick.RemoveAll();
    Button_SelectSpeciality->OnClick.Add([specialityId, callback = std::move(onClickCallBack)] {
        if (callback)
            callback(specialityId);
    });
}

// --- A state ---

void UICharacterInfoBuffElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Icon, Text_Layer, Image_Line);
}

// Without data the icon keeps what it showed before.
void UICharacterInfoBuffElement::SetElement(const Ref<BuffData>& data, bool isLast)
{
    if (!data)
        return;
    Image_Icon->SetSprite(data->Icon());
    // The number appears from two layers on: 1 shows just the icon, 3 shows a 3.
    Text_Layer->Owner()->SetActive(data->CurLayer > 1);
    Text_Layer->SetContent(ToText(data->CurLayer));
    Image_Line->SetActive(!isLast);
}

// --- Something to put together ---

void UIItemCraftElement::Describe(Fields& f)
{
    Component::Describe(f);
    // The button is the root of this piece, so the other parts are looked up below it.
    f.Bind("Button_Click", Button_Click);
    BIND_ALL("Button_Click/", ImageSwitch_Icon, Image_RandomItem, Image_Locked, Image_Select, Image_NoneResult);
}

void UIItemCraftElement::SetElement(int32_t index, std::vector<Ref<ItemData>> items, std::function<void(int32_t)> callBack,
                                    bool isResultElement)
{
    if (items.empty()) {
        // Reset hides the mark for no result as well, so it has to come before the mark is set.
        // Index is then -1, whatever was passed in.
        Reset();
        return Image_NoneResult->SetActive(isResultElement);
    }
    Image_NoneResult->SetActive(false);
    Index = index;
    Items = std::move(items);
    // One candidate shows its own icon, two or more show the random mark instead. A lock or
    // selection from before is left as it is; only Reset clears those.
    const bool isOne = Items.size() == 1;
    Image_RandomItem->SetActive(!isOne);
    ImageSwitch_Icon->Owner()->SetActive(isOne);
    if (isOne) {
        auto icon = ImageSwitch_Icon->TargetImage();
        icon->SetSprite(Resources::Load<Sprite>("UI/Textures/Icon/Item/" + Items[0]->Config->Icon));
        // Fitted after the sprite is set, as the size has to suit the new picture.
        GameHelper::AdjustImage(icon, {18, 18});
    }
    Button_Click->OnClick.RemoveAll();
    Button_Click->OnClick.Add([index, callback = std::move(callBack)] {
        if (callback)
            callback(index);
    });
}

// Also drops the references to the items, so an empty slot keeps none of them alive.
void UIItemCraftElement::Reset()
{
    for (auto& mark : {Image_NoneResult, Image_Locked, Image_Select, Image_RandomItem})
        mark->SetActive(false);
    ImageSwitch_Icon->Owner()->SetActive(false);
    Locked = false;
    Button_Click->OnClick.RemoveAll();
    Items.clear();
    Index = -1;
}

// Records and shows the lock but leaves the click in place, so the callback still runs and its
// owner has to look at Locked.
void UIItemCraftElement::SetLocked(bool locked)
{
    Locked = locked;
    Image_Locked->SetActive(locked);
}

void UIItemCraftElement::SetSelected(bool select) { Image_Select->SetActive(select); }
