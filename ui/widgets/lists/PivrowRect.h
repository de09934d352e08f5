#pragma once

#include "ui/widgets/scroll/ScrollView.h"

namespace Orvan {

class GridLayoutGroup;

// A list with only as many cells as its viewport needs, in lines of one or more. Lines that leave the
// viewport give their cells back to the model pool; new ones come at either end. The cells are the children
// of the content, for the data from `itemTypeStart` to before `itemTypeEnd`.
class PivrowRect : public ScrollView {
    ORVAN_TYPE(PivrowRect, ScrollView)
    static void Describe(TypeInfo& type);

public:
    using ScrollView::GetNormalizedPosition;
    using ScrollView::SetNormalizedPosition;
    using OnInit = std::function<void(SceneObject* cell)>;
    using OnFill = std::function<void(SceneObject* cell, int index)>;

    int totalCount = 0;            // of the data; negative: no end in either direction
    float threshold = 100;         // how far outside the viewport a line stays
    bool reverseDirection = false; // grows from its end; data indices to start from count back from there
    float rubberScale = 1;         // of the stretch beyond the ends
    Vec2 ItemSize{100, 100};       // for `MovementType::Center`
    float flexibleWidth = -1;

    // `init` is called once for a cell that no script drives yet, `fill` whenever a cell shows other data.
    void Set(const std::string& path, OnInit init, OnFill fill, Component* content);
    void ClearLuafunction();
    void RefillCells(int start = 0); // begins with this index; nothing during a drag
    void RefreshCells();             // fills those that are there
    void ClearCells();
    int ItemTypeStart() const { return itemTypeStart; }
    int ItemTypeEnd() const { return itemTypeEnd; }

    float GetNormalizedPosition(Axis axis) override; // estimated from the cells that are there
    void SetNormalizedPosition(float value, Axis axis) override;
    void UpdateBounds() override;
    Vec2 itemSize() override { return ItemSize; }
    LayoutSize GetLayoutSize(Axis axis) const override;

protected:
    virtual Axis Direction() const = 0;
    void OnObjectStart() override;
    void OnObjectDestroyed() override;
    void OnFrameUpdate() override;
    Rect HeldBounds() const override;
    float HandleSize(Axis axis, float offset) const override;
    float Stretch(float offset, Axis axis) const override;

private:
    struct Way {
        float length, passed; // that can be scrolled, and has been
    };

    // These four give the size of the line that came or went, 0 for none.
    float NewItemAtEnd();
    float DeleteItemAtEnd();
    float NewItemAtStart();
    float DeleteItemAtStart();
    bool UpdateItems(); // true when lines have come or gone
    void FillPresent(); // from `itemTypeStart` on
    Transform* AddCell();
    void Fill(Transform& cell, int index);
    static void Return(Transform& cell);
    void KeepPlace(float shift); // along the direction in which the list goes on

    std::optional<Way> Estimate(Axis axis) const; // none without data or cells
    bool IsBounded() const { return totalCount >= 0; }
    GridLayoutGroup* Grid() const;
    int CellsPerLine();
    int LineStart(int index); // the first index of its line
    float Spacing();
    float GetSize(const Transform& cell);

    OnInit _onInit;
    OnFill _onFill;
    std::string prefabName;
    int itemTypeStart = 0, itemTypeEnd = 0;
    std::array<int, 3> mToldPart{}; // these two and `totalCount` when the listeners last heard of them
    bool _isFirstSetData = true;
    bool mIsUpdating = false;      // cells come, go or are filled
    std::optional<int> mNextStart; // these two were asked for meanwhile: for the next frame
    bool mIsToRefresh = false;
    float m_ContentSpacing = -1;      // -1: not read yet
    int m_ContentConstraintCount = 0; // likewise 0
};

class PivrowHorizontalRect : public PivrowRect {
    ORVAN_TYPE(PivrowHorizontalRect, PivrowRect)
    Axis Direction() const override { return Axis::Horizontal; }
};

class PivrowVerticalRect : public PivrowRect {
    ORVAN_TYPE(PivrowVerticalRect, PivrowRect)
    Axis Direction() const override { return Axis::Vertical; }
};

} // namespace Orvan
