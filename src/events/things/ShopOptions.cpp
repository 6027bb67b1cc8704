/*
 * Script steps that open a shop and then steer it: it speaks, offers answers, and changes its
 * prices, goods and display. Run works on the panel that Shop() gives, so the opening step has to
 * come before the others. Spoken lines and saved marks share one list in the panel's ShopRecord,
 * which is how a line can be kept from being said twice. Speaking, changing one item's price and
 * updating the right side do nothing while IsAboutChosen() says no.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "events/BaseOption.h"
#include "events/talk/BranchContent.h"
#include "map/units/MapUnitElement.h"
#include "model/items/BattleShopConfig.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"

// Steps by which a shop lives: they act on the one that is open.
namespace {

Ref<UIMapShopPanel> Shop() { return UIMapShopPanel::Instance(); }

void Remember(std::vector<std::string>& marks, const std::string& mark)
{
    // Keeps each mark once: remembering "a", "b", "a" leaves "a", "b".
    if (std::find(marks.begin(), marks.end(), mark) == marks.end())
        marks.push_back(mark);
}

class EnterShopOption final : public BaseOption
{
    std::string OpenKey;
    Ref<BattleShopConfig> ShopConfigs;
    FIELDS(BaseOption, OpenKey, ShopConfigs)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // Read before Open, so it tells what was open when the step began, whatever opening the
        // shop changes.
        const bool isCovered = IsAnyOpen<UIMapEventPanel, UIFirstPersonPanel>();
        auto shop = ShopConfigs ? ShopConfigs->GetShopData(OpenKey) : nullptr;
        // Open is called whether or not the shop is covered; isCovered only decides if the script
        // waits for the task it gave. Without shop data nothing opens and the step is over at
        // once.
        auto greeted = shop ? Shop()->Open(shop) : Task<>();
        return isCovered ? Task<>() : std::move(greeted); // nobody can tap below what waits for this step
    }
};
REGISTER_CLASS(EnterShopOption);

// Something that whoever stands behind the counter says, and what can be answered. Shops remember by its lasting number
// that it was said.
class ShopSpeakData final : public Object
{
public:
    std::string SpeakContent;
    std::vector<Ref<OptionData>> SpeakDatas;

    void Describe(Fields& f) override
    {
        f("SpeakContent", SpeakContent);
        f("SpeakDatas", SpeakDatas);
    }
    bool NeedsIdentity() const override { return true; }
};
REGISTER_CLASS(ShopSpeakData);

class ShopSpeakOption final : public BaseOption
{
    enum class ESpeakMode { Random, Continuity, First, OnlyPlay = 5 };
    BOOST_DESCRIBE_NESTED_ENUM(ESpeakMode, Random, Continuity, First, OnlyPlay)

    ESpeakMode EMode = ESpeakMode::Random;
    std::vector<Ref<ShopSpeakData>> Events;
    FIELDS(BaseOption, EMode, Events)

    Ref<ShopSpeakData> Choose() const
    {
        // Random and First index Events directly and rely on Run having turned away an empty list.
        if (EMode == ESpeakMode::Random)
            return Events[Random::General().Range(0, static_cast<int32_t>(Events.size()))];
        if (EMode == ESpeakMode::First)
            return Events[0];
        return EMode == ESpeakMode::OnlyPlay ? NextNew() : nullptr;
    }

    // Each once, in their order.
    Ref<ShopSpeakData> NextNew() const
    {
        // A reference, not a copy: the mark pushed below has to land in the shop's own record.
        auto& said = Shop()->ShopRecord->ShopRecord;
        for (size_t i = 0; i < Events.size(); ++i) {
            // The mark joins identity and position: identity 40 at index 2 gives "402". Moving an
            // entry within Events changes its mark, so a line said before may be heard again.
            const std::string mark = ToText(Events[i]->Identity()) + ToText(i);
            if (std::find(said.begin(), said.end(), mark) != said.end())
                continue;
            // One new line per call, marked before it is spoken. With three new lines, three calls
            // give them in turn and a fourth gives null, after which Run says nothing.
            said.push_back(mark);
            return Events[i];
        }
        return nullptr;
    }

    bool IsOnlyTalk() const override { return true; }
    Task<> Run(Ref<MapUnitElement>) override
    {
        if (Events.empty()) {
            Log::Error("无商店对话配置");
            co_return;
        }
        // Asked before Choose, because NextNew writes its mark while choosing; the other way round
        // a line would count as said without being heard.
        if (!Shop()->IsAboutChosen())
            co_return; // it may still be said another time
        if (auto speech = Choose()) {
            // The answers are offered only when the speech task has finished.
            co_await Shop()->PlayShopSpeak(speech->SpeakContent);
            Shop()->AddSelectBtn(speech->SpeakDatas);
        }
    }
};
REGISTER_CLASS(ShopSpeakOption);

// Offers answers with no speech before them, and without asking IsAboutChosen() as ShopSpeakOption
// does.
class ShopSelectPanelOption final : public BaseOption
{
    std::vector<Ref<OptionData>> SpeakDatas;
    FIELDS(BaseOption, SpeakDatas)

    Task<> Run(Ref<MapUnitElement>) override
    {
        Shop()->AddSelectBtn(SpeakDatas);
        return {};
    }
};
REGISTER_CLASS(ShopSelectPanelOption);

// Less: ShopNum is less than what was bought since the shop opened.
class ShopingNumOption final : public BaseOption
{
    int32_t ShopNum = 0;
    ECompareType Type = ECompareType::Equal;
    std::vector<Ref<IOptionFunction>> options;
    FIELDS(BaseOption, ShopNum, Type, options)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        // ShopNum is the left operand: ShopNum 2 with Less runs the options at 3 bought (2 < 3)
        // but not at 2. Their task is returned, so this step lasts as long as they do.
        return Compare(ShopNum, Type, Shop()->ShopItemNum) ? BattleHelper::TriggerOpts(options, unit) : Task<>();
    }
};
REGISTER_CLASS(ShopingNumOption);

// Of what the player has chosen.
class ChangeItemPrice final : public BaseOption
{
    // Chooses the field that counts: DiscountVaule when true, TarPrice when false. The other one
    // is ignored.
    bool IsProportion = false;
    float DiscountVaule = 0;
    int32_t TarPrice = 0;
    FIELDS(BaseOption, IsProportion, DiscountVaule, TarPrice)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto shop = Shop();
        if (!shop->IsAboutChosen())
            return {};
        if (!shop->CurItem)
            Log::Error("当前没有选中Item");
        else if (IsProportion)
            shop->SetItemPrice(DiscountVaule);
        else
            shop->SetItemPrice(TarPrice);
        return {};
    }
};
REGISTER_CLASS(ChangeItemPrice);

// Concerns the whole shop, so it asks neither for a chosen item nor for IsAboutChosen().
class ChangeAllItemPrice final : public BaseOption
{
    float DiscountVaule = 0;
    FIELDS(BaseOption, DiscountVaule)

    Task<> Run(Ref<MapUnitElement>) override
    {
        Shop()->SetAllItemPrice(DiscountVaule);
        return {};
    }
};
REGISTER_CLASS(ChangeAllItemPrice);

// Writes to the list that NextNew reads. A SaveRecord equal to one of its marks, such as "402" in
// the example there, would make that line count as said.
class SaveShopRecord final : public BaseOption
{
    std::string SaveRecord;
    FIELDS(BaseOption, SaveRecord)

    Task<> Run(Ref<MapUnitElement>) override
    {
        Remember(Shop()->ShopRecord->ShopRecord, SaveRecord);
        return {};
    }
};
REGISTER_CLASS(SaveShopRecord);

class AddShopItems final : public BaseOption
{
    std::vector<Ref<BuyItemData>> AddData;
    FIELDS(BaseOption, AddData)

    Task<> Run(Ref<MapUnitElement>) override
    {
        Shop()->AddShopItems(AddData);
        // After the items are added, so that the refreshed list takes them in.
        Shop()->UpdataShopItemList();
        return {};
    }
};
REGISTER_CLASS(AddShopItems);

class SetAllShopItemDisplay final : public BaseOption
{
    // Reversed on its way to SetActive: true here makes the content inactive.
    bool IsAllHide = false;
    FIELDS(BaseOption, IsAllHide)

    Task<> Run(Ref<MapUnitElement>) override
    {
        Shop()->Trans_ItemContent->SetActive(!IsAllHide);
        Shop()->UpdataShopItemList(); // pages are turned only where there is something
        return {};
    }
};
REGISTER_CLASS(SetAllShopItemDisplay);

class CleanShopRightInfo final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        if (Shop()->IsAboutChosen())
            Shop()->UpdateCurItemRightBtn();
        return {};
    }
};
REGISTER_CLASS(CleanShopRightInfo);

class UpdataGoldDisplay final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        Shop()->UpdataGoldText();
        return {};
    }
};
REGISTER_CLASS(UpdataGoldDisplay);

class ShopSetCloseTag final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        Shop()->SetCloseTag();
        return {};
    }
};
REGISTER_CLASS(ShopSetCloseTag);

} // namespace
