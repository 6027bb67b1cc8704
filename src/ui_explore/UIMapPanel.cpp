#include "ui_explore/UIMapPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIMapPanel);

void UIMapPanel::SetActive(bool isActive) {}
void UIMapPanel::SetHide(bool isHide) {}
void UIMapPanel::FreshView() {}
void UIMapPanel::UpdataHeroInfoDisPlay() {}
void UIMapPanel::UpdataHeroHpDisplay() {}
void UIMapPanel::UpdataHeroLifeState() {}
void UIMapPanel::UpdataHeroBuffList() {}
void UIMapPanel::UpdataMoveTypeBtn() {}
void UIMapPanel::SetJoyStickHide(bool isActive) {}

bool UIMapPanel::CheckShowTipsInfo()
{
    return true;
}

Task<> UIMapPanel::ShowExploseTip(std::string des)
{
    return {};
}

void UIMapPanel::OnVisualRoomClick(const Ref<MapUnitElement>& element) {}
void UIMapPanel::ActiveInfoDisplay(bool active) {}
void UIMapPanel::ActiveButtonMenu(bool active) {}
