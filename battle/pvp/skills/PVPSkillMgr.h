#pragma once

namespace Orvan {

class PVPDatas;
class PVPEntity;

// Starts casts.
class PVPSkillMgr {
public:
    static void CastNormalSkill(PVPEntity& en, PVPDatas& datas);
    static void CastDieSkill(PVPEntity& en, PVPDatas& datas);
    static void CastBattleStart(PVPEntity& en, PVPDatas& datas); // one a call, each once
    static void Clear();                                         // between battles
};

} // namespace Orvan
