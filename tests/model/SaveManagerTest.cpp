#include "engine/files/Files.h"
#include "engine/files/SaveFiles.h"
#include "engine/scene/SavedTree.h"
#include "model/ItemData.h"
#include "model/UnitRecordData.h"
#include "skills/SpecialityData.h"
#include "tests/core/Story.h"

#include <cstdlib>
#include <filesystem>

using testing::Contains;
using testing::HasSubstr;

namespace {

class SaveManagerTest : public Story
{
protected:
    // Everything that there is, with who refers to whom.
    static std::string Everything() { return SavedTree::Write(BattleHelper::Record()->Owner()).Print(true); }

    void Play()
    {
        using enum ERoleExtraAttribute;
        auto kitchen = AddRoom("kitchen"), cellar = AddRoom("cellar");
        auto record = BattleHelper::Record();
        record->SetCurrentActiveRoom(cellar);
        record->GameTime = 17.25f;
        record->LookTimelineRecords = {"arrival"};
        cellar->Nodes[0]->CurrentRecordData->Records.push_back({"lit", 1, 2});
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
        hero->AddItemUsageRecord(2006, hero->BagItems.back());
    }
};

TEST_F(SaveManagerTest, AStoryGoesOnInANewProcessAsItWas)
{
    auto saves = SaveManager::Instance();
    if (auto* home = std::getenv("STORY_OF_ANOTHER_PROCESS")) {
        setenv("HOLLOWMERE_HOME", home, true);
        Choose(HallWorld::Instance()->GetRole(1));
        EXPECT_EQ(HallWorld::Instance()->GetCurrentRole()->SaveRecord->Saves[0]->LocationName, "kitchen");
        Finish(saves->LoadData(saves->FindNearistSave(HallWorld::Instance()->CurrentRoleKey)));
        Frames(3);
        EXPECT_EQ(Everything(), *Files::Read(std::string(home) + "/expected", 64 << 20));
        auto hero = BattleHelper::HeroData();
        EXPECT_EQ(hero->Info.ItemUsageRecords.At(2006).Data, hero->BagItems.back()) << "one thing stays one thing";
        EXPECT_EQ(hero->Role, BattleHelper::HeroInfo());
        return;
    }
    Begin();
    Play();
    Finish(HallWorld::Instance()->GetCurrentRole()->SaveRecord->AddSave());
    SaveFiles::Flush();
    Files::Write(Folder() + "/expected", Everything());
    auto program = std::filesystem::read_symlink("/proc/self/exe").string();
    auto again = "STORY_OF_ANOTHER_PROCESS='" + Folder() + "' '" + program + "' --gtest_brief=1 --gtest_filter=" +
                 "SaveManagerTest.AStoryGoesOnInANewProcessAsItWas";
    EXPECT_EQ(std::system(again.c_str()), 0);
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
    saves->DeleteData("0");
    EXPECT_FALSE(SaveFiles::Exists(saves->GetFilePath("0")));
    Finish(record->AddSave());
    EXPECT_EQ(record->Saves.back()->Key, "2") << "1 is taken";
    EXPECT_EQ(record->Saves.back()->FolderPath, "SaveData/" + card->SaveKey + "/StoryModule1/2");
    EXPECT_TRUE(saves->CheackHaveMoudleSaveData(1));

    saves->DeleteRoleSaveData(card->SaveKey);
    EXPECT_FALSE(saves->CheckIsHaveSaveData(card->SaveKey));
    EXPECT_FALSE(SaveFiles::Exists("SaveData/" + card->SaveKey + "/StoryModule1/2/WorldFile"));
    EXPECT_TRUE(saves->LoadHallWorld()->LibraryRoles[0]->SaveRecord->Saves.empty());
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
    std::filesystem::rename(story, story + "-away");
    Files::Write(story, "no folder");
    Clock::Advance(60);
    Finish(card->SaveRecord->AddSave());
    Finish(save->Save());
    EXPECT_EQ(card->SaveRecord->Saves.size(), 1u);
    EXPECT_EQ(save->SaveTime, time);
    EXPECT_FALSE(saves->IsSave);

    auto record = BattleHelper::Record();
    Finish(save->Load());
    EXPECT_EQ(BattleHelper::Record(), record) << "the running story stays";
    EXPECT_THAT(Errors(), Contains("存档无效:" + save->FolderPath));
}

} // namespace
