/*
 * Switches a room's contents and lights to one of its variants, and fades the edges of the
 * picture. The design root takes the branch as an index, the light root compares it with the ids
 * listed for each light. After the lights are switched, FreshVolume looks up the volume and starts
 * DarkEffect without waiting for it. Runs of DarkEffect may therefore overlap; they share _bright
 * and _change.
 */
#include "map/rooms/RoomRoots.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/draw/Volume.h"
#include "engine/task/Time.h"
#include "model/saves/GameWorldRecord.h"

REGISTER_CLASS(MapRoomDesignRoot);
REGISTER_CLASS(MapRoomLightRoot);

void MapRoomDesignRoot::ActiveBranch(int32_t branch)
{
    // A number outside the list, such as -1, switches off all variants. Common is left alone.
    for (size_t i = 0; i < Branchs.size(); ++i)
        if (Branchs[i])
            Branchs[i]->SetActive(static_cast<int32_t>(i) == branch);
}

void MapRoomDesignRoot::Describe(Fields& f)
{
    Component::Describe(f);
    f("Common", Common, Authored | Copied);
    f("Branchs", Branchs, Authored | Copied);
}

RECORD_FIELDS_OF(ArtRoomBranchData, UseBranchIds, Node)

void MapRoomLightRoot::ActiveBranch(int32_t branch)
{
    // A light may belong to several variants; one with an empty id list stays off in all of them.
    for (auto& light : Branchs)
        if (light.Node)
            light.Node->SetActive(std::find(light.UseBranchIds.begin(), light.UseBranchIds.end(), branch) !=
                                  light.UseBranchIds.end());
    FreshVolume();
}

void MapRoomLightRoot::FreshVolume()
{
    auto record = BattleHelper::Record();
    CurrentVolume = Owner()->GetInChildren<Volume>();
    if (CurrentVolume && record)
        Forget(DarkEffect((static_cast<int>(record->VolumeEffectType) & static_cast<int>(EVolumeEffectType::Dark)) != 0));
}

// Towards it, but never all the way: so what the edges were before is kept for as long as the room is there. The latest
// wish counts: whoever comes out of the dark finds it bright.
Task<> MapRoomLightRoot::DarkEffect(bool isOn)
{
    auto edges = CurrentVolume->Get<Vignette>();
    if (!edges)
        co_return;
    // Noted once for each vignette, before it first darkens. Noting it again halfway through a
    // fade would make the half-dark values the ones to return to.
    auto known = std::find_if(_bright.begin(), _bright.end(), [&](auto& each) { return each.Of == edges; });
    if (known == _bright.end()) {
        if (!isOn)
            co_return;
        known = _bright.insert(known, {edges, edges->Intensity, edges->Smoothness});
    }
    const uint32_t change = _change.Begin();
    // Copied before the first wait: _bright may grow during it, and known would then point
    // nowhere.
    const float intensity = isOn ? 1 : known->Intensity, smoothness = isOn ? 1 : known->Smoothness;
    // Each frame covers a Delta's share of what is left: at 0.1 s, an intensity of 0.2 on its way
    // to 1 becomes 0.28. After the full second about 63% of the way is done.
    for (float time = 0; time < 1 && _change.Is(change); time += Time::Delta()) {
        edges->Intensity += (intensity - edges->Intensity) * Time::Delta();
        edges->Smoothness += (smoothness - edges->Smoothness) * Time::Delta();
        co_await EndOfFrame();
    }
}

void MapRoomLightRoot::Describe(Fields& f)
{
    Component::Describe(f);
    f("Branchs", Branchs, Authored | Copied);
}
