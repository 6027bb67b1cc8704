/*
 * Builds a small world by hand for model tests: empty tables replace the main sheet, and a world
 * record holds a player role that carries Hero. Tests add rows or change Hero after that, and the
 * code under test sees it through the shared references.
 */
#pragma once

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/GameWorld.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "tests/Game.h"

// A running story with an investigator, over tables that the test fills itself.
class Investigator : public Game
{
protected:
    Investigator()
    {
        SheetManager::Instance()->MainSheet = Tables;
        auto world = GameWorld::Instance();
        auto record = SceneObject::Create("World")->Add<GameWorldRecord>();
        record->HeroRole = Make<BattlePlayerRole>();
        record->HeroRole->Data = Hero;
        world->WorldRecord = record;
        Hero->IsCustomRole = true;
    }

    // A new row; the test fills it before anybody looks for it.
    template <class R>
    void AddRow(sheets::Sheet<R>& sheet, void (*fill)(R&))
    {
        // fill is a plain function pointer, so a lambda passed here can't capture, and the caller
        // has to name R.
        auto row = Make<R>();
        fill(*row);
        sheet.Add(row);
    }
    void AddSkill(EExploreSkill id, int32_t growCount = 0, int32_t growValue = 0)
    {
        auto row = Make<sheets::VoroSkillSheet>();
        row->SkillId = static_cast<int32_t>(id);
        row->SkillName = EnumText(id);
        row->GrowCount = growCount;
        row->GrowValue = growValue;
        Tables->VoroSkillSheet.Add(row);
    }

    // Both are made before the constructor's body runs, which hands them to the sheet manager and
    // the role.
    Ref<sheets::Table> Tables = Make<sheets::Table>();
    Ref<HeroRoleData> Hero = Make<HeroRoleData>();
};
