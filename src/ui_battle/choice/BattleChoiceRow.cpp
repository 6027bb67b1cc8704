/*
 * Runs a row of pooled entries with a dot for each, where the one in the middle is explained and a
 * tap chooses or takes back. Each opening clears the row, adds its entries, settles _curIndex and
 * calls Open, which sizes the row. Dragging, tapping and opening all lead to Center, which brings
 * dots, explanation and marks in line with _curIndex. What was chosen isn't kept here but in the
 * investigator's data; the row itself holds only _isMoving, for a change of places that has no
 * place yet.
 */
#include "ui_battle/choice/BattleChoiceRow.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "skills/cards/BattleSkillData.h"
#include "ui/widgets/Elements.h"
#include "ui/widgets/UICenterOnDrag.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattlePositionBox.h"
#include "ui_battle/things/BattleItemView.h"

#include <algorithm>

REGISTER_CLASS(UIBattleSkillElement);
REGISTER_CLASS(BattleChoiceRow);

// --- One entry ---

void UIBattleSkillElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Text_Name, Image_Icon, Trans_Mask, Anim_OnSelect);
}

// The entries come from a pool and may have stood for something else before. So all that says what
// they stand for is reset here, and each Fresh method sets its own field after this call, never
// before it.
void UIBattleSkillElement::Show(const std::string& name, const Ref<Sprite>& icon)
{
    Text_Name->SetContent(name);
    Image_Icon->SetSprite(icon);
    Image_Icon->Owner()->SetActive(bool(icon));
    CurrentPlanType = EPlanActionType::None;
    ActiveBehaviorType = BattleActiveBehaviorType::None;
    Data = nullptr;
    ItemUsageData = nullptr;
    CurrentDefense = EDefenseActionType::None;
    SetUsageState(true);
}

void UIBattleSkillElement::FreshPlan(EPlanActionType type)
{
    Show(BattleHelper::GetLocalization(type), BattleHelper::GetSprite(type));
    CurrentPlanType = type;
}

void UIBattleSkillElement::FreshData(const Ref<BattleRole>& role, const Ref<BattleSkillData>& data)
{
    data->InstallWeapon(role);
    Show(data->Name(), data->Icon());
    ActiveBehaviorType = BattleActiveBehaviorType::UseSkill;
    Data = data;
}

void UIBattleSkillElement::FreshItem(const Ref<ItemData>& item)
{
    Show(Localized("map_common_useitem"), Resources::Load<Sprite>("UI/Textures/Icon/Battle/use_item"));
    ActiveBehaviorType = BattleActiveBehaviorType::UseItem;
    // Made even when item is null. OnSelectAction hands it to the action, where its presence tells
    // a second tap from the first.
    ItemUsageData = Make<BattleItemUsageData>();
    ItemUsageData->Item = item;
}

void UIBattleSkillElement::FreshData(EDefenseActionType type)
{
    Show(BattleHelper::GetLocalization(type), BattleHelper::GetSprite(type));
    CurrentDefense = type;
}

void UIBattleSkillElement::SetSelectState(bool select) { Anim_OnSelect->Owner()->SetActive(select); }
void UIBattleSkillElement::SetUsageState(bool canuse) { Trans_Mask->SetActive(!canuse); }

// --- The row ---

void BattleChoiceRow::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("BottomCountShow/", Image_LineBG, Trans_PointContent);
    f.Bind("SwitchRoot/Trans_SwitchButtonRoot", _centerDrag);
}

void BattleChoiceRow::OnCreated()
{
    _centerDrag->OnCenterElement.Add([self = Weak(this)](int32_t index) {
        // A row that comes to rest with no choice open must not bring up a box again through
        // Center.
        if (UIBattlePanel::Instance()->ShowType == EShowType::None)
            return;
        // Moving on to an entry gives up a change of places that has no place yet.
        self->_isMoving = false;
        self->Center(index);
    });
}

void BattleChoiceRow::Clear()
{
    auto panel = UIBattlePanel::Instance();
    panel->Pool_BattleSkillElement->Recycle(_entries);
    panel->Pool_PointElement->Recycle(PointElements);
    _isMoving = false;
}

Ref<UIBattleSkillElement> BattleChoiceRow::AddEntry()
{
    auto panel = UIBattlePanel::Instance();
    _entries.push_back(panel->Pool_BattleSkillElement->Alloc<UIBattleSkillElement>());
    PointElements.push_back(panel->Pool_PointElement->Alloc<ButtonPointElement>());
    return _entries.back().Lock();
}

Task<> BattleChoiceRow::ShowPlanSelections()
{
    Clear();
    using enum EPlanActionType;
    for (auto plan : {Strike, ConcentrateIn, BeAlert, ParryProtection, SearchCover, ChangePosition})
        AddEntry()->FreshPlan(plan);
    // Counts on the plans being numbered from 1 in the order listed above, so that Strike gives 0.
    // No plan, as 0, gives -1, and Center turns that into the first entry.
    _curIndex = static_cast<int32_t>(BattleHelper::HeroInfo()->CurrentPlanActionData->Type) - 1;
    Open();
    return {};
}

Task<> BattleChoiceRow::ShowDefenseSelections()
{
    Clear();
    auto hero = BattleHelper::HeroInfo();
    AddEntry()->FreshData(EDefenseActionType::Dodge);
    // StrikeBack is offered unless BothHand is disabled. With its entry missing, an index of 1
    // lies outside the row and Center falls back to 0.
    if (std::ranges::count(hero->Data->BodyDisables, ERoleBody::BothHand) == 0)
        AddEntry()->FreshData(EDefenseActionType::StrikeBack);
    _curIndex = static_cast<int32_t>(hero->CurrentDefenseData->Type) - 1;
    Open();
    return {};
}

// The row is as wide as five entries at the most; the line below it as the dots on it.
void BattleChoiceRow::Open()
{
    constexpr float EntryWidth = 52, Height = 53, LineEnds = 15;
    const auto count = static_cast<float>(_entries.size());
    // Three entries make the row 156 wide, seven make it 260, since min stops at five.
    _centerDrag->Owner()->Rect()->SetSize({EntryWidth * std::min(count, 5.0f), Height});
    if (!PointElements.empty()) {
        const float spacing = Trans_PointContent->Owner()->Get<HorizontalLayoutGroup>()->Spacing;
        const float dot = PointElements.front()->Owner()->Rect()->Width();
        // With a spacing of 10 and dots of 8, three dots give 20 + 24 + 15 = 59. The check above
        // keeps front() off an empty list.
        Image_LineBG->SetWidth(spacing * (count - 1) + dot * count + LineEnds);
    }
    if (!Owner()->IsActive()) {
        UIBattlePanel::Instance()->Button_CloseSwitchSelect->Owner()->SetActive(true);
        Owner()->SetActive(true);
        Owner()->Get<Animator>()->Play("ButtonSwitchShow");
    }
    Layout::Rebuild(_centerDrag->Owner());
    _centerDrag->UpdateChildrenPos();
    Center(_curIndex);
}

void BattleChoiceRow::Center(int32_t index)
{
    // An index outside the row becomes 0, which also serves for nothing chosen yet. UpdateInfoText
    // counts on that range.
    _curIndex = index >= 0 && index < static_cast<int32_t>(_entries.size()) ? index : 0;
    _centerDrag->SetCenterChildItem(_curIndex);
    for (size_t i = 0; i < PointElements.size(); ++i)
        PointElements[i]->SetCurrentPointSelect(static_cast<int32_t>(i) == _curIndex);
    // Has to come before UpdateMarks: ShowChangePositionPanel may be called in here and set the
    // plan to None, and marks drawn earlier would still show the old plan.
    UpdateInfoText();
    UpdateMarks(); // looking at some plans takes back the one that was chosen
}

void BattleChoiceRow::UpdateMarks()
{
    auto hero = BattleHelper::HeroInfo();
    auto action = hero->CurrentBehaviourData;
    for (auto& entry : _entries) {
        // Show leaves one kind set per entry, so the first test that applies decides.
        // ChangePosition is also marked while _isMoving, when the plan itself is still None. Cards
        // are compared by Id, not by object.
        bool isChosen = false;
        if (entry->CurrentPlanType != EPlanActionType::None)
            isChosen = entry->CurrentPlanType == hero->CurrentPlanActionData->Type ||
                       (_isMoving && entry->CurrentPlanType == EPlanActionType::ChangePosition);
        else if (entry->CurrentDefense != EDefenseActionType::None)
            isChosen = entry->CurrentDefense == hero->CurrentDefenseData->Type;
        else if (entry->ActiveBehaviorType == BattleActiveBehaviorType::UseItem)
            isChosen = action->BehaviorType == BattleActiveBehaviorType::UseItem;
        else
            isChosen = entry->Data && action->SkillData && entry->Data->Id == action->SkillData->Id;
        entry->SetSelectState(isChosen);
    }
}

// Tells about the entry in the middle; some have a box of their own for it.
void BattleChoiceRow::UpdateInfoText()
{
    auto hero = BattleHelper::HeroInfo();
    if (!hero || hero->IsDeath() || _entries.empty())
        return;
    auto panel = UIBattlePanel::Instance();
    auto& entry = *_entries[static_cast<size_t>(_curIndex)].Lock();
    const bool isItem = entry.ActiveBehaviorType == BattleActiveBehaviorType::UseItem;
    if (isItem) {
        panel->DetailBox->HideDetailInfo();
        panel->PositionBox->HideChangePositionPanel();
        return Forget(panel->ItemView->ShowItemSelectPanel());
    }
    panel->ItemView->HideItemSelectPanel();
    if (entry.CurrentPlanType == EPlanActionType::ChangePosition)
        panel->PositionBox->ShowChangePositionPanel();
    else if (entry.CurrentPlanType != EPlanActionType::None)
        Forget(panel->DetailBox->ShowDetailInfo(BattleHelper::GetLocalization(entry.CurrentPlanType),
                                                BattleHelper::GetDes(entry.CurrentPlanType)));
    else if (entry.CurrentDefense != EDefenseActionType::None)
        Forget(panel->DetailBox->ShowDetailInfo(BattleHelper::GetLocalization(entry.CurrentDefense),
                                                BattleHelper::GetDes(entry.CurrentDefense)));
    else
        ExplainCard(entry.Data);
}

// --- Choosing ---

void BattleChoiceRow::OnSelect(const Ref<UIBattleSkillElement>& element)
{
    // An entry whose weak reference has run out would equal a null element, so finding a place
    // isn't enough and element is tested, too.
    const auto place = std::ranges::find_if(_entries, [&](auto& entry) { return entry.Lock() == element; });
    if (!element || place == _entries.end())
        return;
    if (element->CurrentPlanType != EPlanActionType::None)
        OnSelectPlan(element->CurrentPlanType);
    else if (element->CurrentDefense != EDefenseActionType::None)
        OnSelectDefense(element->CurrentDefense);
    else if (!OnSelectAction(*element))
        return Center(static_cast<int32_t>(place - _entries.begin())); // which tells why not
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Center(static_cast<int32_t>(place - _entries.begin()));
    UIBattlePanel::Instance()->BottomBar->UpdateBottomButtons(BattleHelper::HeroInfo());
}

// To change places takes a place, too; until it is picked there is no plan.
void BattleChoiceRow::OnSelectPlan(EPlanActionType plan)
{
    auto data = BattleHelper::HeroInfo()->CurrentPlanActionData;
    // With Strike chosen, a tap on Strike gives None and a tap on BeAlert gives BeAlert. A tap on
    // ChangePosition gives None and sets _isMoving; Center then opens the box, where picking a
    // place sets the plan.
    const bool isChosen = data->Type == plan;
    _isMoving = !isChosen && plan == EPlanActionType::ChangePosition;
    data->SetPlan(isChosen || _isMoving ? EPlanActionType::None : plan);
}

void BattleChoiceRow::OnSelectDefense(EDefenseActionType defense)
{
    auto data = BattleHelper::HeroInfo()->CurrentDefenseData;
    data->SetDefenseType(data->Type == defense ? EDefenseActionType::None : defense);
}
