/*
 * Three effects that change a sprite or transform a little each frame: one fades out, one scrolls
 * its picture, one turns towards a target. All scale their steps by the frame time and do nothing
 * while what they work on is missing.
 */
#include "ui/effects/FXSprites.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/task/Time.h"

REGISTER_CLASS(FXDieDisCtrl);
REGISTER_CLASS(FXTileMoveTip);
REGISTER_CLASS(FXRotationLookTarget);

// Remembers whether it starts by itself, because OnFrame clears IsStart at the end and OnRecycled
// must restore it.
void FXDieDisCtrl::OnStarted() { _beginsItself = IsStart |= IsAwake; }

void FXDieDisCtrl::OnRecycled()
{
    if (auto sprite = Owner()->Get<SpriteRenderer>())
        sprite->OwnMaterial()->Fade = 1;
    IsStart = _beginsItself;
    _time = 0;
}

void FXDieDisCtrl::OnFrame()
{
    auto sprite = IsStart ? Owner()->Get<SpriteRenderer>() : nullptr;
    if (!sprite)
        return;
    _time += Time::Delta();
    if (_time <= DelayTime)
        return;
    // With a delay of 1 and a play time of 2, second 2 leaves 0.5 and second 3 leaves 0. A play
    // time of 0 skips the division and ends at once.
    const float left = PlayTime > 0 ? std::max(1 - (_time - DelayTime) / PlayTime, 0.0f) : 0;
    sprite->OwnMaterial()->Fade = left;
    IsStart = left > 0;
}

FIELDS_OF(FXDieDisCtrl, Component, IsAwake, PlayTime, DelayTime, IsStart)

void FXTileMoveTip::OnLate()
{
    if (!Render)
        return;
    // The flag is raised only once there is a material, so one given later is still applied, and
    // only once.
    if (TarSetMat && !std::exchange(_isSetMat, true)) {
        GameHelper::MyDebug("设置材质", 0);
        Render->Material = TarSetMat;
        Render->DrawMode = EDrawMode::Tiled;
        Render->Size = {0.43f, 52.2f};
    }
    auto& offset = Render->OwnMaterial()->Offset;
    float& along = Dir == EDir::X ? offset.X : offset.Y;
    // Only the fraction is kept, so 0.9 + 0.25 becomes 0.15 and the offset cannot grow without
    // end.
    along = std::fmod(along + Time::Delta() * Speed, 1.0f);
}

FIELDS_OF(FXTileMoveTip, Component, Render, Dir, Speed, TarSetMat)

void FXRotationLookTarget::OnLate()
{
    if (!Target)
        return;
    const Vec3 way = Target->Position() - Trans()->Position();
    // The way keeps its length, so a far target turns it faster than a near one.
    Trans()->SetUp(Lerp(Trans()->Up(), way, Time::Delta() * Speed));
    Vec3 angles = Trans()->LocalAngles();
    // The limits count from 0 to 360: -150 must become 210 first, or it would be clamped to 195.
    angles.Z = std::clamp(angles.Z < 0 ? angles.Z + 360 : angles.Z, ClampRot.X, ClampRot.Y);
    Trans()->SetLocalAngles(angles);
    if (!IsControlScale || !ScaleTarget)
        return;
    const float distance = Distance(Target->Position(), ScaleTarget->Position());
    // With the defaults, distance 0 gives 1.2, distance 1 gives 0.4, and from 1.25 on it stays at
    // 0.2.
    const float scale = std::max(BaseScale, BaseScale + 1 - distance * ScaleRatio);
    ScaleTarget->SetLocalScale({scale, scale, scale});
}

FIELDS_OF(FXRotationLookTarget, Component, Target, IsControlScale, ScaleTarget, ScaleRatio, BaseScale, Speed, ClampRot)
