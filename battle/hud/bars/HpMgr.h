#pragma once

#include "battle/hud/bars/HpBars.h"
#include "core/Singleton.h"

namespace Orvan {

class PVPEntity;
class PVPHPBarWithUIPool;

ORVAN_ENUM(eHpBarType, Normal = 0, EndLess = 1, Special = 2, PVPBoss = 3)

// Hands out the HP bars of both battles and takes back those of the tower battle.
class HpMgr : public QSingleton<HpMgr> {
    ORVAN_TYPE(HpMgr, Object)

public:
    Transform& Root();        // of all bars
    Transform& FxLayerRoot(); // of those that are shown in front of the mask of a skill

    // Null in idle battles. Throws for a type without bars.
    HpBars* GetHpBarByType(eHpBarType type, Transform* hangingPion, std::int64_t maxBlood,
                           std::int64_t curBlood, eHpType hpType, eBattleSide side, bool isNotHide);
    PVPHPBarWithUIPool* GetPVPHpBar(PVPEntity& comData); // goes by its own `Dispose`
    void CloseHp(HpBars* hp);                            // null and closed ones are ignored

    void Clear();                 // deletes the idle bars, not those in use
    void SetRootState(bool show); // hides all but those in front
    void AddToNormalRoot(HpBars& bar);
    void AddToFxRoot(HpBars& bar);

private:
    Ref<SceneObject> _root, _FxRoot;
};

} // namespace Orvan
