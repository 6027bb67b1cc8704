/*
 * Runs the program from the first window to the last clean-up and leads the player between login,
 * hall and story. PlayGame opens the first scene; once the launcher there has started, StartGame
 * runs StartSteps in order, then shows the flash screens, loads the panels and logs in.
 * BackToTitle and SDKLogout take a story down again. Three flags keep these flows from running
 * into each other, and a logout during a login is left to the login's loop.
 */
#include "core/worlds/Launcher.h"

#include "core/config/GameData.h"
#include "core/config/SheetManager.h"
#include "core/objects/PoolResManager.h"
#include "core/objects/ResManager.h"
#include "core/worlds/Curtain.h"
#include "core/worlds/GameWorld.h"
#include "engine/Application.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/task/Busy.h"
#include "engine/ui/Text.h"
#include "map/people/RoleInputControl.h"
#include "map/rooms/MapData.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "services/BadWordHelper.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "services/SDKManager.h"
#include "services/TTSVoiceManager.h"
#include "story/UIModuleDetailsPanel.h"
#include "ui/UIRoot.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/hall/UILoginPanel.h"
#include "ui/messages/UICareTipPanel.h"
#include "ui/messages/UIFlashScreen.h"

REGISTER_CLASS(Launcher);

// --- What the start is made of ---

namespace {

template <class T>
Task<> Create()
{
    // No coroutine: the instance is made during the call itself, and the empty task is there to
    // fit StartStep::Run.
    T::CreateInstance();
    return {};
}

// One that is made of a template. A missing one is a failure here.
template <class T>
Task<> CreateOfTemplate()
{
    co_await T::CreateInstance();
    if (!T::HasInstance())
        throw std::runtime_error("there is no " + std::string(T::ResKey));
}

Task<> StartAccount()
{
    SDKManager::CreateInstance()->LoggedOut.Add([] { Forget(Launcher::SDKLogout()); });
    return {};
}

Task<> StartRoot()
{
    GamePoolManager::CreateInstance();
    // If this one is missing, the exception ends the step and UIRoot isn't tried.
    co_await CreateOfTemplate<PoolResManager>();
    co_await CreateOfTemplate<UIRoot>();
}

Task<> StartBadWords()
{
    auto file = Resources::Load<TextAsset>("BadWords");
    if (!file)
        throw std::runtime_error("there is no BadWords");
    auto words = Split(file->Bytes, "、");
    // Two separators in a row, as in "a、、b", leave an empty piece, and an empty word would be
    // found in any text.
    std::erase(words, "");
    co_await BadWordHelper::Init(std::move(words));
}

} // namespace

// The order counts: StartGame clears the screen's log after index 2, the audio, so a step put in
// before it shifts that moment. The array's size stands in the header too. The + makes a lambda
// the plain function pointer that Run needs.
std::array<Launcher::StartStep, 11> Launcher::StartSteps{{
    {"SDK加载出错\n", "SDK加载", &StartAccount},
    {"UIRoot创建出错\n", "UIRoot创建", &StartRoot},
    {"音频初始化错误\n", "音频初始化", &CreateOfTemplate<AudioManager>},
    {"语音加载出错\n", "语音加载", &Create<TTSVoiceManager>},
    {"屏蔽词加载出错\n", nullptr, &StartBadWords},
    {"表格读取出错\n", "表格读取", +[] { return SheetManager::Instance()->Install(); }},
    {"数据解析出错\n", "数据解析", +[] { return GameData::Instance()->Install(); }},
    {"存档管理器初始化出错\n", "存档管理器初始化", &Create<SaveManager>},
    {"输入监听创建出错\n", "输入监听创建", &Create<InputListenerManager>},
    {"本地化创建出错\n", "本地化创建", &Create<LocalizationManager>},
    {"资源管理器创建出错\n", "资源管理器创建", &Create<ResManager>},
}};

bool Launcher::PlayGame(bool mayFillScreen)
{
    // Comes before anything is opened, so a second copy of the game can leave without closing
    // anything.
    if (!Application::TakeFolder())
        return false;
    // As the player left it, from the first picture on.
    const bool isFullScreen = mayFillScreen && Preferences::GetInt("FullScreen", 1) == 1;
    const bool isRunning =
        Application::Start({.Scene = "First", .Icon = "UI/Title/Icon.png", .IsFullScreen = isFullScreen});
    if (isRunning)
        Application::Run();
    // Singletons go while window, sound and preferences are still open. This also runs after a
    // failed Start, which may have called Close already, so Close has to bear a second call.
    Singletons::DestroyAll();
    Application::Close();
    return isRunning;
}

// --- Its own life ---

void Launcher::Initialize()
{
    // StartGame and SDKLogout load other scenes while the launcher has to go on.
    Owner()->SetSurvivesScenes();
    // Tasks started with Forget have nobody who awaits them, so their failures end up here.
    // Rethrowing makes the failure the current exception, which is what the log reads.
    _failures = Tasks::Unobserved().Add([](std::exception_ptr failure) {
        try {
            std::rethrow_exception(failure);
        } catch (...) {
            Log::CurrentException();
        }
    });
    InputCtrl = Owner()->GetOrAdd<RoleInputControl>();
}

void Launcher::Uninitialize()
{
    Tasks::Unobserved().Remove(_failures);
    // Must come before PoolResManager goes, because it empties the pools as well and would skip
    // one that no longer exists.
    ClearAllUI();
    UIRoot::DestroyInstance();
    AudioManager::DestroyInstance();
    InputListenerManager::DestroyInstance();
    PoolResManager::DestroyInstance();
    ResManager::DestroyInstance();
}

void Launcher::OnStarted() { Forget(StartGame()); }

void Launcher::OnFrame()
{
    // Existing and not Instance, which would create a world in the middle of the hall. Without a
    // world, a record or a level module the frame does nothing.
    auto world = GameWorld::Existing();
    auto record = world ? world->WorldRecord.Lock() : nullptr;
    if (auto module = record ? record->LevelModule() : nullptr)
        module->Run();
}

FIELDS_OF(Launcher, MonoSingleton, FlashScreens, DebugLog, Text_Log, Text_Version, Splash)

// --- The start ---

Task<> Launcher::StartGame()
{
    Application::SetFrameRate(60);
    if (Text_Version)
        Text_Version->SetContent("v" + Application::Version());

    for (size_t i = 0; i < StartSteps.size(); ++i) {
        co_await Run(StartSteps[i]);
        // From here on there is sound, and what went wrong before it is in the log.
        if (i == 2 && Text_Log)
            Text_Log->SetContent("");
        if (i == 2 && DebugLog)
            DebugLog->SetActive(false);
    }

    co_await Scene::Load("Battle");
    co_await PlayFlashScreen();
    Log::Info("UIGameStartTipPanel加载");
    // Runs beside this task, which looks at IsLoadOver once a frame.
    Forget(LoadAllUI());
    while (!IsLoadOver) {
        Log::Info("读取等待");
        co_await EndOfFrame();
    }
    co_await Login();
    co_await UILoginPanel::Instance()->Open();
    if (Splash)
        Splash->SetActive(false);
}

Task<> Launcher::Run(StartStep step)
{
    try {
        co_await step.Run();
    } catch (const std::exception& failure) {
        Log::Exception(failure);
        // After the audio step StartGame has hidden the log; a later failure brings it back.
        if (DebugLog)
            DebugLog->SetActive(true);
        // Appends, so several failures stand below one another: the step's own line, then the
        // exception's type and text.
        if (Text_Log)
            Text_Log->SetContent(Text_Log->Content() + step.Failure + ShortName(typeid(failure)) + ": " + failure.what() +
                                 "\n");
    }
    if (step.Line)
        Log::Info(step.Line);
}

Task<> Launcher::PlayFlashScreen()
{
    IsPlayFlash = true;
    // Each screen is locked just before its turn, since it may have gone while the one before was
    // showing.
    for (size_t i = 0; i < FlashScreens.size(); ++i)
        if (auto screen = FlashScreens[i].Lock())
            co_await screen->Show();
    if (!Preferences::Has("IsCareTip")) {
        // Noted before the notice opens, so it isn't tried again even if it fails to come.
        Preferences::Set("IsCareTip", 1);
        co_await UICareTipPanel::CreateInstance();
        if (auto notice = UICareTipPanel::Instance())
            co_await notice->Run();
        // It isn't among the panels that ClearAllUI destroys, so it has to go here.
        UICareTipPanel::DestroyInstance();
    }
    IsPlayFlash = false;
}

void Launcher::ShowReporterGUI()
{
    if (DebugLog)
        DebugLog->SetActive(true);
}

// One flow at a time logs in, logs out, or takes the game down.
static bool isLoggingIn = false, isLoggingOut = false, isLeaving = false;

Task<> Launcher::Login()
{
    auto account = SDKManager::Instance();
    if (account->CurChannel == ChannelType::None)
        co_return;
    // While this is held, SDKLogout just resets IsSDKLoginFinish and returns.
    const Busy busy(isLoggingIn);
    // If the account goes during AfterSDKLogin, the flag is false again at the end of the round,
    // and the login starts over.
    do {
        if (!account->IsSDKLoginFinish)
            co_await account->SKDLogin();
        co_await Until([account] { return account->IsSDKLoginFinish; }, Wait::AtEndOfFrame);
        co_await account->AfterSDKLogin();
    } while (!account->IsSDKLoginFinish); // the account went again meanwhile
}

// --- Leaving ---

static bool IsSaving()
{
    auto saves = SaveManager::Instance();
    return saves->IsSave || saves->IsAutoSave;
}

Task<> Launcher::BackToTitle()
{
    // The call is dropped, not put off: whoever wants the hall has to ask again after the save.
    if (IsSaving() || isLeaving)
        co_return;
    // Held until the hall is open, so that a logout waits for it.
    const Busy busy(isLeaving);
    CloseAllUI();
    GameWorld::DestroyInstance();
    co_await Curtain::Open();
    co_await Curtain::Close();
    if (auto hall = UIHallPanel::Instance())
        co_await hall->Open();
    if (auto details = UIModuleDetailsPanel::Existing())
        details->IsBackTo = false;
    ClearPools();
}

Task<> Launcher::SDKLogout()
{
    // Comes before the check below, for a running Login learns of the logout by this flag alone.
    SDKManager::Instance()->IsSDKLoginFinish = false;
    if (isLoggingOut || isLoggingIn)
        co_return; // the flow that runs already sees it
    const Busy loggingOut(isLoggingOut);
    {
        co_await Until([] { return !IsSaving() && !isLeaving; });
        // No await stands between the end of the wait and this line, so no other flow can begin to
        // leave in the gap. The block ends before Login, which may take long and needs no hold on
        // isLeaving.
        const Busy busy(isLeaving);
        GameWorld::DestroyInstance();
        CloseAllUI();
        ClearPools();
        co_await Curtain::Open();
        co_await Scene::Load("Empty");
        co_await Curtain::Close();
    }
    co_await Login();
    if (auto title = UILoginPanel::Instance())
        Forget(title->Open());
}
