/*
 * Turns the publisher's JSON answers into changes of the game's state, log lines and toasts.
 * OnVykSdkCallback parses an answer into a Message, works out what may be seen of it, and passes
 * it to the one function that fits its type: the init and exit methods first, then the handlers,
 * then the notices. Login results go on to SDKManager, and a lost account raises its LoggedOut
 * event. The heartbeat starts with a successful login and stops on logout, on an invalid account
 * and on leaving the game.
 */
#include "services/VykCallbackListerner.h"

#include "engine/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Value.h"
#include "services/SDKManager.h"
#include "services/VykSdkInterface.h"

REGISTER_CLASS(VykCallbackListerner);

namespace {

using Sdk = VykSdkInterface;

// One answer, taken apart once in OnVykSdkCallback and only read after that.
struct Message
{
    std::string Type;
    int64_t Code;
    Value Data;         // what it holds, wherever that was text inside the text
    std::string Quoted; // what may be seen of it

    bool IsSuccess() const { return Code == VykCallbackListerner::StatusCode_Success; }
    // Reads Data itself, past the filter in Quote, so ask only for members that the list below
    // shows for the type.
    std::string Text(const char* member) const { return Data[member].AsText(); }
};

// The data of these is an object, of which nothing but these members may be seen.
const struct
{
    std::string_view Type;
    std::vector<std::string_view> Members;
} shown[] = {{"login", {"uid", "username"}},
             {"getUserInfo", {"username", "lastLoginTime", "avatar", "s_avatar"}},
             {"accountProtect", {"result"}},
             {"geetestView", {"captcha_type", "gt_user_id"}}};

std::string Length(const std::string& text) { return "(" + ToText(text.size()) + " bytes)"; }

// Data may come as an object or as text that holds one. The text {"uid":"7"} becomes a map whose
// uid is 7, while "{oops" can't be parsed and stays text.
Value Unfolded(const Value& data)
{
    if (data.Kind() == Value::EKind::Text && Trim(data.AsText()).starts_with('{'))
        try {
            return Value::Parse(data.AsText());
        } catch (const Value::Broken&) {
        }
    return data;
}

// Makes the form of the data that goes to the log and the screen. Of a map it keeps the listed
// members, a bool is written out, and text is either shown whole or replaced by its length. A
// login with code 10010 and the data "abcdef" gives "(6 bytes)", because an object was due; a
// logout with "bye" gives "bye".
std::string Quote(const Message& message)
{
    auto& data = message.Data;
    auto listed = std::ranges::find(shown, message.Type, [](auto& each) { return each.Type; });
    if (data.Kind() == Value::EKind::Map) {
        // Built up from the list, not cut down from the data, so a member that the publisher adds
        // later stays hidden until it is named there. For a type that isn't listed, an empty map
        // is printed.
        Value seen(Value::Map{});
        if (listed != std::end(shown))
            for (auto member : listed->Members)
                if (!data[member].IsNone())
                    seen.Set(member, data[member]);
        return seen.Print();
    }
    if (data.Kind() == Value::EKind::Bool)
        return ToText(data.AsBool());
    // Text where an object should be, or the beginning of one: nobody knows what is in it.
    auto& text = data.AsText();
    // A failed answer of a listed type may carry a plain error text, which is shown unless it has
    // a brace in it.
    const bool isUnknown = listed != std::end(shown) && message.IsSuccess();
    return isUnknown || text.find('{') != text.npos ? Length(text) : text;
}

void Toast(const std::string& text) { Sdk::showToast(text); }

void ToastError(const Message& message, const std::string& handler)
{
    Toast(handler + "  code: " + ToText(message.Code) + " message: +" + message.Quoted);
}

// A failure is shown and then left to SDKManager, which may ask for another login. On success the
// account is stored before the heartbeat starts.
void OnLogin(const Message& message)
{
    auto manager = SDKManager::Instance();
    if (!message.IsSuccess()) {
        ToastError(message, "OnLoginCallbackError");
        manager->OnLoginFail(message.Code);
        return;
    }
    auto uid = message.Text("uid"), username = message.Text("username");
    // Without an account nobody is logged in.
    if (uid.empty())
        return Log::Error("OnLoginCallback without uid");
    Toast("OnLoginCallbackSuccess  uid: " + uid + " username: " + username);
    manager->OnLoginSuccess(uid, username);
    Sdk::startHeartbeat();
}

// Leaves IsSDKLoginFinish as it is; taking it back is up to whoever hears LoggedOut.
void OnLogout(const Message& message)
{
    if (!message.IsSuccess())
        return ToastError(message, "OnLogoutCallbackError");
    Toast("OnLogoutCallbackSuccess  logout: " + message.Quoted);
    Sdk::stopHeartbeat();
    SDKManager::Instance()->LoggedOut.Raise();
}

// Ends like a logout, but an answer without the success code is passed over without a toast.
void OnAccountInvalid(const Message& message)
{
    if (!message.IsSuccess())
        return;
    Sdk::stopHeartbeat();
    SDKManager::Instance()->LoggedOut.Raise();
    Toast("OnAccountInvalidCallbackSuccess " + message.Quoted);
}

// Doesn't look at the code: the game quits whatever the answer says. The toast and the heartbeat's
// stop come after Application::Quit, so they count on it returning.
void OnQuit(const Message& message)
{
    Application::Quit();
    Toast("OnQuitCallback - message: +" + message.Quoted);
    Sdk::stopHeartbeat();
}

void OnGetUserInfo(const Message& message)
{
    if (!message.IsSuccess())
        return ToastError(message, "OnGetUserInfoCallbackError");
    Toast("OnGetUserInfoCallbackSuccess  username: " + message.Text("username") + " lastLoginTime: " +
          message.Text("lastLoginTime") + " avatar: " + message.Text("avatar") + " s_avatar:" + message.Text("s_avatar"));
}

void OnGeetestView(const Message& message)
{
    if (!message.IsSuccess())
        return ToastError(message, "OnGeetestViewCallbackError");
    Toast("OnGeetestViewCallbackSuccess  captcha_type: " + message.Text("captcha_type") + " gt_user_id " +
          message.Text("gt_user_id"));
}

// Answers that are only shown.
struct Notice
{
    const char *Type, *Handler, *Success, *Error; // without an error text, the code doesn't matter
};
// The data is added straight after the success text: sdkType with "7" shows "OnSdkTypeCallback
// sdkType: 7".
constexpr Notice notices[] = {
    {"sdkType", "OnSdkTypeCallback", "OnSdkTypeCallback  sdkType: ", nullptr},
    {"channelId", "OnChannelIdCallback", "OnChannelIdCallback  channelId: ", nullptr},
    {"fingerprint", "OnFingerPrintCallback", "OnFingerPrintCallback  fingerPrint: ", nullptr},
    {"isLogin", "OnIsLoginCallback", "OnIsLoginCallbackSuccess  isLogin: ", "OnIsLoginCallbackError"},
    {"isRealNameAuth", "OnIsRealNameAuthCallback", "OnIsRealNameAuthCallback  isRealName: ", "OnIsRealNameAuthCallback"},
    {"accountProtect", "OnAccountProtectCallback",
     "OnAccountProtectCallbackSuccess  result: ", "OnAccountProtectCallbackError"},
    {"agreementWithLicence", "OnAgreementWithLicenceCallback",
     "OnAgreementWithLicenceCallbackSuccess  data: ", "OnAgreementWithLicenceCallbackError"},
    {"agreementWithPrivacy", "OnAgreementWithPrivacyCallback",
     "OnAgreementWithPrivacyCallbackSuccess  data: ", "OnAgreementWithPrivacyCallbackError"}};

// The data of accountProtect is an object, so its result alone is shown; the other notices show
// the quoted form.
void Show(const Notice& notice, const Message& message)
{
    if (notice.Error && !message.IsSuccess())
        return ToastError(message, notice.Error);
    Toast(notice.Success + (message.Type == "accountProtect" ? message.Text("result") : message.Quoted));
}

// Answers that change something.
struct Handler
{
    const char *Type, *Name;
    void (*Run)(const Message& message);
};
// Types are compared letter by letter, so the capital in "AccountInvalid" counts. A type listed
// here never reaches the notices.
constexpr Handler handlers[] = {{"login", "OnLoginCallback", OnLogin},
                                {"logout", "OnLogoutCallback", OnLogout},
                                {"AccountInvalid", "OnAccountInvalidCallback", OnAccountInvalid},
                                {"quit", "OnQuitCallback", OnQuit},
                                {"getUserInfo", "OnGetUserInfoCallback", OnGetUserInfo},
                                {"geetestView", "OnGeetestViewCallback", OnGeetestView}};

} // namespace

void VykCallbackListerner::OnVykSdkCallback(const std::string& jsonstr)
{
    Message message;
    try {
        auto value = Value::Parse(jsonstr);
        // Quoted stays empty here, because Quote needs the finished type, code and data.
        message = {value["callbackType"].AsText(), value["code"].AsInt(), Unfolded(value["data"]), ""};
    } catch (const Value::Broken&) {
        // What can't be parsed can't be filtered either, so only its length is logged.
        return Log::Warning("OnVykSdkCallback message: " + Length(jsonstr));
    }
    // Has to come before the log line and the handlers, which all show Quoted.
    message.Quoted = Quote(message);
    Log::Info("OnVykSdkCallback message: jsonstr=" + message.Type + " " + ToText(message.Code) + " " + message.Quoted);

    // These two are virtual methods, which a derived class may replace, so they stand outside the
    // tables of plain functions.
    if (message.Type == "init")
        return OnInitCallback(message.Code, message.Quoted);
    if (message.Type == "exit")
        return OnExitCallback(message.Quoted);
    for (auto& handler : handlers)
        if (message.Type == handler.Type) {
            Log::Info(handler.Name + message.Quoted);
            return handler.Run(message);
        }
    // A type that is in neither table has been logged above, and nothing else happens.
    for (auto& notice : notices)
        if (message.Type == notice.Type) {
            Log::Info(notice.Handler + message.Quoted);
            return Show(notice, message);
        }
}

void VykCallbackListerner::OnInitCallback(int64_t code, const std::string& data)
{
    Log::Info("OnInitCallback1" + data);
    // Set on failure too, so a later init that fails takes IsInit back to false.
    SDKManager::Instance()->IsInit = code == StatusCode_Success;
    if (code == StatusCode_Success)
        Toast("OnInitCallbackSuccess " + data);
    else
        Toast("OnInitCallbackError  code: " + ToText(code) + " message: +" + data);
}

// Gets no code, since the game quits on every exit answer.
void VykCallbackListerner::OnExitCallback(const std::string& data)
{
    Log::Info("OnExitCallback," + data);
    Application::Quit();
    Toast(data);
    Sdk::stopHeartbeat();
}
