#pragma once

#include "engine/ui/PointerData.h"

namespace Orvan {

class LuaPanel;
class ScrollRectEx;
class Tween;

// A drawer: makes a horizontal scroll view rest with its left or with its right panel in sight. Views and
// objects can be kept on either panel, or on an element that glides between two places of its own.
class StickOnBorder : public Behaviour, public IDragHandler, public IScrollHandler {
    ORVAN_TYPE(StickOnBorder, Behaviour)
    static void Describe(TypeInfo& type);

public:
    enum class eDirection { Left, Right };

    bool IsCanDrag = true;
    bool IsSetToAdjustSize = false; // both panels get the view's size
    Ref<Transform> ContentMid, ContentRight, ContentLeft;
    float FullDuration = 0.5f;                         // seconds of the longest glide
    float MinDuration = 0.2f, NearMinDuration = 0.05f; // of the shortest ones, there and back
    Vec3 PosLeft{-86, 0, 0}, PosRight{102, 0, 0}; // of the element in the middle; x follows the view's width

    // Before the drawer is first shown they decide where it begins.
    void SetToLeft() { Go(eDirection::Left, 0); }
    void SetToRight() { Go(eDirection::Right, 0); }
    void MoveToLeft() { Go(eDirection::Left, FullDuration * 0.5f); }
    void MoveToRight() { Go(eDirection::Right, FullDuration * 0.5f); }

    void AddRightSync(const LuaPanel& panel);
    void AddLeftSync(const LuaPanel& panel);
    void AddMidSync(SceneObject& object);
    void RemoveRightSync(const LuaPanel& panel);
    void RemoveLeftSync(const LuaPanel& panel);
    void RemoveMidSync(SceneObject& object);

    // At the end of a move they get the side, 0 or 1.
    void AddEndDragCall(const ScriptFunction& call) { EndCallback.push_back(call); }
    void AddBeginDragCall(const ScriptFunction& call) { BeginCallback.push_back(call); }
    void RemoveEndDragCall(const ScriptFunction& call);
    void RemoveBeginDragCall(const ScriptFunction& call);

    void OnBeginDrag(PointerData& data) override;
    void OnDrag(PointerData& data) override;
    void OnEndDrag(PointerData& data) override;
    void OnScroll(PointerData&) override { Decide(); }

protected:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnFrameUpdate() override; // follows the size of its view and of the window
    void OnObjectDisabled() override { _isNeedSyncPos = false; }
    void OnObjectDestroyed() override;

private:
    using Followers = std::vector<Ref<Transform>>;
    using Calls = std::vector<ScriptFunction>;

    void Fit(); // the content and the panels, to the view
    void Go(eDirection side, float seconds);
    void EndDrag();
    void Decide(); // where to go after a drag
    void Glide(eDirection side, float seconds);
    void StopGlide();
    void CallBegin();
    void Sync();
    float Position() const;                  // of the content
    float PositionAt(eDirection side) const; // with that side in sight

    Ref<ScrollRectEx> Scv;
    Ref<Transform> Content;
    Followers ListRectRightSync, ListRectLeftSync, ListRectMidSync;
    Calls EndCallback, BeginCallback;
    Vec2 mSize;       // of the view that all fits
    Vec2 mWindow;     // its size in the last frame
    int Offset = 100; // from one side to the other
    Ref<Tween> _tweenMove;
    bool mIsDragged = false;
    float _startPos = 0;                         // of the drag
    eDirection LastDirection = eDirection::Left; // where the last glide went
    bool mIsWaiting = false;                     // to go there as soon as it is shown
    bool _isNeedSyncPos = true;
    bool _isCanCallBengin = true;
};

} // namespace Orvan
