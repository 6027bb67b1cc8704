#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Random.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "tests/Panels.h"
#include "tools/workshop/StartInRoom.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"

using testing::AllOf;
using testing::HasSubstr;

// The first evening on the shore of Hollowmere, as somebody plays it: he walks by keys and taps what he wants.
class ShoreTest : public Game
{
protected:
    ShoreTest() { Window::Close(); } // nobody looks, and drawing takes its time
    inline static const std::string Page = "UIMapEventPanel/Anim_Content/Content/Base/";

    void Arrive(const std::string& room)
    {
        Preferences::Set("IsCareTip", 1);
        Preferences::Set("ELanguageType", 1);
        Forget(Scene::Load("First"));
        Finish(StartInRoom(room));
        Seconds(1);
        Random::General() = Random(1); // the same dice each time: even the surest skill fails on a hundred
    }
    Ref<HeroRoleModel> Hero() { return BattleHelper::MapHero(); }
    std::string RoomKey() { return BattleHelper::Record()->CurrentActiveRoomKey; }
    bool Knows(const std::string& key) { return bool(RecordHelper::LoadRecord(key, ERecordType::World, nullptr)); }

    void Steer(EKey back, EKey on, float Vec3::*axis, float target)
    {
        for (int i = 0; i < 400 && std::abs(Hero()->Trans()->Position().*axis - target) > 0.08f; ++i) {
            const EKey key = Hero()->Trans()->Position().*axis < target ? on : back;
            Input::PutKey(key, true);
            Frames();
            Input::PutKey(key, false);
        }
    }
    void WalkTo(float x, float y)
    {
        Steer(EKey::Down, EKey::Up, &Vec3::Y, 0.6f); // along the open floor
        Steer(EKey::Left, EKey::Right, &Vec3::X, x);
        Steer(EKey::Down, EKey::Up, &Vec3::Y, y);
        Seconds(1);
    }
    static bool Says(const SceneObject& object, const std::string& words)
    {
        for (auto& text : object.AllInChildren<Text>())
            if (text->Content().find(words) != std::string::npos)
                return true;
        return false;
    }
    // Whether he is sure to win what he rolls on it, or sure to lose.
    static void Able(EExploreSkill skill, bool is)
    {
        auto found = BattleHelper::HeroData()->FindSkill(skill);
        found->SetValue(is ? InterestSkill::Highest : 0);
        found->AddRatio(is ? 1 : 0);
    }
    // What can be done here: chooses a row, and confirms it if there are several.
    void Do(const std::string& words)
    {
        for (int tap = 0; tap < 2; ++tap) {
            auto list = Find("UIOptionOperationPanel/Anim_Content/Image_BG/Trans_Down/ToggleGroup_Content");
            for (auto& row : list->Children())
                if (row->IsActiveInTree() && Says(*row, words)) {
                    row->SetName("Wanted");
                    Tap("ToggleGroup_Content/Wanted");
                    row->SetName("Row");
                    Seconds(0.6f);
                    break;
                }
            if (!list->IsActiveInTree())
                return;
        }
    }
    bool Sees(const std::string& path)
    {
        auto object = Scene::Find("UIRoot/Canvas/Views/" + path);
        return object && object->IsActiveInTree();
    }
    // Goes on wherever the game waits for a tap, until it asks something or gives him back his feet. All that he reads.
    std::string Read()
    {
        std::string all;
        float still = 0;
        for (int i = 0; i < 600 && still < 1.5f; ++i) {
            Seconds(0.1f);
            still = Hero()->IsEnableControl() ? still + 0.1f : 0;
            if (Sees("UIDicePanel/Anim_Content/Trans_ButtonContent"))
                Tap("Trans_ButtonContent/Button_Continue");
            else if (Sees("UIRoleChangeInfoTipPanel/Anim_Content/Text_ContiueText")) {
                all += ReadText("UIRoleChangeInfoTipPanel") + "\n";
                Tap("UIRoleChangeInfoTipPanel/Anim_Content/Button_CloseBtn");
            } else if (Sees(Page + "Anim_DialogTip")) {
                all += ReadText("UIMapEventPanel") + "\n";
                Tap(Page + "FrontBlack/Image_TriggerSelect");
            } else if (Sees(Page + "TabButtons_SelectBox/Rows"))
                break;
        }
        return all;
    }
    void Answer(const std::string& words)
    {
        for (auto& tab : Find("Base/TabButtons_SelectBox")->AllInChildren<Toggle>())
            if (Says(*tab->Owner(), words)) {
                const std::string name = tab->Owner()->Name();
                tab->Owner()->SetName("Answer");
                Tap("Answer");
                tab->Owner()->SetName(name);
                return;
            }
        ADD_FAILURE() << "nobody asks about " << words;
    }
};

TEST_F(ShoreTest, FindsWhatIsWrongWithTheOil)
{
    Arrive("jetty");
    WalkTo(4.9f, 1.0f);
    Do("Talk");
    EXPECT_THAT(Read(), HasSubstr("You'll be from the county."));
    Answer("Ask about the oil");
    EXPECT_THAT(Read(), HasSubstr("There are still three."));
    EXPECT_TRUE(Knows("met_reuben") && Hero()->IsEnableControl());

    // Lost, and each check only once; the other one is won.
    WalkTo(3.7f, 1.0f);
    Able(EExploreSkill::Scout, false);
    Do("Searching");
    EXPECT_THAT(Read(), HasSubstr("as cans do"));
    EXPECT_FALSE(Knows("oil_watered"));
    Able(EExploreSkill::ScienceTechnology, true);
    WalkTo(2.4f, 0.6f);
    WalkTo(3.7f, 1.0f);
    Do("Science");
    EXPECT_THAT(Read(), HasSubstr("hush"));
    EXPECT_TRUE(Knows("oil_watered"));

    WalkTo(-7.9f, 0.8f);
    Do("Low Street");
    Until([&] { return RoomKey() == "street" && !UILoadingPanel::Instance()->IsOpen; });
    EXPECT_TRUE(Hero()->IsEnableControl());
}

TEST_F(ShoreTest, NightFallsAndSomebodyWalksTheStreet)
{
    Arrive("house");
    WalkTo(3.1f, 1.1f);
    Do("Sleep");
    EXPECT_THAT(Read(), AllOf(HasSubstr("has been warmed"), HasSubstr("whether it is late")));
    EXPECT_TRUE(Knows("shore_night"));

    // The cellar is locked: it costs strength to try, and then it opens.
    Able(EExploreSkill::SleightOfHand, true);
    WalkTo(5.5f, 1.1f);
    const float power = BattleHelper::HeroData()->StagePower;
    Do("Pick the lock");
    Read();
    EXPECT_EQ(BattleHelper::HeroData()->StagePower, power - 1);
    Do("the cellar");
    Until([&] { return RoomKey() == "cellar" && !UILoadingPanel::Instance()->IsOpen; });

    Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("street"), {-8, 0.4f, 0}, false));
    auto guest = BattleHelper::GetTarNpcModel("latecomer");
    ASSERT_TRUE(guest && guest->Owner()->IsActiveInTree());
    const Vec3 place = guest->Trans()->Position();
    Seconds(2);
    EXPECT_NE(guest->Trans()->Position(), place) << "he is on his round";

    // Whoever meets him comes back to the street.
    Hero()->Trans()->SetPosition(guest->Trans()->Position() - Vec3{0.6f, 0, 0});
    Until([&] { return BattleHelper::IsInBattle(); });
    Until([&] { return Hero()->IsEnableControl() && !BattleHelper::IsInBattle(); });
    Until([&] { return !guest->Owner()->IsActive(); });
}

TEST_F(ShoreTest, DiesAndComesHomeAfterASleep)
{
    Arrive("house");
    WalkTo(3.1f, 1.1f);
    Do("Sleep");
    // The story is written down while its script goes on; the player quits before he has read to the end.
    Until([&] { return Sees(Page + "Anim_DialogTip"); });
    Tap(Page + "FrontBlack/Image_TriggerSelect");
    Until([&] { return Knows("shore_night") && Sees(Page + "Anim_DialogTip"); });
    const std::string key = HallWorld::Instance()->CurrentRoleKey;
    Close();

    Preferences::Set("IsCareTip", 1);
    Forget(Scene::Load("First"));
    Until([&] { return Sees("UILoginPanel/Anim_Content"); }, 60);
    HallWorld::Instance()->CurrentModuleId = 1;
    HallWorld::Instance()->CurrentRoleKey = key;
    auto save = SaveManager::Instance()->FindNearistSave(key);
    ASSERT_TRUE(save);
    ASSERT_TRUE(Finish(SaveManager::Instance()->LoadData(save)));
    Seconds(2);
    EXPECT_EQ(RoomKey(), "house");
    EXPECT_TRUE(Knows("shore_night") && Hero()->IsEnableControl());
    WalkTo(-5.5f, 1.1f);
    Do("Low Street");
    Until([&] { return RoomKey() == "street" && !UILoadingPanel::Instance()->IsOpen; });
    EXPECT_TRUE(BattleHelper::GetTarNpcModel("latecomer")->Owner()->IsActiveInTree()) << "it is still night";

    BattleHelper::HeroData()->SetLifeState(ELifeState::Death);
    EXPECT_THAT(Read(), HasSubstr("what time it is"));
    Answer("Thank them");
    Until([&] { return Sees("UIHallPanel/Anim_Content"); }, 60);
    EXPECT_FALSE(GameWorld::HasInstance());
}
