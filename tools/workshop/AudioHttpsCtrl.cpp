/*
 * Turns a line of text into a sound file through a web speech service, then loads that file and
 * hands the clip to the caller. Both forms of GetSpeakAudio end in Speak, which calls Render when
 * no file is there yet; Render gets a token, trades it with the text for a URL, downloads that and
 * writes the file. Ask turns a failed or malformed reply into an empty Value, so GetToken and
 * Synthesize try again on a missing field. The token stays in memory, its end time in Preferences,
 * and one flag lets a single line through at a time.
 */
#include "tools/workshop/AudioHttpsCtrl.h"

#include "core/config/BattleConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Value.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/net/Http.h"
#include "services/AudioManager.h"
#include "services/TTSVoiceManager.h"
#include "ui/messages/UIMsgHintPanel.h"

#include <cstdlib>
#include <filesystem>
#include <optional>

REGISTER_CLASS(AudioHttpTest);

namespace {

constexpr int Attempts = 5;
constexpr int64_t TokenDurTime = 30 * 60 * 1000; // milliseconds
constexpr const char *Version = "1.0", *TokenEnds = "nextUptateTime";

// An unset variable reads as empty text; a std::string must not be built from a null pointer.
std::string Setting(const char* name)
{
    auto* value = std::getenv(name);
    return value ? value : "";
}

std::string AppId() { return Setting("HOLLOWMERE_SPEECH_APP"); }
std::string AppKey() { return Setting("HOLLOWMERE_SPEECH_KEY"); }

// Makes a callback into something to wait for. The callback and the waiting condition share the
// slot, so it lives as long as either needs it. A request that didn't finish is logged and still
// handed back, so callers must look at State.
Task<HttpReply> Send(HttpRequest request)
{
    auto reply = std::make_shared<std::optional<HttpReply>>();
    Http::Send(std::move(request), [reply](const HttpReply& answer) { *reply = answer; });
    co_await Until([reply] { return bool(*reply); });
    if ((*reply)->State != EHttpState::Finished)
        Log::Info("错误: " + EnumText((*reply)->State));
    co_return **reply;
}

// The parts stand in one fixed order, whatever order the form has. For "author" at time 5 with
// data D it signs "appid=A&data=D&service=author&time=5&version=1.0": Base64 first, then the key
// at the end, then MD5. The token is left out there because that is the request that fetches it.
std::string Sign(const std::string& service, const std::string& time, const std::string& token, const std::string& data)
{
    const std::string withToken = service == "author" ? "" : "&token=" + token;
    const std::string all =
        "appid=" + AppId() + "&data=" + data + "&service=" + service + "&time=" + time + withToken + "&version=" + Version;
    return Md5(Base64(all) + AppKey());
}

// What the service has to say, or nothing.
Task<Value> Ask(std::string service, HttpRequest request)
{
    request.Url = Setting("HOLLOWMERE_SPEECH_URL") + service;
    request.Headers = {{"Accept", "application/json"}};
    const auto reply = co_await Send(std::move(request));
    if (reply.State != EHttpState::Finished)
        co_return Value();
    // A reply that can't be parsed and one without a map under "body" both end at the log line
    // below, which is why the catch is empty.
    try {
        auto said = Value::Parse(reply.Body);
        if (said["body"].Kind() == Value::EKind::Map)
            co_return said;
    } catch (const Value::Broken&) {
    }
    Log::Error("错误返回数据： " + reply.Body);
    co_return Value();
}

// Without a hint panel the words are dropped. The popup isn't waited for, so the caller goes on at
// once.
void Complain(const char* words)
{
    if (auto panel = UIMsgHintPanel::Existing())
        Forget(panel->ShowPopup(words, true));
}

} // namespace

// --- What is said ---

bool AudioHttpsCtrl::CanSynth(std::string_view text)
{
    // Compares whole characters, not bytes. Digits and punctuation alone aren't enough: "12!"
    // gives false, "12a" gives true.
    for (char32_t c : ToCharacters(text))
        if ((c >= 0x4E00 && c <= 0x9FBB) || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'))
            return true;
    return false;
}

// Speak takes the voice by value, so its copy doesn't depend on the pointer into RoleParams while
// the coroutine waits.
Task<> AudioHttpsCtrl::GetSpeakAudio(ESpeakerRole roleSpeak, std::string text, Receiver onGet)
{
    auto config = BattleConfig::Instance();
    auto* voice = config->RoleParams.Find(roleSpeak);
    if (text.empty())
        Log::Error("读取文本为空： " + EnumText(roleSpeak));
    else if (!voice)
        Log::Error("不存在当前发音人数据： " + EnumText(roleSpeak));
    else if (!CanSynth(text))
        Log::Error("文本不包含汉字，无法合成！" + text);
    else
        co_await Speak(*voice, text, onGet);
}

// Refuses only empty text. CanSynth isn't asked here, so digits alone get through to Speak.
Task<> AudioHttpsCtrl::GetSpeakAudio(SpeakRoleParames voice, std::string text, Receiver onGet)
{
    if (text.empty())
        Log::Error("读取文本为空");
    else
        co_await Speak(voice, text, onGet);
}

Task<> AudioHttpsCtrl::Speak(SpeakRoleParames voice, std::string text, Receiver onGet)
{
    // A second line is turned away, not queued, and its receiver isn't called.
    if (_isUseHttpLoad) {
        Log::Error("Http正在进行中");
        co_return;
    }
    // Clears the flag however the coroutine ends, by co_return or by an exception; otherwise one
    // failure would block every later line. It must come after the test above, or a refused call
    // would clear the flag of the one still running.
    struct Guard
    {
        explicit Guard(bool& isBusy) : IsBusy(isBusy) { IsBusy = true; }
        ~Guard() { IsBusy = false; }
        bool& IsBusy;
    } guard(_isUseHttpLoad);
    const std::string file = TTSVoiceManager::Instance()->AudioPath() + "/" + TTSVoiceManager::AudioFileName(text, voice);
    // Render runs only if the file is missing, and true from it means that the file has been
    // written. With an empty onGet the file is still made and loaded, but nobody is told.
    if (!std::filesystem::is_regular_file(file) && !co_await Render(voice, text, file))
        Log::Error("在线语音加载失败");
    else if (auto clip = co_await AudioClip::LoadFile(file); clip && onGet)
        onGet(clip);
}

// --- The service ---

Task<bool> AudioHttpsCtrl::Render(SpeakRoleParames voice, std::string text, std::string file)
{
    const auto token = co_await GetToken();
    // An empty token skips the request for a URL, so the one test below covers a failure in either
    // step.
    const auto url = token.empty() ? "" : co_await Synthesize(voice, text, token);
    if (url.empty())
        co_return false;
    const auto audio = co_await Send({.Url = url});
    // A page that tells what went wrong is no voice.
    if (audio.State != EHttpState::Finished || audio.Status != 200 || audio.Body.empty())
        co_return false;
    // A write that throws counts as a failed rendering, so Speak doesn't go on to load the file.
    try {
        Files::Write(file, audio.Body);
    } catch (const std::exception& failure) {
        Log::Exception(failure);
        co_return false;
    }
    Log::Info("文件写入完成： " + file);
    co_return true;
}

Task<std::string> AudioHttpsCtrl::GetToken()
{
    int64_t ends = 0;
    TryParse(Preferences::GetString(TokenEnds), ends);
    // Both halves are needed: the end time outlasts a restart but the token doesn't, so a new run
    // asks again even if the stored time is still ahead.
    if (!tokenStr.empty() && ends >= Clock::UtcMilliseconds())
        co_return tokenStr;
    for (int i = 0; i < Attempts; ++i) {
        // Read anew for each try. The same moment goes into the hash, the data, the form and the
        // signature, and they have to agree.
        const int64_t now = Clock::UtcMilliseconds();
        const std::string time = ToText(now);
        Value data;
        data.Set("sign_text", Md5(AppId() + AppKey() + time));
        data.Set("time", now);
        const std::string text = data.Print();
        HttpRequest request;
        request.Form = {{"appid", AppId()},
                        {"version", Version},
                        {"time", time},
                        {"sign", Sign("author", time, "", text)},
                        {"data", text}};
        const auto reply = co_await Ask("author", request);
        tokenStr = reply["body"]["token"].AsText();
        if (tokenStr.empty())
            continue;
        // Counted from before the request was sent, so the token runs out here a little early
        // rather than late: now plus 1,800,000 milliseconds.
        Preferences::Set(TokenEnds, ToText(now + TokenDurTime));
        co_return tokenStr;
    }
    Complain("超过最大重连次数，安全令牌获取连接失败!");
    co_return "";
}

Task<std::string> AudioHttpsCtrl::Synthesize(SpeakRoleParames voice, std::string text, std::string token)
{
    // Text that brings its own "[te" mark keeps it. Otherwise the pitch goes in front: 50 and
    // "Hello" make "[te50]Hello".
    if (text.find("[te") == text.npos)
        text = "[te" + ToText(voice.pitch) + "]" + text;
    Value line;
    line.Set("text", text);
    line.Set("vcn", EnumText(voice.speaker));
    line.Set("aue", "1");
    line.Set("aup", "0");
    line.Set("vol", ToText(voice.volume));
    line.Set("speed", ToText(voice.speed));
    line.Set("pit", "");
    line.Set("ttstype", "3");
    const std::string data = line.Print();
    // The last time it asks in another order, which older services want, and takes no half answer.
    for (int i = 0; i <= Attempts; ++i) {
        // Attempts is 5, so the loop runs six times: 0 to 4 in the first order, 5 in the other.
        // The signature covers the time, so both are made again for each try, while data stays the
        // very text that is sent.
        const std::string time = ToText(Clock::UtcMilliseconds()), sign = Sign("tts/synth", time, token, data);
        const bool isLast = i == Attempts;
        HttpRequest request;
        if (isLast)
            request.Form = {{"version", Version}, {"appid", AppId()}, {"time", time},
                            {"token", token},     {"data", data},     {"sign", sign}};
        else
            request.Form = {{"appid", AppId()}, {"token", token}, {"version", Version},
                            {"time", time},     {"sign", sign},   {"data", data}};
        const auto reply = co_await Ask("tts/synth", request);
        const auto url = reply["body"]["url"].AsText();
        if (!url.empty() && (!isLast || reply["status"].AsInt() == 200))
            co_return url;
    }
    Complain("超过最大重连次数，语音合成获取连接失败!");
    co_return "";
}

// --- A line to try ---

Task<> AudioHttpTest::HttpAudioLoad()
{
    auto audio = AudioManager::Instance();
    audio->SetBgmEnable(false);
    if (SpeedStr.empty()) {
        Log::Info("无法合成空文本");
        co_return;
    }
    const SpeakRoleParames voice{.speaker = TarSpeaker, .volume = 1, .speed = Speed, .pitch = Intonation};
    // The old voice is stopped before the new one starts, so the id kept afterwards is that of the
    // new sound.
    co_await AudioHttpsCtrl::Instance()->GetSpeakAudio(voice, SpeedStr, [audio](Ref<AudioClip> clip) {
        audio->StopVoice();
        audio->CurrentPlayVoiceId = audio->PlaySound(clip, 1);
    });
}

void AudioHttpTest::Describe(Fields& f)
{
    Component::Describe(f);
    f("TarSpeaker", TarSpeaker);
    f("SetAudioDiao", SetAudioDiao);
    f("Intonation", Intonation);
    f("Speed", Speed);
    f("SpeedStr", SpeedStr);
}
