#include "ui/widgets/BackKey.h"

#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

REGISTER_CLASS(BackKey);

namespace {

std::vector<BackKey*> running;
uint64_t answered = 0; // the frame whose key press somebody has looked after

} // namespace

void BackKey::OnEnabled()
{
    running.push_back(this);
    _appeared = Time::Frame();
}

void BackKey::OnDisabled()
{
    std::erase(running, this);
    if (running.empty())
        answered = 0; // frames may be counted from the beginning again
}

bool BackKey::CanBeReached() const
{
    auto button = Owner()->Get<Button>();
    auto canvas = Owner()->GetInParents<Canvas>();
    auto camera = canvas ? canvas->ShownBy() : nullptr;
    // The press that brought a panel back must not close it again.
    if (!button || !button->CanBeUsed() || !camera || _appeared == Time::Frame())
        return false;
    auto hits = Pointer::HitsAt(camera->WorldToScreen(Owner()->Rect()->WorldCenter()).Flat());
    return !hits.empty() && (hits[0] == Owner() || hits[0]->IsBelow(Owner()));
}

bool BackKey::IsCoveredBy(const RectTransform& other)
{
    constexpr float finger = 28;
    const Rect covered = other.LocalRect();
    return std::ranges::any_of(running, [&](BackKey* key) {
        const Vec2 way = other.ToLocal(key->Owner()->Rect()->WorldCenter()).Flat() - covered.Center();
        return std::abs(way.X) < (covered.Width + finger) / 2 && std::abs(way.Y) < (covered.Height + finger) / 2;
    });
}

void BackKey::OnFrame()
{
    // One press closes one panel, and not the one below it as well.
    if (!Input::WentDown(EKey::Escape) || answered == Time::Frame())
        return;
    answered = Time::Frame();
    auto last = std::find_if(running.rbegin(), running.rend(), [](BackKey* key) { return key->CanBeReached(); });
    if (last != running.rend())
        (*last)->Owner()->Get<Button>()->Click();
}
