/*
 * Small script steps that pass their settings on to the map panel, the clock, the weather lights
 * and the audio manager. Most settings act at once and the step is over; only the lapse of game
 * time, the wait for the end of a frame and a sound with a time limit keep the script waiting.
 * Sounds are tied together by a record on the unit: PlaySoundOption writes the number there and
 * StopSoundOption reads it, so both need the same RecordKey and the same unit.
 */
#include "core/helpers/BattleHelper.h"
#include "engine/base/Text.h"
#include "engine/task/Time.h"
#include "events/BaseOption.h"
#include "map/BattleMapContent.h"
#include "map/rooms/AudioTrigger.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleMapViewConfig.h"
#include "model/records/RecordHelper.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

// Steps about the map of the area, the time, the weather and what is heard.
namespace {

// --- The map of the area ---

class OpenMapPanel final : public BaseOption
{
    // For example, "harbor_east_2" opens the part "east" of the map "harbor".
    std::string OpenName; // "map_part"; what follows doesn't count
    FIELDS(BaseOption, OpenName)

    Task<> Run(Ref<MapUnitElement>) override
    {
        const auto keys = Split(OpenName, "_");
        // A name without an underscore yields a single piece, and there would be no keys[1] to
        // open.
        if (keys.size() < 2)
            throw std::runtime_error("no part of a map is called " + OpenName);
        auto& maps = BattleHelper::Record()->Data->MapConfigList;
        auto map = std::find_if(maps.begin(), maps.end(), [&](auto& each) { return each->BigMapKey == keys[0]; });
        // A map that isn't in the list is passed over in silence, unlike a malformed name.
        if (map != maps.end())
            UIMapViewPanel::Instance()->OpenMapView(*map, keys[1]);
        return {};
    }
};
REGISTER_CLASS(OpenMapPanel);

class CloseMapPanel final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        UIMapViewPanel::Instance()->CloseAllMaps();
        BattleHelper::MapContent()->BackToRoom();
        return {};
    }
};
REGISTER_CLASS(CloseMapPanel);

class ResetMapViewState final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        UIMapViewPanel::Instance()->RefeshMapViewPanel();
        return {};
    }
};
REGISTER_CLASS(ResetMapViewState);

class RecoverMapActionPoint final : public BaseOption
{
    Ref<BattleMapViewConfig> ViewConfig;
    FIELDS(BaseOption, ViewConfig)

    // Travelling costs nothing that could be given back; scripts count on the frame.
    Task<> Run(Ref<MapUnitElement>) override { co_await EndOfFrame(); }
};
REGISTER_CLASS(RecoverMapActionPoint);

// --- Time and weather ---

class GameTimeConsumeOption final : public BaseOption
{
    // Hands on the task of the time lapse, so the script waits until that is done.
    Task<> Run(Ref<MapUnitElement>) override { return BattleHelper::MapContent()->TimeLapse(); }
};
REGISTER_CLASS(GameTimeConsumeOption);

class SetTimeScale final : public BaseOption
{
    float TarScale = 0;
    FIELDS(BaseOption, TarScale)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // Nothing here puts the old scale back; a script that changes it needs another such step
        // afterwards.
        Time::SetScale(TarScale);
        return {};
    }
};
REGISTER_CLASS(SetTimeScale);

class SetWeatherOption final : public BaseOption
{
    EWeatherType WeatherType = EWeatherType::Day;
    bool IsShowAnim = false;
    bool SetTarRoom = false; // else the hero's room
    // Read only with SetTarRoom.
    std::string RoomKey;
    FIELDS(BaseOption, WeatherType, IsShowAnim, SetTarRoom, RoomKey)

    Task<> Run(Ref<MapUnitElement>) override
    {
        auto room = SetTarRoom ? BattleHelper::MapContent()->GetRoom(RoomKey) : BattleHelper::Record()->CurrentActiveRoom();
        // A missing room, a room without art and art without an explore room all leave the weather
        // as it is.
        if (auto art = room && room->RoomArt ? room->RoomArt->ExploreRoom() : nullptr)
            art->SwitchWeatherLight(WeatherType, IsShowAnim);
        return {};
    }
};
REGISTER_CLASS(SetWeatherOption);

class ShowSystemColorTips final : public BaseOption
{
    std::string TipsKey;
    // The translated text takes the place of {0}; a replacement has to keep that mark, or the tip
    // loses its text.
    std::string TipsTextColor = "<color=#FF0000>{0}</color>";
    FIELDS(BaseOption, TipsKey, TipsTextColor)

    Task<> Run(Ref<MapUnitElement>) override
    {
        UIOptionOperationPanel::Instance()->Open(Format(TipsTextColor, Localized(TipsKey)));
        return {};
    }
};
REGISTER_CLASS(ShowSystemColorTips);

// --- Music and sounds ---

// Without a piece, silence.
class SetBgmOption final : public BaseOption
{
    AudioClipData Data;
    FIELDS(BaseOption, Data)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // The same time serves for changing the piece and for fading into silence.
        constexpr float seconds = 3;
        if (Data)
            AudioManager::Instance()->SetBgmFadeInOut(Data, seconds);
        else
            AudioManager::Instance()->SetBgmFadeOut(seconds);
        return {};
    }
};
REGISTER_CLASS(SetBgmOption);

class BackRoomBgmOption final : public BaseOption
{
    Task<> Run(Ref<MapUnitElement>) override
    {
        auto room = BattleHelper::Record()->CurrentActiveRoom();
        // Without a room, its art or its audio trigger, the present music just plays on.
        if (room && room->RoomArt && room->RoomArt->Auido)
            room->RoomArt->Auido->PlayBgm();
        return {};
    }
};
REGISTER_CLASS(BackRoomBgmOption);

// The unit remembers the number of the sound, so that another step can stop it.
class PlaySoundOption final : public BaseOption
{
    AudioClipData Data;
    bool IsLoop = false;
    std::string RecordKey;
    float BreakTime = 0;
    FIELDS(BaseOption, Data, IsLoop, RecordKey, BreakTime)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // Fetched before the sound starts, because the number is written into it right after.
        auto record = RecordHelper::SaveRecord(RecordKey, ERecordType::Element, element);
        const uint32_t sound = AudioManager::Instance()->PlaySound(Data, IsLoop);
        record->Value = static_cast<float>(sound);
        // With 0 or less the step ends here and the sound plays on, to stop by itself or by
        // StopSoundOption. With 2.5 the script waits that many seconds and the sound is cut off.
        if (BreakTime <= 0)
            co_return;
        co_await Seconds(BreakTime);
        // Uses its own copy of the number, so it stops the right sound even if another step has
        // written to the record during the wait.
        AudioManager::Instance()->StopSound(sound);
    }
};
REGISTER_CLASS(PlaySoundOption);

class StopSoundOption final : public BaseOption
{
    std::string RecordKey;
    FIELDS(BaseOption, RecordKey)

    Task<> Run(Ref<MapUnitElement> element) override
    {
        // No record means that nothing was played under this key. The record stays after the stop.
        if (auto record = RecordHelper::LoadRecord(RecordKey, ERecordType::Element, element))
            AudioManager::Instance()->StopSound(static_cast<uint32_t>(record->Value));
        return {};
    }
};
REGISTER_CLASS(StopSoundOption);

} // namespace
