#include "engine/draw/Renderer.h"

#include "engine/data/Fields.h"
#include "engine/draw/SortingLayers.h"
#include "engine/scene/Scene.h"

namespace {

void Gather(const std::vector<Ref<SceneObject>>& objects, std::vector<Renderer*>& renderers)
{
    for (auto& object : objects) {
        if (!object.Raw()->IsActiveInTree())
            continue;
        for (auto& component : object.Raw()->Components())
            if (auto* renderer = component.Raw()->AsRenderer(); renderer && renderer->IsRunning())
                renderers.push_back(renderer);
        Gather(object.Raw()->Children(), renderers);
    }
}

} // namespace

const std::vector<Renderer*>& Renderer::Running()
{
    static std::vector<Renderer*> renderers;
    static uint64_t version = 0;
    if (version != Scene::Version()) {
        version = Scene::Version();
        renderers.clear();
        Gather(Scene::Roots(), renderers);
    }
    return renderers;
}

void Renderer::SetSortingLayer(std::string_view name)
{
    SortingLayer = SortingLayers::Find(name);
}

Ref<Material> Renderer::OwnMaterial()
{
    if (!Material || Material != _ownMaterial)
        Material = _ownMaterial = Material ? Make<class Material>(*Material) : Make<class Material>();
    return Material;
}

Drawing Renderer::Begin(const Mesh& mesh) const
{
    return {.Mesh = mesh, .Material = Material.Raw(), .Place = Trans().Raw()->Pose(), .SortingLayer = SortingLayer,
            .Order = SortingOrder};
}

void Renderer::Describe(Fields& f)
{
    Component::Describe(f);
    std::string layer(SortingLayers::Name(SortingLayer));
    f("SortingLayer", layer);
    if (f.IsReading())
        SetSortingLayer(layer);
    f("SortingOrder", SortingOrder);
    f("Material", Material);
}
