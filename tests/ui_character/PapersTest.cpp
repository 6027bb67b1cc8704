/*
 * Plays through the panels that tell of an investigator: how he is made anew inside a story, what
 * his skills are and which clues he holds. The fixture creates the UI root, the input listener and
 * the common info panel, and holds the hero's record. A test then creates the panel it needs,
 * changes the hero or the stage data, opens the panel and reads it back. Where a panel needs time
 * to follow, frames or seconds are let pass before it is read.
 */
#include "core/worlds/HallWorld.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/items/ItemData.h"
#include "model/saves/GameHallData.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tests/events/Script.h"
#include "ui/UIRoot.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_character/creation/CreateElements.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_character/creation/UIItemChooseElement.h"
#include "ui_explore/clues/UIClueInfoPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// What an investigator reads about himself in the middle of a story, and how he becomes somebody else there.
class PapersTest : public Script
{
protected:
    PapersTest()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UICommonInfoPanel::CreateInstance());
    }
    // By its words: what the player would look for.
    void TapText(const std::string& list, const std::string& words)
    {
        // The words must match the whole text of the button, not a part of it. The first match is
        // clicked and ends the search, so a second button with the same words is never reached.
        for (auto& button : Find(list)->AllInChildren<Button>())
            if (auto text = button->Owner()->GetInChildren<Text>(); text && text->Content() == words) {
                button->Click();
                Frames(2);
                return;
            }
        // This marks the test as failed but does not stop it, so later checks still run and may
        // fail as a consequence.
        ADD_FAILURE() << "there is no " << words;
    }

    // Members are set up before the constructor body runs, so the hero is fetched before the UI
    // root exists.
    Ref<HeroRoleData> Hero = BattleHelper::HeroData();
};

TEST_F(PapersTest, InAStorySomebodyElseIsMadeOfHim)
{
    Finish(UICreateCharacterPanel::CreateInstance());
    auto panel = UICreateCharacterPanel::Instance();
    // Luck, sex and name belong to the old hero and must outlive the making. They are set or noted
    // first, so that the checks at the end can tell them from freshly made values.
    Hero->Attribute.SetLuck(35);
    Hero->Sex = ESex::Woman;
    Hero->BagItems.clear();
    // Starting from none, the 6 bullets found at the end can only come from the making.
    Hero->Bullet = 0;
    Finish(Hero->AddItem(3003, ""));
    auto spectacles = Hero->BagItems.back();
    // The spectacles are put on before the making starts, and the pointer is kept so that they can
    // be taken off after it. Their bonus has to survive the change of hero.
    Finish(spectacles->EquipItem(Hero->Role.Lock()));
    const auto name = Hero->RoleName;
    const size_t known = HallWorld::Instance()->HallData->LibraryRoles.size();
    SheetManager::Instance()->MainSheet->VoroCareerSheet.Find(6)->StartItemNum = 3; // the bag has room for two
    // The option is entered here but awaited only much further down. In between, the test acts as
    // the player, because the making cannot end before the panel has been clicked through.
    auto making = Read<BaseOption>(R"({"$type": "CreateHeroOption"})")->Enter(Node("well"), true);
    const std::string page = "UICreateCharacterPanel/Anim_Content/";
    EXPECT_FALSE(Find(page + "Trans_CreateRole/Buttons/Image/Button_ClosePageOne")->IsActiveInTree())
        << "there is no way back";
    for (auto& profession : panel->Professions)
        if (profession->ProfessionId == 6) // with a revolver
            profession->OnClick();
    for (auto* button :
         {"Trans_CreateRole/Buttons/Image/Button_Determine", "Trans_AddSkills/Buttons/Image/Button_SkillDetermine",
          "Trans_Information/Buttons/Image/Button_Over"}) {
        Tap(page + button);
        Seconds(0.3f); // the next one lies in the same place
        // Zeroed after each confirmation, so that no points are left to hand out when the button
        // of the next page is tapped.
        panel->CurrentSkillPoint = 0;
    }
    // Career things are tried first, then common ones. Room is asked for anew before each thing
    // and for its own kind, so a full career share does not keep common things out. Choosing takes
    // two steps: the click opens the thing's buttons, and the one with the right words puts it in.
    for (auto* pool : {&panel->CareerItems, &panel->CommonItems})
        for (auto& thing : *pool)
            if (thing->Data->Id != 3004 && panel->HasRoom(thing->IsCareer())) {
                thing->OnClick();
                TapText("Trans_Root_ButtonElement", Localized("ui_createrole_putitem"));
            }
    // Taken while the bonus of the spectacles is not counted. If this reads 25, the finished hero
    // must show 35 with them on and 25 once they are off.
    const int32_t read = Hero->FindSkill(EExploreSkill::Read)->Value();
    Get<Button>("Buttons/Button_Complicate")->Click();
    // No frame passes between the two clicks, so the counts below also show that a doubled click
    // brings nothing twice.
    Get<Button>("Buttons/Button_Complicate")->Click();
    Finish(std::move(making));
    EXPECT_TRUE(panel->IsOver && !panel->IsOpen);
    EXPECT_EQ(Hero->BagItems.size(), 7u) << "the bullets are counted";
    EXPECT_EQ(Hero->Bullet, 6);
    EXPECT_EQ(Hero->Attribute.Luck(), 35);
    EXPECT_EQ(Hero->Sex, ESex::Woman);
    EXPECT_EQ(Hero->RoleName, name);
    EXPECT_EQ(Hero->Hp, Hero->Attribute.MaxHp());
    EXPECT_EQ(Hero->San(), Hero->Attribute.MaxSan());
    // A hero made inside a story is not added to the library of the hall.
    EXPECT_EQ(HallWorld::Instance()->HallData->LibraryRoles.size(), known);
    EXPECT_EQ(Hero->FindSkill(EExploreSkill::Read)->Value(), read + 10) << "he still has them on";
    Finish(spectacles->UnEquipItem(Hero->Role.Lock()));
    EXPECT_EQ(Hero->FindSkill(EExploreSkill::Read)->Value(), read);
}

TEST_F(PapersTest, InAStoryNobodyIsAskedForHisNameAndAllTraitsHaveRoom)
{
    Finish(UICreateCharacterPanel::CreateInstance());
    Finish(Hero->AddSpeciality({4, 5, 6, 7}, {}, true));
    for (auto language : {ELanguageType::SimpleChinese, ELanguageType::English}) {
        LocalizationManager::Instance()->ChangeLanguege(language);
        UICreateCharacterPanel::Instance()->Open(Hero);
        // The last page is switched on directly, without going through the profession and skill
        // pages before it.
        Find("Trans_Information")->SetActive(true);
        Frames(2);
        EXPECT_FALSE(Find("Message/Name")->IsActiveInTree());
        const Rect room = Find("Down/Trans_Spe")->Rect()->LocalRect();
        auto traits = Find("Down/Trans_Spe")->Children();
        // This has to stop the test: with no traits at all the loop below would check nothing and
        // pass.
        ASSERT_EQ(traits.size(), 5u);
        for (auto& trait : traits) {
            const Vec3 at = trait->Rect()->LocalPosition();
            // The position is taken as the distance from the middle of the room, with 1 unit to
            // spare. In a room 400 wide, a trait 100 wide at 150 reaches 200 and fits under 201;
            // at 152 it reaches 202 and does not.
            EXPECT_LE(std::abs(at.X) + trait->Rect()->Width() / 2, room.Width / 2 + 1);
            EXPECT_LE(std::abs(at.Y) + trait->Rect()->Height() / 2, room.Height / 2 + 1);
            // If the last character has a height, the text was laid out to its end and not cut
            // short. The text must not be empty, as the index is the count less one.
            for (auto& text : trait->AllInChildren<Text>())
                EXPECT_GT(text->Lines().CharacterRect(text->Lines().CharacterCount() - 1).Height, 0) << text->Content();
        }
    }
}

TEST_F(PapersTest, ProfessionsFitTheirCards)
{
    Finish(UICreateCharacterPanel::CreateInstance());
    auto panel = UICreateCharacterPanel::Instance();
    // Each language comes with the mark that joins its list of skills, so finding the mark also
    // proves that more than one skill is named.
    for (auto [language, comma] : {std::pair{ELanguageType::English, ", "}, {ELanguageType::SimpleChinese, "、"}}) {
        LocalizationManager::Instance()->ChangeLanguege(language);
        panel->Open(Hero);
        for (auto& profession : panel->Professions) {
            profession->OnClick();
            Frames(2);
            auto words = Get<Text>("Text_CreateRoleDes"), skills = Get<Text>("Text_SkillGoodAt");
            // The height is worked out for the width the text has now. The description is held
            // against the viewport, so it must fit without scrolling; the skills are held against
            // their own box.
            for (auto& [text, place] : {std::pair{words, "Medium/Scroll View/Viewport"}, {skills, "Text_SkillGoodAt"}})
                EXPECT_LE(text->PreferredHeight(text->Owner()->Rect()->Width()), Find(place)->Rect()->Height())
                    << text->Content();
            EXPECT_THAT(skills->Content(), HasSubstr(comma));
        }
        panel->Close();
        Frames(2);
    }
}

TEST_F(PapersTest, SkillsAreShownInSquares)
{
    Finish(UISkillDetailsPanel::CreateInstance());
    Hero->FindSkill(EExploreSkill::Snatch)->SetValue(35);
    Hero->FindSkill(EExploreSkill::Snatch)->GreatSuccessCount = 1;
    // The hero loses this skill altogether, yet the panel must still list it, with a value of 0
    // and no squares.
    std::erase_if(Hero->InterestSkills, [](auto& skill) { return skill->Id == EExploreSkill::Drive; });
    UISkillDetailsPanel::Instance()->Open(Hero);
    Frames(2);
    auto count = [this](const std::string& row, const std::string& part) {
        int shown = 0;
        // Each child adds one or nothing. An empty part counts the active children alone;
        // otherwise the named part must be active too, and it is looked up only in children that
        // are active themselves.
        for (auto& each : Find(row)->Children())
            shown += each->IsActive() && (part.empty() || each->Find(part)->IsActive());
        return shown;
    };
    auto groups = Find("Trans_SkillInformation")->Children();
    auto choose = [](const Ref<SceneObject>& group, size_t skill) {
        auto& skills = group->Find("Skills/ScrollView_Skills/Viewport/Content")->Children();
        skills[skill]->Find("Button_Click")->Get<Button>()->Click();
    };
    EXPECT_FALSE(Find("Trans_Growth")->IsActive()) << "fights teach nobody to strike";
    choose(groups.front(), 2);
    EXPECT_EQ(ReadText("Text_SKillPointInfomation"), "35");
    // 35 fills four squares, which fits one for every ten begun: three whole and one half full.
    EXPECT_EQ(count("Medium/Squares", ""), 4);
    EXPECT_EQ(count("Trans_Growth/Row", ""), 2);
    // Of the two marks for growth one is blue, matching the single great success given above.
    EXPECT_EQ(count("Trans_Growth/Row", "Image_Blue"), 1);
    choose(groups.back(), 1);
    EXPECT_EQ(ReadText("Text_SkillInformationName"), Localized("skill_drive"));
    EXPECT_EQ(ReadText("Text_SKillPointInfomation"), "0");
    EXPECT_EQ(count("Medium/Squares", ""), 0);
    EXPECT_EQ(count("Trans_Growth/Row", "Image_Blue"), 0);
}

TEST_F(PapersTest, CluesAreKeptByStageOnceItIsOver)
{
    Finish(UIClueInfoPanel::CreateInstance());
    auto panel = UIClueInfoPanel::Instance();
    panel->Open(Hero);
    Seconds(1);
    EXPECT_THAT(ReadText("UIClueInfoPanel"), HasSubstr(Localized("暂时没有可查看的线索数据")));
    panel->Close();

    auto& stage = *BattleHelper::Record()->Data->Stages.front()->Data;
    for (std::string key : {"oil", "loaf", "seats"})
        stage.RecordSign.ChaptClueConfigs.push_back(
            {.ClueKey = key, .Name = "clue_" + key, .ClueDec = "clue_" + key + "_des"});
    // The order differs from that of the configs on purpose of the checks: "gone" has no config
    // and must be reported and passed over, which makes "oil" the first clue shown. "seats" alone
    // names a room, so it belongs to the other tab.
    Hero->Info.ClueRecords = {{"gone", ""}, {"oil", ""}, {"seats", "room_shop"}, {"loaf", ""}};
    panel->Open(Hero);
    EXPECT_THAT(Errors(), ElementsAre("未找到对应的配置Keygone"));
    Seconds(1);
    // Nothing has been tapped yet: the first clue is explained as soon as the panel opens.
    EXPECT_THAT(ReadText("Trans_ClueDec"), HasSubstr(Localized("clue_oil_des")));
    TapText("Trans_NameContent", Localized("clue_loaf"));
    EXPECT_THAT(ReadText("Trans_ClueDec"), HasSubstr(Localized("clue_loaf_des")));
    EXPECT_THAT(ReadText("Trans_NameContent"), Not(HasSubstr(Localized("clue_seats"))));

    Tap("Tran_ChooseContent/Button_EndBtn");
    EXPECT_EQ(ReadText("Trans_NameContent"), Localized("room_shop") + "\n" + Localized("clue_seats"));
    // Tapping the room folds its clues away, and the next tap unfolds them. Without that second
    // tap the clue itself could not be found and tapped.
    TapText("Trans_NameContent", Localized("room_shop"));
    EXPECT_EQ(ReadText("Trans_NameContent"), Localized("room_shop"));
    TapText("Trans_NameContent", Localized("room_shop"));
    TapText("Trans_NameContent", Localized("clue_seats"));
    EXPECT_THAT(ReadText("Trans_ClueDec"), HasSubstr(Localized("clue_seats_des")));
}

TEST_F(PapersTest, CluesAreReadFromTheFirstOne)
{
    Finish(UIClueInfoPanel::CreateInstance());
    auto panel = UIClueInfoPanel::Instance();
    auto& stage = *BattleHelper::Record()->Data->Stages.front()->Data;
    for (int i = 0; i < 12; ++i) {
        stage.RecordSign.ChaptClueConfigs.push_back({.ClueKey = ToText(i), .Name = "clue_oil", .ClueDec = "clue_oil_des"});
        Hero->Info.ClueRecords.push_back({ToText(i), ""});
    }
    auto list = Get<ScrollView>("Trans_ConductPanel/Scroll View");
    for (int i = 0; i < 2; ++i) {
        panel->Open(Hero);
        Seconds(1);
        EXPECT_EQ(list->NormalizedPosition().Y, 1);
        // Leaves the list at its lower end before closing. The second round then proves that
        // opening brings it back to the top, where Y is 1.
        list->SetNormalizedPosition({});
        panel->Close();
    }
}

} // namespace
