/*
 * Sets up a small fight by hand and lets a test play single cards in it. The constructor writes
 * the rows for cards, weapons and buffs first and brings in the roles afterwards, because each
 * role is given a weapon and a strike-back card made from those rows. Play then fills the queue of
 * results and runs the investigator's action to its end, and the table answers the checks from
 * that queue. The fight hangs on the shared GameWorld, so it is put there at the start and taken
 * away at the end.
 */
#pragma once

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/config/GameConstants.h"
#include "model/roles/NpcRoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/buffs/BuffResFactory.h"
#include "skills/cards/BattleSkillData.h"
#include "skills/cards/CardResFactory.h"
#include "tests/battle/UnseenBattle.h"
#include "tests/model/Things.h"

#include <deque>

// Rolls what the test says; a success where it says nothing.
class LoadedTable final : public UnseenBattle
{
public:
    // Takes one result off the front for each check, in the order of the vector: with only Fail
    // queued, the first of two checks fails and the second succeeds. Unlike the base class it
    // doesn't ask IsRolled, so an entry that the base would pass over uses up a result here too.
    Task<> ShowRoleSkillDice(std::vector<Ref<DiceResultData>> checks, bool) override
    {
        for (auto& check : checks) {
            Extra.push_back(check->GetRewardAndPunishDiceDiff());
            check->Result = Next.empty() ? EDiceResult::Success : Next.front();
            if (!Next.empty())
                Next.pop_front();
        }
        return {};
    }
    std::deque<EDiceResult> Next;
    std::vector<int32_t> Extra; // reward dice of each check, less its penalty dice
};

// The investigator against two others, in a battle that nobody runs: the test makes each step itself.
class Duel : public Things
{
protected:
    Duel()
    {
        auto card = [](int32_t id, int32_t weapon, auto fill) {
            auto row = Make<sheets::BattleCardSheet>();
            row->ID = id;
            row->TriggerWeaponType = weapon;
            row->EffectSelectTarget = static_cast<int32_t>(ETargetSelect::Enemy_Single);
            row->MaxTargetLimit = 1;
            // Runs last, so that a card can overrule the defaults above.
            fill(*row);
            ResManager::Instance()->BattleCardFactory->RefreshCard(row);
        };
        card(GameConstants::SHORT_RANGE_ATTACK, 1, [](auto&) {});
        card(GameConstants::LONG_RANGE_ATTACK, 2, [](auto&) {});
        card(Held, 3, [](auto&) {});
        card(Care, 0, [](auto& row) { row.Effect1 = {"effect:medicine,value:1D4"}; });
        card(GameConstants::DISARM_SKILL_ID, 0, [](auto& row) {
            row.CheckSkill = 101;
            row.PKTargetSkill = 101;
            row.Effect1 = {"effect:disarm"};
        });
        auto weapon = [this](int32_t id, EAttackType attack, const char* damage, auto fill) {
            Describe(id, [&](auto& row) {
                row.Tag = {"CanWeapon"};
                row.AttackType = static_cast<int32_t>(attack);
                row.AttackMaxCount = 2;
                row.EffectValue = damage;
                row.WeaponTargetType = static_cast<int32_t>(ETargetSelect::Enemy_Single);
                // Last again: the Lantern changes its target from Enemy_Single to Enemy_All this
                // way.
                fill(row);
            });
        };
        weapon(RoleData::BareHands, EAttackType::Melee, "1", [](auto& row) { row.IsCanGrab = 1; });
        // Knife and Club differ in nothing but ItemAttr, so a difference between them in a test
        // comes from there.
        weapon(Knife, EAttackType::Melee, "2", [](auto& row) { row.ItemAttr = {"6"}; });
        weapon(Club, EAttackType::Melee, "2", [](auto& row) { row.ItemAttr = {"7"}; });
        weapon(Gun, EAttackType::Remote, "4", [](auto& row) { row.ItemAttr = {"8"}; });
        weapon(Lantern, EAttackType::Remote, "1",
               [](auto& row) { row.WeaponTargetType = static_cast<int32_t>(ETargetSelect::Enemy_All); });
        for (int32_t id : {GameConstants::COMA_BUFF_ID, GameConstants::BLEED_BUFF_ID, GameConstants::FINDCOVER_BUFF_ID,
                           GameConstants::CONFUSE_BUFF_ID, GameConstants::IGNORE_BULLET_BUFF_ID})
            AddRow<sheets::BuffStateSheet>(Tables->BuffStateSheet, id);
        // Comes after the loop, so that the factory reads a sheet that has all five states.
        ResManager::Instance()->BuffFactory->Reload();

        Table = StandIn<LoadedTable>();
        Fight = GameWorld::Instance()->FightContent = Make<BattleFightContent>();
        Enter(Owner, Hero);
        Fight->Allies = {Owner};
        for (auto* enemy : {&First, &Second}) {
            (*enemy)->Data = Make<NpcRoleData>();
            Enter(*enemy, (*enemy)->Data);
            Fight->CurWaveEnemies.push_back(*enemy);
        }
        // A place is kept twice, as an index in the fight's arrays and as a number in the role,
        // and the two must agree. Owner and First may both have 0, since each side has its own
        // array.
        Fight->AlliesPos[0] = Owner;
        Fight->EnemiesPos[0] = First;
        Fight->EnemiesPos[1] = Second;
        Owner->PositionInBattle = First->PositionInBattle = 0;
        Second->PositionInBattle = 1;
    }
    // The world outlives the test, and the next one must not find this fight in it.
    ~Duel() override { GameWorld::Instance()->FightContent = nullptr; }

    template <class R>
    void AddRow(sheets::Sheet<R>& sheet, int32_t id)
    {
        auto row = Make<R>();
        row->Id = id;
        sheet.Add(row);
    }
    // Everybody starts with the same 20 hit points and the same attributes, so that differences
    // come from the card, the weapon or the rolls. The rows for BareHands and the short range
    // attack must exist by now.
    void Enter(const Ref<BattleRole>& role, const Ref<RoleData>& data)
    {
        data->Role = role;
        // One slot for each value of hand that Arm takes, 0 or 1.
        data->Weapons.resize(2);
        data->Hp = data->MaxHp = 20;
        data->Attribute.SetValue(EHeroAttribute::CON, 50);
        data->Attribute.SetValue(EHeroAttribute::Luck, 50);
        data->BaseWeapon = Factory().GetData(RoleData::BareHands);
        data->StrikeBackSkill = Card(GameConstants::SHORT_RANGE_ATTACK);
        // The qualified name calls the version of BattleRole itself, even where the role's class
        // overrides it.
        role->BattleRole::Install();
    }
    static Ref<BattleSkillData> Card(int32_t id) { return ResManager::Instance()->BattleCardFactory->GetCardData(id); }
    Ref<ItemData> Arm(const Ref<BattleRole>& role, int32_t id, int32_t hand = 0)
    {
        auto weapon = Factory().GetData(id);
        Finish(role->Data->EquipWeapon(weapon, hand));
        return weapon;
    }
    // The investigator plays the card on these.
    void Play(int32_t card, std::vector<Ref<BattleRole>> targets, std::deque<EDiceResult> rolls)
    {
        auto& action = *Owner->CurrentBehaviourData;
        action.BehaviorType = BattleActiveBehaviorType::UseSkill;
        action.EquipSkill(Card(card));
        action.Targets.assign(targets.begin(), targets.end());
        Table->Next = std::move(rolls);
        Table->Extra.clear();
        Finish(action.Run());
    }
    static int32_t Lost(const Ref<BattleRole>& role) { return static_cast<int32_t>(role->Data->MaxHp - role->Data->Hp); }
    // Lets one test play several cards on the same target: without it Lost would add up, 2 after
    // one hit of 2 and 4 after the next.
    void Heal(const Ref<BattleRole>& role)
    {
        role->Data->Hp = role->Data->MaxHp;
        role->Data->SetLifeState(ELifeState::None);
        Finish(role->SetAbnormalState(EAbnormalState::None));
    }

    static constexpr int32_t Held = 110, Care = 103, Knife = 11, Club = 12, Gun = 13, Lantern = 14;
    Ref<LoadedTable> Table;
    Ref<BattleFightContent> Fight;
    Ref<BattleNpcRole> First = Make<BattleNpcRole>(), Second = Make<BattleNpcRole>();
};
