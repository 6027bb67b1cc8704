#include "map/people/RoleModel.h"

float RoleModel::PlaySpriteAnim(const std::string&, bool, float) { return 0; }
Task<> RoleModel::PlaySpriteAnim(std::string, bool) { return {}; }
void RoleModel::PlayModelAnim(const std::string&) {}
void RoleModel::PlayBattleAnim(const std::string&, const std::string&) {}
void RoleModel::PlayIdle(bool) {}
void RoleModel::PlayMove(const RoleMoveStateData&) {}
void RoleModel::PlayAttack() {}
Task<> RoleModel::PlayHit(std::string, ERolePointType) { return {}; }
void RoleModel::PlayRecover() {}
Task<> RoleModel::PlayDeath() { return {}; }
Task<> RoleModel::PlayFear() { return {}; }
bool RoleModel::CheckSpriteAnimExist(const std::string&) const { return false; }
bool RoleModel::CheckCanPlayTarAnim(const std::string&) const { return false; }
