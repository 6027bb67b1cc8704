/*
 * Turns a camera's place and size into a part of the world and draws that part to the screen or a
 * texture. Draw makes the camera's own picture and then those of its stack, on the same target and
 * at the same size. DrawPicture goes straight to the target if there are neither lights nor
 * effects; otherwise things, lights and effects go through Passes in that order, and Finish brings
 * the result to the target. DrawThings and DrawLights set no target themselves, so they rely on
 * what DrawPicture did before.
 */
#include "engine/draw/Camera.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Light2D.h"
#include "engine/draw/Passes.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Volume.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

REGISTER_CLASS(Camera);

namespace {

// Bare pointers that own nothing: OnEnabled puts a camera in, OnDisabled takes it out.
std::vector<Camera*> running;

// One light: a square around it with its own values.
void AddLight(const Light2D& light, std::vector<DrawCall>& calls, Mesh& corners)
{
    auto shine = light.Now();
    if (shine.Radius <= 0)
        return;
    // FirstQuad is counted before the quad is added below, so it points at this light's own
    // square. The radius is above 0 here, so the division holds: an inner radius of 1 in a radius
    // of 4 gives 0.25.
    DrawCall call{
        .Shader = EShader::PointLight, .FirstQuad = static_cast<int>(corners.size() / 4), .QuadCount = 1, .IsAdded = true};
    call.Values = {std::clamp(light.InnerRadius / shine.Radius, 0.0f, 0.999f),
                   std::max(light.Falloff, 0.01f),
                   0,
                   0,
                   shine.Color.R,
                   shine.Color.G,
                   shine.Color.B};
    calls.push_back(call);
    float r = shine.Radius;
    Meshes::AddQuad(corners, {shine.At.X - r, shine.At.Y - r, 2 * r, 2 * r}, {-1, -1, 2, 2});
}

// The authored passes of a renderer index.
const std::vector<Ref<ScreenEffect>>& AuthoredEffects(int renderer)
{
    // Static because the function returns a reference. An index of 0 or less and one past the end
    // both give this empty list, so the first entry of Renderers is never taken.
    static const std::vector<Ref<ScreenEffect>> none;
    if (renderer <= 0)
        return none;
    static Weak<ScreenEffectLists> authored;
    if (!authored)
        authored = Resources::Load<ScreenEffectLists>("Config/CameraRenderers");
    auto lists = authored.Lock();
    return lists && renderer < std::ssize(lists->Renderers) ? lists->Renderers[renderer].Effects : none;
}

// In files a mask is a list of names.
void DescribeMask(Fields& f, const char* name, uint32_t& mask)
{
    // Names are gathered when reading too, so the list starts out with what the mask holds now.
    // Bits of layers without a name are not written.
    std::vector<std::string> layers;
    for (int layer = 0; layer < 32; ++layer)
        if (mask >> layer & 1 && !Layers::Name(layer).empty())
            layers.emplace_back(Layers::Name(layer));
    f(name, layers);
    if (!f.IsReading())
        return;
    mask = 0;
    for (auto& layer : layers)
        mask |= Layers::Mask(layer);
}

// A mask of 5 has bits 0 and 2 set, so it sees layers 0 and 2 but not 1.
bool Sees(uint32_t mask, const Component& component) { return mask >> component.Owner().Raw()->Layer() & 1; }

} // namespace

Camera::Camera() = default;
Camera::~Camera() = default;

void Camera::OnEnabled() { running.push_back(this); }

void Camera::OnDisabled()
{
    std::erase(running, this);
    // DrawPicture makes the passes again when it next needs them.
    _passes = nullptr;
}

// Sorts the shared list in place by insertion; equal depths are not swapped. The reference is to
// the live list, so nobody may switch a camera on or off while walking over it.
const std::vector<Camera*>& Camera::Running()
{
    // Nearly always in order already, and so few that nothing is faster.
    for (size_t i = 1; i < running.size(); ++i)
        for (size_t j = i; j > 0 && running[j]->Depth < running[j - 1]->Depth; --j)
            std::swap(running[j], running[j - 1]);
    return running;
}

// The last match wins, which is the one with the highest depth, as Running comes sorted.
Ref<Camera> Camera::Main()
{
    Camera* main = nullptr;
    for (auto* camera : Running())
        if (!camera->IsOverlay && !camera->Target)
            main = camera;
    return Ref<Camera>(main);
}

void Camera::AddLayer(std::string_view name) { CullingMask |= Layers::Mask(name); }

void Camera::AddVolumeLayer(std::string_view name) { VolumeMask |= Layers::Mask(name); }

bool Camera::Stacks(const Camera& overlay) const
{
    return std::any_of(Stack.begin(), Stack.end(), [&](auto& entry) { return entry.Lock().Raw() == &overlay; });
}

void Camera::AddToStack(const Ref<Camera>& overlay)
{
    if (overlay && !Stacks(*overlay))
        Stack.push_back(overlay);
}

Vec2 Camera::TargetSize() const
{
    if (Target)
        return {static_cast<float>(Target->Width()), static_cast<float>(Target->Height())};
    return {static_cast<float>(Window::Width()), static_cast<float>(Window::Height())};
}

// The height is fixed by OrthographicSize and the width follows the shape of the target: size 5 on
// 1920 by 1080 gives 10 by about 17.78 units, centred on the camera. The lower limit keeps the
// height above 0, for the view is divided by later.
Rect Camera::ViewFor(Vec2 size) const
{
    Vec2 at = Trans()->Position().Flat();
    float height = 2 * std::max(OrthographicSize, 0.001f), width = height * size.X / size.Y;
    return {at.X - width / 2, at.Y - height / 2, width, height};
}

Rect Camera::View() const { return ViewFor(TargetSize()); }

Vec3 Camera::ScreenToWorld(Vec3 point) const
{
    Rect view = View();
    Vec2 size = TargetSize();
    return {view.X + point.X / size.X * view.Width, view.Y + point.Y / size.Y * view.Height,
            Trans()->Position().Z + point.Z};
}

// Undoes ScreenToWorld. Both go by the size of the target, so they don't fit a picture that
// Capture took in another shape.
Vec3 Camera::WorldToScreen(Vec3 point) const
{
    Rect view = View();
    Vec2 size = TargetSize();
    return {(point.X - view.X) / view.Width * size.X, (point.Y - view.Y) / view.Height * size.Y,
            point.Z - Trans()->Position().Z};
}

void Camera::DrawThings(Rect view) const
{
    static Batch batch; // its memory serves all cameras
    for (auto* renderer : Renderer::Running())
        if (Sees(CullingMask, *renderer))
            renderer->Draw(batch);
    // This also empties the batch; otherwise the next camera would draw these things again.
    batch.Draw(view);
}

void Camera::DrawLights(Rect view)
{
    static std::vector<DrawCall> calls;
    static Mesh corners;
    calls.clear();
    corners.clear();
    // Global lights add up to one colour, starting from black; the others become a square and a
    // call each.
    Color ambient{0, 0, 0, 1};
    for (auto* light : Light2D::Running()) {
        if (!Sees(CullingMask, *light))
            continue;
        if (light->Type == ELight2D::Global)
            ambient = ambient + light->Now().Color;
        else
            AddLight(*light, calls, corners);
    }
    _passes->Light(ambient, calls, corners, view);
}

void Camera::DrawPicture(uint32_t target, Vec2 size)
{
    auto& device = Device::Current();
    int width = static_cast<int>(size.X), height = static_cast<int>(size.Y);
    Rect view = ViewFor(size);
    // Leaves before any clearing, lights or effects, so what is on the target already stays
    // beneath.
    if (IsOverlay) {
        device.SetTarget(target, width, height);
        return DrawThings(view);
    }

    static std::vector<Ref<ScreenEffect>> effects;
    effects.clear();
    for (auto* volume : Volume::Running())
        if (Sees(VolumeMask, *volume))
            effects.insert(effects.end(), volume->Effects.begin(), volume->Effects.end());
    auto& authored = AuthoredEffects(RendererIndex);
    effects.insert(effects.end(), authored.begin(), authored.end());
    // Volumes' effects come before the authored ones and are applied in that order. Empty and
    // disabled ones go first of all, so that they alone don't force the way through the passes.
    std::erase_if(effects, [](auto& effect) { return !effect || !effect->Enabled; });
    bool isLit = std::any_of(Light2D::Running().begin(), Light2D::Running().end(),
                             [this](auto* light) { return Sees(CullingMask, *light); });

    if (effects.empty() && !isLit) {
        device.SetTarget(target, width, height);
        device.Clear(BackgroundColor);
        return DrawThings(view);
    }
    if (!_passes)
        _passes = std::make_unique<Passes>();
    _passes->Begin(width, height, BackgroundColor);
    DrawThings(view);
    if (isLit)
        DrawLights(view);
    for (auto& effect : effects)
        effect->Apply(*_passes);
    _passes->Finish(target, width, height);
}

void Camera::Draw()
{
    uint32_t target = Target ? Target->Number() : 0;
    Vec2 size = TargetSize();
    DrawPicture(target, size);
    // Only this camera's stack is drawn, not the stacks of the cameras in it, and their own Target
    // is ignored. One that isn't an overlay would clear the picture beneath it.
    for (auto& entry : Stack)
        if (auto overlay = entry.Lock(); overlay && overlay->IsRunning())
            overlay->DrawPicture(target, size);
}

Picture Camera::Capture(int width, int height)
{
    auto picture = Make<RenderTexture>(width, height);
    DrawPicture(picture->Number(), {static_cast<float>(width), static_cast<float>(height)});
    return picture->Read();
}

// Target is not among the fields, so files don't carry it.
void Camera::Describe(Fields& f)
{
    Component::Describe(f);
    f("OrthographicSize", OrthographicSize);
    f("BackgroundColor", BackgroundColor);
    DescribeMask(f, "CullingMask", CullingMask);
    DescribeMask(f, "VolumeMask", VolumeMask);
    f("Depth", Depth);
    f("IsOverlay", IsOverlay);
    f("Stack", Stack);
    f("RendererIndex", RendererIndex);
}
