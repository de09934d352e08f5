#pragma once

#include "battle/view/pvp/PVPRenderBase.h"

namespace Orvan {

struct BubbleUnit;

// The views of the PVP battle, by the ids of their entities.
class PVPRenders {
public:
    PVPRenderBase* Add(PVPEntity& attr, PVPDatas& datas); // in place of an earlier one
    void Remove(const PVPEntity& attr);
    PVPRenderBase* Get(int id) const; // null when there is none
    bool ContainsById(int id) const { return Get(id) != nullptr; }
    void OnUpdate(PVPEntity& attr, PVPDatas& datas); // once a rendered frame
    void Clear();
    void SetDefaultCapacity(int size) { mPool.SetDefaultCapacity(size); }

    // A hanging point of a hero's view (`eHangingPoint`), or null.
    Transform* GetPointTrans(int targetId, int point) const;
    // Its place; without it the target's own, or the owner's. The origin when there is none either.
    Vec3 GetPoint(int targetId, int point) const;
    Vec3 GetPointForEffect(const PVPEntity* owner, int targetId, int point) const;
    Vec3 GetPointEuler(int targetId, int point) const; // zero without it
    Vec3 GetTipTextPoint(int targetId) const;          // a little beside the top, drawn anew each time
    void ShowDamageTip(PVPEntity& attr, int damage, eDamageTextType type,
                       std::shared_ptr<ISkillAdpator> sourceSkill) const;

    static void GenBubble(PVPEntity& hero, const BubbleUnit& unit); // until it ends, or the hero dies
    static void ShowRedUIItem();                                    // until the battle is cleared

    void PauseAllRender(bool isPause);
    void AddPause(PVPRenderBase& view); // until `ClearPause`
    void ClearPause();

private:
    PVPRenderBase* AddObject(PVPEntity& attr);

    GOMonoPool mPool; // only makes the views
    SlotMap<int, Ref<PVPRenderBase>> mDatas;
    std::vector<std::shared_ptr<PauseRecorder>> SkillPauseRecorders;
};

} // namespace Orvan
