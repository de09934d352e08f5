#pragma once

#include "battle/pvp/skills/PVPSkillBase.h"

namespace Orvan {

// The kinds of active skills. Those that differ in their timeline alone fill it in `CreateEvent`.

class PVPSkillAttack final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void CreateEvent() override;
};

class PVPSkillHeal final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void CreateEvent() override;
};

class PVPSkillMultipleAttack final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void CreateEvent() override;
};

// One missile at each target, in drawn order.
class PVPSkillMissileAttack : public PVPSkillBase {
    ORVAN_TYPE(PVPSkillMissileAttack, PVPSkillBase)

public:
    using PVPSkillBase::PVPSkillBase;
    void CreateEvent() override;
    virtual void GenRandomizeList(std::vector<int>& srcList, std::vector<int>& targetList);
};

// A fixed number of missiles, each at a drawn target.
class PVPSkillMissileAttackFixBulletCount final : public PVPSkillMissileAttack {
public:
    using PVPSkillMissileAttack::PVPSkillMissileAttack;
    void GenRandomizeList(std::vector<int>& srcList, std::vector<int>& targetList) override;
};

// Its HP triggers are set up with its owner.
class PVPSkillSetHpTriggers final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
};

class PVPSkillScrapeBullet final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;
};

// Brings the targets to a fixed HP.
class PVPSkillSetHp final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;
};

// A fixed number of bullets, each at a drawn target.
class PVPSkillAttackFixBulletCount final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;

private:
    std::vector<int> rndTargetList;
};

// The more bullets the hero has gathered, the more fall on the middle of the other side.
class PVPSkillAOEBulletByBulletCollection final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;

private:
    int GetLaunchCount(const PVPEntity& en) const;
};

// Gathers bullets, and throws them at the next cast.
class PVPSkillCreateOrThrowBullet final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;
    std::string GetSkillAnimName() const override;

private:
    bool isThrowBullet = false;
};

// The hero gives HP to hurt its targets.
class PVPSkillSelfmutilation final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;

private:
    void Hurt(PVPEntity& en, PVPDatas& datas);
};

// The targets may come back from death.
class PVPSkillAngel final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;
};

class PVPSkillCloneSelf final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;

private:
    struct CloneData {
        int attack, hp;
        float life = 5; // seconds
        int delay = 0;  // frames
        int appearFx = 0, deleteFx = 0;
    };

    CloneData GetCloneData(PVPEntity& en) const;
    void CreateOneClone(PVPEntity& en, const CloneData& data, PVPDatas& datas);
};

// Missiles from beside the hero, at the foremost targets first.
class PVPSkillSpecialAttack final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;

private:
    struct Shot {
        int targetId;
        Vec3 aim, startPos, initDir;
    };

    static int TakeFrontTarget(const PVPEntity& en, std::vector<int>& remaining, const PVPDatas& datas);
    void Launch(PVPEntity& en, const Shot& shot, PVPDatas& datas);
};

class PVPDieSkillSelfExplode final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void CreateEvent() override;
};

// Brings its hero back, once.
class PVPDieSkillReborn final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;
};

// Brings its hero back by chance, free of buffs and with its active skill ready.
class PVPDieSkillRebornWithClear final : public PVPSkillBase {
public:
    using PVPSkillBase::PVPSkillBase;
    void Cast(PVPEntity& en, PVPDatas& datas) override;
};

} // namespace Orvan
