/*
 * Plays short stories and checks that saves bring them back whole, whatever happens to files, disk
 * or process. A test usually calls Begin, alters the running record, saves through SaveManager or
 * a role's SaveRecord and loads again. A load that succeeds replaces the world, the record and the
 * hero, so these have to be fetched anew. SaveFiles writes in the background, which is why Flush
 * comes before a look at the disk. The hall file lists the roles and their saves, and each save
 * has a WorldFile in its own folder.
 */
#include "battle/dice/UIDicePanel.h"
#include "battle/fight/BattleFightContent.h"
#include "engine/Application.h"
#include "engine/files/Files.h"
#include "engine/files/SaveFiles.h"
#include "engine/scene/SavedTree.h"
#include "model/items/ItemData.h"
#include "model/records/UnitRecordData.h"
#include "skills/specialities/SpecialityData.h"
#include "tests/Panels.h"
#include "tests/core/Story.h"
#include "tests/model/ReadTips.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui/messages/UIMsgHintPanel.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>

#include <sanitizer/allocator_interface.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using testing::Contains;
using testing::ElementsAre;

namespace {

// What the player was told.
class Hints final : public UIMsgHintPanel
{
public:
    Task<> ShowPopup(std::string contentKey, bool) override
    {
        Shown.push_back(contentKey);
        return {};
    }
    std::vector<std::string> Shown;
};

// Dice that roll for ever.
class RollingDice final : public UIDicePanel
{
public:
    Task<> Roll(EDiceShowType, CheckDiceData, bool, EDiceResult, int) override
    {
        // Holds whoever awaits the roll until the test lets go, and only then gives a result, a
        // bad one.
        co_await ::Until([] { return HasStopped; });
        CurrentResult = EDiceResult::GreatFail;
    }
    inline static bool HasStopped = false;
};

// The device takes no file that is larger than this.
class FullDisk
{
public:
    explicit FullDisk(rlim_t left)
    {
        // Writing past the limit raises this signal, which would end the process. Once it is
        // ignored, the write fails with an error instead.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &_before);
        // Only the soft limit sinks. An ordinary process couldn't raise a lowered hard limit
        // again, and the destructor has to put the old one back.
        rlimit full{left, _before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_before); }

private:
    rlimit _before{};
};

class SaveManagerTest : public Story
{
protected:
    // Everything that there is, with who refers to whom.
    static std::string Everything() { return SavedTree::Write(BattleHelper::Record()->Owner()).Print(true); }

    static std::string WorldFile(const std::string& slot)
    {
        return SaveFiles::Flush(), std::getenv("HOLLOWMERE_HOME") + ("/" + SaveManager::Instance()->GetFilePath(slot));
    }

    // Needs a story that has begun, with a piece of equipment and a weapon on the hero. It touches
    // rooms, records, values, items and specialities, so that the comparison after the restart has
    // something of each to lose.
    void Play()
    {
        using enum ERoleExtraAttribute;
        auto kitchen = AddRoom("kitchen"), cellar = AddRoom("cellar");
        auto record = BattleHelper::Record();
        record->SetCurrentActiveRoom(cellar);
        kitchen->SetActive(false);
        record->GameTime = 17.25f;
        record->LookTimelineRecords = {"arrival"};
        cellar->Nodes[0]->CurrentRecordData->Records.push_back(Make<MapRecordValue>("lit", 1, 2));
        kitchen->Npcs[0]->Owner()->SetParent(cellar->RoomArt->Owner());
        kitchen->Npcs[0]->NpcData()->Hp = 3;

        auto hero = BattleHelper::HeroData();
        Finish(hero->ChangeRoleExtraAttribute(CurrentHp, "-2", ""));
        Finish(hero->ChangeRoleExtraAttribute(CurrentSan, "-4", "none"));
        Finish(hero->ChangeRoleExtraAttribute(Gold, "12.5", ""));
        Finish(hero->AddItem(2006, "shelf"));
        Finish(hero->RemoveEquip(hero->Equips[0]));
        Finish(hero->UnEquipWeapon(hero->Weapons[0]));
        Finish(hero->AddSpeciality({7}, ESpecialityDropTrigger::None, true));
        // Without it the running story could keep marks that a loaded one lacks, and the two texts
        // would differ.
        hero->ResetAllSpeciality(); // as a load does
        hero->AddItemUsageRecord(2006, hero->BagItems.back());
    }
};

TEST_F(SaveManagerTest, AStoryGoesOnInANewProcessAsItWas)
{
    auto saves = SaveManager::Instance();
    const std::string expected = std::getenv("HOLLOWMERE_HOME") + std::string("/expected");
    // The body runs in two processes. The first plays, saves, writes down the whole tree and
    // starts the test again. The second comes in here, loads the newest save and compares.
    if (IsNextStart()) {
        Choose(HallWorld::Instance()->GetRole(1));
        EXPECT_EQ(HallWorld::Instance()->GetCurrentRole()->SaveRecord->Saves[0]->LocationName, "kitchen");
        Finish(saves->LoadData(saves->FindNearistSave(HallWorld::Instance()->CurrentRoleKey)));
        Frames(3);
        EXPECT_EQ(Everything(), *Files::Read(expected, 64 << 20));
        auto hero = BattleHelper::HeroData();
        EXPECT_EQ(hero->Info.ItemUsageRecords.At(2006).Data, hero->BagItems.back()) << "one thing stays one thing";
        EXPECT_EQ(hero->Role, BattleHelper::HeroInfo());
        return;
    }
    Begin();
    Play();
    Finish(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AddSave());
    Files::Write(expected, Everything());
    StartAgain();
}

TEST_F(SaveManagerTest, FindsAPlaceForEachSave)
{
    Begin();
    auto saves = SaveManager::Instance();
    auto card = HallWorld::Instance()->GetCurrentRole();
    auto record = card->SaveRecord;
    EXPECT_EQ(saves->FindNearistSave(card->SaveKey), nullptr);
    Finish(saves->AutoSave());
    Finish(record->AddSave());
    EXPECT_EQ(saves->FindNearistSave(card->SaveKey), record->AutoSave) << "it wins among those of one time";
    Clock::Advance(60);
    Finish(record->AddSave());
    EXPECT_EQ(saves->FindNearistSave(card->SaveKey)->Key, "1");
    // The save that follows bears an earlier time than the one before it, yet has to count as the
    // newest, so the time alone can't decide.
    Clock::Advance(-3600);
    Finish(saves->AutoSave());
    EXPECT_EQ(saves->FindNearistSave(card->SaveKey), record->AutoSave) << "the clock went back, and not he";
    saves->DeleteData("0");
    EXPECT_FALSE(SaveFiles::Exists(saves->GetFilePath("0")));
    // One numbered save is left, with key 1. A key made from their number would be 1 again and
    // overwrite it.
    Finish(record->AddSave());
    EXPECT_EQ(record->Saves.back()->Key, "2") << "1 is taken";
    EXPECT_EQ(record->Saves.back()->FolderPath, "SaveData/" + card->SaveKey + "/StoryModule1/2");
    EXPECT_TRUE(saves->CheackHaveMoudleSaveData(1));

    saves->DeleteRoleSaveData(card->SaveKey);
    EXPECT_FALSE(saves->CheckIsHaveSaveData(card->SaveKey));
    EXPECT_FALSE(SaveFiles::Exists("SaveData/" + card->SaveKey + "/StoryModule1/2/WorldFile"));
    EXPECT_TRUE(saves->LoadHallWorld()->LibraryRoles[0]->SaveRecord->Saves.empty());
    // Keys become part of a path that is deleted, so one that could lead out of the role's folder
    // has to throw.
    for (auto* key : {"", "..", "../0123456789ABCDEF0123456789ABC"})
        EXPECT_THROW(saves->DeleteRoleSaveData(key), std::invalid_argument);
    EXPECT_THROW(saves->GetFilePath("../0"), std::invalid_argument);
}

TEST_F(SaveManagerTest, AFailureCostsNothing)
{
    Begin();
    auto saves = SaveManager::Instance();
    auto card = HallWorld::Instance()->GetCurrentRole();
    Finish(card->SaveRecord->AddSave());
    auto save = card->SaveRecord->Saves[0];
    const auto time = save->SaveTime;

    // Something stands where the folder should be.
    SaveFiles::Flush();
    const std::string story = Folder() + "/SaveData/" + card->SaveKey + "/StoryModule1";
    // A plain file under the folder's name makes it impossible to create or enter the folder.
    std::filesystem::rename(story, story + "-away");
    Files::Write(story, "no folder");
    Clock::Advance(60);
    // Both fail. The first must not leave an entry behind, the second has to keep its old
    // SaveTime, and IsSave has to be down again.
    Finish(card->SaveRecord->AddSave());
    Finish(save->Save());
    EXPECT_EQ(card->SaveRecord->Saves.size(), 1u);
    EXPECT_EQ(save->SaveTime, time);
    EXPECT_FALSE(saves->IsSave);

    auto record = BattleHelper::Record();
    // With the folder away there is nothing to load. The same record afterwards shows that the
    // world wasn't torn down for a file that can't be read.
    Finish(save->Load());
    EXPECT_EQ(BattleHelper::Record(), record) << "the running story stays";
    EXPECT_THAT(Errors(), Contains("存档无效:" + save->FolderPath));
}

TEST_F(SaveManagerTest, AFullDiskKeepsTheOldSave)
{
    Begin();
    auto hints = StandIn<Hints>();
    auto record = HallWorld::Instance()->GetCurrentRole()->SaveRecord;
    Finish(record->AddSave());
    // Set after the good save: if 5 came back below, the failed save would have reached the file.
    BattleHelper::Record()->GameTime = 5;
    {
        // No file may grow past 500 bytes, too few for a world or for the hall. The block ends
        // before the load and lifts the limit again.
        FullDisk disk(500);
        Finish(record->Saves[0]->Save());
        Finish(record->AddSave());
        SaveManager::Instance()->SaveHallWorld();
        Frames(2);
    }
    EXPECT_THAT(hints->Shown,
                ElementsAre("common_save_success", "common_save_fail", "common_save_fail", "common_save_fail"));
    EXPECT_EQ(record->Saves.size(), 1u);
    Finish(record->Saves[0]->Load());
    EXPECT_EQ(BattleHelper::Record()->GameTime, 0);
    Errors();
}

TEST_F(SaveManagerTest, ADamagedSaveLeavesTheRunningStory)
{
    Begin();
    BattleHelper::Record()->SetCurrentActiveRoom(AddRoom("kitchen"));
    auto hints = StandIn<Hints>();
    auto save = HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave;
    Finish(SaveManager::Instance()->AutoSave());
    const auto file = WorldFile("Auto"), whole = Files::Read(file).value();
    auto running = BattleHelper::Record();
    // The texts break at different depths: no data, half a file, an unknown class, a class of
    // another kind, changed numbers, a number in place of a list, a room the story doesn't know.
    // None may cost the running story.
    const std::vector<std::string> damaged = {
        "",
        "{}",
        whole.substr(0, whole.size() / 2),
        ReplaceAll(whole, "\"HeroRole\"", "\"Nobody\""),
        ReplaceAll(whole, "\"GameWorldRecord\"", "\"GameAchievement\""),
        ReplaceAll(whole, "\"$n\":", "\"$n\":7"),
        ReplaceAll(whole, "HeroRoleData", "NpcRoleData"),
        ReplaceAll(whole, "\"Rooms\":[", "\"Rooms\":7,\"Walls\":["),
        ReplaceAll(whole, "\"Rooms/Kitchen\"", "\"Rooms/Pantry\"")}; // the room where he was has left the story
    for (auto& text : damaged) {
        SCOPED_TRACE(text.substr(0, 100));
        Files::Write(file, text);
        hints->Shown.clear();
        Finish(save->Load());
        EXPECT_TRUE(running);
        EXPECT_THAT(hints->Shown, ElementsAre("common_load_fail"));
    }
    // The one before it is better than nothing, and the player knows which one he has.
    Files::Write(file + ".old", whole);
    // One can't be parsed, the other parses but names an unknown class. Both have to lead to the
    // older file.
    for (auto& text : {damaged[2], damaged[3]}) {
        Files::Write(file, text);
        hints->Shown.clear();
        Finish(save->Load());
        EXPECT_NE(BattleHelper::Record(), running);
        EXPECT_THAT(hints->Shown, ElementsAre("common_load_before"));
        EXPECT_EQ(Files::Read(file), whole) << "the next save would leave no good one beside it";
    }
    std::filesystem::remove(file + ".old");
    Files::Write(file, damaged[0]);
    // Whoever has lost would be locked in.
    GameWorld::Instance()->ReStartGame();
    Until([] { return !GameWorld::HasInstance(); });
    Files::Write(file, whole);
    Finish(save->Load());
    EXPECT_TRUE(BattleHelper::HeroData());
    Errors();
}

TEST_F(SaveManagerTest, WhatIsWornCanStillComeOff)
{
    StandIn<ReadTips>();
    Begin();
    auto saves = SaveManager::Instance();
    auto skill = [] { return BattleHelper::HeroData()->GetSkillValue(static_cast<EExploreSkill>(201)); };
    const int32_t bare = skill();
    Finish(BattleHelper::HeroData()->AddItem(3004, ""));
    // A bonus lost by the load would show as bare, one added twice as bare + 10. Three rounds let
    // what is left over from one pile up in the next.
    for (int i = 0; i < 3; ++i) {
        auto boots = BattleHelper::HeroData()->BagItems.back();
        Finish(boots->EquipItem(BattleHelper::HeroInfo()));
        EXPECT_EQ(skill(), bare + 5);
        Finish(saves->AutoSave());
        Finish(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave->Load());
        EXPECT_EQ(skill(), bare + 5);
        Finish(BattleHelper::HeroData()->Equips.back()->UnEquipItem(BattleHelper::HeroInfo()));
        EXPECT_EQ(skill(), bare);
    }
}

// In the middle of a repair, and of a scene.
TEST_F(SaveManagerTest, NothingThatWaitsGoesOnInTheLoadedStory)
{
    Begin();
    BattleHelper::Record()->SetCurrentActiveRoom(AddRoom("kitchen"));
    StandIn<RollingDice>();
    StandIn<Hints>();
    auto hero = BattleHelper::HeroData();
    Finish(hero->AddItem(3004, ""));
    auto boots = hero->BagItems.back();
    boots->Break();
    Forget(boots->RepairItem(BattleHelper::HeroInfo()));
    GameWorld::Instance()->PlotKeys = {"arrival"};
    BattleHelper::MapHero()->TriggerAuthority = ETriggerAuthority::OnlyMove;
    Finish(SaveManager::Instance()->AutoSave());
    Finish(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave->Load());

    // Were the old repair still alive, it would now go on with its bad result and could destroy
    // the boots in the loaded story.
    RollingDice::HasStopped = true;
    Frames(5);
    ASSERT_NE(BattleHelper::HeroData(), hero);
    boots = BattleHelper::HeroData()->BagItems.back();
    EXPECT_EQ(boots->Id, 3004);
    EXPECT_TRUE(boots->IsBroken());
    EXPECT_FALSE(GameWorld::Instance()->PlotState());
    EXPECT_TRUE(BattleHelper::MapHero()->IsEnableControl());
    EXPECT_EQ(BattleHelper::MapHero()->TriggerAuthority, ETriggerAuthority::MoveTrigger);
    Finish(boots->RepairItem(BattleHelper::HeroInfo()));
    // The old hero, still held by the test, keeps his boots, so the new bag has one item fewer.
    EXPECT_EQ(BattleHelper::HeroData()->BagItems.size() + 1, hero->BagItems.size()) << "a bad repair destroys it";
}

TEST_F(SaveManagerTest, StoriesLeaveNothingBehind)
{
    Begin();
    Finish(SaveManager::Instance()->AutoSave());
    auto save = HallWorld::Instance()->GetCurrentRole()->SaveRecord->AutoSave;
    auto play = [&] {
        Begin();
        AddRoom("kitchen");
        // A wait that outlasts the story. Leaving the story has to drop it, or the number of
        // living tasks would rise with each round.
        Forget([]() -> Task<> { co_await ::Seconds(1000); }());
        Finish(save->Load());
        GameWorld::DestroyInstance();
        Frames(2);
        Lines();
    };
    auto count = [] { return std::pair(Tasks::CountLiving(), Scene::Roots().size()); };
    // Warms up, so that whatever is made once and kept is there before the first measure.
    for (int i = 0; i < 5; ++i)
        play();
    const auto before = count();
    // Bytes allocated right now. The allowance below is 50 * 8 = 400, so a single 8-byte pointer
    // kept per story already fails.
    const auto bytes = __sanitizer_get_current_allocated_bytes();
    for (int i = 0; i < 50; ++i)
        play();
    EXPECT_EQ(count(), before);
    // Lists that kept a word of each story would have grown by more.
    EXPECT_LT(__sanitizer_get_current_allocated_bytes(), bytes + 50 * 8);
}

// A child plays and saves, and is killed in the end. Before that it is stopped many times over: what the disk holds then
// is what a kill at that moment would leave.
TEST_F(SaveManagerTest, AnEndAtAnyMomentLosesNoSave)
{
    constexpr int kills = 3, stops = 15;
    Begin();
    StandIn<Hints>();
    auto saves = SaveManager::Instance();
    auto record = HallWorld::Instance()->GetCurrentRole()->SaveRecord;
    // Writes the same day into two fields, so a file mixed from two saves would give itself away.
    // Adding one save and deleting the second keeps their number at two.
    auto save = [&](int32_t day) {
        BattleHelper::Record()->GameTime = static_cast<float>(day);
        BattleHelper::Record()->LookTimelineRecords = {ToText(day)};
        Clock::Advance(1);
        Finish(record->Saves[0]->Save());
        Finish(record->AddSave());
        saves->DeleteData(record->Saves[1]->Key);
    };
    Finish(record->AddSave());
    Finish(record->AddSave());
    save(1);
    const std::string hall = Folder() + "/GameHallData", root = Folder() + "/";
    float newest = 1;
    for (int round = 0; round < kills; ++round) {
        SaveFiles::Flush();
        SaveFiles::Close(); // threads don't come along
        auto child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // also if this test fails
            // Never leaves the loop, so the child can't run on into the rest of the test. Only a
            // signal ends it.
            for (auto day = static_cast<int32_t>(newest) + 1;; ++day)
                save(day);
        }
        ASSERT_GT(child, 0);
        const int64_t time = record->Saves[0]->SaveTime;
        int64_t saved = time;
        for (int stop = 0, isLast = false; !isLast; ++stop) {
            usleep(Random::General().Range(0, 20'000));
            // The kill waits for at least 15 stops and for a SaveTime on disk that is newer than
            // the one before the fork, so the child has finished a save by then.
            isLast = stop >= stops && saved > time; // however slow the machine is
            kill(child, isLast ? SIGKILL : SIGSTOP);
            // WUNTRACED makes this return for a stopped child too. Only once it stands still may
            // the files be read.
            waitpid(child, nullptr, WUNTRACED);
            // As they are, without what would stand in for a damaged file.
            auto value = Value::Parse(Files::Read(hall).value())["HallData"];
            auto& slots = value["LibraryRoles"][0]["SaveRecord"]["Saves"];
            saved = slots[0]["SaveTime"].AsInt();
            // A slot that the hall names must have a complete world at any moment. So a new world
            // has to be on disk before the hall names it, and a deleted one must leave the hall
            // first.
            for (auto& slot : slots.AsList()) {
                auto world = Files::Read(root + slot["FolderPath"].AsText() + "/WorldFile");
                ASSERT_TRUE(world) << slot["Key"].AsText();
                ASSERT_FALSE(Value::Parse(*world)["WorldRecord"]["Root"].IsNone());
            }
            if (!isLast)
                kill(child, SIGCONT);
        }
        Finish(record->Saves[0]->Load());
        auto found = BattleHelper::Record();
        ASSERT_GT(found->GameTime, newest);
        ASSERT_THAT(found->LookTimelineRecords, ElementsAre(ToText(found->GameTime)));
        newest = found->GameTime;
        // The parent's hall is older than what the child wrote, so it is read again from disk.
        HallWorld::Instance()->Install();
        record = HallWorld::Instance()->GetCurrentRole()->SaveRecord;
    }
}

// Phones end what lies in the background, and nobody waits for a window that closes. So nothing here steps a frame.
TEST_F(SaveManagerTest, TheLastMomentIsSaved)
{
    Begin();
    BattleHelper::Record()->SetCurrentActiveRoom(AddRoom("kitchen"));
    auto card = HallWorld::Instance()->GetCurrentRole();
    auto save = card->SaveRecord->AutoSave;
    // Pauses the application with no frame in between, then asks the hall on disk whether it has
    // an automatic save. That doesn't say which one; the GameTime after the final load does.
    auto leave = [&](float time) {
        BattleHelper::Record()->GameTime = time;
        Application::Paused().Raise();
        SaveFiles::Flush();
        auto hall = SaveManager::Instance()->LoadHallWorld();
        return !hall->LibraryRoles.empty() && !hall->LibraryRoles[0]->SaveRecord->AutoSave->IsEmpty;
    };
    GameWorld::Instance()->PlotKeys = {"arrival"};
    EXPECT_FALSE(leave(1)) << "the scene would never end";
    GameWorld::Instance()->PlotKeys.clear();
    EXPECT_TRUE(leave(2));
    // Asked for and left unfinished. The fight holds it back through two pauses, and the third has
    // to write it, with 3.
    Forget(SaveManager::Instance()->AutoSave());
    GameWorld::Instance()->FightContent = Make<BattleFightContent>();
    BattleHelper::HeroData()->SetSan(0);
    leave(4); // he has won out of his mind, and will die of it
    BattleHelper::HeroData()->SetSan(9);
    leave(5); // and the fight would be over
    GameWorld::Instance()->FightContent = nullptr;
    EXPECT_TRUE(leave(3)) << "the story asked for it";
    leave(4); // it was written in time, and the script has gone on
    // A dead hero must not be saved. The frames that follow give the earlier request a chance to
    // write once more, which would put 6 over the 3.
    GameWorld::Instance()->GameworldState = EGameworldState::HeroDead;
    leave(6);
    Frames(3);
    Finish(save->Load());
    EXPECT_EQ(BattleHelper::Record()->GameTime, 3);
}

// Whoever finds his book of investigators empty has to know why, and somebody may mend it by hand.
TEST_F(SaveManagerTest, TellsThatTheHallIsLost)
{
    Begin();
    Finish(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AddSave());
    SaveFiles::Flush();
    for (auto* file : {"/GameHallData", "/GameHallData.old"})
        Files::Write(Folder() + file, "mud");
    Finish(UIMsgConfirmPanel::CreateInstance());
    HallWorld::Instance()->Install();
    Seconds(0.5f);
    EXPECT_THAT(ReadText("UIMsgConfirmPanel"), testing::HasSubstr(Folder()));
    EXPECT_TRUE(HallWorld::Instance()->GetRole(1)->SaveRecord->Saves.empty());
    SaveFiles::Flush();
    for (auto* file : {"/GameHallData.broken", "/GameHallData.old.broken"})
        EXPECT_EQ(Files::Read(Folder() + file), "mud");

    // A book that can be read and is none, or has no pages, leaves the one before it.
    Choose(HallWorld::Instance()->GetRole(1));
    Finish(HallWorld::Instance()->GetRole(1)->SaveRecord->AddSave());
    SaveFiles::Flush();
    const auto good = Files::Read(Folder() + "/GameHallData").value();
    // One parses as another class, the other as a hall without roles. Neither is accepted: the
    // .old file is taken, and the odd text is kept as .bad.
    for (auto* kind : {"GameAchievement", "GameHallData"}) {
        Files::Write(Folder() + "/GameHallData.old", good);
        Files::Write(Folder() + "/GameHallData", Format(R"({"HallData": {"$type": "{0}"}})", kind));
        HallWorld::Instance()->Install();
        EXPECT_EQ(HallWorld::Instance()->GetRole(1)->SaveRecord->Saves.size(), 1u);
        SaveFiles::Flush();
        EXPECT_THAT(Files::Read(Folder() + "/GameHallData.bad").value(), testing::HasSubstr(kind));
    }

    // Whoever erases everything leaves nothing of it.
    SaveManager::Instance()->ResetHallData();
    SaveFiles::Flush();
    // Copies put aside count as well, so neither a .broken nor a .bad file may be left.
    for (auto& file : std::filesystem::directory_iterator(Folder()))
        EXPECT_THAT(file.path().string(), testing::Not(testing::ContainsRegex("broken|bad")));
    Errors();
}

} // namespace
