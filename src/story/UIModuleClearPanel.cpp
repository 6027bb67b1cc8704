#include "story/UIModuleClearPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIModuleClearPanel);

Task<> UIModuleClearPanel::Open(std::string name, std::string des)
{
    return {};
}

void UIModuleClearPanel::Close()
{
    IsOpen = false;
}
