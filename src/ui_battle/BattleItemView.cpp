/*
 * Registers the item view; showing the panel returns an empty task, hiding it changes nothing.
 */
#include "ui_battle/BattleItemView.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(BattleItemView);

Task<> BattleItemView::ShowItemSelectPanel() { return {}; }
void BattleItemView::HideItemSelectPanel() {}
void BattleItemView::Describe(Fields& f) { Component::Describe(f); }
