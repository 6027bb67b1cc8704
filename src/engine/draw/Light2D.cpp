#include "engine/draw/Light2D.h"

#include "engine/base/Noise.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"

REGISTER_CLASS(Light2D);

namespace {

std::vector<Light2D*> running;

} // namespace

const std::vector<Light2D*>& Light2D::Running() { return running; }

// A flame breathes slowly, trembles quickly and now and then ducks. As it sinks it turns redder and draws its circle in.
Light2D::Shine Light2D::Now() const
{
    auto owner = Owner();
    Shine shine{Color * (Intensity * Color.A), OuterRadius, owner->Trans()->Position().Flat()};
    if (Flicker <= 0)
        return shine;
    auto seconds = static_cast<float>(std::fmod(Time::Now(), 3600));
    auto own = static_cast<float>(owner->InstanceId() % 1000) * 7.31f; // no two flames move alike
    float breath = Noise(seconds * 0.9f, own) - 0.5f;
    float tremble = Noise(seconds * 7.5f, own + 100) - 0.5f;
    float draught = std::max(0.0f, Noise(seconds * 1.7f, own + 200) - 0.62f);
    float low = Flicker * (0.12f - breath * 0.35f - tremble * 0.3f + draught * 1.6f); // around 0, higher when it sinks
    float light = std::max(0.35f, 1 - low);
    shine.Color = {shine.Color.R * light, shine.Color.G * light * (1 - low * 0.25f),
                   shine.Color.B * light * (1 - low * 0.5f), 1};
    shine.Radius *= 1 - low * 0.25f;
    shine.At += Vec2{Noise(seconds * 3.1f, own + 300) - 0.5f, Noise(seconds * 3.7f, own + 400) - 0.5f} *
                (Flicker * OuterRadius * 0.03f);
    return shine;
}

void Light2D::OnEnabled() { running.push_back(this); }

void Light2D::OnDisabled() { std::erase(running, this); }

FIELDS_OF(Light2D, Component, Type, Color, Intensity, InnerRadius, OuterRadius, Falloff, Flicker)
