#pragma once

#include "battle/fight/BattleFightContent.h"
#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/roles/NpcRoleData.h"
#include "services/InputListenerManager.h"
#include "skills/cards/BattleSkillData.h"
#include "tests/Panels.h"
#include "tools/battles/Arena.h"
#include "ui/UIRoot.h"
#include "ui/messages/UIMsgConfirmPanel.h"
#include "ui_battle/UIBattlePanel.h"

// A fight on the screen with the people and places of the stories, in which nothing goes on but by the test.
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
    ~Fight() override { Arena::EndStill(); }

    // The investigator is choosing. Everybody by his row.
    void Begin(const std::vector<int32_t>& enemies, const std::vector<int32_t>& friends = {}, int32_t mission = 1)
    {
        Finish(Arena::StandStill({.Enemies = enemies, .Friends = friends}, mission));
        Panel = UIBattlePanel::Instance();
        Seconds(0.5f);
    }
    static Ref<BattleFightContent> Content() { return BattleHelper::FightContent(); }

    Ref<UIBattlePanel> Panel;
};
