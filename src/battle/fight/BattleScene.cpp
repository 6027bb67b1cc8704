#include "battle/fight/BattleScene.h"

#include "battle/roles/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/Transform.h"

REGISTER_CLASS(BattleScene);

void BattleScene::Describe(Fields& f)
{
    Component::Describe(f);
    f("Camera", Camera);
    f("AllyPos", AllyPos);
    f("EnemyPos", EnemyPos);
}

Task<> BattleScene::Install() { return {}; }
void BattleScene::UnInstall() {}
Task<> BattleScene::SetRolePosition(std::vector<Ref<BattleRole>>, bool) { return {}; }
void BattleScene::SetCamera() {}
Task<> BattleScene::UpdateRolePosition() { return {}; }
Task<> BattleScene::ReplaceRoleModel(Ref<BattleRole>, std::string) { return {}; }
