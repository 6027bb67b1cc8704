/*
 * Collects the running parts from a component up to the root, and lets them work on a fresh
 * CanvasState from the root down. The list and the nearest canvas are kept until Scene::Version()
 * changes, but the state is made anew on each call, so a changed Alpha counts at once.
 */
#include "engine/ui/CanvasPart.h"

#include "engine/scene/Scene.h"

#include <ranges>

void CanvasPlace::Refresh(const Component& component) const
{
    if (_version == Scene::Version())
        return;
    // Must be stored before StateOf is called below: that calls Refresh again, and would never
    // come to an end.
    _version = Scene::Version();
    _parts.clear();
    for (auto object = component.Owner(); object.Raw(); object = object.Raw()->Parent())
        for (auto& each : object.Raw()->Components())
            if (auto* part = each.Raw()->AsCanvasPart(); part && part->IsRunning())
                _parts.push_back(part);
    _canvas = StateOf(component).Canvas;
}

CanvasState CanvasPlace::StateOf(const Component& component) const
{
    Refresh(component);
    CanvasState state;
    for (auto* part : _parts | std::views::reverse)
        part->Change(state);
    return state;
}

const Canvas* CanvasPlace::CanvasOf(const Component& component) const
{
    Refresh(component);
    return _canvas;
}
