/*
 * Describes a card by its id and otherwise gives neutral answers: empty texts, no icon, no target,
 * no actions, and never usable. Its tasks do nothing to the roles or items they are given.
 */
#include "skills/BattleSkillData.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "model/items/ItemData.h"
#include "skills/ActionSkills.h"
#include "skills/CardResFactory.h"

REGISTER_CLASS(BattleSkillData);

void BattleSkillData::Describe(Fields& f)
{
    // Type isn't described, so a card read from these fields keeps the Type it was made with.
    f("Id", Id);
}

// Only keeps the config; Id and Type don't follow from it here.
void BattleSkillData::Install(const Ref<BattleSkillConfig>& config) { Config = config; }
void BattleSkillData::Reload() {}
std::string BattleSkillData::Name() const { return {}; }
std::string BattleSkillData::Des() const { return {}; }
// Whoever draws the card has to cope with a null icon.
Ref<Sprite> BattleSkillData::Icon() const { return nullptr; }
ETargetSelect BattleSkillData::GetTargetSelect() const { return ETargetSelect::None; }
int32_t BattleSkillData::GetSkillMaxActionCount(const Ref<RoleData>&) const { return 0; }
bool BattleSkillData::CheckCanUse(const Ref<BattleRole>&) const { return false; }
void BattleSkillData::InstallWeapon(const Ref<BattleRole>&) {}
void BattleSkillData::UnInStallWeapon() {}
Task<> BattleSkillData::UseAction(Ref<BattleRole>, Ref<BattleRole>, Ref<BattleActionData>) { return {}; }
Task<> BattleSkillData::ActionWeaponEffect(Ref<ItemData>, Ref<BattleRole>, Ref<BattleRole>, Ref<DiceResultData>,
                                           DiceValueData, bool)
{
    return {};
}
