#pragma once

#include "engine/base/Object.h"
#include "engine/base/Vectors.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class Fields;
struct Shape2D;

// One square of a grid: its centre, and whether somebody can stand there.
struct GridNode
{
    Vec3 Position;
    bool IsWalkable = false;
};

enum class ENodes { Any, Walkable };
constexpr float AnyDistance = 1e9f;

// The floor of a room as squares of one size. Who stands on a walkable square may step to its eight neighbours, but
// diagonally only past two free squares: nobody slips through the corner of a wall.
class GridGraph : public Object
{
public:
    using Index = int32_t;
    static constexpr Index None = -1;

    // Lays the squares anew around their centre, moved by the place of the room, and looks which of them the colliders
    // of the scenery leave free.
    void Rescan(Vec3 room = {});

    // Rescan in single steps. All squares start out as told.
    void Lay(Vec3 center, int32_t columns, int32_t rows, float nodeSize, bool isWalkable);
    // Makes every square walkable or not whose centre lies in the shape.
    void Paint(const Shape2D& shape, bool isWalkable);
    void SetWalkable(Index node, bool isWalkable) { _walkable[node] = isWalkable; }
    // Finds the steps between squares and which of them hang together. Nothing is searched before.
    void Connect();

    int32_t Columns() const { return _columns; }
    int32_t Rows() const { return _rows; }
    float NodeSize() const { return _nodeSize; }

    // As rooms ask: none where no square lies within the distance.
    std::optional<GridNode> NearestNode(Vec3 point, ENodes nodes, float maxDistance = AnyDistance) const;

    GridNode Node(Index node) const { return {Position(node), IsWalkable(node)}; }
    Vec3 Position(Index node) const;
    bool IsWalkable(Index node) const { return _walkable[node]; }
    // Whether the point itself lies on a walkable square.
    bool IsWalkable(Vec3 point) const;
    // Whether the straight line between two points stays on walkable squares.
    bool IsClear(Vec3 from, Vec3 to) const;

    // The square nearest to a point, if one lies within the distance. Distances count to the square's border, in the
    // plane. With an area, only squares that hang together with each other under that number.
    Index Nearest(Vec3 point, ENodes nodes, float maxDistance = AnyDistance, int32_t area = 0) const;
    // Squares of one number can reach each other; 0 is no area.
    int32_t Area(Index node) const { return _areas[node]; }
    // The point of a square that is closest to another point.
    Vec3 Closest(Index node, Vec3 point) const;

    // Squares from one to another by a shortest way, both included; false when there is none.
    bool Search(Index from, Index to, std::vector<Index>& way) const;

    void Describe(Fields& f) override;

private:
    float SquaredDistance(Index node, Vec3 point) const;

    // As authored. With a layer for the floor, only squares above its colliders can be walked on at all.
    Vec3 _center;
    int32_t _columns = 0, _rows = 0;
    float _nodeSize = 0.125f;
    std::string _floorLayer, _obstacleLayer = "Obstacle";

    Vec3 _corner; // the lower left one
    std::vector<uint8_t> _walkable;
    std::vector<uint8_t> _exits; // a bit for each neighbour that can be stepped to
    std::vector<int32_t> _areas;
};
