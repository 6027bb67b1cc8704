/*
 * Tells texts on a dark screen, one after the other, and covers the screen with a colour.
 * AutoShowTip puts a text into CacheList and TellAll works through it: EnterTip shows the lines,
 * then runs the options of the text. A text that comes from such an option doesn't queue but goes
 * through TellWithin, and TellAll waits for it. Close ends _opening and _color, so the tasks test
 * their number after waiting and touch nothing once it is out of date. The colour has its own
 * counter and runs independently of the words.
 */
#include "ui_explore/talk/UIScreenTipPanel.h"

#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/MapEventHelper.h"
#include "map/units/MapUnitElement.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "story/UINarratorPanel.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_explore/items/UIItemStoragePanel.h"
#include "ui_explore/items/UIRewardPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIDialogBoxElement.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIScreenTipPanel);

namespace {

constexpr float LineSeconds = 1, LeaveSeconds = 1;

void StopVoice()
{
    if (auto audio = AudioManager::Existing())
        audio->StopVoice();
}

} // namespace

void UIScreenTipPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_TipText, Anim_Content);
    const std::string black = "Anim_Content/Content/Trans_Black", white = "Anim_Content/Content/Trans_White";
    f.Bind(black, Trans_Black);
    BIND_ALL(black + "/", Image_Mask, Button_Action);
    f.Bind(black + "/Trans_TarTextGroup", _contentGroup);
    f.Bind(black + "/Trans_Next", Trans_Next);
    f.Bind(white, Trans_White);
    f.Bind(white + "/Image_White", Image_White);
}

void UIScreenTipPanel::Initialize()
{
    Trans_Black->SetActive(false);
    Trans_White->SetActive(false);
    Anim_Content->Owner()->SetActive(false);
    Button_Action->OnClick.RemoveAll();
    // Words above somebody's head lie over the dark: the tap is theirs.
    Button_Action->OnClick.Add([self = Weak(this)] { self->_isClick = !UIDialogBoxElement::IsAnyAsking(); });
}

void UIScreenTipPanel::Close()
{
    if (IsRun)
        StopVoice();
    // The counters below are set to zero here, so tasks that are still asleep must not count them
    // down later. They test _opening before they do.
    _opening.End();
    _color.End();
    IsRun = _isTelling = _isCovered = false;
    _acting = _within = 0;
    CacheList.clear();
    Trans_Black->SetActive(false);
    Trans_White->SetActive(false);
}

bool UIScreenTipPanel::IsDark() const { return Trans_Black->IsActiveInTree() || Trans_White->IsActiveInTree(); }

namespace {

// A dialogue or a fight may have led into the dark: only what comes of it there counts.
struct Before
{
    static uint32_t Waits() { return UIMapEventPanel::HasInstance() ? UIMapEventPanel::Instance()->Waits() : 0; }
    // Both are recorded when the object is made. A fight that was already going on then doesn't
    // count as a question later.
    const uint32_t Waited = Waits();
    const bool Fought = BattleHelper::IsInBattle();
};

// Somebody waits for a tap below it.
bool IsAskedBelow(const Before& before)
{
    auto menu = UIOptionOperationPanel::Existing();
    auto shop = UIMapShopPanel::Existing();
    auto loot = UIRewardPanel::Existing();
    return (BattleHelper::IsInBattle() && !before.Fought) ||
           (before.Waits() != before.Waited && UIMapEventPanel::Instance()->IsShown()) || (menu && menu->IsAsked()) ||
           (shop && shop->IsSpeaking()) || (loot && loot->IsOpen()) ||
           IsAnyOpen<UIDicePanel, UINarratorPanel, UIRoleChangeInfoTipPanel, UIItemStoragePanel, UICreateCharacterPanel>();
}

} // namespace

Task<> UIScreenTipPanel::Darken(std::function<Task<>()> begin)
{
    const Before before; // the first of them may ask at once
    auto steps = begin();
    // The panel is hidden in each frame in which somebody asks below it, and comes back when he
    // has his answer. While lines are being told it stays in any case.
    for (; !steps.IsDone(); co_await NextFrame())
        Anim_Content->Owner()->SetActive(_isTelling || !IsAskedBelow(before));
    Anim_Content->Owner()->SetActive(true);
    co_await steps;
}

// --- Words ---

Task<> UIScreenTipPanel::AutoShowTip(ScreenTipData data)
{
    // The text joins the opening that is running and doesn't begin a new one, which would cut off
    // the texts before it.
    const uint32_t opening = _opening.Current();
    if (_acting > 0)
        co_return co_await TellWithin(std::move(data), opening);
    CacheList.push_back(std::move(data));
    if (!IsRun)
        Forget(TellAll(opening));
    // This ends when the whole queue is told, not just this text. IsRun falls before the dark
    // fades, so the caller goes on during the fade.
    co_await Until([this, opening] { return (CacheList.empty() && !IsRun) || !_opening.Is(opening); }, Wait::AtEndOfFrame);
}

// What happens in the dark may wait for its words, and so may the room that it has led into: they aren't told after it,
// and it doesn't get light before they are.
Task<> UIScreenTipPanel::TellWithin(ScreenTipData data, uint32_t opening)
{
    // Counted before the wait, so that TellAll doesn't go on while this text still waits for its
    // turn.
    ++_within;
    co_await Until([this, opening] { return !_isTelling || !_opening.Is(opening); });
    if (_opening.Is(opening))
        co_await EnterTip(std::move(data), opening);
    if (_opening.Is(opening))
        --_within;
}

// One after the other, and the dark stays between them.
Task<> UIScreenTipPanel::TellAll(uint32_t opening)
{
    bool vanishes = false;
    IsRun = true;
    while (!CacheList.empty()) {
        // A copy is told, and the entry stays in the list until it is done; so the list isn't
        // empty while the last text is running.
        auto data = CacheList.front();
        vanishes = data.IsCloseAnim;
        co_await EnterTip(data, opening);
        co_await Until([this, opening] { return _within == 0 || !_opening.Is(opening); });
        if (!_opening.Is(opening))
            co_return;
        CacheList.erase(CacheList.begin());
    }
    // Set before Leave: a text that comes during the fade starts a new TellAll, and Leave then
    // sees IsRun and keeps the dark.
    IsRun = false;
    if (vanishes)
        Trans_Black->SetActive(false);
    else
        co_await Leave(opening);
}

Task<> UIScreenTipPanel::Leave(uint32_t opening)
{
    StopVoice();
    // Prepare may have switched the animator off for the last text, and "Hide" needs it.
    Anim_Content->SetEnabled(true);
    Anim_Content->Play("Hide");
    co_await Seconds(LeaveSeconds);
    if (_opening.Is(opening) && !IsRun)
        Trans_Black->SetActive(false);
}

void UIScreenTipPanel::Prepare(const ScreenTipData& data)
{
    for (auto& line : std::exchange(_tipsTextList, {}))
        if (line)
            Pool_TipText->Recycle(line->Trans());
    // Read before the mask is switched on and its alpha set below, which would make it look dark
    // in any case.
    const bool isDark = Image_Mask->Owner()->IsActiveInTree() && Image_Mask->Alpha() == 1;
    Anim_Content->Owner()->SetActive(true);
    Trans_Black->SetActive(true);
    Trans_Next->SetActive(false);
    Image_Mask->Owner()->SetActive(true);
    // With IsPlayStartAnim no animation plays: the mask and the words are set to full at once, and
    // the animator is off so that it can't change them.
    Anim_Content->SetEnabled(!data.IsPlayStartAnim);
    if (data.IsPlayStartAnim) {
        Image_Mask->SetAlpha(1);
        _contentGroup->Alpha = 1;
    } else
        Anim_Content->Play(isDark ? "Next" : "Show"); // between two texts it stays dark
    // All have their places from the beginning.
    for (auto& text : Split(Localized(data.Des), "|"))
        if (auto line = Pool_TipText->Alloc<Text>()) {
            // "A|B" gives two lines, both invisible until ShowLine brings them in.
            line->SetContent(text);
            line->SetAlpha(0);
            _tipsTextList.push_back(line);
        }
}

// One that fails leaves nobody in the dark.
static Task<> RunOption(const Ref<BaseOption>& option, const Ref<MapUnitElement>& element)
{
    return MapEventHelper::RunSteps(std::vector{option}, element, MapEventHelper::EStepMode::Run);
}

Task<> UIScreenTipPanel::EnterTip(ScreenTipData data, uint32_t opening)
{
    _isTelling = true;
    Prepare(data);
    for (size_t i = 0; i < _tipsTextList.size(); ++i) {
        co_await ShowLine(data, i, opening);
        // _isTelling isn't reset on this way out. Close has done so, and by now it may belong to
        // another text.
        if (!_opening.Is(opening))
            co_return;
    }
    // Cleared before the options run, so that a text from one of them can be told and Darken can
    // give way to a question.
    _isTelling = false;
    // These options all start at once, and nothing waits for them.
    if (data.IsNoWaitProcess)
        for (auto& option : data.Opts)
            Forget(RunOption(option, data.Element.Lock()));
    Image_Mask->Owner()->SetActive(!data.IsHideBlack);
    if (!data.IsNoWaitProcess)
        for (size_t i = 0; i < data.Opts.size() && _opening.Is(opening); ++i) {
            // While this is above zero, AutoShowTip tells a new text at once. In the queue it
            // would wait for this text to end, which itself waits for the option.
            ++_acting;
            co_await Darken([&] { return RunOption(data.Opts[i], data.Element.Lock()); });
            if (_opening.Is(opening))
                --_acting;
        }
}

Task<> UIScreenTipPanel::ShowLine(ScreenTipData data, size_t index, uint32_t opening)
{
    auto line = _tipsTextList[index].Lock();
    Ref<Tween> fade;
    // Only the first line can stand there at once; later ones fade in even with IsPlayStartAnim.
    if (index == 0 && data.IsPlayStartAnim)
        line->SetAlpha(1);
    else
        fade = Tweens::Change(line, &Text::Alpha, &Text::SetAlpha, 1, LineSeconds)->Ease(EEase::Linear);
    // The voice of the first line waits until the fade is over. Later lines are spoken while they
    // appear.
    if (index == 0 && fade) {
        co_await Seconds(LineSeconds);
        if (!_opening.Is(opening))
            co_return;
    }
    const auto speaker = data.OverrideSpeakRole == ESpeakerRole::None ? ESpeakerRole::BlackRole : data.OverrideSpeakRole;
    if (auto audio = AudioManager::Existing())
        co_await audio->PlayVoice(speaker, line->Content());
    if (data.IsClickBack) {
        // A tap made before the line was ready doesn't count.
        _isClick = false;
        Trans_Next->SetActive(true);
        co_await Until([this, opening] { return _isClick || !_opening.Is(opening); });
        Trans_Next->SetActive(false);
        co_return;
    }
    co_await Seconds(data.Duration);
    if (!_opening.Is(opening))
        co_return;
    StopVoice();
    // The duration may be shorter than the fade. The line is then set to full, so that it doesn't
    // stay half visible.
    if (fade) {
        fade->Kill();
        line->SetAlpha(1);
    }
}

// --- The colour ---

void UIScreenTipPanel::ShowColor(Color color)
{
    Anim_Content->Owner()->SetActive(true);
    Image_White->Color = color;
    Image_White->TakesPointer = true;
    Trans_White->SetActive(true);
}

Task<> UIScreenTipPanel::OpenScreen(float time, Color screenColor)
{
    // The number isn't needed here. Beginning a new one keeps an earlier CloseScreen or
    // AutoShowScreen from taking this colour away when its time is up.
    _color.Begin();
    _isCovered = true;
    ShowColor(screenColor);
    // The fade starts from the alpha of the given colour, so one that is opaque already covers the
    // screen at once. It stays until another call removes it.
    Tweens::Change(Image_White.Lock(), &Image::Alpha, &Image::SetAlpha, 1, time);
    co_await Seconds(time);
}

Task<> UIScreenTipPanel::CloseScreen(float time)
{
    const uint32_t color = _color.Begin();
    _isCovered = false;
    Tweens::Change(Image_White.Lock(), &Image::Alpha, &Image::SetAlpha, 0, time);
    co_await Seconds(time);
    // A colour that began during the fade keeps the image.
    if (_color.Is(color))
        Trans_White->SetActive(false);
}

Task<> UIScreenTipPanel::AutoShowScreen(float time, Color screenColor)
{
    const uint32_t color = _color.Begin();
    _isCovered = false;
    ShowColor(screenColor);
    Image_White->TakesPointer = screenColor.A == 1; // a tint hides nothing
    // Nothing fades here: the colour stands for the whole time and then disappears at once, unless
    // another has begun.
    co_await Seconds(time);
    if (_color.Is(color))
        Trans_White->SetActive(false);
}
