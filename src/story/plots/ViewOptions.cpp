/*
 * Moves the camera of a room, covers or recolours the screen, and drives the first-person panel.
 * The camera steps choose a room and a target, and hand both to LookAt, which leaves the camera
 * alone if there is no target. The screen steps pass their fields to a shared panel or to the art
 * of the active room. Some return their task so that the list waits, and some have a flag that
 * lets it go on. The first-person steps work on whatever element the panel shows at that moment.
 */
#include "core/config/ConfigureFactory.h"
#include "core/helpers/BattleHelper.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/VirtualCamera.h"
#include "events/BaseOption.h"
#include "events/MapEventHelper.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleModel.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "map/units/MapNodeElement.h"
#include "model/saves/GameWorldRecord.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/talk/UIFirstPersonPanel.h"
#include "ui_explore/talk/UIScreenTipPanel.h"

// Steps that lead the eye: the camera of a room, the whole screen, and what the investigator sees himself.
namespace {

// --- The camera ---

// Of the unit's room, or of the hero's.
Ref<BattleRoom> CameraRoom(const Ref<MapUnitElement>& element, bool isHeros)
{
    // This chooses whose camera moves, not what it looks at; the target is found separately by the
    // steps.
    return isHeros ? BattleHelper::MapHero()->Room() : element->Room();
}

Ref<Transform> Spot(const std::vector<Weak<RoomPerformanceStatus>>& spots, const std::string& key)
{
    // Spots that have gone are passed over, and with equal keys the first one wins. Null if no
    // spot has the key.
    for (auto& spot : spots)
        if (spot && spot->Key == key)
            return spot->Trans();
    return nullptr;
}

Task<> LookAt(const Ref<BattleRoom>& room, const Ref<Transform>& target)
{
    // A missing target is no mistake: the camera stays where it is and the list goes on. With a
    // target, the room must be there.
    return target ? room->RoomArt->SetFollowCamera(target) : Task<>();
}

class CameraFollowToNodeOption final : public BaseOption
{
    std::string NodeKey;
    std::string StatusKey; // a place where somebody could sit or stand; before the thing
    bool UseHeroRoomCamera = false;
    FIELDS(BaseOption, NodeKey, StatusKey, UseHeroRoomCamera)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto room = CameraRoom(element, UseHeroRoomCamera);
        if (!room)
            return {};
        // StatusKey goes before NodeKey, and with both empty the unit itself is the target. There
        // is no falling back: a StatusKey that no spot has leaves the camera alone, even if
        // NodeKey would find something.
        if (!StatusKey.empty())
            return LookAt(room, Spot(room->PerformaceStatusList(), StatusKey));
        if (NodeKey.empty())
            return LookAt(room, element->Trans());
        auto node = BattleHelper::GetTarNode(NodeKey);
        return node ? LookAt(room, node->Trans()) : Task<>();
    }
};
REGISTER_CLASS(CameraFollowToNodeOption);

class CameraFollowToNpcOption final : public BaseOption
{
    std::string NpcKey;
    std::string NodeName; // a place where somebody could sit or stand; before the NPC
    bool IsShowHead = false;
    bool UseHeroRoomCamera = false;
    FIELDS(BaseOption, NpcKey, NodeName, IsShowHead, UseHeroRoomCamera)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto room = CameraRoom(element, UseHeroRoomCamera);
        // A place goes before the person here too, and one that is not found does not lead on to
        // the NPC.
        if (!NodeName.empty())
            return LookAt(room, Spot(room->PerformaceStatusList(), NodeName));
        auto npc = NpcKey.empty() ? element->Npc() : BattleHelper::GetTarNpcModel(NpcKey);
        // Here there is a fallback: if the key finds nobody, or the unit is no NPC, the camera
        // goes to the unit.
        if (!npc)
            return LookAt(room, element->Trans());
        return LookAt(room, (IsShowHead ? npc->Model->Trans_Head : npc->Model->Trans_Center).Lock());
    }
};
REGISTER_CLASS(CameraFollowToNpcOption);

class BackCameraToHeroOption final : public BaseOption
{
    // The target is the hero's centre either way; the flag only decides which room's camera turns
    // to it.
    bool UseHeroRoomCamera = false;
    FIELDS(BaseOption, UseHeroRoomCamera)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        return LookAt(CameraRoom(element, UseHeroRoomCamera), BattleHelper::MapHero()->Model->Trans_Center.Lock());
    }
};
REGISTER_CLASS(BackCameraToHeroOption);

class CameraShakeOption final : public BaseOption
{
    bool IsActive = true;
    bool SetTarRoom = false; // else the unit's room
    std::string TarRoomKey;
    FIELDS(BaseOption, IsActive, SetTarRoom, TarRoomKey)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto room = SetTarRoom ? BattleHelper::MapContent()->GetRoom(TarRoomKey) : element->Room();
        // The shaking has no end of its own. It lasts until the noise is set to null, as a second
        // step with IsActive off does for the same room.
        room->RoomArt->VirtualCam->Noise = IsActive ? ConfigureFactory::Instance()->ShakeNoiseSetting : nullptr;
        return {};
    }
};
REGISTER_CLASS(CameraShakeOption);

// --- The whole screen ---

class ShowBlackScreenOption final : public BaseOption
{
    ESpeakerRole OverrideSpeakRole = ESpeakerRole::None;
    std::string Des;
    float DelayTime = 2; // for each line that waits for no tap
    bool IsHideBlack = false;
    bool IsNoWaitProcess = false;
    bool IsClickBack = true;
    bool IsCloseAnim = false;
    bool IsPlayStartAnim = false;
    std::vector<Ref<BaseOption>> Opts;
    FIELDS(BaseOption, OverrideSpeakRole, Des, DelayTime, IsHideBlack, IsNoWaitProcess, IsClickBack, IsCloseAnim,
           IsPlayStartAnim, Opts)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // These names must stay in the order in which ScreenTipData declares them, or it does not
        // compile. DelayTime goes in as Duration, and the unit goes along as Element beside the
        // steps in Opts.
        return UIScreenTipPanel::Instance()->AutoShowTip({.OverrideSpeakRole = OverrideSpeakRole,
                                                          .Des = Des,
                                                          .IsHideBlack = IsHideBlack,
                                                          .Duration = DelayTime,
                                                          .Opts = Opts,
                                                          .IsNoWaitProcess = IsNoWaitProcess,
                                                          .IsClickBack = IsClickBack,
                                                          .IsCloseAnim = IsCloseAnim,
                                                          .Element = element,
                                                          .IsPlayStartAnim = IsPlayStartAnim});
    }
};
REGISTER_CLASS(ShowBlackScreenOption);

class ShowWhiteScreenOption final : public BaseOption
{
    float DelayTime = 0.1f;
    Color ScreenColor{0, 0, 0, 0};
    FIELDS(BaseOption, DelayTime, ScreenColor)

    Task<> Run(Ref<MapUnitElement>) override
    {
        return UIScreenTipPanel::Instance()->AutoShowScreen(DelayTime, ScreenColor);
    }
};
REGISTER_CLASS(ShowWhiteScreenOption);

class SwitchScreenOption final : public BaseOption
{
    float EnterTime = 0.1f, LeaveTime = 0.1f;
    std::vector<Ref<BaseOption>> Opts; // in the dark
    bool IsNoWaitProcess = false;      // it grows light meanwhile
    FIELDS(BaseOption, EnterTime, LeaveTime, Opts, IsNoWaitProcess)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        auto screen = UIScreenTipPanel::Instance();
        // Waited for, so that the steps do not begin before the screen has been covered in full
        // black.
        co_await screen->OpenScreen(EnterTime, {0, 0, 0, 1});
        // With the flag the screen starts to open before the steps run, so they are seen to
        // happen. Without it, it opens after the last of them.
        if (IsNoWaitProcess)
            Forget(screen->CloseScreen(LeaveTime));
        // A failure must end here: if it left the function, the closing below would be passed over
        // and the screen would stay black.
        try {
            // The lambda holds Opts and element by reference. That works because Darken is waited
            // for here, while both are still alive.
            co_await screen->Darken(
                [&] { return MapEventHelper::RunSteps(Opts, element, MapEventHelper::EStepMode::RunAsOne); });
        } catch (const std::exception& failure) {
            Log::Exception(failure, "a step in the dark"); // nobody stays there for it
        }
        // Not waited for in either case, so the list goes on while it grows light, and LeaveTime
        // adds nothing to the step.
        if (!IsNoWaitProcess)
            Forget(screen->CloseScreen(LeaveTime));
    }
};
REGISTER_CLASS(SwitchScreenOption);

// Another way to look at the world for a while: see Config/CameraRenderers.
class ScreenForwardSwitchOption final : public BaseOption
{
    int32_t Index = 0;
    float Duration = 0; // -1: for good
    bool IsNoWaitProcess = false;
    // Decides which field can make the switch last: RestId if set, otherwise Duration.
    bool SetRestIndex = false;
    int32_t RestId = 0; // afterwards; -1: it stays
    FIELDS(BaseOption, Index, Duration, IsNoWaitProcess, SetRestIndex, RestId)

    Task<> Switch()
    {
        auto art = BattleHelper::Record()->CurrentActiveRoom()->RoomArt;
        art->Cam->RendererIndex = Index;
        // With SetRestIndex off, Duration 3 shows Index for three seconds and then 0, while
        // Duration -1 keeps Index. With it on, Duration 3 and RestId 2 end in 2, and RestId -1
        // keeps Index at once, whatever Duration says.
        if (!(SetRestIndex ? RestId == -1 : Duration == -1)) {
            co_await Seconds(Duration);
            // The room's art may have gone during the wait, and its camera with it.
            if (!art)
                co_return;
            art->Cam->RendererIndex = SetRestIndex ? RestId : 0;
        }
        // Written when the switch is settled. During a timed one it still holds the former value,
        // so the passing Index is not noted as lasting.
        art->LastingRenderer = art->Cam->RendererIndex;
    }
    Task<> Run(Ref<MapUnitElement>) override
    {
        auto switched = Switch();
        // With the flag the list gets an empty task and does not wait for Duration.
        return IsNoWaitProcess ? Task<>() : std::move(switched);
    }
};
REGISTER_CLASS(ScreenForwardSwitchOption);

class ShowMapExploseTipOption final : public BaseOption
{
    std::string Des;
    FIELDS(BaseOption, Des)

    Task<> Run(Ref<MapUnitElement>) override { return UIMapPanel::Instance()->ShowExploseTip(Des); }
};
REGISTER_CLASS(ShowMapExploseTipOption);

class SetVolumeEffectOption final : public BaseOption
{
    EVolumeEffectType Type = EVolumeEffectType::None;
    FIELDS(BaseOption, Type)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto record = BattleHelper::Record();
        // Goes into the record before the refresh, as FreshRoom is not told the type.
        record->VolumeEffectType = Type;
        record->CurrentActiveRoom()->RoomArt->FreshRoom();
        return {};
    }
};
REGISTER_CLASS(SetVolumeEffectOption);

// --- With his own eyes ---

class ShowFirestPersonPanel final : public BaseOption
{
    Ref<Template> FirstPersonElement;
    bool IsMute = true; // the music stays as it is
    FIELDS(BaseOption, FirstPersonElement, IsMute)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto panel = UIFirstPersonPanel::Instance();
        // The music is not touched until the panel has been shown, and with IsMute on it is not
        // touched at all.
        co_await panel->ShowPanel(FirstPersonElement);
        if (!IsMute)
            panel->PlayBgm();
    }
};
REGISTER_CLASS(ShowFirestPersonPanel);

class CloseFirestPersonPanel final : public BaseOption
{
    // The list waits until the panel has closed, so later steps do not run beneath it.
    Task<> Run(Ref<MapUnitElement>) override { return UIFirstPersonPanel::Instance()->ClosePanel(); }
};
REGISTER_CLASS(CloseFirestPersonPanel);

class SwitchFirestPersonPanel final : public BaseOption
{
    int32_t Index = 0;
    float Time = 0;
    FIELDS(BaseOption, Index, Time)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // The panel holds its element weakly. If none is shown, or it has gone, the step counts as
        // done and Index is not used.
        auto view = UIFirstPersonPanel::Instance()->CurrentShowElement.Lock();
        return view ? view->SwitchPos(Index, Time) : Task<>();
    }
};
REGISTER_CLASS(SwitchFirestPersonPanel);

class EnterAnimFirestPersonPanel final : public BaseOption
{
    std::string AnimName;
    float Time = 0;
    FIELDS(BaseOption, AnimName, Time)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // Needs an element on show, just as SwitchFirestPersonPanel does; without one the list
        // simply goes on.
        auto view = UIFirstPersonPanel::Instance()->CurrentShowElement.Lock();
        return view ? view->EnterAnim(AnimName, Time) : Task<>();
    }
};
REGISTER_CLASS(EnterAnimFirestPersonPanel);

} // namespace
