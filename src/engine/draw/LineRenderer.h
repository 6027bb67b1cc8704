#pragma once

#include "engine/draw/Renderer.h"

// A line through points, in the object's own space.
class LineRenderer : public Renderer
{
public:
    struct Color Color;
    float StartWidth = 1, EndWidth = 1;

    void SetPoints(std::vector<Vec2> points) { _points = std::move(points); }

    void Draw(Batch& batch) override;
    void Describe(Fields& f) override;

private:
    std::vector<Vec2> _points;
    Mesh _mesh;
};

// A filled area: a fan from the first point. In the object's own space.
class PolygonRenderer : public Renderer
{
public:
    struct Color Color;

    void SetPoints(std::vector<Vec2> points);

    void Draw(Batch& batch) override;
    void Describe(Fields& f) override;

private:
    std::vector<Vec2> _points;
    Mesh _mesh;
};
