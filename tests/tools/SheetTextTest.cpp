/*
 * Reads tab-separated text into typed sheets, matching columns by the names in the header, and
 * checks what place is named when a text can't be read. The first test looks at the rows that come
 * out, the second at the messages that are thrown.
 */
#include "tools/tables/SheetText.h"

#include <gmock/gmock.h>

using namespace testing;

TEST(SheetText, ReadsCellsByTheNamesInItsHeader)
{
    sheets::Sheet<sheets::RoleSetSheet> roles;
    ReadSheetText(roles,
                  "# people\r\n"
                  "Name\tId\tAttribute\tSpeedOfMove\tRoleDesc\r\n"
                  "\r\n"
                  "role_name\t3\t1:60; ; 2:50\t1.5\ttwo\\nlines\r\n"
                  "short\t4\r\n",
                  "roles.tsv");
    auto role = roles.Find(3);
    EXPECT_EQ(role->Name, "role_name");
    // An empty piece between two semicolons stays as an empty entry, while a row that ends before
    // this column gives an empty list.
    EXPECT_THAT(role->Attribute, ElementsAre("1:60", "", "2:50"));
    EXPECT_EQ(role->SpeedOfMove, 1.5f);
    EXPECT_EQ(role->RoleDesc, "two\nlines");
    EXPECT_THAT(roles.Find(4)->Attribute, IsEmpty());
}

TEST(SheetText, TellsWhereAFaultIs)
{
    struct
    {
        std::string Text, Place;
    } cases[] = {
        {"Id\tNme\n", "s.tsv:1: Nme: "},
        {"Id\tAge\n1\t30\n\n2\tx\n", "s.tsv:4: Age: "},
        {"Id\n1\t30\n", "s.tsv:2: \"30\": "},
        {"Id\n1\n1\n", "s.tsv:3: Id: "},
    };
    for (const auto& [text, place] : cases) {
        sheets::Sheet<sheets::RoleSetSheet> roles;
        try {
            ReadSheetText(roles, text, "s.tsv");
            ADD_FAILURE() << text;
        } catch (const std::runtime_error& fault) {
            EXPECT_THAT(fault.what(), StartsWith(place));
        }
    }
}
