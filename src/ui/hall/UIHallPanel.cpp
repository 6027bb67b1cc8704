/*
 * Runs the hall: Open loads the painted scene, makes the dialogue panel, hangs input on the
 * scene's objects and shows the choices; Close undoes this before a story starts. Loading takes
 * time, so the hall may be closed or opened again meanwhile. LoadScene therefore begins an opening
 * in _opening, Close ends it, and Open, LoadScene and GreetSoon compare their number after a wait
 * before they go on. Scene objects are found by name through _sceneSceneObjectBind, which is null
 * if the scene has none.
 */
#include "ui/hall/UIHallPanel.h"

#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "engine/Application.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/files/Preferences.h"
#include "engine/motion/Animator.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "story/UIChooseModulePanel.h"
#include "story/UIModuleDetailsPanel.h"
#include "ui/hall/UIHallNpcDialogPanel.h"
#include "ui/messages/UIGameStartTipPanel.h"
#include "ui/settings/UIDevListPanel.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui/widgets/PanelScene.h"
#include "ui/widgets/SceneObjectBindComponent.h"
#include "ui_character/UILibraryPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/items/UICommonInfoPanel.h"

REGISTER_CLASS(UIHallPanel);
REGISTER_OPERATION(UIHallPanel, EnterChooseInfo);
REGISTER_OPERATION(UIHallPanel, ContinueGame);

namespace {

struct HallButton
{
    const char* Name;
    const char* Shine; // what lights up under the pointer
    void (*Run)(UIHallPanel& hall);
};

// Both names are looked up in the scene when the hall opens; an entry whose object is missing gets
// no input, so a scene may leave some out.
const HallButton buttons[] = {
    {"Library_Button", "Library",
     [](UIHallPanel& hall) {
         hall.ActiveMessageInfo(true);
         if (auto library = UILibraryPanel::Instance())
             library->Open(true, false);
     }},
    {"Module_Button", "Module",
     [](UIHallPanel& hall) {
         hall.ActiveMessageInfo(true);
         if (auto modules = UIChooseModulePanel::Instance())
             modules->Open(true);
     }},
    {"SignOut_Button", "SignOut", [](UIHallPanel&) { Application::Quit(); }},
    {"Developer_Button", "Developer",
     [](UIHallPanel&) {
         if (auto credits = UIDevListPanel::Instance())
             credits->Open();
     }},
};

template <class P>
void CloseIfThere()
{
    if (auto panel = P::Existing())
        panel->Close();
}

// The scene has come out of the dark by then.
constexpr float GreetingDelay = 0.8f;

void Greet()
{
    if (auto panel = UIHallNpcDialogPanel::Existing())
        panel->Run(EHallNpcState::EnterModulesPanel);
}

} // namespace

void UIHallPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("ScenePaths", ScenePaths);
    f("BGM", BGM);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Trans_Choose", Trans_Choose);
    f.Bind("Anim_Content/Trans_Choose/Button_Continue", Button_Continue);
}

void UIHallPanel::Uninitialize() { Close(); }

Task<> UIHallPanel::Open()
{
    // IsOpen is set before the first wait, so a second call during loading returns here.
    if (IsOpen)
        co_return;
    IsOpen = true;
    Trans_Choose->SetActive(false);
    Anim_Content->Owner()->SetActive(false);
    if (!co_await LoadScene())
        co_return;
    // LoadScene has begun this opening; its number shows after the next wait whether it still
    // holds.
    const uint32_t opening = _opening.Current();
    co_await UIHallNpcDialogPanel::CreateInstance();
    if (!_opening.Is(opening)) {
        // If the hall was closed, the dialogue panel just made would be left over. If IsOpen is
        // true again, a newer Open wants it.
        if (!IsOpen)
            UIHallNpcDialogPanel::DestroyInstance();
        co_return;
    }

    // Not awaited: the buttons work before the guide speaks.
    Forget(GreetSoon());
    if (_sceneSceneObjectBind) {
        RegisterButtons();
        _sceneSceneObjectBind->SetAllActive(true);
    }
    if (auto audio = AudioManager::Instance())
        audio->SetBgmFadeInOut(BGM, 1);
    CloseIfThere<UICommonInfoPanel>();
    CloseIfThere<UICharacterInfoPanel>();
    ActiveMessageInfo(false);
    Anim_Content->Owner()->SetActive(true);
    if (auto panel = UIGameSetPanel::Existing())
        panel->ResetValue();
}

// False if the hall was closed meanwhile.
Task<bool> UIHallPanel::LoadScene()
{
    const uint32_t opening = _opening.Begin();
    CloseCreateScence();
    Weak<SceneObject> scene = co_await PanelScene::Show(ScenePaths);
    if (!_opening.Is(opening)) {
        // Close couldn't hide this scene, since _cacheObj doesn't hold it yet.
        PanelScene::Hide(scene);
        co_return false;
    }
    _cacheObj = scene;
    // A null scene still gives true: the hall then opens without buttons.
    _sceneSceneObjectBind = scene ? scene->Get<SceneObjectBindComponent>() : nullptr;
    co_return true;
}

Task<> UIHallPanel::GreetSoon()
{
    const uint32_t opening = _opening.Current();
    co_await Seconds(GreetingDelay);
    if (_opening.Is(opening))
        Greet();
}

void UIHallPanel::RegisterButtons()
{
    for (auto& entry : buttons) {
        auto target = _sceneSceneObjectBind->Find(entry.Name);
        Weak<SceneObject> shine = _sceneSceneObjectBind->Find(entry.Shine);
        if (!target)
            continue;
        // All of them hint at themselves for a while when the hall opens: under the pointer they go on shining.
        auto light = [shine](bool isOn) {
            // The scene may be gone by now, or never had this object.
            auto object = shine.Lock();
            if (!object)
                return;
            object->SetActive(isOn);
            if (auto animator = object->Get<Animator>(); animator && isOn)
                animator->Play("Shine");
        };
        InputListenerManager::RegisterSelectEvent(
            target, {.PointEnterCallBack = [light] { light(true); }, .PointExitCallBack = [light] { light(false); }},
            InputListenerManager::UI);
        InputCallback callback{.ClickCallBack = [self = Weak<UIHallPanel>(this), run = entry.Run] {
            AudioManager::PlayFx(&SoundFxConfig::NormalButton);
            run(*self.Lock());
        }};
        // The string_view makes this compare the text; two plain pointers would be compared by
        // address. This button also lights up while pressed and goes dark when the press is
        // cancelled.
        if (entry.Name == std::string_view("Library_Button")) {
            callback.PressCallBack = [light] { light(true); };
            callback.CancelCallBack = [light](EPressState) { light(false); };
        }
        InputListenerManager::RegisterInputEvent(target, std::move(callback), InputListenerManager::UI);
    }
}

void UIHallPanel::UnRegisterButtons()
{
    // A button has two registrations, for input and for selection, and both must go.
    for (auto& entry : buttons)
        if (auto target = _sceneSceneObjectBind->Find(entry.Name)) {
            InputListenerManager::UnInputRegister(target);
            InputListenerManager::UnSelectRegister(target);
        }
}

void UIHallPanel::Close()
{
    // First of all, so that an Open, a load or a greeting still waiting gives up when it wakes.
    _opening.End();
    IsOpen = false;
    // Uninitialize calls this too, when the content may already be gone.
    if (auto content = Anim_Content.Lock())
        content->Owner()->SetActive(false);
    // Must come before the pointer is cleared, because the targets are found through it.
    if (_sceneSceneObjectBind)
        UnRegisterButtons();
    _sceneSceneObjectBind = nullptr;
    // Closed during the first load, there is no scene yet: LoadScene hides what arrives.
    if (!_cacheObj)
        return;
    CloseCreateScence();
    UIHallNpcDialogPanel::DestroyInstance();
}

void UIHallPanel::ActiveButtons(bool active)
{
    if (_sceneSceneObjectBind)
        _sceneSceneObjectBind->SetAllActive(active);
}

void UIHallPanel::ActiveMessageInfo(bool isOpen)
{
    Trans_Choose->SetActive(!isOpen);
    ShowContinue();
}

void UIHallPanel::CloseCreateScence() { PanelScene::Hide(_cacheObj); }

// --- Into a story ---

void UIHallPanel::StartGame() { Forget(EnterGame()); }

Task<> UIHallPanel::EnterGame()
{
    Close();
    // 0 means that the tip hasn't been shown yet. The 1 is written only after ShowStartTip
    // returns, so a player who quits in the middle sees it again next time.
    if (Preferences::GetInt("FirstLogin") == 0) {
        co_await ShowStartTip();
        Preferences::Set("FirstLogin", 1);
    }
    Forget(GameWorld::Instance()->Install());
}

Task<> UIHallPanel::ShowStartTip()
{
    co_await UIGameStartTipPanel::CreateInstance();
    auto tip = UIGameStartTipPanel::Instance();
    if (!tip)
        co_return;
    // Shared, because the button keeps the callback and with it the flag, apart from this
    // coroutine.
    auto isClick = std::make_shared<bool>(false);
    tip->Open(1);
    tip->FreshNextTip([isClick] { *isClick = true; });
    while (!*isClick) {
        Log::Info("点击等待");
        co_await EndOfFrame();
    }
    co_await tip->Close(1);
    UIGameStartTipPanel::DestroyInstance();
}

// Loads the scene without Open: it registers no buttons and creates no dialogue panel, so the
// greeting is heard only if one exists.
Task<> UIHallPanel::EnterChooseInfo()
{
    if (auto panel = UIModuleDetailsPanel::Existing())
        panel->IsBackTo = false;
    // A later Open would be turned away if this stayed true.
    IsOpen = false;
    if (!co_await LoadScene())
        co_return;
    for (auto* name : {"Module_Button", "Library_Button"})
        if (auto button = _sceneSceneObjectBind ? _sceneSceneObjectBind->Find(name) : nullptr)
            button->SetActive(true);
    Greet();
    Trans_Choose->SetActive(true);
}

Task<> UIHallPanel::ContinueGame()
{
    // Without a last played role the keys in HallWorld stay as they are.
    if (auto role = SaveManager::Instance()->FindLastPlayed()) {
        HallWorld::Instance()->CurrentRoleKey = role->SaveKey;
        HallWorld::Instance()->CurrentModuleId = role->InModuleId;
    }
    if (auto saves = UISavePanel::Instance())
        saves->Open();
    if (auto panel = UIMapPanel::Existing())
        panel->Trans_StickArea->SetActive(true);
    Button_Continue->SetActive(false); // the buttons of the saves stand there
    // The last save may have been deleted there.
    co_await Until([] { return !IsAnyOpen<UISavePanel>(); });
    ShowContinue();
}

// Asks the saves anew at each call, so the button shows only if a played role is found at that
// moment.
void UIHallPanel::ShowContinue() { Button_Continue->SetActive(bool(SaveManager::Instance()->FindLastPlayed())); }
