/*
 * Puts buffs on a role, fires their triggers and takes them off again, to check that attributes,
 * armour, dice and body parts end where they should. Each test writes its rows into the buff table
 * through Row, which also reloads the factory, and then works on Sick through BuffHelper. Load
 * sends the role's data through writing and reading, so that what a buff has to give back is shown
 * to survive a save. Where chance matters, the answers are set before the buff is added, because
 * many effects work at that moment. The last test turns to faulty rows in four tables.
 */
#include "model/roles/NpcRoleData.h"
#include "skills/buffs/BuffHelper.h"

#include "core/config/GameConstants.h"
#include "core/config/GameData.h"
#include "core/objects/ResManager.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/Value.h"
#include "skills/buffs/BuffResFactory.h"
#include "skills/cards/CardResFactory.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"
#include "skills/specialities/SpecialityResFactory.h"
#include "tests/model/Things.h"

using testing::ElementsAre;

namespace {

// Damage and healing land in one list, healing with its sign turned, so a test can compare the
// amounts in the order they came. No health goes down here: the role dies only when an effect
// calls SetLiftState, and IsDeath reads that state back from Data.
class Patient final : public BattleRole
{
public:
    Task<> OnHit(Ref<BattleRole>, int32_t damage, Ref<ItemData>) override
    {
        Damage.push_back(damage);
        return {};
    }
    Task<> RecoverSelf(int32_t value) override
    {
        Damage.push_back(-value);
        return {};
    }
    Task<> SetLiftState(ELifeState state) override
    {
        Data->SetLifeState(state);
        return {};
    }
    bool IsDeath() const override { return Data->LifeState() == ELifeState::Death; }

    std::vector<int32_t> Damage;
};

} // namespace

class BuffsTest : public Things
{
protected:
    BuffsTest()
    {
        Sick->Data = Make<NpcRoleData>();
        Sick->Data->Attribute.SetValue(EHeroAttribute::STR, 50);
        Sick->Data->Weapons.resize(1);
    }

    // The row is filled before it joins the table, and the factory is reloaded after that, since a
    // buff can be made only from rows the factory has read. A row with faulty text throws out of
    // this call.
    template <class F>
    void Row(int32_t id, F fill)
    {
        auto row = Make<sheets::BuffStateSheet>();
        row->Id = id;
        fill(*row);
        Tables->BuffStateSheet.Add(row);
        ResManager::Instance()->BuffFactory->Reload();
    }
    // Without a layer count one layer is added; a negative count takes layers away from a buff
    // that is there.
    void Add(int32_t id, const char* layers = "") { Finish(BuffHelper::AddBuff(Sick, Owner, id, layers)); }
    void Remove(int32_t id) { Finish(BuffHelper::RemoveBuff(Sick, id)); }
    // Gives 0 when the buff is gone. Where several buffs share the id, it tells only about the one
    // that GetBuff finds.
    int32_t Layers(int32_t id) const
    {
        auto buff = BuffHelper::GetBuff(Sick, id);
        return buff ? buff->CurLayer : 0;
    }
    int32_t PenaltyDice() const { return Sick->Data->GetAdditionalDiceCount(EDiceValueType::None, -1, false, true); }
    int32_t SickStrength() const { return Sick->Data->Attribute.STR(); }
    // The read data replaces the old before Reload is called on it with the role. A buff fetched
    // before this call still belongs to the old data, so it has to be fetched again afterwards.
    void Load()
    {
        FieldReader reader(Saved, "save");
        auto loaded = Cast<NpcRoleData>(reader.ReadWhole(FieldWriter(Saved).WriteWhole(Sick->Data)));
        reader.Connect();
        Sick->Data = loaded;
        loaded->Reload(Sick);
    }

    Ref<Patient> Sick = Make<Patient>();
};

TEST_F(BuffsTest, TheSecondOfItsKindDoesWhatItsRowSays)
{
    // Each case adds three layers and then one more. OverlyLayer joins them, 3 + 1 = 4, but a
    // Stable effect counts once, so strength is 51. Single keeps two buffs, and both count: 52.
    // Replace keeps the newcomer with its 1 layer and gives back what the old one did. Occupy
    // keeps the old one with its 3.
    struct
    {
        EBuffOverlyingType Type;
        size_t Count;
        int32_t Layers, Strength;
    } cases[] = {
        {EBuffOverlyingType::OverlyLayer, 1, 4, 51},
        {EBuffOverlyingType::Single, 2, 3, 52},
        {EBuffOverlyingType::Replace, 1, 1, 51},
        {EBuffOverlyingType::Occupy, 1, 3, 51},
    };
    int32_t id = 900;
    for (auto& [type, count, layers, strength] : cases) {
        SCOPED_TRACE(EnumText(type));
        // A new id for each case keeps the rows of earlier cases from being found.
        Row(++id, [&](auto& row) {
            row.OverlayType = static_cast<int32_t>(type);
            row.BuffResult1 = {"effect:attr,id:1,value:1"};
            row.Trigger1 = {"trigger:Stable"};
        });
        Add(id, "3");
        Add(id);
        EXPECT_EQ(Sick->Data->BuffList.size(), count);
        EXPECT_EQ(Layers(id), layers);
        EXPECT_EQ(SickStrength(), strength);
        Remove(id);
        // Single leaves two buffs and each call takes one. For the other kinds this second call
        // finds nothing and must change nothing.
        Remove(id);
        EXPECT_EQ(SickStrength(), 50);
    }
    // The id is that of the last case, whose row is still in the table, so only the immunity can
    // keep the buff away.
    Finish(BuffHelper::AddImmunizationBuff(Sick, id));
    Add(id);
    Add(77); // no such row
    EXPECT_TRUE(Sick->Data->BuffList.empty());
}

TEST_F(BuffsTest, WhatIsGivenLayerByLayerIsTakenWhole)
{
    for (auto type : {EBuffOverlyingType::OverlyLayer, EBuffOverlyingType::Single}) {
        SCOPED_TRACE(EnumText(type));
        const int32_t id = 950 + static_cast<int32_t>(type);
        Row(id, [&](auto& row) {
            row.OverlayType = static_cast<int32_t>(type);
            row.BuffResult1 = {"effect:attr,id:112,value:2"};
            row.Trigger1 = {"trigger:LayerAdded"};
        });
        // LayerAdded works for each layer that comes, so three additions of 2 make 6 in both
        // cases, whether they end in one buff or in three.
        for (int i = 0; i < 3; ++i)
            Add(id);
        EXPECT_EQ(Sick->Data->Armor, 6);
        Load();
        Remove(id);
        // One buff with three layers gives back all 6. With Single only one of three buffs goes,
        // and 6 - 2 = 4 stays. The load in between means that the amounts must come from the saved
        // buff.
        EXPECT_EQ(Sick->Data->Armor, type == EBuffOverlyingType::Single ? 4 : 0);
    }
}

TEST_F(BuffsTest, OnlyTheFirstGroupThatWaitsForItWorks)
{
    // Both groups wait for AfterActionPointCost, yet only the first may answer it. On the map,
    // Attack belongs to the second group alone, because the first wants it in a battle.
    Row(1, [](auto& row) {
        row.BuffResult1 = {"module:battle,effect:attr,id:1,value:1", "effect:attr,id:1,value:10"};
        row.Trigger1 = {"module:battle,trigger:Attack", "module:map,trigger:AfterActionPointCost"};
        row.BuffResult2 = {"effect:layer,value:-2,check:layer,checkparam:3"};
        row.Trigger2 = {"trigger:AfterActionPointCost", "trigger:Attack"};
    });
    Add(1, "5");
    auto buff = BuffHelper::GetBuff(Sick, 1);
    auto fire = [&](EBuffTriggerType trigger) {
        Finish(buff->TriggerBuffEffect(Sick, ESkillModuleType::Map, trigger, ""));
    };
    fire(EBuffTriggerType::AfterActionPointCost);
    // Of the first group's two effects only the one without a module runs on the map: 50 + 10 =
    // 60. The layers still being 5 shows that the second group was left out.
    EXPECT_EQ(SickStrength(), 60) << "not what is for battles";
    EXPECT_EQ(buff->CurLayer, 5);
    fire(EBuffTriggerType::Attack);
    // The check passes with 3 layers or more, so both shots count: 5 becomes 3, and 3 becomes 1.
    fire(EBuffTriggerType::Attack);
    EXPECT_EQ(buff->CurLayer, 1);
    // The last layer takes the buff with it, with no call to RemoveBuff.
    Finish(buff->ChangeLayer(Sick, -1));
    EXPECT_FALSE(BuffHelper::HaveBuff(Sick, 1));
}

TEST_F(BuffsTest, WhatEndsItselfDoesNothingMore)
{
    Row(7, [](auto& row) {
        // The order matters: the first effect takes the only layer and so ends the buff, and the
        // second, though in the same group, must not cost 5 strength any more.
        row.BuffResult1 = {"effect:layer,value:-1", "effect:attr,id:1,value:-5"};
        row.Trigger1 = {"trigger:RoundEnd"};
    });
    Add(7);
    Finish(Sick->TriggerBuffs(ESkillModuleType::Map, EBuffTriggerType::RoundEnd));
    EXPECT_EQ(Layers(7), 0);
    EXPECT_EQ(SickStrength(), 50);

    // Who is tired pays a point more for each, and none for that one.
    Row(8, [](auto& row) {
        row.BuffResult1 = {"effect:attr,id:108,value:-1"};
        row.Trigger1 = {"trigger:AfterActionPointCost"};
    });
    Hero->StagePower = 5;
    Finish(BuffHelper::AddBuff(Owner, Owner, 8, ""));
    // From 5 go the 1 asked for and the 1 of the buff, which leaves 3. If the buff's own change
    // woke it again, the points would go on falling.
    Finish(Hero->ChangeRoleExtraAttribute(ERoleExtraAttribute::StagePower, "-1", ""));
    EXPECT_EQ(Hero->StagePower, 3);
}

TEST_F(BuffsTest, WhatLastsForSomeRoundsLeavesNothingBehind)
{
    Row(9, [](auto& row) {
        row.BuffResult1 = {"other:fracture"};
        row.Trigger1 = {"trigger:Stable"};
        row.BuffResult2 = {"effect:layer,value:-1"};
        row.Trigger2 = {"trigger:RoundEnd"};
    });
    Add(9, "2");
    // The dice are counted before the round ends. With 2 layers and with 1 the fracture costs one
    // die, not one for each layer, and when the last layer goes the die is given back.
    for (int32_t penalty : {1, 1, 0}) {
        EXPECT_EQ(PenaltyDice(), penalty);
        Finish(Sick->TriggerBuffs(ESkillModuleType::Map, EBuffTriggerType::RoundEnd));
    }
}

TEST_F(BuffsTest, ARollMayEndIt)
{
    auto dice = StandIn<LoadedDice>();
    Row(1, [](auto& row) { row.Dismiss = {"module:map,trigger:AfterActionPointCost,check:attr,id:1", "trigger:Attack"}; });
    Add(1);
    auto buff = BuffHelper::GetBuff(Sick, 1);
    auto ends = [&](EBuffTriggerType trigger) {
        return Finish(buff->TriggerDismissData(Sick, ESkillModuleType::Map, trigger));
    };
    for (auto [outcome, isOver] : {std::pair(EDiceResult::Fail, false), std::pair(EDiceResult::GreatSuccess, true)}) {
        dice->Next = outcome;
        EXPECT_EQ(ends(EBuffTriggerType::AfterActionPointCost), isOver);
    }
    // The check names attribute 1, and 50 is the strength that the fixture gave the role.
    EXPECT_EQ(dice->Last.CheckVaule, 50);
    // Attack carries no check, so it is enough by itself. RoundEnd is not among the dismissals and
    // ends nothing.
    EXPECT_TRUE(ends(EBuffTriggerType::Attack));
    EXPECT_FALSE(ends(EBuffTriggerType::RoundEnd));
}

TEST_F(BuffsTest, ALoadForgetsNothingThatHasToBeTakenBack)
{
    Row(1, [](auto& row) {
        row.BuffResult1 = {"effect:attr,id:1,value:1D6"};
        row.Trigger1 = {"trigger:Stable"};
    });
    Row(GameConstants::POISON_BUFF_ID, [](auto& row) {
        row.BuffResult1 = {"other:poison"};
        row.Trigger1 = {"trigger:LayerAdded"};
    });
    // The 1D6 comes out as 4, so strength is 54. After the load the buff must take back this 4 and
    // not a new roll.
    BattleHelper::Record()->Random.Answer({4});
    Add(1);
    Add(GameConstants::POISON_BUFF_ID, "4");
    EXPECT_EQ(SickStrength(), 54);
    Load();
    // Four layers of poison had already cost a die. The fifth comes after the load, and the buff
    // must still know of that die, or a second would be added here.
    Add(GameConstants::POISON_BUFF_ID);
    EXPECT_EQ(PenaltyDice(), 1);
    Remove(1);
    Remove(GameConstants::POISON_BUFF_ID);
    EXPECT_EQ(SickStrength(), 50);
    EXPECT_EQ(PenaltyDice(), 0);

    // Now the row disappears while the buff is on the role. The load logs the missing row but
    // keeps the buff, without a name, and removing it still has to work.
    Add(1);
    Tables->BuffStateSheet = {};
    ResManager::Instance()->BuffFactory->Reload();
    Load();
    EXPECT_THAT(Errors(), ElementsAre("buff不存在：1"));
    EXPECT_EQ(BuffHelper::GetBuff(Sick, 1)->Name(), "");
    Remove(1);
}

TEST_F(BuffsTest, PoisonTakesOnlyItsOwnDie)
{
    Row(GameConstants::POISON_BUFF_ID, [](auto& row) {
        row.BuffResult1 = {"other:poison"};
        row.Trigger1 = {"trigger:LayerAdded"};
    });
    // These two dice come from elsewhere. They must be there still when the poison has taken back
    // its own.
    Sick->Data->AddAdditionalDice(EDiceValueType::None, -1, false, true, 2);
    std::vector<int32_t> dice;
    // The layers run 3, 4, 6, 3, 4, 7. Poison adds its one die at 4, keeps it at 6, gives it back
    // at 3 and adds it again at 4. At 7 the role dies and the die is gone.
    for (const char* layers : {"3", "1", "2", "-3", "1", "3"}) {
        Add(GameConstants::POISON_BUFF_ID, layers);
        dice.push_back(PenaltyDice());
    }
    EXPECT_THAT(dice, ElementsAre(2, 3, 3, 2, 3, 2));
    EXPECT_TRUE(Sick->IsDeath());
    Finish(BuffHelper::ClearBuffAfterDeath(Sick));
    EXPECT_TRUE(Sick->Data->BuffList.empty());
    // The die was already given back at death, so clearing the buffs must not take one of the
    // other two.
    EXPECT_EQ(PenaltyDice(), 2);
}

TEST_F(BuffsTest, WoundsGoOnHurting)
{
    auto wound = [this](int32_t id, const char* effect) {
        Row(id, [effect](auto& row) {
            row.BuffResult1 = {effect};
            row.Trigger1 = {"trigger:Stable"};
        });
    };
    wound(1, "other:bleed");
    wound(2, "other:burn");
    wound(3, "other:twine");
    auto& chance = BattleHelper::Record()->Random;
    // Bleeding multiplies one roll by the layers, 2 x 3 = 6. Burning rolls for each layer, 1 + 2 +
    // 3 = 6. The last wound needs no answer and does 3.
    chance.Answer({2});
    Add(1, "3");
    chance.Answer({1, 2, 3});
    Add(2, "3");
    Add(3);
    EXPECT_THAT(Sick->Damage, ElementsAre(6, 6, 3));
}

TEST_F(BuffsTest, WhoeverHasNothingLeftToHurtDies)
{
    Row(GameConstants::BODYINJURY_BUFF_ID, [](auto& row) {
        // With Single each injury is a buff of its own and holds its own body part, so one can
        // heal without the others.
        row.OverlayType = static_cast<int32_t>(EBuffOverlyingType::Single);
        row.BuffResult1 = {"other:bodyinjury"};
        row.Trigger1 = {"trigger:Stable"};
    });
    auto hurt = [this](std::deque<double> choice) {
        BattleHelper::Record()->Random.Answer(std::move(choice));
        Add(GameConstants::BODYINJURY_BUFF_ID);
    };
    using enum ERoleBody;
    hurt({1});
    hurt({0}); // the other hand, too
    EXPECT_THAT(Sick->Data->BodyDisables, ElementsAre(OffHand, BothHand));
    // With these three, five injuries have used up what can be hurt. The next finds nothing to
    // choose, needs no answer and kills.
    for (int i = 0; i < 3; ++i)
        hurt({0});
    EXPECT_FALSE(Sick->IsDeath());
    hurt({});
    EXPECT_TRUE(Sick->IsDeath());
    Load();
    // The buff that goes is the first one, which held OffHand. The parts of the other four stay
    // disabled, also after a load.
    Remove(GameConstants::BODYINJURY_BUFF_ID);
    EXPECT_THAT(Sick->Data->BodyDisables, ElementsAre(BothHand, BothLeg, Eyes, Ears));
}

TEST_F(BuffsTest, ThingsReactWithWhatTheyMeet)
{
    Row(105, [](auto&) {});
    auto keyword = [](const char* text) { return ReadKeyword<FixedKeyword>(text, EKeywordFamily::ItemInteraction); };
    // Builds a row in which fire meets something and causes an effect. The effect's module is kept
    // beside it, which lets a row for battles be passed over on the map.
    auto reaction = [&](EItemInteractElementType with, const char* buff, const char* effect) {
        ItemInteractData row;
        row.Element1 = {EItemInteractElementType::ItemAttr, "fire"};
        row.Element2 = {with, buff};
        row.Effects = {{keyword(effect)->ModuleType(), keyword(effect)->CreateSkill()}};
        GameData::Instance()->ItemInteractList.push_back(row);
    };
    reaction(EItemInteractElementType::Buff, "105", "effect:attr,id:1,value:10");
    reaction(EItemInteractElementType::Buff, "105", "module:battle,effect:attr,id:1,value:20");
    reaction(EItemInteractElementType::None, "", "effect:attr,id:1,value:1");
    auto torch = keyword("other:attachitemattr,othervalue:fire")->CreateSkill();
    Finish(torch->Run(nullptr, Owner, {Sick}));
    EXPECT_EQ(SickStrength(), 51) << "nothing to react with";
    // With the buff there, strength goes from 51 to 61. The row for battles would add 20 more, and
    // the None row 1 more, so neither of them worked.
    Add(105);
    Finish(torch->Run(nullptr, Owner, {Sick}));
    EXPECT_EQ(SickStrength(), 61);
    // The list belongs to GameData's instance and not to this fixture, so the rows are taken out
    // by hand.
    GameData::Instance()->ItemInteractList.clear();
}

TEST_F(BuffsTest, AFaultInATableNamesItsRow)
{
    // Gives back the text of the exception, or an empty text when nothing was thrown, so a reader
    // that lets the fault pass fails the comparison.
    auto complaint = [](auto read) -> std::string {
        try {
            read();
        } catch (const std::exception& fault) {
            return fault.what();
        }
        return "";
    };
    EXPECT_EQ(complaint([this] { Row(31, [](auto& row) { row.Trigger2 = {"trigger:Attack,trigger:Stable"}; }); }),
              "BuffStateSheet 31: \"trigger\" comes twice in \"trigger:Attack,trigger:Stable\"");
    auto card = Make<sheets::BattleCardSheet>();
    card->ID = 104;
    card->Effect1 = {"effect:disarm,"};
    Tables->BattleCardSheet.Add(card);
    // Row 31 is still in the buff table, but this reloads another factory, so its fault does not
    // come up again. The comma at the end leaves an empty piece, which is what the message
    // complains about.
    EXPECT_EQ(complaint([] { ResManager::Instance()->BattleCardFactory->Reload(); }),
              "BattleCardSheet 104: \"\" lacks a value in \"effect:disarm,\"");
    auto trait = Make<sheets::RoleSpecialitySheet>();
    trait->Id = 7;
    trait->Result = "triggertype:once";
    Tables->RoleSpecialitySheet.Add(trait);
    EXPECT_EQ(complaint([] { ResManager::Instance()->SpecialityFactory->Reload(); }),
              "RoleSpecialitySheet 7: not a number: \"once\"");
    auto thing = Make<sheets::ItemWeaponSheet>();
    thing->ID = 8;
    thing->SuccessEffect = {"effect:attr,effect:buff"};
    Tables->ItemWeaponSheet.Add(thing);
    EXPECT_EQ(complaint([] { ResManager::Instance()->BattleItemFactory->Reload(); }),
              "ItemWeaponSheet 8: \"effect\" comes twice in \"effect:attr,effect:buff\"");
}
