#pragma once

#include <vector>

#include "core/util/PriorityQueue.h"

namespace Orvan {

class PVPMap;

// Who moves, and towards whom: the cells of both are open to the mover.
struct UserContext {
    int ID = 0;
    int TargetId = 0;
};

// A cell of a path.
struct PathCell {
    int x = 0;
    int y = 0;

    bool operator==(const PathCell&) const = default;
};

// Finds ways over a grid. Which of several ways comes out is part of a fight's rules: the costs, the order
// of the neighbours and of equal cells in the queue, and the stop at first sight of the goal.
class AStarPath {
public:
    static inline bool IsPrune = false; // the other form of the result

    // Gives the start, the turning points and the goal; the goal alone when it lies next to the start. False
    // and an empty path when there is no way. The goal itself may be taken by anybody.
    bool FindPath(const PVPMap& map, const UserContext& context, PathCell start, PathCell end,
                  std::vector<PathCell>& path);

private:
    struct Node {
        int x = 0;
        int y = 0;
        int G = 0; // cost from the start
        int H = 0; // estimate to the end
        const Node* parent = nullptr;
        unsigned search = 0; // in which the node was met last
        bool isOpen = false;

        int AllLen() const { return G + H; }
        int CompareTo(const Node& other) const {
            return (AllLen() < other.AllLen()) - (AllLen() > other.AllLen());
        }
    };

    bool FindWay(const PVPMap& map, const UserContext& context, Node& start, Node& end);
    bool Expand(const PVPMap& map, const UserContext& context, Node& node, Node& end); // true at the goal
    void Open(Node& node, const Node* parent, int G);
    static void RepairPath(const Node& end, std::vector<PathCell>& path);
    static void PrunePath(const Node& end, std::vector<PathCell>& path);

    std::vector<Node> mNodes; // one a cell
    Node mOutside;            // the start when it lies outside the grid
    unsigned mSearch = 0;
    PriorityQueue<Node*> m_sortOpenList{64}; // a node's rank may change while it waits
};

} // namespace Orvan
