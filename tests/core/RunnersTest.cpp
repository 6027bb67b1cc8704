/*
 * Checks the runners and rules of BattleHelper in a story that has begun, and what the hall keeps
 * of stories and roles. The fixture adds a kitchen with a stove and a person in it, and gives the
 * hero a single speciality that takes effect when he meets somebody. Steps write numbers into Ran,
 * which shows what ran and in what order. The tests of the hall change rows of the sheets after
 * the start and have them read again with FreshModules.
 */
#include "battle/dice/CheckDiceData.h"
#include "core/config/GameData.h"
#include "core/objects/ResManager.h"
#include "model/items/ItemData.h"
#include "skills/specialities/SpecialityData.h"
#include "story/StoryModuleData.h"
#include "tests/Panels.h"
#include "tests/core/Script.h"
#include "tests/core/Story.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

using testing::ElementsAre;

namespace {

// Nobody reads the tips.
class Tips final : public UIRoleChangeInfoTipPanel
{
public:
    // A task that is already done, so no test waits for the player to close the tip.
    Task<> Open(Ref<ChangeInfoData>, bool) override { return {}; }
};

class RunnersTest : public Story
{
protected:
    RunnersTest()
    {
        StandIn<Tips>();
        Begin();
        Kitchen = AddRoom("kitchen");
        Kitchen->Npcs[0]->Role->Data->Tags = {ERoleTag::Cat};
        Likes = Make<SpecialityData>();
        Likes->Install(ResManager::Instance()->SpecialityFactory->Find(4, 0)); // it is about meeting somebody
        // This replaces whatever the hero had in this slot, so Likes is the one to answer there.
        BattleHelper::HeroData()->Specialities[4] = {Likes};
    }
    Ref<BaseOption> Say(int number)
    {
        return Make<Step>([this, number] { Ran.push_back(number); });
    }
    // Asking also resets the mark, so each call tells just of what happened since the last one.
    bool HasMet() { return std::exchange(Likes->Effected, false); }

    Ref<BattleRoom> Kitchen;
    Ref<SpecialityData> Likes;
    std::vector<int> Ran;
};

TEST_F(RunnersTest, StepsRunWhileTheWorldIsAsTheUnitNeedsIt)
{
    Ref<MapUnitElement> stove = Kitchen->Nodes[0].Lock(), tamsin = Kitchen->Npcs[0].Lock();
    // The null is reported with its index, 2, and the steps around it run. The stove is nobody to
    // meet, so the speciality stays quiet.
    Finish(BattleHelper::TriggerOpts(std::vector<Ref<BaseOption>>{Say(0), Say(1), nullptr, Say(3)}, stove));
    EXPECT_THAT(Ran, ElementsAre(0, 1, 3));
    EXPECT_THAT(Errors(), ElementsAre("Stove的配置为空2"));
    EXPECT_FALSE(HasMet());

    Ran.clear();
    auto die = Make<Step>([] { GameWorld::Instance()->GameworldState = EGameworldState::HeroDead; });
    // The state changes in the second step, so the third no longer runs. The meeting counts
    // nevertheless.
    Finish(BattleHelper::TriggerOpts(std::vector<Ref<BaseOption>>{Say(0), die, Say(2)}, tamsin));
    EXPECT_THAT(Ran, ElementsAre(0));
    EXPECT_TRUE(HasMet()) << "he met her all the same";
    // The world is still in the state that the step above left it in. Steps run when it is the
    // state the unit asks for, so now the stove's do.
    stove->RunWorldState = EGameworldState::HeroDead;
    Finish(BattleHelper::TriggerOpts(std::vector<Ref<BaseOption>>{Say(5)}, stove));
    EXPECT_THAT(Ran, ElementsAre(0, 5));

    // What a step adds runs as well.
    auto list = std::make_shared<std::vector<Ref<IOptionFunction>>>();
    // The list owns the step, and a step that owned the list in return would keep both alive for
    // good. The list exists while it runs, so the lock succeeds.
    std::weak_ptr<std::vector<Ref<IOptionFunction>>> grows = list;
    list->push_back(Make<Step>([this, grows] { grows.lock()->push_back(Say(7)); }));
    Finish(BattleHelper::TriggerOpts(list, stove));
    EXPECT_THAT(Ran, ElementsAre(0, 5, 7));

    // A change of the plot is no meeting, but reaching her is.
    Finish(BattleHelper::OnTrigger(tamsin, ETriggerType::PlotChange));
    EXPECT_FALSE(HasMet());
    Finish(BattleHelper::OnTrigger(tamsin, ETriggerType::Reached));
    EXPECT_TRUE(HasMet());
}

TEST_F(RunnersTest, TheFirstCheckThatFailsEndsTheList)
{
    auto first = Make<Check>(), second = Make<Check>(false), third = Make<Check>();
    // The checks are asked in order and the first refusal ends it, so the third is never asked. A
    // null check counts as a refusal, while an empty list passes even without a unit.
    EXPECT_FALSE(BattleHelper::TriggerChecks({first, second, third}, Kitchen->Nodes[0].Lock()));
    EXPECT_EQ(third->Asked, 0);
    EXPECT_FALSE(BattleHelper::TriggerChecks({first, nullptr}, Kitchen->Nodes[0].Lock())) << "its class is misspelled";
    EXPECT_TRUE(BattleHelper::TriggerChecks({}, nullptr));
}

TEST_F(RunnersTest, ChecksReadTheRightRole)
{
    using enum EExploreSkill;
    auto hero = BattleHelper::HeroInfo();
    Ref<BattleRole> tamsin = Kitchen->Npcs[0]->Role;
    // Without a role the hero is meant. Both a skill and an attribute are given, and the attribute
    // is taken: 55 is his POW and not his Listen.
    auto check = BattleHelper::GetDiceData(nullptr, Listen, EHeroAttribute::POW, ERoleExtraAttribute::None);
    EXPECT_EQ(check.RollType, EDiceValueType::Attr) << "the last kind counts";
    EXPECT_EQ(check.CheckVaule, 55);
    EXPECT_EQ(check.Source, Ref<BattleRole>(hero));
    // With the attribute left out the skill is read, and it is hers: 70, under her id 3.
    check = BattleHelper::GetDiceData(tamsin, Listen, EHeroAttribute::None, ERoleExtraAttribute::None);
    EXPECT_EQ(check.CheckVaule, 70);
    EXPECT_EQ(check.UserId, 3);
    EXPECT_EQ(BattleHelper::GetExtraVaule(ERoleExtraAttribute::HpRecover), 0);
}

TEST_F(RunnersTest, RecipesWorkBothWays)
{
    ItemCraftConfig recipe;
    recipe.Item1Element = {ItemCraftType::Item, {2001}};
    // The second ingredient can be anything with the attribute Cloth, whichever item it is.
    recipe.Item2Element = {ItemCraftType::Attr, {static_cast<int32_t>(EItemAttr::Cloth)}};
    recipe.ResultElement = {ItemCraftType::Item, {2001, 2002, 2002}};
    auto& table = GameData::Instance()->ItemCraftTable;
    // Just this one recipe is left, so no row of the sheets can match by chance.
    table.Clear();
    table[1] = recipe;
    auto oil = Make<ItemData>(2001), rag = Make<ItemData>(5);
    rag->ItemAttr = {EItemAttr::Cloth};
    for (auto& [one, other] : {std::pair{oil, rag}, {rag, oil}}) {
        EXPECT_TRUE(BattleHelper::CheckCanCraft(one, other));
        // The kinds are those of the recipe and don't follow the order of the two items. Of 2001,
        // 2002 and 2002 a single 2002 is left: the double is dropped, and so is 2001, which is the
        // oil itself.
        EXPECT_THAT(BattleHelper::GetCraftResultByType(one, other, ItemCraftType::Item, ItemCraftType::Attr),
                    ElementsAre(2002));
        EXPECT_THAT(BattleHelper::GetCraftResultByType(one, other, ItemCraftType::Item, ItemCraftType::Item),
                    testing::IsEmpty());
    }
    // The oil fits the first place, but it has no Cloth for the second.
    EXPECT_FALSE(BattleHelper::CheckCanCraft(oil, oil));
}

TEST_F(RunnersTest, AStoryMayBringMorePeopleInItsNextEdition)
{
    auto hall = HallWorld::Instance();
    const size_t before = hall->HallData->LibraryRoles.size();
    // The row gets another person after the hall has read it. FreshModules adds whoever is
    // missing, and a second call must not add the same person twice, hence before + 1.
    SheetManager::Instance()->MainSheet->StoryModuleSheet.Find(1)->PrefabRolePath.push_back(3);
    hall->FreshModules();
    hall->FreshModules();
    EXPECT_TRUE(hall->GetRole(3, 1));
    EXPECT_EQ(hall->HallData->LibraryRoles.size(), before + 1);
}

TEST_F(RunnersTest, InvestigatorsOfAStoryAreAsTheirRowsHaveThemNow)
{
    SheetManager::Instance()->MainSheet->RoleSetSheet.Find(1)->Gold = 99;
    auto hall = HallWorld::Instance();
    // The key is what a role is found by, so it has to stay the same when the data is read from
    // the row again.
    const auto key = hall->GetRole(1)->SaveKey;
    hall->FreshModules();
    EXPECT_EQ(hall->GetRole(1)->BaseData->Gold, 99);
    EXPECT_EQ(hall->GetRole(1)->SaveKey, key);
}

// The hall remembers what became of whom, each story once.
TEST_F(RunnersTest, TheHallKeepsTheOutcome)
{
    auto hall = HallWorld::Instance();
    // The second round repeats the same outcome. It may neither list the story twice with the role
    // nor add a second entry for a module.
    for (int i = 0; i < 2; ++i) {
        hall->FinshModule();
        hall->ChallengeFailure();
        hall->FreshModules();
    }
    EXPECT_EQ(hall->HallData->StoryModules.size(), SheetManager::Instance()->MainSheet->StoryModuleSheet.Count());
    EXPECT_EQ(hall->GetCurrentModule()->ModuleProgress, EModuleProgressState::Finish);
    // This is read back from the save, so the outcome has been stored and isn't just in memory.
    // The 1 is the id of the story.
    auto saved = SaveManager::Instance()->LoadHallWorld()->LibraryRoles[0];
    EXPECT_THAT(saved->Experience, ElementsAre(1));
    EXPECT_THAT(saved->Fails, ElementsAre(1));
    // No role has this key, so the outcome has nobody to go to. That is reported as an error and
    // doesn't throw.
    hall->CurrentRoleKey = "nobody";
    hall->FinshModule();
    EXPECT_THAT(Errors(), ElementsAre("角色经历变更失败"));
}

} // namespace
