#pragma once

#include <algorithm>
#include <map>

#include "engine/SceneObject.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

// What a list shows, as its fill function has been told, and whether that is right.
class ShownRows {
public:
    struct Rule {
        int count;             // of the data
        int pool;              // most objects that the list may have
        bool isAcross = false; // a horizontal list
        bool isEndless = false;
        float spacing = 0;
    };

    void Fill(SceneObject* cell, int index) { mIndices[cell->InstanceId()] = {cell, index}; }

    // Of the rows under the viewport, in the order in which they are seen.
    std::vector<int> Seen(const Transform& viewport, const Rule& rule) const {
        std::vector<int> indices;
        for (const Row& row : RowsIn(viewport, rule))
            indices.push_back(row.index);
        return indices;
    }

    // Empty when the rows under the viewport are an unbroken range, each of them once, that leaves no room
    // free but beyond the ends of the data, and when there are no more objects than allowed.
    std::string Fault(const Transform& viewport, const Rule& rule) const {
        const std::vector<Row> rows = RowsIn(viewport, rule);
        if (static_cast<int>(Objects()) > rule.pool) return std::to_string(Objects()) + " objects";
        if (rows.empty()) return rule.count == 0 ? "" : "nothing is seen";
        const float length = rule.isAcross ? viewport.RectSize().x : viewport.RectSize().y;
        const float room = rule.spacing + 0.5f;
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const int index = rows[i].index;
            if (index < 0 || index >= rule.count) return "row " + std::to_string(index) + " has no data";
            if (i == 0) continue;
            const bool isNext = index == rows[i - 1].index + 1 ||
                                (rule.isEndless && index == 0 && rows[i - 1].index == rule.count - 1);
            if (!isNext)
                return "row " + std::to_string(index) + " follows row " + std::to_string(rows[i - 1].index);
            if (rows[i].start != rows[i - 1].start && std::abs(rows[i].start - rows[i - 1].end) > room)
                return "row " + std::to_string(index) + " is not beside the one before";
        }
        if (rows.front().start > room && (rows.front().index > 0 || rule.isEndless))
            return "the start is free";
        if (rows.back().end < length - room && (rows.back().index < rule.count - 1 || rule.isEndless))
            return "the end is free";
        return "";
    }

    std::size_t Objects() const { // that exist, seen or not
        return static_cast<std::size_t>(
            std::count_if(mIndices.begin(), mIndices.end(),
                          [](const auto& entry) { return static_cast<bool>(entry.second.first); }));
    }

private:
    struct Row {
        float start, end; // from the viewport's first edge
        float beside;     // place in its line
        int index;
    };

    std::vector<Row> RowsIn(const Transform& viewport, const Rule& rule) const {
        const Rect view = UiSpace::Local(viewport);
        std::vector<Row> rows;
        for (const auto& [id, cell] : mIndices) {
            if (!cell.first || !cell.first->ActiveInHierarchy()) continue;
            const std::array<Vec3, 4> corners = UiSpace::Corners(cell.first->GetTransform());
            const Vec3 low = viewport.ToLocal(corners[0]), high = viewport.ToLocal(corners[2]);
            const Row row = rule.isAcross
                                ? Row{low.x - view.x, high.x - view.x, -high.y, cell.second}
                                : Row{view.YMax() - high.y, view.YMax() - low.y, low.x, cell.second};
            const float length = rule.isAcross ? view.width : view.height;
            if (row.end > 0.5f && row.start < length - 0.5f) rows.push_back(row);
        }
        std::sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) {
            return std::abs(a.start - b.start) > 0.5f ? a.start < b.start : a.beside < b.beside;
        });
        return rows;
    }

    std::map<int, std::pair<Ref<SceneObject>, int>> mIndices; // by the cell's id
};

} // namespace Orvan
