/*
 * Plays a passage page by page, with lines of text and voice on one track and moving pictures with
 * music on another. Show walks the pages, ChangeContent runs both tracks, and only the lines
 * decide when a page is over; the pictures are cut off there. Every Show and every Close takes a
 * new number from _opening, and the coroutines compare theirs after waiting, so older ones drop
 * out by themselves. Rows and images come from pools and stay in the caches until Clear gives them
 * back.
 */
#include "story/UIStoryTimePanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/BaseOption.h"
#include "map/BattleMapContent.h"
#include "map/units/MapUnitElement.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "ui/messages/UILoadingPanel.h"

REGISTER_CLASS(StoryCGShowData);
REGISTER_CLASS(MutiStoryTimeInfoData);
REGISTER_CLASS(UIStoryTimePanel);

namespace {

// CurtainSeconds serves both ways: as the wait before the first page and as the time Leave gives
// the closing animation before it hides the panel.
constexpr float CurtainSeconds = 1.33f, FadeSeconds = 2, TurnSeconds = 1, MusicSeconds = 3, ShortestPicture = 5;

void PlayMusic(const AudioClipData& music)
{
    if (auto audio = AudioManager::Existing(); music && audio)
        audio->SetBgmFadeInOut(music, MusicSeconds);
}

void StopVoice()
{
    if (auto audio = AudioManager::Existing())
        audio->StopVoice();
}

// False without an audio manager, so that lines then go on by their duration alone.
bool IsSpeaking() { return AudioManager::HasInstance() && AudioManager::Instance()->IsPlayVoiceing(); }

class ShowStoryTimePanelOption final : public BaseOption
{
    bool IsNoBackRoomBgm = false; // the music of the passage plays on
    std::vector<Ref<MutiStoryTimeInfoData>> MutiDescList;
    std::vector<Ref<BaseOption>> Options;
    FIELDS(BaseOption, IsNoBackRoomBgm, MutiDescList, Options)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The options are handed over, not run here: Show triggers them at the end, and this task
        // lasts until they are done.
        return UIStoryTimePanel::Instance()->Show(element, MutiDescList, Options, IsNoBackRoomBgm);
    }
};
REGISTER_CLASS(ShowStoryTimePanelOption);

// Templates may name it where a page of their own is turned. The panel turns the pages, so nothing is left to do.
class StoryMessageTurnPage final : public Component
{
public:
    void TurnPage() {}
};
REGISTER_CLASS(StoryMessageTurnPage);
REGISTER_OPERATION(StoryMessageTurnPage, TurnPage);

} // namespace

RECORD_FIELDS_OF(StoryCGShowData, Type, Tex, BGM, Duartion)

RECORD_FIELDS_OF(StoryTimeInfoData, IsCloseSpeak, OverrideSpeaker, Desc, CG, Duartion)

RECORD_FIELDS_OF(MutiStoryTimeInfoData, BGM, Infos)

// --- The panel ---

void UIStoryTimePanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_DescElement, Pool_ImageElement, Anim_Content);
    const std::string content = "Anim_Content/CanvasGroup_Content/";
    BIND_ALL(content, Rect_ImagePoint, CanvasGroup_DescContent);
    BIND_ALL(content + "Button/", Button_ContinueButton, Trans_Next);
}

void UIStoryTimePanel::Initialize()
{
    Anim_Content->Owner()->SetActive(false);
    Button_ContinueButton->Owner()->SetActive(false);
    Weak<UIStoryTimePanel> self(this);
    Button_ContinueButton->OnClick.Add([self] { self->IsCheckClickButton = true; });
    // Touches are noted even while nothing is shown. That does no harm, since PlayDesc clears the
    // flag before it waits for one.
    InputListenerManager::RegisterTouchUpEvent(Ref(this), [self] { self->IsCheckClickScreen = true; });
}

void UIStoryTimePanel::Uninitialize()
{
    InputListenerManager::UnRegisterTouchUpEvent(Ref(this));
    Clear();
}

Task<> UIStoryTimePanel::Show(Ref<MapUnitElement> element, std::vector<Ref<MutiStoryTimeInfoData>> pages,
                              std::vector<Ref<BaseOption>> opts, bool isNoBackRoomBgm)
{
    // From here on a passage that is still running is stale. It leaves IsOpen set, so the new one
    // takes over the open panel without a second curtain.
    const uint32_t passage = _opening.Begin();
    if (IsOpen)
        StopVoice();
    Clear();
    for (size_t i = 0; i < pages.size() && _opening.Is(passage); ++i) {
        if (!pages[i])
            continue;
        PlayMusic(pages[i]->BGM);
        CurrentPlayIndex = static_cast<int32_t>(i);
        co_await ChangeContent(pages[i]->Infos, passage);
    }
    if (_opening.Is(passage))
        Close(isNoBackRoomBgm);
    // Runs even if the passage was closed or replaced, so the steps behind it aren't lost.
    if (!opts.empty())
        co_await BattleHelper::TriggerOpts(opts, element);
}

Task<> UIStoryTimePanel::ChangeContent(std::vector<StoryTimeInfoData> showList, uint32_t passage)
{
    // The textures of the whole page are prepared up front, before the first of them is shown.
    for (auto& line : showList)
        if (line.CG && line.CG->Tex)
            line.CG->Tex->Texture->Prepare();
    if (!IsOpen) {
        IsOpen = true;
        Button_ContinueButton->Owner()->SetActive(false);
        Trans_Next->SetActive(false);
        // It may still be leaving.
        Anim_Content->Owner()->SetActive(false);
        Anim_Content->Owner()->SetActive(true);
        // Or the room would shine through where the loading curtain opens.
        if (IsAnyOpen<UILoadingPanel>())
            Anim_Content->Play("OpenInDark");
        co_await Pause(CurtainSeconds, passage);
        if (!_opening.Is(passage))
            co_return;
    }
    // The page before has faded the lines to 0, so they must be made visible again.
    CanvasGroup_DescContent->Alpha = 1;
    // Not awaited: the pictures run beside the lines. They are given the page's index and stop
    // once CurrentPlayIndex or the passage has changed.
    Forget(PlaySoundAndPicture(CurrentPlayIndex, showList, passage));
    co_await PlayDesc(showList, passage);
    if (!_opening.Is(passage))
        co_return;
    _linesFade = Tweens::Change(CanvasGroup_DescContent.Lock(), &CanvasGroup::Alpha, 0, TurnSeconds);
    co_await Pause(TurnSeconds, passage);
    if (_opening.Is(passage))
        Clear();
}

Task<> UIStoryTimePanel::Pause(float seconds, uint32_t passage)
{
    // Ends early once the passage is stale, so callers have to ask again afterwards whether they
    // may go on.
    const double end = Time::Now() + seconds;
    co_await Until([this, end, passage] { return Time::Now() >= end || !_opening.Is(passage); });
}

void UIStoryTimePanel::Close(bool isNoBackRoomBgm)
{
    // One new number does two things: it ends the running passage, and it lets a later Show or
    // Close call off the Leave started below.
    const uint32_t closing = _opening.Begin();
    // At once: what follows may have a voice of its own.
    StopVoice();
    // Nothing was shown, or the panel is already leaving. Either way it is hidden at once, and the
    // room's music isn't asked for a second time.
    if (!IsOpen) {
        Clear();
        return Anim_Content->Owner()->SetActive(false);
    }
    IsOpen = false;
    Anim_Content->Play("Close");
    if (auto map = BattleHelper::MapContent(); map && !isNoBackRoomBgm)
        map->BackRoomBgm();
    Forget(Leave(closing));
}

Task<> UIStoryTimePanel::Leave(uint32_t closing)
{
    co_await Seconds(CurtainSeconds);
    if (!_opening.Is(closing))
        co_return;
    Clear();
    Anim_Content->Owner()->SetActive(false);
}

void UIStoryTimePanel::Clear()
{
    // A fade left running would go on lowering the alpha that the next page has just set to 1.
    if (auto fade = std::exchange(_linesFade, nullptr))
        fade->Kill();
    // The list is emptied before its rows go back, so none can be recycled twice. Rows that no
    // longer exist are skipped.
    for (auto& text : std::exchange(_cacheTexts, {}))
        if (text)
            Pool_DescElement->Recycle(text->Trans());
    for (auto& image : std::exchange(_cacheImages, {}))
        if (image)
            Pool_ImageElement->Recycle(image->Trans());
    _currentCgImage = nullptr;
}

// --- The lines ---

Task<> UIStoryTimePanel::PlayDesc(std::vector<StoryTimeInfoData> showList, uint32_t passage)
{
    Trans_Next->SetActive(true);
    for (size_t i = 0; i < showList.size(); ++i) {
        co_await ShowLine(showList[i]);
        // Cleared after the line has come up, so a tap made before then doesn't skip it.
        IsCheckClickScreen = false;
        for (float time = 0; _opening.Is(passage) && !IsCheckClickScreen; time += Time::Delta()) {
            // Both must be over, the duration and the voice. With a Duartion of 3, a voice that
            // ends 5 seconds into this wait holds the line until 5, and one that ends after 2
            // holds it until 3. A tap ends the wait in any case.
            if (time >= showList[i].Duartion && !IsSpeaking())
                break;
            co_await EndOfFrame();
        }
        // Asked before the voice is stopped, because a stale passage would silence the one that
        // replaced it.
        if (!_opening.Is(passage))
            co_return;
        StopVoice();
    }
    co_await WaitClick(passage);
}

Task<> UIStoryTimePanel::ShowLine(StoryTimeInfoData line)
{
    // A line without words shows and says nothing, but PlayDesc still waits out its duration.
    if (line.Desc.empty())
        co_return;
    const std::string words = Localized(line.Desc);
    if (auto row = Pool_DescElement->Alloc<Text>()) {
        row->SetContent(words + "\n");
        row->SetAlpha(0);
        Tweens::Change(row, &Text::Alpha, &Text::SetAlpha, 1, FadeSeconds);
        _cacheTexts.push_back(row);
    }
    const auto speaker = line.OverrideSpeaker == ESpeakerRole::None ? ESpeakerRole::StoryRole : line.OverrideSpeaker;
    if (auto audio = AudioManager::Existing(); !line.IsCloseSpeak && audio)
        co_await audio->PlayVoice(speaker, words);
}

Task<> UIStoryTimePanel::WaitClick(uint32_t passage)
{
    Trans_Next->SetActive(false);
    Button_ContinueButton->Owner()->SetActive(true);
    // Cleared once the button is there, so that only a click on this page counts.
    IsCheckClickButton = false;
    co_await Until([this, passage] { return IsCheckClickButton || !_opening.Is(passage); }, Wait::AtEndOfFrame);
    Button_ContinueButton->Owner()->SetActive(false);
}

// --- The pictures, which go their own pace ---

Task<> UIStoryTimePanel::PlaySoundAndPicture(int32_t page, std::vector<StoryTimeInfoData> showList, uint32_t passage)
{
    Movement movement;
    for (size_t i = 0; i < showList.size(); ++i) {
        auto picture = showList[i].CG;
        // An entry without a picture takes no time here: the picture before stays, and the next
        // one follows as soon as its time is up.
        if (!picture)
            continue;
        if (auto before = std::exchange(_currentCgImage, nullptr).Lock())
            Tweens::Change(before, &Image::Alpha, &Image::SetAlpha, 0, FadeSeconds);
        PlayMusic(picture->BGM);
        movement.To = {};
        movement.Scale = 1;
        if (picture->Tex)
            ShowPicture(*picture, i == 0, movement);
        // A Duartion of 3 is raised to 5, one of 8 stays. The length is therefore never 0 when the
        // movement divides by it.
        const float length = std::max(picture->Duartion, ShortestPicture);
        for (float time = 0; time < length; time += Time::Delta()) {
            if (auto image = _currentCgImage.Lock(); image && movement.IsOn) {
                const float part = time / length;
                image->Owner()->Rect()->SetAnchoredPosition(movement.To * part);
                const float scale = 1 + (movement.Scale - 1) * part;
                image->Trans()->SetLocalScale({scale, scale, scale});
            }
            co_await EndOfFrame();
            // The page alone wouldn't do, since another passage may be at the same index.
            if (!_opening.Is(passage) || CurrentPlayIndex != page)
                co_return;
        }
    }
}

void UIStoryTimePanel::ShowPicture(const StoryCGShowData& picture, bool isFirst, Movement& movement)
{
    auto image = Pool_ImageElement->Alloc<Image>();
    if (!image)
        return;
    image->SetSprite(picture.Tex);
    auto rect = image->Owner()->Rect();
    image->Owner()->SetSiblingIndex(0); // those that are leaving cover it
    // Only the list's first entry fades in. A later picture is opaque from the start and appears
    // as the one above it fades away.
    image->SetAlpha(isFirst ? 0.0f : 1.0f);
    if (isFirst)
        Tweens::Change(image, &Image::Alpha, &Image::SetAlpha, 1, FadeSeconds);

    using enum StoryCGShowData::EType;
    const Vec2 size = picture.Tex->Size;
    const float frame = Rect_ImagePoint->Width();
    // Position and scale are set anew because a pooled image may still have those of its last
    // movement.
    auto layOut = [&](Vec2 min, Vec2 max, Vec2 pivot, Vec2 delta) {
        rect->SetAnchors(min, max);
        rect->SetPivot(pivot);
        rect->SetSizeDelta(delta);
        rect->SetAnchoredPosition({});
        rect->SetLocalScale({1, 1, 1});
    };
    switch (picture.Type) {
    // The image hangs on the left edge at full height and moves by what is too wide. With a frame
    // of 1920 and a width of 2400, To.X is -480, and halfway through the image stands at -240.
    // RightToLeft mirrors this with +480.
    case LeftToRight:
        layOut({0, 0}, {0, 1}, {0, 0.5f}, {size.X, 0});
        movement = {{frame - size.X, 0}, 1, true};
        break;
    case RightToLeft:
        layOut({1, 0}, {1, 1}, {1, 0.5f}, {size.X, 0});
        movement = {{size.X - frame, 0}, 1, true};
        break;
    // Starts at the picture's own size and shrinks around the centre until its width fits the
    // frame: 1920 / 2400 gives 0.8, with 0.9 at half time.
    case FromNearToFar:
        layOut({0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, size);
        movement = {{}, frame / size.X, true};
        break;
    case NoPlayAnim:
        layOut({0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, size);
        movement.IsOn = false;
        break;
    case None: break;
    }
    _currentCgImage = image;
    _cacheImages.push_back(image);
}
