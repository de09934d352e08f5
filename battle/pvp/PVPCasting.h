#pragma once

#include <memory>

#include "base/Math.h"
#include "base/SlotMap.h"

namespace Orvan {

class PVPEntity;
class PVPSkillBase;
using PVPHeroes = SlotMap<int, PVPEntity*>;

// Casts that no hero decides by itself: of active, artifact and elf skills. Each is asked for, and happens in
// the next frame. What tells about them gives 0 or false when there is no such caster.
class PVPCasting {
public:
    static void CastHeroActiveSkill(int roleId); // for energy of its side; a reserve needs none
    static bool IsCanCastActiveSkill(int index); // station of the attack side
    static bool IsCanCastActiveSkill(PVPEntity* role);
    static bool IsCanCastActiveSkillByRoleId(int roleId);
    static std::shared_ptr<PVPSkillBase> GetActiveSkill(int id);
    static void CastSkillByCfgID(int roleID, int skillID); // now
    static void CheckAutoCastSkill(); // what heroes, artifacts and elves cast by themselves; one kind a frame

    static int GetEnergyBySide(int side);
    static int GetEnergyForAtkSide() { return GetEnergyBySide(0); }
    static float GetEnergyRatio(); // of the attack side
    static float GetActiveSkillEnergyFrameRate(int side);

    // Artifacts; without a side, that of the attack side
    static void CastArtifactSkill();
    static void CastArtifactSkill(int side); // now
    static int GetArtifactSkillCDFrame();
    static int GetArtifactSkillMaxCD();
    static int GetArtifactSkillId();
    static bool IsCasted();

    static void CastElfSkill(int side, int skillID, const Vec3& pos);
    static float GetElfCD(int side, int skillID);
    static Vec3 GetRandomPosBySide(int intSide); // of a drawn hero; the origin without any

private:
    static PVPEntity* GetCanCastActiveSkill(const PVPHeroes& heroList, int curEnengy, bool isCanCast);
    static bool CheckActiveSkillAutoCast(bool isCheckSelf);
    static bool CheckAutoCastArtifactSkill(bool isCheckSelf);
    static bool CheckAutoCastElfSkill(bool isCheckSelf);
    static void _castArtifactSkill(int side);
};

} // namespace Orvan
