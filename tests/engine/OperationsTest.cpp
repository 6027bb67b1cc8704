/*
 * Binds a component's operations to an event by text in a template, and checks what runs when the
 * event is raised. Door's operations write to the shared list calls, which the fixture empties
 * before each test. Room() builds two doors and puts the given bindings on the event of A.
 */
#include "engine/data/Operations.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Template.h"
#include "engine/data/Value.h"

#include "tests/Game.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> calls;

class Door : public Component
{
public:
    BoundEvent<float> Moved;

    void Open() { calls.push_back("open"); }
    // Writes a frame late, so its line is missing right after the event is raised.
    Task<> Creak()
    {
        co_await NextFrame();
        calls.push_back("creak");
    }
    void MoveTo(float place) { calls.push_back("to " + ToText(place)); }
    void Describe(Fields& f) override
    {
        Component::Describe(f);
        f("Moved", Moved, Authored | Copied);
    }
};
REGISTER_CLASS(Door);
REGISTER_OPERATION(Door, Open);
REGISTER_OPERATION(Door, Creak);
REGISTER_OPERATION(Door, MoveTo);

class OperationsTest : public Game
{
protected:
    OperationsTest() { calls.clear(); }

    Ref<SceneObject> Room(const std::string& bound)
    {
        return Template::From(Value::Parse(R"({"Name": "Room", "Children": [
            {"Name": "A", "Door": {"Moved": )" +
                                           bound + R"(}}, {"Name": "B", "Door": {}}]})"),
                              "Rooms/Cellar")
            ->Create();
    }
};

} // namespace

TEST_F(OperationsTest, RunsWhatTheTemplateBoundBeforeWhatCodeAdded)
{
    // A path starts at the door that owns the event: "../B" goes up to Room and down to B, while
    // "MoveTo" without a path is A's own. Open takes no argument and still runs for an event that
    // carries 1.5.
    auto room = Room(R"(["../B:Open", "MoveTo", "../B:Creak"])");
    auto door = room->Find("A")->Get<Door>();
    door->Moved.Add([](float) { calls.push_back("code"); });
    door->Moved.Raise(1.5f);
    EXPECT_THAT(calls, ElementsAre("open", "to 1.5", "code"));
    Frames(2);
    EXPECT_EQ(calls.back(), "creak");

    calls.clear();
    auto copy = CopyOf(room);
    // With the original gone, the copy's bindings must lead to its own B. The handler added in
    // code isn't copied, so "code" is missing from the calls.
    room->Destroy();
    copy->Find("A")->Get<Door>()->Moved.Raise(2);
    EXPECT_THAT(calls, ElementsAre("open", "to 2"));
    // The bindings to B have lost their object; raising the event must still reach MoveTo on A.
    copy->Find("B")->Destroy();
    copy->Find("A")->Get<Door>()->Moved.Raise(3);
    EXPECT_EQ(calls.back(), "to 3");
    copy->Find("A")->Get<Door>()->Moved.RemoveAll();
    EXPECT_TRUE(copy->Find("A")->Get<Door>()->Moved.IsEmpty());
}

TEST_F(OperationsTest, NamesThePlaceOfWhatCannotBeBound)
{
    Room(R"(["../C:Open", "../B:Close"])");
    // The first binding fails at the object, the second at the operation, since B exists but has
    // no Close. Both are reported, so one bad binding doesn't hide the next.
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Rooms/Cellar: Room/A, Door.Moved: there is no object for \"../C:Open\""),
                                      HasSubstr("no component there has an operation for \"../B:Close\"")));
}
