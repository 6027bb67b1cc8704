/*
 * Checks what the enemy scripts decide on their turn, without playing a battle. The fixture builds
 * the fight by hand, with the hero on one side and Self and Friend on the other. Become gives Self
 * a script, cards and a bag; Choose sets the draws and runs one action; the tests then read card,
 * plan, defence, weapon and targets from Self. Life states and buffs last through a test, so the
 * order of its steps counts.
 */
#include "battle/ai/BattleBaseAI.h"
#include "battle/fight/BattleFightContent.h"
#include "engine/data/Classes.h"
#include "model/items/ItemData.h"
#include "skills/buffs/BuffHelper.h"
#include "skills/cards/BattleSkillData.h"
#include "tests/core/Story.h"
#include "tools/battles/Arena.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Plan = EPlanActionType;
using Defence = EDefenseActionType;

class BattleScriptsTest : public Story
{
protected:
    BattleScriptsTest()
    {
        Begin();
        Arena::Open();
        GameWorld::Instance()->FightContent = Fight = Make<BattleFightContent>();
        Hero = BattleHelper::HeroInfo();
        Fight->Hero = BattleHelper::HeroInfo();
        Fight->Round = 1;
        Fight->Allies = {Hero};
        Fight->AlliesPos = Slots({Hero});
        Stand({Self, Friend});
    }
    ~BattleScriptsTest() override { GameWorld::Instance()->FightContent = nullptr; }

    // Fills the three places of a side, with null where nobody stands, and writes the place into
    // the role's PositionInBattle. A fourth role would get neither a place nor a position.
    static OrderedMap<int32_t, Ref<BattleRole>> Slots(std::vector<Ref<BattleRole>> roles)
    {
        OrderedMap<int32_t, Ref<BattleRole>> slots;
        for (int32_t i = 0; i < 3; ++i) {
            slots[i] = i < static_cast<int32_t>(roles.size()) ? roles[i] : nullptr;
            if (slots[i])
                slots[i]->PositionInBattle = i;
        }
        return slots;
    }
    void Stand(const std::vector<Ref<BattleNpcRole>>& wave)
    {
        Fight->CurWaveEnemies = wave;
        Fight->EnemiesPos = Slots({wave.begin(), wave.end()});
    }
    static Ref<BattleNpcRole> NewRole()
    {
        auto role = Make<BattleNpcRole>();
        auto data = Make<NpcRoleData>();
        data->Install(2, role);
        role->Install(data);
        return role;
    }
    // With these in its bag, and these cards.
    void Become(const std::string& script, const std::vector<int32_t>& cards, const std::vector<int32_t>& items = {})
    {
        // Script, cards, hands and bag are replaced as a whole, because an earlier choice may have
        // put a weapon into the hand. Mp, life state and buffs are left as they are.
        auto& data = *Self->Data;
        data.AI = Cast<BattleBaseAI>(Classes::Find(script)->Create());
        data.AI->Self = Self;
        data.BattleSkills.clear();
        for (int32_t id : cards) {
            data.BattleSkills.push_back(Make<BattleSkillData>());
            // The Id has to be set before Reload, which looks the card up by it.
            data.BattleSkills.back()->Id = id;
            data.BattleSkills.back()->Reload();
        }
        data.Weapons = {nullptr, nullptr};
        data.BagItems.clear();
        for (int32_t id : items) {
            data.BagItems.push_back(Make<ItemData>(id));
            data.BagItems.back()->Install();
            data.BagItems.back()->InState = EItemInState::InBag;
        }
    }
    int32_t Choose(std::deque<double> chance = {})
    {
        // The draws are set before the action starts, since the script uses them while it decides.
        // A result of 0 means that no card was chosen.
        BattleHelper::Record()->Random.Answer(std::move(chance));
        Finish(Self->Data->AI->EnterAction(Self));
        auto card = Self->CurrentBehaviourData->SkillData;
        return card ? card->Id : 0;
    }
    std::vector<Ref<BattleRole>> Targets() const
    {
        std::vector<Ref<BattleRole>> targets;
        for (auto& target : Self->CurrentBehaviourData->Targets)
            targets.push_back(target.Lock());
        return targets;
    }
    int32_t InHand() const { return Self->Data->Weapons[0] ? Self->Data->Weapons[0]->Id : 0; }

    Ref<BattleFightContent> Fight;
    Ref<BattleRole> Hero;
    Ref<BattleNpcRole> Self = NewRole(), Friend = NewRole();
};

TEST_F(BattleScriptsTest, EachHasItsWay)
{
    const struct
    {
        const char* Script;
        std::deque<double> Chance;
        int32_t Card;
        Plan Stands;
        Defence Answers;
        int32_t Weapon = 0;
    } cases[] = {
        {"Melly", {0}, 101, Plan::ConcentrateIn, Defence::StrikeBack},
        {"GodBlood", {0}, 101, Plan::BeAlert, Defence::StrikeBack},
        {"BloodTongue", {0}, 101, Plan::BeAlert, Defence::StrikeBack},
        {"Orvagath", {1, 0}, 101, Plan::None, Defence::None},
        {"Orvagath", {2, 0}, 2016, Plan::None, Defence::None},
        {"Nora", {0}, 2016, Plan::Strike, Defence::StrikeBack},
        {"Heretics", {6, 0, 0}, 101, Plan::ChangePosition, Defence::Dodge},
        {"Wiseman", {}, 101, Plan::ConcentrateIn, Defence::Dodge},
        {"Ghoul", {1, 0}, 101, Plan::ParryProtection, Defence::Dodge, 1023},
        {"Ghoul", {2, 0}, 2012, Plan::ParryProtection, Defence::Dodge, 1024},
        {"Luonade", {2, 0}, 2010, Plan::ParryProtection, Defence::Dodge, 1021},
        {"Lion", {3, 0}, 2013, Plan::ParryProtection, Defence::StrikeBack, 1028},
        {"TheGreedy", {4, 0}, 2016, Plan::None, Defence::None},
        {"TheGreedy", {7, 0}, 2017, Plan::None, Defence::None, 30078},
        {"TheGreedy", {8, 0}, 101, Plan::None, Defence::None, 30077},
        {"TheFilth", {0}, 2014, Plan::None, Defence::None},
        {"Huoen", {0}, 101, Plan::BeAlert, Defence::None, 30039},
    };
    Self->Data->Mp = 5;
    for (auto& [script, chance, card, plan, defence, weapon] : cases) {
        // Cards and bag are the same for each row, so script and draws make the difference:
        // Orvagath takes 101 after a 1 and 2016 after a 2. A weapon of 0 stands for an empty first
        // hand.
        Become(script, {101, 2016, 102, 2010, 2011, 2012, 2013, 2014, 2015, 2017},
               {1021, 1022, 1023, 1024, 1026, 1027, 1028, 30026, 30039, 30077, 30078});
        EXPECT_EQ(Choose(chance), card) << script;
        EXPECT_EQ(Self->CurrentPlanActionData->Type, plan) << script;
        EXPECT_EQ(Self->CurrentDefenseData->Type, defence) << script;
        EXPECT_EQ(InHand(), weapon) << script;
        EXPECT_THAT(Targets(), ElementsAre(Hero)) << script;
    }
    // Stand gave Self place 0 and Friend place 1.
    EXPECT_EQ(Self->CurrentPlanActionData->TargetPosition, 1) << "where his friend stands";
}

TEST_F(BattleScriptsTest, SomeLookAtTheOthersFirst)
{
    Become("Wiseman", {101, 103});
    // This wound isn't taken back, so Friend stays in need of help through the steps below.
    Friend->Data->SetLifeState(ELifeState::SevereWound);
    EXPECT_EQ(Choose(), 103);
    EXPECT_THAT(Targets(), ElementsAre(Friend));

    Become("Huoen", {101, 102}, {2002});
    Choose();
    EXPECT_EQ(Self->CurrentBehaviourData->ItemUsageData->Item->Id, 2002);
    EXPECT_THAT(Targets(), ElementsAre(Friend));
    Self->Data->SetLifeState(ELifeState::NearDeath);
    Choose();
    EXPECT_THAT(Targets(), ElementsAre(Self)) << "himself first";
    // Taken back so that Self's own state doesn't weigh on the scripts that follow.
    Self->Data->SetLifeState(ELifeState::None);

    Become("TheFilth", {2014, 2015});
    // The last argument of the buff decides: with 3 the script turns to card 2015, with 1 it
    // chooses no card.
    Finish(BuffHelper::AddBuff(Hero, Self, 136, "3"));
    EXPECT_EQ(Choose(), 2015);
    Finish(BuffHelper::AddBuff(Hero, Self, 136, "1"));
    EXPECT_EQ(Choose(), 0) << "he is gone already";

    Become("Noy", {101}, {30041});
    Choose({0});
    // This script aims at a place, so the choice is read from TargetsPos and not from Targets.
    EXPECT_THAT(Self->CurrentBehaviourData->TargetsPos, ElementsAre(TargetPositionData{0, true}));
    EXPECT_TRUE(Self->CurrentBehaviourData->IsSelectPosition);

    // Friend is still wounded, but without card 103 the script turns on the hero.
    Become("Wiseman", {101});
    Choose();
    EXPECT_THAT(Targets(), ElementsAre(Hero)) << "he has nothing for his friend";
    Hero->Data->SetLifeState(ELifeState::Death);
    const Ref<BattleRole> other = NewRole();
    // Only Allies is changed. Fight->Hero and AlliesPos are still as the constructor set them, so
    // the new target has to come from Allies.
    Fight->Allies = {other};
    Choose();
    EXPECT_THAT(Targets(), ElementsAre(other)) << "or it would never end";
}

// Rows are written by people.
TEST_F(BattleScriptsTest, WithoutWhatTheyNeedTheyStrike)
{
    for (auto* script : {"BaseAllyAI", "Melly", "GodBlood", "BloodTongue", "Orvagath", "Nora", "Heretics", "Work",
                         "Wiseman", "Noy", "Ghoul", "Luonade", "Lion", "TheGreedy", "TheFilth", "Huoen"}) {
        // There are no cards and no bag here: 101 is chosen although it isn't in BattleSkills.
        Become(script, {});
        EXPECT_EQ(Choose(), 101) << script;
    }
    // The base class chooses nothing by itself, even with 101 among its cards.
    Become("BattleBaseAI", {101});
    EXPECT_EQ(Choose(), 0);
    EXPECT_EQ(Self->CurrentDefenseData->Type, Defence::None);
}

} // namespace
