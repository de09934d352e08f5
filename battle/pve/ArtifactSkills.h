#pragma once

namespace Orvan {

// The artifact skill of each side; those functions without a side are about the player's. 0 or false when
// there is none.
class ArtifactSkills {
public:
    static void CastArtifact(int side = 1);
    static void SetArtifactSkillData(int side, int type, float data); // a value of `eAttribute`
    static int GetArtifactSkillCDFrame();
    static int GetArtifactSkillMaxCD();
    static int GetArtifactSkillId();
    static bool IsCasted();
    static int GetCanCastNum();
    static void AddCanCastNum(int addValue);
    static void SetArtifactSkillSecondCDValue(int cdValue);
};

} // namespace Orvan
