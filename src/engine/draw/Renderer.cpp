/*
 * Keeps one flat list of the renderers that run and fills in what their drawings have in common.
 * Running rebuilds the list when the scene's version has changed; Gather then walks the tree,
 * parents before children. On the way it notes for each renderer the Standing it belongs to, from
 * which Begin takes the line. The list holds bare pointers, so it is good only until the scene
 * changes.
 */
#include "engine/draw/Renderer.h"

#include "engine/data/Fields.h"
#include "engine/draw/SortingLayers.h"
#include "engine/draw/Standing.h"
#include "engine/scene/Scene.h"

void Renderer::Gather(const std::vector<Ref<SceneObject>>& objects, const Standing* standing, bool isOnCanvas)
{
    for (auto& object : objects) {
        if (!object.Raw()->IsActiveInTree())
            continue;
        // Whoever is shown in a panel stands on no ground.
        const bool isRect = isOnCanvas || object.Raw()->Rect();
        // One from above wins over the object's own. It is looked for in a loop of its own because
        // it may come after the renderer among the components.
        auto* own = standing;
        for (auto& component : object.Raw()->Components())
            if (!own && !isRect && component.Raw()->IsRunning())
                own = component.Raw()->AsStanding();
        for (auto& component : object.Raw()->Components())
            if (auto* renderer = component.Raw()->AsRenderer(); renderer && renderer->IsRunning()) {
                renderer->_standing = own;
                _running.push_back(renderer);
            }
        Gather(object.Raw()->Children(), own, isRect);
    }
}

const std::vector<Renderer*>& Renderer::Running()
{
    static uint64_t version = 0;
    if (version != Scene::Version()) {
        version = Scene::Version();
        _running.clear();
        Gather(Scene::Roots(), nullptr, false);
    }
    return _running;
}

void Renderer::SetSortingLayer(std::string_view name) { SortingLayer = SortingLayers::Find(name); }

Ref<Material> Renderer::OwnMaterial()
{
    // Copies once and then returns the same material, until somebody assigns another one: that is
    // copied anew.
    if (!Material || Material != _ownMaterial)
        Material = _ownMaterial = Material ? Make<class Material>(*Material) : Make<class Material>();
    return Material;
}

Drawing Renderer::Begin(const Mesh& mesh) const
{
    return {.Mesh = mesh,
            .Material = Material.Raw(),
            .Place = Trans().Raw()->Pose(),
            .SortingLayer = SortingLayer,
            .Order = SortingOrder,
            .Line = _standing ? _standing->Line() : 0};
}

void Renderer::Describe(Fields& f)
{
    Component::Describe(f);
    // Stored by name, while the field holds a number; so reading has to look the name up again.
    std::string layer(SortingLayers::Name(SortingLayer));
    f("SortingLayer", layer);
    if (f.IsReading())
        SetSortingLayer(layer);
    f("SortingOrder", SortingOrder);
    f("Material", Material);
}
