#include "map/RoleModel.h"

#include "battle/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "ui_battle/HUDElement.h"

REGISTER_CLASS(RoleModel);

void RoleModel::Install(const Ref<BattleRole>& role, bool)
{
    Role = role;
}

void RoleModel::UnInstall()
{
    Role = nullptr;
}

void RoleModel::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Scale/Trans_Head", Trans_Head);
    f.Bind("Scale/Trans_Center", Trans_Center);
    f.Bind("Scale/Trans_Base", Trans_Base);
    f.Bind("Scale/Trans_Front", Trans_Front);
    f.Bind("Scale/Trans_Back", Trans_Back);
}
