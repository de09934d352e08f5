#pragma once

#include "base/Math.h"

namespace Orvan {

class AttributeEntity;
class PVESkill;

// Casts active skills: for the player, with a pause in which the skill shows itself, and automatically.
class SkillCasts {
public:
    static void OnCastActiveSkill(AttributeEntity& attr, const Vec3& posScreen); // by the player
    static void CastActiveSkillWithFacePos(AttributeEntity& attr, const Vec3& facePos);
    static void CastSkill(AttributeEntity& attr, PVESkill& skill);

    static void Reset();              // a battle starts
    static void CheckAutoCastSkill(); // every tick
    static void CheckAutoCastActiveSkill();
    static void CheckSkillPauses(bool isBattleOver); // once a rendered frame; ends those whose time is up

    // What the player sees while choosing where to cast
    static void ShowAssembleSkillRange(float width, float height, int rangeType);
    static void SelectAssembleSkill(float width, float height, int rangeType);
    static void CancelSelectAssembleSkill();
};

} // namespace Orvan
