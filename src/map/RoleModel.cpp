/*
 * Links a model to the role it shows, from Install until UnInstall, and binds its hanging points
 * to child objects by path.
 */
#include "map/RoleModel.h"

#include "battle/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "ui_battle/HUDElement.h"

REGISTER_CLASS(RoleModel);

void HangingPointData::Describe(Fields& f)
{
    f("AnimKeys", AnimKeys);
    f("HeadPos", HeadPos);
    f("CenterPos", CenterPos);
    f("BasePos", BasePos);
    f("Col_Center", Col_Center);
    f("Col_Size", Col_Size);
    f("Shadow_Pos", Shadow_Pos);
    f("Shadow_Size", Shadow_Size);
}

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
    // These two are described as values, whereas the points below are found by path.
    f("PointPosDatas", PointPosDatas, Authored | Copied);
    f("HeadIcons", HeadIcons, Authored | Copied);
    // All five points sit under the child "Scale", so renaming it or one of them in the model
    // breaks the match with these paths.
    f.Bind("Scale/Trans_Head", Trans_Head);
    f.Bind("Scale/Trans_Center", Trans_Center);
    f.Bind("Scale/Trans_Base", Trans_Base);
    f.Bind("Scale/Trans_Front", Trans_Front);
    f.Bind("Scale/Trans_Back", Trans_Back);
}
