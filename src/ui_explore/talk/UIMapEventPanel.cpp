/*
 * Runs a dialogue page by page. Open shows the panel and the first page; ShowSessionContent lays a
 * page out, runs its steps, says its texts, then closes, offers answers or goes on to the next
 * page. ShowDialogContent cuts a text into groups, and ShowGroup waits for a tap after each. Much
 * of this spans co_await, so a coroutine remembers the number of the opening it began under and
 * stops once _opening has moved on. _shown does the same for the panel, which may hide and return
 * while the dialogue lasts.
 */
#include "ui_explore/talk/UIMapEventPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/task/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "events/MapEventHelper.h"
#include "events/talk/BranchContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/Elements.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIMapEventPanel);

namespace {

constexpr float ArriveSeconds = 0.8f, LeaveSeconds = 0.5f, ShortWait = 0.2f;
constexpr float UnreadSeconds = 0.5f;   // of the player's own time, however fast a scene runs
constexpr float CoveredByWords = 0.75f; // units of the map
constexpr Vec2 LargestBust{550, 550}, LargestOtherBust{390, 390};

void StopVoice()
{
    if (auto audio = AudioManager::Existing())
        audio->StopVoice();
}

void HideMap(bool isHidden)
{
    if (IsAnyOpen<UIMapPanel>())
        UIMapPanel::Instance()->SetHide(isHidden);
}

// A page that brings nothing but answers. ShowSessionContent leaves _said alone for it, so the
// words that the answers belong to stay.
bool IsOnlyAnswers(const ShowContent& page)
{
    return page.ShowStrs.empty() && page.TriggerContents.empty() && page.OverrideName.empty() &&
           page.OverrideCharaSprite.empty() && !page.TrackImage;
}

bool HasLabel(const Ref<OptionData>& choice) { return choice && !choice->Description.empty(); }

// An option without a label but with Funcs counts here, so its page goes to OfferChoices, though
// it gets no button on the panel.
bool IsChoice(const Ref<OptionData>& choice) { return HasLabel(choice) || (choice && !choice->Funcs.empty()); }

// Else only the dialogue itself holds the player. A script that runs beside, or in a shop, holds nobody, and still goes on.
bool IsScriptRunning()
{
    return MapEventHelper::Telling::IsAny() || (BattleHelper::MapHero() && GameWorld::Instance()->PlotState());
}

// Puts a pooled picture below its place.
Task<Weak<SceneObject>> PlaceCopy(std::string path, Weak<SceneObject> place)
{
    // Shared with the callback, so that it has somewhere to write even if this coroutine is gone
    // by then.
    auto copy = std::make_shared<Ref<SceneObject>>();
    co_await GameHelper::Alloc<SceneObject>(path, [copy](Ref<SceneObject> made) { *copy = std::move(made); });
    // When nothing was made the place is left as it was, and the caller gets an empty handle.
    if (*copy) {
        place->SetActive(true);
        GameHelper::RestTransform((*copy)->Trans(), place->Trans());
    }
    co_return *copy;
}

} // namespace

void UIMapEventPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f.Bind("Anim_Content", Anim_Content);
    BIND_ALL("Anim_Content/Mask/", Image_SceneBg, Trans_SceneBg);
    const std::string content = "Anim_Content/Content/";
    BIND_ALL(content + "CharaBust/", Image_CharaBust, Trans_CharaBustPrefab);
    const std::string track = content + "Trans_TrackBust";
    f.Bind(track, Trans_TrackBust);
    BIND_ALL(track + "/Content/", Image_TrackBust, Trans_TrackText);
    f.Bind(track + "/Content/Trans_TrackText/ScrollView_Track", ScrollView_Track);
    f.Bind(track + "/Content/Trans_TrackText/ScrollView_Track/Viewport/Rect_TrackContent/Text_TrackContent",
           Text_TrackContent);
    const std::string base = content + "Base/";
    f.Bind(base + "FrontBlack/Image_TriggerSelect", Image_TriggerSelect);
    f.Bind(base + "Trans_ContentName", Trans_ContentName);
    f.Bind(base + "Trans_ContentName/Text_ContentName", Text_ContentName);
    f.Bind(base + "Anim_TextDes", Anim_TextDes);
    f.Bind(base + "Anim_TextDes/Text_Des", Text_Des);
    BIND_ALL(base, Anim_DialogTip, TabButtons_SelectBox);
}

void UIMapEventPanel::Initialize()
{
    Anim_Content->Owner()->SetActive(false);
    // A tap merely sets a flag. ShowGroup clears it right before it waits, so earlier taps don't
    // count.
    auto next = [self = Weak<UIMapEventPanel>(this)] { self->IsNextStep = true; };
    using Manager = InputListenerManager;
    Manager::RegisterInputEvent(Image_TriggerSelect->Owner(), {.PressCallBack = next}, Manager::UI);
    // The finger that scrolls a long document has not read it yet, nor has one that only rests there.
    auto release = [next, view = ScrollView_Track](EPressState press) {
        // A drag goes on only where there is nothing to scroll: content 300 high in a viewport of
        // 400 does, content 900 high doesn't.
        if (press == EPressState::Drag && view->Content->Height() <= view->Viewport->Height())
            next();
    };
    Manager::RegisterInputEvent(ScrollView_Track->Owner(), {.ClickCallBack = next, .CancelCallBack = release}, Manager::UI);
}

// --- Coming and going ---

Task<> UIMapEventPanel::Open(Ref<BranchContent> branch, Ref<MapUnitElement> unit)
{
    // From here on the checks of an earlier dialogue fail, and its coroutines stop at their next
    // one.
    const uint32_t opening = _opening.Begin();
    auto record = BattleHelper::Record();
    if (!unit && record)
        unit = record->CurrentTriggerNode.Lock();
    _cacheTrigger = unit;
    IsOpen = true;
    TriggerBranch = branch;
    CurrentOptData = nullptr;
    // He looks up from his papers, or they would lie under the words and take their taps.
    if (auto map = UIMapPanel::Existing(); map && map->CurrentPageType != MainPageType::None)
        map->CloseMenu();
    if (auto panel = UIOptionOperationPanel::Existing())
        panel->GiveWay();
    _name = branch->Name;
    // Set before the panel comes, because ClearPage already takes the name and the bust from it.
    _said = branch->Contents.empty() ? nullptr : branch->Contents.front();
    co_await OpenAnim();
    // During the arrival the dialogue may have been closed, or another one opened.
    if (_opening.Is(opening))
        co_await ShowSessionContent(_said);
    // ShowSessionContent has returned without counting a page, so _pages is still the number to
    // compare with: any page a script shows later changes it and calls the ending off.
    if (_opening.Is(opening) && !_said)
        Forget(EndWithScript(opening, _pages)); // there is no first page to go on from
}

Task<> UIMapEventPanel::Close()
{
    IsOpen = false;
    // Ends the waits in ShowGroup and _ShowOrginOption, which watch this number besides the tap or
    // the answer.
    _opening.End();
    const uint32_t closed = _opening.Current();
    co_await CloseAnim();
    // If another dialogue has opened during the fade, TriggerBranch is already its own and has to
    // stay.
    if (_opening.Is(closed))
        TriggerBranch = nullptr;
}

Task<> UIMapEventPanel::Follow(Ref<Transform> target)
{
    auto hero = BattleHelper::MapHero();
    // Without an active hero in a room that has its art, the camera stays where it is.
    auto room = hero && hero->Owner()->IsActive() ? hero->Room() : nullptr;
    if (target && room && room->RoomArt)
        co_await room->RoomArt->SetFollowCamera(target);
}

Task<> UIMapEventPanel::OpenAnim()
{
    auto branch = TriggerBranch;
    if (!branch)
        co_return;
    // A CloseAnim that is still waiting gives up at its next check, so the last call decides
    // whether the panel stands.
    const uint32_t shown = _shown.Begin();
    if (auto unit = _cacheTrigger.Lock(); unit && !unit->Owner()->Rect() && !branch->IsNoMoveCamera) {
        if (auto hero = BattleHelper::MapHero())
            hero->LookAtTarget(unit->Trans());
        co_await Follow(unit->Trans());
        // The panel isn't visible yet while the camera travels. A CloseAnim in that time just ends
        // _shown, and this is where it takes effect.
        if (!_shown.Is(shown))
            co_return;
    }
    HideMap(true);
    if (!branch->IsNoMoveCamera)
        LiftRoom();
    Anim_Content->Owner()->SetActive(true);
    Anim_Content->SetBool("IsShow", true);
    AudioManager::PlayFx(&SoundFxConfig::AppearDialogPanel);
    // On a new opening _asking doesn't hold its number yet, so the words of the last dialogue are
    // cleared.
    if (!IsAsking()) // else it was only hidden, for a roll of somebody else's
        ClearPage(*branch);

    // Copies from an earlier showing go back first. Their handles are overwritten below, and
    // nothing would return them afterwards.
    ReturnObjects();
    // SceneBgObj takes the place of the sprite: with both set, the sprite stays hidden and the
    // object is placed further down.
    const bool hasScene = !branch->IsUseRealScene && !branch->SceneSprite.empty();
    Image_SceneBg->Owner()->SetActive(hasScene && branch->SceneBgObj.empty());
    if (hasScene && branch->SceneBgObj.empty())
        Image_SceneBg->SetSprite(Resources::Load<Sprite>(branch->SceneSprite));
    if (!branch->CharaObj.empty())
        _cacheCharaObj = co_await PlaceCopy(branch->CharaObj, Trans_CharaBustPrefab);
    if (!branch->SceneBgObj.empty())
        _cacheSceneBg = co_await PlaceCopy(branch->SceneBgObj, Trans_SceneBg);
    // Holds the caller until the panel has arrived, so the words don't start during the animation.
    co_await Seconds(ArriveSeconds);
}

void UIMapEventPanel::ClearPage(const BranchContent& branch)
{
    Anim_TextDes->Owner()->SetActive(false);
    Trans_TrackBust->SetActive(false);
    Anim_DialogTip->Owner()->SetActive(false);
    TabButtons_SelectBox->Anim->SetBool("IsShow", false);
    ShowSpeaker(branch);
}

// That of the dialogue, or of this page alone.
void UIMapEventPanel::ShowSpeaker(const BranchContent& branch)
{
    // The override isn't stored in _name, so the next page without one shows the dialogue's own
    // speaker again.
    ShowName(_said && !_said->OverrideName.empty() ? _said->OverrideName : _name);
    const bool isOther = _said && !_said->OverrideCharaSprite.empty();
    // CharaObj replaces the sprite of the branch, but not one that the page brings itself.
    const bool hasBust = !branch.IsUseRealScene && branch.CharaSprite && branch.CharaObj.empty();
    const bool hasPicture = _said && _said->TrackImage; // in his place
    // The order of precedence is the page's picture, then the page's own bust, then the bust of
    // the branch.
    Image_CharaBust->Owner()->SetActive((isOther || hasBust) && !hasPicture);
    Image_CharaBust->SetSprite(isOther ? Resources::Load<Sprite>(_said->OverrideCharaSprite) : branch.CharaSprite);
    GameHelper::AdjustImage(Image_CharaBust.Lock(), isOther ? LargestOtherBust : LargestBust);
}

void UIMapEventPanel::ShowName(const std::string& name)
{
    Text_ContentName->SetContent(Localized(name));
    // The test is on the key, not on the localized text. An empty key or Nobody hides the plate.
    Trans_ContentName->SetActive(!name.empty() && name != ShowContent::Nobody);
}

void UIMapEventPanel::SetContentName(const std::string& name)
{
    // Kept for the pages to come. On the page that stands there it also replaces an override,
    // until ShowSpeaker runs again.
    _name = name;
    ShowName(name);
}

// The words and the evening behind them cover the lower part of the screen: whoever stands there is lifted above them.
void UIMapEventPanel::LiftRoom()
{
    // The active room may have changed since the last time, and the camera of the old one would
    // stay lifted.
    LowerRoom();
    auto record = BattleHelper::Record();
    auto room = record ? record->CurrentActiveRoom() : nullptr;
    _lifted = room && room->RoomArt ? room->RoomArt->VirtualCam : nullptr;
    if (_lifted)
        _lifted->CoveredBelow = CoveredByWords;
}

void UIMapEventPanel::LowerRoom()
{
    // Emptying _lifted first makes a second call harmless, and a camera that is gone is passed
    // over.
    if (auto camera = std::exchange(_lifted, nullptr).Lock())
        camera->CoveredBelow = 0;
}

bool UIMapEventPanel::IsShown() const { return Anim_Content->Owner()->IsActive(); }

Task<> UIMapEventPanel::CloseAnim()
{
    if (!Anim_Content->Owner()->IsActive()) {
        _shown.End(); // it may be about to come
        co_return;
    }
    // An OpenAnim from here on takes over: each check below then returns and leaves the panel to
    // it.
    const uint32_t shown = _shown.Begin();
    StopVoice();
    LowerRoom(); // before it is light again
    co_await Seconds(ShortWait);
    if (!_shown.Is(shown))
        co_return;
    // A question or text that still waits for the player is kept for the return, as in OpenAnim.
    // After Close, IsOpen is false and the words go.
    if (!IsAsking()) {
        Anim_TextDes->Owner()->SetActive(false);
        Trans_TrackBust->SetActive(false);
    }
    AudioManager::PlayFx(&SoundFxConfig::DisapearDialogPanel);
    Anim_Content->SetBool("IsShow", false);
    HideMap(false);
    co_await Seconds(LeaveSeconds);
    if (!_shown.Is(shown))
        co_return;
    // Switched off after the leaving animation, which would otherwise be cut short.
    Anim_Content->Owner()->SetActive(false);
    ReturnObjects();
    if (auto hero = BattleHelper::MapHero(); hero && hero->Model)
        co_await Follow(hero->Model->Trans_Center.Lock());
}

void UIMapEventPanel::ReturnObjects()
{
    // Each handle is emptied before its object is recycled, so a second call can't give the same
    // object back twice.
    for (auto* copy : {&_cacheCharaObj, &_cacheSceneBg})
        if (auto object = std::exchange(*copy, nullptr).Lock())
            GameHelper::Recycle(object->Trans());
    Trans_CharaBustPrefab->SetActive(false);
    Trans_SceneBg->SetActive(false);
}

// --- Pages ---

Task<> UIMapEventPanel::ShowSessionContent(std::string contentId)
{
    if (!TriggerBranch)
        return {};
    auto& pages = TriggerBranch->Contents;
    // Empty entries are skipped. An unknown id passes null on, which the other overload logs.
    auto found = std::find_if(pages.begin(), pages.end(), [&](auto& page) { return page && page->Id == contentId; });
    return ShowSessionContent(found == pages.end() ? nullptr : *found);
}

Task<> UIMapEventPanel::ShowSessionContent(Ref<ShowContent> content)
{
    if (!IsOpen)
        co_return; // a choice may have ended the dialogue that it was to lead on
    if (!content) {
        Log::Error("当前事件显示不存在");
        co_return;
    }
    // The number of this page. Comparing it with _pages after the waits tells whether another page
    // has been shown since.
    const uint32_t opening = _opening.Current(), number = ++_pages;
    if (!IsOnlyAnswers(*content))
        _said = content;
    // A roll has hidden it, and its outcome leads to this page.
    if (!IsShown())
        co_await OpenAnim();
    if (!_opening.Is(opening))
        co_return;
    auto unit = _cacheTrigger.Lock();
    // Laid out before its steps run, so that what they change on the panel isn't overwritten by
    // it.
    ShowPage(*content);
    if (!content->TriggerContents.empty())
        co_await BattleHelper::TriggerOpts(content->TriggerContents, unit);
    // They may have hidden it, and its words need it.
    if (_opening.Is(opening) && !content->ShowStrs.empty() && !IsShown()) {
        co_await OpenAnim();
        if (!_opening.Is(opening))
            co_return;
        // OpenAnim has cleared the page on its way in, so it is laid out again.
        ShowPage(*content);
    }
    for (size_t i = 0; i < content->ShowStrs.size() && _opening.Is(opening); ++i)
        co_await ShowDialogContent(content, content->IsScreenTextShow, content->ShowStrs[i]);
    if (!_opening.Is(opening))
        co_return;

    if (content->IsConfirmClose) {
        auto world = BattleHelper::Record();
        const bool hasWorld = bool(world);
        // Closing comes before ConfirmFuncs, since they may open a dialogue of their own, which a
        // later Close would end. It also ends this opening, so EndWithScript isn't started below.
        co_await Close();
        co_await MapEventHelper::RunSteps(content->ConfirmFuncs, unit, MapEventHelper::EStepMode::Run,
                                          [=] { return bool(world) == hasWorld; });
    } else if (!content->Skills.empty() || std::ranges::any_of(content->Options, IsChoice)) {
        co_await OfferChoices(content, unit, opening);
    } else if (auto next = TriggerBranch->PageAfter(content)) {
        // Awaited, so the task of the first page lasts until all pages that follow by themselves
        // are done.
        co_await ShowSessionContent(next);
    }
    // Page 4 that led on to page 5 finds _pages at 5 and leaves the ending to it. The wait is not
    // awaited: a script may itself be waiting for this task, and each would then wait for the
    // other.
    if (_opening.Is(opening) && number == _pages)
        Forget(EndWithScript(opening, number));
}

// Nothing leads on from this page. The script that shows it may still add to it, turn it or end the dialogue; once that is
// over nobody would let the player go.
Task<> UIMapEventPanel::EndWithScript(uint32_t opening, uint32_t page)
{
    co_await NextFrame(); // one script may follow another
    // Whichever comes first: the dialogue ends, another page is shown, or no script runs any more.
    // Only the last case closes the panel below.
    co_await Until([this, opening, page] { return !_opening.Is(opening) || page != _pages || !IsScriptRunning(); });
    if (!_opening.Is(opening) || page != _pages)
        co_return;
    Log::Error("nothing leads on in the dialogue " + TriggerBranch->Name + ", which ends here");
    co_await Close();
}

void UIMapEventPanel::ShowPage(const ShowContent& page)
{
    if (_said.Raw() != &page)
        return; // answers alone stand beside the words before them
    ShowSpeaker(*TriggerBranch);
    const bool hasPicture = bool(page.TrackImage);
    Trans_TrackText->SetActive(page.IsScreenTextShow);
    // Holds both the text and the picture, so either of them needs it.
    Trans_TrackBust->SetActive(page.IsScreenTextShow || hasPicture);
    if (hasPicture)
        Image_TrackBust->SetSprite(page.TrackImage);
    Image_TrackBust->Owner()->SetActive(hasPicture);
    // A text without a picture stands in the middle.
    Text_TrackContent->SetAlignment(hasPicture ? ETextAlignment::UpperLeft : ETextAlignment::MiddleCenter);
}

std::vector<std::string> UIMapEventPanel::Groups(const std::string& text, bool isScreenTip)
{
    auto pieces = Split(text, isScreenTip ? "|" : "\n");
    // Empty parts are dropped here: "a|b||c" gives a, b and c.
    if (isScreenTip) {
        std::erase(pieces, "");
        return pieces;
    }
    std::vector<std::string> groups;
    // Lines go in pairs, and an odd last one stands alone: three lines a, b, c give "a\nb" and
    // then "c".
    for (size_t i = 0; i < pieces.size(); i += 2)
        groups.push_back(i + 1 < pieces.size() ? pieces[i] + "\n" + pieces[i + 1] : pieces[i]);
    return groups;
}

Task<> UIMapEventPanel::ShowDialogContent(Ref<ShowContent> content, bool isScreenTip, std::string des)
{
    if (!IsOpen)
        co_return;
    const uint32_t opening = _opening.Current();
    auto speaker = ESpeakerRole::None;
    if (content) {
        // The page's speaker comes first, then that of the branch, then the narrator. Without a
        // page it stays None, and ShowGroup plays no voice.
        speaker = content->OverrideSpeaker != ESpeakerRole::None ? content->OverrideSpeaker : TriggerBranch->Speaker;
        if (speaker == ESpeakerRole::None)
            speaker = ESpeakerRole::NarrRole;
    }
    // The document goes to Text_TrackContent, which leaves the usual place of the words free for a
    // hint.
    if (isScreenTip)
        Text_Des->SetContent(Localized("ui_common_eventpanel_clickover"));
    else {
        Trans_TrackText->SetActive(false);
        // For speech the frame stays only if it holds a picture.
        Trans_TrackBust->SetActive(Image_TrackBust->Owner()->IsActive());
    }
    // Localized before it is cut, because the separators belong to the translated text and not to
    // the key.
    const auto groups = Groups(Localized(des), isScreenTip);
    for (size_t i = 0; i < groups.size(); ++i) {
        // The dialogue is over, and the panel may already belong to the next one, so nothing more
        // is touched.
        if (!co_await ShowGroup(groups[i], isScreenTip, speaker, opening))
            co_return;
        if (i + 1 < groups.size()) {
            // Between two groups the tip plays its way out, and the next text waits for it. After
            // the last group it is switched off at once.
            Anim_DialogTip->Play("Hide");
            co_await Seconds(LeaveSeconds);
            if (!_opening.Is(opening))
                co_return;
            if (isScreenTip)
                Text_TrackContent->SetContent("");
        }
        Anim_DialogTip->Owner()->SetActive(false);
    }
    if (isScreenTip)
        Text_Des->SetContent(""); // answers may follow, and a tap doesn't go on from there
}

// True when the player has read it; false when the dialogue is over.
Task<bool> UIMapEventPanel::ShowGroup(std::string text, bool isScreenTip, ESpeakerRole speaker, uint32_t opening)
{
    ++_waits;
    // Marked before the text is set, so a panel that is hidden and brought back from here on keeps
    // its words.
    _asking = opening;
    if (isScreenTip) {
        Trans_TrackBust->SetActive(true); // a step may add it to any page
        Trans_TrackText->SetActive(true);
        // The last document may have been left scrolled down.
        ScrollView_Track->BeginAtTop();
    }
    (isScreenTip ? Text_TrackContent : Text_Des)->SetContent(text);
    Anim_TextDes->Owner()->SetActive(true);
    Anim_TextDes->Play("Show");
    if (auto audio = AudioManager::Existing(); speaker != ESpeakerRole::None && audio)
        co_await audio->PlayVoice(speaker, text);
    // Multiplied by the scale because the wait runs on scaled time: at scale 2 it is one scaled
    // second, which is half a second for the player.
    co_await Seconds(UnreadSeconds * Time::Scale());
    if (_opening.Is(opening)) {
        Anim_DialogTip->Owner()->SetActive(true);
        Anim_DialogTip->Play("Show");
        // Cleared this late so that a tap during the voice call or the wait above doesn't skip the
        // text.
        IsNextStep = false;
        co_await Until([this, opening] { return IsNextStep || !_opening.Is(opening); });
    }
    const bool isRead = _opening.Is(opening);
    if (isRead) {
        // Reset only when the text was read. Otherwise _asking may already hold the number of the
        // next dialogue.
        _asking = 0;
        AudioManager::PlayFx(&SoundFxConfig::EventNextClick);
    }
    // The voice may be that of the next dialogue already.
    if (isRead || !IsOpen)
        StopVoice();
    co_return isRead;
}

void UIMapEventPanel::TestButton()
{
    if (auto audio = AudioManager::Existing(); TriggerBranch && audio)
        Forget(audio->PlayVoice(TriggerBranch->Speaker, Text_Des->Content()));
}

// --- Choices ---

Task<> UIMapEventPanel::OfferChoices(Ref<ShowContent> page, Ref<MapUnitElement> unit, uint32_t opening)
{
    ++_waits;
    // Close empties TriggerBranch, so the branch is held here across the waits.
    auto branch = TriggerBranch;
    // The panel's own buttons serve when the branch wants them and at least one option has a
    // label. Else the menu asks, for which there must be a unit.
    if (branch->IsUseOrginSelect && std::any_of(page->Options.begin(), page->Options.end(), HasLabel)) {
        co_await _ShowOrginOption(page, unit, opening);
        co_return;
    }
    // Taken before the menu opens, so that a page shown meanwhile ends the loop instead of being
    // covered by the old question.
    const uint32_t pages = _pages;
    // The options are fetched anew each round, since they may have changed while the menu was
    // away. When none are left the dialogue leads on.
    while (!branch->IsUseOrginSelect && unit && !page->GetOptions(branch, unit)->Options.empty()) {
        auto menu = UIOptionOperationPanel::Instance();
        // It may still stand open for something else.
        menu->Close();
        const bool isAnswered = co_await menu->Open(branch, page, unit);
        // Whatever else sends the menu away, the question stays.
        if (isAnswered || !_opening.Is(opening) || pages != _pages)
            co_return;
        // Lets a frame pass, or a menu that returns at once would keep this loop spinning.
        co_await NextFrame();
    }
    if (!_opening.Is(opening))
        co_return;
    // Reached when there was nothing to ask, or nothing any more.
    if (auto next = branch->PageAfter(page))
        co_await ShowSessionContent(next);
}

Task<> UIMapEventPanel::_ShowOrginOption(Ref<ShowContent> page, Ref<MapUnitElement> unit, uint32_t opening)
{
    auto box = TabButtons_SelectBox.Lock();
    // An earlier page may have used more of them: after four answers, a page with two would still
    // show the last two.
    for (auto& button : box->Buttons)
        button->Owner()->SetActive(false);
    for (size_t i = 0; i < page->Options.size(); ++i)
        RegisterOptButton(static_cast<int>(i), page->Options[i]);
    // Emptied before the wait, which would otherwise end at once with the answer to an earlier
    // question.
    CurrentOptData = nullptr;
    box->Anim->SetBool("IsShow", true);
    _asking = opening;
    co_await Until([this, opening] { return CurrentOptData || !_opening.Is(opening); });
    if (!_opening.Is(opening))
        co_return;
    // Answered before its consequences run: if they hide the panel and bring it back, OpenAnim
    // clears it instead of keeping the old question.
    _asking = 0;
    co_await GameHelper::Choose(CurrentOptData, TriggerBranch, page, unit);
}

void UIMapEventPanel::RegisterOptButton(int index, const Ref<OptionData>& optData)
{
    auto box = TabButtons_SelectBox.Lock();
    // An answer needs both a button and a text: with four buttons and three texts, index 3 is
    // refused.
    if (index < 0 || index >= static_cast<int>(std::min(box->Buttons.size(), box->Texts.size()))) {
        Log::Error("the dialogue has no button " + ToText(index));
        return;
    }
    auto button = box->Buttons[index].Lock();
    // The buttons are used again for each page, and an old listener would still give its old
    // answer.
    button->OnChange.RemoveAll();
    // Switched off without a call of OnChange, so that the next tap is a change to on, which the
    // listener below waits for.
    button->SetOnSilently(false);
    button->Owner()->SetActive(HasLabel(optData));
    if (!HasLabel(optData))
        return;
    box->Texts[index]->SetContent(Localized(optData->Description));
    button->OnChange.Add([self = Weak<UIMapEventPanel>(this), optData](bool isOn) {
        // Being switched off is no answer, and after the first answer further taps are ignored
        // until the next question empties CurrentOptData.
        if (!isOn || self->CurrentOptData)
            return;
        AudioManager::PlayFx(&SoundFxConfig::EventDialogButtonClick);
        self->TabButtons_SelectBox->Anim->SetBool("IsShow", false);
        Log::Info("关闭选择按钮");
        // This is what the wait in _ShowOrginOption looks for; the choice itself is carried out
        // there.
        self->CurrentOptData = optData;
    });
}
