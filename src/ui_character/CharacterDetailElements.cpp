/*
 * Fills the boxes that describe a role: a titled text, a list of states and a list of items. The
 * text and the states add up the heights of their parts and hand the sum to Fit, whose task ends
 * with the frame; the item box leaves its size to the layout. State rows and item slots come from
 * pools, so a refill begins with Clear, which gives the old ones back.
 */
#include "ui_character/CharacterDetailElements.h"

#include "core/objects/FastPrefabPool.h"
#include "engine/data/Classes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/things/BattleElements.h"

REGISTER_CLASS(CharacterDetailInfoElement);
REGISTER_CLASS(CharacterBuffDetailDescElement);
REGISTER_CLASS(CharacterBuffDetailInfoElement);
REGISTER_CLASS(CharacterItemInfoElement);

namespace {

constexpr float Rim = 2; // below the last line of a box

// At the end of the frame the list around knows it, too.
Task<> Fit(Ref<SceneObject> box, float height)
{
    // box is taken by value, so it outlives the wait below even if the caller has let go of it.
    box->Rect()->SetHeight(height);
    Layout::Rebuild(box);
    co_await EndOfFrame();
}

} // namespace

// --- A text ---

void CharacterDetailInfoElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Image_Title", Image_Title);
    f.Bind("Image_Title/Text_Title", Text_Title);
    f.Bind("Text_DetailInfo", Text_DetailInfo);
}

Task<> CharacterDetailInfoElement::SetElement(std::string title, std::string content)
{
    Text_Title->SetContent(title);
    Text_DetailInfo->SetContent(content);
    // The new text has to be laid out before its height is read below; otherwise the box would get
    // the height of the old one.
    Layout::Rebuild(Text_DetailInfo->Owner());
    // A title of 24 and a text of 60 give 24 + 60 + 2 = 86.
    return Fit(Owner(), Image_Title->Rect()->Height() + Text_DetailInfo->Rect()->Height() + Rim);
}

// --- States ---

void CharacterBuffDetailDescElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Trans_IconRoot", Trans_IconRoot);
    f.Bind("Trans_IconRoot/Image_BuffIcon", Image_BuffIcon);
    f.Bind("Text_DetailInfo", Text_DetailInfo);
}

void CharacterBuffDetailDescElement::SetElement(const std::string& content, const Ref<Sprite>& icon)
{
    Image_BuffIcon->SetSprite(icon);
    Text_DetailInfo->SetContent(content);
    Layout::Rebuild(Owner()->Parent()); // which gives the text its width
    Owner()->Rect()->SetHeight(GetElementHeight());
}

float CharacterBuffDetailDescElement::GetElementHeight() const
{
    // A text of 14 still takes a row of 20, one of 35 takes 35. The result holds once SetElement
    // has laid the text out.
    return std::max(20.0f, Text_DetailInfo->Rect()->Height());
}

void CharacterBuffDetailInfoElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Pool_CharacterBuffDetailElement, Image_Title);
    f.Bind("Image_Title/Text_Title", Text_Title);
    f.Bind("Trans_BuffElementRoot", Trans_BuffElementRoot);
}

Task<> CharacterBuffDetailInfoElement::SetElement(std::vector<Ref<BuffData>> buffs)
{
    if (buffs.empty())
        return {};
    Clear();
    Text_Title->SetContent(Localized("ui_battlepanel_characterbuffinfo"));
    auto list = Trans_BuffElementRoot->Owner()->Get<VerticalLayoutGroup>();
    float height = Image_Title->Rect()->Height() + list->Padding.Top + Rim;
    for (auto& buff : buffs) {
        auto row =
            buff->IsHide()
                ? nullptr
                : Pool_CharacterBuffDetailElement->Alloc<CharacterBuffDetailDescElement>(Trans_BuffElementRoot.Lock());
        if (!row)
            continue;
        row->SetElement(buff->Name() + "\n" + buff->Description(), buff->Icon());
        // The gap counts from the second row on, which is why the row joins the list only after
        // this. With a title of 24, a top padding of 4, a spacing of 5 and rows of 20 and 35, the
        // box is 30 + 20 + 5 + 35 = 90 high.
        height += row->GetElementHeight() + (_buffDescElements.empty() ? 0 : list->Spacing);
        _buffDescElements.push_back(row);
    }
    return Fit(Owner(), height);
}

void CharacterBuffDetailInfoElement::Clear()
{
    Pool_CharacterBuffDetailElement->Recycle(_buffDescElements);
    Owner()->Rect()->SetHeight(Image_Title->Rect()->Height());
}

// --- Items ---

void CharacterItemInfoElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Pool_ItemElement, Image_Title);
    f.Bind("Image_Title/Text_Title", Text_Title);
    f.Bind("Trans_ItemRoot", Trans_ItemRoot);
}

void CharacterItemInfoElement::SetElement(const std::string& title, const std::vector<Ref<ItemData>>& items)
{
    Clear();
    Text_Title->SetContent(title);
    for (auto& item : items)
        if (auto slot = Pool_ItemElement->Alloc<UIBattleItemElement>()) {
            slot->FreshData(item, [](Ref<ItemData> picked) {
                // The panel is looked up at the tap, so where there is no battle panel a tap does
                // nothing.
                if (auto panel = UIBattlePanel::Existing())
                    panel->OnClickItem(picked);
            });
            _itemElements.push_back(slot);
        }
    Layout::Rebuild(Trans_ItemRoot->Owner());
}

void CharacterItemInfoElement::Clear()
{
    for (auto& slot : _itemElements)
        slot->Reset();
    Pool_ItemElement->Recycle(_itemElements);
}

void CharacterItemInfoElement::SetElementSelect(const Ref<ItemData>& data, bool select)
{
    // A null item marks nothing, not even slots without Data. Other slots keep their state, so
    // moving the mark takes SetAllElementsSelect(false) first.
    for (auto& slot : _itemElements)
        if (data && slot->Data == data)
            slot->SetSelectState(select);
}

void CharacterItemInfoElement::SetAllElementsSelect(bool select)
{
    for (auto& slot : _itemElements)
        slot->SetSelectState(select);
}
