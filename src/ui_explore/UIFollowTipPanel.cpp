#include "ui_explore/UIFollowTipPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIFollowTipPanel);

void UIFollowTipPanel::ShowInfo(Vec3 pos, Vec2 pivot, const std::string& title, const std::string& des) {}
void UIFollowTipPanel::Close() {}
