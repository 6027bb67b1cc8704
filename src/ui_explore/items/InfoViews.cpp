/*
 * Turns items, tokens, specialities and buffs into pages of text for UICommonInfoPanel. The public
 * views check their input, gather a Page and hand it to Show, which fills pooled elements into the
 * current root; where there is nothing to tell they go to ShowNothing instead. Both use _view, so
 * a page still waiting for the end of its frame doesn't appear once another has taken its place.
 * UpdateRightRegionShow must have chosen the layout before: Show takes the root from there, but
 * the container to reveal from Page::IsWithoutButton, and the two have to agree.
 */
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/sheets/ItemSheets.h"
#include "core/sheets/RoleSheets.h"
#include "core/sheets/SkillSheets.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "ui_explore/items/UICommonInfoPanel.h"

using Type = UIInfoElement::InfoElementType;

struct UICommonInfoPanel::Page
{
    // Filled and unpacked by position, here and in Show, so the order of the fields matters.
    struct Paragraph
    {
        Type Kind = Type::None;
        std::string Title, Content;
        std::vector<EItemAttr> Attributes{}; // instead of a content
    };

    bool IsWithoutButton = false;
    std::string Title;
    std::vector<Paragraph> Paragraphs{};
};

// The page comes by value because the coroutine still reads it after the wait.
Task<> UICommonInfoPanel::Show(Page page)
{
    const uint32_t view = _view.Begin();
    ClearInfoElements();
    Image_EmptyTip->Owner()->SetActive(false);
    Trans_Title->SetActive(true);
    Text_Title->SetContent(page.Title);
    _curInfoElementRoot->Owner()->GetInParents<ScrollView>()->BeginAtTop();
    for (auto& [kind, title, content, attributes] : page.Paragraphs) {
        auto element = Pool_InfoElement->Alloc<UIInfoElement>(_curInfoElementRoot.Lock());
        if (!element)
            continue;
        if (attributes.empty())
            element->SetElementWithContent(kind, title, content);
        else
            element->SetItemAttributeElement(kind, title, attributes);
        element->Owner()->SetActive(true);
        InfoElements.push_back(element);
    }
    co_await EndOfFrame();
    // A later Show or ShowNothing during the wait makes this number stale, and then the container
    // is left to the newer call.
    if (_view.Is(view))
        (page.IsWithoutButton ? Trans_WithoutButton : Trans_WithButton)->SetActive(true);
}

// --- Items ---

std::string UICommonInfoPanel::TitleOf(const ItemData& item)
{
    if (!item.HaveAttr(EItemAttr::Broken))
        return item.Name();
    // English puts a space between the words, as in "Broken Lamp"; in other languages the two are
    // joined directly.
    return BattleHelper::GetName(EItemAttr::Broken) + (IsEnglish() ? " " : "") + item.Name();
}

static std::string DescriptionOf(const ItemData& item)
{
    const std::string costs = item.GetChargeCostDescribe();
    return Localized(item.Config->Sheet->Des) + (costs.empty() ? "" : "\n" + costs);
}

// The row tells about each tag in the cell of the same number. Some tags explain themselves.
static std::string AboutTag(const ItemData& item, size_t index)
{
    // An empty result makes ShowItem drop the paragraph, so these two cases return before the
    // general description at the end can fill in.
    if (item.ItemTags[index] == EItemTag::CanDecrypt && item.IsShowCharge() && item.ChargeCount() == 0)
        return ""; // there was one try
    if (item.ItemTags[index] == EItemTag::CanImprove && !item.HaveAttr(EItemAttr::Unimproved))
        return ""; // it is done
    const auto& keys = item.Config->Sheet->DesKey;
    std::string text;
    if (index < keys.size()) {
        // The cell "weapon" has no words of its own: a weapon tag then shows WeaponDescribe alone,
        // while another key puts its text below that after a blank line. With three tags and two
        // cells, the tag at index 2 gets no text here and falls back to GetDesc, even if it is
        // CanWeapon.
        text = keys[index] == "weapon" ? "" : Localized(keys[index]);
        if (item.ItemTags[index] == EItemTag::CanWeapon)
            text = item.WeaponDescribe() + (text.empty() ? "" : "\n\n" + text);
    }
    return text.empty() ? BattleHelper::GetDesc(item.ItemTags[index]) : text;
}

static Type KindOf(EItemTag tag)
{
    switch (tag) {
    case EItemTag::CanEquipe: return Type::EquipInfo;
    case EItemTag::CanWeapon: return Type::WeaponInfo;
    case EItemTag::CanUse:
    case EItemTag::CanEat: return Type::NormalItemInfo;
    default: return Type::SpecialUsage;
    }
}

Task<> UICommonInfoPanel::ShowItemCraftInfo(Ref<ItemData> data) { return ShowItem(data, false); }

Task<> UICommonInfoPanel::ShowItemInfo(Ref<ItemData> data) { return ShowItem(data, true); }

Task<> UICommonInfoPanel::ShowItem(const Ref<ItemData>& data, bool withTags)
{
    if (!data || !data->Config)
        return ShowNothing(false);
    Page page{.Title = TitleOf(*data)};
    // Without a Des in the sheet the charge costs are left out too, as they are part of this
    // paragraph.
    if (!data->Config->Sheet->Des.empty())
        page.Paragraphs.push_back({Type::None, "", DescriptionOf(*data)});
    if (!data->ItemAttr.empty())
        page.Paragraphs.push_back({Type::NormalItemInfo, "ui_item_attr", "", data->ItemAttr});
    for (size_t i = 0; withTags && i < data->ItemTags.size(); ++i)
        if (auto about = AboutTag(*data, i); !about.empty())
            page.Paragraphs.push_back({KindOf(data->ItemTags[i]), BattleHelper::GetName(data->ItemTags[i]), about});
    return Show(std::move(page));
}

Task<> UICommonInfoPanel::ShowItemCraftResultInfo(std::vector<Ref<ItemData>> items)
{
    if (items.empty())
        return ShowNothing(false);
    if (items.size() == 1)
        return ShowItemCraftInfo(items[0]);
    auto isWeapon = [](const ItemData& item) { return item.HaveTag(EItemTag::CanWeapon); };
    auto isGear = [](const ItemData& item) { return item.HaveTag(EItemTag::CanEquipe); };
    // The groups overlap: an item that is both weapon and gear is named in both. A StoryProp that
    // is neither appears under 02 and again under 05.
    const std::pair<const char*, std::function<bool(const ItemData&)>> groups[] = {
        {"ui_detailedtip_des_04", isWeapon},
        {"ui_detailedtip_des_03", isGear},
        {"ui_detailedtip_des_02", [=](const ItemData& item) { return !isWeapon(item) && !isGear(item); }},
        {"ui_detailedtip_des_05", [](const ItemData& item) { return item.HaveAttr(EItemAttr::StoryProp); }},
    };
    Page page{.Title = Localized("ui_characterdetail_craftresulttip")};
    for (auto& [title, belongs] : groups) {
        std::vector<std::string> names;
        for (auto& item : items)
            if (belongs(*item))
                names.push_back(item->Name());
        if (!names.empty())
            page.Paragraphs.push_back({Type::NormalItemInfo, Localized(title), Join(names, ",")});
    }
    return Show(std::move(page));
}

// --- What else there is ---

Task<> UICommonInfoPanel::ShowNothing(bool isWithoutButton)
{
    // Ends the view first, so that a Show still waiting doesn't bring its container back over the
    // empty page.
    _view.End();
    ClearInfoElements();
    ShowEmpty(isWithoutButton);
    return {};
}

Task<> UICommonInfoPanel::ShowTokenInfo(int32_t attrId)
{
    constexpr int32_t tokens[] = {
        static_cast<int32_t>(EHeroAttribute::Luck), static_cast<int32_t>(ERoleExtraAttribute::Gold),
        static_cast<int32_t>(ERoleExtraAttribute::Bullet), static_cast<int32_t>(ERoleExtraAttribute::StagePower)};
    // Ids from both enums are compared as plain numbers; one outside these four gives the empty
    // page.
    if (std::find(std::begin(tokens), std::end(tokens), attrId) == std::end(tokens))
        return ShowNothing(false);
    Page page;
    // A listed id without a row still goes to Show, as a page with an empty title and no
    // paragraphs.
    if (auto row = SheetManager::Instance()->MainSheet->VoroSttrSheet.Find(attrId)) {
        page.Title = Localized(row->Name);
        if (auto about = Localized(row->Des); !about.empty())
            page.Paragraphs.push_back({Type::None, "", about});
    }
    return Show(std::move(page));
}

Task<> UICommonInfoPanel::ShowSpecialityInfo(Ref<sheets::RoleSpecialitySheet> sheet)
{
    if (!sheet)
        return ShowNothing(true);
    Page page{.IsWithoutButton = true, .Title = Localized(sheet->Name)};
    // Either paragraph may be missing; with both keys empty the page has just its title.
    if (!sheet->DescriptionKey.empty())
        page.Paragraphs.push_back(
            {Type::SpecialityInfo, Localized("ui_infoelement_specialityinfo"), Localized(sheet->DescriptionKey)});
    if (!sheet->EffectKey.empty())
        page.Paragraphs.push_back(
            {Type::SpecialityEffect, Localized("ui_infoelement_specialityeffect"), Localized(sheet->EffectKey)});
    return Show(std::move(page));
}

Task<> UICommonInfoPanel::ShowBuffInfo(std::vector<Ref<BuffData>> buffs)
{
    if (buffs.empty())
        return ShowNothing(true);
    Page page{.IsWithoutButton = true, .Title = Localized("ui_battlepanel_characterbuffinfo")};
    for (auto& buff : buffs)
        page.Paragraphs.push_back({Type::NormalItemInfo, buff->Name(), buff->Description()});
    return Show(std::move(page));
}
