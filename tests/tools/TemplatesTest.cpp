#include "tests/Game.h"

#include "engine/data/Classes.h"
#include "engine/files/Files.h"
#include "tools/templates/Check.h"
#include "tools/templates/FieldList.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;
using testing::UnorderedElementsAre;

class TemplatesTest : public Game
{
};

TEST_F(TemplatesTest, NothingIsWrongInTheContent)
{
    EXPECT_THAT(CheckContent(), IsEmpty());
    Errors();
}

TEST_F(TemplatesTest, TellsWhatIsWrongAndWhere)
{
    auto write = [&](const std::string& file, const std::string& text) { Files::Write(Folder() + "/content/" + file, text); };
    write("Pub.json", R"({"Name": "Pub", "Rect": {"Sise": [1, 2]}, "Fireplace": {}, "Children": [
        {"Name": "Door", "Image": {"Sprite": "UI/Gone", "Colour": "#FFFFFF"}, "Button": {"OnClick": "../Bar:Open"}},
        {"Name": "List", "ScrollView": {"Content": "Rows", "Movement": "Jumpy"}}]})");
    write("Tint.json", R"({"$type": "Material", "Kind": "Grey", "Fate": 1})");
    write("Torn.json", R"({"Name": )");

    setenv("HOLLOWMERE_CONTENT", (Folder() + "/content").c_str(), true);
    auto found = CheckContent();
    unsetenv("HOLLOWMERE_CONTENT");
    Errors();
    EXPECT_THAT(found, UnorderedElementsAre(
        AllOf(HasSubstr("Pub"), HasSubstr("unknown component \"Fireplace\"")),
        HasSubstr("Pub: Pub: there is no field \"Sise\""),
        HasSubstr("Pub: Pub/Door, Image.Sprite: there is no Sprite \"UI/Gone\""),
        HasSubstr("Pub: Pub/Door, Image: there is no field \"Colour\""),
        HasSubstr("Pub: Pub/Door, Button.OnClick: there is no object for \"../Bar:Open\""),
        HasSubstr("Pub: Pub/List, ScrollView.Content: nothing fitting at \"Rows\""),
        HasSubstr("Pub: Pub/List, ScrollView.Movement: unknown name \"Jumpy\""),
        HasSubstr("Tint.json: there is no field \"Fate\""),
        HasSubstr("Torn.json: ")));
}

TEST_F(TemplatesTest, ListsWhatMayBeWritten)
{
    auto fields = ListFields("Image");
    for (auto* line : {"Sprite: path of a Sprite", "Type: Auto | Simple | Sliced | Tiled | Filled, Auto", "FillAmount: number, 1"})
        EXPECT_THAT(fields, HasSubstr(line));
    EXPECT_THAT(ListFields("AnimatorController"), HasSubstr("\n        Events: list of records:\n            At: number, 0"));
    for (auto* entry : Classes::All())
        EXPECT_THAT(ListFields(entry->Name), StartsWith(entry->Name));
    EXPECT_THROW(ListFields("Fireplace"), std::invalid_argument);
}
