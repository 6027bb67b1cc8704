#include "ui_battle/BattleRoleView.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(BattleDetailBox);
REGISTER_CLASS(BattleRoleView);

Task<> BattleDetailBox::ShowDetailInfo(std::string, std::string) { return {}; }
void BattleDetailBox::HideDetailInfo() {}
void BattleDetailBox::Describe(Fields& f) { Component::Describe(f); }

Task<> BattleRoleView::ShowCharacterDetailInfo(Ref<BattleRole>) { return {}; }
void BattleRoleView::CloseCharacterInfoPanel() {}
void BattleRoleView::Describe(Fields& f) { Component::Describe(f); }
