/*
 * Moves groups of small objects frame by frame: sparks that seek a target, copies that glide along
 * a chain, bubbles and rising strips. Each effect keeps weak references to its objects, so one
 * that is destroyed elsewhere is skipped or dropped from the list. Sparks are copied and
 * destroyed, while bubbles and strips are borrowed from a pool and must be recycled into it.
 * Numbers are drawn from ranges held in a Vec2, lower end in X and upper in Y.
 */
#include "ui/effects/FXSwarms.h"

#include "engine/base/Random.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Operations.h"
#include "engine/task/Time.h"
#include "ui/widgets/UIImageSwitch.h"

#include <numbers>

REGISTER_CLASS(FXEmissionAbsorb);
REGISTER_CLASS(FXLerpNodeTip);
REGISTER_CLASS(UIPaoPaoElement);
REGISTER_CLASS(FXPaoPaoTip);
REGISTER_CLASS(FXSilkAnim);
REGISTER_OPERATION(FXEmissionAbsorb, Emit);

// Stretches a random value over the range: 0.25 over 2 to 6 gives 3.
static float Between(Vec2 range) { return range.X + (range.Y - range.X) * static_cast<float>(Random::General().Value()); }

// The upper end is never reached.
static int32_t Count(Vec2 range)
{
    // Fractions are cut off first, so 2.5 to 5.9 gives 2, 3 or 4. An upper end below the lower is
    // raised to it.
    return Random::General().Range(static_cast<int32_t>(range.X), static_cast<int32_t>(std::max(range.X, range.Y)));
}

// --- Sparks ---

Task<> FXEmissionAbsorb::Emit()
{
    // EmitObj is looked at again in every round, since it may vanish during a pause.
    for (int32_t left = Count(NumRange); left > 0 && EmitObj; --left) {
        auto copy = CopyOf(EmitObj.Lock());
        copy->SetActive(true);
        copy->Trans()->SetPosition(Trans()->Position());
        const float angle = (Trans()->LocalAngles().Z + static_cast<float>(Random::General().Range(0, 360))) *
                            std::numbers::pi_v<float> / 180;
        // Angle 0 flies up and 90 to the left, both counted from the emitter's own rotation.
        _cacheList.push_back({copy, {-std::sin(angle), std::cos(angle)}, Data.OrginSpeed, 0});
        // Without a pause the next spark leaves in the same frame.
        if (const float pause = Between(RandomInterval); pause > 0)
            co_await Seconds(pause);
    }
}

// Moves a spark one step and tells whether it flies on. False means it has come within CheckDis,
// or that the spark or the target is gone.
bool FXEmissionAbsorb::Fly(EmissionElement& element) const
{
    auto spark = element.Obj ? element.Obj->Trans() : nullptr;
    if (!spark || !Target)
        return false;
    const float time = Time::Delta();
    // With the defaults, speed grows from 0.6 to its limit of 1.2 in two seconds.
    element.Speed = std::clamp(element.Speed + Data.AddSpeed * time, Data.SpeedLimit.X, Data.SpeedLimit.Y);
    spark->SetPosition(spark->Position() + element.Forward * (element.Speed * time));
    const Vec3 way = Target->Position() - spark->Position();
    // They turn more sharply with time, or they would circle round it for ever.
    element.Age += time;
    // At an age of 1 the turn is twice as strong as at 0: for a frame of 0.02 seconds, a weight of
    // 0.16 instead of 0.08.
    element.Forward = Lerp(element.Forward, way.Normalized(), time * Data.NavAbility * (1 + element.Age)).Normalized();
    return way.Length() >= Data.CheckDis;
}

void FXEmissionAbsorb::OnFrame()
{
    // When the target vanishes, all its sparks go in the next frame.
    std::erase_if(_cacheList, [&](auto& element) {
        if (Fly(element))
            return false;
        if (element.Obj)
            element.Obj->Destroy();
        return true;
    });
}

RECORD_FIELDS_OF(FXEmissionAbsorb::EmissionData, OrginSpeed, AddSpeed, SpeedLimit, NavAbility, CheckDis)

FIELDS_OF(FXEmissionAbsorb, Component, EmitObj, Target, NumRange, RandomInterval, Data)

// --- A chain ---

void FXLerpNodeTip::OnStarted()
{
    for (auto& node : Nodes) {
        if (!node)
            continue;
        auto copy = CopyOf(node->Owner());
        copy->SetParent(Owner(), true);
        // The originals are hidden but stay as the places between which the copies move. Hidden
        // before the copying, they would give inactive copies.
        node->Owner()->SetActive(false);
        _cacheNodes.push_back(copy->Trans());
    }
}

void FXLerpNodeTip::OnLate()
{
    CacheTime += Time::Delta() * Speed;
    // Copy i goes from node i to node i + 1. The last copy has no next node and rests.
    for (size_t i = 0; i + 1 < _cacheNodes.size() && i + 1 < Nodes.size(); ++i) {
        if (!_cacheNodes[i] || !Nodes[i] || !Nodes[i + 1])
            continue;
        _cacheNodes[i]->SetPosition(Lerp(Nodes[i]->Position(), Nodes[i + 1]->Position(), CacheTime));
        const Vec3 from = Nodes[i]->Angles(), turn = Nodes[i + 1]->Angles() - from;
        // Brings each turn between -180 and 180: from 350 to 10 it is 20 forwards, not 340 back.
        const Vec3 shortest(std::remainder(turn.X, 360.0f), std::remainder(turn.Y, 360.0f), std::remainder(turn.Z, 360.0f));
        _cacheNodes[i]->SetAngles(Lerp(from, from + shortest, CacheTime));
    }
    if (CacheTime <= 1 || _cacheNodes.empty())
        return;
    // Every copy has reached the next node, so it moves up one index: A, B, C becomes C, A, B. The
    // resting copy starts again at the first node.
    std::rotate(_cacheNodes.begin(), _cacheNodes.end() - 1, _cacheNodes.end());
    CacheTime = 0;
}

FIELDS_OF(FXLerpNodeTip, Component, Nodes, Speed)

// --- Bubbles ---

void UIPaoPaoElement::OnStarted()
{
    // Without pictures there is nothing to draw from, and the icon stays as it is.
    if (const auto count = static_cast<int32_t>(ImageSwitch_Icon->Sprites.size()); count > 0)
        ImageSwitch_Icon->SetImage(Random::General().Range(0, count));
}

void UIPaoPaoElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Anim_Content/ImageSwitch_Icon", ImageSwitch_Icon);
}

void FXPaoPaoTip::Run(int32_t count)
{
    // Without a Rect, all bubbles start at the centre and differ only in depth.
    const Vec2 half = Rect ? Rect->Size() / 2 : Vec2();
    for (; count > 0 && Pool; --count) {
        auto bubble = Pool->Alloc<UIPaoPaoElement>();
        // A pool that gives nothing ends the batch early.
        if (!bubble)
            return;
        bubble->Trans()->SetPosition(Trans()->Position() +
                                     Vec3(Between({-half.X, half.X}), Between({-half.Y, half.Y}), Between(ZRange)));
        bubble->Speed = Between(SpeedRange);
        _elements.push_back(bubble);
    }
}

void FXPaoPaoTip::OnFrame()
{
    _cacheTime += Time::Delta();
    // The target time begins at 0, so the first batch comes as soon as any time has passed; later
    // ones wait for a newly drawn time.
    if (_cacheTime > _targetTime) {
        _cacheTime = 0;
        _targetTime = Between(RangEmitTime);
        Run(Count(RangEmitCount));
    }
    std::erase_if(_elements, [&](auto& bubble) {
        if (!bubble)
            return true;
        Vec3 place = bubble->Trans()->LocalPosition();
        // Bubbles drift towards smaller Z and are recycled at LimitZ, so ZRange has to place them
        // above it.
        place.Z -= bubble->Speed * Time::Delta();
        bubble->Trans()->SetLocalPosition(place);
        if (place.Z > LimitZ)
            return false;
        Pool->Recycle(bubble->Trans());
        return true;
    });
}

FIELDS_OF(FXPaoPaoTip, Component, Rect, Pool, SpeedRange, ZRange, RangEmitTime, RangEmitCount, LimitZ)

// --- Strips ---

void FXSilkAnim::Add(float y)
{
    auto strip = Pool ? Pool->Alloc() : nullptr;
    if (!strip)
        return;
    strip->SetLocalPosition({0, y, 0});
    _cacheElements.push_back(strip);
}

void FXSilkAnim::OnStarted()
{
    // Counts down so that the highest strip is added first and the lowest ends up last: for 3
    // strips from 0 at an interval of 2, they stand at 4, 2 and 0.
    for (int32_t i = InitNum; i-- > 0;)
        Add(StartY + Interval * static_cast<float>(i));
}

void FXSilkAnim::OnFrame()
{
    std::erase_if(_cacheElements, [&](auto& strip) {
        if (!strip)
            return true;
        Vec3 place = strip->LocalPosition();
        place.Y += MoveSpeed * Time::Delta();
        strip->SetLocalPosition(place);
        // EndY is the upper edge; a strip is recycled only once it is past it.
        if (place.Y <= EndY)
            return false;
        Pool->Recycle(strip.Lock());
        return true;
    });
    // Vanished strips were dropped just above, so the last one can be asked for its place. A new
    // strip follows once the lowest has risen by one interval.
    if (_cacheElements.empty() || _cacheElements.back()->LocalPosition().Y >= StartY + Interval)
        Add(StartY);
}

FIELDS_OF(FXSilkAnim, Component, Pool, InitNum, StartY, EndY, Interval, MoveSpeed)
