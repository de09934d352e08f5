/*
 * Declares the ground area and the singleton that holds it. Place, size and colour travel in
 * CastAreaData, while shape and on/off state are kept in the item itself, so the two can be set in
 * either order.
 */
#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/types/Bullet.h"
#include "core/Singleton.h"
#include "engine/assets/Material.h"

namespace Orvan {

struct CastAreaData {
    Vec3 CurPos, CurScale;
    // False by default, so an item taken with empty data stays hidden until Drag.
    bool IsActive = false;
    Color Col;
};

// An area on the ground. Only circles and rectangles can be seen.
class CastAreaItem : public UIPoolableBase<CastAreaData> {
    ORVAN_TYPE(CastAreaItem, UIPoolBase)

public:
    static constexpr const char* ASSET_PATH = "Battle/Pendant/skill_area.prefab";

    void SetActive(bool isActive, eRangeType type);

protected:
    std::string MainAsset() const override { return ASSET_PATH; }
    bool IsUI() const override { return false; }
    void InitBody() override;
    void OnRefresh() override;

private:
    void ShowShape();

    Ref<Material> _matCircle, _matRect;
    Ref<SceneObject> circleObj, rectObj;
    eRangeType rangeType = eRangeType::Circle;
    // True from the start: a Drag without an earlier Active shows a circle.
    bool mIsActive = true;
};

// The one of a battle.
class CastAreaMgr : public QSingleton<CastAreaMgr> {
    ORVAN_TYPE(CastAreaMgr, Object)

public:
    void Init(); // takes a hidden one
    void Drag(const Vec3& pos, float scaleX, float scaleY, const Color& col);
    void Active(bool isActive, eRangeType rangeType);

private:
    UIItemRef<CastAreaItem> _comp;
};

} // namespace Orvan
