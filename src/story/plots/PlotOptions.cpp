/*
 * Stages scenes on a room's timeline and changes which people, things and parts of them are there.
 * Steps on people and things work on the unit that Run is handed, or on one found by key. Those
 * that speak to a running timeline take the active room from the record, while EnterPlotption
 * takes the hero's room and leads a scene from its preparation to the record of having been seen.
 * Two more steps hold lists of their own and differ in whether the outer list waits.
 */
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Timeline.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/MapNpcLink.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "story/TimeLineControl.h"
#include "ui_explore/talk/UIMapEventPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

// Steps that stage a scene, and those that change who and what is in it.
namespace {

// --- Who and what is there ---

class ActiveHeroModelOption final : public BaseOption
{
public:
    // ThroughTheDark builds this step in code and sets the field itself, so a change here also
    // touches how scenes begin and end.
    bool IsShow = false;
    FIELDS(BaseOption, IsShow)

    Task<> Run(Ref<MapUnitElement>) override { return BattleHelper::MapHero()->SetActive(IsShow); }
};
REGISTER_CLASS(ActiveHeroModelOption);

class ActiveNodeOption final : public BaseOption
{
    bool IsActive = false;
    std::string NpcKey;        // none for the unit itself
    bool IsActiveNode = false; // it is the key of a thing
    FIELDS(BaseOption, IsActive, NpcKey, IsActiveNode)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The key is read as a thing's or as an NPC's, depending on IsActiveNode. With an empty
        // key the flag has no effect and the unit itself is meant. A key that finds nothing leaves
        // null, and the step does nothing.
        if (IsActiveNode && !NpcKey.empty())
            element = BattleHelper::GetTarNode(NpcKey);
        else if (!NpcKey.empty())
            element = BattleHelper::GetTarNpcModel(NpcKey);
        return element ? element->SetActive(IsActive) : Task<>();
    }
};
REGISTER_CLASS(ActiveNodeOption);

class ActivePlotNodeOption final : public BaseOption
{
    int32_t Index = 0;
    bool IsActive = false;
    FIELDS(BaseOption, Index, IsActive)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        element->Room()->SetPlotNodeActive(Index, IsActive);
        return {};
    }
};
REGISTER_CLASS(ActivePlotNodeOption);

// Of an NPC, what belongs to his place.
Ref<MapNpcLink> LinkOf(const Ref<MapUnitElement>& element)
{
    // Null for whatever is no NPC, and for an NPC whose owner has no link; callers test for it.
    return element->Npc() ? element->Owner()->Get<MapNpcLink>() : nullptr;
}

class ActiveUnitNodeOption final : public BaseOption
{
    int32_t Index = 0;
    bool Active = false;
    FIELDS(BaseOption, Index, Active)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // A thing is asked first, then the link of an NPC. A unit that has neither is left as it
        // is, and the list goes on.
        if (auto node = element->Node())
            return node->ActiveUnitNode(Index, Active);
        auto link = LinkOf(element);
        return link ? link->ActiveUnitNode(Index, Active) : Task<>();
    }
};
REGISTER_CLASS(ActiveUnitNodeOption);

class PlayUnitNodeAnimatorOption final : public BaseOption
{
    int32_t Index = 0;
    std::string AnimName;
    FIELDS(BaseOption, Index, AnimName)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto node = element->Node();
        auto link = LinkOf(element);
        const auto parts = node ? node->Trans_Nodes : link ? link->Trans_Nodes : std::vector<Weak<SceneObject>>();
        // Index comes from a file and may lie outside: with three parts, 0 to 2 are valid, and 3
        // or -1 gives null. A part that has gone or has no Animator is passed over in the same
        // way.
        auto part = Index >= 0 && Index < static_cast<int32_t>(parts.size()) ? parts[Index].Lock() : nullptr;
        if (auto animator = part ? part->Get<Animator>() : nullptr) {
            animator->Play(AnimName);
            animator->Lasting = AnimName;
        }
        return {};
    }
};
REGISTER_CLASS(PlayUnitNodeAnimatorOption);

// --- Scenes ---

Ref<TimeLineControl> ControlOf(const Ref<BattleRoom>& room) { return room->RoomArt->TimeLine.Lock(); }

// "plots/night/Intro" becomes "Intro". Without a slash rfind gives npos, and npos + 1 wraps round
// to 0, so the whole path is kept.
std::string FileName(const Asset& asset) { return asset.Path().substr(asset.Path().rfind('/') + 1); }

class EnterPlotption final : public BaseOption
{
    Ref<Timeline> Res;
    bool HideHero = false;     // during the scene
    bool OverHideHero = false; // after it
    bool IsNoSkip = false;     // nobody reads it
    bool IsBlackSwitch = false;
    std::string Des;
    AudioClipData BGM;
    bool IsBlackLeave = false;
    // Counts only together with IsBlackLeave: whether the list waits until the dark is over.
    bool IsWaitBlackLeave = false;
    std::string LeaveDes;
    FIELDS(BaseOption, Res, HideHero, OverHideHero, IsNoSkip, IsBlackSwitch, Des, BGM, IsBlackLeave, IsWaitBlackLeave,
           LeaveDes)

    // The hero comes and goes while it is dark.
    static Task<> ThroughTheDark(std::string words, float seconds, bool showsHero)
    {
        // The hero's change travels as a step of the tip, so the panel carries it out and not this
        // function.
        auto hero = Make<ActiveHeroModelOption>();
        hero->IsShow = showsHero;
        ScreenTipData tip;
        tip.Des = words;
        // A tap can close it only if there are words to read.
        tip.IsClickBack = !words.empty();
        tip.Duration = seconds;
        tip.Opts = {hero};
        return UIScreenTipPanel::Instance()->AutoShowTip(tip);
    }

    // The order matters: panel and old scene are cleared away first, then the hero is set, then
    // the scene plays, and only after it are music, hero and branch put back. Without Res nothing
    // of this happens, not even the change of music.
    Task<> Run(Ref<MapUnitElement>) override
    {
        constexpr float darkness = 2;
        if (!Res)
            co_return;
        auto hero = BattleHelper::MapHero();
        auto room = hero->Room();
        if (IsAnyOpen<UIMapEventPanel>())
            co_await UIMapEventPanel::Instance()->Close();
        // A scene that still runs is ended before the new one starts on the control, with 0.3
        // seconds in between.
        if (GameWorld::Instance()->PlotState()) {
            ControlOf(room)->PlotOver();
            co_await Seconds(0.3f);
        }
        if (BGM)
            AudioManager::Instance()->SetBgmFadeInOut(BGM, 1.5f);
        hero->EnterState(EMapRoleState::Idle, true);
        // The dark is waited for, so the scene begins when the hero has already been changed.
        // Without it the change is started and the scene does not wait for it.
        if (IsBlackSwitch)
            co_await ThroughTheDark(Des, darkness, !HideHero);
        else
            Forget(hero->SetActive(!HideHero));

        // What follows belongs to the time after the scene, as the step rests here until PlotPlay
        // is done.
        co_await ControlOf(room)->PlotPlay(Res);

        if (BGM)
            BattleHelper::MapContent()->BackRoomBgm();
        // Three ways out: at once, through a dark that the list waits for, or through one that
        // goes on beside it. The last takes 0 seconds without words and 2 with them; the one
        // waited for takes 2 either way.
        if (!IsBlackLeave)
            Forget(hero->SetActive(!OverHideHero));
        else if (IsWaitBlackLeave)
            co_await ThroughTheDark(LeaveDes, darkness, !OverHideHero);
        else
            Forget(ThroughTheDark(LeaveDes, LeaveDes.empty() ? 0 : darkness, !OverHideHero));
        // The same branch is set once more, to bring the room back to it after the scene.
        room->RoomArt->ActiveBranch(room->RoomArt->ActiveBranchId);
        // Noted after the scene, by file name without folders. A scene that is played twice is
        // entered twice.
        BattleHelper::Record()->LookTimelineRecords.push_back(FileName(*Res));
    }
};
REGISTER_CLASS(EnterPlotption);

// What scripts say to the timeline of the room that is seen.
Ref<TimeLineControl> ActiveControl() { return ControlOf(BattleHelper::Record()->CurrentActiveRoom()); }

class SkipPlotOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        // The same call with which EnterPlotption ends an old scene; here it goes to the active
        // room, whichever unit runs the step.
        ActiveControl()->PlotOver();
        return {};
    }
};
REGISTER_CLASS(SkipPlotOption);

class SetPlotTimelineValueOption final : public BaseOption
{
    float SetTime = 0; // seconds
    FIELDS(BaseOption, SetTime)

    Task<> Run(Ref<MapUnitElement>) override
    {
        ActiveControl()->SetPlotTargetValue(SetTime);
        return {};
    }
};
REGISTER_CLASS(SetPlotTimelineValueOption);

class AddPlotUnActiveOption final : public BaseOption
{
    std::vector<Weak<SceneObject>> Objs;
    std::vector<std::string> Paths; // the same for a file of events, which knows no objects: their ways from the room
    FIELDS(BaseOption, Objs, Paths)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto control = ActiveControl();
        control->AddUnableNode(Objs);
        auto room = BattleHelper::Record()->CurrentActiveRoom()->RoomArt->Owner();
        // Ways start at the owner of the room's art. One that leads nowhere is logged, and the
        // rest are still added.
        for (auto& path : Paths) {
            if (auto object = room->Find(path))
                control->AddUnableNode(object);
            else
                Log::Error("the room has no \"" + path + "\" to hide");
        }
        return {};
    }
};
REGISTER_CLASS(AddPlotUnActiveOption);

// --- Lists within lists ---

class UnBlockOptions final : public BaseOption
{
    std::vector<Ref<BaseOption>> Opts;
    FIELDS(BaseOption, Opts)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // The list within runs on its own: this step is done at once, and nothing after it may
        // count on these steps being finished.
        Forget(MapEventHelper::RunSteps(Opts, element, MapEventHelper::EStepMode::EnterFree));
        return {};
    }
};
REGISTER_CLASS(UnBlockOptions);

class HeroIsUnBlock final : public BaseOption
{
    std::vector<Ref<BaseOption>> Opts;
    // Unlike UnBlockOptions, the outer list waits here until the list within is through.
    FIELDS(BaseOption, Opts)

    Task<> Run(Ref<MapUnitElement> element) override { return MapEventHelper::RunSteps(Opts, element); }
};
REGISTER_CLASS(HeroIsUnBlock);

} // namespace
