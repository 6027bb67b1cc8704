/*
 * Follows an investigator from the hall into a story and back, through the story list, the library
 * of roles, the making of a new role and the save panel. EnterHall begins an evening with a small
 * map in place of the real one, OpenStory goes on to the story's page, and Close ends the evening,
 * so that the next EnterHall shows what was stored. Where a state would take long to reach by
 * play, the tests write roles, saves or sheet rows straight into the hall's data and then look at
 * the panels.
 */
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"
#include "engine/text/Markup.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameHallData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/LocalizationManager.h"
#include "story/StoryModuleData.h"
#include "tests/journeys/Screens.h"
#include "ui/hall/HallAIConfig.h"
#include "ui/hall/UIHallNpcDialogPanel.h"
#include "ui/settings/UISaveElements.h"
#include "ui/settings/UISavePanel.h"
#include "ui_character/SkillElements.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_character/UIRoleCardElement.h"
#include "ui_explore/items/UICommonInfoPanel.h"

using testing::HasSubstr;
using testing::Not;

// From the timetable on the wall into a story and back to its saves, by what a player sees and taps.
class IntoStoryTest : public Screens
{
protected:
    // Hides the inherited EnterHall and calls it at the end. Everything before that has to be set
    // before the scene loads: the care notice counts as seen, and the story's map consists of one
    // stage named quiet.
    void EnterHall()
    {
        Preferences::Set("IsCareTip", 1);
        Resources::Give("GameModule/Chapter1/MapData.json",
                        R"({"$type": "MapData", "Stages": ["GameModule/Chapter1/Quiet"]})");
        Resources::Give("GameModule/Chapter1/Quiet.json", R"({"$type": "StageConfig", "Data": {"Name": "quiet"}})");
        Forget(Scene::Load("First"));
        Screens::EnterHall();
    }
    // Needs the hall in view, and ends on the page where a story is begun or continued.
    void OpenStory()
    {
        Tap("HallScene/Module_Button");
        WaitFor("UIChooseModulePanel/Anim_Content");
        Tap("UIChooseModulePanel/Anim_Content/Trans_Down/Button_Enter");
        WaitFor("UIModuleDetailsPanel/Anim_Content");
    }
    // As many do, everywhere; whatever lies there by then.
    void TapTwice(const std::string& path)
    {
        Tap(path);
        // The second touch goes to the same point without asking what is there now, so on a page
        // that has changed it may land on a different button.
        const Vec2 place = Input::Position();
        for (auto phase : {Touch::Began, Touch::Ended}) {
            Input::PutTouch(1, phase, place);
            Frames();
        }
        Seconds(0.3f);
    }
    // Null outside a story, so the waiting conditions test World() before they look into it.
    Ref<GameWorldRecord> World() { return GameWorld::HasInstance() ? GameWorld::Instance()->WorldRecord.Lock() : nullptr; }
};

TEST_F(IntoStoryTest, SomebodyGoesAndComesBackToWhereHeSaved)
{
    EnterHall();
    OpenStory();
    EXPECT_THAT(ReadText("UIModuleDetailsPanel"), HasSubstr("四十加仑"));
    // There is no save yet, and so nothing to continue.
    EXPECT_FALSE(Sees("UIModuleDetailsPanel/Anim_Content/StartButton/Button_Continue"));
    Tap("ToggleGroup_Index/Toggle_Contacts");
    Seconds(1);
    EXPECT_THAT(ReadText("UIModuleDetailsPanel"), HasSubstr("数一数桌上的杯子"));

    // Away from the investigators again, as often as one likes.
    for (int i = 0; i < 2; ++i) {
        Tap("StartButton/Button_New");
        WaitFor("UILibraryPanel/Anim_Content");
        EXPECT_THAT(ReadText("UILibraryPanel"), HasSubstr("内尔·哈罗"));
        // The panel stays open while the language changes, so its text has to be redrawn on the
        // spot. Chinese comes back because the later steps expect it.
        LocalizationManager::Instance()->ChangeLanguege(ELanguageType::English);
        EXPECT_THAT(ReadText("UILibraryPanel"), HasSubstr("Profession:\nLamp inspector"));
        LocalizationManager::Instance()->ChangeLanguege(ELanguageType::SimpleChinese);
        if (i == 0)
            Press(EKey::Escape);
    }
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    WaitFor("UIGameStartTipPanel/CanvasGroup_Content");
    Tap("UIGameStartTipPanel/CanvasGroup_Content/Trans_EnterTip/Button_Close");
    // The world exists before it can be played, so its stage and the end of the loading screen are
    // waited for as well.
    Until([&] { return World() && World()->CurrentStage && !Sees("UILoadingPanel/Anim_Content"); }, 60);
    EXPECT_EQ(World()->HeroRole->HeroData()->RoleName, "role_nell");
    EXPECT_FALSE(Sees("UIHallPanel/Anim_Content"));

    UISavePanel::Instance()->Open();
    WaitFor("UISavePanel/Anim_Content");
    Tap("UISavePanel/Anim_Content/Trans_Center/BG/Scroll View/Viewport/Trans_Content/Save/Button_AddSave");
    WaitFor("UIMsgHintPanel/Anim_Content");
    // Closed while the hint is still up, which must not swallow the tap.
    Tap("UISavePanel/Anim_Content/Button_Close");
    EXPECT_FALSE(Sees("UISavePanel/Anim_Content")) << "he needn't tap away that it is saved";
    // Saving goes on after the hint has appeared; the next save should not start in the middle of
    // it.
    Until([&] { return !SaveManager::Instance()->IsSave; });
    Seconds(1);

    // Over the automatic save, which nobody can choose any more.
    Finish(SaveManager::Instance()->AutoSave());
    auto panel = UISavePanel::Instance();
    auto saves = HallWorld::Instance()->GetCurrentRole()->SaveRecord;
    // Counts only rows that are visible, since a list may keep hidden ones with old data.
    auto hasAutomatic = [&] {
        return std::ranges::any_of(panel->Owner()->AllInChildren<UISaveDataElement>(), [](auto& row) {
            return row->Owner()->IsActiveInTree() && row->Data && row->Data->IsAuto;
        });
    };
    panel->Open();
    EXPECT_TRUE(hasAutomatic());
    // Selected from code, and the button is clicked without a touch, because by tapping nobody
    // gets this far.
    panel->SelectData = saves->AutoSave;
    panel->ActiveToggles(true);
    panel->Owner()->AllInChildren<UISaveButtonElement>()[1]->Owner()->Find("Button_Click")->Get<Button>()->Click();
    WaitFor("UIMsgConfirmPanel/Anim_Content");
    Tap("UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_Y");
    // The check inside runs at every look, so the automatic save may not show up in the list even
    // for a moment while the confirmed action is still under way.
    Until([&] {
        EXPECT_FALSE(hasAutomatic());
        return saves->AutoSave->IsEmpty;
    });
    EXPECT_EQ(saves->Saves.size(), 2u);
    panel->Close();
    Forget(Launcher::BackToTitle());
    WaitFor("UIHallPanel/Anim_Content");
    Tap("HallScene/Module_Button");
    WaitFor("UIChooseModulePanel/Anim_Content");
    Tap("Button_EnterScreen");
    Tap("Toggle_InProgress");
    Seconds(0.5f);
    // The filter for stories in progress has to count this one.
    EXPECT_THAT(ReadText("Text_ModuleNum"), HasSubstr("1")) << "it was begun a minute ago";
    Close();

    // On the next evening the story offers to go on.
    EnterHall();
    OpenStory();
    // Or to begin again, which asks before it costs the save.
    Tap("StartButton/Button_New");
    WaitFor("UILibraryPanel/Anim_Content");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    WaitFor("UIMsgConfirmPanel/Anim_Content");
    // Saying no must leave the save alone; the continuing that follows depends on it.
    Tap("UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_N");
    Seconds(0.5f);
    Press(EKey::Escape);
    WaitFor("UIModuleDetailsPanel/Anim_Content");
    // The same button in the library now leads on to the saves and not to a new beginning.
    Tap("StartButton/Button_Continue");
    WaitFor("UILibraryPanel/Anim_Content");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    WaitFor("UISavePanel/Anim_Content");
    Tap("Trans_Content/Save/Trans_Info/Button_Click");
    Tap("UISavePanel/Anim_Content/Trans_Buttons/Action/Button_Click"); // which asks nothing, for there is nothing to lose
    Until([&] { return World() && World()->HeroRole && !Sees("UILoadingPanel/Anim_Content"); }, 60);
    // Both panels lay open on the way in, and neither may be left lying over the story.
    EXPECT_FALSE(Sees("UISavePanel/Anim_Content") || Sees("UILibraryPanel/Anim_Content"));
    EXPECT_EQ(World()->HeroRole->HeroData()->RoleName, "role_nell");
    Close();

    // Or the hall remembers who was on his way.
    EnterHall();
    // The short way from the hall: it skips the story and the library and has to find the role by
    // itself.
    Tap("UIHallPanel/Anim_Content/Trans_Choose/Button_Continue");
    WaitFor("UISavePanel/Anim_Content");
    EXPECT_THAT(ReadText("UISavePanel"), HasSubstr("内尔·哈罗的存档"));
    Tap("Trans_Content/Save/Trans_Info/Button_Click");
    Tap("UISavePanel/Anim_Content/Trans_Buttons/Action/Button_Click");
    Until([&] { return World() && World()->HeroRole && !Sees("UILoadingPanel/Anim_Content"); }, 60);
    EXPECT_EQ(World()->HeroRole->HeroData()->RoleName, "role_nell");
    Close();

    // As long as there is anything to go on with.
    EnterHall();
    Tap("UIHallPanel/Anim_Content/Trans_Choose/Button_Continue");
    WaitFor("UISavePanel/Anim_Content");
    // Removes one save per round, first selected and then confirmed, until the panel shows its
    // sign for an empty list.
    while (!Sees("UISavePanel/Anim_Content/Trans_Center/BG/Trans_Empty")) {
        Tap("Trans_Content/Save/Trans_Info/Button_Click");
        UISavePanel::Instance()
            ->Owner()
            ->AllInChildren<UISaveButtonElement>()[1]
            ->Owner()
            ->Find("Button_Click")
            ->Get<Button>()
            ->Click();
        WaitFor("UIMsgConfirmPanel/Anim_Content");
        Tap("UIMsgConfirmPanel/Anim_Content/Trans_Content/Button_Y");
        Seconds(0.5f);
    }
    Press(EKey::Escape);
    // With the last save gone, the hall has nobody left to continue with.
    EXPECT_FALSE(Sees("UIHallPanel/Anim_Content/Trans_Choose/Button_Continue"));
}

// Along all the pages, back again, and on with something changed.
TEST_F(IntoStoryTest, SomebodyNewIsMadeAndGoesToo)
{
    // The name begins with a markup tag on purpose, to see later that it is shown as typed and not
    // taken for formatting.
    const std::string page = "UICreateCharacterPanel/Anim_Content/", skills = page + "Trans_AddSkills/BG/",
                      name = "<b>陈晚舟";
    // Rows in a list share their names, so the one that is meant gets a name of its own for the
    // tap and its old one back afterwards.
    auto tap = [this](const Ref<SceneObject>& object, const std::string& part) {
        const std::string before = object->Name();
        object->SetName("Wanted");
        Tap("Wanted" + part);
        object->SetName(before);
    };
    auto buttons = [&](const std::string& where) { return page + where + "/Buttons/Image/"; };
    // The book refuses, and goes on after a tap.
    auto expectRefusal = [&](const std::string& button, const char* words) {
        Seconds(0.3f); // the button before it lay in the same place
        Tap(button);
        Seconds(0.5f);
        EXPECT_THAT(ReadText("UIMsgHintPanel"), HasSubstr(words));
        Tap("UIMsgHintPanel/Anim_Content/Button_Mask");
        Seconds(0.5f);
    };
    auto left = [&] { return ReadText("Trans_RestPoint/Text_RestPoint"); };
    // Goes through the skills in sight and adds points to each until its button goes dead, then
    // moves on to the next. It stops once the rest reads "0"; if the skills in sight cannot take
    // everything, the check at the end fails.
    auto spendAll = [&] {
        for (auto& skill : Find(skills + "Trans_Groups")->AllInChildren<UISkillStripElement>()) {
            if (left() == "0" || !skill->Owner()->IsActiveInTree())
                break;
            if (skill->Owner()->SiblingIndex() > 2)
                continue; // out of sight
            tap(skill->Owner(), "/Button_Click");
            while (Get<Button>("Button_AddPoint")->Interactable())
                Tap("ButtonChangePoints/Button_AddPoint");
        }
        EXPECT_EQ(left(), "0");
    };

    EnterHall();
    Tap("HallScene/Library_Button");
    WaitFor("UILibraryPanel/Anim_Content");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_CreateRole");
    WaitFor("UICreateCharacterPanel/Anim_Content");

    // The fourth one is taken, the boatman whose text is looked for next.
    auto professions = Find("Trans_Professions/Viewport/Content")->Children();
    tap(professions[3], "/Button_Click");
    EXPECT_THAT(ReadText(page + "Trans_CreateRole"), HasSubstr("看一眼水色"));
    // The second tap falls on the page that has just opened, where a button lies in the same
    // place. It must not carry him past the skills, as the refusal then shows.
    TapTwice(buttons("Trans_CreateRole") + "Button_Determine");
    expectRefusal(buttons("Trans_AddSkills") + "Button_SkillDetermine", "还有技能点没有分配");
    // Kept for later, to be compared with the points after his strength has changed.
    const auto first = left();
    spendAll();
    // Back and forward again without a change, so the points have to stay spent.
    TapTwice(buttons("Trans_AddSkills") + "Button_ClosePageTwo");
    Tap(buttons("Trans_CreateRole") + "Button_Determine");
    EXPECT_EQ(left(), "0") << "nothing was changed";
    Press(EKey::Escape);
    TapTwice("Trans_Attributes/Attribute/Right/Button_Right"); // and it counts twice
    Tap(buttons("Trans_CreateRole") + "Button_Determine");
    // A changed attribute gives back everything that was spent and counts anew. Had the first
    // amount been 200, it would now be 220 and not 0 or 20.
    EXPECT_EQ(ParseInt(left()), ParseInt(first) + 20) << "a stronger boatman knows more";
    spendAll();
    Tap(buttons("Trans_AddSkills") + "Button_SkillDetermine");

    // Two things are missing here and are asked for one after the other: luck first, and the name
    // only once the luck is rolled.
    expectRefusal(buttons("Trans_Information") + "Button_Over", "先掷一次幸运");
    Tap("Luck/Image/Button_Luck");
    expectRefusal(buttons("Trans_Information") + "Button_Over", "先写下名字");
    Tap("Message/Name/Image");
    Type(name);
    Press(EKey::Enter);
    Tap("Trans_Speciali/Button_Speciality");
    Tap(buttons("Trans_Information") + "Button_Over");

    // The last button becomes usable only when enough things are packed, so it tells when to stop.
    auto isFull = [&] { return Get<Button>("Buttons/Button_Complicate")->Interactable(); };
    // Works on a copy of the children, because choosing a thing may take it out of the pool while
    // the loop is still running.
    for (auto* pool : {"Trans_CommnItems", "Trans_CareerItems"})
        for (auto& thing : std::vector(Find(pool)->Children())) {
            if (isFull())
                break;
            tap(thing, "");
            Seconds(0.3f);
            // If the tap has opened a description with a button, that button is what takes the
            // thing.
            if (Sees("UICommonInfoPanel/Anim_Content/Content/Trans_RightRange/Trans_WithButton/Trans_Root_ButtonElement/"
                     "Viewport/Buttons/UIInfoButtonElement"))
                Tap("Trans_Root_ButtonElement/Viewport/Buttons/UIInfoButtonElement/Button_Click");
        }
    EXPECT_TRUE(isFull());
    Tap("Buttons/Button_Complicate");
    WaitFor("UILibraryPanel/Anim_Content");
    EXPECT_FALSE(Sees("UICreateCharacterPanel/Anim_Content") || Sees("UICommonInfoPanel/Anim_Content"));
    EXPECT_THAT(ReadText("UILibraryPanel/Anim_Content/Trans_ChooseRole/Left"), HasSubstr(name)) << "he is the chosen one";

    // A new role is added at the end of the library.
    auto made = HallWorld::Instance()->HallData->LibraryRoles.back()->BaseData;
    // These numbers belong to this profession with two steps of strength added; the luck was
    // rolled, so only its lower bound is checked.
    EXPECT_EQ(made->Attribute.STR(), 50);
    EXPECT_EQ(made->Gold, 25);
    EXPECT_GT(made->Age, 18) << "some enemies take years away";
    EXPECT_EQ(made->Specialities.Count(), 3u);
    EXPECT_EQ(made->BagItems.size(), 7u);
    EXPECT_TRUE(made->IsCustomRole && made->Attribute.Luck() >= 15 && made->Id != 0);
    Press(EKey::Escape);
    Seconds(0.5f);

    OpenStory();
    Tap("StartButton/Button_New");
    WaitFor("UILibraryPanel/Anim_Content");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse"); // he is the chosen one again
    WaitFor("UIGameStartTipPanel/CanvasGroup_Content");
    Tap("UIGameStartTipPanel/CanvasGroup_Content/Trans_EnterTip/Button_Close");
    Until([&] { return World() && World()->CurrentStage && !Sees("UILoadingPanel/Anim_Content"); }, 60);
    auto hero = World()->HeroRole->HeroData();
    EXPECT_EQ(hero->RoleName, name);
    // Name() has to protect the tag, for otherwise stripping the markup would take "<b>" away and
    // the two would differ.
    EXPECT_EQ(StripMarkup(hero->Name()), name) << "shown as he was typed";
    EXPECT_EQ(hero->BagItems.size(), 7u);
    EXPECT_EQ(hero->Hp, hero->Attribute.MaxHp());
    // What his traits gave him, they gave him once.
    for (auto& skill : made->InterestSkills)
        EXPECT_EQ(hero->FindSkill(skill->Id)->Value(), skill->Value()) << EnumText(skill->Id);
    // Equal values here and in the skills above show that the way from the library into the story
    // added nothing a second time.
    EXPECT_EQ(hero->Attribute.POW(), made->Attribute.POW());
}

TEST_F(IntoStoryTest, NobodyIsKeptInAStoryThatHasLeftTheGame)
{
    EnterHall();
    // The first gets a row in the story sheet further down and the second does not, which is what
    // makes it a story that has left the game.
    const int32_t other = 101, gone = 102;
    auto& stories = SheetManager::Instance()->MainSheet->StoryModuleSheet;
    // Makes a role that came with one story, or with none if the number is 0, and is now in
    // another. Its automatic save counts as filled, so that there would be something to continue,
    // and its profession is one that the first story accepts.
    auto add = [&](int32_t belongsTo, int32_t isIn) {
        auto role = Make<RoleLibraryData>();
        role->BelongKey = belongsTo;
        role->InModuleId = isIn;
        role->SaveRecord->AutoSave->IsEmpty = false;
        role->BaseData->ProfId = stories.Find(1)->CanUseCareers.front();
        HallWorld::Instance()->HallData->LibraryRoles.push_back(role);
    };
    add(0, gone);
    // Asked while the only filled save belongs to the missing story, so the answer has to be
    // nobody.
    EXPECT_FALSE(SaveManager::Instance()->FindLastPlayed()) << "nothing to go on with";
    add(gone, gone);
    add(0, other);
    auto row = Make<sheets::StoryModuleSheet>();
    row->Id = other;
    stories.Add(row);

    // A reference to the panel's own list, so that it also shows the cards made at the second
    // opening.
    auto& cards = UILibraryPanel::Instance()->RolesCards;
    Tap("HallScene/Library_Button");
    WaitFor("UILibraryPanel/Anim_Content");
    EXPECT_EQ(cards.size(), 3u) << "whom the story had brought has gone with it";
    Press(EKey::Escape);
    Seconds(0.5f);
    OpenStory();
    Tap("StartButton/Button_New");
    WaitFor("UILibraryPanel/Anim_Content");
    ASSERT_EQ(cards.size(), 3u);
    // The cards follow the order of the roles: first the one who was there from the start, then
    // the one whose story is gone, who is free again, and last the one still busy in story 101.
    EXPECT_FALSE(cards[1]->IsLock);
    EXPECT_TRUE(cards[2]->IsLock);
}

TEST_F(IntoStoryTest, SomebodyIsReadAboutBeforeHeIsChosen)
{
    EnterHall();
    // Another story brings her too, and there she is somebody else.
    auto other = Make<RoleLibraryData>();
    auto& roles = HallWorld::Instance()->HallData->LibraryRoles;
    // The same number as hers but from another story, and placed before her. A search by number
    // alone would find this one first and show the wrong text.
    other->Id = roles.front()->Id;
    other->BelongKey = 2;
    roles.insert(roles.begin(), other);
    roles.back()->Experience = {1};
    OpenStory();
    Tap("StartButton/Button_New");
    WaitFor("UILibraryPanel/Anim_Content");
    EXPECT_THAT(ReadText("UILibraryPanel"), AllOf(HasSubstr("低街的灯"), Not(HasSubstr("此人不愿多说"))));
    EXPECT_EQ(UILibraryPanel::Instance()->RolesCards.size(), 1u);
    // Whoever has been to many places has a slider beside them.
    const std::string past =
        "UILibraryPanel/Anim_Content/Trans_ChooseRole/Left/Trans_CardMessage/Card/Down/Slider_Experience";
    EXPECT_FALSE(Sees(past));
    // Five more stories join the one she had, six in all. Each also gets a row in the sheet, so
    // that it exists for whoever looks it up.
    for (int32_t id = 101; id < 106; ++id) {
        auto story = Make<sheets::StoryModuleSheet>();
        story->Id = id;
        SheetManager::Instance()->MainSheet->StoryModuleSheet.Add(story);
        roles.back()->Experience.push_back(id);
    }
    // Selecting the card again redraws it with the longer list.
    UILibraryPanel::Instance()->RolesCards[0]->_OnSelectClick();
    EXPECT_TRUE(Sees(past));
    // The lock is set by hand and the line for it is replaced by a known one, so the refusal can
    // be compared word for word.
    UILibraryPanel::Instance()->RolesCards[0]->IsLock = true;
    UIHallNpcDialogPanel::Instance()->Data->HallNpcDialogDir[EHallNpcState::CantUse] = "等她回来。";
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Right/BG/Buttons/Button_MakeSureToUse");
    EXPECT_EQ(ReadText("UIMsgHintPanel"), "等她回来。");
    Tap("UILibraryPanel/Anim_Content/Trans_ChooseRole/Left/Trans_CardMessage/Card/Down/Button_RoleDetails");
    WaitFor("UICharacterInfoPanel/Trans_Character");
    // The library steps aside for her details and has to come back when they are closed.
    EXPECT_FALSE(Sees("UILibraryPanel/Anim_Content"));
    EXPECT_THAT(ReadText("UICharacterInfoPanel"), HasSubstr("内尔·哈罗"));
    Tap("Trans_ItemMenuScrollRect/Viewport/Trans_Root_ItemElement/UIItemElement/Button_Click");
    Seconds(0.5f);
    EXPECT_THAT(ReadText("UICommonInfoPanel"), Not(HasSubstr("点一件物品")));
    // From the library her things can be read about, but there are no buttons to do anything with
    // them.
    EXPECT_TRUE(UICommonInfoPanel::Instance()->InfoButtons.empty()) << "what is hers stays as it is";
    Tap("UICharacterInfoPanel/Trans_Character/Anim_Content/Content/Button_Close");
    WaitFor("UILibraryPanel/Anim_Content");
}

TEST_F(IntoStoryTest, AmongManyTheChosenOneIsSeen)
{
    EnterHall();
    auto& roles = HallWorld::Instance()->HallData->LibraryRoles;
    // Fills the library up to forty with long names in turn, in Latin and in Chinese letters,
    // because the two are broken and fitted differently.
    while (roles.size() < 40) {
        roles.push_back(Make<RoleLibraryData>());
        roles.back()->BaseData->RoleName = roles.size() % 2 ? "Bartholomew Wren" : "欧阳锋·巴塞洛缪·冯·霍施陶芬伯";
    }
    Tap("HallScene/Library_Button");
    WaitFor("UILibraryPanel/Anim_Content");
    auto library = UILibraryPanel::Instance();
    // Near the start, the middle, the very end and back to the first, so the list has to scroll in
    // both directions.
    for (size_t i : {2, 20, 39, 0}) {
        Finish(library->ComeBack(false, roles[i]->BaseData));
        Frames(2);
        auto card = library->SelectRoleCard->Owner();
        for (auto& text : {Get<Text>("Message/Text_Name/Text_NameDetail"),
                           card->Find("Trans_CardMessage/Card/Text_Name")->Get<Text>()}) {
            // The last character must still have a height, which shows that the name was fitted in
            // and not cut short.
            auto& name = text->Lines();
            EXPECT_GT(name.CharacterRect(name.CharacterCount() - 1).Height, 0) << "cut off: " << text->Content();
        }
        // The cards share a name, so the chosen one is renamed for the tap; being able to tap it
        // shows that it has been scrolled into view.
        card->SetName("Chosen");
        Tap("Chosen/Button_Click");
        card->SetName("Card"); // it will be somebody else's
    }
}

TEST_F(IntoStoryTest, SavesAreReadFromTheNewest)
{
    EnterHall();
    auto role = HallWorld::Instance()->GetRole(1);
    // The save panel shows the saves of the current role, so he has to be made the current one
    // before it opens.
    HallWorld::Instance()->CurrentRoleKey = role->SaveKey;
    // Twelve saves, so that the list has something to scroll.
    for (int i = 0; i < 12; ++i) {
        auto save = Make<SaveData>();
        save->IsEmpty = false;
        role->SaveRecord->Saves.push_back(save);
    }
    auto list = Get<ScrollView>("UISavePanel/Anim_Content/Trans_Center/BG/Scroll View");
    for (int i = 0; i < 2; ++i) {
        UISavePanel::Instance()->Open();
        Frames(2);
        EXPECT_EQ(list->NormalizedPosition().Y, 1);
        // Left at the other end before closing, so that the second round shows whether opening
        // moves it back to 1.
        list->SetNormalizedPosition({});
        UISavePanel::Instance()->Close();
    }
}

TEST_F(IntoStoryTest, NobodyLeavesForAStoryWithoutAMap)
{
    EnterHall();
    // Points the story to a map that does not exist, before either panel has been opened.
    HallWorld::Instance()->HallData->StoryModules[0]->Config()->MapResPath = "Nowhere";
    Tap("HallScene/Module_Button");
    WaitFor("UIChooseModulePanel/Anim_Content");
    EXPECT_THAT(ReadText("UIChooseModulePanel"), HasSubstr("那里还没有通船"));
    Tap("UIChooseModulePanel/Anim_Content/Trans_Down/Button_Enter");
    WaitFor("UIModuleDetailsPanel/Anim_Content");
    EXPECT_THAT(ReadText("UIModuleDetailsPanel"), HasSubstr("那里还没有通船"));
    // Reading about the story stays possible, but the way to begin it is missing.
    EXPECT_FALSE(Sees("UIModuleDetailsPanel/Anim_Content/StartButton/Button_New"));
    // One Escape for each panel, the details first and then the list, until the hall is free
    // again.
    Press(EKey::Escape);
    Seconds(0.5f);
    Press(EKey::Escape);
    Seconds(0.5f);
    EXPECT_FALSE(Sees("UIModuleDetailsPanel/Anim_Content") || Sees("UIChooseModulePanel/Anim_Content"));
    EXPECT_TRUE(Sees("UIHallPanel/Anim_Content/Trans_Choose"));
}
