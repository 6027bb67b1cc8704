#pragma once

#include "engine/task/Task.h"
#include "events/Kinds.h"

#include <memory>
#include <string>
#include <vector>

class BaseBranchCheck;
class BaseOption;
class BattleFightContent;
class BattleMapContent;
class BattlePlayerRole;
class BranchContent;
class GameWorldRecord;
class HeroRoleData;
class HeroRoleModel;
class IOptionFunction;
class MapNodeElement;
class MapUnitElement;
class NpcRoleModel;

// What everybody asks about the running game. Each gives none while there is no such thing.
namespace BattleHelper {

Ref<GameWorldRecord> Record();
Ref<BattlePlayerRole> HeroInfo();
// In the hall, the investigator who is being made.
Ref<HeroRoleData> HeroData();
Ref<HeroRoleModel> MapHero();
Ref<BattleMapContent> MapContent();
Ref<BattleFightContent> FightContent();
inline bool IsInBattle()
{
    return bool(FightContent());
}

// From the chance of the running world, so that a saved world's seed decides what comes; min is possible, max is not.
int32_t RandomRange(int32_t min, int32_t max);

// These look in every room, and log a key that nobody has.
Ref<NpcRoleModel> GetTarNpcModel(const std::string& key);
Ref<MapNodeElement> GetTarNode(const std::string& key);

// Runs the steps one after another, each only while the world is in the state that the unit is made for. What a step
// adds to a shared list runs as well.
Task<> TriggerOpts(std::shared_ptr<std::vector<Ref<IOptionFunction>>> options, Ref<MapUnitElement> element);
Task<> TriggerOpts(std::vector<Ref<IOptionFunction>> options, Ref<MapUnitElement> element);
Task<> TriggerOpts(std::vector<Ref<BaseOption>> options, Ref<MapUnitElement> element);
bool TriggerChecks(const std::vector<Ref<BaseBranchCheck>>& checks, const Ref<MapUnitElement>& element);
// Something happened to the unit: runs what it has for that.
Task<> OnTrigger(Ref<MapUnitElement> element, ETriggerType type);
Task<> OnTriggerStagePoint(Ref<MapUnitElement> element, int addvalue);
// Starts a dialogue, and ends with it.
Task<> Action(Ref<BranchContent> content);

} // namespace BattleHelper
