#include "battle/roles/BattleRole.h"

#include "battle/ai/BattleBaseAI.h"
#include "model/roles/RoleData.h"

Task<> BattleRole::OnBattleFirstRound() { return {}; }
void BattleRole::OnRecoverConCheckOver() {}
void BattleRole::InstallConCheck() {}
void BattleRole::InstallPowCheck() {}
bool BattleRole::CheckComaNeedConCheck() const { return Data && Data->AbnormalState == EAbnormalState::Coma; }
void BattleRole::OnComaConCheckOver() {}
void BattleRole::OnConfusePowCheckOver() {}
void BattleRole::InstallPlanCheck() {}
Task<> BattleRole::ActionSelect(Ref<BattleRole>) { return {}; }
Task<> BattleRole::OnSelectBehavirAction(Ref<BattleRole>) { return {}; }
void BattleRole::InstallAgilityCheck() {}
Task<> BattleRole::OnPlanAcion() { return {}; }
Task<> BattleRole::ResultAction() { return {}; }
Task<> BattleRole::ActionStart() { return {}; }
Task<> BattleRole::ActionEnd() { return {}; }
Task<> BattleRole::RecoverSan(int32_t) { return {}; }
Task<> BattleRole::ReduceSan(int32_t) { return {}; }
Task<> BattleRole::RecoverMp(int32_t) { return {}; }
Task<> BattleRole::ReduceMp(int32_t) { return {}; }
Task<> BattleNpcRole::OnBattleFirstRound() { return {}; }
Task<> BattleNpcRole::OnSelectBehavirAction(Ref<BattleRole>) { return {}; }
