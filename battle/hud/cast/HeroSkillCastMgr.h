#pragma once

#include "battle/pve/views/IHeroSkillCast.h"
#include "core/Singleton.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

// While it is switched on, a finger on the field moves an area over the ground, and the scripts hear where it
// was lifted.
class HeroSkillCastMgr : public QSingleton<HeroSkillCastMgr>, public IHeroSkillCast {
    ORVAN_TYPE(HeroSkillCastMgr, Object)

public:
    void Init(); // for one battle
    void Clear();
    void OnSelectSkill(float w, float h, eRangeType type) override;
    // The UI stops no finger until one is lifted.
    void SetSelectSkillRange(float w, float h, eRangeType type) override;
    void OnSelectSkillCancel() override;

private:
    bool OnTouchStart(const TouchGesture& gesture);
    bool OnDrag(const TouchGesture& gesture);
    bool OnDragBegin(const TouchGesture&) { return _isCanDrag; }
    bool OnDragEnd(const TouchGesture&) { return _isCanDrag; }
    bool OnTouchEnd(const TouchGesture& gesture);
    void ShowArea(const Vec3& place) const;

    TouchMgr::LayerPtr _layer;
    bool _isCanDrag = false;
    float width = 0, height = 0;
    eRangeType rangeType = eRangeType::Circle;
};

} // namespace Orvan
