/*
 * Lets an object animate one of its properties, found by name, with a tween from From to To. Play
 * replaces a movement that is still under way.
 */
#include "engine/motion/TweenAnimation.h"

#include "engine/base/Log.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/data/Operations.h"
#include "engine/motion/Properties.h"

REGISTER_CLASS(TweenAnimation);
REGISTER_OPERATION(TweenAnimation, Play);
REGISTER_OPERATION(TweenAnimation, Kill);

void TweenAnimation::Play()
{
    Kill();
    auto* property = FindProperty(Property, *Owner());
    if (!property)
        return Log::Warning("nothing to animate (" + Property + ") at " + Owner()->Path());
    Weak<Component> target = property->Find(*Owner());
    // The tween watches only this component, so the target is checked separately. From and To are
    // copied: changing them has no effect until the next Play.
    _tween = Tweens::Run(Ref<Object>(this), Seconds, [property, target, from = From, to = To](float progress) {
        if (target)
            property->Set(*target.Lock(), from + (to - from) * progress);
    });
    // Soon enough, as the tween first moves in the next Step.
    _tween->Ease(Ease)->Repeat(Times, AndBack);
}

void TweenAnimation::Kill()
{
    if (auto tween = std::exchange(_tween, nullptr))
        tween->Kill();
}

void TweenAnimation::OnStarted()
{
    if (PlaysItself)
        Play();
}

FIELDS_OF(TweenAnimation, Component, Property, From, To, Seconds, Ease, Times, AndBack, PlaysItself)
