#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/PointerData.h"

namespace Orvan {

class CircleLoopItemBase;

// A wheel of items that fingers turn. It comes to rest with one of them at a mark. There may be more data
// than items: as it turns, the items around the mark take the next entries.
class CircleLoop : public SBehaviour {
    ORVAN_TYPE(CircleLoop, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    // How it comes to rest
    float AccelerationRate = 0.1f;
    float LerpRate = 0.6f;
    float DragDeltaRate = 200;
    float DragDeltaAngleRate = 5; // degrees of throw for a pixel of the finger's last movement

    Ref<SceneObject> ItemBase; // the items' template
    Ref<SceneObject> drag;     // takes drags, too; or empty
    Ref<Transform> circle;     // is turned: its own object or one above it
    Ref<Transform> Pivot;      // the mark
    bool HideNotNear = true;
    int ItemNum = 20;     // 5 at least
    int CheckNearNum = 3; // the nearest item and those beside it, counted to one side
    float R = 390;
    int SelectNum = 12; // entries of data
    float DragX = 0, DragY = 1;
    float AutoMoveTime = 0.5f; // not used
    float JudgeDis = 0.35f;    // from the mark, in the scene: within it an item is selected

    ScriptFunction OnChangeSelect, OnResetItemIndex, OnNearSelect, OnTweenCompelete;

    void Init(); // makes the items, in place of earlier ones
    int GetIndex() const;
    void SelecIndex(int index);  // the selected item takes this entry; before `Init`: as soon as there is one
    void MoveToIndex(int index); // turns until the entry is selected
    SceneObject* GetSelect() const;
    SceneObject* GetOldSelect() const; // the nearest to the mark
    float SingleAngle() const { return 360.0f / static_cast<float>(ItemNum); }

    void FixSelectIndex(); // finds out what is selected
    void OnPointerDown(PointerData&) { _isStopAtNextFrame = true; }
    void OnDragCircleBegin(PointerData& data);
    void OnDragCircle(PointerData& data);
    void OnDragCircleEnd(PointerData& data);

private:
    friend class CircleLoopItemBase;
    using Item = CircleLoopItemBase;

    void DestroyMono() override;
    void OnFrameUpdate() override;
    void OnObjectDisabled() override;
    void OnApplicationFocus(bool focused) override;

    void AddItem(int slot);
    void Bind(SceneObject& object);
    void Turn(const Vec3& euler);
    float Snap(float angle) const; // to the nearest item
    Item& At(int slot) const;      // counted round
    void ShowDataAround(Item& center);
    void SetData(Item& item, int index) const;
    void ShowNear();

    std::vector<Ref<Item>> Items; // clockwise
    Ref<Item> Select, OldSelect;
    std::optional<int> mWanted; // entry, before there were items
    bool _isDragging = false, _isNeedCallOnComplete = false, _isStopAtNextFrame = false, isInit = false;
    int mFinger = 0; // the last one that has begun to drag: two would turn it to and fro
    Vec2 OriPos;     // where it began
    Vec3 CircleEuler, DragBeginEuler, targetEuler;
    Vec3 mFirstEuler; // with the first item at the mark
    float CurAccelerationRate = 0;
};

class CircleLoopItemBase : public SBehaviour {
    ORVAN_TYPE(CircleLoopItemBase, SBehaviour)

public:
    int SelectIndex = 0; // of its data
    int GoIndex = 0;     // its place on the wheel
    Ref<CircleLoop> parent;

    void OnClick(PointerData& data);
};

} // namespace Orvan
