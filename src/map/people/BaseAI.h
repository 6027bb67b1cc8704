#pragma once

#include "engine/data/Asset.h"
#include "engine/task/Task.h"

#include <string>
#include <vector>

class NpcRoleModel;

// How an NPC behaves on the map. It is told what happens, and reacts when the player has control: to one thing after
// another.
class BaseAI : public Object
{
public:
    // His way through the rooms, and his rounds in them.
    bool IsRandomMoveRoom = false;
    bool IsRestInEnd = false;
    std::vector<std::string> CanMoveRooms;
    bool IsLoolMove = true;
    std::vector<std::string> SelfPatrolWays;
    Weak<NpcRoleModel> Self;

    // Something that scripts remember has changed.
    void TriggerRecordSign() { _isNeedFreshEvent = true; }
    // The hero has entered a room, whichever.
    void TriggerEnterRoom() { _isAcionEnterRoom = true; }
    // Every frame.
    void Update();

    void Describe(Fields& f) override;

protected:
    virtual Task<> ActionSign() { return {}; }
    virtual Task<> ActionEnterRoom() { return {}; }
    virtual void ActionDeath();
    virtual void ActionUpdate() {}

    bool _isNeedFreshEvent = false;
    bool _isAcionEnterRoom = false;

private:
    Task<> Run();

    bool _isDeathOver = false; // he has reacted to his own death
    bool _isAction = false;
};

// A behaviour that several may have; each gets a copy.
class LevelRoleAIConfig final : public DataAsset
{
public:
    Ref<BaseAI> Data;

    bool StandsAlone() const override { return true; }
    void Describe(Fields& f) override;
};
