/*
 * Puts a bridge of its own under the SDK, so that each request lands in _calls as text, and plays
 * the other side by handing JSON answers to the callback listener. Open picks a channel and
 * creates the manager, and Answer and Login then stand for what the SDK reports. Settings and
 * bridge are static, so the fixture puts both back for the tests that follow.
 */
#include "services/SDKManager.h"

#include "engine/files/Preferences.h"
#include "services/VykCallbackListerner.h"
#include "services/VykSdkInterface.h"
#include "tests/Game.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class SDKManagerTest : public Game
{
protected:
    SDKManagerTest()
    {
        VykSdkInterface::SetBridge(
            [this](auto&, auto& method, auto& arguments) { _calls.push_back(method + "(" + Join(arguments, ",") + ")"); });
    }
    ~SDKManagerTest() override
    {
        VykSdkInterface::SetBridge(nullptr);
        SDKManager::Settings = PublisherSettings::OfBuild();
    }

    void Open()
    {
        // The settings have to be in place before the manager is created, because it sends them
        // with init at once. The last one is the word that SecretsStaySecret searches for.
        SDKManager::Settings = {ChannelType::Lumora, "1000", "2000", "3000", "Lamp", "hidden"};
        _manager = SDKManager::Instance();
    }
    void Answer(const std::string& message)
    {
        Get<VykCallbackListerner>("VykCallbackListerner")->OnVykSdkCallback(message);
    }
    void Login(const std::string& uid)
    {
        // The data is itself JSON packed into a string, hence the escaped quotes: Login("7")
        // yields an account whose uid is 7.
        Answer(R"({"callbackType": "login", "code": 10010, "data": "{\"uid\":\")" + uid +
               R"(\",\"username\":\"Ann\",\"access_token\":\"hidden\"}"})");
    }
    // What was asked for since the last time, without what is only shown.
    std::vector<std::string> Calls()
    {
        // The condition is asked exactly once for each call, so it can also collect the toasts
        // without storing one twice.
        std::erase_if(_calls, [this](auto& call) {
            bool isToast = call.starts_with("showToast");
            if (isToast)
                _toasts.push_back(call);
            return isToast;
        });
        return std::exchange(_calls, {});
    }

    Ref<SDKManager> _manager;
    std::vector<std::string> _calls, _toasts;
};

TEST_F(SDKManagerTest, WithoutAChannelNobodyIsAsked)
{
    // Open is not called here, so the settings of the build apply. Both steps of the login must
    // still finish.
    auto manager = SDKManager::Instance();
    EXPECT_EQ(manager->CurChannel, ChannelType::None);
    Finish(manager->SKDLogin());
    Finish(manager->AfterSDKLogin());
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(SDKManagerTest, ReportsEachAccountOnce)
{
    Open();
    EXPECT_THAT(Calls(), ElementsAre("init(1000,2000,3000,hidden)"));
    Finish(_manager->SKDLogin());
    EXPECT_THAT(Calls(), ElementsAre("login()"));

    // The last 7 is new again although it was reported before: only the latest account is
    // remembered, so 7, 7, 8, 7 creates a role three times.
    for (auto [uid, isNew] : {std::pair("7", true), {"7", false}, {"8", true}, {"7", true}}) {
        Login(uid);
        EXPECT_TRUE(_manager->IsSDKLoginFinish);
        EXPECT_EQ(_manager->Uid, uid);
        Finish(_manager->AfterSDKLogin());
        std::vector<std::string> expected{"start()", std::string("notifyZone(3000,Lamp,") + uid + ",Ann)"};
        if (isNew)
            expected.push_back(std::string("createRole(") + uid + "," + uid + ")");
        EXPECT_EQ(Calls(), expected);
    }
}

TEST_F(SDKManagerTest, TriesAgainOnlyWhereItHelps)
{
    Open();
    // Drops the init call, so that the counts below hold only what each answer sets off.
    Calls();
    // The first two codes bring one further request each and 5 brings none. Toasts do not count,
    // as Calls takes them out.
    for (auto [code, calls] : {std::pair(91001, 1u), {6002, 1u}, {5, 0u}}) {
        Answer(R"({"callbackType": "login", "code": )" + ToText(code) + R"(, "data": "no"})");
        EXPECT_EQ(Calls().size(), calls) << code;
        EXPECT_THAT(Errors(), ElementsAre("OnLoginFail, code:" + ToText(code)));
    }
    EXPECT_FALSE(_manager->IsSDKLoginFinish);
}

TEST_F(SDKManagerTest, GoesBackWhenTheAccountIsGone)
{
    Open();
    int gone = 0;
    _manager->LoggedOut.Add([&] { ++gone; });
    Answer(R"({"callbackType": "logout", "code": 10010, "data": ""})");
    Answer(R"({"callbackType": "AccountInvalid", "code": 10010, "data": ""})");
    Answer(R"({"callbackType": "AccountInvalid", "code": 1, "data": ""})");
    Answer(R"({"callbackType": "logout", "code": 1, "data": ""})");
    // Both kinds of answer count, but only with code 10010, so two of the four are heard.
    EXPECT_EQ(gone, 2);
}

TEST_F(SDKManagerTest, SecretsStaySecret)
{
    Open();
    Calls();
    // An account is there first, so that an answer that wrongly replaced it would show.
    Login("7");
    // All but the last two carry the word, in data that is cut short, of another type than
    // expected or no JSON at all. An answer that cannot be read must not be quoted either.
    for (
        auto* message : {
            R"({"callbackType": "login", "code": 10010, "data": "{\"access_token\": \"hidden\""})",
            R"({"callbackType": "login", "code": 10010, "data": "hidden"})",
            R"({"callbackType": "login", "code": 3, "data": {"access_token": "hidden"}})",
            R"({"callbackType": "geetestView", "code": 10010, "data": "{\"captcha_type\": \"a\", \"seccode\": \"hidden\"}"})",
            R"({"callbackType": "init", "code": 3, "data": "{\"key\": \"hidden\"}"})",
            R"({"callbackType": "AccountInvalid", "code": 3, "data": "failed: {\"token\": \"hidden"})",
            R"({"callbackType": "nobody", "data": ["hidden"]})",
            R"({"callbackType": "login", "access_token": "hidden)",
            "hidden",
            "{}",
            "[]",
        })
        Answer(message);
    EXPECT_EQ(_manager->Uid, "7") << "an answer without an account changes nothing";
    // Called for its side effect: it moves the new toasts into _toasts, where the loop looks for
    // them.
    Calls();
    for (auto& lines : {_toasts, Lines()})
        for (auto& line : lines)
            EXPECT_THAT(line, Not(HasSubstr("hidden")));
}
