#include "ui_explore/UIDetailedTipPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIDetailedTipPanel);

void UIDetailedTipPanel::Open(const std::string& des, Vec3 pos, const std::string& nameStr) {}
void UIDetailedTipPanel::Open(const Ref<GoldData>& gold, Vec3 pos) {}
void UIDetailedTipPanel::Open(int bulletCount, Vec3 pos) {}
void UIDetailedTipPanel::Open(const Ref<ItemData>& item, Vec3 pos) {}
void UIDetailedTipPanel::Open(Vec3 pos, const std::string& des, const std::string& nameStr, bool setBgPivot) {}

void UIDetailedTipPanel::Close()
{
    IsOpen = false;
}
