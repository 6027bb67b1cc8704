#pragma once

#include "map/people/BaseRoleModel.h"
#include "map/people/NpcLinkData.h"

class BaseAI;
class BattleNpcRole;
class FXEnemyWarnTip;
class NpcRoleData;

// Everybody in a room but the investigator. He stands on the object of his MapNpcLink.
class NpcRoleModel final : public BaseRoleModel
{
public:
    Ref<BattleNpcRole> Role;
    ENpcType NpcType = ENpcType::Npc;
    Ref<NpcLinkData> LinkData; // his own copy
    Ref<BaseAI> AI;
    // Where he was heading when he noticed the hero, if he is to take up his round there.
    Vec3 UpTarPos;
    bool RestUpPos = false;

    Ref<NpcRoleData> NpcData() const;
    // The mark over his head.
    Ref<FXEnemyWarnTip> WarnTip();
    void SetWarnTipDisplay(bool isShow);
    // Whether he notices the hero now.
    Task<> FreshAlertState();
    void EnterAIState(EAlertState state);
    void LookAtPos(Vec3 pos);
    void LookAtHero(bool isForce);
    void BackToDir();
    Task<> DeletNpcItem(int32_t itemId);

    Task<> Install(Ref<BattleRoom> room) override;
    Task<> UnInstall() override;
    void Reload() override;
    Ref<OperationViewData> GetOptions() override;
    Task<> EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool isShowLoad) override;
    void OnLate() override;
    // He becomes what the data says, with all that it gives him.
    void TakeRole(const NpcLinkData& link);
    void TakeModel(const Ref<RoleModel>& model);

    void Describe(Fields& f) override;

private:
    bool SeesHero() const;
    bool IsHeroNear() const;

    Weak<FXEnemyWarnTip> _warnTip;
};
