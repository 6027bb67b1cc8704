#include "ui_explore/UIOptionOperationPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIOptionOperationPanel);

Task<> UIOptionOperationPanel::Open(Ref<MapUnitElement> element, Ref<OperationViewData> viewData, bool MoveNode)
{
    return {};
}

Task<> UIOptionOperationPanel::Open(Ref<MapUnitElement> element, bool MoveNode)
{
    return {};
}

Task<> UIOptionOperationPanel::Open(Ref<BranchContent> branch, Ref<ShowContent> content, Ref<MapUnitElement> element)
{
    return {};
}

Task<> UIOptionOperationPanel::TagAwakenOpen(Ref<MapUnitElement> element)
{
    return {};
}

void UIOptionOperationPanel::Open(const std::string& tipsStr) {}

void UIOptionOperationPanel::Close()
{
    IsOpen = false;
    Element = nullptr;
}
