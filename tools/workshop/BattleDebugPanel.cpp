/*
 * Builds a panel for developers from a template held in the code, and runs it frame by frame.
 * CreateDebugPanel hands the JSON to Resources, loads it back by its key and puts the result under
 * the UI root; Init fills the list with one button for each entry of DebugActions::All. Every
 * frame is counted, Home toggles Content, and while Content is open the shortcut keys work unless
 * somebody is typing. Test and Test2 stand apart from this and show screen tips and feelings by
 * themselves.
 */
#include "tools/workshop/BattleDebugPanel.h"

#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/objects/PoolResManager.h"
#include "core/worlds/GameWorld.h"
#include "engine/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/files/Resources.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/task/Time.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "tools/workshop/DebugActions.h"
#include "ui/UIRoot.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

REGISTER_CLASS(BattleDebugPanel);
REGISTER_OPERATION(BattleDebugPanel, Test);
REGISTER_OPERATION(BattleDebugPanel, Test2);

namespace {

// It stands here, and not with the content: what ships knows none of its classes.
constexpr const char* ResKey = "Debug/TestDataView";
// Describe binds Content, Content/Text_Fps and Content/Text_Edition by path, so whoever renames or
// moves these nodes must change it too. The panel's own fields point at Row and at the list's
// inner Content in the same way. The outer Content starts inactive and waits for the Home key.
constexpr const char* TestDataView = R"({
  "Name": "TestDataView", "Rect": {"Stretch": [0, 0, 0, 0]}, "Canvas": {"SortingOrder": 950},
  "BattleDebugPanel": {"m_DataSetElement": "Row", "m_Content": "Content/List/Viewport/Content"},
  "Children": [
    {
      "Name": "Row", "Active": false, "Rect": {"Size": [252, 28]}, "DebugDataSetElement": {},
      "Children": [
        {"Name": "Name", "Template": "UI/Shared/Small", "Rect": {"Stretch": [0, 0, 160, 0]}},
        {"Name": "Input", "Template": "UI/Shared/InputField", "Rect": {"Corner": [1, 0.5], "At": [-52, 0], "Size": [104, 24]}},
        {"Name": "Button", "Template": "UI/Shared/Close", "Rect": {"Corner": [1, 0.5], "At": [-8, 0], "Size": [28, 28]},
         "Image": {"Sprite": "UI/Shared/Next"}, "BackKey": {"Enabled": false}}
      ]
    },
    {
      "Name": "Content", "Active": false, "Template": "UI/Shared/Frame", "Rect": {"Corner": [0, 0.5], "At": [4, 0], "Size": [296, 344]},
      "Children": [
        {"Name": "Text_Fps", "Template": "UI/Shared/Small", "Rect": {"Corner": [0, 1], "At": [16, -8], "Size": [60, 16]}},
        {"Name": "Text_Edition", "Template": "UI/Shared/Small", "Rect": {"Corner": [1, 1], "At": [-16, -8], "Size": [180, 16]}},
        {"Name": "List", "Template": "UI/Shared/List", "Rect": {"Stretch": [16, 12, 8, 28]}}
      ]
    }
  ]
})";

} // namespace

void BattleDebugPanel::CreateDebugPanel()
{
    // A second call while a panel exists does nothing, and neither does a call before there is a
    // UI root to hang it on.
    if (HasInstance() || !UIRoot::HasInstance())
        return;
    // Has to come before Load. The name given ends in ".json", while Load asks for the bare key,
    // "Debug/TestDataView".
    Resources::Give(std::string(ResKey) + ".json", TestDataView);
    if (auto view = Template::Load(ResKey))
        if (auto panel = view->Create(UIRoot::Instance()->Trans_Views->Owner()))
            UIRoot::SetCanvas(panel, -1);
}

void BattleDebugPanel::DestoryDebugPanel()
{
    if (HasInstance())
        _instance->Owner()->Destroy();
}

// DestoryDebugPanel finds the panel through this, so it has to be set.
void BattleDebugPanel::OnCreated() { _instance = Ref<DebugPanel>(this); }

void BattleDebugPanel::Init()
{
    for (auto& action : DebugActions::All())
        CreatDataSetElement(action.Name, action.Value, DebugDataSetElement::InputType::Button,
                            [run = action.Run](std::string value) { Forget(run(std::move(value))); });
}

void BattleDebugPanel::OnFrame()
{
    // Runs even while Content is closed. The Home key, too, must be looked at before the return
    // below, or a closed panel could never be opened.
    CountFrames();
    if (Input::WentDown(EKey::Home))
        Content->SetActive(!Content->IsActive());
    if (!Content->IsActive())
        return;
    // The label needs both the texts' manager and the main sheet; until they are there the field
    // stays as it is.
    if (LocalizationManager::HasInstance() && SheetManager::Instance()->MainSheet)
        Text_Edition->SetContent(Localized("ui_Login_youxibanben") + ":" + Application::Version());
    // Whoever writes into a field means no key.
    for (auto& field : Content->AllInChildren<InputField>())
        if (field->IsEditing())
            return;
    FollowKeys();
}

// Divides by the time that has passed, not by ShowTime: with ShowTime 1, 51 frames in 1.02 seconds
// show 50. Both counters then start again from zero.
void BattleDebugPanel::CountFrames()
{
    ++_fpscount;
    _fpsDeltaTime += Time::RealDelta();
    if (_fpsDeltaTime < ShowTime)
        return;
    Text_Fps->SetContent(ToText(static_cast<float>(_fpscount) / _fpsDeltaTime));
    _fpscount = 0;
    _fpsDeltaTime = 0;
}

void BattleDebugPanel::FollowKeys()
{
    using namespace DebugActions;
    // May be null, and only the B key needs it; the others work without sound.
    auto audio = AudioManager::Existing();
    if (Input::WentDown(EKey::M) || Input::WentDown(EKey::R))
        Forget(EndBattle(true));
    if (Input::WentDown(EKey::B) && audio)
        Forget(audio->PlayVoice(audio->CurrentSpeakRole, audio->CurrentContent));
    if (Input::WentDown(EKey::Y))
        Forget(UIGameSetPanel::Instance()->Open(false, 0));
    if (Input::WentDown(EKey::U))
        Forget(SetRoll("0"));
    if (Input::WentDown(EKey::I))
        Forget(SetRoll("3"));
    if (Input::WentDown(EKey::L))
        Forget(ShowEnding(""));
    // The difference of two bools: 1 for '=', -1 for '-', 0 for neither or both. From scale 1, '-'
    // leads to 0, where the lower bound holds it, and '=' leads back to 1.
    const int faster = Input::WentDown(static_cast<EKey>('=')) - Input::WentDown(static_cast<EKey>('-'));
    if (faster != 0) {
        Time::SetScale(std::max(Time::Scale() + static_cast<float>(faster), 0.0f));
        Log::Info("现在的时间缩放：" + ToText(Time::Scale()));
    }
}

// --- How things look ---

Task<> BattleDebugPanel::Test()
{
    // Each tip is waited for, so the second starts only when the task of the first has ended.
    for (auto* words : {"track_chapt01_naiyaezuoju_screentip", "plot_mainhall_huaisiman_speak_screentip"}) {
        ScreenTipData tip;
        tip.Des = words;
        tip.Duration = 2;
        tip.IsNoWaitProcess = true;
        tip.Element = BattleHelper::MapHero();
        co_await UIScreenTipPanel::Instance()->AutoShowTip(tip);
    }
}

Task<> BattleDebugPanel::Test2()
{
    constexpr int32_t feelings = 7;
    auto hero = BattleHelper::MapHero()->Model;
    auto body = hero->Collider.Lock();
    // No bubble is taken from the pool when the hero has no collider, since its height is what
    // places the bubble over his head.
    auto bubble = body ? PoolResManager::Instance()->Pool_Dialog->Alloc<UIDialogBoxElement>() : nullptr;
    if (!bubble)
        co_return;
    bubble->Install(hero->Trans(), {0, body->Size.Y, 0});
    bubble->ShowExpression(static_cast<EExpression>(index));
    // Goes round through 0 to 6: after 6 comes (6 + 1) % 7 = 0.
    index = (index + 1) % feelings;
    co_await Seconds(1.5f);
    // Asked again because the bubble may have been put away during the wait, and then it isn't
    // ours to uninstall.
    if (bubble && bubble->IsActive)
        bubble->UnInstall();
}

void BattleDebugPanel::Describe(Fields& f)
{
    DebugPanel::Describe(f);
    f("ShowTime", ShowTime);
    f.Bind("Content", Content);
    f.Bind("Content/Text_Fps", Text_Fps);
    f.Bind("Content/Text_Edition", Text_Edition);
}
