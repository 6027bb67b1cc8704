#pragma once

#include "battle/fight/BattleFightContent.h"
#include "battle/fight/BattleScene.h"
#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/data/Template.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "skills/BattleSkillData.h"
#include "tests/Panels.h"
#include "tools/battles/Arena.h"
#include "ui/UIRoot.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattlePanel.h"

// A real fight on the screen, with the people and places of the stories: Nell in the gatehouse, unless the test brings
// others.
class Fight : public Game
{
protected:
    Fight()
    {
        Finish(UIRoot::CreateInstance());
        InputListenerManager::CreateInstance();
        Finish(UIMsgConfirmPanel::CreateInstance());
        Arena::BeginWorld(1);
    }
    ~Fight() override
    {
        End();
    }

    static void End()
    {
        UIBattlePanel::DestroyInstance();
        if (auto fight = std::exchange(GameWorld::Instance()->FightContent, nullptr); fight && fight->CurrentScene)
            fight->CurrentScene->Owner()->Destroy();
    }
    static std::vector<Ref<BattleNpcRole>> Bring(const std::vector<int32_t>& rows)
    {
        std::vector<Ref<BattleNpcRole>> roles;
        for (int32_t row : rows) {
            auto role = Make<BattleNpcRole>();
            auto data = Make<NpcRoleData>();
            data->Install(row, role);
            role->Install(data);
            roles.push_back(role);
        }
        return roles;
    }
    // The player is choosing, and nothing goes on until the test wants it.
    void Begin(const std::vector<int32_t>& enemies, const std::vector<int32_t>& friends = {}, int32_t mission = 1)
    {
        auto fight = GameWorld::Instance()->FightContent = Make<BattleFightContent>();
        fight->CreateInfo = Make<FightCreateInfo>();
        fight->CreateInfo->MissionCfg = SheetManager::Instance()->MainSheet->MissionSheet.Find(mission);
        fight->CreateInfo->OverCheck = Make<BattleOverCheckData>();
        fight->Hero = BattleHelper::HeroInfo();
        fight->Allies = {fight->Hero};
        for (auto& role : Bring(friends))
            fight->Allies.push_back(role);
        fight->CurWaveEnemies = Bring(enemies);
        fight->EnemyWaves = {fight->CurWaveEnemies};
        auto stand = [](auto& roles, auto& places) {
            for (int32_t i = 0; i < 3; ++i) {
                places[i] = i < static_cast<int32_t>(roles.size()) ? Ref<BattleRole>(roles[i]) : nullptr;
                if (places[i]) {
                    places[i]->PositionInBattle = i;
                    places[i]->Data->NameInBattle = Localized(places[i]->Data->RoleName);
                }
            }
        };
        stand(fight->Allies, fight->AlliesPos);
        stand(fight->CurWaveEnemies, fight->EnemiesPos);
        fight->Round = fight->CurWave = fight->TotalWave = 1;
        fight->LogRecorder->Install();
        fight->CurrentScene =
            Template::Load("Scene/BattleScene/Prefabs/" + fight->CreateInfo->MissionCfg->Res)->Create()->Get<BattleScene>();
        Finish(fight->CurrentScene->Install());
        fight->CurrentPhase = EFightPhase::ActionStage;

        UIBattlePanel::DestroyInstance();
        Finish(UIBattlePanel::CreateInstance());
        Panel = UIBattlePanel::Instance();
        fight->LogRecorder->AddRoundLog(1, 1);
        Panel->UpdateRoundTip(1);
        Panel->UpdateWaveTip(false);
        Finish(Panel->Open());
        Panel->SwitchSelectPanel(EShowType::Action);
        Seconds(0.5f);
    }
    static Ref<BattleFightContent> Content() { return BattleHelper::FightContent(); }

    Ref<UIBattlePanel> Panel;
};
