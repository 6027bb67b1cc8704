/*
 * Saves a tree of objects as a value, builds it again and checks that state, order and references
 * survive. MakeWorld() makes a world with moved, destroyed and switched-off parts and with
 * references across rooms; ExpectWorld() states what must come back and what must stay away. The
 * tests send that world through a new process, through a second save, and into templates that have
 * changed meanwhile. A SavedTree builds its objects when it is constructed, but their hooks wait
 * for Enter().
 */
#include "engine/scene/SavedTree.h"
#include "engine/data/Classes.h"
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
#include "engine/files/SaveFiles.h"
#include "tests/Game.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class Note : public Object
{
public:
    std::string Text;
    // Weak because a note may answer itself, as the letter in MakeWorld() does; a counted
    // reference would then keep it alive for good.
    Weak<Note> Answer;
    void Describe(Fields& f) override
    {
        f("Text", Text);
        f("Answer", Answer);
    }
};

class SignedNote : public Note
{
public:
    int Seal = 0;
    void Describe(Fields& f) override
    {
        // The base describes its fields first. Without this call a signed note would lose its Text
        // and Answer when saved.
        Note::Describe(f);
        f("Seal", Seal);
    }
};

class Book : public DataAsset
{
public:
    std::vector<Ref<Note>> Notes;
    void Describe(Fields& f) override { f("Notes", Notes); }
};

// Somebody in a room.
class Dweller : public Component
{
public:
    int Hp = 10;
    std::string Authored = "-";
    Ref<Transform> Hand;
    Weak<Dweller> Friend;
    Weak<SceneObject> Lamp;
    std::vector<Ref<Note>> Bag;
    OrderedMap<std::string, Ref<Note>> Letters;
    Ref<Note> Newest;
    Ref<Book> Diary;
    Weak<Book> Read;
    // Not described, so never saved. It keeps the Hp that OnCreated() saw: -7 after loading proves
    // that the fields were filled before the hook ran, and 0 that the hook hasn't run yet.
    int HpWhenCreated = 0;

    void Describe(Fields& f) override
    {
        Component::Describe(f);
        f("Hp", Hp);
        // The member hides the flag of the same name, hence the leading colons.
        f("Authored", Authored, ::Authored);
        f("Friend", Friend);
        f("Lamp", Lamp);
        f("Bag", Bag);
        f("Letters", Letters);
        f("Newest", Newest);
        f("Diary", Diary);
        f("Read", Read);
        // Bound by name to the child "Hand", which the first unit alone has. After loading it must
        // lead to the hand in the same room.
        f.Bind("Hand", Hand, false);
    }
    void OnCreated() override { HpWhenCreated = Hp; }
};

REGISTER_CLASS(Note);
REGISTER_CLASS(SignedNote);
REGISTER_CLASS(Book);
REGISTER_CLASS(Dweller);

// Nobody has registered her.
class Stranger : public Component
{
};

class SavedTreeTest : public Game
{
protected:
    SavedTreeTest()
    {
        Resources::Give("World.json", R"({"Children": [{"Name": "Map", "Active": false}]})");
        // Three siblings share the name Unit, so a name alone doesn't tell which one is meant; the
        // place of the second one is written "Design/Unit#1".
        Resources::Give("Room.json", R"({"Children": [
            {"Name": "Design", "Children": [
                {"Name": "Unit", "Dweller": {"Authored": "first"}, "Children": [{"Name": "Hand"}]},
                {"Name": "Unit", "Dweller": {"Authored": "second", "Hp": 5}},
                {"Name": "Unit", "Dweller": {}}]},
            {"Name": "Art", "Children": [{"Name": "Lamp"}]}]})");
        Resources::Give("Effect.json", R"({"Dweller": {}})");
        Resources::Give("Book.json", R"({"$type": "Book", "Notes": [{"Text": "bound"}]})");
    }

    static Ref<SceneObject> MakeWorld()
    {
        auto world = Template::Load("World")->Create();
        auto map = world->Find("Map");
        auto hero = SceneObject::Create("灯 keeper", map);
        // The hero comes from no template and is marked as saved by hand. The effect put under him
        // below gets no such mark, and ExpectWorld() finds him without children.
        hero->SetSaved(true);
        auto heart = hero->Add<Dweller>();
        auto cellar = Template::Load("Room")->Create(map), attic = Template::Load("Room")->Create(map);
        for (auto& room : {cellar, attic}) {
            room->SetSaved(true);
            // Art is left out of the save and comes back from the template. A reference from a
            // saved unit to the lamp in it must still find its target.
            room->Find("Art")->SetSaved(false);
        }
        Template::Load("Effect")->Create(hero);

        auto design = cellar->Find("Design");
        auto first = design->Children()[0]->Get<Dweller>(), second = design->Children()[1]->Get<Dweller>();
        // The cellar loses its third unit here and its second in the next line, which leaves one;
        // the attic grows from three to four.
        design->Children()[2]->Destroy();
        second->Owner()->SetParent(attic->Find("Design"));
        second->Owner()->SetSiblingIndex(0);
        second->SetEnabled(false);
        second->Owner()->Trans()->SetLocalPosition({1, 2, 3});
        second->Owner()->Trans()->SetLocalAngles({0, 180, 0});
        // The newcomer took index 0, so index 1 is the attic's own first unit.
        attic->Find("Design")->Children()[1]->SetActive(false);

        auto letter = Make<SignedNote>();
        letter->Seal = 3;
        letter->SetIdentity(-12345);
        // The letter refers to itself, and the bag, the map and Newest share it. It must come back
        // as one object and not as several equal ones.
        letter->Answer = letter;
        first->Bag = {letter, nullptr, Make<Note>()};
        first->Bag[2]->Answer = letter;
        first->Friend = second;
        first->Lamp = attic->Find("Art/Lamp");
        // Closes a ring: first knows second, second knows heart, heart knows first. Whatever order
        // they are built in, some reference points to one that isn't there yet.
        second->Friend = heart;
        heart->Hp = -7;
        heart->Friend = first;
        heart->Newest = letter;
        // "z" goes in before "a", so that a map which sorted its keys on the way would be noticed.
        heart->Letters["z"] = letter;
        heart->Letters["a"] = nullptr;
        heart->Read = heart->Diary = Resources::Load<Book>("Book");
        return world;
    }

    static void ExpectWorld(const Ref<SceneObject>& world)
    {
        // A failed ASSERT leaves this function at once, which keeps the lines after it from
        // reading children that aren't there.
        ASSERT_TRUE(world);
        auto map = world->Find("Map");
        ASSERT_EQ(map->Children().size(), 3);
        EXPECT_FALSE(map->IsActive());
        auto hero = map->Children()[0], cellar = map->Children()[1], attic = map->Children()[2];
        EXPECT_EQ(hero->Name(), "灯 keeper");
        EXPECT_THAT(hero->Children(), IsEmpty());
        auto heart = hero->Get<Dweller>();
        EXPECT_EQ(heart->Hp, -7);
        EXPECT_EQ(heart->HpWhenCreated, -7);
        ASSERT_EQ(cellar->Find("Design")->Children().size(), 1);
        auto first = cellar->Find("Design/Unit")->Get<Dweller>();
        auto upstairs = attic->Find("Design")->Children();
        ASSERT_EQ(upstairs.size(), 4);
        auto second = upstairs[0]->Get<Dweller>();
        EXPECT_FALSE(upstairs[1]->IsActive());
        EXPECT_EQ(second->Authored, "second");
        EXPECT_EQ(second->Hp, 5);
        EXPECT_FALSE(second->Enabled());
        // The place still names where the unit stood in its template, although it now lives in
        // another room and at another index.
        EXPECT_EQ(second->Owner()->PlaceInTemplate(), "Design/Unit#1");
        EXPECT_EQ(second->Trans()->LocalPosition(), Vec3(1, 2, 3));
        EXPECT_EQ(second->Trans()->LocalAngles(), Vec3(0, 180, 0));
        EXPECT_EQ(first->Hand, cellar->Find("Design/Unit/Hand")->Trans());
        EXPECT_EQ(first->Friend, second);
        EXPECT_EQ(second->Friend, heart);
        EXPECT_EQ(heart->Friend, first);
        EXPECT_EQ(first->Lamp, attic->Find("Art/Lamp"));

        ASSERT_EQ(first->Bag.size(), 3);
        // The bag holds plain Note references, so the cast also checks that the letter's own class
        // was restored.
        auto letter = Cast<SignedNote>(first->Bag[0]);
        EXPECT_EQ(letter->Seal, 3);
        EXPECT_EQ(letter->Identity(), -12345);
        EXPECT_EQ(letter->Answer, letter);
        EXPECT_EQ(first->Bag[1], nullptr);
        EXPECT_EQ(first->Bag[2]->Answer, letter);
        EXPECT_EQ(heart->Newest, letter);
        ASSERT_EQ(heart->Letters.Count(), 2);
        EXPECT_EQ(heart->Letters.EntryAt(0).second, letter);
        EXPECT_EQ(heart->Letters.EntryAt(1), (std::pair<std::string, Ref<Note>>("a", nullptr)));
        // Equal references, not equal contents: the book must be the loaded asset itself and no
        // copy out of the save.
        EXPECT_EQ(heart->Diary, Resources::Load<Book>("Book"));
        EXPECT_EQ(heart->Read, heart->Diary);
    }
};

TEST_F(SavedTreeTest, AWorldComesBackInANewProcessAsItWas)
{
    // The body runs in two processes. The first saves the world and starts the program again; the
    // second takes this branch and has nothing but the save to build from.
    if (IsNextStart())
        return ExpectWorld(SavedTree(SaveFiles::Load("World", "WorldRecord")).Enter());
    Forget(SaveFiles::Save("World", "WorldRecord", SavedTree::Write(MakeWorld())));
    StartAgain();
}

TEST_F(SavedTreeTest, IsTheSameAfterAnyNumberOfLoads)
{
    auto first = SavedTree::Write(MakeWorld());
    auto world = SavedTree(first).Enter();
    // Children 1 and 2 are the rooms, after the hero at 0. Their Art gets the same mark as in
    // MakeWorld(), so that both saves leave out the same parts and can be compared as text.
    for (auto room : {1, 2})
        world->Find("Map")->Children()[room]->Find("Art")->SetSaved(false);
    auto second = SavedTree::Write(world);
    EXPECT_EQ(first.Print(true), second.Print(true));
    ExpectWorld(SavedTree(second).Enter());
}

TEST_F(SavedTreeTest, NothingHappensBeforeItEnters)
{
    auto value = SavedTree::Write(MakeWorld());
    auto roots = Scene::Roots().size();
    {
        SavedTree saved(value);
        // Frames pass without Enter(), and no hook may run in them. Dropping the saved tree
        // afterwards must leave no new root in the scene.
        Frames(2);
        EXPECT_EQ(saved.Root()->Find("Map")->Children()[0]->Get<Dweller>()->HpWhenCreated, 0);
    }
    EXPECT_EQ(Scene::Roots().size(), roots);
}

TEST_F(SavedTreeTest, WhatNoLongerFitsIsLeftOut)
{
    auto value = SavedTree::Write(MakeWorld());
    // Drops what was loaded, so that the names below lead to the changed templates.
    Resources::Close();
    Resources::Give("World.json", R"({"Children": [{"Name": "Map"}]})");
    // Unit is now the second child but still the first of its name, so "Design/Unit" fits. Its
    // Dweller is gone from the template and has to come from the save. For "Design/Unit#1" there
    // is no place any more, which is reported while the rest loads.
    Resources::Give("Room.json", R"({"Children": [{"Name": "Design", "Children": [{"Name": "New"}, {"Name": "Unit"}]}]})");
    auto world = SavedTree(value).Enter();
    auto rooms = world->Find("Map")->Children();
    ASSERT_EQ(rooms.size(), 3);
    EXPECT_EQ(rooms[1]->Find("Design")->Children().size(), 2);
    EXPECT_EQ(rooms[1]->Find("Design/Unit")->Get<Dweller>()->Hp, 10);
    EXPECT_THAT(Errors(), Contains(HasSubstr("Design/Unit#1")));

    // Nothing at all, a template that can't be found, and a list that is a number with an index
    // beyond it: each gives a tree that tests false instead of failing halfway.
    EXPECT_FALSE(SavedTree(Value()));
    EXPECT_FALSE(SavedTree(Value::Parse(R"({"Pieces": [{"Template": "Nowhere"}], "Root": {"Piece": 0}})")));
    EXPECT_FALSE(SavedTree(Value::Parse(R"({"Pieces": 5, "Root": {"Piece": 7, "Children": [{}]}})")));
    Errors();
}

TEST_F(SavedTreeTest, SaysWhomItCantKeep)
{
    auto object = SceneObject::Create("Cellar");
    object->Add<Stranger>();
    // An unregistered class can't be built again by name, so the error must say which class it is
    // and on which object it sits.
    SavedTree::Write(object);
    EXPECT_THAT(Errors(),
                testing::ElementsAre(testing::AllOf(testing::HasSubstr("Stranger"), testing::HasSubstr("Cellar"))));
}

} // namespace
