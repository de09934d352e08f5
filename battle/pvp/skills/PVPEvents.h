#pragma once

#include "battle/pvp/skills/EventProcess.h"
#include "battle/types/Bullet.h"

namespace Orvan {

class PVPEntityBullet;
struct BulletRenderConfig;
struct SkillFxConfig;

// The steps that timelines are made of. Bullets start with the cast: what delays them is their render data.

class PVPEventCreateAttackEffect : public PVPEvent {
public:
    PVPEventCreateAttackEffect(int startFrame, int idEffect) : PVPEvent(startFrame), idEffect(idEffect) {}
    explicit PVPEventCreateAttackEffect(const SkillFxConfig& fxConfig) : PVPEvent(0), fxConfig(&fxConfig) {}

    int StartFrame() const override; // at the attack speed
    bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                    PVPDatas& datas) override;

    // By its configuration or, without one, by its id. Nothing without a watcher.
    static void CreateAttackEffect(PVPEntity* atk, PVPEntity* def, PVPSkillBase& Owner, int idEffect,
                                   const SkillFxConfig* fxConfig);

private:
    int idEffect = 0;
    const SkillFxConfig* fxConfig = nullptr;
};

class PVPEventCreateBullet : public PVPEvent {
public:
    PVPEventCreateBullet(int idBullet, ePVPBulletType bulletType, int hangingPoint,
                         const BulletRenderConfig* render)
        : PVPEvent(0),
          idBullet(idBullet),
          BulletType(bulletType),
          hangingPoint(hangingPoint),
          mBulletRenderConfig(render) {}

    bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                    PVPDatas& datas) override;

protected:
    PVPEntityBullet* tryCreateBullet(PVPEntity& attack, int targetId, int bulletID, PVPDatas& datas) const;

    int idBullet;

private:
    void CreateMultipleBullet(PVPEntity& attack, int targetId, PVPDatas& datas) const;

    ePVPBulletType BulletType;
    int hangingPoint;
    const BulletRenderConfig* mBulletRenderConfig;
};

// One after the other, in the order that the skill chooses.
class PVPEventCreateMissileBullet final : public PVPEventCreateBullet {
public:
    PVPEventCreateMissileBullet(int idBullet, ePVPBulletType bulletType, int hangingPoint,
                                float bulletInterval, const BulletRenderConfig* render);

    void Reset() override;
    void OnEventBegin(PVPEntity& entity, std::vector<int>& targetList, PVPDatas& datas) override;
    bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                    PVPDatas& datas) override;

private:
    int bulletInterval;
    std::size_t _indexBullet = 0;
    int _nextFrame = 0;
    std::vector<int> _targetList;
};

// Volleys at all targets, or at one that is drawn each time.
class PVPEventMultipleBullet final : public PVPEventCreateBullet {
public:
    using PVPEventCreateBullet::PVPEventCreateBullet;

    void LoadConfig() override;
    void Reset() override;
    void OnEventBegin(PVPEntity& entity, std::vector<int>& targetList, PVPDatas& datas) override;
    bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                    PVPDatas& datas) override;

private:
    void _calcNextFrame();

    int bulletCount = 0, bulletInterval = 0;
    bool _hasDiffirentBullet = false, _isRandomTarget = false;
    int _indexBullet = 0, _nextFrame = 0;
};

// Pushes the targets on and on.
class PVPEventKnock final : public PVPEvent {
public:
    using PVPEvent::PVPEvent;
    bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                    PVPDatas& datas) override;
};

// A bullet with a share of the shooter's HP for its attack.
class PVPEventSelfExplode final : public PVPEventCreateBullet {
public:
    PVPEventSelfExplode(int idBullet, int hangingPoint, const BulletRenderConfig* render)
        : PVPEventCreateBullet(idBullet, ePVPBulletType::Attack, hangingPoint, render) {}
    bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                    PVPDatas& datas) override;
};

} // namespace Orvan
