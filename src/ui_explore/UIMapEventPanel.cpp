#include "ui_explore/UIMapEventPanel.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(UIMapEventPanel);

Task<> UIMapEventPanel::Open(Ref<BranchContent> branch)
{
    return {};
}

Task<> UIMapEventPanel::ShowSessionContent(std::string contentId)
{
    return {};
}

Task<> UIMapEventPanel::ShowSessionContent(Ref<ShowContent> content)
{
    return {};
}

Task<> UIMapEventPanel::ShowDialogContent(Ref<ShowContent> content, bool isScreenTip, std::string des)
{
    return {};
}

void UIMapEventPanel::RegisterOptButton(int index, const Ref<OptionData>& optData) {}
void UIMapEventPanel::SetContentName(const std::string& name) {}

Task<> UIMapEventPanel::OpenAnim()
{
    return {};
}

Task<> UIMapEventPanel::CloseAnim()
{
    return {};
}

Task<> UIMapEventPanel::Close()
{
    IsOpen = false;
    return {};
}
