/*
 * Turns one cast into one or more sweeping bullets. Cast settles ActivePos and hands over to the
 * virtual CreateBullet, whose default calls the virtual CreateByDelay once for each bullet of the
 * volley. A skill overrides the first to change the pattern and the second to change the single
 * bullet; both end in Send. ActivePos is the state they share: it is written while selecting or
 * casting and read when the bullets are made, so that order has to stay.
 */
#include "battle/behaviour/skills/kinds/SweepSkills.h"

#include "battle/behaviour/skills/Directions.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillScrapeByDirection)
ORVAN_DEFINE(SkillScrapeHorizontal)
ORVAN_DEFINE(SkillScrapeByTargetDirection)
ORVAN_DEFINE(SkillScrapeEightDir)
ORVAN_DEFINE(SkillFanSplit)
ORVAN_DEFINE(SkillFanScrapeByTargetDirection)
ORVAN_DEFINE(SkillScrapeByTarget)
ORVAN_DEFINE(SkillBoomerangScrape)
ORVAN_DEFINE(SkillSpinningBall)
ORVAN_DEFINE(SkillScrapeByFaceToDirection)

using Sweep = AttributeScraperByDirectionBullet;

namespace {

// The caster's own height is dropped, so that a sweep begins just above zero even if the caster
// stands higher.
Vec3 NearGround(const AttributeEntity& caster) {
    return {caster.PosCurrent().x, 0.1f, caster.PosCurrent().z};
}

} // namespace

template <class T>
T* SkillScrapeByDirection::Send(AttributeEntity& caster, const Vec3& start, const Vec3& direction,
                                int delay) {
    return EntityCreation::CreateScrapeBullet<T>(caster, *this, GetBulletId(), start, direction,
                                                 GetMainBulletRenderData(), delay);
}

bool SkillScrapeByDirection::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    // Level with the caster, the way from it to ActivePos has no height, and directions taken from
    // it stay flat. CreateBullet reads ActivePos, so this comes first.
    ActivePos.y = caster.PosCurrent().y;
    CreateBullet(caster, datas);
    ShowAttack(caster, AttackTarget());
    return false;
}

// All bullets are made during the cast and differ in their delay: with 3 in the volley and an
// interval of 6 frames they get 0, 6 and 12. A volley count of 0 still sends one.
void SkillScrapeByDirection::CreateBullet(AttributeEntity& caster, BattleDatas& datas) {
    const int interval = UtilBattle::GetFrameByTime(Config().attackInterval);
    for (int i = 0; i < std::max(VolleyCount(), 1); ++i)
        CreateByDelay(caster, datas, i * interval);
}

void SkillScrapeByDirection::CreateByDelay(AttributeEntity& caster, BattleDatas&, int delay) {
    Send<Sweep>(caster, NearGround(caster), (ActivePos - caster.PosCurrent()).Normalized(), delay);
}

// True as soon as the list has an entry. If that entity can't be found, ActivePos keeps its
// earlier value.
bool SkillScrapeByDirection::AimAtFirstTarget(BattleDatas& datas) {
    if (AttackTargets.empty()) return false;
    if (const AttributeEntity* target = datas.GetEntity(AttackTargets.front()))
        ActivePos = target->PosCurrent();
    return true;
}

// Takes just the depth from the aim. One bullet goes out, whatever the volley count is.
void SkillScrapeHorizontal::CreateBullet(AttributeEntity& caster, BattleDatas&) {
    constexpr float kLeftEdge = -31;
    ActivePos = {kLeftEdge, 0.1f, ActivePos.z};
    Send<Sweep>(caster, ActivePos, Vec3::Right);
}

bool SkillScrapeByTargetDirection::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    JustDoSelectTarget(owner, datas);
    return AimAtFirstTarget(datas);
}

bool SkillScrapeByTargetDirection::Cast(AttributeEntity& caster, BattleDatas& datas) {
    // The targets have done their part once SelectTarget has put the place into ActivePos; the
    // cast goes on without them.
    ClearAttackTargets();
    return SkillScrapeByDirection::Cast(caster, datas);
}

void SkillScrapeEightDir::CreateBullet(AttributeEntity& caster, BattleDatas&) {
    // One list shared by all eight, so the first bullets also see those added after them.
    const auto volley = std::make_shared<Sweep::Volley>();
    Vec3 direction = Vec3::Left;
    for (int i = 0; i < 8; ++i) {
        // Each turn adds to the one before: 0, 45, 135, 270, 90, 315, 225 and 180 degrees in the
        // end. No direction comes twice, but that holds for these numbers and not for just any
        // count.
        direction = TurnOnGround(direction, static_cast<float>(45 * i));
        Sweep* bullet = Send<Sweep>(caster, ActivePos, direction);
        bullet->linkBullets = volley;
        volley->emplace_back(bullet);
    }
}

Vec3 SkillFanSplit::GetMoveDir(int index, const Vec3& middle) {
    // Index 0 to 4 gives 30, 15, 0, -15 and -30 degrees, so the third bullet flies along the
    // middle.
    return TurnOnGround(middle, static_cast<float>(30 - 15 * index));
}

bool SkillFanSplit::Cast(AttributeEntity& caster, BattleDatas& datas) {
    // The cast sends the first five itself, so the wait for the next five is counted from here.
    LastCastFrame = caster.GetMyTimeNow();
    return SkillScrapeByDirection::Cast(caster, datas);
}

void SkillFanSplit::CreateBullet(AttributeEntity& caster, BattleDatas&) {
    const Vec3 middle = ActivePos - caster.PosCurrent();
    for (int i = 0; i < BulletCount; ++i)
        Send<Sweep>(caster, caster.PosCurrent(), GetMoveDir(i, middle).Normalized());
}

// With a CastCD of 10, a cast in frame 100 is followed by new bullets in frame 110. They start
// where the caster is by then and head for ActivePos, which isn't chosen anew here.
void SkillFanSplit::ExecuteCasting(AttributeEntity& caster, BattleDatas& datas) {
    const int now = caster.GetMyTimeNow();
    if (now < LastCastFrame + CastCD()) return;
    LastCastFrame = now;
    CreateBullet(caster, datas);
    ChangeAnimation(caster);
}

bool SkillFanScrapeByTargetDirection::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    Select(owner, datas);
    return AimAtFirstTarget(datas);
}

void SkillFanScrapeByTargetDirection::CreateBullet(AttributeEntity& caster, BattleDatas&) {
    const Vec3 middle = (ActivePos - caster.PosCurrent()).Normalized();
    // Unlike the default volley, a count of 0 sends nothing.
    const int count = VolleyCount();
    for (int i = 0; i < count; ++i)
        Send<Sweep>(caster, caster.PosCurrent(), TurnOnGround(middle, FanAngle(i, count)));
}

bool SkillScrapeByTarget::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    Select(owner, datas);
    return AttackTarget() != nullptr;
}

void SkillScrapeByTarget::CreateByDelay(AttributeEntity& caster, BattleDatas&, int delay) {
    const AttributeEntity* target = AttackTarget();
    if (!target) return;
    // Both places are read during the cast, for the delayed bullets too. Height is left out, or a
    // target higher or lower than the caster would tilt the sweep.
    const Vec3 way = target->PosCurrent() - caster.PosCurrent();
    Send<Sweep>(caster, NearGround(caster), Vec3{way.x, 0, way.z}.Normalized(), delay);
}

bool SkillBoomerangScrape::Cast(AttributeEntity& caster, BattleDatas& datas) {
    // The answer is ignored: without a target the boomerang flies to the ActivePos it already has.
    if (!IsActiveSkillSelectTheTarget(caster)) AimAtFirstTarget(datas);
    return SkillScrapeByTarget::Cast(caster, datas);
}

void SkillBoomerangScrape::CreateByDelay(AttributeEntity& caster, BattleDatas&, int delay) {
    Send<AttributeBoomerang>(caster, NearGround(caster), (ActivePos - caster.PosCurrent()).Normalized(),
                             delay);
}

void SkillSpinningBall::CreateBullet(AttributeEntity& caster, BattleDatas&) {
    const int count = VolleyCount();
    Vec3 direction = Vec3::Right;
    for (int i = 0; i < count; ++i) {
        // The turns add up, so the first ball is already one step away from the right. Whole
        // degrees are used: 7 balls stand 51 apart, which leaves 54 for the last gap. With a count
        // of 0 the loop doesn't run and nothing is divided.
        direction = TurnOnGround(direction, static_cast<float>(360 / count));
        Send<AttributeSpinningBall>(caster, caster.PosCurrent(), direction);
    }
}

void SkillScrapeByFaceToDirection::CreateBullet(AttributeEntity& caster, BattleDatas& datas) {
    // Where the bullets start, not where they go: CreateByDelay takes the direction from the view.
    ActivePos = caster.PosCurrent();
    SkillScrapeByDirection::CreateBullet(caster, datas);
}

void SkillScrapeByFaceToDirection::CreateByDelay(AttributeEntity& caster, BattleDatas&, int delay) {
    const std::optional<Vec3> face = IBattleViews::Get().FaceDst(caster);
    // Without a direction from the view it goes straight down, and leaves the field by its height.
    Send<Sweep>(caster, ActivePos, face ? (*face - ActivePos).Normalized() : Vec3::Down, delay);
}

} // namespace Orvan
