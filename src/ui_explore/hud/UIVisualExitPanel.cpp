/*
 * Slides an exit button into view while the map hero is free to leave through the current room's
 * exit node, and runs that node's click event when it is pressed. OnLate compares what should be
 * with IsOpen in every frame and calls Open or Close when the two differ. Both end in Slide, which
 * moves the button between the two places that Initialize works out. A press goes to Leave, whose
 * _isLeaving flag keeps OnLate from opening the panel again while the event's steps run.
 */
#include "ui_explore/hud/UIVisualExitPanel.h"

#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/motion/Tween.h"
#include "engine/task/Busy.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/EventData.h"
#include "events/MapEventHelper.h"
#include "map/people/HeroRoleModel.h"
#include "map/rooms/BattleArtRoom.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/MapNodeElement.h"
#include "model/saves/GameWorldRecord.h"
#include "ui_character/UISkillDetailsPanel.h"
#include "ui_explore/maps/UIMapViewPanel.h"
#include "ui_explore/shop/UIMapShopPanel.h"
#include "ui_explore/talk/UIOptionOperationPanel.h"

REGISTER_CLASS(UIVisualExitPanel);

namespace {

constexpr float HiddenAt = -300;

// Null as soon as one link from the battle record to the node's MapEventData is missing, so
// callers may read NodeData->MapEventData without asking again.
Ref<MapNodeElement> ExitNode()
{
    auto record = BattleHelper::Record();
    auto room = record ? record->CurrentActiveRoom() : nullptr;
    auto art = room && room->RoomArt ? room->RoomArt->VisualRoom() : nullptr;
    auto node = art ? art->ExitNode.Lock() : nullptr;
    return node && node->NodeData && node->NodeData->MapEventData ? node : nullptr;
}

} // namespace

void UIVisualExitPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("MoveTime", MoveTime, Authored | Copied);
    f.Bind("Anim_Content", Anim_Content);
    f.Bind("Anim_Content/Button_ExitBtn", Button_ExitBtn);
    f.Bind("Anim_Content/Button_ExitBtn/Text_ExitTxt", Text_ExitTxt);
}

void UIVisualExitPanel::Initialize()
{
    Anim_Content->SetActive(false);
    auto button = Button_ExitBtn->Owner()->Rect();
    _startPos = button->AnchoredPosition();
    // Only X changes: a button authored at (40, -60) hides at (-300, -60), so it slides level.
    _hidePos = {HiddenAt, _startPos.Y};
    button->SetAnchoredPosition(_hidePos);
    Button_ExitBtn->OnClick.Add([self = Weak<UIVisualExitPanel>(this)] { Forget(self->Leave()); });
}

// Two slides of one button never meet: a new one takes the place of the old.
void UIVisualExitPanel::Slide(Vec2 to, std::function<void()> then)
{
    Tweens::Change(Button_ExitBtn->Owner()->Rect(), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                   to, MoveTime)
        ->Then(std::move(then));
}

void UIVisualExitPanel::OnLate()
{
    auto hero = BattleHelper::MapHero();
    const bool isCovered = IsAnyOpen<UIMapShopPanel, UIMapViewPanel, UISkillDetailsPanel>();
    const bool isFree = !_isLeaving && !isCovered && hero && hero->IsEnableControl() && ExitNode();
    // Nothing is started while the state stays the same, or the slide would begin anew in every
    // frame.
    if (isFree == IsOpen)
        return;
    if (isFree)
        Open();
    else
        Close();
}

void UIVisualExitPanel::Open()
{
    auto exit = ExitNode();
    if (!exit)
        return;
    GameHelper::SetLocalization(Text_ExitTxt.Lock(), exit->NodeData->MapEventData->ClickEventName);
    Anim_Content->SetActive(true);
    IsOpen = true;
    Slide(_startPos, nullptr);
}

void UIVisualExitPanel::Close()
{
    if (!IsOpen)
        return;
    IsOpen = false;
    // The content goes only when the slide is over, else the button would vanish at once instead
    // of moving out.
    Slide(_hidePos, [self = Weak<UIVisualExitPanel>(this)] { self->Anim_Content->SetActive(false); });
    Log::Info("关闭界面");
}

Task<> UIVisualExitPanel::Leave()
{
    auto exit = ExitNode();
    if (!IsOpen || !exit)
        co_return;
    auto events = exit->NodeData->MapEventData;
    // A way that is closed now may be open later.
    if (!BattleHelper::TriggerChecks(events->ClickChecks, exit) || events->ClickEventContents.empty())
        co_return;
    // Set after the checks, so a refused press leaves the panel open, and held across the co_await
    // below.
    const Busy leaving(_isLeaving);
    if (auto panel = UIOptionOperationPanel::Existing())
        panel->Close();
    Close();
    co_await MapEventHelper::RunSteps(events->ClickEventContents, exit);
}
