/*
 * Checks how lists of options are run on a thing in a room, and how they become buttons for the
 * player. The steps and pages made here write their names into one shared list, and the tests
 * compare that list with the order they expect. The fixture builds the least world that the
 * runners need: a record, a hero and a chest. Steps are entered either directly, through
 * TriggerOpts or by the callback of an option.
 */
#include "core/helpers/OperationViewData.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "events/dice/SkillContent.h"
#include "events/talk/BranchContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/records/RecordHelper.h"
#include "model/records/UnitRecordData.h"
#include "model/saves/GameWorldRecord.h"
#include "tests/Panels.h"
#include "ui_explore/talk/UIMapEventPanel.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Shared by all steps and pages. The fixture empties it for each test, and a test that looks at
// several runs empties it in between.
std::vector<std::string> steps;

class Step final : public BaseOption
{
public:
    explicit Step(std::string name, bool canEnter = true) : _name(std::move(name)), _canEnter(canEnter) {}
    Task<> Run(Ref<MapUnitElement>) override
    {
        // The name is written before the wait, so a step that fails afterwards is listed too. The
        // failure comes one frame later, when the runner is already waiting for it.
        steps.push_back(_name);
        co_await NextFrame();
        if (_name == "stumble")
            throw std::runtime_error("over the cat");
    }
    bool CheckEnter(const Ref<MapUnitElement>&) override { return _canEnter; }

private:
    std::string _name;
    bool _canEnter;
};

// Runs another step, and has something to do after it.
class Leads final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement> element) override
    {
        co_await Make<Step>("led")->Enter(element, true);
        // This leaves a time in which the inner step is over and the outer one isn't.
        co_await Seconds(1);
    }
};

class Grows final : public BaseOption
{
public:
    // This is the list that the step itself stands in, so the two keep each other alive until the
    // list is cleared.
    std::shared_ptr<std::vector<Ref<IOptionFunction>>> List;
    Task<> Run(Ref<MapUnitElement>) override
    {
        // Adding may move the vector's storage while the list is being run, so the runner can't
        // keep an iterator or a reference to an element across a step.
        List->push_back(Make<Step>("added"));
        return {};
    }
};

class Never final : public BaseBranchCheck
{
public:
    bool IsReach(const Ref<MapUnitElement>&) override { return false; }
};

class Pages final : public UIMapEventPanel
{
public:
    using UIMapEventPanel::ShowSessionContent;
    // The using line above keeps the other overloads visible, which this one would hide. A page
    // without text would throw here.
    Task<> ShowSessionContent(Ref<ShowContent> content) override
    {
        steps.push_back("page " + content->ShowStrs.at(0));
        return {};
    }
};

} // namespace

// A thing in a room, and a world around it.
class ScriptTest : public Game
{
protected:
    ScriptTest()
    {
        steps.clear();
        auto world = SceneObject::Create("World");
        Record = world->Add<GameWorldRecord>();
        // The runners look up the hero and the record through GameWorld, so both are set before a
        // step is entered.
        GameWorld::Instance()->WorldRecord = Record;
        Hero = SceneObject::Create("Hero", world)->Add<HeroRoleModel>();
        Record->HeroModel = Hero;
        Node = SceneObject::Create("Chest", world)->Add<MapNodeElement>();
        Finish(Node->Install(nullptr));
    }

    Ref<GameWorldRecord> Record;
    Ref<HeroRoleModel> Hero;
    Ref<MapNodeElement> Node;
};

TEST_F(ScriptTest, AStepHoldsTheHeroAndItsFailureIsNobodyElses)
{
    // The first step begins within this call, so the hero is already held when it returns. The
    // null in second place is reported with its index, 1, and neither it nor the failure keeps
    // "rise" from running.
    auto list =
        BattleHelper::TriggerOpts(std::vector<Ref<BaseOption>>{Make<Step>("stumble"), nullptr, Make<Step>("rise")}, Node);
    EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::Action);
    EXPECT_EQ(Record->CurrentTriggerNode, Ref<MapUnitElement>(Node));
    Finish(std::move(list));
    EXPECT_THAT(steps, ElementsAre("stumble", "rise"));
    EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::None);
    EXPECT_FALSE(Record->CurrentTriggerNode);
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("over the cat"), "Chest的配置为空1"));

    // After half a second the inner step is over, but the outer one still waits. The hero may be
    // let go only by the step that took him, or he could walk off in the middle.
    auto leading = Make<Leads>()->Enter(Node, true);
    Seconds(0.5f);
    EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::Action) << "the inner step took him along";
    Finish(std::move(leading));
    EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::None);

    // A hero who is already busy with something else is found in the same state afterwards.
    Hero->CurrentPlayerState = EPlayerState::Move;
    Finish(Make<Step>("walk")->Enter(Node, true));
    EXPECT_EQ(Hero->CurrentPlayerState, EPlayerState::Move);
}

TEST_F(ScriptTest, TheListIsReadAsItRuns)
{
    auto list = std::make_shared<std::vector<Ref<IOptionFunction>>>();
    auto grows = Make<Grows>();
    grows->List = list;
    list->push_back(grows);
    // The list has one step when this begins. The one added on the way runs as well, so the end of
    // the list has to be looked up anew after each step.
    Finish(BattleHelper::TriggerOpts(list, Node));
    EXPECT_THAT(steps, ElementsAre("added"));
    // The list holds the step and the step holds the list; clearing it lets both be freed.
    list->clear();

    // The hero dies between two steps.
    steps.clear();
    auto running = BattleHelper::TriggerOpts(std::vector<Ref<BaseOption>>{Make<Step>("a"), Make<Step>("b")}, Node);
    // Step "a" has begun and waits for its frame, so it is finished. The state is looked at again
    // before "b", which doesn't run.
    GameWorld::Instance()->GameworldState = EGameworldState::HeroDead;
    Finish(std::move(running));
    EXPECT_THAT(steps, ElementsAre("a"));
}

TEST_F(ScriptTest, AButtonRunsAllStepsIfOneCanBeEntered)
{
    std::vector<OptionViewData> options;
    GameHelper::GetOption(std::vector<Ref<BaseOption>>{nullptr, Make<Step>("shut", false)}, "", "", Node, options);
    EXPECT_THAT(options, IsEmpty());
    // One step that can be entered is enough for the button. Pressing it runs them all, even
    // "shut", which would refuse on its own.
    GameHelper::GetOption(std::vector<Ref<BaseOption>>{Make<Step>("shut", false), Make<Step>("open")}, "", "old", Node,
                          options);
    ASSERT_EQ(options.size(), 1u);
    EXPECT_EQ(options[0].OptionDes.FirstDes, "old");
    Finish(options[0].Callback());
    EXPECT_THAT(steps, ElementsAre("shut", "open"));
}

TEST_F(ScriptTest, ChecksAreOfferedUntilTheyAreUsedUp)
{
    auto content = Make<SkillContent>();
    content->SetIdentity(5);
    // The list is new at each call, so the counts don't add up. The content is captured by
    // reference, and changes to it count at the next call.
    auto Offered = [&] {
        std::vector<OptionViewData> options;
        GameHelper::GetOption(std::vector<Ref<SkillContent>>{nullptr, content}, Node, options);
        return options.size();
    };
    EXPECT_EQ(Offered(), 1u);
    // The record is kept under the identity of the content, here 5, and marks it as used on this
    // node. IsDouble offers it in spite of that, but a check that isn't reached still hides it.
    RecordHelper::SaveRecord("5", ERecordType::Element, Node);
    EXPECT_EQ(Offered(), 0u);
    content->IsDouble = true;
    EXPECT_EQ(Offered(), 1u);
    content->Checks.push_back(Make<Never>());
    EXPECT_EQ(Offered(), 0u);
}

TEST_F(ScriptTest, AChoiceLeadsToThePageBehindItUnlessThatHasAName)
{
    StandIn<Pages>();
    auto branch = Make<BranchContent>();
    for (auto text : {"first", "second", "third"}) {
        branch->Contents.push_back(Make<ShowContent>());
        branch->Contents.back()->ShowStrs = {text};
    }
    branch->Contents[2]->Id = "named";
    auto choice = Make<OptionData>();
    choice->Funcs = {nullptr, Make<Step>("say")};
    // The page is the one on which the choice stands. The steps are returned as a copy, since the
    // next call clears them.
    auto Take = [&](int page) {
        steps.clear();
        std::vector<OptionViewData> options;
        GameHelper::GetOption({choice, nullptr}, branch, branch->Contents[page], Node, options);
        Finish(options.at(0).Callback());
        return steps;
    };
    // From page 0 the next one, "second", has no Id and is shown after the steps. From page 1 the
    // next is "named", so nothing follows.
    EXPECT_THAT(Take(0), ElementsAre("say", "page second"));
    EXPECT_THAT(Take(1), ElementsAre("say"));
    // An option that switches the content chooses the page itself, so the one behind isn't opened,
    // even from page 0.
    choice->Funcs.push_back(Make<SwitchContentOption>());
    EXPECT_THAT(Take(0), ElementsAre("say"));
    EXPECT_THAT(Errors(), testing::Each("Chest的配置为空0"));
}
