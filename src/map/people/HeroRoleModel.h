#pragma once

#include "map/people/BaseRoleModel.h"

#include <optional>

class BattleRoom;

// The investigator on the map.
class HeroRoleModel final : public BaseRoleModel
{
public:
    float NodeSize = 0.125f; // of the floor he walks on
    EPlayerState CurrentPlayerState = EPlayerState::None;

    // Whether the player may act now.
    bool IsEnableControl() const;
    // Likewise, but he may have his papers open, or his saves.
    bool IsFree() const;

    // The look is there already. Without a room he stands nowhere yet.
    Task<> Install(Ref<BattleRoom> room) override;
    void Reload() override;
    void TakeModel(const Ref<RoleModel>& model);
    // A room without art is refused: he stays where he is.
    Task<> EnterRoom(Ref<BattleRoom> room, Vec3 pos, bool isShowLoad) override;
    // Passes time, and looks for what lies in reach of a walk.
    void FreshPos() override;
    void OnLate() override;

    Task<> TriggerNearbyNodes();
    void SetRoomCameraSize(const Ref<BattleRoom>& room);
    void SetRoomCameraBackColor(const Ref<BattleRoom>& room);
    void RoleRoomSetting(const Ref<BattleRoom>& room);
    void LookAtTarget(const Ref<Transform>& target);
    void SetHide(bool isHide);
    // He has been led to it, and has to do with nothing else, however near, until the player moves him.
    void StayWith(const Ref<MapUnitElement>& unit);
    // Whatever he stands at offers itself, though the player hasn't moved him.
    void LookAgain();

    // --- Steps from square to square (HeroSteps.cpp) ---

    // Each -1, 0 or 1.
    void HeroMove(float xMove, float yMove);
    void MoveByJockeyStick(Vec3 pos, float dir);
    // Whether he hides (HeroDangers.cpp).
    void ShowStealth();

    // As long as one of these lives the player can't lead him, whichever began first. Some steps free him on purpose; then
    // only who begins afterwards holds him again.
    class Hold
    {
    public:
        explicit Hold(const Ref<HeroRoleModel>& hero);
        ~Hold();
        Hold(const Hold&) = delete;

    protected:
        Weak<HeroRoleModel> _hero;

    private:
        uint32_t _number = 0;
    };
    // Likewise, and he walks by himself.
    class Lead final : public Hold
    {
    public:
        explicit Lead(const Ref<HeroRoleModel>& hero);
        ~Lead();
    };

    void Describe(Fields& f) override;

private:
    Task<> Arrive(Ref<BattleRoom> room, Vec3 pos);
    void TellOfArrival(const Ref<BattleRoom>& room);
    void UpdateScripts();
    void Explore();
    void LookForUnit();
    void _SetActionTip(bool isActive);

    // --- Who hides him, and who finds him (HeroDangers.cpp) ---

    void CheckShelterObj();
    void EndStealth();
    void FreshAlerts();
    // True if a battle begins.
    bool CheckEnterBattle();

    bool _canTriggerElement = true; // not after he enters a room, until the player moves him
    std::optional<Vec3> _staysAt;   // as he stands to the unit that he was led to
    bool _isRest = false;           // nobody leads him, and time stands still
    bool _isEngaged = false;        // with CurrentTriggerElement, even if that is gone by now
    float _sinceTimeStep = 0;
    uint32_t _hold = 0, _holders = 0;         // the number of the last time that he was held, and who still does
    std::vector<Weak<SceneObject>> _shelters; // before him right now, and half transparent
};
