#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "events/people/EnterFightOption.h"
#include "events/people/People.h"
#include "model/roles/NpcRoleData.h"

// Steps that lead into a battle, and go on after it.
namespace {

using Allies = std::vector<Ref<BattleRole>>;
using Enemies = std::vector<Ref<BattleNpcRole>>;

void AddMonsters(Enemies& enemies, const std::vector<int32_t>& ids)
{
    for (auto id : ids) {
        auto role = Make<BattleNpcRole>();
        auto data = Make<NpcRoleData>();
        data->Install(id, role);
        role->Install(data);
        enemies.push_back(role);
    }
}

// What happens in the battle may change them, so each gets its own.
Ref<BattleOverCheckData> EndsOf(const Ref<BattleOverCheckData>& authored)
{
    return authored ? GameHelper::Clone(authored) : Make<BattleOverCheckData>();
}

// A fight that is over may begin the next. Its end waits for that step, so the step has to wait for the end.
bool IsEnding()
{
    auto fight = GameWorld::Instance()->FightContent;
    return fight && fight->CurrentResult != EFightResult::None;
}

Task<> EnterNext(Ref<BaseOption> next, Ref<MapUnitElement> unit)
{
    // Of several the others come after the first.
    co_await Until([] {
        return !GameWorld::HasInstance() || !(BattleHelper::IsInBattle() || GameWorld::Instance()->IsWaitBattleOverCheck);
    });
    co_await next->Enter(unit, true);
}

class BattleOption final : public BaseOption
{
    int32_t BattleId = 0;
    std::vector<int32_t> Monsters;
    bool IsUseNpcData = false; // the unit itself fights, not the monsters
    std::string RoleKey;
    Ref<BattleOverCheckData> BattleOverCheck;
    FIELDS(BaseOption, BattleId, Monsters, IsUseNpcData, RoleKey, BattleOverCheck)

    Task<> Run(Ref<MapUnitElement> unit) override
    {
        if (IsEnding()) {
            Forget(EnterNext(Ref<BaseOption>(this), unit));
            return {};
        }
        auto npc = People::Found(RoleKey, unit);
        if (npc && RoleKey.empty())
            npc->EnterState(EMapRoleState::Idle, true);
        Enemies enemies;
        if (npc && npc->Role && (IsUseNpcData || !RoleKey.empty()))
            enemies.push_back(npc->Role);
        else
            AddMonsters(enemies, Monsters);
        if (enemies.empty()) {
            Log::Error("错误的战斗数据");
            return {};
        }
        return GameWorld::Instance()->EnterBattle(BattleId, {BattleHelper::HeroInfo()}, enemies, EndsOf(BattleOverCheck),
                                                  true);
    }
};
REGISTER_CLASS(BattleOption);

} // namespace

REGISTER_CLASS(EnterFightOption);

Enemies EnterFightOption::FindEnemies(const Ref<NpcRoleModel>& self) const
{
    Enemies enemies;
    AddMonsters(enemies, MonsterCfgIds);
    for (auto& key : EnemyKeys)
        if (auto npc = BattleHelper::GetTarNpcModel(key); npc && npc != self)
            enemies.push_back(npc->Role);
    if (self && IsAddNowElement)
        enemies.push_back(self->Role);
    return enemies;
}

Task<> EnterFightOption::Run(Ref<MapUnitElement> unit)
{
    if (IsEnding())
        co_return Forget(EnterNext(Ref<BaseOption>(this), unit));
    auto npc = unit->Npc();
    Allies allies{BattleHelper::HeroInfo()};
    Enemies enemies;
    if (CustomBattleCotent) {
        if (IsCustomPlayContent)
            for (auto& key : PlayKeys)
                if (auto friendly = BattleHelper::GetTarNpcModel(key))
                    allies.push_back(friendly->Role);
        enemies = FindEnemies(npc);
        // Whoever stands by him doesn't fight him, too.
        std::erase_if(enemies, [&](auto& enemy) { return std::ranges::find(allies, enemy) != allies.end(); });
    } else if (npc)
        enemies.push_back(npc->Role);
    else
        co_return;
    if (enemies.empty()) {
        Log::Error("错误的战斗数据");
        co_return;
    }
    if (BattleId <= 0)
        GameHelper::MyDebug("防报错修正，当前战斗环境ID未配置", 0);
    auto world = GameWorld::Instance();
    auto battle = world->EnterBattle(std::max(BattleId, 1), allies, enemies, EndsOf(CustomCheckData ? CheckData : nullptr),
                                     !ManualClose);
    // By the time this one is over the next may have begun.
    const auto fight = world->FightContent;
    co_await battle;
    const auto result = fight ? fight->CurrentResult : EFightResult::None;
    if (result == EFightResult::None)
        Log::Error("错误的战斗结果");
    else
        co_await BattleHelper::TriggerOpts(result == EFightResult::HeroWin ? Suc_Opt : Fail_Opt, unit);
}
