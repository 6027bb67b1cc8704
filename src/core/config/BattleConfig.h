#pragma once

#include "core/config/ConfigAsset.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"
#include "map/Kinds.h"
#include "services/Kinds.h"

class Material;

struct BGMConfig
{
    AudioClipData EventInfoBgm, ShopBGM, MapBGM;

    void Describe(Fields& f);
};

// The sounds that every screen uses: AudioManager::PlayFx(&SoundFxConfig::NormalButton).
struct SoundFxConfig
{
    AudioClipData NormalButton;
    AudioClipData EventButton;         // an option of the option menu
    AudioClipData EventSwitchElement;  // from one option to the next; the storage opens
    AudioClipData EventTransform;      // shop, area map and narrator open
    AudioClipData EventLeaveTransform; // clue and dice panel close
    AudioClipData AppearDialogPanel, DisapearDialogPanel;
    AudioClipData RollDice;
    AudioClipData Roll_GreatSuccess, Roll_Fail, Roll_Success, Roll_GreatFail;
    AudioClipData EmotionBubble;
    AudioClipData BadEnd, SwitchTip;
    AudioClipData EventNextClick;         // to the next page of a dialogue
    AudioClipData EventDialogButtonClick; // an answer in it
    AudioClipData GetItemTip;
    AudioClipData BuyItem;

    void Describe(Fields& f);
};

// The numbers by which the game is tuned.
class BattleConfig final : public ConfigAsset<BattleConfig>
{
public:
    static constexpr const char* ResKey = "Config/BattleConfig";

    // How far the screen draws back from a notch, in units, at the most.
    float ScreenAdaptation = 30;
    // Of figures and things on the map: 0 as they are, 1 when they are chosen.
    std::vector<Ref<Material>> ModelMaterials;

    // How near, in units of the map.
    float MapTouchRange = 0.25f;      // to use something
    float EnemeyBattleRange = 0.25f;  // beyond its own circle, for an enemy to attack
    float EnemyAttractRange = 0.8f;   // for others to join that fight
    float DoorAttractDistance = 1.5f; // to a door, for enemies to follow through it
    float StealTriggerDis = 0.5f;     // nobody reads it, nor the next
    float DoorMoveDoorRadio = 0.4f;

    // Seconds between two looks around for enemies, and for things while walking.
    float AcionInterval = 0.25f;
    float CheckMoveInterval = 0.2f;

    // Game time for a step of the investigator.
    float TimeGridUnit = 0.003f;
    float MoveShowSpeed = 2;   // units in a second
    float HeroRunSpeed = 1.8f; // times the walk

    // Of the constitution and the intelligence.
    float HpCalculationRatio = 0.2f;
    float MpCalculationRatio = 0.2f;
    float SanCalculationRatio = 0.2f;

    BGMConfig BGMCfg;
    SoundFxConfig SoundFxCfg;
    // Voices of those who speak.
    OrderedMap<ESpeakerRole, SpeakRoleParames> RoleParams;
    OrderedMap<ESpeaker, SpeakRoleParames> SpeakerParams;

    // Seconds from one character to the next.
    float ShopSpeakSpeed = 0.05f;
    float BattleMessageSpeed = 0.05f;

    // Luck for a clue that the investigator did not know.
    int32_t ClueRecoveryLuck = 4;

    // Half the height that a room's camera shows, in units.
    OrderedMap<ECameraRoomType, float> CameraRoomSize_Phone;
    OrderedMap<ECameraRoomType, float> CameraRoomSize_PC;
    Color SceneBackColor{0, 0, 0, 1};

    bool BattleTestModel = false;
    bool HttpLoadAudioEnable = false;

    void Describe(Fields& f) override;
};
