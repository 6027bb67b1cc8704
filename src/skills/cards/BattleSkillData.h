#pragma once

#include "battle/Kinds.h"
#include "engine/draw/Sprite.h"
#include "engine/task/Task.h"
#include "model/roles/DiceValueData.h"
#include "skills/Kinds.h"

#include <optional>
#include <vector>

class ActionSkill;
class BattleActionData;
class BattleRole;
class BattleSkillConfig;
class DiceResultData;
class ItemData;
class RoleData;
namespace sheets {
struct BattleCardSheet;
}

// A battle card in a role's hand (its blows in BattleSkillDamage.cpp).
class BattleSkillData : public Object
{
public:
    int32_t Id = 0;
    // None for a card that has left the table: nobody can use it.
    Ref<BattleSkillConfig> Config;
    ESkillType Type = ESkillType::None;
    std::vector<Ref<ActionSkill>> Skills;
    Ref<ItemData> MasterHandWeapon;
    Ref<ItemData> OffHandWeapon;

    void Install(const Ref<BattleSkillConfig>& config);
    // Reads the card again by its id.
    void Reload();
    // None without a Config.
    const sheets::BattleCardSheet* Row() const;
    std::string Name() const;
    std::string Des() const;
    Ref<Sprite> Icon() const;
    // Pictures of cards and of skills serve both.
    static Ref<Sprite> IconOf(const std::string& name);
    // Whom it is for; a weapon knows better than the card.
    ETargetSelect GetTargetSelect() const;
    // How many targets it may have, or how often the same one.
    int32_t GetSkillMaxActionCount(const Ref<RoleData>& role) const;
    // Whether the role has the weapon that it takes.
    virtual bool CheckCanUse(const Ref<BattleRole>& role) const;
    bool Fits(const BattleRole& target) const;
    bool Helps(const DiceResultData& dice) const;
    void InstallWeapon(const Ref<BattleRole>& role);
    void UnInStallWeapon();

    // One use, by the check in the action's data.
    virtual Task<> UseAction(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<BattleActionData> action);
    // One blow with the weapon, or one at nobody. `damage` counts instead of the weapon's own. With `isItemUse` the item
    // was used on the target, not swung at it.
    static Task<> ActionWeaponEffect(Ref<ItemData> weapon, Ref<BattleRole> unit, Ref<BattleRole> target,
                                     Ref<DiceResultData> check, std::optional<DiceValueData> damage, bool isItemUse);

    void Describe(Fields& f) override;

private:
    void RefreshEffect();
    // It strikes, or shoots, with something.
    bool HasWeapon() const;
    Task<> FollowUp(Ref<BattleRole> unit, Ref<BattleRole> target, Ref<DiceResultData> check);
};
