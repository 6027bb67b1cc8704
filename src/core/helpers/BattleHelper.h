#pragma once

#include "battle/Kinds.h"
#include "engine/task/Task.h"
#include "events/Kinds.h"
#include "map/Kinds.h"
#include "model/Kinds.h"
#include "skills/Kinds.h"
#include "tags/Kinds.h"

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
class Camera;
class GameWorldRecord;
class HeroRoleData;
class HeroRoleModel;
class IOptionFunction;
class ItemData;
class MapNodeElement;
class MapUnitElement;
class NpcRoleModel;
class RoleData;
class RoleModel;
class SceneObject;
class SkillContent;
class Sprite;
class Transform;
enum class ItemCraftType;
struct CheckDiceData;
struct ItemCraftElement;
struct TransPosData;
struct Vec3;

// What everybody asks about the running game. Each gives none while there is no such thing.
namespace BattleHelper {

Ref<GameWorldRecord> Record();
Ref<BattlePlayerRole> HeroInfo();
// In the hall, the investigator who is being made.
Ref<HeroRoleData> HeroData();
Ref<HeroRoleModel> MapHero();
Ref<BattleMapContent> MapContent();
Ref<BattleFightContent> FightContent();
inline bool IsInBattle() { return bool(FightContent()); }
// Whether a screen is open that keeps the investigator from acting, besides his papers (BattleScreens.cpp).
bool IsScreenOpen();
// Whether something waits for the player's tap, or soon will: without one it stays for ever.
bool IsAsking();
Ref<Camera> MapCam();
Ref<Camera> BattleCam();
// These two only in a battle; the enemies are those of all its waves.
Ref<RoleModel> FightHero();
std::vector<Ref<RoleModel>> EnemeyModels();

// From the chance of the running world, so that a saved world's seed decides what comes; min is possible, max is not.
int32_t RandomRange(int32_t min, int32_t max);

// Outcomes rank from 0 for a great failure to 4 for a great success; from 2 on it is one.
int32_t GetLevel(EDiceResult result);
inline bool IsSuccess(EDiceResult result) { return GetLevel(result) > 1; }
// Whether an effect for that place works right now.
bool CheckModuleSatisfy(ESkillModuleType type);
// Those whom the source reaches that way in the running battle; empty where the player has to choose.
std::vector<Ref<BattleRole>> GetTargetsBySelectType(ETargetSelect type, const Ref<BattleRole>& source);
// The player reads what has happened in the battle so far, and what comes next begins a new line. Nothing on the map.
Task<> ShowBattleLog();
// Whether it aims at the other side.
bool CheckSelectEnemy(ETargetSelect type);

// --- What somebody can do (BattleChecks.cpp) ---

// A check on what the target is good at; of several kinds the last one counts. None for the investigator. Dice and all
// else are the caller's to set.
CheckDiceData GetDiceData(const Ref<BattleRole>& target, EExploreSkill skillType, EHeroAttribute attrType,
                          ERoleExtraAttribute extraType);
// Of the investigator, unless somebody else is given; 0 for what he doesn't have. Attributes come without what multiplies
// them for a while, except by GetHeroArrt.
int32_t GetSkillVaule(EExploreSkill skill, Ref<RoleData> role = nullptr);
int32_t GetAttrVaule(EHeroAttribute attribute, Ref<RoleData> role = nullptr);
int32_t GetExtraVaule(ERoleExtraAttribute attribute, Ref<RoleData> role = nullptr);
int32_t GetHeroArrt(EHeroAttribute attribute);

// --- Names (BattleNames.cpp, those of items ItemNames.cpp) ---

// Names in the player's language; empty for what the tables don't have. A roll on intelligence has a name of its own.
std::string GetLocalization(EDiceResult result);
std::string GetLocalization(EExploreSkill skill);
std::string GetLocalization(EHeroAttribute attribute, bool isRoll = false);
std::string GetLocalization(ERoleExtraAttribute attribute);
std::string GetName(ELifeState state);
std::string GetDesc(ELifeState state);
// For authors, so in one language.
std::string MapTagToName(EMapTag tag);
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

// --- The map and its scripts (BattleHelper.cpp) ---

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
Task<> Action(Ref<BranchContent> content, Ref<MapUnitElement> unit);

// --- Places and effects (BattleEffects.cpp) ---

// In the world; `target` is where the data counts from, unless it says otherwise.
Vec3 GetDataPos(const TransPosData& data, const Ref<Transform>& target);
// Where on a role an effect plays, by the word that tables use.
ERolePointType GetFxPositionType(std::string_view word);
// New copies of an effect, which belong to the caller. None for a missing model or template.
Ref<SceneObject> CreateFxToRole(const Ref<RoleModel>& model, const std::string& path, ERolePointType point);
Ref<SceneObject> CreateFxToNode(const Ref<Transform>& node, const std::string& path);
// Makes something able to find its way on the map.
void AddFathFindComponent(const Ref<SceneObject>& object, bool isHero);

// --- Crafting (Crafting.cpp) ---

// Whether some recipe makes something of the two, in either order.
bool CheckCanCraft(const Ref<ItemData>& item1, const Ref<ItemData>& item2);
bool CheckSatisfyCraft(const Ref<ItemData>& item, const ItemCraftElement& element);
bool CheckSatisfyCraftByType(const Ref<ItemData>& item, const ItemCraftElement& element, ItemCraftType type);
// What becomes of them, by id, where recipes ask for one as the first type and for the other as the second.
std::vector<int32_t> GetCraftResultByType(const Ref<ItemData>& item1, const Ref<ItemData>& item2, ItemCraftType type1,
                                          ItemCraftType type2);

} // namespace BattleHelper
