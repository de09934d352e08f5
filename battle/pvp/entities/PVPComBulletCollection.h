#pragma once

#include <vector>

#include "battle/pvp/entities/PVPComponents.h"

namespace Orvan {

class Buff;
class PVPEntityEffect;

// A bullet in store.
struct BulletUnit {
    int bullectId = 0;
    Ref<PVPEntityEffect> FxEntity; // shows it; null without a watcher
    int DeleteFrame = 0;
    std::vector<std::shared_ptr<Buff>> buffList; // spread to allies as long as it is there

    void CheckAddBuff(PVPEntity& owner, PVPDatas& datas);
    void CheckRemoveBuff();
};

// Bullets that a hero gathers around itself before it throws them.
class PVPComBulletCollection : public ComUpdateBase {
    ORVAN_TYPE(PVPComBulletCollection, ComUpdateBase)

public:
    int AddBulletIndex = 0; // of the skill step that adds bullets

    void AddBullet(int fxId, int bulletId, float liveTime, PVPEntity& entity, PVPDatas& datas,
                   const PVPSkillRef& skill);
    // All at the skill's first target; without one they are lost.
    void ThrowCollection(PVPEntity& entity, PVPSkillBase& skillBase, PVPDatas& datas);
    int GetBulletCount() const { return static_cast<int>(mBulletCollection.size()); }
    void Clear(); // the buffs that they have spread stay

    void Update(AttributeBase& data, int now, IBattleData& datas) override;

private:
    void CheckDeleteCollection(int now);
    void UpdateCollectionPos(const PVPEntity& entity);
    static Vec3 GetPosOffSet(int index);

    std::vector<BulletUnit> mBulletCollection;
};

} // namespace Orvan
