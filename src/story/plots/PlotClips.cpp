/*
 * Lets a timeline set off talk, steps, screen tips and tweens. A clip holds a template behaviour
 * and hands out a clone of it as the node that plays. Entering a PlotBehaviour starts its Play if
 * CanPlay agrees. If the playhead leaves before Play is done, the timeline of the active room is
 * paused under a key of that behaviour, and resumed under the same key at the end. Targets and
 * contents are names, looked up in the director's tables.
 */
#include "story/plots/PlotClips.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "engine/motion/TweenAnimation.h"
#include "events/MapEventHelper.h"
#include "events/talk/BranchContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/saves/GameWorldRecord.h"
#include "story/TimeLineControl.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

REGISTER_CLASS(MapPlotData);
REGISTER_CLASS(DialogBoxBehaviour);
REGISTER_CLASS(EventPanelBehaviour);
REGISTER_CLASS(ScreenTipClipBehaviour);
REGISTER_CLASS(PlayTweenClipBehaviour);

namespace {

// In files the clips stand by their names, and what each one does under "Data".
template <class B>
class PlotClip : public TimelineClip
{
public:
    // The template as the file gives it. Nodes are clones, so what one changes in itself while it
    // plays, such as its play state or WaitTime, does not come back here.
    Ref<B> Data = Make<B>();
    FIELDS(TimelineClip, Data)

    Ref<ClipBehaviour> CreateNode() const override { return GameHelper::Clone(Data); }
};

class DialogBoxClip final : public PlotClip<DialogBoxBehaviour>
{
};
class EventPanelClip final : public PlotClip<EventPanelBehaviour>
{
};
class ScreenTipClip final : public PlotClip<ScreenTipClipBehaviour>
{
};
// Stands apart from PlotClip because its behaviour is described under "Temp" and not under "Data".
class PlayTweenClip final : public TimelineClip
{
    Ref<PlayTweenClipBehaviour> Temp = Make<PlayTweenClipBehaviour>();
    FIELDS(TimelineClip, Temp)

    Ref<ClipBehaviour> CreateNode() const override { return GameHelper::Clone(Temp); }
};
REGISTER_CLASS(DialogBoxClip);
REGISTER_CLASS(EventPanelClip);
REGISTER_CLASS(ScreenTipClip);
REGISTER_CLASS(PlayTweenClip);

// The map is tested first, since the record is asked for its room only while there is one. Callers
// must expect null: without a map, an active room, its art or its timeline.
Ref<TimeLineControl> ControlOfRoom()
{
    auto room = BattleHelper::MapContent() ? BattleHelper::Record()->CurrentActiveRoom() : nullptr;
    return room && room->RoomArt ? room->RoomArt->TimeLine.Lock() : nullptr;
}

// By its name in the director's table. One that is missing there is an author's mistake.
Ref<SceneObject> Named(const Weak<TimelineDirector>& director, const std::string& name)
{
    // An object that has gone since gives null without a warning, and so does an empty name that
    // is not in the table.
    if (director->References.Contains(name))
        return director->References.At(name).Lock();
    if (!name.empty())
        Log::Warning("the timeline of " + director->Owner()->Path() + " knows no \"" + name + "\"");
    return nullptr;
}

} // namespace

FIELDS_OF(MapPlotData, DataAsset, Funcs, Content)

// --- Playing ---

void PlotBehaviour::Enter()
{
    _isWithin = true;
    // Only None starts the work. Coming back while it still runs just sets _isWithin again, so
    // that it ends as Over and not as None.
    if (_playState == EPlay::None && CanPlay())
        Forget(PlayOnce());
}

void PlotBehaviour::Leave()
{
    _isWithin = false;
    // Over becomes None, which allows the next start. Running work keeps its state and pauses the
    // timeline instead; the address of this node is the key, so several waiting clips do not mix.
    if (_playState != EPlay::Play)
        _playState = EPlay::None;
    else if (auto control = ControlOfRoom())
        control->PlotPause(ToText(reinterpret_cast<int64_t>(this)));
}

Task<> PlotBehaviour::PlayOnce()
{
    _playState = EPlay::Play;
    co_await Play();
    // Also reached when the work ended within the clip and nothing was paused under this key.
    if (auto control = ControlOfRoom())
        control->PlotResume(ToText(reinterpret_cast<int64_t>(this)));
    // A clip that was left meanwhile is ready for the next time.
    _playState = _isWithin ? EPlay::Over : EPlay::None;
}

// --- Words and feelings ---

bool DialogBoxBehaviour::CanPlay() const
{
    // A feeling needs no words; the other types are passed over without them.
    return BattleHelper::MapContent() && (Type == EDialogBoxType::Expression || !DialogData.Des.empty());
}

Task<> DialogBoxBehaviour::Play()
{
    // Whoever stands at the place came there when the room was made.
    auto place = Named(Director, Target);
    auto speaker = place ? place->GetInChildren<RoleModel>() : nullptr;
    // With nobody there the work counts as done at once.
    if (!speaker)
        return {};
    return Type == EDialogBoxType::Expression ? speaker->ShowExpression(Expression)
                                              : speaker->ShowDialog(DialogData, false);
}

RECORD_FIELDS_OF(DialogBoxBehaviour, Type, Target, Expression, DialogData)

// --- What the player decides ---

Ref<MapPlotData> EventPanelBehaviour::Plot() const
{
    // Null if the name is missing or the asset is of another class.
    return Director->Assets.Contains(Content) ? Cast<MapPlotData>(Director->Assets.At(Content)) : nullptr;
}

// Play uses the plot and the panel without testing them, so both are required here.
bool EventPanelBehaviour::CanPlay() const { return UIMapEventPanel::HasInstance() && Plot(); }

Task<> EventPanelBehaviour::Play()
{
    auto plot = Plot();
    auto hero = BattleHelper::MapHero();
    // The dialogue opens after the steps are through, and the trigger node is read after them too.
    co_await MapEventHelper::RunSteps(plot->Funcs, hero, MapEventHelper::EStepMode::RunAsOne);
    if (!plot->Content)
        co_return;
    // It belongs to whatever has set the scene going.
    auto unit = BattleHelper::Record()->CurrentTriggerNode.Lock();
    co_await UIMapEventPanel::Instance()->Open(plot->Content, unit ? unit : hero);
}

RECORD_FIELDS_OF(EventPanelBehaviour, Content)

// --- The screen ---

bool ScreenTipClipBehaviour::CanPlay() const { return UIMapEventPanel::HasInstance(); }

Task<> ScreenTipClipBehaviour::Play()
{
    auto screen = UIScreenTipPanel::Instance();
    if (Type == EType::ScreenTip) {
        // For words, 0 means two seconds. For the colour below it stays 0, and the screen closes
        // without a pause.
        if (WaitTime == 0)
            WaitTime = 2;
        ScreenTipData words;
        words.Des = Des;
        words.Duration = WaitTime;
        co_await screen->AutoShowTip(words);
        co_return;
    }
    // The three waits follow one another: with FadeTime 0.5 and WaitTime 2, a fade of 0.5 seconds
    // comes before and after a pause of 2.
    co_await screen->OpenScreen(FadeTime, ScreenColor);
    co_await Seconds(WaitTime);
    co_await screen->CloseScreen(FadeTime);
}

RECORD_FIELDS_OF(ScreenTipClipBehaviour, Type, WaitTime, ScreenColor, FadeTime, Des)

// --- Movement ---

void PlayTweenClipBehaviour::Enter()
{
    auto object = Named(Director, TweenAnim);
    auto movement = object ? object->Get<TweenAnimation>() : nullptr;
    if (!movement)
        return;
    // Leaving the clip does not stop the movement; that takes another clip with IsActive off.
    if (IsActive)
        movement->Play();
    else
        movement->Kill();
}

RECORD_FIELDS_OF(PlayTweenClipBehaviour, TweenAnim, IsActive)
