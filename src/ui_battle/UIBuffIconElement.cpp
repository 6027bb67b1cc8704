/*
 * Shows the icon of one buff and, while it is pressed, opens the shared tip panel with that buff's
 * name and description; FreshData decides which buff that is.
 */
#include "ui_battle/UIBuffIconElement.h"

#include "engine/data/Classes.h"
#include "engine/ui/Image.h"
#include "services/InputListenerManager.h"
#include "skills/buffs/BuffData.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

REGISTER_CLASS(UIBuffIconElement);

void UIBuffIconElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Image_Icon", Image_Icon);
}

void UIBuffIconElement::OnStarted()
{
    InputListenerManager::RegisterInputEvent(
        Image_Icon->Owner(),
        {.PressCallBack = [self = Weak<UIBuffIconElement>(this)] { self->ShowTip(); },
         .CancelCallBack = [](EPressState) { UIDetailedTipPanel::Instance()->Close(); }},
        InputListenerManager::UI);
}

void UIBuffIconElement::ShowTip()
{
    auto tip = UIDetailedTipPanel::Instance();
    if (!tip)
        return;
    // Closed before the check below, so that a press that may not show a tip still takes away one
    // that was open.
    tip->Close();
    if (_nowShowData && UIMapPanel::HasInstance() && UIMapPanel::Instance()->CheckShowTipsInfo())
        tip->Open(Image_Icon->Trans()->Position() - Vec3(0, 5), _nowShowData->Description(), _nowShowData->Name(), true);
}

void UIBuffIconElement::FreshData(const Ref<BuffData>& data)
{
    // There must be a buff here: its icon is read straight away.
    _nowShowData = data;
    Image_Icon->SetSprite(data->Icon());
}
