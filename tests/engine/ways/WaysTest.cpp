/*
 * Tests the grid search and the walking built on it. The first half compares GridGraph::Search
 * with a plain search of its own over hundreds of random rooms, so neither has to be trusted
 * alone. The second half loads one small room from a template, scans it into two graphs, and asks
 * for distances, nearest nodes and walks through it. A walk is run frame by frame, so what it
 * expects are counts of frames and final positions. The room has to be loaded and scanned before
 * anything can be asked of it.
 */
#include "engine/data/Template.h"
#include "engine/files/Resources.h"
#include "engine/task/Time.h"
#include "engine/ways/PathFollower.h"
#include "tests/Game.h"

#include <queue>
#include <random>

namespace {

constexpr float Step = 0.125f;

// The cost of a shortest way, found without any cleverness: 70 straight, 99 diagonally; -1 for none.
int ShortestCost(const GridGraph& graph, int from, int to)
{
    // A node keeps -1 until it is settled, so the same array marks what is done and gives "none"
    // for whatever was never reached.
    std::vector<int> costs(graph.Columns() * graph.Rows(), -1);
    // The queue hands out its largest entry first, so costs go in negated: -70 comes out before
    // -99, and the cheapest node is settled next.
    std::priority_queue<std::pair<int, int>> open;
    open.emplace(0, from);
    auto free = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < graph.Columns() && y < graph.Rows() && graph.IsWalkable(y * graph.Columns() + x);
    };
    while (!open.empty()) {
        auto [cost, node] = open.top();
        open.pop();
        // A node can be queued several times before it is settled. The first time out was the
        // cheapest, and later entries are dropped.
        if (costs[node] >= 0)
            continue;
        costs[node] = -cost;
        int x = node % graph.Columns(), y = node / graph.Columns();
        // A diagonal needs both cells beside it free, so no corner is cut. For a straight step one
        // of these two is the current cell itself, which is why a start inside a wall leads
        // nowhere.
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx)
                if ((dx || dy) && free(x + dx, y + dy) && free(x + dx, y) && free(x, y + dy))
                    open.emplace(cost - (dx && dy ? 99 : 70), node + dy * graph.Columns() + dx);
    }
    return costs[to];
}

} // namespace

TEST(GridGraph, FindsAShortestWayInEveryRoom)
{
    // The seed is fixed and the numbers are taken by remainder, not through a distribution, so the
    // rooms are the same on every run and a failing room can be found again by its number.
    std::mt19937 random(3);
    std::vector<GridGraph::Index> way;
    int found = 0;
    for (int room = 0; room < 400; ++room) {
        // Sides run from 3 to 16 cells. At walls = 30 about 30 cells in 100 are blocked, and 44 is
        // the most.
        int columns = 3 + random() % 14, rows = 3 + random() % 14, walls = random() % 45;
        auto graph = Make<GridGraph>();
        graph->Lay({}, columns, rows, Step, true);
        for (int i = 0; i < columns * rows; ++i)
            graph->SetWalkable(i, static_cast<int>(random() % 100) >= walls);
        int from = random() % (columns * rows), to = random() % (columns * rows);
        // The start is freed before Connect, which has to see the final cells. The end may stay
        // blocked; then no way is expected.
        graph->SetWalkable(from, true);
        graph->Connect();
        bool isReachable = graph->IsWalkable(to) && ShortestCost(*graph, from, to) >= 0;
        ASSERT_EQ(graph->Search(from, to, way), isReachable) << "room " << room;
        if (!isReachable)
            continue;
        ++found;
        ASSERT_EQ(way.front(), from);
        ASSERT_EQ(way.back(), to);
        int cost = 0;
        for (size_t i = 1; i < way.size(); ++i) {
            // Columns and rows are compared apart, so a step over the edge of a row shows: with 5
            // columns, going from 4 to 5 gives dx = -4 and dy = 1, though the indices are
            // neighbours.
            int before = way[i - 1], dx = way[i] % columns - before % columns, dy = way[i] / columns - before / columns;
            ASSERT_TRUE(std::abs(dx) <= 1 && std::abs(dy) <= 1);
            // On a diagonal these are the two cells beside it; on a straight step they are the
            // target and the cell just left.
            ASSERT_TRUE(graph->IsWalkable(before + dx) && graph->IsWalkable(before + dy * columns));
            cost += dx && dy ? 99 : 70;
        }
        ASSERT_EQ(cost, ShortestCost(*graph, from, to)) << "room " << room;
    }
    // Guards against a test that passes because hardly any room had a way to compare.
    EXPECT_GT(found, 100);
}

namespace {

// A room 4 × 4 around the origin. A wall at x = 1 cuts off its right quarter; a pillar 1 × 1 stands at (-1, 0). A beam
// lies above the left half.
constexpr auto RoomTemplate = R"({
    "Name": "Room",
    "GridGraphs": {"Graphs": [
        {"Columns": 32, "Rows": 32},
        {"Columns": 32, "Rows": 32, "FloorLayer": "RaisedFloor"}
    ]},
    "Children": [
        {"Name": "Wall", "Layer": "Obstacle", "Transform": {"Position": [1, 0, 0]}, "BoxCollider2D": {"Size": [0.2, 5]}},
        {"Name": "Pillar", "Layer": "Obstacle", "Transform": {"Position": [-1, 0, 0]}, "BoxCollider2D": {}},
        {"Name": "Beam", "Layer": "RaisedFloor",
         "PolygonCollider2D": {"Points": [[-2, 1], [0, 1], [0, 1.5], [-2, 1.5]]}}
    ]
})";

// Built anew for each test: the room in its first state, freshly scanned, and a walker that stands
// at the origin.
struct WaysTest : Game
{
    Ref<SceneObject> Room;
    Ref<GridGraphs> Floors;
    Ref<PathFollower> Walker;

    WaysTest()
    {
        // The text has to be given before Load asks for it by name. FindWay takes nothing but two
        // points, so the graphs are made current for it, and the scan comes last, once the
        // colliders exist.
        Resources::Give("Room.json", RoomTemplate);
        Room = Template::Load("Room")->Create();
        Floors = Room->Get<GridGraphs>();
        Floors->MakeCurrent();
        Floors->Rescan();
        Walker = SceneObject::Create("Walker")->Add<PathFollower>();
        Walker->MaxSpeed = 2;
    }

    Vec3 Place() const { return Walker->Trans()->Position(); }
    // Frames until the end is reported; 1000 if it never is.
    int Walk(Vec3 destination)
    {
        // The loop asks ReachedEnd before the first frame, so this call must withdraw an earlier
        // arrival; otherwise a second walk would end after 0 frames.
        Walker->SetDestination(destination);
        int frames = 0;
        for (; frames < 1000 && !Walker->ReachedEnd(); ++frames)
            Frames();
        return frames;
    }
};

} // namespace

TEST_F(WaysTest, TellsHowFarAwayThingsAre)
{
    auto straight = FindWay({-1.5f, -1.5f}, {0.5f, -1.5f});
    EXPECT_EQ(straight.Status, EWayStatus::Found);
    EXPECT_NEAR(straight.Length, 2, 0.05f);

    // Straight through the pillar it would be 1.6. Stretched tightly around two of its corners it
    // is about 0.58 + 1 + 0.58 = 2.17, and the grid may add some to that.
    auto around = FindWay({-1.8f, 0}, {-0.2f, 0});
    EXPECT_GT(around.Length, 2);
    EXPECT_LT(around.Length, 2.8f);

    // Blocked means that both ends have floor but the wall parts them. OutOfReach means that one
    // end has no floor near it: inside the pillar, above the room's edge at 2, or far below it.
    struct
    {
        Vec3 From, To;
        EWayStatus Status;
    } failures[] = {{{0, 0}, {1.8f, 0}, EWayStatus::Blocked},
                    {{0, 0}, {-1, 0}, EWayStatus::OutOfReach},
                    {{0, 0}, {0, 2.5f}, EWayStatus::OutOfReach},
                    {{0, -9}, {0, 0}, EWayStatus::OutOfReach}};
    for (auto& failure : failures) {
        auto way = FindWay(failure.From, failure.To);
        EXPECT_EQ(way.Status, failure.Status);
        EXPECT_EQ(way.Length, 0);
    }
    Room->Destroy();
    EXPECT_FALSE(FindWay({}, {}));
}

TEST_F(WaysTest, FindsTheNearestNode)
{
    // Cells are 0.125 wide and begin at -2, so the centre of column 7 is -2 + 7.5 × 0.125 =
    // -1.0625. It lies within the pillar and is found because any node will do.
    auto any = Floors->NearestNode({-1.01f, 0.01f}, ENodes::Any, 0.2f);
    ASSERT_TRUE(any);
    EXPECT_FALSE(any->IsWalkable);
    EXPECT_EQ(any->Position, Vec3(-1.0625f, 0.0625f));
    EXPECT_FALSE(Floors->NearestNode({-1.1f, 0}, ENodes::Walkable, 0.2f));
    // The pillar's left side is at -1.5, and the first free centre beyond it at -1.5625. That is
    // some 0.26 away, more than the 0.2 allowed above.
    auto free = Floors->NearestNode({-1.3f, 0.01f}, ENodes::Walkable);
    ASSERT_TRUE(free);
    EXPECT_EQ(free->Position, Vec3(-1.5625f, 0.0625f));
    EXPECT_TRUE(Floors->NearestNode({50, 50}, ENodes::Walkable));
    EXPECT_FALSE(Floors->NearestNode({50, 50}, ENodes::Any, 0.2f));
}

TEST_F(WaysTest, WalksAroundWhatStandsInTheWay)
{
    Walker->Teleport({-1.8f, 0.02f, 3});
    Walker->EndReachedDistance = 0.05f;
    // The heights differ on purpose: the destination is kept as given, with its 7, while the
    // walker stays at 3. Distances are therefore taken flat.
    Vec3 destination{-0.2f, 0.013f, 7};
    Walker->SetDestination(destination);
    EXPECT_FALSE(Walker->ReachedEnd());
    int frames = 0;
    for (; frames < 1000 && !Walker->ReachedEnd(); ++frames) {
        Frames();
        // A rounded corner may graze the wall by a hair.
        EXPECT_TRUE(Floors->NearestNode(Place(), ENodes::Walkable, 0.02f));
    }
    EXPECT_EQ(Walker->Destination(), destination);
    EXPECT_LE(Distance(Place().Flat(), destination.Flat()), 0.05f);
    EXPECT_EQ(Place().Z, 3);
    // Some 2.4 units at 2 a second, and braking.
    EXPECT_GT(frames, 45);
    EXPECT_LT(frames, 85);
}

TEST_F(WaysTest, ReportsOnlyTheEndOfTheCurrentDestination)
{
    EXPECT_LT(Walk({0.5f, 0}), 100);
    Walker->SetDestination({0.5f, 1.5f});
    EXPECT_FALSE(Walker->ReachedEnd());
    EXPECT_LT(Walk({0.5f, 1.5f}), 100);
    Walker->ClearPath();
    EXPECT_FALSE(Walker->HasPath());
    EXPECT_FALSE(Walker->ReachedEnd());
}

TEST_F(WaysTest, ArrivesAsCloseAsItCan)
{
    EXPECT_LT(Walk({1.8f, 0.5f}), 100);
    EXPECT_TRUE(Walker->HasPath());
    // The wall begins at 0.9, so 0.875 is where the last column of free cells before it ends.
    EXPECT_NEAR(Place().X, 0.875f, 0.25f);
    EXPECT_NEAR(Place().Y, 0.5f, 0.25f);

    // No floor within reach: no path, until the door opens.
    EXPECT_EQ(Walk({-1, 0}), 1000);
    EXPECT_FALSE(Walker->HasPath());
    Room->Find("Pillar")->SetActive(false);
    // The walkable cells come from a scan, so the pillar's place has to be scanned again once it
    // is gone.
    Floors->Rescan();
    EXPECT_LT(Walk({-1, 0}), 200);
}

TEST_F(WaysTest, StaysOnItsFloor)
{
    // The mask has one bit for each graph: 2 is the second, where the beam is floor, and 1 is the
    // first. The beam ends at y = 1, so y = 0 is off that floor.
    Walker->Owner()->Add<Seeker>()->GraphMask = 2;
    Walker->Teleport({-1.8f, 1.25f});
    EXPECT_LT(Walk({-0.1f, 1.1f}), 100);
    EXPECT_EQ(Walk({-0.1f, 0}), 1000);
    Walker->Owner()->Get<Seeker>()->GraphMask = 1;
    EXPECT_LT(Walk({-0.1f, 0}), 100);
}

TEST_F(WaysTest, StandsStillWhenToldTo)
{
    Walker->SetDestination({0.5f, 0});
    // Switched off after the destination is set and still no path: the search belongs to the
    // frame, not to SetDestination.
    Walker->CanSearch = false;
    Frames();
    EXPECT_FALSE(Walker->HasPath());
    Walker->CanSearch = true;
    Walker->CanMove = false;
    Frames();
    EXPECT_TRUE(Walker->HasPath());
    EXPECT_EQ(Place(), Vec3());
    Walker->CanMove = true;
    Time::SetScale(0);
    Frames();
    EXPECT_EQ(Place(), Vec3());
    // The scale is shared by everything, so it has to go back to 1 before the walker can move.
    Time::SetScale(1);
    Frames();
    EXPECT_GT(Place().X, 0);
    Walker->Teleport({-1.5f, 1.5f});
    EXPECT_FALSE(Walker->HasPath());
    EXPECT_EQ(Place(), Vec3(-1.5f, 1.5f));
}
