#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// Developers' buttons for the running level.
class PVERun : public SBehaviour {
    ORVAN_TYPE(PVERun, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    int height = 50, width = 100; // pixels of a button
    std::string buffId = "10", SkillId = "41950";
    float AttackSpeed = 1;

    void TestKillMonster();
    void TestBuff();
    void TestCastSkill();
    void TestClearNormalSkill();
    void TestAddActiveSkill();
    void TestSetAttackSpeed();
    void TestForward(); // asks a new monster in every frame whether it would walk

protected:
    void DestroyMono() override;

private:
    void OnGui() override;

    int timerId = -1;
};

} // namespace Orvan
