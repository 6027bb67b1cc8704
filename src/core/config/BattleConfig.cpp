#include "core/config/BattleConfig.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Material.h"

REGISTER_CLASS(BattleConfig);

void BGMConfig::Describe(Fields& f)
{
    f("EventInfoBgm", EventInfoBgm);
    f("ShopBGM", ShopBGM);
    f("MapBGM", MapBGM);
}

void SoundFxConfig::Describe(Fields& f)
{
    f("NormalButton", NormalButton);
    f("EventButton", EventButton);
    f("EventSwitchElement", EventSwitchElement);
    f("EventTransform", EventTransform);
    f("EventLeaveTransform", EventLeaveTransform);
    f("AppearDialogPanel", AppearDialogPanel);
    f("DisapearDialogPanel", DisapearDialogPanel);
    f("RollDice", RollDice);
    f("Roll_GreatSuccess", Roll_GreatSuccess);
    f("Roll_Fail", Roll_Fail);
    f("Roll_Success", Roll_Success);
    f("Roll_GreatFail", Roll_GreatFail);
    f("EmotionBubble", EmotionBubble);
    f("BadEnd", BadEnd);
    f("SwitchTip", SwitchTip);
    f("EventNextClick", EventNextClick);
    f("EventDialogButtonClick", EventDialogButtonClick);
    f("GetItemTip", GetItemTip);
    f("BuyItem", BuyItem);
}

void BattleConfig::Describe(Fields& f)
{
    f("ScreenAdaptation", ScreenAdaptation);
    f("ModelMaterials", ModelMaterials);
    f("MapTouchRange", MapTouchRange);
    f("EnemeyBattleRange", EnemeyBattleRange);
    f("EnemyAttractRange", EnemyAttractRange);
    f("DoorAttractDistance", DoorAttractDistance);
    f("DoorMoveDoorRadio", DoorMoveDoorRadio);
    f("AcionInterval", AcionInterval);
    f("CheckMoveInterval", CheckMoveInterval);
    f("TimeGridUnit", TimeGridUnit);
    f("MoveShowSpeed", MoveShowSpeed);
    f("HeroRunSpeed", HeroRunSpeed);
    f("HpCalculationRatio", HpCalculationRatio);
    f("SanCalculationRatio", SanCalculationRatio);
    f("MpCalculationRatio", MpCalculationRatio);
    f("BGMCfg", BGMCfg);
    f("SoundFxCfg", SoundFxCfg);
    f("SpeakerParams", SpeakerParams);
    f("RoleParams", RoleParams);
    f("BattleTestModel", BattleTestModel);
    f("ShopSpeakSpeed", ShopSpeakSpeed);
    f("StealTriggerDis", StealTriggerDis);
    f("ClueRecoveryLuck", ClueRecoveryLuck);
    f("BattleMessageSpeed", BattleMessageSpeed);
    f("CameraRoomSize_PC", CameraRoomSize_PC);
    f("CameraRoomSize_Phone", CameraRoomSize_Phone);
    f("SceneBackColor", SceneBackColor);
    f("HttpLoadAudioEnable", HttpLoadAudioEnable);
}
