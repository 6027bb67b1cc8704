/*
 * Swaps table files under the manager to prove that a load works completely or not at all. Give
 * puts serialized bytes where the manager looks, Load or Install reads them, and a failure leaves
 * MainSheet as it was: the previous table, or empty if none had been loaded.
 */
#include "core/config/SheetManager.h"

#include "engine/files/Resources.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::HasSubstr;

class SheetManagerTest : public Game
{
protected:
    void Give(const std::string& bytes)
    {
        Resources::Close();
        Resources::Give("Sheet/table_gen.bytes", bytes);
    }
    std::string OneMission(int32_t id)
    {
        auto table = Make<sheets::Table>();
        auto mission = Make<sheets::MissionSheet>();
        mission->ID = id;
        table->MissionSheet.Add(mission);
        return table->Serialize();
    }
    Ref<SheetManager> _manager = SheetManager::Instance();
};

TEST_F(SheetManagerTest, KeepsItsTablesWhenTheFileIsBad)
{
    Give(OneMission(1));
    _manager->Load();
    auto table = _manager->MainSheet;
    auto row = table->MissionSheet.Find(1);

    auto cut = OneMission(2);
    // One byte short, the last record runs past the end, so the reading fails after it has begun.
    cut.pop_back();
    Give(cut);
    EXPECT_THROW(Finish(_manager->Install()), std::runtime_error);
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Out of struct bound")));
    EXPECT_EQ(_manager->MainSheet, table);

    Give(OneMission(2));
    _manager->Load();
    EXPECT_FALSE(_manager->MainSheet->MissionSheet.Find(1));
    // The row belongs to the replaced table and must stay readable for whoever still holds it.
    EXPECT_EQ(row->ID, 1);
}

TEST_F(SheetManagerTest, FailsWithoutAFile)
{
    Resources::Close();
    setenv("HOLLOWMERE_CONTENT", Folder().c_str(), 1);
    EXPECT_THROW(_manager->Load(), std::runtime_error);
    unsetenv("HOLLOWMERE_CONTENT");
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("表格加载资源不存在")));
    EXPECT_FALSE(_manager->MainSheet);
}
