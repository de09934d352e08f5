#pragma once

#include "base/SlotMap.h"
#include "battle/pve/views/IBattleViews.h"

namespace Orvan {

// Stands in for all views: shows nothing, but answers what the rules wait for. Energy arrives at once, points
// are the entities' own places.
class HeadlessViews : public IBattleViews {
public:
    void AddEntity(AttributeEntity& entity) override;
    void SafeDeleteEntity(AttributeEntity& entity) override;
    bool ContainKey(int id) const override { return mEntities.Contains(id); }
    void OnFrame(AttributeEntity& entity) override; // fades ground areas in and out
    void Clear() override;
    Vec3 GetPoint(eHangingPoint::Key point, const AttributeEntity& entity) const override;
    int ShowBubble(const BattleBubbleData&) override { return ++mItems; }
    int ShowLifeLink(AttributeEntity&) override { return ++mItems; }

private:
    SlotMap<int, Ref<AttributeEntity>> mEntities;
    int mItems = 0;
};

} // namespace Orvan
