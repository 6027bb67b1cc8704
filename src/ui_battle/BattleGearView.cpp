/*
 * Registers the gear view; its menu call returns an empty task, a clicked item changes nothing.
 */
#include "ui_battle/BattleGearView.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(BattleGearView);

Task<> BattleGearView::ShowCharacterItemMenu(Ref<BattleRole>) { return {}; }
void BattleGearView::OnClickItem(const Ref<ItemData>&) {}
void BattleGearView::Describe(Fields& f) { Component::Describe(f); }
