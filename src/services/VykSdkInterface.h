#pragma once

#include <functional>
#include <string>
#include <vector>

// What the publisher's login can be asked for. Its answers come to VykCallbackListerner.
class VykSdkInterface
{
public:
    // Calls a static method of a Java class. The port to Android puts it in; so do tests, which write down what was asked.
    using Bridge = std::function<void(const std::string& className, const std::string& method,
                                      const std::vector<std::string>& arguments)>;
    static void SetBridge(Bridge bridge);

    static void init(const std::string& merchant_id, const std::string& app_id, const std::string& server_id,
                     const std::string& app_key);
    static void login() { callSdkApi("login"); }
    static void notifyZone(const std::string& server_id, const std::string& server_name, const std::string& role_id,
                           const std::string& role_name)
    {
        callSdkApi("notifyZone", {server_id, server_name, role_id, role_name});
    }
    // The other side takes them the other way round.
    static void createRole(const std::string& role_name, const std::string& role_id)
    {
        callSdkApi("createRole", {role_id, role_name});
    }
    static void showToast(const std::string& content) { callSdkApi("showToast", {content}); }
    static void startHeartbeat() { callSdkApi("start"); }
    static void stopHeartbeat() { callSdkApi("stop"); }

    static void getSdkType() { callSdkApi("getSdkType"); }
    static void getChannelId() { callSdkApi("getChannelId"); }
    static void isRealNameAuth() { callSdkApi("isRealNameAuth"); }
    static void logout() { callSdkApi("logout"); }
    static void getUserInfo(const std::string&) { callSdkApi("getUserInfo"); }
    static void accountProtect() { callSdkApi("accountProtect"); }
    static void showAgreementWithLicence() { callSdkApi("showAgreementWithLicence"); }
    static void showAgreementWithPrivacy() { callSdkApi("showAgreementWithPrivacy"); }
    static void showGeetestView() { callSdkApi("showGeetestView"); }
    static void androidFingerprint() { callSdkApi("getFingerprint"); }
    static void androidCheckLogin() { callSdkApi("checkLogin"); }
    static void androidExit() { callSdkApi("exit"); }
    static void iOSSdkVersion() {}

private:
    // Throws where there is no such method, and where the device has no publisher at all.
    static void callSdkApi(const std::string& apiName, const std::vector<std::string>& args = {});
};
