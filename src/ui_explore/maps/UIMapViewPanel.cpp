#include "ui_explore/maps/UIMapViewPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIMapViewPanel);

void UIMapViewPanel::OpenMapView(const Ref<BattleMapViewConfig>& configData, const std::string& openName) {}

void UIMapViewPanel::CloseAllMaps()
{
    IsOpen = false;
}

void UIMapViewPanel::RefeshMapViewPanel() {}

std::vector<std::string> UIMapViewPanel::Records()
{
    return {};
}
