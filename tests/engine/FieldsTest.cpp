/*
 * Takes objects through their Describe methods in both directions: as saves written to text and
 * read back, and as templates built into scene objects. Diary has fields of many kinds for the
 * first part, while Lamp logs its hooks and holds references into its own tree for the second.
 * Files are given in memory and must be there before the Load that names them. The last tests
 * check the arithmetic of transforms and rectangles; they do without the Game fixture and
 * therefore close the scene themselves.
 */
#include "engine/data/Classes.h"
#include "engine/data/FieldReader.h"
#include "engine/data/FieldWriter.h"
#include "engine/data/Template.h"
#include "engine/data/Value.h"
#include "engine/files/Resources.h"
#include "engine/scene/TemplatePool.h"
#include "engine/task/Time.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Afraid is second in the list but has the value 4, so mixing up position and value would show.
enum class EMood { Calm, Afraid = 4 };
BOOST_DESCRIBE_ENUM(EMood, Calm, Afraid)

namespace {

class Step : public Object
{
public:
    int Power = 1;
    void Describe(Fields& f) override { f("Power", Power); }
};

class LoudStep : public Step
{
public:
    std::string Cry;
    void Describe(Fields& f) override
    {
        Step::Describe(f);
        f("Cry", Cry);
    }
};

struct Charm
{
    float Luck = 0;
    void Describe(Fields& f) { f("Luck", Luck); }
};

class Diary : public DataAsset
{
public:
    std::vector<Ref<Step>> Steps;
    Weak<Step> Favourite;
    Ref<Step> Again;
    OrderedMap<std::string, int> Counts;
    OrderedMap<EMood, Charm> Charms;
    std::optional<Vec3> Place;
    EMood Mood = EMood::Calm;
    Color Ink;
    uint32_t Pages = 3;
    float Weight = 0.1f;
    std::string OnlyAuthored = "-";
    std::string OnlySaved = "-";
    Ref<Diary> Sequel;

    void Describe(Fields& f) override
    {
        f("Steps", Steps);
        f("Favourite", Favourite);
        f("Again", Again);
        f("Counts", Counts);
        f("Charms", Charms);
        f("Place", Place);
        f("Mood", Mood);
        f("Ink", Ink);
        f("Pages", Pages);
        f("Weight", Weight);
        f("OnlyAuthored", OnlyAuthored, Authored);
        f("OnlySaved", OnlySaved, Saved);
        f("Sequel", Sequel);
    }
};

REGISTER_CLASS(Step);
REGISTER_CLASS(LoudStep);
REGISTER_CLASS(Diary);

class FieldsTest : public Game
{
protected:
    // ReadWhole takes the class from "$type". Connect comes after it, once all objects that
    // references may point to have been read.
    static Ref<Diary> Read(EFieldUse use, const std::string& text)
    {
        FieldReader reader(use, "diary");
        auto diary = Cast<Diary>(reader.ReadWhole(Value::Parse(text)));
        reader.Connect();
        return diary;
    }
};

TEST_F(FieldsTest, ASaveBringsEverythingBackAsItWas)
{
    Resources::Give("Books/Second.json", R"({"$type": "Diary", "Pages": 9})");
    auto diary = Make<Diary>();
    auto loud = Make<LoudStep>();
    loud->Cry = "line\n\"quoted\" 灯";
    loud->SetIdentity(-77);
    // The null has to keep its place, or loud would move from index 2 to 1.
    diary->Steps = {Make<Step>(), nullptr, loud};
    // The same object is reached three ways. After reading it must again be one object, not three
    // equal copies.
    diary->Favourite = loud;
    diary->Again = loud;
    // Put in as "z", then "a", so a map that sorts its keys would be noticed.
    diary->Counts["z"] = 1;
    diary->Counts["a"] = 2;
    // 33/34 has no finite decimal form, so the text needs enough digits to give back exactly the
    // same float.
    diary->Charms[EMood::Afraid].Luck = 33.0f / 34;
    diary->Place = Vec3(1, 2, 3);
    diary->Mood = EMood::Afraid;
    diary->Ink = {0, 0.5f, 1, 0.25f};
    // More than 2,147,483,647, the largest signed 32-bit value.
    diary->Pages = 4'000'000'000;
    diary->OnlyAuthored = diary->OnlySaved = "x";
    diary->Sequel = Resources::Load<Diary>("Books/Second");

    auto text = FieldWriter(Saved).WriteWhole(diary).Print(true);
    auto back = Read(Saved, text);

    ASSERT_EQ(back->Steps.size(), 3);
    EXPECT_EQ(back->Steps[1], nullptr);
    auto backLoud = Cast<LoudStep>(back->Steps[2]);
    EXPECT_EQ(backLoud->Cry, loud->Cry);
    EXPECT_EQ(backLoud->Identity(), -77);
    EXPECT_EQ(back->Favourite, back->Steps[2]);
    EXPECT_EQ(back->Again, back->Steps[2]);
    EXPECT_THROW(back->Steps[0]->Identity(), std::logic_error);
    EXPECT_EQ(back->Counts, diary->Counts);
    EXPECT_EQ(back->Counts.EntryAt(0).first, "z");
    EXPECT_EQ(back->Charms.At(EMood::Afraid).Luck, 33.0f / 34);
    EXPECT_EQ(back->Place, diary->Place);
    EXPECT_EQ(back->Mood, EMood::Afraid);
    EXPECT_EQ(back->Ink, diary->Ink);
    EXPECT_EQ(back->Pages, diary->Pages);
    // Both texts were set to "x", but a save leaves out the authored one, which is back at its
    // default.
    EXPECT_EQ(back->OnlyAuthored, "-");
    EXPECT_EQ(back->OnlySaved, "x");
    // The very object that was loaded before, not a second copy read from the file.
    EXPECT_EQ(back->Sequel, diary->Sequel);
    EXPECT_EQ(FieldWriter(Saved).WriteWhole(back).Print(true), text);
}

TEST_F(FieldsTest, FilesMayNameEachOther)
{
    Resources::Give("Books/Day.json", R"({"$type": "Diary", "Sequel": "Books/Night", "Pages": 5})");
    Resources::Give("Books/Night.json", R"({"$type": "Diary", "Sequel": "Books/Day"})");
    // Loading Day asks for Night, which asks for Day again. That second request must get the Day
    // already begun, or the loading would never end.
    auto day = Resources::Load<Diary>("Books/Day"), night = Resources::Load<Diary>("Books/Night");
    EXPECT_EQ(day->Sequel, night);
    EXPECT_EQ(night->Sequel, day);
    EXPECT_EQ(night->Sequel->Pages, 5);
}

TEST_F(FieldsTest, WhatDoesNotFitIsLoggedAndLeftAsItWas)
{
    auto diary = Read(Authored, R"({"$type": "Diary", "Pages": -5, "Weight": "heavy", "Mood": "Bored", "Unknown": 1,
        "Steps": [{"$type": "Ghost"}, {"$type": "Diary"}, {"Power": 8}], "Counts": 3, "Favourite": 99})");
    // A negative number for an unsigned field becomes 0 without a message. The unknown name and
    // the Favourite that leads nowhere are passed over silently as well.
    EXPECT_EQ(diary->Pages, 0);
    EXPECT_EQ(diary->Weight, 0.1f);
    EXPECT_EQ(diary->Mood, EMood::Calm);
    ASSERT_EQ(diary->Steps.size(), 3);
    EXPECT_EQ(diary->Steps[0], nullptr);
    EXPECT_EQ(diary->Steps[1], nullptr);
    // Without "$type" an item gets the declared class of the list, here Step.
    EXPECT_EQ(diary->Steps[2]->Power, 8);
    // The messages come in the order of Diary::Describe, not of the text: Counts before Mood, and
    // Weight last.
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Ghost"), HasSubstr("another class"), HasSubstr("Counts"),
                                      HasSubstr("Bored"), HasSubstr("Weight")));
    // Deep nesting must end in an exception before it can use up the stack.
    EXPECT_THROW(Value::Parse(std::string(100'000, '[')), Value::Broken);
    EXPECT_THROW(Value::Parse("{\"a\": "), Value::Broken);
}

class Lamp : public Component
{
public:
    Ref<Transform> Flame;
    Weak<Lamp> Next;
    int Oil = 0;
    std::vector<std::string> Log;

    void Describe(Fields& f) override
    {
        Component::Describe(f);
        f("Oil", Oil);
        f("Next", Next);
        // The space at the end belongs to the child's name and has to match the template exactly.
        f.Bind("Glass/Flame ", Flame);
    }
    void OnCreated() override { Log.push_back("created"); }
    void OnEnabled() override { Log.push_back("enabled"); }
    void OnStarted() override { Log.push_back("started"); }
    void OnFrame() override { Log.push_back("frame"); }
    void OnLate() override { Log.push_back("late"); }
    void OnDisabled() override { Log.push_back("disabled"); }
    void OnDestroyed() override { Log.push_back("destroyed"); }
};
REGISTER_CLASS(Lamp);

class TemplateTest : public Game
{
protected:
    TemplateTest()
    {
        Resources::Give("Lamp.json", R"({"Name": "Lamp", "Lamp": {"Oil": 5}, "Rect": {"Size": [40, 20]}, "Children": [
            {"Name": "Glass", "Children": [{"Name": "Flame ", "Rect": {"At": [1, 0]}}]}]})");
        // Each entry lies over Lamp and changes just what it names: A keeps Oil at 5 and gains a
        // child, B sets Oil to 1 and switches off the Glass it already has. "../B" starts from the
        // object itself, "/A" from the top of the template.
        Resources::Give("Row.json", R"({"Name": "Row", "Children": [
            {"Name": "A", "Template": "Lamp", "Lamp": {"Next": "../B"}, "Children": [{"Name": "Extra"}]},
            {"Name": "B", "Template": "Lamp", "Active": false, "Lamp": {"Oil": 1, "Next": "/A"},
             "Children": [{"Name": "Glass", "Active": false}]}]})");
    }
};

TEST_F(TemplateTest, LaysOneOverAnotherAndBindsByPath)
{
    auto row = Template::Load("Row")->Create();
    auto a = row->Find("A")->Get<Lamp>(), b = row->Find("B")->Get<Lamp>();
    EXPECT_EQ(a->Oil, 5);
    EXPECT_EQ(b->Oil, 1);
    EXPECT_EQ(a->Next, b);
    EXPECT_EQ(b->Next, a);
    EXPECT_EQ(a->Flame, row->Find("A/Glass/Flame ")->Trans());
    EXPECT_TRUE(row->Find("A/Extra"));
    EXPECT_FALSE(row->Find("B/Glass")->IsActive());
    EXPECT_EQ(a->Owner()->Rect()->Size(), (Vec2{40, 20}));

    // References within the tree must lead to the copy's own objects, not back into the original.
    auto copy = CopyOf(row);
    auto copied = copy->Find("A")->Get<Lamp>();
    EXPECT_NE(copied, a);
    EXPECT_EQ(copied->Next, copy->Find("B")->Get<Lamp>());
    EXPECT_EQ(copied->Flame, copy->Find("A/Glass/Flame ")->Trans());
    EXPECT_EQ(Template::Load("Row")->CreatePart("A/Glass")->Children().size(), 1);
}

TEST_F(TemplateTest, CopiesWhatWasMovedSinceItWasMade)
{
    auto lamp = Template::Load("Lamp")->Create();
    // Flame no longer stands at the path it was bound by, so copying has to follow the reference
    // itself instead of binding by path again.
    lamp->Find("Glass/Flame ")->SetParent(lamp);
    EXPECT_EQ(CopyOf(lamp)->Get<Lamp>()->Flame, Scene::Roots().back()->Find("Flame ")->Trans());
}

// Otherwise it would be seen for a moment where it was made.
TEST_F(TemplateTest, WhatATaskMakesFindsItsPlaceBeforeItIsDrawn)
{
    auto made = std::make_shared<Ref<Lamp>>();
    // The pointer is a parameter and not a capture: the lambda is gone after this statement, while
    // parameters live on in the coroutine's frame.
    Forget([](std::shared_ptr<Ref<Lamp>> made) -> Task<> {
        co_await NextFrame();
        *made = Template::Load("Lamp")->Create()->Get<Lamp>();
    }(made));
    Until([&] { return bool(*made); });
    EXPECT_THAT((*made)->Log, ElementsAre("created", "enabled", "started", "late"));
}

TEST_F(TemplateTest, SaysWhatIsMissing)
{
    Resources::Give("Bare.json", R"({"Name": "Bare", "Lamp": {}})");
    Resources::Give("Ring.json", R"({"Template": "Ring"})");
    EXPECT_FALSE(Template::Load("Bare")->Create());
    EXPECT_THAT(Errors(), ElementsAre(AllOf(HasSubstr("Bare"), HasSubstr("\"Glass/Flame \""))));
    EXPECT_FALSE(Template::Load("Ring"));
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("ring")));
    EXPECT_FALSE(Template::Load("Nowhere"));
    // A creation that failed must leave nothing half-made in the scene.
    EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(TemplateTest, HooksRunInTheirOrder)
{
    auto object = Template::Load("Lamp")->Create();
    auto lamp = object->Get<Lamp>();
    object->SetActive(false);
    Frames();
    // Switched off before its first frame, the lamp hasn't started yet; OnStarted waits for the
    // first frame in which it is active. Each exchange empties the log, so the next check sees
    // just what is new.
    EXPECT_THAT(std::exchange(lamp->Log, {}), ElementsAre("created", "enabled", "disabled"));
    object->SetActive(true);
    Frames();
    EXPECT_THAT(std::exchange(lamp->Log, {}), ElementsAre("enabled", "started", "frame", "late"));
    lamp->SetEnabled(false);
    Frames();
    object->Destroy();
    // Raw() still reaches the log, although the reference itself counts as empty once the object
    // is destroyed. Being disabled already, the lamp isn't told so a second time.
    EXPECT_THAT(lamp.Raw()->Log, ElementsAre("disabled", "destroyed"));
    EXPECT_FALSE(lamp);
    EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(TemplateTest, APoolReusesWhatItGotBackAndForgetsItAfterAWhile)
{
    auto pool = SceneObject::Create("Pool")->Add<TemplatePool>();
    auto first = pool->Spawn(Template::Load("Lamp"));
    auto stranger = SceneObject::Create("Stranger");
    EXPECT_FALSE(pool->Despawn(stranger));
    EXPECT_TRUE(pool->Despawn(first));
    EXPECT_FALSE(pool->Despawn(first));
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(pool->Spawn(Template::Load("Lamp")), first);
    EXPECT_TRUE(first->IsActive());
    pool->Despawn(first);
    // An object that lies unused in the pool is destroyed by then, which empties first.
    Seconds(5.1f);
    EXPECT_FALSE(first);
    EXPECT_TRUE(pool->Spawn(stranger));
}

TEST(TransformTest, KeepsItsPlaceInTheWorld)
{
    auto room = SceneObject::Create("room");
    room->Trans()->SetLocalPosition({10, 0, 0});
    room->Trans()->SetLocalAngles({0, 180, 0});
    auto hero = SceneObject::Create("hero", room);
    hero->Trans()->SetLocalPosition({1, 2, 0});
    // Half a turn about Y makes (1, 2, 0) into (-1, 2, 0), and the room's 10 moves it to (9, 2,
    // 0).
    EXPECT_EQ(hero->Trans()->Position(), Vec3(9, 2, 0));
    hero->SetParent(nullptr, true);
    EXPECT_EQ(hero->Trans()->LocalPosition(), Vec3(9, 2, 0));
    EXPECT_EQ(hero->Trans()->LocalAngles().Y, 180);
    // A parent can't be hung under its own child, which would close a ring.
    EXPECT_THROW(room->SetParent(SceneObject::Create("child", room)), std::logic_error);
    Scene::Close();
}

TEST(TransformTest, RectanglesHangOnTheirParents)
{
    auto screen = SceneObject::CreateRect("screen");
    screen->Rect()->SetSize({640, 360});
    auto panel = SceneObject::CreateRect("panel", screen)->Rect();
    panel->Stretch(10, 20, 30, 40);
    // The margins are left, bottom, right and top: 640 - 10 - 30 = 600 and 360 - 20 - 40 = 300.
    // The unequal margins shift the middle by (10 - 30) / 2 and (20 - 40) / 2, both -10.
    EXPECT_EQ(panel->Size(), (Vec2{600, 300}));
    EXPECT_EQ(panel->Position(), Vec3(-10, -10, 0));
    panel->SetAnchors({1, 1}, {1, 1});
    panel->SetPivot({1, 1});
    panel->SetSize({50, 50});
    panel->SetAnchoredPosition({-5, -5});
    // The screen's upper right corner is at (320, 180), and the panel's own corner hangs 5 inside
    // it. On the larger screen the corner is (400, 200), so the panel follows to (395, 195).
    EXPECT_EQ(panel->Position(), Vec3(315, 175, 0));
    screen->Rect()->SetSize({800, 400});
    EXPECT_EQ(panel->Position(), Vec3(395, 195, 0));
    panel->SetLocalPosition({0, 0, 0});
    EXPECT_EQ(panel->AnchoredPosition(), (Vec2{-400, -200}));
    Scene::Close();
}

} // namespace
