#pragma once

#include "battle/Kinds.h"
#include "engine/task/Task.h"
#include "events/Kinds.h"
#include "map/Kinds.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"

#include <memory>
#include <string>
#include <vector>

class BaseBranchCheck;
class BaseOption;
class BattleFightContent;
class BattleMapContent;
class BattlePlayerRole;
class BattleRole;
class BranchContent;
class GameWorldRecord;
class HeroRoleData;
class HeroRoleModel;
class IOptionFunction;
class MapNodeElement;
class MapUnitElement;
class NpcRoleModel;
class Sprite;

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

// Outcomes rank from 0 for a great failure to 4 for a great success; from 2 on it is one.
int32_t GetLevel(EDiceResult result);
inline bool IsSuccess(EDiceResult result)
{
    return GetLevel(result) > 1;
}
// Whether an effect for that place works right now.
bool CheckModuleSatisfy(ESkillModuleType type);
// Those whom the source reaches that way in the running battle; empty where the player has to choose.
std::vector<Ref<BattleRole>> GetTargetsBySelectType(ETargetSelect type, const Ref<BattleRole>& source);

// Names in the player's language; empty for what the tables don't have. A roll on intelligence has a name of its own.
std::string GetLocalization(EDiceResult result);
std::string GetLocalization(EExploreSkill skill);
std::string GetLocalization(EHeroAttribute attribute, bool isRoll = false);
std::string GetLocalization(ERoleExtraAttribute attribute);
std::string GetLocalization(EPlanActionType plan);
std::string GetLocalization(EDefenseActionType defense);
std::string GetDes(EPlanActionType plan);
std::string GetDes(EDefenseActionType defense);
std::string GetDes(EHeroAttribute attribute);
Ref<Sprite> GetSprite(EPlanActionType plan);
Ref<Sprite> GetSprite(EDefenseActionType defense);
std::string GetLocalization(ETargetSelect type);
std::string GetLocalization(ESkillTriggerType type);
std::string GetName(EItemTag tag);
std::string GetDesc(EItemTag tag);
std::string GetName(EItemAttr attr);
std::string GetDesc(EItemAttr attr);
Ref<Sprite> GetAttrIcon(EHeroAttribute attribute);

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

// Where on a role an effect plays, by the word that tables use.
ERolePointType GetFxPositionType(std::string_view word);

} // namespace BattleHelper
