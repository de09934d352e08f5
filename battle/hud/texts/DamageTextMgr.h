#pragma once

#include "base/Queue.h"
#include "battle/hud/texts/DamageText.h"
#include "core/Singleton.h"

namespace Orvan {

// Shows the damage of both battles. Texts come in small groups, one group a frame, and are dropped while
// there are many; the total of a skill appears at once, in the middle of the screen.
class DamageTextMgr : public QSingleton<DamageTextMgr> {
    ORVAN_TYPE(DamageTextMgr, Object)

public:
    void ShowDamage(const Vec3& pos, int damage, eDamageTextType damageType, PVPEntity* def = nullptr,
                    std::shared_ptr<ISkillAdpator> sourceSkill = nullptr);
    void UpdateLogic(); // once a frame: the next group
    void Clear() { DelayRecords.Clear(); }

    void CreateDamageText(const DamageTextData& data); // now
    void ForceDisposeToTotalText();                    // the total goes

    Transform& Root(); // of the texts that stand in the scene

private:
    Ref<SceneObject> _root;
    Queue<DamageTextData> DelayRecords;
    UIItemRef<DamageText> mDamageTextTotal;
};

} // namespace Orvan
