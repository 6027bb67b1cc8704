/*
 * Teaches the investigator specialities written as text, and checks when they wake, what they
 * change and what is left after removal or a load. Learn makes a table row from the text, reloads
 * the factory and adds the speciality, and one without a trigger works during that call. Wakes
 * asks only about the speciality learned last, while Happen sets off an occasion for all that he
 * has. Strength and the Scout skill serve as the measure in most tests. The last test goes the
 * other way and lets losses of sanity or attributes bring specialities by themselves.
 */
#include "core/objects/ResManager.h"
#include "engine/data/Value.h"
#include "map/rooms/BaseArtRoom.h"
#include "model/items/ItemData.h"
#include "model/records/ChangeInfoData.h"
#include "model/roles/NpcRoleData.h"
#include "skills/specialities/SpecialityData.h"
#include "skills/specialities/SpecialityHelper.h"
#include "tests/model/Things.h"

using testing::ElementsAre;
using testing::IsEmpty;
using enum ESpecialityTrigger;

class SpecialitiesTest : public Things
{
protected:
    SpecialitiesTest()
    {
        for (auto skill : {EExploreSkill::Scout, EExploreSkill::Listen, EExploreSkill::Law})
            AddSkill(skill);
        // Find is used without a check, so the rows for 301 and 302 have to exist by now. Putting
        // both under 300 lets an effect on 300 reach Scout, which is 302, while Law stays outside.
        Tables->VoroSkillSheet.Find(302)->Belongto = Tables->VoroSkillSheet.Find(301)->Belongto = 300;
        AddSkill(static_cast<EExploreSkill>(300));
        Hero->InterestSkills = {Make<InterestSkill>(EExploreSkill::Scout, 50), Make<InterestSkill>(EExploreSkill::Law, 50)};
    }

    // Gives the investigator a speciality with these effects.
    void Learn(const char* result)
    {
        auto row = Make<sheets::RoleSpecialitySheet>();
        // Ids are never used twice within a test, so a speciality learned later cannot be mistaken
        // for an earlier one.
        row->Id = ++_last;
        row->Result = result;
        Tables->RoleSpecialitySheet.Add(row);
        // The factory has to read the new row before AddSpeciality asks for it by id.
        ResManager::Instance()->SpecialityFactory->Reload();
        Finish(Hero->AddSpeciality({_last}, ESpecialityDropTrigger::None, true));
    }
    // This is more than a question: with triggertype:2 a positive answer uses up the occasion, and
    // the same call then gives false.
    bool Wakes(ESpecialityTrigger trigger, SpecialityParam param = {})
    {
        return !SpecialityHelper::FindSpeciality(_last, trigger, param).empty();
    }
    void Happen(ESpecialityTrigger trigger, SpecialityParam param = {})
    {
        Finish(SpecialityHelper::TriggerSpeciality(trigger, param));
    }
    int32_t Scouting() const { return Hero->GetSkillValue(EExploreSkill::Scout); }

    int32_t _last = 0;
};

TEST_F(SpecialitiesTest, EachWaitsForItsOccasion)
{
    auto room = SceneObject::Create("Crypt")->Add<BaseArtRoom>();
    room->RoomTags = {ERoomTagType::Normal, ERoomTagType::School};
    auto cat = Make<NpcRoleData>();
    cat->Tags = {ERoleTag::Cat};
    Describe(1, [](auto& row) { row.Tag = {"CanUse", "CanEat"}; });
    const Ref<Object> bread = Give(1);
    // A list with | needs one match, and a blank around an entry does no harm. With ! the trigger
    // wakes when at least one of the room's tags is outside the list. So !3 wakes through the
    // room's other tag, while !0|3 covers both tags and does not. A cat in place of an item wakes
    // nothing, nor does the investigator in place of an NPC, even under !. A trigger with a
    // parameter also stays asleep when none is passed.
    struct
    {
        const char* Result;
        ESpecialityTrigger Trigger;
        SpecialityParam Param;
        bool Wakes;
    } cases[] = {
        {"trigger:OnSkillDice,triggerparam:102| 103", OnSkillDice, 103, true},
        {"trigger:OnSkillDice,triggerparam:!102", OnSkillDice, 102, false},
        {"trigger:OnSkillDice,triggerparam:102", OnSkillDiceFail, 102, false},
        {"trigger:OnSkillDice,triggerparam:102", OnSkillDice, {}, false},
        {"trigger:OnEnterRoom,triggerparam:3", OnEnterRoom, Ref<Object>(room), true},
        {"trigger:OnEnterRoom,triggerparam:!3", OnEnterRoom, Ref<Object>(room), true},
        {"trigger:OnEnterRoom,triggerparam:!0|3", OnEnterRoom, Ref<Object>(room), false},
        {"trigger:OnInteractWithNPC,triggerparam:1", OnInteractWithNPC, Ref<Object>(cat), true},
        {"trigger:OnInteractWithNPC,triggerparam:!0", OnInteractWithNPC, Ref<Object>(Hero), false},
        {"trigger:OnUseItem,triggerparam:CanEat", OnUseItem, bread, true},
        {"trigger:OnUseItem,triggerparam:CanEat", OnUseItem, Ref<Object>(cat), false},
        {"trigger:OnSpecificEvent", OnSpecificEvent, {}, true},
        {"trigger:OnSpecificEvent,triggerparam:fog", OnSpecificEvent, std::string("fog"), true},
        {"trigger:OnAfterRest", OnAfterRest, {}, true},
    };
    for (auto& [result, trigger, param, wakes] : cases) {
        Learn(result);
        EXPECT_EQ(Wakes(trigger, param), wakes) << result;
    }

    // Rooms are told apart by their type: a new RoomType on the same object counts as another
    // room. ResetAllSpeciality forgets the rooms already seen.
    Learn("trigger:OnEnterRoom,triggertype:2");
    EXPECT_TRUE(Wakes(OnEnterRoom, Ref<Object>(room)));
    EXPECT_FALSE(Wakes(OnEnterRoom, Ref<Object>(room))) << "once in each room";
    room->RoomType = EArtRoomType::VisualRoom;
    EXPECT_TRUE(Wakes(OnEnterRoom, Ref<Object>(room)));
    Hero->ResetAllSpeciality();
    EXPECT_TRUE(Wakes(OnEnterRoom, Ref<Object>(room)));
}

TEST_F(SpecialitiesTest, EffectsReachWhatTheyName)
{
    Learn("effect:changeskill,effectparam:300,value:5");
    EXPECT_EQ(Scouting(), 55);
    EXPECT_EQ(Hero->GetSkillValue(EExploreSkill::Law), 50);
    // Three targets and two values cannot be paired, so none of them is changed, not even the
    // first. Strength reaches 55 only with the next speciality.
    Learn("effect:changeattr,effectparam:1|2|3,value:5|5");
    EXPECT_EQ(Strength(), 50) << "lists of different lengths";
    Learn("effect:changeattr,effectparam:1|113,value:5|-3");
    EXPECT_EQ(Strength(), 55);
    // The semicolon separates whole effects. Both ban the same skill, and the list must hold it
    // once.
    Learn("effect:banbattleskill,effectparam:104;effect:banbattleskill,effectparam:104");
    EXPECT_THAT(Hero->BannedBattleSkill, ElementsAre(104));
    Learn("effect:skillresult,effectparam:501,value:1");
    EXPECT_EQ(Hero->SpecialityCheckSkillEffectTable.Count(), 1u);
    // An unknown name is logged and nothing is thrown, so learning goes through.
    Learn("effect:loadconfig,effectparam:nothing");
    EXPECT_THAT(Errors(), ElementsAre("特质配置为空，请检查配置是否正确：nothing"));
}

TEST_F(SpecialitiesTest, NobodyIsPromisedMoreThanHeCanHave)
{
    // The trigger keeps the effect from working when it is learned. The loop calls it directly and
    // reads the change it reports.
    Learn("trigger:OnRest,effect:changeattr,effectparam:102,value:5");
    auto told = Make<ChangeInfoData>();
    Hero->MaxSan = 60;
    for (int32_t sanity : {50, 58, 60}) {
        Hero->SetSan(sanity);
        Finish(Hero->Specialities[_last][0]->OnSpecialityDoEffect(told, _last));
        // The value shown stops at MaxSan: 50 gives 55, but 58 gives 60 and not 63, and 60 stays
        // 60.
        EXPECT_EQ(Cast<ValueChange>(told->datas.back())->NextVaule, std::min(sanity + 5, 60));
    }

    for (auto* effect : {"changeskill,effectparam:302", "changeattr,effectparam:1"}) {
        // Both start at 50, so a loss of 60 would show -10 if the value did not stop at 0.
        Learn(Format("trigger:OnRest,effect:{0},value:-60", effect).c_str());
        Finish(Hero->Specialities[_last][0]->OnSpecialityDoEffect(told, _last));
        EXPECT_EQ(Cast<ValueChange>(told->datas.back())->NextVaule, 0) << effect;
    }
}

TEST_F(SpecialitiesTest, WhatWorksOnceIsTakenBackAndArmedAgainByALoad)
{
    Learn("triggertype:1,effect:changeattr,effectparam:1,value:5");
    EXPECT_EQ(Strength(), 55);
    // A load must not apply the effect again, or strength would be 60.
    Hero->Reload(Owner);
    EXPECT_EQ(Strength(), 55);
    Finish(Hero->RemoveSpeciality(_last));
    EXPECT_EQ(Strength(), 50);
    // Without triggertype:1 the change is for good, and removing the speciality gives nothing
    // back.
    Learn("effect:changeattr,effectparam:1,value:5");
    Finish(Hero->RemoveSpeciality(_last));
    EXPECT_EQ(Strength(), 55) << "this one stays";

    Learn("trigger:OnRest,triggertype:1,effect:changeattr,effectparam:1,value:1");
    Happen(OnRest);
    // The second rest adds nothing, 55 + 1 = 56. The load below arms the effect again, so the next
    // rest brings 57.
    Happen(OnRest);
    EXPECT_EQ(Strength(), 56);
    Hero->Reload(Owner);
    Happen(OnRest);
    EXPECT_EQ(Strength(), 57);
}

TEST_F(SpecialitiesTest, WhatHasLeftTheTableSleepsAndKeepsNobodyAwake)
{
    Learn("trigger:OnRest,effect:changeattr,effectparam:1,value:1");
    // The speciality stays with the investigator while its row is gone. Reload, reset and the
    // occasion itself must all get past it without a fault or an effect.
    Tables->RoleSpecialitySheet = {};
    ResManager::Instance()->SpecialityFactory->Reload();
    Hero->Reload(Owner);
    Hero->ResetAllSpeciality();
    Happen(OnRest);
    EXPECT_EQ(Strength(), 50);
}

TEST_F(SpecialitiesTest, ConditionsAskAboutTheOccasionThatWokeThem)
{
    Learn("trigger:OnLeaveShop,effect:changeattr,effectparam:1,value:1,check:checkItemBought,checkparam:3");
    // checktype:1 turns the condition round, so one occasion wakes just one of the two: 2 does not
    // meet the condition and brings the 10, and 3 meets it and brings the 1.
    Learn("trigger:OnLeaveShop,effect:changeattr,effectparam:1,value:10,check:checkItemBought,checkparam:3,checktype:1");
    Happen(OnLeaveShop, 2);
    EXPECT_EQ(Strength(), 60);
    Happen(OnLeaveShop, 3);
    EXPECT_EQ(Strength(), 61);
}

TEST_F(SpecialitiesTest, ChangesLeaveMarksOnTheInvestigatorAlone)
{
    for (int32_t id : {21, 22, 23, 24}) {
        auto row = Make<sheets::RoleSpecialitySheet>();
        row->Id = id;
        Tables->RoleSpecialitySheet.Add(row);
    }
    ResManager::Instance()->SpecialityFactory->Reload();
    // The range is compared with the size of the change. Type 1 gives one speciality of the list
    // by chance, and type 0 gives the one that is listed.
    auto drop = [this](int32_t id, ESpecialityDropTrigger trigger, const char* range, int32_t type,
                       std::vector<std::string> gained) {
        auto row = Make<sheets::SpecialityDropSheet>();
        row->Id = id;
        row->TriggerType = static_cast<int32_t>(trigger);
        row->TriggerParam = range;
        row->DropType = type;
        row->SpecialityId = std::move(gained);
        Tables->SpecialityDropSheet.Add(row);
    };
    drop(1, ESpecialityDropTrigger::OnSanDecrease, "5-10", 1, {"21", "22"});
    drop(2, ESpecialityDropTrigger::OnPOWDecrease, "3", 0, {"23"});
    // Three numbers make no range, and this row never gives 23 here.
    drop(3, ESpecialityDropTrigger::OnSanDecrease, "1-2-3", 0, {"23"});
    drop(4, ESpecialityDropTrigger::None, "1-3", 0, {"24"});
    // The high values leave room for all the losses below, so each change has its full size.
    Hero->Attribute.SetValue(EHeroAttribute::POW, 90);
    Hero->MaxSan = 90;
    Hero->SetSan(90);
    auto monster = Make<NpcRoleData>();
    monster->MaxSan = 90;
    monster->SetSan(90);

    auto frighten = [this](RoleData& role, const char* amount) {
        Finish(role.ChangeRoleExtraAttribute(ERoleExtraAttribute::CurrentSan, amount, ""));
    };
    // A loss of 7 lies within 5-10, but it is the monster's. The 11 is the investigator's, but it
    // lies outside. Neither brings anything.
    frighten(*monster, "-7");
    frighten(*Hero, "-11");
    EXPECT_TRUE(Hero->Specialities.IsEmpty());
    // The answer 1 picks the second of the list, 22.
    BattleHelper::Record()->Random.Answer({1});
    frighten(*Hero, "-7");
    EXPECT_TRUE(Hero->HaveSpeciality(22));
    // 5 is the edge of the range and still counts. Since 22 is known, this brings 21, and the
    // repeat finds both known.
    frighten(*Hero, "-5");
    frighten(*Hero, "-5"); // there is nothing left to gain
    EXPECT_EQ(Hero->Specialities.Count(), 2u);
    Finish(monster->ChangeHeroAttribute(EHeroAttribute::POW, -3));
    EXPECT_FALSE(Hero->HaveSpeciality(23));
    Finish(Hero->ChangeHeroAttribute(EHeroAttribute::POW, -3));
    EXPECT_TRUE(Hero->HaveSpeciality(23));
    EXPECT_FALSE(Hero->HaveSpeciality(24));
    // The row with None answers a change that has no trigger of its own, here a gain in dexterity.
    // The loss of POW had the same size 3 but went to its own trigger.
    Finish(Hero->ChangeHeroAttribute(EHeroAttribute::DEX, 3));
    EXPECT_TRUE(Hero->HaveSpeciality(24));
}
