/*
 * Ties a battle card to its row in the sheet and to the weapons it is played with. Install or
 * Reload must come first: they set Config, from which RefreshEffect derives the type and the
 * effects. InstallWeapon then picks weapons from a role, and these decide the targets and the
 * number of strikes. CheckCanUse looks only at the role, so it can be asked before any weapon is
 * installed.
 */
#include "skills/cards/BattleSkillData.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/objects/ResManager.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/cards/ActionSkills.h"

REGISTER_CLASS(BattleSkillData);

// Only the Id is listed as a field; Reload gets everything else back from it.
RECORD_FIELDS_OF(BattleSkillData, Id)

// --- What it is ---

void BattleSkillData::Install(const Ref<BattleSkillConfig>& config)
{
    // A null config leaves the card as it was.
    if (!config)
        return;
    Config = config;
    Id = config->Sheet->ID;
    RefreshEffect();
}

void BattleSkillData::Reload()
{
    // Config becomes null if the Id isn't found. Row() is then null as well, which is why other
    // methods ask for it first.
    Config = ResManager::Instance()->BattleCardFactory->FindCard(Id);
    if (Config)
        RefreshEffect();
    else
        Log::Error(ToText(Id) + "技能不存在");
}

void BattleSkillData::RefreshEffect()
{
    // Needs a Config. -1 makes All, 0 Effect and any other number Attack, so 2, the guns, is an
    // Attack.
    const int32_t weapon = Row()->TriggerWeaponType;
    Type = weapon == -1 ? ESkillType::All : weapon == 0 ? ESkillType::Effect : ESkillType::Attack;
    // Without this a second refresh would give the card each effect twice.
    Skills.clear();
    for (auto& keyword : Config->AllKeywords)
        if (auto skill = ActionSkill::Create(keyword))
            Skills.push_back(skill);
}

const sheets::BattleCardSheet* BattleSkillData::Row() const { return Config ? Config->Sheet.Raw() : nullptr; }
std::string BattleSkillData::Name() const { return Row() ? Localized(Row()->Name) : ""; }
std::string BattleSkillData::Des() const { return Row() ? Localized(Row()->Des) : ""; }
Ref<Sprite> BattleSkillData::Icon() const { return Row() ? IconOf(Row()->Icon) : nullptr; }

Ref<Sprite> BattleSkillData::IconOf(const std::string& name)
{
    // The skill icons come first; the card icons are tried only when the name isn't there.
    auto icon = Resources::Load<Sprite>("UI/Textures/Icon/Skill/" + name);
    return icon ? icon : Resources::Load<Sprite>("UI/Textures/Icon/Card/" + name);
}

// --- What it can do for a role ---

bool BattleSkillData::HasWeapon() const
{
    // An effect card never counts as armed, whatever is in its slot.
    return MasterHandWeapon && MasterHandWeapon->Config && (Type == ESkillType::Attack || Type == ESkillType::All);
}

ETargetSelect BattleSkillData::GetTargetSelect() const
{
    if (!Row())
        return ETargetSelect::None;
    // An installed weapon overrules the card's own choice of targets, so the answer can change
    // with InstallWeapon.
    return static_cast<ETargetSelect>(HasWeapon() ? MasterHandWeapon->Config->Sheet->WeaponTargetType
                                                  : Row()->EffectSelectTarget);
}

int32_t BattleSkillData::GetSkillMaxActionCount(const Ref<RoleData>& role) const
{
    if (Type == ESkillType::Effect)
        return Row()->MaxTargetLimit;
    if (!HasWeapon())
        return 0;
    const int32_t most = MasterHandWeapon->Config->Sheet->AttackMaxCount;
    // Charges limit the count: at most 3 strikes with 2 charges left make 2. A weapon without
    // charges keeps the 3.
    return MasterHandWeapon->IsExitCharge() ? std::min(most, MasterHandWeapon->GetCharge(role)) : most;
}

// None if he has none that is loaded.
static Ref<ItemData> FindGun(const Ref<RoleData>& role)
{
    // The first loaded one in the order of the slots, for CheckCanUse and InstallWeapon alike.
    for (auto& weapon : role->Weapons)
        if (weapon && weapon->IsRangeWeapon() && weapon->GetCharge(role) > 0)
            return weapon;
    return nullptr;
}

bool BattleSkillData::CheckCanUse(const Ref<BattleRole>& role) const
{
    if (!Row())
        return false;
    // 1 needs no weapon in hand, since InstallWeapon falls back on BaseWeapon. Numbers not listed,
    // -1 among them, can't be used.
    switch (Row()->TriggerWeaponType) {
    case 0:
    case 1: return true;
    case 2: return bool(FindGun(role->Data));
    case 3: return role->Data->HoldWeapon && role->Data->HoldWeapon->GetCharge(role->Data) != 0;
    default: return false;
    }
}

bool BattleSkillData::Fits(const BattleRole& target) const
{
    // One effect that doesn't fit rules out the whole card; a card without effects fits everyone.
    return std::ranges::all_of(Skills, [&](auto& skill) { return skill->Fits(target); });
}

bool BattleSkillData::Helps(const DiceResultData& dice) const
{
    return std::ranges::all_of(Skills, [&](auto& skill) { return skill->Helps(dice); });
}

void BattleSkillData::InstallWeapon(const Ref<BattleRole>& role)
{
    // Must come first: the choice below fills whichever slot is empty, so old weapons would block
    // new ones.
    UnInStallWeapon();
    if (!Row())
        return;
    const auto& data = *role->Data;
    switch (Row()->TriggerWeaponType) {
    case 1:
        // The first melee weapon goes to the main hand, the second to the other, and further ones
        // are passed over.
        for (auto& weapon : data.Weapons)
            if (weapon && weapon->AttackType == EAttackType::Melee && !OffHandWeapon)
                (MasterHandWeapon ? OffHandWeapon : MasterHandWeapon) = weapon;
        if (!MasterHandWeapon)
            MasterHandWeapon = data.BaseWeapon;
        break;
    case 2: MasterHandWeapon = FindGun(role->Data); break;
    case 3:
        // A held weapon that takes charges but has none left isn't installed, and the slot stays
        // empty.
        if (auto held = data.HoldWeapon; held && (!held->IsExitCharge() || held->GetCharge(role->Data) > 0))
            MasterHandWeapon = held;
        break;
    default: break;
    }
}

void BattleSkillData::UnInStallWeapon()
{
    MasterHandWeapon = nullptr;
    OffHandWeapon = nullptr;
}
