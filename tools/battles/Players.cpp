/*
 * Chooses what a fighter does when his turn comes, for battles that run without a person. Sensible
 * follows fixed rules: a stance from his skills, then a bandage for himself, or else card 102 or
 * 101 at an enemy. Anything draws lots, after he may have put a random state on somebody. Each
 * choice ends in either UseItem or UseSkill, and the lists that are filtered on the way are
 * copies.
 */
#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "model/items/ItemData.h"
#include "model/roles/RoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "tools/battles/Arena.h"

// Those who decide for the player where no player is.
namespace {

using BattleHelper::RandomRange;

// RandomRange leaves out its upper end, so a list of three gives 0 to 2. The list must not be
// empty, and the result refers into it, so the list has to outlive its use.
template <class T>
const T& AnyIn(const std::vector<T>& list)
{
    return list[RandomRange(0, static_cast<int32_t>(list.size()))];
}

// Somebody who wants to live: he takes care of himself, and else strikes at whoever can least bear it.
class Sensible final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        auto& me = *Self->Data;
        Stand(EPlanActionType::ConcentrateIn,
              me.GetSkillValue(EExploreSkill::Dodge) > me.GetSkillValue(EExploreSkill::Combat)
                  ? EDefenseActionType::Dodge
                  : EDefenseActionType::StrikeBack);
        auto bandage = FindItem(2002);
        // Less than half, strictly: 5 of 11 makes 10 < 11 and he heals, 5 of 10 makes 10 < 10 and
        // he fights on, unless he counts as badly hurt.
        if (bandage && (IsBadlyHurt(Self.Lock()) || me.Hp * 2 < me.MaxHp)) {
            UseItem(bandage, EItemUsageType::Normal, 0, 0);
            Aim({Self.Lock()});
            return {};
        }
        auto shot = FindCard(102);
        // Card 102 needs a bullet and its own consent; if it is missing or refuses, card 101 takes
        // its place.
        UseSkill(shot && me.Bullet > 0 && shot->CheckCanUse(Self.Lock()) ? shot : FindCard(101));
        auto enemies = OtherSide();
        // The dead go first, or one of them might have the lowest Hp and draw the blow. Among
        // equals the first is struck: of 7, 3 and 3, the second role.
        std::erase_if(enemies, [](auto& role) { return role->IsDeath(); });
        if (!enemies.empty())
            Aim({*std::ranges::min_element(enemies, {}, [](auto& role) { return role->Data->Hp; })});
        return {};
    }
};
REGISTER_CLASS(Sensible);

// Somebody who taps whatever he finds. Every state that there is befalls those around him.
class Anything final : public BattleBaseAI
{
    Task<> OnSelectAction() override
    {
        auto fight = BattleHelper::FightContent();
        // A copy, so that the enemies are not added to the fight's own allies.
        auto all = fight->Allies;
        all.insert(all.end(), fight->CurWaveEnemies.begin(), fight->CurWaveEnemies.end());
        const auto& states = SheetManager::Instance()->MainSheet->BuffStateSheet;
        const int32_t state = states[RandomRange(0, static_cast<int32_t>(states.Count()))]->Id;
        // Whoever always gets up again may fight for ever.
        if (state != GameConstants::GOLDENFINGER_BUFF_ID)
            co_await BuffHelper::AddBuff(AnyIn(all), Self.Lock(), state, ToText(RandomRange(1, 4)));
        Stand(static_cast<EPlanActionType>(RandomRange(0, 7)), static_cast<EDefenseActionType>(RandomRange(0, 3)));
        Self->CurrentPlanActionData->TargetPosition = RandomRange(-1, 3);
        auto items = Self->AllItem();
        // What can't be used in battle stays all the same if it can be wielded or equipped, since
        // that happens here too.
        std::erase_if(items, [](auto& item) {
            return item->UnableToUseInBattle() && !item->HaveTag(EItemTag::CanWeapon) &&
                   !item->HaveTag(EItemTag::CanEquipe);
        });
        // One of the four numbers 0 to 3 makes him reach for an item. Equipping does not end the
        // choice: he goes on to a card below. Using it does, hence the early returns after
        // UseItem.
        if (!items.empty() && RandomRange(0, 4) == 0) {
            auto item = AnyIn(items);
            if (item->HaveTag(EItemTag::CanWeapon))
                co_await item->EquipWeapon(Self.Lock(), RandomRange(0, 2));
            else if (item->HaveTag(EItemTag::CanEquipe))
                co_await item->EquipItem(Self.Lock());
            else if (item->NormalUsageEffect.Count() > 0) {
                UseItem(item, EItemUsageType::Normal, 0,
                        RandomRange(0, static_cast<int32_t>(item->NormalUsageEffect.Count())));
                co_return;
            } else if (item->SkillUsageEffects.Count() > 0) {
                const int32_t any = RandomRange(0, static_cast<int32_t>(item->SkillUsageEffects.Count()));
                // The key of the entry names either a skill or an attribute; without a skill, the
                // attribute's number is passed.
                auto& usage = *item->SkillUsageEffects.EntryAt(any).first;
                const bool isSkill = usage.Skill != EExploreSkill::None;
                UseItem(item, isSkill ? EItemUsageType::Skill : EItemUsageType::Attribute,
                        isSkill ? static_cast<int32_t>(usage.Skill) : static_cast<int32_t>(usage.Attribute), 0);
                co_return;
            }
        }
        auto cards = Self->Data->BattleSkills;
        std::erase_if(cards, [this](auto& card) { return !card->CheckCanUse(Self.Lock()); });
        // AnyIn can't draw from an empty list, so without a usable card the skill is null.
        UseSkill(cards.empty() ? nullptr : AnyIn(cards));
    }
};
REGISTER_CLASS(Anything);

} // namespace
