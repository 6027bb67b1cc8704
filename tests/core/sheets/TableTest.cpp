/*
 * Checks the binary table format from both sides, against bytes written out by hand and through
 * round trips of Serialize and Deserialize. Read turns hex digits into bytes and parses them into
 * a new table; the header Signed goes in front of one or more sheets, and strings put together
 * from such pieces stand for whole files. Reading has to step over unknown content but throw a
 * runtime_error with a fixed text when a length or a type can't be right.
 */
#include "core/sheets/Table.h"

#include "core/sheets/TableFile.h"

#include <gmock/gmock.h>

using namespace sheets;
using testing::ElementsAre;

namespace {

// Takes two digits at a time, so "0600" gives the bytes 6 and 0. A single digit left at the end is
// dropped, and no digits give no bytes.
std::string FromHex(std::string_view digits)
{
    std::string bytes;
    for (size_t i = 0; i + 1 < digits.size(); i += 2)
        bytes += static_cast<char>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16));
    return bytes;
}

const std::string Signed = "0600000056455350524104000000";
// A sheet of one mission with the number 7 and the template "b1".
const std::string OneMission = "00006f000c0000004d697373696f6e536865657401000000"
                               "12000000000002000700000003000800020000006231";

Ref<Table> Read(const std::string& hex)
{
    auto table = Make<Table>();
    table->Deserialize(FromHex(hex));
    return table;
}

} // namespace

TEST(Table, KeepsTheLayoutOfTheFile)
{
    auto table = Read(Signed + OneMission);
    ASSERT_EQ(table->MissionSheet.Count(), 1u);
    auto mission = table->MissionSheet[0];
    EXPECT_EQ(mission->ID, 7);
    EXPECT_EQ(mission->Name, "");
    EXPECT_EQ(mission->Res, "b1");
    // Byte for byte the same, which means the empty Name is left out when writing, as it is in the
    // input.
    EXPECT_EQ(table->Serialize(), FromHex(Signed + OneMission));
}

TEST(Table, BringsBackEveryKindOfColumn)
{
    auto table = Make<Table>();
    auto role = Make<RoleSetSheet>();
    role->Id = -3;
    role->SpeedOfMove = 1.8f;
    role->Name = "灯";
    // The empty text here and the 0 below stand in the middle, where dropping them would shift
    // what follows.
    role->Attribute = {"1:60", "", "2:50"};
    role->IsAchievement = 1;
    table->RoleSetSheet.Add(role);
    auto story = Make<StoryModuleSheet>();
    story->PrefabRolePath = {1001, 0, 1002};
    table->StoryModuleSheet.Add(story);

    auto copy = Make<Table>();
    copy->Deserialize(table->Serialize());
    auto read = copy->RoleSetSheet.Find(-3);
    EXPECT_EQ(read->SpeedOfMove, 1.8f);
    EXPECT_EQ(read->Name, "灯");
    EXPECT_THAT(read->Attribute, ElementsAre("1:60", "", "2:50"));
    EXPECT_EQ(read->IsAchievement, 1);
    EXPECT_THAT(copy->StoryModuleSheet[0]->PrefabRolePath, ElementsAre(1001, 0, 1002));
}

TEST(Table, SkipsWhatItDoesNotKnow)
{
    // A sheet of two records that the game doesn't keep.
    const std::string unknown = "00006f000b0000004d6f64756c65536865657402000000"
                                "03000000ffffff"
                                "00000000";
    // The mission's number as text, new columns of many kinds, and two bytes too many at the end.
    const std::string newer = "00006f000c0000004d697373696f6e536865657402000000"
                              "46000000"
                              "000008000100000037"
                              "090001000000"
                              "090003000000000000000000"
                              "0900090001"
                              "09006a000000000000000000"
                              "09006f000100000002000000aaaa"
                              "03000800020000006232"
                              "0000"
                              "08000000"
                              "0000020008000000";
    auto table = Read(Signed + unknown + newer + OneMission + "000000");
    // Both mission sheets go into one list in file order, 2 + 1 rows. The first row's number came
    // as text, doesn't fit the column and leaves ID at 0, while the Res after it is still read.
    ASSERT_EQ(table->MissionSheet.Count(), 3u);
    EXPECT_EQ(table->MissionSheet[0]->ID, 0);
    EXPECT_EQ(table->MissionSheet[0]->Res, "b2");
    EXPECT_EQ(table->MissionSheet[1]->ID, 8);
    EXPECT_EQ(table->MissionSheet[2]->ID, 7);
}

TEST(Table, TellsWhatIsWrongWithAFile)
{
    const std::string sheet = "00006f000c0000004d697373696f6e5368656574";
    // The second and third cases differ from Signed in one byte each, 41 to 42 and 04 to 05, and
    // must be told apart by their faults. The fourth loses two digits, which is exactly one byte.
    struct
    {
        std::string Hex, Fault;
    } cases[] = {
        {"", "Out of struct bound"},
        {"0600000056455350524204000000", "Invalid vespra file"},
        {"0600000056455350524105000000", "Invalid vespra version"},
        {Signed + OneMission.substr(0, OneMission.size() - 2), "Out of struct bound"},
        // More records than bytes, a record longer than the file, a text longer than its record.
        {Signed + sheet + "ffffffff", "Out of struct bound"},
        {Signed + sheet +
             "01000000"
             "ffffffff"
             "0000",
         "Out of struct bound"},
        {Signed + sheet +
             "01000000"
             "08000000"
             "0300080002000000"
             "6231",
         "Out of struct bound"},
        {Signed + sheet +
             "01000000"
             "04000000"
             "09000b00",
         "Invalid tag type"},
    };
    for (const auto& [hex, fault] : cases) {
        try {
            Read(hex);
            ADD_FAILURE() << hex << " was read";
        } catch (const std::runtime_error& thrown) {
            EXPECT_EQ(thrown.what(), fault) << hex;
        }
    }
}

TEST(Table, FindsTheFirstRowWithAKey)
{
    auto table = Make<Table>();
    for (const char* text : {"first", "second"}) {
        auto row = Make<LocalizationSheet>();
        row->Key = "lamp_name";
        row->English = text;
        // Add returns false for a key that is already taken, and Find keeps to the first row.
        EXPECT_EQ(table->LocalizationSheet.Add(row), std::string(text) == "first");
    }
    EXPECT_EQ(table->LocalizationSheet.Find("lamp_name")->English, "first");
    EXPECT_FALSE(table->LocalizationSheet.Find("Lamp_name"));

    auto kept = table->LocalizationSheet.Find("lamp_name");
    // A row found earlier has to outlive its table.
    table = nullptr;
    EXPECT_EQ(kept->Key, "lamp_name");
}
