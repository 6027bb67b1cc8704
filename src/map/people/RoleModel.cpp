#include "map/people/RoleModel.h"

#include "battle/BattleRole.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "story/DialogBoxData.h"
#include "ui/PlaySpriteAnimation.h"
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

Ref<Transform> RoleModel::PointOf(ERolePointType) const { return Trans_Center.Lock(); }
Task<> RoleModel::PlayFx(std::string, bool, ERolePointType) { return {}; }
void RoleModel::RemoveFx(const std::string&) {}
Task<> RoleModel::ShowComaTip() { return {}; }
void RoleModel::CloseComaTip() {}
Task<> RoleModel::ShowDialog(DialogBoxData, bool) { return {}; }
Task<> RoleModel::ShowExpression(EExpression) { return {}; }
void RoleModel::SetRender(int) {}

void RoleModel::Describe(Fields& f)
{
    Component::Describe(f);
    f("MoveStates", MoveStates, Authored | Copied);
    f("Spreak", Spreak);
    f("PointPosDatas", PointPosDatas, Authored | Copied);
    f("HeadIcons", HeadIcons, Authored | Copied);
    f.Bind("Scale/Trans_Head", Trans_Head);
    f.Bind("Scale/Trans_Center", Trans_Center);
    f.Bind("Scale/Trans_Base", Trans_Base);
    f.Bind("Scale/Trans_Front", Trans_Front);
    f.Bind("Scale/Trans_Back", Trans_Back);
}
