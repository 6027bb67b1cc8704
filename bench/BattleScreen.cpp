#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/Singleton.h"
#include "engine/Frame.h"
#include "engine/scene/Scene.h"
#include "map/people/RoleModel.h"
#include "model/roles/NpcRoleData.h"
#include "skills/buffs/BuffHelper.h"
#include "tools/battles/Arena.h"
#include "ui/UIRoot.h"
#include "ui_battle/HUDElement.h"

#include <benchmark/benchmark.h>

// Six against six, all of them bleeding, dazed and worse, with numbers over their heads. The counting device draws
// nothing; 2 ms are the most that a frame may take here.
static void StepAFullBattle(benchmark::State& state)
{
    auto finish = [](Task<> task) {
        while (!task.IsDone())
            Frame::Step(1.f / 60);
    };
    finish(UIRoot::CreateInstance());
    Arena::BeginWorld(1);
    finish(Arena::StandStill({.Enemies = {2, 2, 2, 2, 2, 2}, .Friends = {3, 4, 5, 6, 7}}));
    auto fight = BattleHelper::FightContent();
    std::vector<Ref<BattleRole>> all = fight->Allies;
    all.insert(all.end(), fight->CurWaveEnemies.begin(), fight->CurWaveEnemies.end());
    for (auto& role : all)
        for (int32_t buff : {102, 105, 106, 108, 111})
            Forget(BuffHelper::AddBuff(role, role, buff, ""));

    int frame = 0;
    for (auto _ : state) {
        if (++frame % 10 == 0)
            for (auto& role : all)
                if (role->Model)
                    Forget(role->Model->Hud->ShowHudNum(frame, role->Model->Trans_Center.Lock(), true));
        Frame::Step(1.f / 60);
    }
    Singletons::DestroyAll();
    Scene::Close();
}
BENCHMARK(StepAFullBattle)->Unit(benchmark::kMicrosecond);
