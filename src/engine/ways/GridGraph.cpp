#include "engine/ways/GridGraph.h"

#include "engine/data/Fields.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"

#include <array>
#include <bit>
#include <cstdlib>
#include <utility>

namespace {

struct Direction
{
    int32_t X, Y;
};
// Straight ones first; each diagonal follows from two of them.
constexpr Direction Directions[8] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, 1}, {-1, -1}, {1, -1}};

// 99 to 70 is the square root of two but for a hundredth of a percent, and whole numbers sort into buckets.
constexpr uint32_t Straight = 70, Diagonal = 99;

// Most squares can be reached in many orders of the same steps. Only ways that take their diagonal steps first are
// worth following, so whoever came straight goes on straight, unless a wall beside the square he left kept him from
// turning earlier. This tells the steps worth taking for each last step and the straight exits of the square it started
// from.
constexpr auto Onward = [] {
    std::array<std::array<uint8_t, 16>, 8> onward{};
    for (int came = 0; came < 8; ++came)
        for (int exits = 0; exits < 16; ++exits) {
            int left = (came + 1) % 4, right = (came + 3) % 4;
            int steps = 1 << came;
            if (came >= 4)
                steps |= 1 << came % 4 | 1 << left;
            else {
                if (!(exits >> left & 1))
                    steps |= 1 << left | 1 << (4 + came);
                if (!(exits >> right & 1))
                    steps |= 1 << right | 1 << (4 + right);
            }
            onward[came][exits] = static_cast<uint8_t>(steps);
        }
    return onward;
}();

// What a search knows of a square. Marks of earlier searches are told by their number, so nothing is ever cleared.
struct Mark
{
    uint32_t Search = 0;
    uint32_t Cost = 0;
    uint8_t Came = 0;
    uint8_t Todo = 0; // steps to try from here
    uint8_t Tried = 0;
};

// Estimates never fall along a way and rise by at most two diagonals a step, so that all open squares fit in a ring of
// 256 buckets, and taking the best one costs nothing.
class Open
{
public:
    void Clear()
    {
        for (auto& bucket : _buckets)
            bucket.clear();
        _used = {};
    }
    void Put(uint32_t estimate, GridGraph::Index node)
    {
        uint32_t slot = estimate % 256;
        _buckets[slot].push_back(node);
        _used[slot / 64] |= uint64_t{1} << slot % 64;
    }
    // None when empty. The latest of equal ones comes first: it is closest to the goal.
    GridGraph::Index Take()
    {
        for (int i = 0; i <= 4; ++i) {
            uint32_t word = (_at / 64 + i) % 4;
            uint64_t bits = _used[word];
            if (i == 0)
                bits &= ~uint64_t{0} << _at % 64;
            if (!bits)
                continue;
            _at = word * 64 + std::countr_zero(bits);
            auto& bucket = _buckets[_at];
            auto node = bucket.back();
            bucket.pop_back();
            if (bucket.empty())
                _used[word] &= ~(uint64_t{1} << _at % 64);
            return node;
        }
        return GridGraph::None;
    }
    void StartAt(uint32_t estimate) { _at = estimate % 256; }

private:
    std::array<std::vector<GridGraph::Index>, 256> _buckets;
    std::array<uint64_t, 4> _used{};
    uint32_t _at = 0;
};

struct Scratch
{
    std::vector<Mark> Marks;
    Open Nodes;
    uint32_t Search = 0;
};

uint32_t Estimate(int32_t x, int32_t y)
{
    uint32_t wide = std::abs(x), high = std::abs(y);
    return wide > high ? Straight * (wide - high) + Diagonal * high : Straight * (high - wide) + Diagonal * wide;
}

} // namespace

void GridGraph::Describe(Fields& f)
{
    f("Center", _center);
    f("Columns", _columns);
    f("Rows", _rows);
    f("NodeSize", _nodeSize);
    f("FloorLayer", _floorLayer);
    f("ObstacleLayer", _obstacleLayer);
}

void GridGraph::Rescan(Vec3 room)
{
    Lay(_center + room, _columns, _rows, _nodeSize, _floorLayer.empty());
    Physics::EachObstacle(Layers::Mask(_floorLayer), [&](const Shape2D& shape) { Paint(shape, true); });
    Physics::EachObstacle(Layers::Mask(_obstacleLayer), [&](const Shape2D& shape) { Paint(shape, false); });
    Connect();
}

void GridGraph::Lay(Vec3 center, int32_t columns, int32_t rows, float nodeSize, bool isWalkable)
{
    _columns = std::clamp(columns, 0, 2048);
    _rows = std::clamp(rows, 0, 2048);
    _nodeSize = nodeSize > 0 ? nodeSize : 0.125f;
    _corner = center - Vec3(_columns * _nodeSize / 2, _rows * _nodeSize / 2);
    size_t count = static_cast<size_t>(_columns) * _rows;
    _walkable.assign(count, isWalkable);
    _exits.assign(count, 0);
    _areas.assign(count, 0);
}

void GridGraph::Paint(const Shape2D& shape, bool isWalkable)
{
    auto bounds = shape.Bounds();
    // Clamped before they become whole numbers: a shape may lie anywhere.
    auto cell = [&](float distance, int32_t count) {
        return static_cast<int32_t>(std::clamp(std::floor(distance / _nodeSize), 0.0f, static_cast<float>(count)));
    };
    int32_t left = cell(bounds.X - _corner.X, _columns), right = cell(bounds.Right() - _corner.X, _columns - 1);
    int32_t bottom = cell(bounds.Y - _corner.Y, _rows), top = cell(bounds.Top() - _corner.Y, _rows - 1);
    for (int32_t y = bottom; y <= top; ++y)
        for (int32_t x = left; x <= right; ++x) {
            Index node = y * _columns + x;
            if (_walkable[node] != isWalkable && shape.Distance(Position(node).Flat()) <= 0)
                _walkable[node] = isWalkable;
        }
}

void GridGraph::Connect()
{
    auto free = [&](int32_t x, int32_t y) {
        return x >= 0 && y >= 0 && x < _columns && y < _rows && _walkable[y * _columns + x];
    };
    for (int32_t y = 0; y < _rows; ++y)
        for (int32_t x = 0; x < _columns; ++x) {
            uint8_t exits = 0;
            for (int i = 0; free(x, y) && i < 8; ++i) {
                auto [dx, dy] = Directions[i];
                if (free(x + dx, y + dy) && free(x + dx, y) && free(x, y + dy))
                    exits |= 1 << i;
            }
            _exits[y * _columns + x] = exits;
        }

    std::fill(_areas.begin(), _areas.end(), 0);
    std::vector<Index> edge;
    int32_t area = 0;
    for (Index start = 0; start < static_cast<Index>(_areas.size()); ++start) {
        if (!_walkable[start] || _areas[start])
            continue;
        _areas[start] = ++area;
        edge.push_back(start);
        while (!edge.empty()) {
            Index node = edge.back();
            edge.pop_back();
            // Whoever gets somewhere diagonally gets there straight as well.
            for (int i = 0; i < 4; ++i) {
                Index next = node + Directions[i].Y * _columns + Directions[i].X;
                if (_exits[node] >> i & 1 && !_areas[next]) {
                    _areas[next] = area;
                    edge.push_back(next);
                }
            }
        }
    }
}

Vec3 GridGraph::Position(Index node) const
{
    return _corner + Vec3((node % _columns + 0.5f) * _nodeSize, (node / _columns + 0.5f) * _nodeSize);
}

bool GridGraph::IsWalkable(Vec3 point) const
{
    float x = std::floor((point.X - _corner.X) / _nodeSize), y = std::floor((point.Y - _corner.Y) / _nodeSize);
    if (!(x >= 0 && y >= 0 && x < _columns && y < _rows))
        return false;
    return _walkable[static_cast<int32_t>(y) * _columns + static_cast<int32_t>(x)];
}

bool GridGraph::IsClear(Vec3 from, Vec3 to) const
{
    int pieces = 1 + static_cast<int>(std::min(Distance(from.Flat(), to.Flat()) / _nodeSize * 4, 10000.0f));
    for (int i = 0; i <= pieces; ++i)
        if (!IsWalkable(Lerp(from, to, static_cast<float>(i) / pieces)))
            return false;
    return true;
}

Vec3 GridGraph::Closest(Index node, Vec3 point) const
{
    // A hair inside, so that the result is found on this square again.
    auto center = Position(node);
    float half = _nodeSize * 0.499f;
    return {std::clamp(point.X, center.X - half, center.X + half), std::clamp(point.Y, center.Y - half, center.Y + half),
            center.Z};
}

float GridGraph::SquaredDistance(Index node, Vec3 point) const
{
    auto center = Position(node);
    float x = std::max(std::abs(point.X - center.X) - _nodeSize / 2, 0.0f);
    float y = std::max(std::abs(point.Y - center.Y) - _nodeSize / 2, 0.0f);
    return x * x + y * y;
}

GridGraph::Index GridGraph::Nearest(Vec3 point, ENodes nodes, float maxDistance, int32_t area) const
{
    if (_walkable.empty() || !std::isfinite(point.X) || !std::isfinite(point.Y))
        return None;
    // Searched in growing rings around the square that holds the point, or the closest one of the border.
    auto cell = [&](float distance, int32_t count) {
        return static_cast<int32_t>(std::clamp(std::floor(distance / _nodeSize), 0.0f, count - 1.0f));
    };
    int32_t middleX = cell(point.X - _corner.X, _columns), middleY = cell(point.Y - _corner.Y, _rows);
    Index best = None;
    float bestSquared = maxDistance * maxDistance, bestToCenter = 0;
    auto look = [&](int32_t x, int32_t y) {
        if (x < 0 || y < 0 || x >= _columns || y >= _rows)
            return;
        Index node = y * _columns + x;
        if ((nodes == ENodes::Walkable && !_walkable[node]) || (area && _areas[node] != area))
            return;
        // On a border both squares are equally near; the nearer centre then tells them apart.
        float squared = SquaredDistance(node, point);
        float toCenter = (Position(node) - point).Flat().Length();
        if (squared < bestSquared || (squared == bestSquared && (best == None || toCenter < bestToCenter))) {
            best = node;
            bestSquared = squared;
            bestToCenter = toCenter;
        }
    };
    for (int32_t ring = 0; ring < std::max(_columns, _rows); ++ring) {
        float least = (ring - 1) * _nodeSize;
        if (least > 0 && least * least > bestSquared)
            break;
        for (int32_t x = middleX - ring; x <= middleX + ring; ++x) {
            look(x, middleY - ring);
            if (ring)
                look(x, middleY + ring);
        }
        for (int32_t y = middleY - ring + 1; y < middleY + ring; ++y) {
            look(middleX - ring, y);
            look(middleX + ring, y);
        }
    }
    return best;
}

std::optional<GridNode> GridGraph::NearestNode(Vec3 point, ENodes nodes, float maxDistance) const
{
    Index node = Nearest(point, nodes, maxDistance);
    return node == None ? std::nullopt : std::optional(Node(node));
}

bool GridGraph::Search(Index from, Index to, std::vector<Index>& way) const
{
    way.clear();
    if (!_areas[from] || _areas[from] != _areas[to])
        return false;

    // Kept for the next search: rooms are searched many times a second.
    static Scratch scratch;
    if (scratch.Marks.size() < _walkable.size())
        scratch.Marks.resize(_walkable.size());
    if (++scratch.Search == 0) {
        std::fill(scratch.Marks.begin(), scratch.Marks.end(), Mark{});
        scratch.Search = 1;
    }
    auto* marks = scratch.Marks.data();
    auto& open = scratch.Nodes;
    const uint32_t search = scratch.Search;
    const int32_t goalX = to % _columns, goalY = to / _columns;

    int32_t offsets[8];
    for (int i = 0; i < 8; ++i)
        offsets[i] = Directions[i].Y * _columns + Directions[i].X;

    open.Clear();
    uint32_t estimate = Estimate(goalX - from % _columns, goalY - from / _columns);
    open.StartAt(estimate);
    open.Put(estimate, from);
    marks[from] = {search, 0, 0, _exits[from], 0};
    for (Index node; (node = open.Take()) != to;) {
        if (node == None)
            return false;
        auto& mark = marks[node];
        const uint8_t steps = std::exchange(mark.Todo, 0);
        mark.Tried |= steps;
        const int32_t x = goalX - node % _columns, y = goalY - node / _columns;
        for (uint32_t left = steps; left; left &= left - 1) {
            const int i = std::countr_zero(left);
            const Index next = node + offsets[i];
            const uint32_t cost = mark.Cost + (i < 4 ? Straight : Diagonal);
            const uint8_t onward = _exits[next] & Onward[i][_exits[node] & 15];
            auto& other = marks[next];
            if (other.Search != search || cost < other.Cost)
                other = {search, cost, static_cast<uint8_t>(i), onward, 0};
            else if (cost == other.Cost && onward & ~(other.Todo | other.Tried))
                other.Todo |= onward & ~other.Tried;
            else
                continue;
            if (other.Todo || next == to)
                open.Put(cost + Estimate(x - Directions[i].X, y - Directions[i].Y), next);
        }
    }

    for (Index node = to; node != from; node -= offsets[marks[node].Came])
        way.push_back(node);
    way.push_back(from);
    std::reverse(way.begin(), way.end());
    return true;
}
