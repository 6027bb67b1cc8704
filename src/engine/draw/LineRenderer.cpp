/*
 * Turns points into quads and hands them to the batch. A line is rebuilt at each draw with its
 * colour in the corners, while a polygon's mesh stays until its points change and gets its colour
 * as a tint.
 */
#include "engine/draw/LineRenderer.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(LineRenderer);
REGISTER_CLASS(PolygonRenderer);

void LineRenderer::Draw(Batch& batch)
{
    // Lines are few and change often.
    _mesh.clear();
    Meshes::AddLine(_mesh, _points, StartWidth, EndWidth, Color);
    batch.Add(Begin(_mesh));
}

void LineRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("Color", Color);
    f("StartWidth", StartWidth);
    f("EndWidth", EndWidth);
    f("Points", _points);
}

void PolygonRenderer::SetPoints(std::vector<Vec2> points)
{
    _points = std::move(points);
    _mesh.clear();
    Meshes::AddPolygon(_mesh, _points);
}

void PolygonRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("Color", Color);
    f("Points", _points);
    // Reading replaces the points alone, so the mesh has to be built from them again.
    if (f.IsReading())
        SetPoints(std::move(_points));
}

void PolygonRenderer::Draw(Batch& batch)
{
    auto drawing = Begin(_mesh);
    drawing.Tint = Color;
    batch.Add(drawing);
}
