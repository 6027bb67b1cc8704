/*
 * Implements two tags that deal in items. StorageConfig opens a container whose content depends on
 * a check: Decide looks up the result or makes it and records it on the unit, and Use picks one of
 * two storages by it. ItemTagConfig works the other way: it gathers the hero's items that fit its
 * rules, lets the player pick one, spends it and runs the steps of the rule. Both show the same
 * storage panel and hold the hero while it is open.
 */
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "map/people/HeroRoleModel.h"
#include "model/items/ItemData.h"
#include "model/items/ItemStorageData.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "story/ShowNarratorOption.h"
#include "tags/JudgeTagConfig.h"
#include "ui/messages/UIMsgHintPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"

// Tags by which things change hands: a container, and a thing that wants one of the investigator's own.
namespace {

// The order is FirstOpt in Prepare, then the decision with its step, then the panel. A result that
// is already recorded skips the step, but the panel opens again.
class StorageConfig final : public BaseTagConfig
{
public:
    StorageConfig() : BaseTagConfig("common_tags_name_chakan", EExploreSkill::None, true)
    {
        IsNoAwakeOpen = IsDouble = true;
    }

    // What he finds may depend on a check, which is made once. Whoever has one of these items needs no dice.
    std::vector<int32_t> CheckItems;
    EHeroAttribute CheckAttr = EHeroAttribute::None;
    EExploreSkill CheckSkill = EExploreSkill::Scout;
    Ref<BaseOption> FirstOpt = Make<ShowNarratorOption>();
    Ref<BaseOption> SuccessOpt;
    Ref<ItemStorageData> SuccessStorage = Make<ItemStorageData>();
    Ref<BaseOption> FailOpt;
    Ref<ItemStorageData> DefaultStorage = Make<ItemStorageData>();
    FIELDS(BaseTagConfig, CheckItems, CheckAttr, CheckSkill, FirstOpt, SuccessOpt, SuccessStorage, FailOpt, DefaultStorage)

    EExploreSkill GetCheckSkill() const override
    {
        // An attribute takes the place of the skill: once CheckAttr is set, the default Scout is
        // no longer reported here.
        return CheckAttr == EHeroAttribute::None ? CheckSkill : EExploreSkill::None;
    }
    EHeroAttribute GetCheckAttribute() const override { return CheckAttr; }
    std::optional<OptionViewData> GetOption(const Ref<MapUnitElement>& element) override
    {
        auto button = GetOptionViewData(element);
        // The key has to be the same as in Decide, or the button would go on announcing a roll
        // that is not made. A button without a callback keeps its description.
        if (button && button->Callback &&
            RecordHelper::LoadRecord("RollResult" + BaseKey(), ERecordType::Element, element)) {
            button->OptionDes = {"", "", button->OptionDes.OtherDes}; // nothing is rolled any more
            button->IsSkillBtn = false;
        }
        return button;
    }

protected:
    bool RollsAgain() const override { return false; }
    bool Rolls() const { return CheckSkill != EExploreSkill::None || CheckAttr != EHeroAttribute::None; }

    Task<bool> Prepare(Ref<MapUnitElement> element) override
    {
        // The default FirstOpt is a narration without text, which is skipped here. An option of
        // another kind runs in any case.
        auto narration = Cast<ShowNarratorOption>(FirstOpt);
        if (FirstOpt && !(narration && narration->DesKey.empty()))
            co_await FirstOpt->Enter(element, true);
        co_return bool(element);
    }

    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        // With neither dice nor items to check, this Fail stands: DefaultStorage opens, and there
        // is no record and no step. As CheckSkill starts as Scout, it has to be set to None for
        // that.
        auto result = EDiceResult::Fail;
        if (Rolls() || !CheckItems.empty())
            result = co_await Decide(element);
        const HeroRoleModel::Hold busy(BattleHelper::MapHero());
        if (result == EDiceResult::GreatSuccess)
            BattleHelper::HeroData()->SkillGrow(EExploreSkill::SleightOfHand);
        // Results that are no success share DefaultStorage. If the chosen storage is null, no
        // panel opens.
        if (auto storage = BattleHelper::IsSuccess(result) ? SuccessStorage : DefaultStorage)
            co_await UIItemStoragePanel::Instance()->Open(element, storage, BaseKey());
        co_return EMenu::AsAuthored;
    }

    // Takes the result from the first source that has one: the record on the unit, an item the
    // hero carries, then the dice. A new result is saved before its step runs.
    Task<EDiceResult> Decide(Ref<MapUnitElement> element)
    {
        const std::string key = "RollResult" + BaseKey();
        // The record holds the number of the enum value as a float, so a 2 is saved as 2.0 and
        // read back as 2. Leaving here keeps SuccessOpt and FailOpt from running a second time.
        if (auto decided = RecordHelper::LoadRecord(key, ERecordType::Element, element))
            co_return static_cast<EDiceResult>(decided->Value);
        auto items = BattleHelper::HeroInfo()->AllItem();
        auto helps = [this](auto& item) { return std::ranges::find(CheckItems, item->Id) != CheckItems.end(); };
        // A carried item gives an ordinary Success, not a great one. With CheckItems empty nothing
        // matches, and the dice decide. With items but no dice configured, the Fail stays.
        auto result = std::ranges::any_of(items, helps) ? EDiceResult::Success : EDiceResult::Fail;
        if (result == EDiceResult::Fail && Rolls())
            result = co_await TagHelper::Roll(
                BattleHelper::GetDiceData(nullptr, CheckSkill, CheckAttr, ERoleExtraAttribute::None), true);
        // None leaves no record, so the next visit decides anew.
        if (result != EDiceResult::None) // the step may save
            RecordHelper::SaveRecord(key, ERecordType::Element, element)->Value = static_cast<float>(result);
        if (auto step = BattleHelper::IsSuccess(result) ? SuccessOpt : FailOpt)
            co_await step->Enter(element, true);
        co_return result;
    }
};
REGISTER_CLASS(StorageConfig);

class ItemTagConfig final : public BaseTagConfig
{
public:
    ItemTagConfig() : BaseTagConfig("map_common_useitem") { IsNoAwakeOpen = IsDouble = IsPlot = true; }

    // Which items fit, and what they do.
    struct UseItemActionData
    {
        bool IsRemoveItem = false;  // else it costs a charge
        std::vector<int32_t> Items; // one of these; any if there are none
        std::vector<EItemAttr> ItemAttrs;
        std::vector<EItemTag> ItemTags;
        std::vector<Ref<BaseOption>> Opts;
        RECORD_FIELDS(IsRemoveItem, Items, ItemAttrs, ItemTags, Opts)

        bool Fits(const ItemData& item) const
        {
            // Items are alternatives, while tags and attributes must all be there. With Items 3
            // and 7 and one tag, item 7 fits if it has that tag too. An empty list demands
            // nothing, so a rule with three empty lists takes any item.
            return (Items.empty() || std::ranges::find(Items, item.Id) != Items.end()) &&
                   std::ranges::all_of(ItemTags, [&](auto tag) { return item.HaveTag(tag); }) &&
                   std::ranges::all_of(ItemAttrs, [&](auto attr) { return item.HaveAttr(attr); });
        }
    };
    std::vector<UseItemActionData> CanUseItems;
    FIELDS(BaseTagConfig, CanUseItems)

protected:
    // An item stands there once for each use that it has here.
    std::vector<Ref<ItemData>> _GetAllItem() const
    {
        std::vector<Ref<ItemData>> fitting;
        // The order is that of the hero's items first and of the rules second, so entries for the
        // same item stand side by side.
        for (auto& item : BattleHelper::HeroInfo()->AllItem())
            for (auto& rule : CanUseItems)
                if (rule.Fits(*item))
                    fitting.push_back(item);
        return fitting;
    }

    Task<EMenu> Use(Ref<MapUnitElement> element) override
    {
        auto items = _GetAllItem();
        auto panel = UIItemStoragePanel::Instance();
        // Without a fitting item the player gets a message, and the panel is not opened.
        if (items.empty()) {
            co_await UIMsgHintPanel::Instance()->ShowPopup("common_tip_wujiaohudaoju_des", false);
            co_return EMenu::AsAuthored;
        }
        {
            // The block ends the hold when the panel is done, before the item is spent and the
            // steps run.
            const HeroRoleModel::Hold busy(BattleHelper::MapHero());
            co_await panel->ItemOpen(element, items);
        }
        auto item = panel->SelectItemData;
        // A null selection fits no rule, so it leaves by the same exit as an item that no rule
        // takes, and nothing is spent.
        auto rule = std::ranges::find_if(CanUseItems, [&](auto& each) { return item && each.Fits(*item); });
        if (rule == CanUseItems.end())
            co_return EMenu::AsAuthored;
        // Copied because rule points into CanUseItems, and the steps have to stay valid across the
        // waits below.
        auto steps = rule->Opts;
        Ref<BattleRole> hero = BattleHelper::HeroInfo();
        // The item is paid before the steps run, so they already find it gone or one charge
        // poorer.
        co_await (rule->IsRemoveItem ? item->RemoveItem(hero) : item->ConsumeItem(hero, 1));
        co_await BattleHelper::TriggerOpts(steps, element);
        co_return EMenu::AsAuthored;
    }
};
REGISTER_CLASS(ItemTagConfig);

} // namespace
