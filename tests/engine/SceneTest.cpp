/*
 * Checks when components get their hooks, and that the tree holds together when hooks change it.
 * Probe writes each hook to the shared list said and then does what the test placed in it. Said()
 * hands over the list and empties it, so an expectation covers what happened since the last one.
 * Many tests move, create or destroy objects from inside a hook, while the engine is still at work
 * on the same tree.
 */
#include "engine/data/Classes.h"
#include "engine/data/Value.h"
#include "engine/scene/TemplatePool.h"
#include "tests/Game.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> said;

std::vector<std::string> Said() { return std::exchange(said, {}); }

// Tells its hooks, and does in them what a test asks for.
struct Probe : Component
{
    std::function<void(Probe&)> Created, Enabled, Disabled, Destroyed;

    void OnCreated() override { Tell("created", Created); }
    void OnEnabled() override { Tell("enabled", Enabled); }
    void OnStarted() override { Tell("started", nullptr); }
    void OnDisabled() override { Tell("disabled", Disabled); }
    void OnDestroyed() override { Tell("destroyed", Destroyed); }

    void Tell(const char* hook, const std::function<void(Probe&)>& then)
    {
        // Written before the action runs, so hooks that the action sets off come later in the
        // list, and an action that throws still leaves its line.
        said.push_back(Name() + " " + hook);
        if (then)
            then(*this);
    }
};

struct OverlayTaker : Component
{
    // Takes a child away while the tree it was made with is still waking up.
    void OnCreated() override { Owner()->Find("overlay")->SetParent(nullptr); }
};
REGISTER_CLASS(OverlayTaker);

// Global because Hatching is built from a template, where a test can't hand it the pool. While it
// is null, Hatching spawns nothing.
Ref<TemplatePool> nest;

struct Hatching : Component
{
    void OnCreated() override
    {
        for (int i = 0; nest && i < 20; ++i)
            nest->Spawn(Template::From(Value::Parse("{}"), "egg"));
    }
};
REGISTER_CLASS(Hatching);

class SceneTest : public Game
{
protected:
    SceneTest() { said.clear(); }

    Ref<Probe> Put(const std::string& name, const ParentOrRoot& parent = nullptr)
    {
        auto probe = SceneObject::Create(name, parent)->Add<Probe>();
        // Forgets the hooks of the creation, so that tests see what they cause themselves.
        said.clear();
        return probe;
    }
};

} // namespace

TEST_F(SceneTest, HooksRunInOrder)
{
    auto lamp = SceneObject::Create("lamp");
    lamp->SetActive(false);
    lamp->Add<Probe>();
    // An inactive object is created but not enabled; it is started in a later frame, once it is
    // active.
    EXPECT_THAT(Said(), ElementsAre("lamp created"));
    lamp->SetActive(true);
    EXPECT_THAT(Said(), ElementsAre("lamp enabled"));
    Frames(2);
    EXPECT_THAT(Said(), ElementsAre("lamp started"));
    lamp->DestroyLater();
    // Asking twice must destroy once, and the lamp stays valid until the frame runs.
    lamp->DestroyLater();
    EXPECT_TRUE(lamp);
    Frames();
    EXPECT_FALSE(lamp);
    EXPECT_THAT(Said(), ElementsAre("lamp disabled", "lamp destroyed"));
}

// Rows go back to their pool when their list closes, and take their places in the list with them.
TEST_F(SceneTest, ChildrenMayMoveWhileTheirParentIsSwitched)
{
    auto list = SceneObject::Create("list"), store = SceneObject::Create("store");
    auto first = Put("first", list), second = Put("second", list);
    // The store is active, so the first probe is enabled again as soon as it arrives there. The
    // walk over the list's children must still reach the second, though the list just became
    // shorter.
    first->Disabled = [&](Probe& self) { self.Owner()->SetParent(store); };
    list->SetActive(false);
    EXPECT_FALSE(second->IsRunning());
    EXPECT_TRUE(first->IsRunning());
    EXPECT_THAT(Said(), ElementsAre("first disabled", "first enabled", "second disabled"));
    // The action refers to a local variable of this test and would be called again when the scene
    // is torn down.
    first->Disabled = nullptr;
}

TEST_F(SceneTest, AChildTakenOutBeforeItsTurnWakesToo)
{
    auto panel = Template::From(Value::Parse(R"({"Children": [{"Name": "overlay"}], "OverlayTaker": {}})"), "panel");
    panel->Create();
    EXPECT_TRUE(Find("overlay")->IsActiveInTree());
}

TEST_F(SceneTest, AnythingMayBeDestroyedInAHook)
{
    // The child asks for its parent's end while it goes itself, and nobody else holds the parent.
    auto child = Put("child", SceneObject::Create("parent"));
    // The parent's end reaches the child a second time, yet each of its hooks may run just once.
    child->Disabled = [](Probe& self) { self.Owner()->Parent()->Destroy(); };
    child->Owner()->Destroy();
    EXPECT_THAT(Said(), ElementsAre("child disabled", "child destroyed"));

    auto brief = SceneObject::Create("brief");
    // Made by hand, because Created must be set before the component is added; Put() would run the
    // hook first. Destroyed that early, the object is neither enabled nor disabled.
    auto probe = Make<Probe>();
    probe->Created = [](Probe& self) { self.Owner()->Destroy(); };
    brief->Add(probe, HooksOf<Probe>());
    EXPECT_FALSE(brief);
    EXPECT_THAT(Said(), ElementsAre("brief created", "brief destroyed"));

    // What a dying object is given goes with it.
    auto late = Put("late");
    Ref<Probe> ghost;
    // The ghost is put under an object that is already going. It is created and destroyed but
    // never enabled.
    late->Destroyed = [&](Probe& self) { ghost = SceneObject::Create("ghost", self.Owner())->Add<Probe>(); };
    late->Owner()->Destroy();
    EXPECT_FALSE(ghost);
    EXPECT_THAT(Said(), ElementsAre("late disabled", "late destroyed", "ghost created", "ghost destroyed"));
}

TEST_F(SceneTest, NothingStandsUnderWhatIsGone)
{
    auto gone = Put("gone"), stone = Put("stone");
    auto object = gone->Owner();
    object->Destroy();
    // Counted before the failing calls: an object that can't get its parent must not be left
    // behind as a root.
    const auto roots = Scene::Roots().size();
    auto pebble = Template::From(Value::Parse("{}"), "pebble");
    EXPECT_THROW(SceneObject::Create("moss", object), MissingObject);
    EXPECT_THROW(stone->Owner()->SetParent(object), MissingObject);
    EXPECT_THROW(pebble->Create(object), MissingObject);
    EXPECT_THROW(pebble->Create(gone.Raw()->Owner()), MissingObject) << "whoever was destroyed has no owner any more";
    EXPECT_EQ(Scene::Roots().size(), roots);
}

TEST_F(SceneTest, AFailingHookCostsNobodyElseAnything)
{
    auto list = SceneObject::Create("list");
    auto first = Put("first", list), second = Put("second", list);
    first->Disabled = first->Destroyed = [](Probe&) { throw std::runtime_error("broken"); };
    list->Destroy();
    // Children are disabled from first to last and destroyed from last to first. The first probe
    // throws in both hooks, which gives two errors and costs the second none of its own.
    EXPECT_THAT(Said(), ElementsAre("first disabled", "second disabled", "second destroyed", "first destroyed"));
    EXPECT_EQ(Errors().size(), 2);
}

// A row that wakes up fills itself from the pool that it came from.
TEST_F(SceneTest, ACopyMaySpawnOthersWhileItWakes)
{
    nest = SceneObject::Create("pool")->Add<TemplatePool>();
    // Waking the bird spawns twenty eggs from the same pool while the outer Spawn() is still under
    // way. Eggs have no Hatching, so it ends there: 1 + 20 = 21 children, and the pool must still
    // know the bird.
    auto copy = nest->Spawn(Template::From(Value::Parse(R"({"Hatching": {}})"), "bird"));
    EXPECT_TRUE(nest->IsSpawned(copy));
    EXPECT_EQ(nest->Owner()->Children().size(), 21);
    // The global would otherwise keep its hold on the pool after the test.
    nest = nullptr;
}
