#include "ui_explore/talk/UIFirstPersonPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIFirstPersonPanel);

Task<> UIFirstPersonPanel::ShowPanel(Ref<Template> res)
{
    return {};
}

Task<> UIFirstPersonPanel::ClosePanel()
{
    IsOpen = false;
    return {};
}

void UIFirstPersonPanel::PlayBgm() {}
