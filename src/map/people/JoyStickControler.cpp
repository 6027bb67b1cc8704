/*
 * Turns touches and keys into a direction for the hero. Both move the same knob, and Lean reads
 * the direction back from where the knob is, so the screen shows what he does. Explore asks Lean,
 * which first lets the keys move the knob. A drag also stores its push with the frame number, for
 * the case that the knob is back in the middle before Lean is called.
 */
#include "map/people/JoyStickControler.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/input/Input.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "ui_explore/hud/UIMapPanel.h"

#include <cmath>

REGISTER_CLASS(JoyStickControler);

namespace {

void Fade(const Ref<SceneObject>& object, float alpha)
{
    if (auto graphic = object ? object->Get<Graphic>() : nullptr)
        graphic->Color = {1, 1, 1, alpha};
}

// Half of the light is enough for a stick that nobody holds.
void ShowHeld(const Ref<SceneObject>& base, bool isHeld)
{
    Fade(base, isHeld ? 1 : 0.5f);
    if (auto panel = UIMapPanel::Existing())
        if (auto button = panel->Button_SwitchMove.Lock())
            Fade(button->Owner(), isHeld ? 1 : 0.5f);
}

float Axis(EKey less, EKey more, char lessLetter, char moreLetter)
{
    // One that is up again already was down, too.
    auto isPushed = [](EKey key) { return Input::IsDown(key) || Input::WentDown(key); };
    // Opposite keys cancel out: left and 'd' together give 1 - 1 = 0.
    const bool back = isPushed(less) || isPushed(EKey(lessLetter));
    const bool forth = isPushed(more) || isPushed(EKey(moreLetter));
    return static_cast<float>(forth) - static_cast<float>(back);
}

} // namespace

Vec2 JoyStickControler::Lean()
{
    FollowKeys();
    const Vec2 lean = ReadKnob();
    // Where the knob leans now comes first. The stored push counts only if the knob is at rest and
    // the drag came in this very frame.
    return lean == Vec2{} && _pushedIn == Time::Frame() ? _push : lean;
}

Vec2 JoyStickControler::ReadKnob() const
{
    auto knob = Content.Lock();
    // Close to the middle there is no direction, so a light touch doesn't move him.
    if (!knob || Distance(knob->Position().Flat(), Trans()->Position().Flat()) < _answerDIstance)
        return {};
    // Each part is rounded by itself: at 45 degrees (0.71, 0.71) becomes (1, 1), at 20 degrees
    // (0.94, 0.34) becomes (1, 0).
    const Vec2 way = knob->LocalPosition().Flat().Normalized();
    // Halves go to 0: within 30 degrees of an axis he keeps to it.
    return {std::nearbyint(way.X), std::nearbyint(way.Y)};
}

void JoyStickControler::FollowKeys()
{
    const Vec2 keys{Axis(EKey::Left, EKey::Right, 'a', 'd'), Axis(EKey::Down, EKey::Up, 's', 'w')};
    if (keys != Vec2{}) {
        // Deliberately too far: MoveKnob cuts it down to the rim of the base.
        MoveKnob(keys.Normalized() * 1000);
        // Only a knob that the keys have moved is put back when they are let go. Without this
        // mark, a finger's drag would be undone in each frame without keys.
        _isHeldByKeys = true;
    } else if (_isHeldByKeys)
        RestAreaVaule();
}

// As far as the base reaches.
void JoyStickControler::MoveKnob(Vec2 to)
{
    auto knob = Content.Lock();
    auto base = Owner()->Rect();
    if (!knob || !base)
        return;
    const float radius = base->Width() / 2;
    if (to.Length() > radius)
        to = to.Normalized() * radius;
    knob->SetLocalPosition(Vec3(to));
    ShowHeld(Owner(), true);
}

void JoyStickControler::OnDrag(const PointerEvent& event)
{
    MoveKnob(Trans()->ToLocal(event.World).Flat());
    // Read after the knob has moved and been cut to the rim, so the stored push obeys the same
    // dead zone as Lean.
    _push = ReadKnob();
    _pushedIn = Time::Frame();
}

void JoyStickControler::OnEndDrag(const PointerEvent&) { RestAreaVaule(); }

void JoyStickControler::RestAreaVaule()
{
    _isHeldByKeys = false;
    if (auto knob = Content.Lock())
        knob->SetLocalPosition({});
    ShowHeld(Owner(), false);
}

void JoyStickControler::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Image_Stick", Content);
    f("_answerDIstance", _answerDIstance);
}
