#pragma once

#include "core/helpers/OperationViewData.h"
#include "map/units/MapNodeElement.h"

class BaseBranchCheck;
class BaseOption;

// One side of a way between two rooms. The other side is the door that it names.
class BattleArtRoomDoor final : public MapNodeElement
{
public:
    std::vector<Ref<BaseBranchCheck>> Checks;
    std::vector<Ref<BaseOption>> FailOpts; // as soon as he stands before it and they don't hold, each time he comes
    std::string SelfKey;
    std::string TargetKey;
    int32_t ConsumeActionPower = 0; // once
    ENodeLock LockValue = ENodeLock::None;
    bool CanForce = false; // whoever can pick its lock may also try his strength
    bool IsNoAttractEnemey = true;
    EDoorShieldType ShieldType = EDoorShieldType::None;
    int32_t IsNeedItemId = 0;
    std::vector<Ref<BaseOption>> KeyOpts;    // when the key opens the lock, which is once
    std::vector<Ref<BaseOption>> AfterOpts;  // before he goes through
    std::vector<Ref<BaseOption>> BeforeOpts; // when he has arrived

    Ref<OperationViewData> GetOptions() override;
    Ref<OperationViewData> OpenDoorOpt();
    // For anybody, and for nothing.
    Task<> EnterRoom(Ref<BaseRoleModel> role);
    void EnterNode() override;
    void LeaveNode() override;
    void OnStarted() override;

    void Describe(Fields& f) override;

private:
    // The other side, or none.
    Ref<BattleArtRoomDoor> Counterpart() const;
    bool HasKey() const;
    bool IsMarked(const std::string& mark) const;
    bool IsPaid() const { return ConsumeActionPower == 0 || IsMarked(SelfKey); }
    // Picked, or forced.
    OptionViewData UnlockOption(bool isForced);
    Task<> TryLock(bool isForced);
    Task<> Unlock(bool isForced);
    Task<> Pass();
    Task<> PassHero(Ref<HeroRoleModel> hero);
    // Those who chase somebody come through behind him.
    Task<> AttractEnemey(Ref<BaseRoleModel> role);

    bool _hasRefused = false;
};
