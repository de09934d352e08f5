#pragma once

#include "engine/Component.h"

namespace Orvan {

// The camera of the exploration map: follows the player's role, and the finger while the role stands.
class ExplorTargetCam : public Behaviour {
    ORVAN_TYPE(ExplorTargetCam, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> Target;
    float UpLimit = 0, DownLimit = 0; // range of the camera's z; the first is the lower end
    float CamMoveSpeed = 0.06f;       // for each pixel of a drag
    float OffsetUnit = 11.25f;        // widening of the x range on screens narrower than 16:9

    void Init(SceneObject* target, const Vec3& p, const Vec3& e); // follows from there; null: no more
    void Exit();
    float GetLeftLimit() const { return leftLimit; }
    void SetLeftLimit(float value);
    float GetRightLimit() const { return rightLimit; }
    void SetRightLimit(float value);
    static bool IsPointerOverGameObject(const Vec2& screenPosition); // over the UI

private:
    void OnFrameUpdate() override;
    void CheckLitmit();
    void Drag();
    float ClampX(float x) const;

    float leftLimit = 0, rightLimit = 0;
    bool isInit = false;
    Vec3 Pos;                     // offset from the role in x, fixed height and depth
    Vec3 PivotPos, LastTargetPos; // of the role
    std::optional<Vec2> DragOri;  // the finger's last place in a drag
};

} // namespace Orvan
