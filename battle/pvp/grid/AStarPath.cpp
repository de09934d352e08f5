/*
 * Searches a grid of eight-way steps with A* and turns the chain of parents into a list of cells.
 * `FindPath` settles whose cells are open to the mover and starts a new search number; `FindWay`
 * then takes the best node from the queue again and again, and `Expand` opens its neighbours until
 * one of them is the goal. Parents lead from the goal back to the start, so the cells are written
 * backwards and reversed at the end. Nodes and queue are shared by all searches of one object, so
 * searches must not overlap.
 */
#include "battle/pvp/grid/AStarPath.h"

#include <algorithm>
#include <cstdlib>

#include "battle/pvp/grid/PVPMap.h"

namespace Orvan {

namespace {

// Step costs in whole numbers, close to the ratio of a square's side to its diagonal, 1 to 1.41.
constexpr int Angle90G = 10;
constexpr int Angle45G = 14;

// Whether a place in the middle of others' squares can't be reached from `start`.
bool IsShutIn(const PVPMap& map, const UserContext& context, PathCell start, PathCell end) {
    // From a neighbouring cell the place is entered directly, so the cells around it don't matter.
    if (std::abs(start.x - end.x) <= 1 && std::abs(start.y - end.y) <= 1) return false;
    for (int x = end.x - 1; x <= end.x + 1; ++x) {
        for (int y = end.y - 1; y <= end.y + 1; ++y) {
            // Looks only at the eight cells around the place. One open cell is enough here, even
            // if the way to it is cut off further out; the search itself finds that out.
            if (PathCell{x, y} != end && map.IsInside(x, y) && map.IsWalkableAt(x, y, context)) return false;
        }
    }
    return true;
}

// -1, 0 or 1 on both axes.
PathCell GetDir(PathCell from, PathCell to) {
    return {(to.x > from.x) - (to.x < from.x), (to.y > from.y) - (to.y < from.y)};
}

} // namespace

bool AStarPath::FindPath(const PVPMap& map, const UserContext& context, PathCell start, PathCell end,
                         std::vector<PathCell>& path) {
    path.clear();
    if (start == end || !map.IsInside(end.x, end.y)) return false;
    // One who has come in or back to life in the middle of another's square stands there as the other: it
    // walks out, and who goes for it comes in, through that square.
    UserContext walker = context;
    // Start and end are swapped on purpose: this asks whether the start is the place shut in.
    if (map.IsInside(start.x, start.y) && IsShutIn(map, context, end, start))
        walker.ID = map.Get(start.x, start.y);
    if (context.TargetId > 0 && IsShutIn(map, context, start, end)) walker.TargetId = map.Get(end.x, end.y);
    // Without this, a search for a shut-in goal would go through every cell it can reach before it
    // failed.
    if (IsShutIn(map, walker, start, end)) return false;
    const auto cells = static_cast<std::size_t>(map.Columns() * map.Rows());
    // A node belongs to this search only if its number equals `mSearch`, so nodes needn't be
    // cleared each time. When the counter wraps to 0, old numbers could match again, so all nodes
    // are reset and counting restarts at 1; 0 stays the mark of a node never met.
    if (mNodes.size() != cells || ++mSearch == 0) {
        mNodes.assign(cells, {});
        mSearch = 1;
    }
    Node& first = map.IsInside(start.x, start.y) ? mNodes[map.Index(start.x, start.y)] : mOutside;
    Node& last = mNodes[map.Index(end.x, end.y)];
    first.x = start.x;
    first.y = start.y;
    first.H = 0;
    last.x = end.x;
    last.y = end.y;
    if (!FindWay(map, walker, first, last)) return false;
    IsPrune ? PrunePath(last, path) : RepairPath(last, path);
    std::reverse(path.begin(), path.end());
    return true;
}

bool AStarPath::FindWay(const PVPMap& map, const UserContext& context, Node& start, Node& end) {
    m_sortOpenList.Clear();
    Open(start, nullptr, 0);
    while (m_sortOpenList.Count() > 0) {
        Node& node = *m_sortOpenList.Top();
        m_sortOpenList.Pop();
        // A node that got cheaper while waiting is in the queue twice. The first time it comes out
        // closes it, and the second is skipped here.
        if (!node.isOpen) continue; // waited twice
        node.isOpen = false;
        if (Expand(map, context, node, end)) return true;
    }
    return false;
}

bool AStarPath::Expand(const PVPMap& map, const UserContext& context, Node& node, Node& end) {
    for (int x = node.x - 1; x <= node.x + 1; ++x) {
        for (int y = node.y - 1; y <= node.y + 1; ++y) {
            if (!map.IsInside(x, y)) continue;
            Node& next = mNodes[map.Index(x, y)];
            const bool isMet = next.search == mSearch;
            if (isMet && !next.isOpen) continue; // done, like the node itself
            // Tested before `IsWalkableAt`, which is why a goal on somebody's cell can still be
            // reached.
            if (&next == &end) {
                end.parent = &node;
                return true;
            }
            const int G = node.G + (x == node.x || y == node.y ? Angle90G : Angle45G);
            if (isMet) {
                if (G < next.G) Open(next, &node, G);
            } else if (map.IsWalkableAt(x, y, context)) {
                next.x = x;
                next.y = y;
                // A diagonal step costs 14 but lowers this estimate by up to 20. It can therefore
                // overrate what is left, and the way found isn't always the cheapest.
                next.H = Angle90G * (std::abs(x - end.x) + std::abs(y - end.y));
                Open(next, &node, G);
            }
        }
    }
    return false;
}

void AStarPath::Open(Node& node, const Node* parent, int G) {
    node.parent = parent;
    node.G = G;
    node.search = mSearch;
    node.isOpen = true;
    m_sortOpenList.Push(&node);
}

// The cell before the start is never a turning point.
void AStarPath::RepairPath(const Node& end, std::vector<PathCell>& path) {
    // The way (0,0), (1,0), (2,0), (3,1), (4,2) changes direction once, at (2,0), and comes out as
    // (0,0), (2,0), (4,2) after the reversal.
    PathCell current{end.x, end.y}, direction;
    path.push_back(current);
    for (const Node* node = end.parent; node; node = node->parent) {
        const PathCell next{node->x, node->y};
        const PathCell turned = GetDir(current, next);
        // Comes before the test for the start: if the goal's parent is the start, only the
        // direction is set and the goal stays alone in the path.
        if (node == end.parent) {
            direction = turned;
        } else if (!node->parent) {
            path.push_back(next);
        } else if (turned != direction) {
            path.push_back(current);
            direction = turned;
        }
        current = next;
    }
}

// Leaves out the corners of diagonal steps.
void AStarPath::PrunePath(const Node& end, std::vector<PathCell>& path) {
    path.push_back({end.x, end.y});
    for (const Node* node = end.parent; node; node = node->parent) {
        const PathCell last = path.back();
        // Compares with the last cell kept. For (0,0), (1,0), (1,1) the parent of (1,0) lies
        // diagonal to (1,1), so (1,0) is dropped. The start has no parent and is always kept.
        const bool isCorner = node->parent && std::abs(node->parent->x - last.x) == 1 &&
                              std::abs(node->parent->y - last.y) == 1;
        if (!isCorner) path.push_back({node->x, node->y});
    }
}

} // namespace Orvan
