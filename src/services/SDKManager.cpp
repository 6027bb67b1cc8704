/*
 * Links the game to the publisher's accounts. Initialize puts up the component that takes the
 * answers and then asks for init; a login's answer comes back through that component into
 * OnLoginSuccess or OnLoginFail. AfterSDKLogin sends on the Uid and UserName that OnLoginSuccess
 * stored, so it belongs after a successful login. With ChannelType::None, Initialize, SKDLogin and
 * AfterSDKLogin ask for nothing.
 */
#include "services/SDKManager.h"

#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "services/VykCallbackListerner.h"
#include "services/VykSdkInterface.h"

PublisherSettings PublisherSettings::OfBuild()
{
    PublisherSettings settings{.MerchantId = HOLLOWMERE_MERCHANT_ID,
                               .AppId = HOLLOWMERE_APP_ID,
                               .ServerId = HOLLOWMERE_SERVER_ID,
                               .ServerName = HOLLOWMERE_SERVER_NAME,
                               .AppKey = HOLLOWMERE_APP_KEY};
    // The list above leaves Channel out, so it is None until this line.
    ParseEnum(HOLLOWMERE_CHANNEL, settings.Channel);
    return settings;
}

void SDKManager::Initialize()
{
    CurChannel = Settings.Channel;
    if (CurChannel == ChannelType::None)
        return;
    // The listener is in place before init is asked for, so that the answer finds it.
    auto object = SceneObject::Create("VykCallbackListerner");
    object->SetSurvivesScenes();
    object->Add<VykCallbackListerner>();
    VykSdkInterface::init(Settings.MerchantId, Settings.AppId, Settings.ServerId, Settings.AppKey);
}

Task<> SDKManager::SKDLogin()
{
    // The login runs on by itself, so awaiting SKDLogin doesn't wait for an account.
    if (CurChannel != ChannelType::None)
        Forget(_LumoraLogin());
    return {};
}

Task<> SDKManager::_LumoraLogin()
{
    VykSdkInterface::login();
    co_await Seconds(0.5f);
}

Task<> SDKManager::AfterSDKLogin()
{
    if (CurChannel == ChannelType::None)
        co_return;
    GameHelper::MyDebug("AfterSDKLogin----------------", 5);
    VykSdkInterface::notifyZone(Settings.ServerId, Settings.ServerName, Uid, UserName);
    co_await _LumoraCreateRole(Uid);
}

// Takes uid by value, since another login may change Uid during the wait.
Task<> SDKManager::_LumoraCreateRole(std::string uid)
{
    co_await Seconds(0.5f);
    GameHelper::MyDebug("createRole " + uid, 5);
    // Once for each account on a device.
    if (!uid.empty() && Preferences::GetString(LUMORA_ROLE_ID_KEY) == uid)
        co_return;
    Preferences::Set(LUMORA_ROLE_ID_KEY, uid);
    VykSdkInterface::createRole(uid, uid);
}

void SDKManager::OnLoginSuccess(const std::string& uid, const std::string& username)
{
    Uid = uid;
    UserName = username;
    // Set last, when the account that it announces is in place.
    IsSDKLoginFinish = true;
}

void SDKManager::OnLoginFail(int64_t code)
{
    Log::Error("OnLoginFail, code:" + ToText(code));
    // These two pass by themselves; after any other the player has to act.
    if (code == 91001 || code == 6002)
        Forget(_LumoraLogin());
}

void SDKManager::OnQuit() { VykSdkInterface::stopHeartbeat(); }
