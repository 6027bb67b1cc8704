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
    _tween = Tweens::Run(Ref<Object>(this), Seconds, [property, target, from = From, to = To](float progress) {
        if (target)
            property->Set(*target.Lock(), from + (to - from) * progress);
    });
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

void TweenAnimation::Describe(Fields& f)
{
    Component::Describe(f);
    f("Property", Property);
    f("From", From);
    f("To", To);
    f("Seconds", Seconds);
    f("Ease", Ease);
    f("Times", Times);
    f("AndBack", AndBack);
    f("PlaysItself", PlaysItself);
}
