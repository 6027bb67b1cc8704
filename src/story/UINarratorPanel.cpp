/*
 * Tells a passage in groups of lines: each group is written out, spoken and left standing until
 * the player taps. Open splits the localized text and awaits Tell for one group after another, and
 * MakeRoom scrolls between them. Two Openings decide who may go on. Close ends _opening, so a Tell
 * that wakes up afterwards finds its number stale and quits without touching the panel. Only
 * CloseForAll ends _line, which turns away the calls that still wait for their turn.
 */
#include "story/UINarratorPanel.h"

#include "core/worlds/GameWorld.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UINarratorPanel);
REGISTER_OPERATION(UINarratorPanel, TestButton);

namespace {

constexpr float ScrollSeconds = 0.6f, MoveOnSeconds = 0.4f, ReadSeconds = 0.2f;

// Without an audio manager an empty task comes back, so callers can await the voice without asking
// first.
Task<> Say(ESpeakerRole speaker, std::string words)
{
    return AudioManager::HasInstance() ? AudioManager::Instance()->PlayVoice(speaker, std::move(words)) : Task<>();
}

std::vector<std::string> InGroups(const std::string& text, int32_t size)
{
    std::vector<std::string> groups;
    const auto lines = Split(text, "\n");
    for (size_t i = 0, each = std::max(size, 1); i < lines.size(); ++i)
        if (i % each == 0)
            groups.push_back(lines[i]);
        else
            groups.back() += "\n" + lines[i];
    return groups;
}

} // namespace

void UINarratorPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("MaxShowLineCount", MaxShowLineCount, Authored | Copied);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Image_CloseBtn", Image_CloseBtn);
    f.Bind("Anim_Content/Content/Trans_Closeup", Trans_Closeup);
    f.Bind("Anim_Content/Content/Trans_Closeup/Image_Closeup  ", Image_Closeup);
    f.Bind("Anim_Content/Content/Button_BreakBtn", Button_BreakBtn);
    const std::string view = "Anim_Content/Content/ScrollView_Content";
    f.Bind(view, ScrollView_Content);
    f.Bind(view + "/Image/Trans_Contiue", Trans_Contiue);
    f.Bind(view + "/Image/Trans_Contiue/Text_Contiue", Text_Contiue);
    f.Bind(view + "/Viewport/Rect_Vertical", Rect_Vertical);
    f.Bind(view + "/Viewport/Rect_Vertical/Text_NarrText", Text_NarrText);
    f.Bind(view + "/Viewport/Rect_Vertical/Text_NarrText/Text_NarrText_Base", Text_NarrText_Base);
}

void UINarratorPanel::Initialize()
{
    Anim_Content->SetActive(false);
    Button_BreakBtn->Owner()->SetActive(false);
    Weak<UINarratorPanel> self(this);
    Button_BreakBtn->OnClick.Add([self] { self->_isClickEndTalk = true; });
    InputListenerManager::RegisterInputEvent(
        Image_CloseBtn.Lock(), {.ClickCallBack = [self] { self->_isClickContine = true; }}, InputListenerManager::UI);
}

void UINarratorPanel::Uninitialize() { InputListenerManager::UnInputRegister(Image_CloseBtn.Lock()); }

Task<> UINarratorPanel::Open(std::string desKey, Ref<Sprite> closeUpSprite, ESpeakerRole overrideSpeaker)
{
    // The number is taken before the wait. Close merely frees the panel for whoever waits, but
    // CloseForAll makes the number stale, and the waiting call then returns untold.
    if (IsOpen) {
        const uint32_t line = _line.Current();
        co_await Until([this, line] {
            auto menu = UIOptionOperationPanel::Existing(); // the script before may ask something at once
            return !_line.Is(line) || (!IsOpen && !(menu && menu->IsAsked()));
        });
        if (!_line.Is(line))
            co_return;
    }
    // Asked only after the wait, so an empty key closes the panel in its turn and doesn't cut off
    // the passage before it.
    if (desKey.empty()) {
        Close();
        co_return;
    }
    const uint32_t opening = _opening.Begin();
    if (auto panel = UIOptionOperationPanel::Existing())
        panel->GiveWay();
    IsOpen = true;
    Trans_Closeup->SetActive(bool(closeUpSprite));
    Image_Closeup->SetSprite(closeUpSprite);
    Anim_Content->SetActive(true);
    Trans_Contiue->SetActive(false);
    Text_NarrText->SetContent("");
    Text_NarrText_Base->SetContent("");
    ScrollView_Content->BeginAtTop();
    AudioManager::PlayFx(&SoundFxConfig::EventTransform);

    GroupArr = InGroups(Localized(desKey), MaxShowLineCount);
    const auto speaker = overrideSpeaker == ESpeakerRole::None ? ESpeakerRole::NarrRole : overrideSpeaker;
    for (size_t i = 0; i < GroupArr.size() && _opening.Is(opening); ++i)
        co_await Tell(i, speaker, opening);
    // A stale number means that Close has run and another passage may have begun, which closing
    // here would cut off.
    if (_opening.Is(opening))
        Close();
}

Task<> UINarratorPanel::Tell(size_t group, ESpeakerRole speaker, uint32_t opening)
{
    // The hidden text gives the other one its size, so that no word jumps to another line while it is written.
    const std::string before = Text_NarrText->Content();
    Text_NarrText_Base->SetContent(before);
    // What was told before stays visible and the writing starts behind it. The count comes from
    // the laid-out text, so it must be taken before the new group is added.
    const size_t told = before.empty() ? 0 : Text_NarrText_Base->Lines().CharacterCount();
    const std::string all = before.empty() ? GroupArr[group] : before + "\n" + GroupArr[group];
    Text_NarrText->SetContent(all);
    Text_NarrText_Base->SetContent(all);
    Text_NarrText_Base->VisibleCharacters = told;
    if (group > 0) {
        MakeRoom();
        // The writing begins after 0.4 seconds, while the last 0.2 seconds of the scroll still
        // run.
        co_await Seconds(MoveOnSeconds);
    }

    Button_BreakBtn->Owner()->SetActive(true);
    // Cleared right before the writing, or an earlier click would finish this group at once.
    _isClickEndTalk = false;
    co_await Text_NarrText_Base->Write(BattleConfig::Instance()->ShopSpeakSpeed, told,
                                       [this, opening] { return _isClickEndTalk || !_opening.Is(opening); });
    if (!_opening.Is(opening))
        co_return;
    Button_BreakBtn->Owner()->SetActive(false);
    const bool isLast = group + 1 == GroupArr.size();
    Text_Contiue->SetContent(Localized(isLast ? "event_common_button_dianjijieshu" : "event_common_button_dianjijixu"));

    co_await Say(speaker, GroupArr[group]);
    co_await Seconds(ReadSeconds);
    if (!_opening.Is(opening))
        co_return;
    Trans_Contiue->SetActive(true);
    // A tap made during the writing doesn't count, only one after the prompt has appeared. The
    // wait also ends once the game world is gone, so the passage doesn't hang on a tap.
    _isClickContine = false;
    co_await Until([this, opening] { return _isClickContine || !_opening.Is(opening) || !GameWorld::HasInstance(); },
                   Wait::AtEndOfFrame);
    if (!_opening.Is(opening))
        co_return;
    if (auto audio = AudioManager::Existing())
        audio->StopVoice();
    Trans_Contiue->SetActive(false);
}

// What was read stays above, and the rest comes up from below.
void UINarratorPanel::MakeRoom()
{
    // The rebuild takes in the new text at once, and the old position is put back so that the
    // scroll starts where the reader was. The {} is its target, a normalized position of zero.
    const Vec2 place = Rect_Vertical->AnchoredPosition();
    Layout::Rebuild(Rect_Vertical->Owner());
    Rect_Vertical->SetAnchoredPosition(place);
    Tweens::Change(ScrollView_Content.Lock(), &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition, {},
                   ScrollSeconds);
}

void UINarratorPanel::Close()
{
    _opening.End();
    // The exchange stands first in the condition so that IsOpen is cleared even without audio. A
    // panel that wasn't open leaves the voice alone, as it may be somebody else's.
    if (auto audio = AudioManager::Existing(); std::exchange(IsOpen, false) && audio)
        audio->StopVoice();
    Button_BreakBtn->Owner()->SetActive(false);
    Anim_Content->SetActive(false);
}

void UINarratorPanel::CloseForAll()
{
    _line.End();
    Close();
}

void UINarratorPanel::TestButton() { Forget(Say(ESpeakerRole::NarrRole, Text_NarrText->Content())); }
