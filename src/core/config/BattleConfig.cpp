/*
 * Ties the tuning numbers and sounds to the members that hold them. The config lists its own
 * fields, among them BGMCfg and SoundFxCfg, and these two records have lists of their own here.
 */
#include "core/config/BattleConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Material.h"

REGISTER_CLASS(BattleConfig);

// A list names members of its class, so a sound or number that is renamed in the header has to be
// renamed here too, and a new one needs its place in the list.
RECORD_FIELDS_OF(BGMConfig, EventInfoBgm, ShopBGM, MapBGM)

RECORD_FIELDS_OF(SoundFxConfig, NormalButton, EventButton, EventSwitchElement, EventTransform, EventLeaveTransform,
                 AppearDialogPanel, DisapearDialogPanel, RollDice, Roll_GreatSuccess, Roll_Fail, Roll_Success,
                 Roll_GreatFail, EmotionBubble, BadEnd, SwitchTip, EventNextClick, EventDialogButtonClick, GetItemTip,
                 BuyItem)

RECORD_FIELDS_OF(BattleConfig, ScreenAdaptation, ModelMaterials, MapTouchRange, EnemeyBattleRange, EnemyAttractRange,
                 DoorAttractDistance, DoorMoveDoorRadio, AcionInterval, CheckMoveInterval, TimeGridUnit, MoveShowSpeed,
                 HeroRunSpeed, HpCalculationRatio, SanCalculationRatio, MpCalculationRatio, BGMCfg, SoundFxCfg,
                 SpeakerParams, RoleParams, BattleTestModel, ShopSpeakSpeed, StealTriggerDis, ClueRecoveryLuck,
                 BattleMessageSpeed, CameraRoomSize_PC, CameraRoomSize_Phone, SceneBackColor, HttpLoadAudioEnable)
