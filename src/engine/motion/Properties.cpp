/*
 * Finds and sets the numbers that animators move, by name. A table pairs each name with a function
 * that finds the component and one that sets the value there. FindProperty takes the first entry
 * whose name fits and whose component the object has, so the order of the table decides between
 * entries of one name. A setter relies on getting the component that its own entry found.
 */
#include "engine/motion/Properties.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {

Ref<Component> Place(const SceneObject& object) { return object.Trans(); }

Ref<Component> RectPlace(const SceneObject& object) { return object.Rect(); }

// Axis is a template parameter so that each axis becomes a plain function that fits into the
// table. The cast isn't checked, so the entry has to find its component with Place.
template <int Axis>
void SetPosition(Component& component, float value)
{
    auto& place = static_cast<Transform&>(component);
    Vec3 position = place.LocalPosition();
    (Axis == 0 ? position.X : Axis == 1 ? position.Y : position.Z) = value;
    place.SetLocalPosition(position);
}

template <int Axis>
void SetAnchored(Component& component, float value)
{
    auto& place = static_cast<RectTransform&>(component);
    Vec2 position = place.AnchoredPosition();
    (Axis == 0 ? position.X : position.Y) = value;
    place.SetAnchoredPosition(position);
}

template <int Axis>
void SetScale(Component& component, float value)
{
    auto& place = static_cast<Transform&>(component);
    Vec3 scale = place.LocalScale();
    (Axis == 0 ? scale.X : scale.Y) = value;
    place.SetLocalScale(scale);
}

// The scale in depth becomes 1, whatever it was.
void SetBothScales(Component& component, float value)
{
    static_cast<Transform&>(component).SetLocalScale({value, value, 1});
}

void SetAngle(Component& component, float value)
{
    auto& place = static_cast<Transform&>(component);
    Vec3 angles = place.LocalAngles();
    place.SetLocalAngles({angles.X, angles.Y, value});
}

// Tracks give values in between, so the switch is at one half: 0.5 is still off.
void SetActive(Component& component, float value) { component.Owner()->SetActive(value > 0.5f); }

template <class T>
Ref<Component> Part(const SceneObject& object)
{
    return object.Get<T>();
}

template <int Axis>
void SetExtent(Component& component, float value)
{
    auto& place = static_cast<RectTransform&>(component);
    Axis == 0 ? place.SetWidth(value) : place.SetHeight(value);
}

// Unlike the static casts above, this one throws if the component is of another type.
void SetGroupAlpha(Component& component, float value) { dynamic_cast<CanvasGroup&>(component).Alpha = value; }

void SetGraphicAlpha(Component& component, float value) { dynamic_cast<Graphic&>(component).SetAlpha(value); }

void SetSpriteAlpha(Component& component, float value) { dynamic_cast<SpriteRenderer&>(component).Color.A = value; }

void SetFill(Component& component, float value) { dynamic_cast<Image&>(component).FillAmount = value; }

// On the canvas, X and Y lead from the anchors, as a template's "At" does.
constexpr AnimatedProperty properties[] = {
    {"X", RectPlace, SetAnchored<0>},
    {"Y", RectPlace, SetAnchored<1>},
    {"X", Place, SetPosition<0>},
    {"Y", Place, SetPosition<1>},
    {"Z", Place, SetPosition<2>},
    {"Scale", Place, SetBothScales},
    {"ScaleX", Place, SetScale<0>},
    {"ScaleY", Place, SetScale<1>},
    {"Angle", Place, SetAngle},
    {"Active", Place, SetActive},
    {"Width", RectPlace, SetExtent<0>},
    {"Height", RectPlace, SetExtent<1>},
    // Of everything below the object, if it has a group.
    {"Alpha", Part<CanvasGroup>, SetGroupAlpha},
    {"Alpha", Part<Graphic>, SetGraphicAlpha},
    {"Alpha", Part<SpriteRenderer>, SetSpriteAlpha},
    {"Fill", Part<Image>, SetFill},
};

} // namespace

const AnimatedProperty* FindProperty(std::string_view name, const SceneObject& object)
{
    // An object with a RectTransform gets the anchored X; for others RectPlace finds nothing and
    // the later X entry fits.
    for (auto& property : properties)
        if (property.Name == name && property.Find(object))
            return &property;
    return nullptr;
}
