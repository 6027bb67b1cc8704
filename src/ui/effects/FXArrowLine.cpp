/*
 * Draws a bowed arrow by laying pooled pieces and a fixed head along a curve. Open only stores the
 * ends and empties the node list; the next OnLate sees the wrong count, builds the nodes and
 * places them, as it does each frame after.
 */
#include "ui/effects/FXArrowLine.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(FXArrowLine);

void FXArrowLine::Open(Vec3 startPoint, Vec3 endPoint)
{
    _startPoint = startPoint;
    _endPoint = endPoint;
    Owner()->SetActive(true);
    ClearNodes();
}

void FXArrowLine::Close()
{
    Owner()->SetActive(false);
    ClearNodes();
}

void FXArrowLine::ClearNodes()
{
    // The list is emptied before anything is recycled. The head is not from the pool and must not
    // go there.
    for (auto& node : std::exchange(_cacheNodes, {}))
        if (node && node != Trans_Target)
            Pool_Node->Recycle(node.Lock());
}

void FXArrowLine::CreateNodes()
{
    ClearNodes();
    for (int32_t i = 0; i < nodeCount; ++i)
        _cacheNodes.push_back(Pool_Node->Alloc(Trans()));
    // The head goes last, so it gets the last sample.
    _cacheNodes.push_back(Trans_Target);
}

// A quadratic curve with its control point over the middle. It rises half as high as that point:
// for ends 3 apart and _height 10, the point is raised by 6 and the bow by 3.
Vec3 FXArrowLine::PointAt(float t) const
{
    const Vec3 above(0, _offsetHeight);
    const Vec3 a = _startPoint + above, b = _endPoint + above;
    const Vec3 top = (a + b) / 2 + Vec3(0, Distance(a, b) * _height / 5);
    return Lerp(Lerp(a, top, t), Lerp(top, b, t), t);
}

void FXArrowLine::OnLate()
{
    if (_cacheNodes.size() != static_cast<size_t>(nodeCount) + 1)
        CreateNodes();
    // The first sample that falls to each piece.
    _posList.clear();
    // With 14 nodes and 40 samples, samples 0, 3 and 6 come first and 38 last. There are never
    // more places than nodes, so the index below stays in range.
    for (int32_t i = 0; i < _vertexCount && _vertexCount > 1; ++i)
        if (static_cast<size_t>(i) * _cacheNodes.size() / static_cast<size_t>(_vertexCount) >= _posList.size())
            _posList.push_back(PointAt(static_cast<float>(i) / static_cast<float>(_vertexCount - 1)));
    for (size_t i = 0; i < _posList.size() && _posList.size() > 1; ++i) {
        auto node = _cacheNodes[i].Lock();
        if (!node)
            continue;
        const bool isLast = i + 1 == _posList.size();
        node->SetPosition(_posList[i]);
        // Each piece looks to the next place; the last has none and takes the direction from the
        // one before.
        node->SetUp(isLast ? _posList[i] - _posList[i - 1] : _posList[i + 1] - _posList[i]);
    }
}

void FXArrowLine::Describe(Fields& f)
{
    Component::Describe(f);
    f("nodeCount", nodeCount);
    f("_vertexCount", _vertexCount);
    f("_height", _height);
    f("_offsetHeight", _offsetHeight);
    BIND_ALL("", Pool_Node, Trans_Target);
}
