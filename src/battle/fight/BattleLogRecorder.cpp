#include "battle/fight/BattleLogRecorder.h"

#include "battle/roles/BattleRole.h"
#include "model/items/ItemData.h"
#include "skills/BattleSkillData.h"
#include "skills/BuffData.h"

void BattleLogRecorder::Install() {}
void BattleLogRecorder::UnInstall() {}
void BattleLogRecorder::AddRoundLog(int32_t, int32_t) {}
void BattleLogRecorder::SetRoleActionPeriod(bool) {}
void BattleLogRecorder::SetBuffAttrChange(bool, const Ref<BuffData>&, const Ref<BattleRole>&) {}
void BattleLogRecorder::ResetActionString() {}
void BattleLogRecorder::AddActiveSkillLogForRole(const Ref<BattleRole>&, const Ref<BattleRole>&,
                                                 const Ref<BattleSkillData>&, const Ref<DiceResultData>&,
                                                 const Ref<DiceResultData>&)
{
}
void BattleLogRecorder::AddActiveSkillLogForPosition(const Ref<BattleRole>&, int32_t, const Ref<BattleSkillData>&,
                                                     const Ref<DiceResultData>&, const Ref<BattleRole>&, bool)
{
}
void BattleLogRecorder::AddDisarmSkillLog(const Ref<BattleRole>&, const Ref<BattleRole>&, const Ref<ItemData>&,
                                          EDiceResult)
{
}
void BattleLogRecorder::AddUseItemLog(const Ref<BattleRole>&, const Ref<BattleRole>&, const Ref<ItemData>&,
                                      EDiceResult, const std::string&, bool)
{
}
void BattleLogRecorder::AddRepairItemLog(const Ref<BattleRole>&, const Ref<ItemData>&, EDiceResult) {}
void BattleLogRecorder::AddValueChangeLog(const std::string&, const std::string&, const std::string&,
                                          const std::string&, bool)
{
}
void BattleLogRecorder::AddLifeStateChangeLog(const Ref<BattleRole>&, bool, ELifeState, bool) {}
void BattleLogRecorder::AddArmorOffsetLog(const Ref<BattleRole>&, int32_t) {}
void BattleLogRecorder::AddClearBuffLog(const Ref<BattleRole>&, const Ref<BuffData>&) {}
void BattleLogRecorder::AddBuffTriggeredLog(const Ref<BattleRole>&, const Ref<BuffData>&) {}
void BattleLogRecorder::AddBuffEffectLog(const Ref<BattleRole>&, const Ref<BuffData>&) {}
void BattleLogRecorder::AddCheckComaStateLog(const Ref<BattleRole>&, EDiceResult) {}
bool BattleLogRecorder::HaveLogMessage() const { return false; }
void BattleLogRecorder::UpdateActionResultMessage() {}
void BattleLogRecorder::AddActionStringToLogString(const std::string&) {}
void BattleLogRecorder::UpdateFinalBattleMessageString() {}
void BattleLogRecorder::ClearBattleMessageList() {}
