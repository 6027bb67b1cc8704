/*
 * Readies a room's template for use and keeps its parts in step with the chosen variant of the
 * design. Install and Reload both run FindParts, which therefore has to bear being repeated.
 * Reload also puts back the camera's renderer and the variant. ActiveBranch refills the lists
 * behind Doors, Ways and PerformaceStatusList, so these are only as fresh as its last call.
 */
#include "map/rooms/BaseArtRoom.h"

#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/VirtualCamera.h"
#include "engine/draw/Volume.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleArtRoomDoor.h"
#include "map/rooms/RoomPatrolWay.h"
#include "map/rooms/RoomPerformanceStatus.h"
#include "story/TimeLineControl.h"

REGISTER_CLASS(BaseArtRoom);

Ref<BattleArtRoom> BaseArtRoom::ExploreRoom() { return Cast<BattleArtRoom>(Ref<BaseArtRoom>(this)); }

Ref<BattleArtVisualRoom> BaseArtRoom::VisualRoom() { return Cast<BattleArtVisualRoom>(Ref<BaseArtRoom>(this)); }

void BaseArtRoom::Install() { FindParts(); }

void BaseArtRoom::Reload()
{
    FindParts();
    // The camera itself isn't saved, so its renderer is set again from the number that is. Below 0
    // nothing was chosen, and the template's own stays.
    if (Cam && LastingRenderer >= 0)
        Cam->RendererIndex = LastingRenderer;
    ActiveBranch(ActiveBranchId);
    if (TimeLine)
        TimeLine->Reload(); // also what every variant shows
}

void BaseArtRoom::FindParts()
{
    // The design is not among these, so it stays in the saves.
    for (auto* name : {"ArtRoot", "Camera", "PlotRoot", "LightRoot", "PathFindRoot"})
        if (auto part = Owner()->Find(std::string("TimeLine/") + name))
            part->SetSaved(false);

    // Made only if there is none yet, or a second run would add another.
    if (auto scenery = Owner()->Find("TimeLine/ArtRoot"); scenery && !SceneTipRoot)
        SceneTipRoot = SceneObject::Create("SceneTipRoot", scenery)->Trans();
    if (auto backdrop = Owner()->Find("TimeLine/ArtRoot/Room"); backdrop && VirtualCam && !VirtualCam->Backdrop)
        VirtualCam->Backdrop = backdrop->Get<SpriteRenderer>();
    // Emptied first, so that nodes gone from the template don't linger when there is no PlotRoot.
    PlotNodes.clear();
    if (PlotRoot)
        PlotNodes.assign(PlotRoot->Owner()->Children().begin(), PlotRoot->Owner()->Children().end());

    // Everything below the lights goes to a layer of its own, which the camera has to be told to
    // show, as is done next.
    if (LightRoot)
        for (auto& part : LightRoot->Owner()->AllInChildren<Transform>(true))
            part->Owner()->SetLayer(Layers::Number("Light"));
    if (Cam) {
        Cam->AddLayer("Light");
        Cam->AddLayer("RoleBuff");
        Cam->AddVolumeLayer("Light");
    }
    if (auto room = ExploreRoom()) {
        room->SetRoomCameraSize(); // somebody may be shown there before the hero comes
        room->SwitchWeatherLight(room->RoomWeathType, false);
    }
}

void BaseArtRoom::ActiveBranch(int32_t branchId)
{
    // Has to come first: GetArtMapNode reads this number to choose the variant.
    ActiveBranchId = branchId;
    if (DesignRoot)
        DesignRoot->ActiveBranch(branchId);
    if (LightRoot)
        LightRoot->ActiveBranch(branchId);
    // Replaces the whole list, and leaves it empty if there is no design.
    auto find = [&]<class T>(std::vector<Weak<T>>& list) {
        auto found = GetArtMapNode<T>();
        list.assign(found.begin(), found.end());
    };
    find(_doors);
    find(_ways);
    find(_performaceStatus);
}

void BaseArtRoom::FreshRoom()
{
    if (LightRoot)
        LightRoot->FreshVolume();
}

// A plain room has nothing to follow with or to switch; its kinds may override both.
Task<> BaseArtRoom::SetFollowCamera(Ref<Transform>) { return {}; }
void BaseArtRoom::SwitchWeatherLight(EWeatherType, bool) {}

// The first blur on an active volume counts, and the others are left alone.
static Ref<DepthOfField> FindBlur(const std::vector<Ref<Volume>>& volumes)
{
    for (auto& volume : volumes)
        if (volume->Owner()->IsActive())
            if (auto blur = volume->Get<DepthOfField>())
                return blur;
    return nullptr;
}

void BaseArtRoom::OpenVagueEffect()
{
    auto volumes = LightRoot ? LightRoot->Owner()->AllInChildren<Volume>(true) : std::vector<Ref<Volume>>();
    // Without volumes, or without a blur on an active one, there is only a message and the view
    // stays as it is.
    if (volumes.empty())
        return Log::Info("当前房间不包含后处理物体： " + RoomName);
    if (auto blur = FindBlur(volumes))
        blur->FocalLength = 140;
    else
        GameHelper::MyDebug("未添加Volumes上的模糊组件: " + RoomName, 1);
}

void BaseArtRoom::CloseVagueEffect()
{
    // Sets a fixed 1 rather than a remembered value, so it may be called without a preceding
    // OpenVagueEffect. A room without a blur is passed over silently.
    if (auto blur = LightRoot ? FindBlur(LightRoot->Owner()->AllInChildren<Volume>(true)) : nullptr)
        blur->FocalLength = 1;
}

void BaseArtRoom::Describe(Fields& f)
{
    Component::Describe(f);
    f("RoomName", RoomName, Authored | Copied);
    f("RoomType", RoomType, Authored | Copied);
    f("RoomTags", RoomTags, Authored | Copied);
    f("Auido", Auido, Authored | Copied);
    f("ActiveBranchId", ActiveBranchId);
    f("LastingRenderer", LastingRenderer, Saved);
    f.Bind("TimeLine", TimeLine, false);
    f.Bind("TimeLine/DesignRoot", DesignRoot, false);
    f.Bind("TimeLine/LightRoot", LightRoot, false);
    f.Bind("TimeLine/PlotRoot", PlotRoot, false);
    f.Bind("TimeLine/Camera/Main Camera", Cam, false);
    f.Bind("TimeLine/Camera/CM vcam", VirtualCam, false);
    f.Bind("TimeLine/PathFindRoot", PathFind, false);
}
