/*
 * Fills missing identities into JSON text without disturbing the rest, and makes sure the authored
 * content has no gaps left. Two small classes are registered for the first text, one that asks for
 * an identity and one that gets none. In both tests a text goes to Add, which remembers its
 * identities and returns those that were taken already, and then to Complete, which returns the
 * text with the gaps filled.
 */
#include "tools/identities/Identities.h"

#include "engine/data/Classes.h"
#include "engine/files/Files.h"
#include "tests/Game.h"
#include "tests/SourceFolder.h"

#include <filesystem>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::MatchesRegex;

namespace {

class Riddle : public Object
{
public:
    std::string Text;
    std::vector<Ref<Riddle>> Next;
    bool NeedsIdentity() const override { return true; }
    void Describe(Fields& f) override
    {
        f("Text", Text);
        f("Next", Next);
    }
};

class RiddleBoard : public Component
{
public:
    Ref<Riddle> First;
    void Describe(Fields& f) override
    {
        Component::Describe(f);
        f("First", First);
    }
};

REGISTER_CLASS(Riddle);
REGISTER_CLASS(RiddleBoard);

class IdentitiesTest : public Game
{
};

TEST_F(IdentitiesTest, FillsInWhatIsMissingAndLeavesTheRest)
{
    const std::string text = R"({
  "Name": "{ \" {", // a { in a comment
  "Children": [{"RiddleBoard": {"First": {
      "Text": "?",
      "Next": [{}, {"Text": "!"}, {"$id": 7}]
  }}}]
})";
    Identities identities;
    EXPECT_THAT(identities.Add(text), IsEmpty());
    auto complete = identities.Complete(text);
    // The braces inside the string and the comment must not be taken for objects, and the Riddle
    // that has identity 7 keeps it.
    EXPECT_THAT(complete, MatchesRegex(R"(\{
  "Name": "\{ \\" \{", // a \{ in a comment
  "Children": \[\{"RiddleBoard": \{"First": \{
      "\$id": -?[0-9]+,
      "Text": "\?",
      "Next": \[\{"\$id": -?[0-9]+\}, \{"\$id": -?[0-9]+, "Text": "!"\}, \{"\$id": 7\}\]
  \}\}\}\]
\})"));
    EXPECT_EQ(identities.Complete(complete), complete);
    // The first Add has noted 7, so another text with the same number is a clash.
    EXPECT_THAT(identities.Add(R"({"a": {"$id": 7}})"), ElementsAre(7));
}

TEST_F(IdentitiesTest, EveryAuthoredObjectThatNeedsOneHasItsOwn)
{
    // One Identities serves both folders, so a number used in two different files is found as
    // well.
    Identities identities;
    for (auto* folder : {"/content", "/tests/weir"})
        for (auto& entry : std::filesystem::recursive_directory_iterator(SourceFolder() + folder)) {
            if (entry.path().extension() != ".json")
                continue;
            auto text = Files::Read(entry.path()).value();
            EXPECT_THAT(identities.Add(text), IsEmpty()) << entry.path();
            EXPECT_EQ(identities.Complete(text), text) << entry.path() << ": run tools/identities.sh";
        }
    Errors(); // other tests look at those
}

} // namespace
