/*
 * Moves a camera in OnCamera: finds it, derives a goal from the target, keeps that within the
 * backdrop, eases towards it and lays the noise on top. A target with a TargetGroup is gathered
 * first, so that its position is up to date. _at leaves the noise out, so the trembling never
 * feeds back into the easing.
 */
#include "engine/draw/VirtualCamera.h"

#include "engine/base/Noise.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"

REGISTER_CLASS(NoiseProfile);
REGISTER_CLASS(TargetGroup);
REGISTER_CLASS(VirtualCamera);

Vec2 NoiseProfile::At(double seconds) const
{
    Vec2 result;
    float own = 0;
    for (auto& movement : Movements) {
        // Wrapped while still a double: after a long run a float would lose the fractions.
        auto t = static_cast<float>(std::fmod(seconds * movement.Frequency, 60000));
        result += movement.Amplitude * Vec2{::Noise(t, own) * 2 - 1, ::Noise(t, own + 50.5f) * 2 - 1};
        own += 17.3f;
    }
    return result;
}

RECORD_FIELDS_OF(NoiseProfile::Movement, Amplitude, Frequency)

FIELDS_OF(NoiseProfile, DataAsset, Movements)

Rect TargetGroup::Gather()
{
    std::erase_if(Members, [](auto& member) { return !member.Target; });
    Vec3 sum;
    float weight = 0;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (auto& member : Members) {
        Vec3 at = member.Target->Position();
        sum += at * member.Weight;
        weight += member.Weight;
        low = {std::min(low.X, at.X - member.Radius), std::min(low.Y, at.Y - member.Radius)};
        high = {std::max(high.X, at.X + member.Radius), std::max(high.Y, at.Y + member.Radius)};
    }
    // Also keeps the division below from dividing by 0.
    if (weight <= 0)
        return {};
    Trans()->SetPosition(sum / weight);
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

void TargetGroup::OnCamera() { Gather(); }

Vec2 VirtualCamera::Within(Vec2 goal, Vec2 view) const
{
    auto backdrop = Backdrop.Lock();
    if (!backdrop || !backdrop->Sprite)
        return goal;
    const Vec2 size = backdrop->Sprite->Size, room = size - view;
    // From the pivot to the middle: with pivot (0.5, 0) and a height of 10 it lies 5 higher.
    const Vec2 middle = backdrop->Trans()->Position().Flat() + (Vec2{0.5f, 0.5f} - backdrop->Sprite->Pivot) * size;
    auto keep = [](float value, float middle, float room, float beyond) {
        // A view larger than the backdrop has negative room, which counts as 0. With room 4 around
        // 0 the value stays within -2 and 2; beyond 1 lowers the first to -3.
        return std::clamp(value, middle - std::max(room, 0.0f) / 2 - beyond, middle + std::max(room, 0.0f) / 2);
    };
    return {keep(goal.X, middle.X, room.X, 0), keep(goal.Y, middle.Y, room.Y, CoveredBelow)};
}

void VirtualCamera::OnCamera()
{
    auto camera = Camera.Lock();
    if (!camera) {
        if (auto parent = Owner()->Parent())
            Camera = camera = parent->GetInChildren<class Camera>(true);
        if (!camera)
            return;
    }
    float size = OrthographicSize;
    Vec3 place = camera->Trans()->Position();
    // Without taking off the last noise, it would add up from call to call while nothing is
    // followed.
    if (!_isPlaced)
        _at = place.Flat() - _trembling;

    if (auto target = Follow.Lock()) {
        if (auto group = target->Owner()->Get<TargetGroup>()) {
            Rect around = group->Gather();
            Vec2 view = camera->View().Size();
            // Half the height is the size. In a 16 by 9 view, a box 8 wide needs 4 * 9 / 16 =
            // 2.25.
            size = std::max({size, around.Height / 2, around.Width / 2 * view.Y / view.X});
        }
        camera->OrthographicSize = size;
        Vec2 view = camera->View().Size();
        Vec2 goal = Within(target->Position().Flat() + Vec2{0.5f - ScreenX, ScreenY - 0.5f} * view, view);
        // A hundredth of the way is left after the time of the damping.
        auto step = [this](float damping) {
            // exp(-4.6) is about 0.01. With damping 1 and 0.1 seconds gone, the step is about 0.37
            // of the way; the first one after enabling jumps to the goal.
            return damping > 0 && _isPlaced ? 1 - std::exp(-4.6f * Time::Delta() / damping) : 1.0f;
        };
        _at += (goal - _at) * Vec2{step(DampingX), step(DampingY)};
        _isPlaced = true;
    }
    camera->OrthographicSize = size;
    _trembling = Noise ? Noise->At(Time::Now()) : Vec2{};
    Vec2 at = _at + _trembling;
    camera->Trans()->SetPosition({at.X, at.Y, place.Z});
}

FIELDS_OF(VirtualCamera, Component, Follow, OrthographicSize, ScreenX, ScreenY, DampingX, DampingY, Noise, Camera, Backdrop)
