#pragma once

#include "battle/fight/FightCreateInfo.h"
#include "events/BaseOption.h"

class BattleNpcRole;
class NpcRoleModel;

// Leads the investigator into a battle, and goes on after it.
class EnterFightOption final : public BaseOption
{
public:
    bool CustomBattleCotent = false; // else the unit alone against the investigator
    int32_t BattleId = 0;
    bool IsAddNowElement = true;
    std::vector<int32_t> MonsterCfgIds;
    std::vector<std::string> EnemyKeys;
    bool IsCustomPlayContent = false;
    std::vector<std::string> PlayKeys;
    bool CustomCheckData = false;
    Ref<BattleOverCheckData> CheckData;
    bool ManualClose = false; // a later step opens the curtain, LoadingOption for one, whoever has won
    std::vector<Ref<IOptionFunction>> Suc_Opt;
    std::vector<Ref<IOptionFunction>> Fail_Opt;
    FIELDS(BaseOption, CustomBattleCotent, BattleId, IsAddNowElement, MonsterCfgIds, EnemyKeys, IsCustomPlayContent,
           PlayKeys, CustomCheckData, CheckData, ManualClose, Suc_Opt, Fail_Opt)

    Task<> Run(Ref<MapUnitElement> unit) override;

private:
    std::vector<Ref<BattleNpcRole>> FindEnemies(const Ref<NpcRoleModel>& self) const;
};
