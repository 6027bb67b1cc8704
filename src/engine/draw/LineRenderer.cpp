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

void PolygonRenderer::SetPoints(std::span<const Vec2> points)
{
    _mesh.clear();
    Meshes::AddPolygon(_mesh, points);
}

void PolygonRenderer::Draw(Batch& batch)
{
    auto drawing = Begin(_mesh);
    drawing.Tint = Color;
    batch.Add(drawing);
}
