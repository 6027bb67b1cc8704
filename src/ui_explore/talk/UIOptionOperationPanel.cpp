/*
 * Shows the options of a unit, waits for the player's choice and runs it. Show is the waiting
 * core: it calls Present, which adds the rows one by one, and sleeps until a row's button has put
 * an option into _chosen; then OnActionOption closes the menu, walks the hero up if needed and
 * runs the callback. Two counters tell a resumed task whether it is still wanted: _opening for the
 * question as a whole, _shown for what is on the screen. PutAside ends only the second, so that
 * TakeUp can present the same question again to the Show that still waits.
 */
#include "ui_explore/talk/UIOptionOperationPanel.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Surprise.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "events/EventData.h"
#include "events/dice/SkillContent.h"
#include "events/talk/BranchContent.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/saves/GameWorldRecord.h"
#include "model/saves/SaveManager.h"
#include "services/AudioManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "tags/TagsConfig.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIOptionOperationElement.h"

REGISTER_CLASS(UIOptionOperationPanel);

namespace {

constexpr float RowSeconds = 0.2f, TipSeconds = 6;
constexpr float HeightBelowWords = 228, HeightAlone = 276;
// Arriving is stricter than being near, so a hero who has just walked up to a place isn't sent
// there again by the next option.
constexpr float NearEnough = 0.15f, ArrivedAt = 0.1f; // units of the map

// None for a place that is only looked at.
EArtRoomType CurrentRoomType()
{
    auto record = BattleHelper::Record();
    auto room = record ? record->CurrentActiveRoom() : nullptr;
    return room && room->RoomArt ? room->RoomArt->RoomType : EArtRoomType::None;
}

// Whether the hero still has to do with the unit. Where he isn't seen, everything is in his reach.
bool IsAt(const Ref<HeroRoleModel>& hero, const Ref<MapUnitElement>& unit)
{
    // The hero isn't tested here, so callers make sure of him first. Outside an explore room it is
    // enough that the unit is active and has the same room key.
    return unit && unit->Owner()->IsActiveInTree() && hero->RoomKey == unit->RoomKey &&
           (CurrentRoomType() != EArtRoomType::ExploreRoom || hero->CurrentNestElement == unit);
}

bool IsInDialogue() { return IsAnyOpen<UIMapEventPanel>(); }

// What is left to do with a unit, when one of its tags was used. It keeps its order: whoever taps the same place
// again means the same thing.
Ref<OperationViewData> OptionsAfterTag(const Ref<MapUnitElement>& element)
{
    // The result is never null, but it may be empty, and TagAwakenOpen relies on both. A node puts
    // its tags first, then skills, then click events; a person has click options first and tags
    // last. Click events are left out when their checks fail.
    auto data = Make<OperationViewData>();
    auto& options = data->Options;
    if (auto node = element->Node(); node && node->NodeData && node->NodeData->MapEventData) {
        auto events = node->NodeData->MapEventData;
        if (events->Tags)
            events->Tags->GetAwakenOption(element, options);
        GameHelper::GetOption(events->SkillContents, element, options);
        if (BattleHelper::TriggerChecks(events->ClickChecks, element))
            GameHelper::GetOption(events->ClickEventContents, events->ClickEventName, events->ClickEventDes, element,
                                  options);
    } else if (auto npc = element->Npc(); npc && npc->LinkData && npc->LinkData->ModelData) {
        auto person = npc->LinkData->ModelData;
        if (BattleHelper::TriggerChecks(person->ClickChecks, element))
            GameHelper::GetOption(person->ImmediateOpts, person->ClickEventName, person->ClickEventDes, element, options);
        GameHelper::GetOption(person->Skills, element, options);
        if (person->NpcTags)
            person->NpcTags->GetAwakenOption(element, options);
    }
    return data;
}

// Where the hero stands to deal with the unit.
Vec3 PlaceFor(const HeroRoleModel& hero, const Ref<MapUnitElement>& unit)
{
    const Vec3 here = hero.Trans()->Position();
    const TransPosData* place = nullptr;
    auto npc = unit->Npc();
    if (npc && npc->LinkData && npc->LinkData->ModelData)
        place = &npc->LinkData->ModelData->PosData;
    else if (auto node = unit->Node(); node && node->NodeData)
        place = &node->NodeData->PosData;
    // Without an authored place the hero's own position is returned. The distance in OnNearTarget
    // is then zero, and he stays where he is.
    if (!place || !place->IsAuthored)
        return here;
    // Nobody walks through somebody to his other side; but a seat has its own.
    if (npc && !place->IsWorld && npc->PerformanceStateName.empty())
        return npc->PlaceBeside(here, place->Pos);
    return BattleHelper::GetDataPos(*place, unit->Trans());
}

} // namespace

void UIOptionOperationPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_Select, Anim_Content);
    BIND_ALL("Anim_Content/", Button_CloseBtn, Image_BG);
    f.Bind("Anim_Content/Image_BG/Trans_Top", Trans_Top);
    const std::string content = "Anim_Content/Image_BG/Trans_Top/Scroll View/Viewport/Trans_Content";
    f.Bind(content, Trans_Content);
    BIND_ALL(content + "/", Trans_Line, Trans_First);
    f.Bind(content + "/Trans_First/Text_FirstDes", Text_FirstDes);
    f.Bind(content + "/Trans_Second", Trans_Second);
    f.Bind(content + "/Trans_Second/Text_Second", Text_Second);
    f.Bind(content + "/Trans_Other", Trans_Other);
    f.Bind(content + "/Trans_Other/Text_Other", Text_Other);
    f.Bind("Anim_Content/Image_BG/Trans_Down", Trans_Down);
    f.Bind("Anim_Content/Image_BG/Trans_Down/ToggleGroup_Content", ToggleGroup_Content);
}

void UIOptionOperationPanel::Initialize()
{
    IsOpen = false;
    Anim_Content->SetActive(false);
    // Once a row is chosen, tapping it again doesn't leave the menu without a choice.
    ToggleGroup_Content->AllowsAllOff = false;
    // Its rows were written in the language before.
    LocalizationManager::Instance()->LanguageModifiers.Add([self = Weak<UIOptionOperationPanel>(this)] {
        if (!self || !self->IsChoosing() || self->_isAsked)
            return;
        // Taken before Close, which clears Element. A menu that a script asked for was left alone
        // above, because closing it would end the wait for its answer.
        auto unit = self->Element.Lock();
        self->Close();
        Forget(self->OfferAgain(unit));
    });
}

// --- Opening ---

Task<bool> UIOptionOperationPanel::Open(Ref<MapUnitElement> element, Ref<OperationViewData> viewData, bool MoveNode)
{
    CanUseMoveNode = MoveNode;
    // What he could do there by himself gives way to a question.
    const bool isThere = Element == element && (MoveNode || _isAsked);
    // For the unit whose menu is already open, only a call with MoveNode false gets through, and
    // only while the present menu wasn't asked by a script. A menu without options isn't opened at
    // all.
    if (!element || !viewData || isThere || viewData->Options.empty())
        return {};
    // Without MoveNode it is a script's question, and so is anything offered during a dialogue.
    return Show(std::move(element), std::move(viewData), !MoveNode || IsInDialogue());
}

Task<bool> UIOptionOperationPanel::Open(Ref<MapUnitElement> element, bool MoveNode)
{
    // The menu that is open for this unit stays as it is, and its options aren't gathered a second
    // time.
    if (!element || Element == element)
        return {};
    auto options = element->GetOptions();
    return Open(std::move(element), std::move(options), MoveNode);
}

Task<bool> UIOptionOperationPanel::Open(Ref<BranchContent> branch, Ref<ShowContent> content, Ref<MapUnitElement> element)
{
    if (!element || Element == element)
        return {};
    auto options = content->GetOptions(branch, element);
    return Open(std::move(element), std::move(options), true);
}

Task<> UIOptionOperationPanel::UntilFree(Ref<HeroRoleModel> hero)
{
    // Without a hero there is nothing to wait for. An open menu with a unit doesn't hold this up,
    // but a text alone does, since it sets IsOpen without an Element.
    auto isReady = [hero, this] {
        return !hero || (hero->IsEnableControl() && !IsAnyOpen<UIMapViewPanel, UIMapShopPanel, UISkillDetailsPanel>() &&
                         !InputListenerManager::IsPress() && (!IsOpen || IsChoosing()));
    };
    // What he has come to is known a frame after he is free.
    do {
        co_await Until(isReady);
        // The conditions are tested again after this frame, and the wait starts over if one of
        // them no longer holds.
        co_await NextFrame();
    } while (!isReady());
}

Task<bool> UIOptionOperationPanel::CanOffer(Ref<HeroRoleModel> hero)
{
    co_await UntilFree(hero);
    // Fetched after the wait, during which the map may have changed. If another menu has opened by
    // then, nothing is offered.
    auto map = BattleHelper::MapContent();
    co_return hero&& map && !IsOpen && !map->IsExitAlertRole();
}

Task<> UIOptionOperationPanel::OfferAgain(Ref<MapUnitElement> element)
{
    auto hero = BattleHelper::MapHero();
    // Where the hero stands is tested after the wait, so a unit that he has left meanwhile isn't
    // offered.
    if (co_await CanOffer(hero) && IsAt(hero, element))
        co_await Open(element, true);
}

Task<> UIOptionOperationPanel::OfferNearest()
{
    auto hero = BattleHelper::MapHero();
    // Remembered before the wait: if he is in another room when he is free, this offer is dropped.
    const std::string room = hero ? hero->RoomKey : "";
    if (co_await CanOffer(hero) && hero->RoomKey == room)
        hero->LookAgain();
}

void UIOptionOperationPanel::PutAside()
{
    // Who asks while the papers lie open holds the hero until he has his answer: the menu could never be taken up again.
    if (auto hero = BattleHelper::MapHero(); IsChoosing() && hero && hero->CurrentPlayerState == EPlayerState::Action)
        return;
    // Kept before Hide clears both. _opening isn't ended here, so the Show that waits for the
    // answer goes on waiting.
    if (IsChoosing())
        _aside = {Element, Data};
    Hide();
}

Task<> UIOptionOperationPanel::TakeUp()
{
    auto hero = BattleHelper::MapHero();
    if (!hero || !_aside)
        co_return;
    co_await UntilFree(hero);
    // Tested again, because a Show that began during the wait drops what lay aside.
    if (!_aside)
        co_return;
    // _aside is emptied before anything else. Were it still set, the Close below would leave
    // _opening running, and the Show behind it would wait on for a menu that is gone.
    auto [element, data] = *std::exchange(_aside, std::nullopt);
    auto unit = element.Lock();
    const bool isThere = unit && hero && unit->RoomKey == hero->RoomKey && unit->Owner()->IsActiveInTree();
    // What he stands at may offer something else by now; a script's question stays as it was.
    if (isThere && !_isAsked)
        data = IsAt(hero, unit) ? unit->GetOptions() : nullptr;
    if (!isThere || !data || data->Options.empty())
        co_return Close();
    // Present begins a new _shown but leaves _opening alone, so the choice reaches the Show that
    // first asked.
    Present(unit, data);
}

Task<> UIOptionOperationPanel::TagAwakenOpen(Ref<MapUnitElement> element)
{
    if (!element)
        co_return;
    if (auto hero = BattleHelper::MapHero())
        hero->CurrentPlayerState = EPlayerState::None;
    auto options = OptionsAfterTag(element);
    // With options left, the hero doesn't walk up again for the next one. With none, the flag goes
    // back to its usual value for later menus.
    CanUseMoveNode = options->Options.empty();
    // Show is called directly, because Open would take a call without MoveNode for a script's
    // question.
    if (!options->Options.empty())
        co_await Show(std::move(element), std::move(options), false);
}

void UIOptionOperationPanel::Open(const std::string& tipsStr)
{
    Close();
    // Element stays empty, so IsChoosing is false while the text is shown.
    IsOpen = true;
    Anim_Content->SetActive(true);
    // The text goes into the second place, for which FreshDes also switches on the line; that is
    // why it is switched off next.
    FreshDes({"", tipsStr, ""});
    Trans_Line->SetActive(false); // nothing comes below
    Forget(ShowTip());
}

Task<> UIOptionOperationPanel::ShowTip()
{
    const uint32_t shown = _shown.Begin();
    // The end is fixed once and holds for both waits below. The first waits until the press that
    // may have brought the text is over, the second for a new one. After six seconds both give up.
    auto isOver = [this, shown, end = Time::Now() + TipSeconds] { return !_shown.Is(shown) || Time::Now() > end; };
    co_await Until([isOver] { return isOver() || !InputListenerManager::IsPress(); });
    co_await Until([isOver] { return isOver() || InputListenerManager::IsPress(); });
    // Something else has taken the place of the text, and Close would take that away instead.
    if (!_shown.Is(shown))
        co_return;
    Close();
    Forget(OfferNearest()); // the menu that it took the place of
}

Task<bool> UIOptionOperationPanel::Show(Ref<MapUnitElement> element, Ref<OperationViewData> viewData, bool isAsked)
{
    // Dropped before Close, which ends _opening only when nothing lies aside. This way an older
    // Show that still waits for its answer ends too.
    _aside.reset();
    Close();
    const uint32_t opening = _opening.Begin();
    // Hide doesn't reset this. TakeUp reads it later to decide whether the options are gathered
    // anew.
    _isAsked = isAsked;
    Present(element, viewData);
    co_await Until([this, opening] { return _chosen || !_opening.Is(opening) || !GameWorld::HasInstance(); },
                   Wait::AtEndOfFrame);
    // A choice counts only if no other menu has begun and the unit still exists. Otherwise the
    // caller learns that nothing was chosen.
    if (!_opening.Is(opening) || !_chosen || !Element)
        co_return false;
    // Awaited, so whoever opened the menu goes on only when the option has run to its end.
    co_await OnActionOption();
    co_return true;
}

void UIOptionOperationPanel::Present(const Ref<MapUnitElement>& element, const Ref<OperationViewData>& viewData)
{
    // A new number stops an AddOptionData that is still adding rows for the display before.
    const uint32_t shown = _shown.Begin();
    IsComplete = false;
    Element = element;
    Data = viewData;
    IsOpen = true;
    if (!IsInDialogue())
        element->ShowActionTip(true);
    Anim_Content->SetActive(true);
    FreshDes({});
    Forget(AddOptionData(viewData, shown));
    // A dialogue waits for an answer.
    if (CurrentRoomType() == EArtRoomType::VisualRoom && !IsInDialogue()) {
        Button_CloseBtn->Owner()->SetActive(true);
        // Added with each display and removed in Hide, so Present has to follow a Hide; otherwise
        // the handlers would pile up.
        Button_CloseBtn->OnClick.Add([self = Weak<UIOptionOperationPanel>(this)] { self->Close(); });
    }
}

Task<> UIOptionOperationPanel::AddOptionData(Ref<OperationViewData> data, uint32_t shown)
{
    // The parameter keeps the list alive for this reference, although Hide may clear Data while
    // the rows are still coming.
    auto& options = data->Options;
    for (size_t i = 0; i < options.size(); ++i) {
        if (i > 0)
            co_await Seconds(RowSeconds);
        // The menu may have closed during the pause; a row added now would be left standing
        // without one.
        if (!_shown.Is(shown))
            co_return;
        auto row = Pool_Select->Alloc<UIOptionOperationElement>();
        if (!row)
            co_return;
        CacheElements.push_back(row);
        row->FreshData(options[i], ToggleGroup_Content.Lock());
        // A single row is chosen from the start, without the sound that Select plays. Its words
        // are shown at once, and one tap on its button runs it.
        if (options.size() == 1) {
            CurrentSelectElement = row;
            row->FreshButtonActive(true);
            FreshDes(options[i].OptionDes);
        }
    }
    Anim_Content->Get<Surprise>()->Settle();
    // Three rows come at 0, 0.2 and 0.4 seconds, and taps count from 0.6. A single row can be
    // tapped at once.
    if (options.size() > 1)
        co_await Seconds(RowSeconds);
    if (_shown.Is(shown))
        IsComplete = true;
}

// --- Choosing ---

void UIOptionOperationPanel::Select(const Ref<UIOptionOperationElement>& row)
{
    // A row that is chosen already stays as it is, without a second sound.
    if (CurrentSelectElement == row)
        return;
    AudioManager::PlayFx(&SoundFxConfig::EventSwitchElement);
    if (auto last = CurrentSelectElement.Lock())
        last->FreshButtonActive(false);
    CurrentSelectElement = row;
    FreshDes(row->Data.OptionDes);
    row->FreshButtonActive(true);
}

void UIOptionOperationPanel::SetActionData(const OptionViewData& actionData)
{
    // The first choice stands, and later ones are ignored until Hide empties it. It is copied,
    // because closing the menu clears the row that it came from. Show finds it at the end of the
    // frame and runs it.
    if (IsOpen && !_chosen)
        _chosen = actionData;
}

// Each text has its own block, which disappears when the text is empty. With an empty description
// the background goes too, and the rows may take up to 276 in height instead of 228.
void UIOptionOperationPanel::FreshDes(const OptionDetailedDes& des)
{
    GameHelper::SetLocalization(Text_FirstDes.Lock(), des.FirstDes);
    GameHelper::SetLocalization(Text_Second.Lock(), des.SecondDes);
    GameHelper::SetLocalization(Text_Other.Lock(), des.OtherDes);
    const bool hasFirst = !des.FirstDes.empty(), hasSecond = !des.SecondDes.empty(), hasOther = !des.OtherDes.empty();
    Trans_First->SetActive(hasFirst);
    Trans_Second->SetActive(hasSecond);
    Trans_Other->SetActive(hasOther);
    Trans_Line->SetActive(hasFirst || hasSecond);
    const bool hasWords = hasFirst || hasSecond || hasOther;
    Trans_Content->SetActive(hasWords);
    Trans_Content->GetInParents<ScrollView>()->BeginAtTop();
    Image_BG->SetEnabled(hasWords);
    // Whatever doesn't fit on the screen has to be scrolled.
    Trans_Down->Get<LayoutElement>()->Maximum.Y = hasWords ? HeightBelowWords : HeightAlone;
}

// An option may do anything, also take the unit or the whole world away.
Task<> UIOptionOperationPanel::OnActionOption()
{
    // Unit and choice are taken out before Close clears them. Show has made sure that both are
    // there.
    auto unit = Element.Lock();
    auto option = std::exchange(_chosen, std::nullopt);
    SaveManager::Instance()->RememberNow();
    // Closed before the callback runs, so that an option can open the next menu itself.
    Close();
    // Hide leaves the tip on while the hero stands at the unit; here it goes in any case.
    unit->ShowActionTip(false);
    if (CurrentRoomType() == EArtRoomType::ExploreRoom) {
        auto hero = BattleHelper::MapHero();
        const bool isNear = hero && hero->CurrentNestElement == unit;
        if (isNear && CanUseMoveNode)
            co_await OnNearTarget(hero, unit);
        // A menu opened without MoveNode keeps the hero from walking for this one answer only.
        CanUseMoveNode = true;
        auto npc = unit ? unit->Npc() : nullptr;
        if (npc && npc->Role && !npc->Role->IsUnableAct() && !(npc->LinkData && npc->LinkData->IsDialogNoLookHero))
            npc->LookAtHero(false);
    }
    if (!option->Callback)
        co_return;
    try {
        co_await option->Callback();
    } catch (const std::exception& failure) {
        // Whoever opened the menu goes on, and lets the player go.
        Log::Exception(failure, option->OptionName);
    }
    // Whoever walks away doesn't take the view with him.
    auto hero = BattleHelper::MapHero();
    auto npc = unit ? unit->Npc() : nullptr;
    auto room = hero && hero->Model ? hero->Room() : nullptr;
    // The camera goes back to the hero only if it still follows this person. Where the option has
    // pointed it elsewhere, it stays.
    if (npc && npc->Model && room && room->RoomArt && room->RoomArt->VirtualCam &&
        room->RoomArt->VirtualCam->Follow == npc->Model->Trans_Center)
        Forget(room->RoomArt->SetFollowCamera(hero->Model->Trans_Center.Lock()));
}

Task<> UIOptionOperationPanel::OnNearTarget(Ref<HeroRoleModel> hero, Ref<MapUnitElement> unit)
{
    const Vec3 place = PlaceFor(*hero, unit);
    auto room = hero->Room();
    // A dialogue shows the speakers above its words already.
    if (auto npc = unit->Npc(); npc && npc->Model && room && room->RoomArt && !IsInDialogue())
        Forget(room->RoomArt->SetFollowCamera(npc->Model->Trans_Center.Lock()));
    // Whom a dialogue has seated answers from there.
    if (IsInDialogue() && !hero->PerformanceStateName.empty())
        co_return;
    hero->LookAtTarget(unit->Trans());
    // Height doesn't count. At 0.1 from the place he only turns to the unit, at 0.2 he walks.
    if ((hero->Trans()->Position() - place).Flat().Length() < NearEnough)
        co_return;
    const HeroRoleModel::Lead lead(hero);
    co_await hero->AutoMoveToPos(place, ETriggerAuthority::MoveTrigger, ArrivedAt);
    // Either may have disappeared during the walk.
    if (!hero || !unit)
        co_return;
    hero->LookAtTarget(unit->Trans());
    hero->StayWith(unit);
    unit->ShowActionTip(false);
}

// --- Closing ---

void UIOptionOperationPanel::RemoveRows()
{
    // The list is emptied before the rows are returned, so a second call finds nothing to do. Rows
    // that no longer exist are skipped.
    for (auto& each : std::exchange(CacheElements, {}))
        if (auto row = each.Lock()) {
            row->Clear();
            Pool_Select->Recycle(row->Trans());
        }
}

// Once _opening has ended, a waiting Show returns false at the end of a frame.
void UIOptionOperationPanel::Close()
{
    // What lies aside isn't in anybody's way.
    if (!_aside)
        _opening.End();
    Hide();
}

void UIOptionOperationPanel::GiveWay()
{
    // Read before Close resets it: where nothing was open, nothing is offered again.
    const bool wasOpen = IsOpen;
    Close();
    if (wasOpen)
        Forget(OfferNearest());
}

void UIOptionOperationPanel::Hide()
{
    // This stops the rows that are still coming and the wait of a text. It happens even when the
    // menu is closed already; the rest is skipped then, so Hide can be called repeatedly.
    _shown.End();
    RemoveRows();
    if (!IsOpen)
        return;
    IsOpen = false;
    FreshDes({});
    Anim_Content->SetActive(false);
    Data = nullptr;
    _chosen = std::nullopt;
    // What the hero stands at goes dark when he leaves it; what a script asked about from afar, now.
    auto hero = BattleHelper::MapHero();
    // Element has to be still set here, which is why it is cleared only afterwards.
    if (auto unit = Element.Lock(); unit && hero && hero->CurrentNestElement != unit)
        unit->ShowActionTip(false);
    Element = nullptr;
    CurrentSelectElement = nullptr;
    if (auto panel = UIDetailedTipPanel::Existing())
        panel->Close();
    Button_CloseBtn->Owner()->SetActive(false);
    Button_CloseBtn->OnClick.RemoveAll();
}
