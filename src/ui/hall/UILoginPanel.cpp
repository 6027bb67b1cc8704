/*
 * Shows the title with its scene and music, and leads to the hall when the start button is
 * clicked. Open and Close change _opening, and a coroutine that wakes under another number stops:
 * a late scene is hidden again, and a click overtaken by Close opens no hall.
 */
#include "ui/hall/UILoginPanel.h"

#include "engine/Application.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "ui/hall/UIHallNpcDialogPanel.h"
#include "ui/hall/UIHallPanel.h"
#include "ui/settings/UISetAndTimeCtrlPanel.h"
#include "ui/widgets/PanelScene.h"

REGISTER_CLASS(UILoginPanel);

namespace {

constexpr float LeavingSeconds = 0.4f;

} // namespace

void UILoginPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("ScenePaths", ScenePaths);
    f("BGM", BGM);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Veil", Veil);
    f.Bind("Anim_Content/Button_Start", Button_Start);
    f.Bind("Anim_Content/Button_Start/Text_Edition", Text_Edition);
}

void UILoginPanel::Initialize()
{
    Button_Start->OnClick.RemoveAll();
    Button_Start->OnClick.Add([self = Weak<UILoginPanel>(this)] { Forget(self->Start()); });
}

Task<> UILoginPanel::Open()
{
    const uint32_t opening = _opening.Begin();
    Text_Edition->SetContent(Localized("ui_Login_youxibanben") + (IsEnglish() ? ": " : ":") + Application::Version());
    if (auto audio = AudioManager::Instance())
        audio->SetBgmFadeInOut(BGM, 1);
    // Open may be called again without Close; the earlier scene goes first.
    PanelScene::Hide(_cacheObj);
    Weak<SceneObject> scene = co_await PanelScene::Show(ScenePaths);
    if (!_opening.Is(opening))
        co_return PanelScene::Hide(scene);
    _cacheObj = scene;
    Anim_Content->Owner()->SetActive(true);
}

Task<> UILoginPanel::Start()
{
    const uint32_t opening = _opening.Current();
    // A second click during the leaving animation is ignored, so the hall is opened once.
    if (Anim_Content->State() == "Leave")
        co_return;
    AudioManager::PlayFx(&SoundFxConfig::NormalButton);
    Anim_Content->Play("Leave", Veil->Alpha()); // it may not have come out of the dark yet
    co_await Seconds(LeavingSeconds);
    if (!_opening.Is(opening))
        co_return;
    if (auto buttons = UISetAndTimeCtrlPanel::Instance())
        buttons->ActiveSetbtn(true);
    // Must come before the hall opens: Close destroys the dialogue panel, which the hall makes for
    // itself.
    Close();
    if (auto hall = UIHallPanel::Instance())
        Forget(hall->Open());
}

void UILoginPanel::Close()
{
    _opening.End();
    Anim_Content->Owner()->SetActive(false);
    // Closed before the scene arrived: Open hides that one itself when it wakes.
    if (!_cacheObj)
        return;
    PanelScene::Hide(_cacheObj);
    UIHallNpcDialogPanel::DestroyInstance();
}
