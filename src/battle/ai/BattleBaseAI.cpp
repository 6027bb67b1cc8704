/*
 * Chooses a role's plan, defence, action and targets without a player. EnterAction wipes the last
 * choice, lets OnSelectAction decide, then fills the plan's check and finds targets where none
 * were set. Stand, Wield, UseSkill, UseItem and Aim write such a decision straight into the role's
 * action data. Aim has to follow UseSkill or UseItem, because both can drop the targets.
 */
#include "battle/ai/BattleBaseAI.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/cards/BattleSkillData.h"

REGISTER_CLASS(BattleBaseAI);

RECORD_FIELDS_OF(BattleBaseAI, Self)

// --- Sides ---

BattleBaseAI::Roles BattleBaseAI::Side(bool isAllies)
{
    auto fight = BattleHelper::FightContent();
    if (!fight)
        return {};
    return isAllies ? fight->Allies : Roles(fight->CurWaveEnemies.begin(), fight->CurWaveEnemies.end());
}

// Without a fight or a Self the answer is false, which Add takes for the enemy side.
bool BattleBaseAI::IsAllyAI() const
{
    auto fight = BattleHelper::FightContent();
    return fight && Self && std::ranges::find(fight->Allies, Self.Lock()) != fight->Allies.end();
}

Ref<BattleRole> BattleBaseAI::AnyOf(const Roles& roles)
{
    // Counts on RandomRange leaving out its upper end: 3 roles need an index from 0 to 2.
    return roles.empty() ? nullptr : roles[BattleHelper::RandomRange(0, static_cast<int32_t>(roles.size()))];
}

bool BattleBaseAI::IsBadlyHurt(const Ref<BattleRole>& role)
{
    const auto state = role->Data->LifeState();
    return state == ELifeState::SevereWound || state == ELifeState::NearDeath;
}

// --- What it has ---

Ref<BattleSkillData> BattleBaseAI::Card(size_t place) const
{
    auto& cards = Self->Data->BattleSkills;
    return place < cards.size() ? cards[place] : nullptr;
}

// Gives none for an unknown id, which UseSkill turns into the StrikeBackSkill.
Ref<BattleSkillData> BattleBaseAI::FindCard(int32_t id) const
{
    for (auto& card : Self->Data->BattleSkills)
        if (card->Id == id)
            return card;
    return nullptr;
}

Ref<ItemData> BattleBaseAI::FindItem(int32_t id) const
{
    for (auto& item : Self->AllItem())
        if (item->Id == id)
            return item;
    return nullptr;
}

Task<> BattleBaseAI::UnequipAllWeapon()
{
    // Goes through a copy, so that weapons leaving the role's list can't upset the loop.
    for (auto& weapon : std::vector(Self->Data->Weapons))
        if (weapon)
            co_await weapon->UnEquipWeapon(Self.Lock());
}

Task<> BattleBaseAI::Wield(int32_t itemId, int32_t cardId)
{
    // Equipped before the card is chosen, since UseSkill looks at once for a weapon to play it
    // with. If the item isn't there, the card is still tried.
    if (auto item = FindItem(itemId))
        co_await item->EquipWeapon(Self.Lock(), 0);
    UseSkill(FindCard(cardId));
}

// --- What it does ---

void BattleBaseAI::Stand(EPlanActionType plan, EDefenseActionType defence)
{
    // Sets the types alone; EnterAction builds the plan's check from them afterwards.
    Self->CurrentPlanActionData->Type = plan;
    Self->CurrentDefenseData->Type = defence;
}

void BattleBaseAI::UseSkill(const Ref<BattleSkillData>& wanted)
{
    auto& choice = *Self->CurrentBehaviourData;
    auto card = wanted ? wanted : Self->Data->StrikeBackSkill;
    if (!card)
        return;
    // Tried on first, because MasterHandWeapon shows below whether an attack has anything to
    // strike with. If not, the StrikeBackSkill takes its place.
    card->InstallWeapon(Self.Lock());
    choice.BehaviorType = BattleActiveBehaviorType::UseSkill;
    const bool strikes = card->Type == ESkillType::Attack || card->Type == ESkillType::All;
    if (strikes && !card->MasterHandWeapon)
        card = Self->Data->StrikeBackSkill;
    if (card && card->Type != ESkillType::None)
        choice.EquipSkill(card);
}

void BattleBaseAI::UseItem(const Ref<ItemData>& item, EItemUsageType usageType, int32_t id, int32_t normalUsageIndex)
{
    if (!item)
        return;
    auto& choice = *Self->CurrentBehaviourData;
    choice.UnEquipSkill();
    choice.BehaviorType = BattleActiveBehaviorType::UseItem;
    choice.ItemUsageData = Make<BattleItemUsageData>();
    choice.ItemUsageData->Item = item;
    choice.ItemUsageData->UsageType = usageType;
    choice.ItemUsageData->Id = id;
    choice.ItemUsageData->NormalUsageIndex = normalUsageIndex;
}

void BattleBaseAI::Aim(const Roles& targets) { Self->CurrentBehaviourData->Targets.assign(targets.begin(), targets.end()); }

Task<> BattleBaseAI::EnterAction(Ref<BattleRole> role)
{
    if (!Self) {
        Log::Error("Enter Action role null");
        Self = role;
    }
    if (Self->IsDeath())
        co_return;
    Stand(EPlanActionType::None, EDefenseActionType::None);
    Self->CurrentBehaviourData->UnEquipSkill();
    co_await OnSelectAction();
    // OnSelectAction may have set just the type, as Stand does; this builds the check that belongs
    // to it.
    Self->CurrentPlanActionData->EquipPlanSkill();
    auto& choice = *Self->CurrentBehaviourData;
    // Targets that OnSelectAction set are kept. Roles win over places: IsSelectPosition then
    // becomes true just when no role was named.
    if (choice.Targets.empty() && choice.TargetsPos.empty())
        ChooseTargets();
    else
        choice.IsSelectPosition = choice.Targets.empty();
}

// --- Whom it does it to ---

void BattleBaseAI::ChooseTargets()
{
    using enum BattleActiveBehaviorType;
    auto& choice = *Self->CurrentBehaviourData;
    if (choice.BehaviorType == None)
        return;
    if (choice.BehaviorType == UseSkill && choice.SkillData)
        return Add(choice.SkillData->GetTargetSelect(), choice.SkillData->GetSkillMaxActionCount(Self->Data));
    if (choice.BehaviorType == UseItem && choice.ItemUsageData)
        return Add(choice.ItemUsageData->Item->GetItemUsageTargetTypeInBattle(choice.ItemUsageData), 1);
    // Other behaviours, and a card or item use that is missing, end up on the role himself.
    Aim({Self.Lock()});
    choice.IsSelectPosition = false;
}

void BattleBaseAI::Add(ETargetSelect kind, int32_t count)
{
    using enum ETargetSelect;
    // Leans on the order of ETargetSelect: a kind outside this range adds nothing, and those from
    // Enemy_Single_Pos on aim at places. Self is the enum value in here, so the role has to be
    // written this->Self.
    if (kind < Self || kind > Self_Random_Pos)
        return;
    auto& choice = *this->Self->CurrentBehaviourData;
    // Sides are seen from the role. Where CheckSelectEnemy gives true, an ally gets true != true
    // and so the enemies, while an enemy gets true != false and so the allies.
    const bool isAllies = BattleHelper::CheckSelectEnemy(kind) != IsAllyAI();
    const auto side = Side(isAllies);
    auto& slots = isAllies ? BattleHelper::FightContent()->AlliesPos : BattleHelper::FightContent()->EnemiesPos;
    choice.IsSelectPosition = kind >= Enemy_Single_Pos;
    // The draws don't know of one another, so with a count of 3 the same target can come up twice.
    for (int32_t i = 0; i < count; ++i) {
        if (kind == Self)
            choice.Targets.push_back(this->Self);
        else if (kind == Enemy_All || kind == Self_All)
            choice.Targets.insert(choice.Targets.end(), side.begin(), side.end());
        else if (kind == Enemy_All_Pos || kind == Self_All_Pos)
            for (auto& [slot, role] : slots)
                choice.TargetsPos.push_back({slot, isAllies});
        else if (kind == Enemy_Random_Pos || kind == Self_Random_Pos) {
            // Draws from the slots whoever stands there, while the last branch takes the place of
            // a role that was picked.
            const int32_t any = BattleHelper::RandomRange(0, static_cast<int32_t>(slots.Count()));
            choice.TargetsPos.push_back({slots.EntryAt(any).first, isAllies});
        } else if (auto target = AnyOf(side)) {
            if (choice.IsSelectPosition)
                choice.TargetsPos.push_back({target->PositionInBattle, isAllies});
            else
                choice.Targets.push_back(target);
        }
    }
}
