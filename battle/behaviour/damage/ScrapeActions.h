#pragma once

#include "battle/behaviour/actions/GeneralActions.h"

namespace Orvan {

class AttributeScraperByDirectionBullet;
class ComScrapeBulletData;
enum class eRangeType;

// A sweeping bullet moves on and hits whom it meets, each once. It may turn at the edges of the field.
class ActionScrapeEnemy : public IAction {
public:
    ORVAN_STEP(Execute)

protected:
    using Bullet = AttributeScraperByDirectionBullet;

    static void CheckBulletWidth(Bullet& bullet, ComScrapeBulletData& data);
    static void SetBulletWidth(Bullet& bullet); // it grows on its way
    virtual void SetBulletPos(Bullet& bullet, BattleDatas& datas, ComScrapeBulletData& data) const;
    virtual void CheckTargets(Bullet& bullet, BattleDatas& datas) const;

private:
    static void HitBeforeFirstStep(Bullet& bullet, BattleDatas& datas);        // whom that would leave behind
    void HitOnWay(Bullet& bullet, const Vec3& from, BattleDatas& datas) const; // whom it would jump over
    static void HitInRange(Bullet& bullet, BattleDatas& datas, eRangeType shape, float width, float height,
                           bool isOnlyAhead = false);
};

// Comes back after its distance, and hits everybody once more.
class ActionBoomerangScrape : public ActionScrapeEnemy {
public:
    ORVAN_STEP(Execute)
};

} // namespace Orvan
