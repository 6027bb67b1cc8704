/*
 * Lets the player try out where the investigator could stand among three places before the plan is
 * set. ShowChangePositionPanel starts from the real positions of the allies and takes back the
 * former plan; each tap then goes through PreviewChangePositionResult, which moves the figures on
 * display and writes the plan. CurrentHeroPosition is where he stands in the preview, while
 * PositionInBattle stays his real place; -1 means that the box is closed and taps are ignored.
 * BattleChoiceRow opens and hides the box.
 */
#include "ui_battle/choice/BattlePositionBox.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "map/people/RoleModel.h"
#include "services/AudioManager.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_battle/choice/BattleChoiceRow.h"

REGISTER_CLASS(BattleCharacterPositionChooseElement);
REGISTER_CLASS(BattlePositionBox);

static constexpr int32_t Places = 3;

// --- One place ---

void BattleCharacterPositionChooseElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Deselect, Image_Select, Image_Model, Button_ChoosePosition);
}

void BattleCharacterPositionChooseElement::Install(int32_t index)
{
    Index = index;
    // Without this a second Install on the same element would make one tap preview twice.
    Button_ChoosePosition->OnClick.RemoveAll();
    Button_ChoosePosition->OnClick.Add(
        [index] { UIBattlePanel::Instance()->PositionBox->PreviewChangePositionResult(index); });
}

// The first frame of how a figure stands.
static Ref<Sprite> Likeness(const RoleModel& model)
{
    if (!model.SpriteAnim || model.SpriteAnim->AnimationList.empty())
        return nullptr;
    auto& all = model.SpriteAnim->AnimationList;
    auto idle = std::ranges::find(all, "idle", &SpriteAnimationData::Key);
    auto& animation = idle != all.end() ? *idle : all.front();
    return animation.FrameCount() > 0 ? animation.Frame(0) : nullptr;
}

void BattleCharacterPositionChooseElement::SetElement(const Ref<BattleRole>& role)
{
    Role = role;
    Image_Model->Owner()->SetActive(bool(role));
    if (auto likeness = role && role->Model ? Likeness(*role->Model.Lock()) : nullptr)
        Image_Model->SetSprite(likeness);
}

void BattleCharacterPositionChooseElement::SetSelectState(bool select)
{
    Image_Select->Owner()->SetActive(select);
    Image_Deselect->Owner()->SetActive(!select);
}

// --- All of them ---

void BattlePositionBox::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("BG/Text_ChangePositionDesc", Text_ChangePositionDesc);
}

static void SetPlan(EPlanActionType type, int32_t position)
{
    auto hero = BattleHelper::HeroInfo();
    hero->CurrentPlanActionData->SetPlan(type);
    hero->CurrentPlanActionData->TargetPosition = position;
    UIBattlePanel::Instance()->BottomBar->UpdateBottomButtons(hero);
}

void BattlePositionBox::ShowChangePositionPanel()
{
    auto panel = UIBattlePanel::Instance();
    auto fight = BattleHelper::FightContent();
    auto hero = BattleHelper::HeroInfo();
    if (!fight || !hero)
        return;
    // Made on the first opening and kept. The size before each push is the place's number, so
    // element i has Index i, which PreviewChangePositionResult relies on.
    while (_positionChooseElement.size() < Places) {
        auto place = panel->Pool_CharacterPositionChooseElement->Alloc<BattleCharacterPositionChooseElement>();
        place->Install(static_cast<int32_t>(_positionChooseElement.size()));
        _positionChooseElement.push_back(place);
    }
    panel->DetailBox->HideDetailInfo();
    CurrentHeroPosition = hero->PositionInBattle;
    Text_ChangePositionDesc->SetContent(BattleHelper::GetLocalization(EPlanActionType::ChangePosition));
    UpdateCharacterPositionShow(fight->AlliesPos);
    Owner()->SetActive(true);
    SetPlan(EPlanActionType::None, -1);
}

void BattlePositionBox::HideChangePositionPanel()
{
    Owner()->SetActive(false);
    CurrentHeroPosition = -1;
}

void BattlePositionBox::UpdateCharacterPositionShow(const OrderedMap<int32_t, Ref<BattleRole>>& places)
{
    const auto hero = BattleHelper::HeroInfo();
    // Places missing from the map keep what they show, which lets the preview pass only those from
    // the old place to the new.
    for (auto& place : _positionChooseElement)
        if (places.Contains(place->Index)) {
            auto role = places.ValueOr(place->Index, nullptr);
            place->SetElement(role);
            place->SetSelectState(role && role == hero);
        }
}

void BattlePositionBox::PreviewChangePositionResult(int32_t targetPosition)
{
    const int32_t from = CurrentHeroPosition;
    if (from < 0 || from >= Places || targetPosition == from)
        return;
    // Whoever stands between makes one step towards where he came from.
    OrderedMap<int32_t, Ref<BattleRole>> places;
    const int32_t step = from < targetPosition ? 1 : -1;
    // With A, B, C and a move from 0 to 2, place 0 gets B, 1 gets C and 2 gets A; from 2 to 0 the
    // step is -1 and the result C, A, B. The moves are collected in a map because writing them
    // straight to the elements would overwrite A before it is put down.
    for (int32_t i = from; i != targetPosition; i += step)
        places[i] = _positionChooseElement[i + step]->Role;
    places[targetPosition] = _positionChooseElement[from]->Role;
    UpdateCharacterPositionShow(places);
    // The next tap counts from here: 0 to 2 and then to 1 ends as B, A, C, the same as going
    // straight to 1.
    CurrentHeroPosition = targetPosition;

    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    // Back at his real place there is nothing to carry out, so the plan is taken back.
    if (targetPosition == BattleHelper::HeroInfo()->PositionInBattle)
        SetPlan(EPlanActionType::None, -1);
    else
        SetPlan(EPlanActionType::ChangePosition, targetPosition);
}
