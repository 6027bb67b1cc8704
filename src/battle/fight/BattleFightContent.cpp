#include "battle/fight/BattleFightContent.h"

#include "battle/roles/BattleRole.h"
#include "core/worlds/GameWorld.h"
#include "engine/task/Time.h"
#include "model/roles/NpcRoleData.h"
#include "ui/messages/UIMsgHintPanel.h"

void BattleFightContent::Install(const Ref<FightCreateInfo>& info)
{
    CreateInfo = info;
    Forget(Run());
}

// Nobody can see a fight yet. Until then it is over behind the curtain, and whoever stood in the way is gone.
Task<> BattleFightContent::Run()
{
    co_await Seconds(2);
    CurrentResult = EFightResult::HeroWin;
    for (auto& enemy : CreateInfo->Enemeys)
        if (enemy && enemy->Data)
            enemy->Data->SetLifeState(ELifeState::Death);
    co_await GameWorld::Instance()->AbandonBattle();
    if (auto hint = UIMsgHintPanel::Instance())
        Forget(hint->ShowPopup("fight_over", false));
}

void BattleFightContent::UnInstall() {}
Task<> BattleFightContent::CheckFightOver(bool) { return {}; }
Task<> BattleFightContent::EnterPhase(EFightPhase phase)
{
    CurrentPhase = phase;
    return {};
}
void BattleFightContent::OnActionOver() {}
Ref<BattleRole> BattleFightContent::GetPositionRole(int32_t index, bool isAlly) const
{
    return (isAlly ? AlliesPos : EnemiesPos).ValueOr(index, nullptr);
}
int32_t BattleFightContent::GetRolePositionIndex(const Ref<BattleRole>&, bool) const { return -1; }
Task<> BattleFightContent::ChangeRolePosition(Ref<BattleRole>, int32_t) { return {}; }
