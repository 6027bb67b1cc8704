/*
 * Drives the tools for those who work on the game: the debug panel, its trial actions and the
 * spoken lines. The panel is used like a player would use it, by filling in a row and clicking its
 * button, and the game's state is read afterwards. The speech tests run against a local server
 * that plays both the service giving tokens and the one making sound, and count what it was asked.
 */
#include "core/objects/PoolResManager.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Digest.h"
#include "engine/data/Value.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "model/items/ItemData.h"
#include "services/InputListenerManager.h"
#include "services/TTSVoiceManager.h"
#include "tests/engine/net/LocalServer.h"
#include "tests/events/Script.h"
#include "tools/workshop/AudioHttpsCtrl.h"
#include "tools/workshop/BattleDebugPanel.h"
#include "tools/workshop/DebugActions.h"
#include "ui/UIRoot.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

#include <atomic>
#include <filesystem>

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

// For those who work on the game.
class WorkshopTest : public Script
{
};

TEST_F(WorkshopTest, ThePanelChangesTheGame)
{
    Finish(UIRoot::CreateInstance());
    BattleDebugPanel::CreateDebugPanel();
    Frames(2);
    Press(EKey::Home);
    // Types the value into the named row and clicks its button. The three frames afterwards give
    // the action time to take effect before the caller looks.
    auto press = [&](const std::string& row, const std::string& value) {
        auto found = Find("Content/List/Viewport/Content/" + row);
        found->Find("Input")->Get<InputField>()->SetContent(value);
        found->Find("Button")->Get<Button>()->Click();
        Frames(3);
    };
    auto hero = BattleHelper::HeroData();
    press("增加道具", "2001");
    EXPECT_TRUE(std::ranges::any_of(BattleHelper::HeroInfo()->AllItem(), [](auto& item) { return item->Id == 2001; }));
    // The cell holds the skill's name and its new value, parted by a bar.
    press("修改角色技能点", "Listen|50");
    EXPECT_EQ(hero->FindSkill(EExploreSkill::Listen)->Value(), 50);
    // Input that can't be read has to end up in the error log with the text that was typed, and
    // the panel must still work for the next row.
    press("修改角色技能点", "oops");
    EXPECT_THAT(Errors(), Contains(HasSubstr("oops")));
    press("进入房间", "1");
    EXPECT_EQ(BattleHelper::Record()->CurrentActiveRoomKey, "parlour");
    BattleDebugPanel::DestoryDebugPanel();
    EXPECT_FALSE(BattleDebugPanel::HasInstance());
}

TEST_F(WorkshopTest, FeelingsAndTipsCanBeLookedAt)
{
    Finish(UIRoot::CreateInstance());
    Finish(PoolResManager::CreateInstance());
    Finish(UIScreenTipPanel::CreateInstance());
    InputListenerManager::CreateInstance();
    BattleDebugPanel::CreateDebugPanel();
    Frames(2);
    auto panel = Find("TestDataView")->Get<BattleDebugPanel>();
    // Looks through the bubbles below the pool, where used ones may stay as inactive objects, so
    // it asks whether one is active and not whether one exists.
    auto isShown = [] {
        auto bubbles = PoolResManager::Instance()->Owner()->AllInChildren<UIDialogBoxElement>();
        return std::ranges::any_of(bubbles, [](auto& each) { return each->IsActive; });
    };
    auto hero = BattleHelper::MapHero()->Model;
    hero->Collider = hero->Owner()->GetOrAdd<BoxCollider>();
    // The action is kept as a running task, so the bubble can be seen in the middle of it; after
    // Finish it has to be gone.
    auto feeling = panel->Test2();
    Seconds(1);
    EXPECT_TRUE(isShown());
    Finish(std::move(feeling));
    EXPECT_FALSE(isShown());

    auto tips = panel->Test();
    Seconds(2);
    EXPECT_THAT(ReadText("UIScreenTipPanel"), HasSubstr("关上了门"));
    // Five seconds after the start the second tip must have taken the place of the first.
    Seconds(3);
    EXPECT_THAT(ReadText("UIScreenTipPanel"), HasSubstr("又要开了"));
    Finish(std::move(tips));
}

class SpeechTest : public Game
{
protected:
    SpeechTest()
    {
        // The addresses and keys are set before the first Speak, so the requests go to the local
        // server. A sound file left from an earlier run is removed, or no request would be made at
        // all.
        setenv("HOLLOWMERE_SPEECH_URL", _server.Url.c_str(), true);
        setenv("HOLLOWMERE_SPEECH_APP", "LAMP0001", true);
        setenv("HOLLOWMERE_SPEECH_KEY", "secret", true);
        std::filesystem::remove(File());
    }
    ~SpeechTest() override { std::filesystem::remove(File()); }

    std::string File() const
    {
        return TTSVoiceManager::Instance()->AudioPath() + "/" + TTSVoiceManager::AudioFileName("灯 & 雾", _voice);
    }
    void Speak() { Finish(AudioHttpsCtrl::Instance()->GetSpeakAudio(_voice, "灯 & 雾", nullptr)); }
    // Plays the service, told apart by the start of the request. A request for speech is answered
    // with an address on this same server, and fetching that address falls through to the last
    // line, which returns the sound.
    LocalServer::Answer Answer(const std::string& request)
    {
        if (request.starts_with("POST /author")) {
            ++Tokens;
            // Tokens counts refused requests too. With Refusals at 2, the first and second get
            // "busy" and the third gets the token.
            return Tokens <= Refusals ? LocalServer::Answer{"busy"}
                                      : LocalServer::Answer{R"({"status": 200, "body": {"token": "t0ken"}})"};
        }
        if (request.starts_with("POST /tts/synth")) {
            // The body begins after the empty line that ends the headers, four characters further
            // on.
            Asked = request.substr(request.find("\r\n\r\n") + 4);
            return {R"({"status": 200, "body": {"url": ")" + _server.Url + R"(line"}})"};
        }
        return {_sound};
    }

    std::atomic<int> Tokens = 0, Refusals = 0;
    std::string Asked;
    const std::string _sound = *Files::Read(Folders::Content() + "/Sound/Audio/FX/Drop.ogg");

private:
    SpeakRoleParames _voice;
    // Declared last, so that the members Answer uses are built before the server and destroyed
    // after it.
    LocalServer _server{[this](const std::string& request) { return Answer(request); }};
};

TEST_F(SpeechTest, KeepsWhatTheServiceSays)
{
    Refusals = 2;
    Speak();
    EXPECT_EQ(Files::Read(File()), _sound);
    EXPECT_EQ(Tokens, 3);
    EXPECT_THAT(Asked, HasSubstr("&token=t0ken&")) << "and what is said can't add fields of its own:";
    // The blank, the ampersand and the blank of the spoken text, encoded; a bare ampersand would
    // begin a new field.
    EXPECT_THAT(Asked, HasSubstr("%20%26%20"));
    // Emptied so that the next Speak shows whether the server was asked again.
    Asked.clear();
    Speak();
    EXPECT_EQ(Asked, "") << "it is there already";
    // Without the file the sound has to be made anew, but the count of tokens must stay at 3.
    std::filesystem::remove(File());
    Speak();
    EXPECT_EQ(Tokens, 3) << "a token lasts for a while";
    // Neither the key nor the token may be written to the log.
    const auto log = Lines();
    EXPECT_FALSE(log.empty());
    for (auto& line : log)
        EXPECT_THAT(line, testing::Not(testing::AnyOf(HasSubstr("secret"), HasSubstr("t0ken"))));
}

TEST_F(SpeechTest, GivesUpAfterAWhile)
{
    // More refusals than there are tries: after the fifth it stops, leaves no file and logs an
    // error.
    Refusals = 100;
    Speak();
    EXPECT_EQ(Tokens, 5);
    EXPECT_FALSE(std::filesystem::exists(File()));
    EXPECT_THAT(Errors(), Contains("在线语音加载失败"));
    // Digits and punctuation alone are not worth speaking; a letter or a Chinese character makes
    // the difference.
    EXPECT_TRUE(AudioHttpsCtrl::CanSynth("12 A") && AudioHttpsCtrl::CanSynth("一") && !AudioHttpsCtrl::CanSynth("12, 3!"));
}
