/*
 * Scrolls content behind a viewport by finger, wheel or bar, and lets it swing on afterwards.
 * Measure puts both rectangles into the viewport's space, Correction tells how far a planned move
 * would miss the limits, and Move shifts the content's anchored position. A drag only places the
 * content; Swing gathers its speed from frame to frame and spends it after the finger has gone.
 * SettleAll runs Swing, ShowBars and Tell, in this order, for the enabled views.
 */
#include "engine/ui/ScrollView.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(ScrollView);

namespace {

std::vector<ScrollView*> running;

constexpr float SpeedLeftAfterSecond = 0.135f;
constexpr float PullBack = 12;      // how quickly it comes back when it was dragged too far
constexpr float WheelStep = 24;     // units for a line
constexpr float LeastSpeed = 1;     // below, it stands
constexpr float Tolerance = 0.001f; // of places that went through a few sums

// The further out, the harder to pull.
float Stretched(float over, float view)
{
    // Nears the view's size without passing it: in a view of 400, going 100 too far becomes about
    // 48, and 400 about 142.
    float pulled = std::abs(over) * 0.55f / std::max(view, 1.0f);
    return std::copysign((1 - 1 / (pulled + 1)) * view, over);
}

float CorrectionAlong(float viewStart, float viewSize, float start, float size, float pivot)
{
    // What fits in whole rests with its pivot on the same part of the view: at the top, or in the middle.
    if (size <= viewSize) {
        // In a view from 0 to 100, a size of 40 starts at 60 with pivot 1, and at 30 with pivot
        // 0.5.
        float away = viewStart + viewSize * pivot - start - size * pivot;
        return std::abs(away) > Tolerance ? away : 0;
    }
    // Anything longer must cover both ends of the view. With a length of 300 in a view from 0 to
    // 100, a start at 20 gives -20; a start at -220 ends at 80 and gives 20.
    if (start > viewStart + Tolerance)
        return viewStart - start;
    float end = start + size, viewEnd = viewStart + viewSize;
    return end < viewEnd - Tolerance ? viewEnd - end : 0;
}

float Normalized(float viewStart, float viewSize, float start, float size)
{
    // Without room the division below would be by zero or nearly so. With room, a view of 100 over
    // 300 that starts at -50 gives 50 / 200 = 0.25.
    if (size <= viewSize + Tolerance)
        return viewStart > start + Tolerance ? 1 : 0;
    return (viewStart - start) / (size - viewSize);
}

} // namespace

void ScrollView::OnCreated()
{
    if (!Viewport)
        Viewport = Owner()->Rect();
    // The listeners hold the view weakly, so a bar doesn't keep it alive. Each changes its own
    // axis only, and stops the swing that would carry the content away from the bar's place.
    for (auto& [bar, isHorizontal] : {std::pair(HorizontalBar, true), std::pair(VerticalBar, false)})
        if (auto scrollbar = bar.Lock())
            scrollbar->OnChange.Add([self = Weak(Ref(this)), isHorizontal](float value) {
                if (auto view = self.Lock()) {
                    Vec2 position = view->NormalizedPosition();
                    (isHorizontal ? position.X : position.Y) = value;
                    view->Stop();
                    view->SetNormalizedPosition(position);
                }
            });
}

void ScrollView::OnEnabled() { running.push_back(this); }

void ScrollView::OnDisabled()
{
    std::erase(running, this);
    _isDragging = false;
    _velocity = {};
}

ScrollView::Extent ScrollView::Measure() const
{
    auto viewport = Viewport.Lock();
    auto content = Content.Lock();
    if (!viewport || !content)
        return {};
    Rect whole = content->LocalRect();
    // A mirrored scale swaps the two corners, hence the smaller coordinates and absolute sizes.
    Vec2 a = viewport->ToLocal(content->ToWorld({whole.X, whole.Y})).Flat();
    Vec2 b = viewport->ToLocal(content->ToWorld({whole.Right(), whole.Top()})).Flat();
    return {viewport->LocalRect(), {std::min(a.X, b.X), std::min(a.Y, b.Y), std::abs(b.X - a.X), std::abs(b.Y - a.Y)}};
}

Vec2 ScrollView::Correction(const Extent& extent, Vec2 moved) const
{
    if (Movement == EMovement::Unrestricted)
        return {};
    auto& [view, content] = extent;
    Vec2 pivot = Content ? Content->Pivot() : Vec2{};
    return {Horizontal ? CorrectionAlong(view.X, view.Width, content.X + moved.X, content.Width, pivot.X) : 0,
            Vertical ? CorrectionAlong(view.Y, view.Height, content.Y + moved.Y, content.Height, pivot.Y) : 0};
}

void ScrollView::Move(Vec2 by)
{
    auto content = Content.Lock();
    if (content && by != Vec2{})
        content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

Vec2 ScrollView::NormalizedPosition() const { return PositionIn(Measure()); }

Vec2 ScrollView::PositionIn(const Extent& extent)
{
    auto& [view, content] = extent;
    return {Normalized(view.X, view.Width, content.X, content.Width),
            Normalized(view.Y, view.Height, content.Y, content.Height)};
}

void ScrollView::SetNormalizedPosition(Vec2 position)
{
    auto [view, content] = Measure();
    Vec2 room{std::max(content.Width - view.Width, 0.0f), std::max(content.Height - view.Height, 0.0f)};
    // The reverse of Normalized: 0.25 with room for 200 puts the start 50 before the view's.
    // Positions outside 0 to 1 are not held back here; Swing corrects them unless movement is
    // unrestricted.
    Move({Horizontal && room.X > 0 ? view.X - position.X * room.X - content.X : 0,
          Vertical && room.Y > 0 ? view.Y - position.Y * room.Y - content.Y : 0});
    Tell(NormalizedPosition());
}

void ScrollView::BeginAtTop()
{
    Stop();
    _isDragging = false; // or the finger that moved the last would take this along
    const auto [view, content] = Measure();
    // Aligns the top edges directly, since SetNormalizedPosition moves nothing while the content
    // is no taller than the view.
    Move({0, view.Top() - content.Top()});
    Tell(NormalizedPosition());
}

void ScrollView::OnBeginDrag(const PointerEvent& event)
{
    auto viewport = Viewport.Lock();
    auto content = Content.Lock();
    if (!viewport || !content)
        return;
    _isDragging = true;
    _finger = event.Touch;
    _velocity = {};
    _grabbed = viewport->ToLocal(event.World).Flat();
    _contentStart = _before = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event)
{
    auto viewport = Viewport.Lock();
    auto content = Content.Lock();
    if (!_isDragging || event.Touch != _finger || !viewport || !content)
        return;
    Vec2 moved = viewport->ToLocal(event.World).Flat() - _grabbed;
    moved = {Horizontal ? moved.X : 0, Vertical ? moved.Y : 0};
    // Reckoned from the start of the drag each time, so that the shortening below isn't applied
    // again to its own result.
    Vec2 by = _contentStart + moved - content->AnchoredPosition();
    auto extent = Measure();
    // First back to the limit, then past it by the shortened amount: 400 too far in a view of 400
    // gives -400 here, and about 142 remain. Clamped movement stays at the limit.
    Vec2 back = Correction(extent, by);
    by += back;
    if (Movement == EMovement::Elastic)
        by -= Vec2{Stretched(back.X, extent.View.Width), Stretched(back.Y, extent.View.Height)};
    Move(by);
    Tell(NormalizedPosition());
}

void ScrollView::OnEndDrag(const PointerEvent& event)
{
    if (event.Touch == _finger)
        _isDragging = false;
}

void ScrollView::OnWheel(Vec2 lines)
{
    // A list that goes sideways only follows the usual wheel, too.
    Vec2 by = Vertical ? Vec2{-lines.X, -lines.Y} * WheelStep : Vec2{lines.Y - lines.X, 0} * WheelStep;
    by = {Horizontal ? by.X : 0, Vertical ? by.Y : 0};
    Move(by + Correction(Measure(), by));
    Stop();
    Tell(NormalizedPosition());
}

void ScrollView::Swing(float seconds)
{
    auto content = Content.Lock();
    if (!content || seconds <= 0)
        return;
    if (_isDragging) {
        // What the finger throws when it lets go.
        Vec2 speed = (content->AnchoredPosition() - _before) / seconds;
        // At 60 frames a second each frame counts for a sixth, so one jerk matters little and a
        // finger that rests first throws hardly anything.
        _velocity = Inertia ? Lerp(_velocity, speed, seconds * 10) : Vec2{};
        _before = content->AnchoredPosition();
        return;
    }
    Vec2 back = Correction(Measure(), {});
    if (back == Vec2{} && _velocity == Vec2{})
        return;
    auto swing = [&](float& speed, float correction) {
        // A power of the time passed, so the frame rate doesn't matter: 1000 units a second become
        // 135 after one second. Outside the limits the speed is gone almost at once.
        speed *= std::pow(correction == 0 ? SpeedLeftAfterSecond : 1e-9f, seconds);
        if (std::abs(speed) < LeastSpeed)
            speed = 0;
        // Covers about 18 percent of the way in a sixtieth of a second. The last tenth of a unit
        // goes in one step, or it would only creep closer.
        float step = std::abs(correction) < 0.1f ? correction : correction * (1 - std::exp(-PullBack * seconds));
        return speed * seconds + (Movement == EMovement::Clamped ? correction : step);
    };
    Vec2 by{swing(_velocity.X, back.X), swing(_velocity.Y, back.Y)};
    if (Movement == EMovement::Clamped)
        by += Correction(Measure(), by);
    Move(by);
}

void ScrollView::ShowBars(const Extent& extent)
{
    auto show = [this](const Weak<Scrollbar>& bar, float view, float content, float value) {
        auto scrollbar = bar.Lock();
        if (!scrollbar)
            return;
        scrollbar->Owner()->SetActive(content > view + Tolerance); // else there is nowhere to go
        float size = HandleSize(view, content);
        // Only what differs is set, and silently, because the bar's OnChange would stop the swing.
        // The bar keeps its value clamped, so a position beyond the ends has to be clamped before
        // comparing.
        if (size != scrollbar->Size())
            scrollbar->SetSize(size);
        if (Clamp01(value) != scrollbar->Value())
            scrollbar->SetValueSilently(value);
    };
    Vec2 position = PositionIn(extent);
    show(HorizontalBar, extent.View.Width, extent.Content.Width, position.X);
    show(VerticalBar, extent.View.Height, extent.Content.Height, position.Y);
}

void ScrollView::Tell(Vec2 position)
{
    if (std::exchange(_hasTold, true) && Distance(position, _told) < Tolerance / 10)
        return;
    // Stored before the listeners run, so that one that scrolls again is compared with this
    // position.
    _told = position;
    Ref<ScrollView> self(this);
    OnChange.Raise(position);
}

void ScrollView::Settle()
{
    // The real clock: lists can be scrolled while the game stands still.
    Swing(Time::RealDelta());
    auto extent = Measure();
    ShowBars(extent);
    Tell(PositionIn(extent));
}

void ScrollView::SettleAll()
{
    // Whoever hears of a change may open or close others.
    for (size_t i = 0; i < running.size(); ++i)
        try {
            // An index stays valid when a listener makes the vector grow, and the reference keeps
            // this view alive until it has settled.
            Ref<ScrollView>(running[i])->Settle();
        } catch (...) {
            Log::CurrentException("a scroll view");
        }
}

void ScrollView::Describe(Fields& f)
{
    Component::Describe(f);
    f("Content", Content);
    f("Viewport", Viewport);
    f("Horizontal", Horizontal);
    f("Vertical", Vertical);
    f("Movement", Movement);
    f("Inertia", Inertia);
    f("HorizontalBar", HorizontalBar);
    f("VerticalBar", VerticalBar);
    f("OnChange", OnChange, Authored | Copied);
}
