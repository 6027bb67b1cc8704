#pragma once

#include "core/objects/Singleton.h"
#include "engine/base/Event.h"
#include "engine/task/Task.h"
#include "services/Kinds.h"

// What the publisher gave this build, from the settings HOLLOWMERE_CHANNEL and so on of CMake.
struct PublisherSettings
{
    ChannelType Channel = ChannelType::None;
    std::string MerchantId, AppId, ServerId, ServerName;
    std::string AppKey; // for the publisher's own library only: never to a log or the screen

    static PublisherSettings OfBuild();
};

// The account of whoever plays, where a store wants one. Without a channel nothing here asks for anything.
class SDKManager final : public Singleton<SDKManager>
{
public:
    static constexpr bool AutoCreate = true;
    static constexpr const char* LUMORA_ROLE_ID_KEY = "LUMORA_ROLE_ID_KEY";

    // Read when the manager is created.
    inline static PublisherSettings Settings = PublisherSettings::OfBuild();

    ChannelType CurChannel = ChannelType::None;
    bool IsInit = false;
    // From a login until whoever tears the game down after a logout takes it back.
    bool IsSDKLoginFinish = false;
    bool EnableDebug = false;
    std::string Uid, UserName;
    // The account is gone: back to the beginning.
    Event<> LoggedOut;

    void Initialize() override;

    // Asks for a login; IsSDKLoginFinish tells when there is one.
    Task<> SKDLogin();
    // Tells the publisher who plays.
    Task<> AfterSDKLogin();

    void OnLoginSuccess(const std::string& uid, const std::string& username);
    void OnLoginFail(int64_t code);
    void OnQuit();

private:
    Task<> _LumoraLogin();
    Task<> _LumoraCreateRole(std::string uid);
};
