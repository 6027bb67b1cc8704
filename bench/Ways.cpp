/*
 * Times the same way searches twice, once with GridGraph and once with Boost's A*. Room lays out
 * the squares and walls, Trips picks pairs of start and goal from it, and BoostRoom turns its
 * walkable squares into a weighted graph. Each of these is built on first use and then kept. A
 * square's number is y * Size + x throughout, so both searches can take the same pairs.
 */
#include "engine/ways/GridGraph.h"

#include <benchmark/benchmark.h>
#include <boost/graph/astar_search.hpp>
#include <boost/graph/compressed_sparse_row_graph.hpp>

#include <random>

// A large room of 256 × 256 squares with walls and furniture, searched by the game and by Boost.Graph.

namespace {

constexpr int Size = 256;

const GridGraph& Room()
{
    static const auto room = [] {
        auto graph = Make<GridGraph>();
        graph->Lay({}, Size, Size, 0.125f, true);
        // The fixed seed gives the same walls in every run.
        std::mt19937 random(7);
        for (int i = 0; i < 260; ++i) {
            int width = 2 + random() % 14, height = 2 + random() % 14;
            // Sides are 2 to 15 squares long, and the rectangle stays inside the room: with width
            // 15, left is at most 240 and the last column 254.
            int left = random() % (Size - width), bottom = random() % (Size - height);
            for (int y = bottom; y < bottom + height; ++y)
                for (int x = left; x < left + width; ++x)
                    graph->SetWalkable(y * Size + x, false);
        }
        graph->Connect();
        return graph;
    }();
    return *room;
}

// Pairs that can reach each other, the same for both.
const std::vector<std::pair<int, int>>& Trips()
{
    static const auto trips = [] {
        std::vector<std::pair<int, int>> result;
        std::mt19937 random(11);
        while (result.size() < 64) {
            int from = random() % (Size * Size), to = random() % (Size * Size);
            // Area 0 is refused first, so that two squares which both have 0 don't pass for a
            // pair.
            if (Room().Area(from) && Room().Area(from) == Room().Area(to))
                result.emplace_back(from, to);
        }
        return result;
    }();
    return trips;
}

void BM_WaySearch(benchmark::State& state)
{
    std::vector<GridGraph::Index> way;
    size_t trip = 0;
    for (auto _ : state) {
        auto [from, to] = Trips()[trip++ % Trips().size()];
        benchmark::DoNotOptimize(Room().Search(from, to, way));
    }
}
BENCHMARK(BM_WaySearch);

struct Step
{
    float Length;
};
using BoostGraph = boost::compressed_sparse_row_graph<boost::directedS, boost::no_property, Step>;

const BoostGraph& BoostRoom()
{
    static const BoostGraph graph = [] {
        std::vector<std::pair<int, int>> edges;
        std::vector<Step> steps;
        auto free = [](int x, int y) {
            return x >= 0 && y >= 0 && x < Size && y < Size && Room().IsWalkable(y * Size + x);
        };
        // The source number y * Size + x only grows through these loops, which edges_are_sorted
        // below relies on.
        for (int y = 0; y < Size; ++y)
            for (int x = 0; x < Size; ++x)
                for (int dy = -1; dy <= 1; ++dy)
                    for (int dx = -1; dx <= 1; ++dx)
                        if ((dx || dy) && free(x, y) && free(x + dx, y + dy) && free(x + dx, y) && free(x, y + dy)) {
                            // A diagonal step also needs the squares on both sides of it free:
                            // from (3, 4) to (4, 5) these are (4, 4) and (3, 5).
                            edges.emplace_back(y * Size + x, (y + dy) * Size + x + dx);
                            steps.push_back({dx && dy ? 1.41421356f : 1.0f});
                        }
        return BoostGraph(boost::edges_are_sorted, edges.begin(), edges.end(), steps.begin(), Size * Size);
    }();
    return graph;
}

struct ToGoal : boost::astar_heuristic<BoostGraph, float>
{
    int X, Y;
    explicit ToGoal(int goal) : X(goal % Size), Y(goal / Size) {}
    float operator()(size_t node) const
    {
        // The node becomes an int first, since an unsigned difference would wrap around below
        // zero.
        float x = std::abs(static_cast<int>(node) % Size - X), y = std::abs(static_cast<int>(node) / Size - Y);
        // The length of the way in an empty room. Walls can only make it longer, so A* still finds
        // a shortest way. 5 across and 3 up give 5 + 0.414 * 3, about 6.24.
        return std::max(x, y) + 0.41421356f * std::min(x, y);
    }
};

struct Arrived
{
};
struct StopAtGoal : boost::default_astar_visitor
{
    size_t Goal;
    explicit StopAtGoal(size_t goal) : Goal(goal) {}
    // astar_search doesn't stop at a goal by itself, so an exception ends it. It is thrown when
    // the goal is taken from the queue, and by then the way to it is settled.
    void examine_vertex(size_t node, const BoostGraph&) const
    {
        if (node == Goal)
            throw Arrived();
    }
};

void BM_WaySearchOfBoost(benchmark::State& state)
{
    auto& graph = BoostRoom();
    // Shared by all trips without clearing, because astar_search sets up every vertex anew before
    // it starts.
    std::vector<size_t> before(Size * Size);
    std::vector<float> costs(Size * Size), estimates(Size * Size);
    std::vector<boost::default_color_type> colors(Size * Size);
    auto ids = get(boost::vertex_index, graph);
    size_t trip = 0;
    for (auto _ : state) {
        auto [from, to] = Trips()[trip++ % Trips().size()];
        try {
            boost::astar_search(graph, from, ToGoal(to),
                                boost::visitor(StopAtGoal(to))
                                    .predecessor_map(make_iterator_property_map(before.begin(), ids))
                                    .distance_map(make_iterator_property_map(costs.begin(), ids))
                                    .rank_map(make_iterator_property_map(estimates.begin(), ids))
                                    .color_map(make_iterator_property_map(colors.begin(), ids))
                                    .weight_map(get(&Step::Length, graph)));
        } catch (Arrived) {
        }
        benchmark::DoNotOptimize(before.data());
    }
}
BENCHMARK(BM_WaySearchOfBoost);

} // namespace
