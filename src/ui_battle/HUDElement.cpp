/*
 * Keeps a marker on the canvas over a role's model and lets numbers rise from it. Install ties the
 * element to a model; from then on OnLate shows or hides the marker and moves it to where the
 * camera in charge sees that model. ShowHudNum takes a number from the pool, lets it run its
 * course and gives it back, so several can rise at the same time.
 */
#include "ui_battle/HUDElement.h"

#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "map/people/RoleModel.h"
#include "ui/UIRoot.h"

REGISTER_CLASS(UIHudNumElement);
REGISTER_CLASS(HUDElement);

// --- A number ---

void UIHudNumElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("PositiveColor", _positiveColor);
    f("NegativeColor", _negativeColor);
    f.Bind("Text_Value", Text_Value);
}

Task<> UIHudNumElement::Run(int32_t num, bool isHit)
{
    constexpr float seconds = 0.5f, unitsPerSecond = 30;
    // The sign comes from isHit, not from num: -7 reads "-7" as a hit and "+7" otherwise. Widening
    // to 64 bits first keeps std::abs defined for the lowest int32_t.
    Text_Value->SetContent((isHit ? "-" : "+") + ToText(std::abs(int64_t{num})));
    Text_Value->Color = isHit ? _negativeColor : _positiveColor;
    // At 30 units a second for half a second the number climbs about 15 units, whatever the frame
    // rate.
    for (const double end = Time::Now() + seconds; Time::Now() < end; co_await NextFrame()) {
        const Vec3 at = Trans()->LocalPosition();
        Trans()->SetLocalPosition({at.X, at.Y + Time::Delta() * unitsPerSecond, 0});
    }
}

// --- Over a role ---

void HUDElement::Describe(Fields& f)
{
    Component::Describe(f);
    f("HudNumDistance", HudNumDistance);
    BIND_ALL("", Pool_HudNum, Rect_Scale);
    f.Bind("Rect_Scale/Trans_Battle", Trans_Battle);
    f.Bind("Rect_Scale/Trans_Battle/Anim_TargetSelect", Anim_TargetSelect);
}

void HUDElement::Install(const Ref<RoleModel>& model)
{
    constexpr float unitsOfCanvas = 200 * 0.77f;
    Model = model;
    Trans_Battle->SetActive(BattleHelper::IsInBattle());
    SetTargetSelectState(false);
    if (model->Collider)
        Rect_Scale->SetSize(model->Collider->Size.Flat() * unitsOfCanvas);
}

void HUDElement::OnLate()
{
    // UnInstall clears Model, so a marker without a role hides just like one whose role is
    // switched off. Only Rect_Scale is switched, not the element itself.
    const bool isSeen = Model && Model->Owner()->IsActiveInTree();
    if (Rect_Scale->Owner()->IsActive() != isSeen)
        Rect_Scale->Owner()->SetActive(isSeen);
    if (isSeen)
        FollowRolePos();
}

void HUDElement::FollowRolePos()
{
    auto ui = UIRoot::HasInstance() ? UIRoot::Instance()->UICamera.Lock() : nullptr;
    if (!Model || !ui)
        return;
    auto seen = BattleHelper::IsInBattle()     ? BattleHelper::BattleCam()
                : Model->IsCharactrerInfoModel ? ui
                                               : BattleHelper::MapCam();
    if (!seen)
        return;
    const Vec3 point = seen->WorldToScreen(Model->Trans_Center->Position());
    // The depth is that of this element before the UI camera, not that of the role, so the way
    // back from screen to world ends at the element's own depth.
    const float depth = ui->WorldToScreen(Trans()->Position()).Z;
    Rect_Scale->SetPosition(ui->ScreenToWorld({point.X, point.Y, depth}));
}

void HUDElement::SetTargetSelectState(bool selected) { Anim_TargetSelect->Owner()->SetActive(selected); }

Task<> HUDElement::ShowHudNum(int32_t num, Ref<Transform> modelPos, bool isHit)
{
    auto number = Pool_HudNum->Alloc<UIHudNumElement>();
    if (!number)
        co_return;
    number->Trans()->SetLocalPosition(modelPos->Right() * HudNumDistance);
    co_await number->Run(num, isHit);
    Pool_HudNum->Recycle(number->Trans());
}
