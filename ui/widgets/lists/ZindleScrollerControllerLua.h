#pragma once

#include "ui/widgets/lists/ZindleScroller.h"

namespace Orvan {

// Fills a scroller from scripts, with cells that are all of one template and one size.
class ZindleScrollerControllerLua : public IZindleScrollerDelegate {
public:
    using OnInit = std::function<void(SceneObject* cell)>; // once for each object
    using OnFill =
        std::function<void(SceneObject* cell, int dataIndex, int cellIndex)>; // whenever it shows data
    using OnAdjustPos = std::function<void(SceneObject* cell, float value)>;

    // Takes the scroller over from any other controller.
    ZindleScrollerControllerLua(ZindleScroller& target, std::string resPath, OnInit init, OnFill fill);

    void SetData(int count);
    void JumpToIndex(int index) { _target->JumpToDataIndex(index); }
    // After every movement each cell gets a value by its distance from the middle, from `min` there to `max`.
    void SetAdjustPosCall(OnAdjustPos call, float min, float max);
    void Clear(); // lets all functions go

    int GetNumberOfCells(ZindleScroller&) override { return Count; }
    float GetCellViewSize(ZindleScroller&, int) override { return CellSize; }
    ZindleScrollerCellView* GetCellView(ZindleScroller& scroller, int dataIndex, int cellIndex) override;

private:
    Ref<ZindleScroller> _target;
    std::string ResPath;
    OnInit _onInitFunc;
    OnFill _onFillFunc;
    OnAdjustPos _onAdjustPosFunc;
    float CellSize;
    int Count = 0;
    float _adjustPosMin = 0, _adjustPosMax = 0;
};

} // namespace Orvan
