/*
 * Lets the player look through the items of a battle and pick one way to use one of them. A tap on
 * a slot changes what is looked at, _curSelectItem, and refills the usage buttons; a tap on a
 * button writes the choice into the hero's CurrentBehaviourData. The view keeps no copy of that
 * choice but reads it back through Chosen. UpdateMarks brings slots, buttons and description in
 * line with both, so it has to run after either has changed.
 */
#include "ui_battle/things/BattleItemView.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemActions.h"
#include "model/items/ItemData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"
#include "ui_battle/things/BattleElements.h"
#include "ui_explore/items/UICommonInfoPanel.h"

REGISTER_CLASS(BattleItemView);

// What the investigator is about to use; none if he does something else.
static Ref<BattleItemUsageData> Chosen()
{
    auto action = BattleHelper::HeroInfo()->CurrentBehaviourData;
    return action->BehaviorType == BattleActiveBehaviorType::UseItem ? action->ItemUsageData : nullptr;
}

static bool IsChosen(const BattleItemUsageData& usage)
{
    // The buttons get new usage objects at each refill, so the choice is recognised by its fields.
    // Comparing the references would lose the mark once the item is opened again.
    auto chosen = Chosen();
    return chosen && chosen->Item == usage.Item && chosen->UsageType == usage.UsageType && chosen->Id == usage.Id &&
           chosen->NormalUsageIndex == usage.NormalUsageIndex;
}

void BattleItemView::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("BG/Trans_ItemSelectContent/ItemSelectScrollView/Viewport/Trans_ItemElementRoot", Trans_ItemElementRoot);
    const std::string info = "BG/Trans_SelectItemInfoContent";
    f.Bind(info, Trans_SelectItemInfoContent);
    f.Bind(info + "/Text_SelectItemNameText", Text_SelectItemNameText);
    f.Bind(info + "/ItemSelectInfoScrollView/Viewport/SelectItemDetail/Text_SelectItemInfo", Text_SelectItemInfo);
    f.Bind("BG/Trans_ItemSelectButtonScrollView/Viewport/Trans_SelectItemButtonRoot", Trans_SelectItemButtonRoot);
    f.Bind("BG/Trans_ItemSelectEmpty", Trans_ItemSelectEmpty);
}

Task<> BattleItemView::ShowItemSelectPanel()
{
    auto fits = [](const ItemData& item) { return !item.HaveAttr(EItemAttr::StoryProp) && !item.UnableToUseInBattle(); };
    // Every test includes fits, so a story prop stays out even if it is a weapon.
    const auto items = BattleBag::List({
        [=](const ItemData& item) { return fits(item) && item.HaveTag(EItemTag::CanWeapon); },
        [=](const ItemData& item) { return fits(item) && item.HaveTag(EItemTag::CanEquipe); },
        fits,
    });
    BattleBag::Fill(_itemElements, Trans_ItemElementRoot.Lock(), items,
                    [self = Weak(this)](Ref<ItemData> item) { self->OnClickSelectItem(item); });
    Trans_ItemSelectEmpty->SetContent(Localized(items.empty() ? "ui_battleui_nothingtouse" : "ui_battleui_pickitem"));
    auto chosen = Chosen();
    // Opening starts at the item of the current choice, or at none, whatever was looked at before.
    _curSelectItem = chosen ? chosen->Item : nullptr;
    Owner()->SetActive(true);
    // Comes before UpdateMarks, which marks the buttons made here and fills in the description
    // that this call leaves alone.
    UpdateItemSelectInfoPanel(_curSelectItem);
    UpdateMarks();
    return {};
}

void BattleItemView::HideItemSelectPanel()
{
    Owner()->SetActive(false);
    // This forgets the item looked at; the choice in CurrentBehaviourData stays.
    _curSelectItem = nullptr;
}

void BattleItemView::UpdateMarks()
{
    auto chosen = Chosen();
    for (auto& slot : _itemElements) {
        // Without the test of Data, a slot without an item would equal an empty _curSelectItem and
        // be marked.
        slot->SetSelectState(slot->Data && slot->Data == _curSelectItem);
        slot->SetUsageState(slot->Data && chosen && chosen->Item == slot->Data);
    }
    for (auto& button : _itemButtonElements)
        button->SetSelectState(IsChosen(*button->UsageData));
    if (!_curSelectItem)
        return;
    // The request to pick a target stands above the description until the first target is there;
    // with TargetCount() at 1 the description stands alone.
    const bool isAiming = UIBattlePanel::Instance()->SelectState && chosen && chosen->Item == _curSelectItem &&
                          BattleHelper::HeroInfo()->CurrentBehaviourData->TargetCount() == 0;
    Text_SelectItemInfo->SetContent((isAiming ? Localized("ui_battleui_picktarget") + "\n" : "") +
                                    _curSelectItem->GetDescribeInBattle());
}

// --- One item ---

void BattleItemView::OnClickSelectItem(const Ref<ItemData>& data)
{
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // A second tap on the same item closes its details but doesn't take back a chosen usage.
    _curSelectItem = data == _curSelectItem ? nullptr : data;
    UpdateItemSelectInfoPanel(_curSelectItem);
    UpdateMarks();
}

void BattleItemView::UpdateItemSelectInfoPanel(const Ref<ItemData>& data)
{
    // The old buttons go before the early returns below; otherwise an item without charges would
    // still offer those of the item before.
    UIBattlePanel::Instance()->Pool_ItemUsageButtonElement->Recycle(_itemButtonElements);
    Trans_SelectItemInfoContent->SetActive(bool(data));
    Trans_ItemSelectEmpty->Owner()->SetActive(!data);
    if (!data)
        return;
    Text_SelectItemNameText->SetContent(UICommonInfoPanel::TitleOf(*data));
    Text_SelectItemInfo->Owner()->GetInParents<ScrollView>()->BeginAtTop();

    // id is for checks and index for normal usages. The one that isn't needed stays 0, so that
    // IsChosen can compare all fields.
    auto usage = [&](EItemUsageType type, int32_t id, int32_t index) {
        auto made = Make<BattleItemUsageData>();
        made->Item = data;
        made->UsageType = type;
        made->Id = id;
        made->NormalUsageIndex = index;
        return made;
    };
    // A broken item offers its repair and nothing else.
    if (data->IsBroken())
        return Offer(BattleHelper::GetName(EItemTag::CanRepair), usage(EItemUsageType::Repair, 0, 0));
    // Used up: the name and description remain, but there is no button.
    if (data->IsShowCharge() && data->ChargeCount() <= 0)
        return;
    for (auto& [way, effects] : data->NormalUsageEffect) {
        if (!ItemActions::WorksHere(effects))
            continue;
        const std::string label = Localized(way->ButtonLocKey);
        Offer(label.empty() ? Localized("item_use_tip_shiyong") : label, usage(EItemUsageType::Normal, 0, way->Index));
    }
    for (auto& [way, outcomes] : data->SkillUsageEffects) {
        // The first outcome alone decides whether the check is offered, and it may be read only if
        // there is one.
        if (outcomes.empty() || !ItemActions::WorksHere(outcomes.front()))
            continue;
        // If both a skill and an attribute are given, the attribute counts.
        const bool isSkill = way->Skill != EExploreSkill::None && way->Attribute == EHeroAttribute::None;
        const std::string check =
            isSkill ? BattleHelper::GetLocalization(way->Skill) : BattleHelper::GetLocalization(way->Attribute);
        const std::string label = Localized(way->ButtonLocKey);
        Offer(Format(label.empty() ? Localized("item_use_tip_jiandingshiyong") : label, check),
              isSkill ? usage(EItemUsageType::Skill, static_cast<int32_t>(way->Skill), 0)
                      : usage(EItemUsageType::Attribute, static_cast<int32_t>(way->Attribute), 0));
    }
}

void BattleItemView::Offer(const std::string& label, const Ref<BattleItemUsageData>& usage)
{
    auto button = UIBattlePanel::Instance()->Pool_ItemUsageButtonElement->Alloc<BattleItemButtonElement>(
        Trans_SelectItemButtonRoot.Lock());
    // The button belongs to the panel's pool, so it holds this view weakly.
    button->SetSelectSkillButtonElement(label, usage, [self = Weak(this)](Ref<BattleItemButtonElement> pressed) {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        self->OnClickUsage(pressed->UsageData);
    });
    _itemButtonElements.push_back(button);
}

// A second tap takes the choice back.
void BattleItemView::OnClickUsage(const Ref<BattleItemUsageData>& usage)
{
    auto panel = UIBattlePanel::Instance();
    auto hero = BattleHelper::HeroInfo();
    auto action = hero->CurrentBehaviourData;
    // Has to be read before the action is changed below, since IsChosen looks at that action.
    const bool wasChosen = IsChosen(*usage);
    panel->SelectState = false;
    action->UnEquipSkill();
    action->IsSelectPosition = false;
    action->BehaviorType = wasChosen ? BattleActiveBehaviorType::None : BattleActiveBehaviorType::UseItem;
    action->ItemUsageData = wasChosen ? nullptr : usage;
    if (!wasChosen)
        BattleChoiceRow::ChooseTargets(*action, action->GetTargetSelectType(), 1);
    panel->UpdateCharacterSelectState(hero, true);
    panel->BottomBar->UpdateBottomButtons(hero);
    panel->ChoiceRow->UpdateMarks();
    UpdateMarks();
}
