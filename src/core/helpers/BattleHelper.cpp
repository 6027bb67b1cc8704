/*
 * Answers questions about the running game and runs the scripts of map units. The getters start
 * from the GameWorld instance and follow its record, map and fight, giving null as soon as a link
 * is missing, apart from FightHero and EnemeyModels, which need a battle. Script steps go through
 * MapEventHelper as tasks: OnTrigger first asks Hears whether a unit has anything to do and then
 * lets Tell do it, while TriggerOpts runs a list of options that the caller brings.
 */
#include "core/helpers/BattleHelper.h"

#include "battle/fight/BattleFightContent.h"
#include "battle/fight/BattleScene.h"
#include "battle/roles/BattleRole.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "events/MapEventHelper.h"
#include "events/talk/BranchContent.h"
#include "map/BattleMapContent.h"
#include "map/people/BaseAI.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/units/MapNodeElement.h"
#include "model/records/UnitRecordData.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "skills/specialities/SpecialityHelper.h"
#include "ui_battle/UIBattlePanel.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"

Ref<GameWorldRecord> BattleHelper::Record()
{
    return GameWorld::HasInstance() ? GameWorld::Instance()->WorldRecord.Lock() : nullptr;
}

Ref<BattlePlayerRole> BattleHelper::HeroInfo()
{
    auto record = Record();
    return record ? record->HeroRole : nullptr;
}

// Once a world exists the creation panel isn't asked any more, even while the record has no hero.
Ref<HeroRoleData> BattleHelper::HeroData()
{
    if (!GameWorld::HasInstance())
        return UICreateCharacterPanel::HasInstance() ? UICreateCharacterPanel::Instance()->CreateRoleData : nullptr;
    auto hero = HeroInfo();
    return hero ? hero->HeroData() : nullptr;
}

Ref<HeroRoleModel> BattleHelper::MapHero()
{
    auto record = Record();
    return record ? record->HeroModel.Lock() : nullptr;
}

Ref<BattleMapContent> BattleHelper::MapContent()
{
    return GameWorld::HasInstance() ? GameWorld::Instance()->MapContent : nullptr;
}

Ref<BattleFightContent> BattleHelper::FightContent()
{
    return GameWorld::HasInstance() ? GameWorld::Instance()->FightContent : nullptr;
}

Ref<Camera> BattleHelper::MapCam()
{
    auto record = Record();
    auto room = record ? record->CurrentActiveRoom() : nullptr;
    return room && room->RoomArt ? room->RoomArt->Cam.Lock() : nullptr;
}

Ref<Camera> BattleHelper::BattleCam()
{
    auto fight = FightContent();
    return fight && fight->CurrentScene ? fight->CurrentScene->Camera.Lock() : nullptr;
}

Ref<RoleModel> BattleHelper::FightHero() { return FightContent()->Hero->Model.Lock(); }

// One entry per enemy in the order of the waves, null where the model is gone, so callers have to
// test each.
std::vector<Ref<RoleModel>> BattleHelper::EnemeyModels()
{
    std::vector<Ref<RoleModel>> models;
    for (auto& wave : FightContent()->EnemyWaves)
        for (auto& enemy : wave)
            models.push_back(enemy->Model.Lock());
    return models;
}

int32_t BattleHelper::RandomRange(int32_t min, int32_t max)
{
    auto record = Record();
    return (record ? record->Random : Random::General()).Range(min, max);
}

int32_t BattleHelper::GetLevel(EDiceResult result)
{
    // The ranks are written out, so they don't depend on the order of EDiceResult. DiffSuc
    // outranks Success, and a value not listed falls to 0.
    switch (result) {
    case EDiceResult::GreatSuccess: return 4;
    case EDiceResult::DiffSuc: return 3;
    case EDiceResult::Success: return 2;
    case EDiceResult::Fail: return 1;
    default: return 0;
    }
}

bool BattleHelper::CheckModuleSatisfy(ESkillModuleType type)
{
    // Any fits everywhere; otherwise exactly one of Battle and Map fits, and without a world that
    // is Map.
    return type == ESkillModuleType::Any || type == (IsInBattle() ? ESkillModuleType::Battle : ESkillModuleType::Map);
}

std::vector<Ref<BattleRole>> BattleHelper::GetTargetsBySelectType(ETargetSelect type, const Ref<BattleRole>& source)
{
    using enum ETargetSelect;
    if (!source || type <= None || type > Self_Random_Pos)
        return {};
    // Answered before the fight is looked up, so it works on the map too.
    if (type == Self)
        return {source};
    auto fight = FightContent();
    if (!fight)
        return {};

    // The last part relies on the enum's order: whatever lies from Self_Single_Pos up to the bound
    // checked above is taken as the own side.
    const bool ownSide = type == Self_All || type == Self_Random || type == Self_Single || type >= Self_Single_Pos;
    // Sides are relative to the source. For an enemy with Enemy_All, ownSide and IsAlly are both
    // false, so they are equal and the allies are the targets.
    const bool allies = ownSide == source->IsAlly();
    std::vector<Ref<BattleRole>> side;
    if (type == Enemy_Single_Pos || type == Enemy_Random_Pos || type == Self_Single_Pos || type == Self_Random_Pos) {
        for (const auto& [slot, role] : allies ? fight->AlliesPos : fight->EnemiesPos)
            side.push_back(role);
    } else if (allies)
        side = fight->Allies;
    else
        side.assign(fight->CurWaveEnemies.begin(), fight->CurWaveEnemies.end());

    const bool all = type == Enemy_All || type == Self_All || type == Enemy_All_Pos || type == Self_All_Pos;
    const bool random = type == Enemy_Random || type == Self_Random || type == Enemy_Random_Pos || type == Self_Random_Pos;
    // The upper bound is excluded, so for three candidates the index is 0, 1 or 2.
    if (random && !side.empty())
        side = {side[RandomRange(0, static_cast<int32_t>(side.size()))]};
    else if (!all && side.size() != 1)
        return {}; // there is a choice to make
    // Empty slots go only now, because they count as choices above: of two slots with one role,
    // Enemy_Single_Pos leaves the choice to the player, and a random draw of the empty one gives
    // nobody.
    std::erase(side, nullptr);
    return side;
}

Task<> BattleHelper::ShowBattleLog()
{
    if (!IsInBattle())
        co_return;
    co_await UIBattlePanel::Instance()->UpdateBattleMessageAfterActionEnd();
    // Asked for again, since the battle may have ended during the wait.
    if (auto fight = FightContent())
        fight->LogRecorder->ResetActionString();
}

bool BattleHelper::CheckSelectEnemy(ETargetSelect type)
{
    using enum ETargetSelect;
    // Both ranges rely on the enum's order: a value inserted between their ends counts as aiming
    // at the other side.
    return (type >= Enemy_Single && type <= Enemy_Random) || (type >= Enemy_Single_Pos && type <= Enemy_Random_Pos);
}

Ref<NpcRoleModel> BattleHelper::GetTarNpcModel(const std::string& key)
{
    // The first match wins, NPCs without a record are passed over, and having no map ends in the
    // same error as an unknown key.
    if (auto map = MapContent())
        for (auto& npc : map->GetAllNpc())
            if (npc->CurrentRecordData && npc->CurrentRecordData->Key == key)
                return npc;
    Log::Error("未通过名称找到对应Npc：" + key);
    return nullptr;
}

Ref<MapNodeElement> BattleHelper::GetTarNode(const std::string& key)
{
    if (auto map = MapContent())
        for (auto& node : map->GetAllNode())
            if (node->Key == key)
                return node;
    Log::Error("未通过名称找到对应Node：" + key);
    return nullptr;
}

Task<> BattleHelper::TriggerOpts(std::shared_ptr<std::vector<Ref<IOptionFunction>>> options, Ref<MapUnitElement> element)
{
    if (!options)
        co_return;
    co_await MapEventHelper::RunSteps(options, element, MapEventHelper::EStepMode::Enter,
                                      [element] { return MapEventHelper::RunsNow(element); });
    // An NPC counts as interacted with even if the list was empty, but not if it was null.
    if (auto npc = element ? element->Npc() : nullptr)
        co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnInteractWithNPC, npc->NpcData());
}

Task<> BattleHelper::TriggerOpts(std::vector<Ref<IOptionFunction>> options, Ref<MapUnitElement> element)
{
    // The task holds the shared list through its parameter, so the caller's vector may go away
    // while steps still run.
    return TriggerOpts(std::make_shared<std::vector<Ref<IOptionFunction>>>(std::move(options)), std::move(element));
}

Task<> BattleHelper::TriggerOpts(std::vector<Ref<BaseOption>> options, Ref<MapUnitElement> element)
{
    return TriggerOpts(std::vector<Ref<IOptionFunction>>(options.begin(), options.end()), std::move(element));
}

bool BattleHelper::TriggerChecks(const std::vector<Ref<BaseBranchCheck>>& checks, const Ref<MapUnitElement>& element)
{
    return MapEventHelper::IsReach(checks, element);
}

namespace {

// What is written for a unit.
const MapEventHelper::Triggers& TriggersOf(const MapUnitElement& element)
{
    // A reference is returned, so the fallback has to outlive the call; being static, one empty
    // list serves all units without data.
    static const MapEventHelper::Triggers none;
    if (auto node = element.Node())
        return node->NodeData && node->NodeData->MapEventData ? node->NodeData->MapEventData->Triggers : none;
    auto npc = element.Npc();
    return npc && npc->LinkData && npc->LinkData->ModelData ? npc->LinkData->ModelData->Triggers : none;
}

// People have more than what is written for them.
bool Hears(const Ref<MapUnitElement>& element, ETriggerType type)
{
    // Tell does more for an NPC than run triggers: PlotChange reaches its AI and Reached sets off
    // a speciality. Both have to pass here even with no trigger written, or OnTrigger would drop
    // them silently.
    if (!element || ((type == ETriggerType::PlotChange || type == ETriggerType::Reached) && element->Npc()))
        return true;
    return std::ranges::any_of(TriggersOf(*element), [type](auto& trigger) { return trigger && trigger->Type == type; });
}

// A failing script is logged and ends here, so whoever awaits the task carries on as if it had
// succeeded.
Task<> Tell(Ref<MapUnitElement> element, ETriggerType type)
{
    try {
        if (auto node = element->Node()) {
            co_await node->OnTriggerEvent(type);
        } else if (auto npc = element->Npc()) {
            auto data = npc->NpcData(); // his script may take him away
            co_await MapEventHelper::OnTriggerEvent(TriggersOf(*element), type, element);
            if (type == ETriggerType::PlotChange && npc && npc->AI)
                npc->AI->TriggerRecordSign();
            if (type == ETriggerType::Reached)
                co_await SpecialityHelper::TriggerSpeciality(ESpecialityTrigger::OnInteractWithNPC, data);
        }
    } catch (const std::exception& failure) {
        Log::Exception(failure);
    }
}

} // namespace

// Most units wait for nothing, and each step of the investigator asks those of all rooms: that costs no memory.
Task<> BattleHelper::OnTrigger(Ref<MapUnitElement> element, ETriggerType type)
{
    return Hears(element, type) ? Tell(std::move(element), type) : Task<>();
}

Task<> BattleHelper::OnTriggerStagePoint(Ref<MapUnitElement> element, int addvalue)
{
    // Unlike OnTrigger, this catches no failures, and it needs a unit, since TriggersOf takes what
    // the reference points to.
    return MapEventHelper::OnTriggerStagePointEvent(TriggersOf(*element), addvalue, element);
}

Task<> BattleHelper::Action(Ref<BranchContent> content, Ref<MapUnitElement> unit)
{
    if (!Record())
        co_return;
    if (auto hero = MapHero())
        hero->EnterState(EMapRoleState::Idle, true);
    co_await Seconds(0.4f);
    co_await UIMapEventPanel::Instance()->Open(content, unit);
}
