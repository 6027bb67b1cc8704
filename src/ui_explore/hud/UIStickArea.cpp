#include "ui_explore/hud/UIStickArea.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/ui/Pointer.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/JoyStickControler.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"

REGISTER_CLASS(UIStickArea);
REGISTER_CLASS(UIStickButton);

void UIStickArea::OnPointerDown(const PointerEvent& event)
{
    if (_corner && event.Touch != _thumb)
        return;
    _thumb = event.Touch;
    auto stick = UIMapPanel::Instance()->Trans_JoyStick.Lock();
    stick->SetActive(true);
    if (!_corner)
        _corner = stick->Rect()->AnchoredPosition();
    stick->Trans()->SetPosition({event.World.X, event.World.Y, Trans()->Position().Z});
}

void UIStickArea::OnPointerUp(const PointerEvent& event)
{
    if (auto corner = event.Touch == _thumb ? std::exchange(_corner, std::nullopt) : std::nullopt)
        UIMapPanel::Instance()->Trans_JoyStick->Rect()->SetAnchoredPosition(*corner);
}

// The finger is on the area, and the stick below it.
void UIStickArea::OnDrag(const PointerEvent& event)
{
    if (!_corner)
        OnPointerDown(event); // the thumb before has let go
    if (event.Touch == _thumb)
        UIMapPanel::Instance()->JoySitck->OnDrag(event);
}

void UIStickArea::OnEndDrag(const PointerEvent& event)
{
    if (event.Touch == _thumb)
        UIMapPanel::Instance()->JoySitck->OnEndDrag(event);
}

void UIStickArea::OnFrame()
{
    // Whoever is quicker than the game has pushed already when the hero is his again.
    Pointer::TakeOver(Owner());
    // Nobody else hides it when the hero is gone.
    auto hero = BattleHelper::MapHero();
    if (!hero || !hero->Owner()->IsActiveInTree() || IsAnyOpen<UIMapViewPanel, UIMapShopPanel>())
        UIMapPanel::Instance()->SetJoyStickHide(false);
}
