/*
 * Checks how the hero gains, loses and triggers specialities and what he is told of it. Tips takes
 * the place of the tip panel and collects each change in told, which tests empty between steps.
 * Effects come from a row's Result text. They reach the hero through AddSpeciality, with its
 * refusals and tips, or through Hold, which puts a Habit straight into his list; SpecialityHelper
 * then fires those that listen to a trigger.
 */
#include "core/objects/ResManager.h"
#include "model/records/ChangeInfoData.h"
#include "skills/specialities/SpecialityData.h"
#include "skills/specialities/SpecialityHelper.h"
#include "tests/Panels.h"
#include "tests/model/Investigator.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<Ref<ChangeInfoData>> told;

struct Tips final : UIRoleChangeInfoTipPanel
{
    Task<> Open(Ref<ChangeInfoData> showData, bool) override
    {
        // Telling takes a frame, so a second gain can begin while the first is still being told.
        co_await NextFrame();
        told.push_back(showData);
    }
};

// An effect that tells of itself, or doesn't apply right now.
struct Habit final : SpecialityData
{
    bool Applies = true;
    // Passed on as Triggered, which keeps the usual tip from being shown for this effect.
    bool TellsItself = false;

    bool CheckConditions(const SpecialityParam&) const override { return Applies; }
    Task<> OnSpecialityDoEffect(Ref<ChangeInfoData> change, int32_t id) override
    {
        change->Triggered = TellsItself;
        // Whatever an effect does to the list, those that were found go on.
        co_await BattleHelper::HeroData()->RemoveSpeciality(id);
    }
};

} // namespace

class RoleSpecialitiesTest : public Investigator
{
protected:
    RoleSpecialitiesTest()
    {
        StandIn<Tips>();
        AddRow(5, "trigger:OnEnterRoom");
        AddRow(6, "effect:none");
        // A semicolon parts two effects, so this one id holds two entries.
        AddRow(7, "trigger:OnRest;trigger:OnRest");
        AddRow(9, "trigger:OnRest,triggertype:1", 5);
    }
    ~RoleSpecialitiesTest() override { told.clear(); }

    void AddRow(int32_t id, const char* result, int32_t excludes = 0)
    {
        auto row = Make<sheets::RoleSpecialitySheet>();
        row->Id = id;
        row->Name = "speciality_" + ToText(id);
        row->Result = result;
        row->MutuallyExclusive = excludes;
        Tables->RoleSpecialitySheet.Add(row);
    }
    Ref<Habit> Hold(int32_t id)
    {
        auto habit = Make<Habit>();
        habit->Install(ResManager::Instance()->SpecialityFactory->Find(id, 0));
        Hero->Specialities[id].push_back(habit);
        return habit;
    }
    void Gain(std::vector<int32_t> ids, bool isjump = false)
    {
        Finish(Hero->AddSpeciality(std::move(ids), ESpecialityDropTrigger::OnSanDecrease, isjump));
    }
    static std::vector<EChangeType> Told()
    {
        std::vector<EChangeType> types;
        for (auto& change : told)
            types.push_back(change->TitleType);
        return types;
    }
};

TEST_F(RoleSpecialitiesTest, WhoeverIsMadeAnewKeepsWhatTheyGive)
{
    AddRow(10, "triggertype:1,effect:changeattr,effectparam:1,value:5");
    Gain({10});
    // Wiping the attributes loses what the passive effect gave, and RegainPassive gives its 5
    // again. Removal takes back exactly that, so STR ends at 0.
    Hero->Attribute = {};
    Finish(Hero->RegainPassive());
    EXPECT_EQ(Hero->Attribute.STR(), 5);
    Finish(Hero->RemoveSpeciality(10));
    EXPECT_EQ(Hero->Attribute.STR(), 0);
}

TEST_F(RoleSpecialitiesTest, RefusesWhatDoesNotGoTogether)
{
    Gain({9});
    told.clear();
    // 5 is shut out by the 9 already held, 9 itself is held, and the second 7 repeats the one
    // before it. Only one 7 gets in, as a single entry of the tip.
    Gain({5, 7, 9, 7});
    EXPECT_THAT(Errors(), ElementsAre("存在互斥特质，无法添加", "存在相同特质，无法添加", "存在相同特质，无法添加"));
    EXPECT_FALSE(Hero->HaveSpeciality(5));
    EXPECT_EQ(Hero->Specialities.At(7).size(), 2u);
    ASSERT_THAT(Told(), ElementsAre(EChangeType::Speciality));
    EXPECT_EQ(told[0]->datas.size(), 1u);

    told.clear();
    // Left running, it waits for its tip. The id is taken at once, with no effects under it yet,
    // so the second gain is refused. The effect follows when the tip is done.
    Forget(Hero->AddSpeciality({6}, ESpecialityDropTrigger::OnSanDecrease, false));
    Gain({6}, true); // while the player reads about the first
    EXPECT_THAT(Errors(), ElementsAre("存在相同特质，无法添加"));
    EXPECT_EQ(Hero->Specialities.At(6).size(), 0u);
    Seconds(0.1f);
    EXPECT_EQ(Hero->Specialities.At(6).size(), 1u);
    told.clear();
    Finish(Hero->RemoveSpeciality(6));
    Gain({6}, true);
    EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(RoleSpecialitiesTest, APassiveOneWorksAtOnce)
{
    // 6 names no trigger, so it works as soon as it is gained and is told a second time, while 5
    // waits for its trigger. 1000 has no row.
    Gain({6, 5, 1000});
    EXPECT_THAT(Told(), ElementsAre(EChangeType::Speciality, EChangeType::SpecTri));
    EXPECT_TRUE(Hero->HaveSpeciality(1000)) << "without effects, but held";

    auto entry = Hero->Specialities.At(6)[0];
    Finish(Hero->RemoveSpeciality(6));
    EXPECT_FALSE(entry->Enabled);
    Finish(Hero->RemoveSpeciality(6));
    Finish(Hero->ClearSpeciality());
    EXPECT_TRUE(Hero->Specialities.IsEmpty());
}

TEST_F(RoleSpecialitiesTest, TellsOncePerSpecialityThatFires)
{
    // Three entries but two ids: 7 is told once for both of its own. Each effect also removes its
    // id, so firing must not depend on the hero's list staying as it was.
    Hold(7);
    Hold(9);
    Hold(7);
    Finish(SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnRest, {}));
    EXPECT_THAT(Told(), ElementsAre(EChangeType::SpecTri, EChangeType::SpecTri));

    told.clear();
    Hold(7)->Applies = false;
    Hold(9)->TellsItself = true;
    Finish(SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnRest, {}));
    Finish(SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnBuyItem, {}));
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_FALSE(Hero->HaveSpeciality(9));
}

TEST_F(RoleSpecialitiesTest, WhoeverIsAtHisBestReadsOfWhatElseHeGains)
{
    AddRow(10, "trigger:OnRest,effect:changeattr,effectparam:103|102,value:1|1");
    Gain({10}, true);
    Hero->MaxSan = 60;
    for (int32_t sanity : {50, 60}) {
        Hero->SetSan(sanity);
        Finish(SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnRest, {}));
        ASSERT_EQ(told.size(), 1u);
        EXPECT_EQ(told[0]->datas.size(), 1u);
    }
}

TEST_F(RoleSpecialitiesTest, ARowGivesIdsAndTheInstallationTheirEffects)
{
    // An id with no effects under it is what a row leaves. Install looks up the two effects of 7.
    Hero->Specialities[7];
    Hero->Install(BattleHelper::HeroInfo());
    ASSERT_EQ(Hero->Specialities.At(7).size(), 2u);
    auto once = Hold(9);
    // An effect that is marked as done isn't found until the reset: 2 before it, 3 after. The
    // first argument picks one id, and 0 means all of them.
    once->Effected = true;
    EXPECT_EQ(SpecialityHelper::FindSpeciality(0, ESpecialityTrigger::OnRest, {}).size(), 2u);
    Hero->ResetAllSpeciality();
    EXPECT_EQ(SpecialityHelper::FindSpeciality(0, ESpecialityTrigger::OnRest, {}).size(), 3u);
    EXPECT_EQ(SpecialityHelper::FindSpeciality(9, ESpecialityTrigger::OnRest, {}).size(), 1u);
}
