#include "ui/widgets/lists/PivrowRect.h"

#include <algorithm>

#include "base/Finally.h"
#include "core/log/Logger.h"
#include "engine/EngineTime.h"
#include "engine/ui/LayoutGroup.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/LuaComponent.h"

namespace Orvan {

ORVAN_DEFINE(PivrowRect)
ORVAN_DEFINE(PivrowHorizontalRect)
ORVAN_DEFINE(PivrowVerticalRect)

namespace {

constexpr int kMostSteps = 1000; // of a refilled list until it rests

} // namespace

void PivrowRect::Describe(TypeInfo& type) {
    type.Field("threshold", &PivrowRect::threshold)
        .Field("reverseDirection", &PivrowRect::reverseDirection)
        .Field("rubberScale", &PivrowRect::rubberScale)
        .Field("ItemSize", &PivrowRect::ItemSize);
}

void PivrowRect::OnObjectStart() {
    const GridLayoutGroup* grid = Grid();
    const GridConstraint wanted =
        Direction() == Axis::Horizontal ? GridConstraint::FixedRowCount : GridConstraint::FixedColumnCount;
    if (grid && grid->constraint != wanted)
        Logger::LogError("[PivrowHorizontalRect] unsupported GridLayoutGroup constraint");
}

void PivrowRect::OnObjectDestroyed() {
    ClearLuafunction();
    // Idle cells still carry what the view's scripts have put on them.
    if (!prefabName.empty()) ModelPoolMgr::Instance().Clear(prefabName);
}

void PivrowRect::Set(const std::string& path, OnInit init, OnFill fill, Component* newContent) {
    if (!prefabName.empty() && prefabName != path) { // the present cells are of the former template
        const int count = totalCount;
        ClearCells();
        totalCount = count;
        ModelPoolMgr::Instance().Clear(prefabName);
    }
    prefabName = path;
    _onInit = std::move(init);
    _onFill = std::move(fill);
    content = As<Transform>(newContent);
    m_ContentSpacing = -1;
    m_ContentConstraintCount = 0;
}

void PivrowRect::ClearLuafunction() {
    _onInit = nullptr;
    _onFill = nullptr;
}

LayoutSize PivrowRect::GetLayoutSize(Axis axis) const {
    return {-1, -1, axis == Axis::Horizontal ? flexibleWidth : -1};
}

GridLayoutGroup* PivrowRect::Grid() const {
    return content ? content->GetComponent<GridLayoutGroup>() : nullptr;
}

int PivrowRect::CellsPerLine() {
    if (m_ContentConstraintCount > 0) return m_ContentConstraintCount;
    const GridLayoutGroup* grid = Grid();
    if (grid && grid->constraint == GridConstraint::Flexible)
        Logger::LogWarning("[PivrowRect] Flexible not supported yet");
    return m_ContentConstraintCount = grid ? std::max(1, grid->constraintCount) : 1;
}

float PivrowRect::Spacing() {
    if (m_ContentSpacing != -1) return m_ContentSpacing;
    const auto* line = content->GetComponent<LinearLayoutGroup>();
    const GridLayoutGroup* grid = Grid();
    return m_ContentSpacing = grid ? Along(grid->spacing, Direction()) : line ? line->spacing : 0;
}

float PivrowRect::GetSize(const Transform& cell) {
    const GridLayoutGroup* grid = Grid();
    const float size = grid ? Along(grid->cellSize, Direction()) : Layout::PreferredSize(cell, Direction());
    // A cell that asks for nothing keeps the size that it has.
    return Spacing() + (size > 0 ? size : Along(cell.RectSize(), Direction()));
}

Transform* PivrowRect::AddCell() {
    SceneObject* cell = ModelPoolMgr::Instance().LoadSync(prefabName, ResourceRefType::LookScrollRect);
    if (!cell) return nullptr;
    cell->GetTransform().SetParent(content.get(), false);
    cell->SetActive(true);
    const Ref<Transform> place = &cell->GetTransform();
    // A cell from the pool may have its script already.
    if (const OnInit init = _onInit; init && !cell->GetComponent<LuaComponent>()) init(cell);
    return place.get();
}

void PivrowRect::Fill(Transform& cell, int index) {
    if (const OnFill fill = _onFill) fill(&cell.GetSceneObject(), index);
}

void PivrowRect::Return(Transform& cell) {
    cell.SetParent(nullptr, false);
    ModelPoolMgr::Instance().UnLoad(&cell.GetSceneObject());
}

void PivrowRect::RefillCells(int start) {
    if (IsDragging() || !content) return;
    mNextStart.reset();
    if (mIsUpdating) { // a cell that is being filled asks for it
        mNextStart = start;
        return;
    }
    StopMovement();
    if (reverseDirection) start = totalCount - start;
    if (IsBounded()) start = std::clamp(start, 0, totalCount);
    itemTypeStart = LineStart(start);
    FillPresent();
    Along(content->AddRect().anchoredPosition, Direction()) = 0;
    if (std::exchange(_isFirstSetData, false) || !IsActiveAndEnabled()) return;
    Layout::Rebuild(*content);
    for (int step = 0; step <= kMostSteps; ++step) {
        OnLateFrameUpdate();
        if (IsDragging() || IsAtRest(CalculateOffset({0, 0})) || EngineTime::UnscaledDeltaTime() <= 0) return;
    }
}

void PivrowRect::RefreshCells() {
    if (!content) return;
    mIsToRefresh = mIsUpdating || !IsActiveAndEnabled();
    if (mIsToRefresh) return;
    // All data that have been seen may be gone: the list goes on from the last line.
    if (IsBounded() && itemTypeStart >= totalCount) itemTypeStart = LineStart(std::max(totalCount - 1, 0));
    FillPresent();
}

// Lines are whole, or the way back would not lead to the first cell.
int PivrowRect::LineStart(int index) {
    const int line = CellsPerLine(), over = index % line;
    return index - (over < 0 ? over + line : over);
}

void PivrowRect::OnFrameUpdate() {
    if (std::exchange(mIsToRefresh, false)) RefreshCells();
    if (mNextStart) RefillCells(*mNextStart);
}

void PivrowRect::FillPresent() {
    mIsUpdating = true;
    const Finally updated{[this] { mIsUpdating = false; }};
    itemTypeEnd = itemTypeStart;
    for (int i = 0; i < content->ChildCount();) {
        Transform* cell = content->Child(i);
        if (cell && IsBounded() && itemTypeEnd >= totalCount) {
            Return(*cell);
            continue;
        }
        if (cell) Fill(*cell, itemTypeEnd++);
        ++i;
    }
}

void PivrowRect::ClearCells() {
    itemTypeStart = itemTypeEnd = totalCount = 0;
    for (int i = content ? content->ChildCount() : 0; i-- > 0;)
        if (Transform* cell = content->Child(i)) Return(*cell);
}

void PivrowRect::UpdateBounds() {
    Measure();
    // Cells come and go by their places, so not before the layout has run. Filling one may lead here again.
    if (!content || mIsUpdating) return;
    mIsUpdating = true;
    const Finally updated{[this] { mIsUpdating = false; }};
    for (int step = 0; m_HasRebuiltLayout && step < kMostSteps && UpdateItems(); ++step) {
        Layout::Rebuild(*content);
        Measure();
    }
    // Another part of the data may lie in the same place.
    const std::array part{itemTypeStart, itemTypeEnd, totalCount};
    if (std::exchange(mToldPart, part) != part) TellPosition();
}

bool PivrowRect::UpdateItems() {
    const Rect &view = m_ViewBounds, &cells = m_ContentBounds;
    const bool isUpright = Direction() == Axis::Vertical;
    // How far the cells reach beyond the viewport.
    const float atStart = isUpright ? cells.YMax() - view.YMax() : view.x - cells.x;
    const float atEnd = isUpright ? view.y - cells.y : cells.XMax() - view.XMax();
    const float least = isUpright ? 1 : 0;
    const auto grow = [this](float size) {
        threshold = std::max(threshold, size * 1.1f); // or it would go at once
        return size > 0;
    };
    bool isChanged = false;
    if (atEnd < least) {
        isChanged = grow(NewItemAtEnd());
    } else if (atEnd > threshold) {
        isChanged = DeleteItemAtEnd() > 0;
    }
    if (atStart < least) {
        isChanged |= grow(NewItemAtStart());
    } else if (atStart > threshold) {
        isChanged |= DeleteItemAtStart() > 0;
    }
    return isChanged;
}

void PivrowRect::KeepPlace(float shift) {
    const Vec2 by = Direction() == Axis::Horizontal ? Vec2{-shift, 0} : Vec2{0, shift};
    content->AddRect().anchoredPosition += by;
    CarryDrag(by);
}

float PivrowRect::NewItemAtEnd() {
    float size = 0;
    const int line = CellsPerLine();
    for (int missing = line - content->ChildCount() % line; missing > 0; --missing) {
        Transform* cell = IsBounded() && itemTypeEnd >= totalCount ? nullptr : AddCell();
        if (!cell) break;
        Fill(*cell, itemTypeEnd++);
        size = std::max(size, GetSize(*cell));
    }
    if (reverseDirection) KeepPlace(-size);
    return size;
}

float PivrowRect::NewItemAtStart() {
    const int line = CellsPerLine();
    if (IsBounded() && itemTypeStart < line) return 0;
    float size = 0;
    for (int i = 0; i < line; ++i) {
        Transform* cell = AddCell();
        if (!cell) break;
        cell->SetAsFirst();
        Fill(*cell, --itemTypeStart);
        size = std::max(size, GetSize(*cell));
    }
    if (!reverseDirection) KeepPlace(size);
    return size;
}

float PivrowRect::DeleteItemAtEnd() {
    const int line = CellsPerLine();
    if (IsBounded() && itemTypeStart < line) return 0; // the first line is seen
    float size = 0;
    for (int i = 0; i < line && content->ChildCount() > 0; ++i) {
        Transform* cell = content->Child(content->ChildCount() - 1);
        if (!cell) break;
        size = std::max(size, GetSize(*cell));
        Return(*cell);
        if (--itemTypeEnd % line == 0) break;
    }
    if (reverseDirection) KeepPlace(size);
    return size;
}

float PivrowRect::DeleteItemAtStart() {
    if (IsBounded() && itemTypeEnd >= totalCount - 1) return 0; // the last cell is seen
    float size = 0;
    for (int i = 0; i < CellsPerLine() && content->ChildCount() > 0; ++i) {
        Transform* cell = content->Child(0);
        if (!cell) break;
        size = std::max(size, GetSize(*cell));
        Return(*cell);
        ++itemTypeStart;
    }
    if (!reverseDirection) KeepPlace(-size);
    return size;
}

// While all data have their cells, they may be too few to fill the viewport.
Rect PivrowRect::HeldBounds() const {
    const bool isAll = IsBounded() && itemTypeStart <= 0 && itemTypeEnd >= totalCount;
    return isAll || IsDragging() ? Padded(m_ContentBounds) : m_ContentBounds;
}

float PivrowRect::Stretch(float offset, Axis axis) const {
    return RubberDelta(offset, Along(m_ViewBounds.Size(), axis)) * rubberScale;
}

float PivrowRect::HandleSize(Axis axis, float offset) const {
    const float size = Along(m_ContentBounds.Size(), axis);
    if (size <= 0 || totalCount < 1) return 1;
    const float seen = (Along(m_ViewBounds.Size(), axis) - std::abs(offset)) / size;
    return Clamp01(seen * static_cast<float>(itemTypeEnd - itemTypeStart) / static_cast<float>(totalCount));
}

// The length of all data, were their cells as large as those that are there, and how much of it lies before
// the viewport.
std::optional<PivrowRect::Way> PivrowRect::Estimate(Axis axis) const {
    const int cells = itemTypeEnd - itemTypeStart;
    if (totalCount < 1 || cells < 1) return {};
    const float pitch = Along(m_ContentBounds.Size(), axis) / static_cast<float>(cells);
    const float before = pitch * static_cast<float>(itemTypeStart);
    return Way{pitch * static_cast<float>(totalCount) - Along(m_ViewBounds.Size(), axis),
               before + (axis == Axis::Horizontal ? m_ViewBounds.x - m_ContentBounds.x
                                                  : m_ContentBounds.YMax() - m_ViewBounds.YMax())};
}

float PivrowRect::GetNormalizedPosition(Axis axis) {
    UpdateBounds();
    const std::optional<Way> way = Estimate(axis);
    if (!way) return 0.5f;
    return way->length > 0 ? way->passed / way->length : way->passed > 0 ? 1 : 0;
}

void PivrowRect::SetNormalizedPosition(float value, Axis axis) {
    if (!content) return;
    EnsureLayout();
    UpdateBounds();
    const std::optional<Way> way = Estimate(axis);
    if (!way) return;
    const float move = value * way->length - way->passed;
    if (!(std::abs(move) > kRounding)) return;
    Along(content->AddRect().anchoredPosition, axis) += axis == Axis::Horizontal ? -move : move;
    Along(velocity, axis) = 0;
    TellPosition();
    UpdateBounds();
}

} // namespace Orvan
