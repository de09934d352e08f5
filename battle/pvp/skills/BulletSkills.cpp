// Skills that shoot.

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPComBulletCollection.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPEvents.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/skills/SkillKinds.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPSkillMissileAttack)

namespace {

// Both ends of the range count, so a list of three gives 0, 1 or 2. The list must not be empty, or
// the range would run from 0 to -1; DrawTargets tests for that, and GenRandomizeList draws only
// while looping over entries.
int DrawIndex(const std::vector<int>& list) {
    return PVPRndUtil::RangeIncludeEnd(0, static_cast<int>(list.size()) - 1);
}

// `count` entries of the list, each drawn from all.
void DrawTargets(const std::vector<int>& source, int count, std::vector<int>& targets) {
    // Source and targets must be two different vectors, because this would otherwise empty the
    // list before the first draw.
    targets.clear();
    // The test for an empty source stands before the draw and leaves targets empty. Otherwise one
    // entry may come up several times: from {7, 9} with a count of 3 the result can be 9, 9, 7.
    for (int i = 0; !source.empty() && i < count; ++i)
        targets.push_back(At(source, DrawIndex(source)));
}

} // namespace

// The shot is an event on the timeline, so it leaves when the event's start frame is reached and
// not straight from Cast, as it does for the skills further down.
void PVPSkillAttack::CreateEvent() {
    PVPSkillBase::CreateEvent();
    CreateBulletEvent();
}

void PVPSkillHeal::CreateEvent() {
    PVPSkillBase::CreateEvent();
    CreateBulletEvent(ePVPBulletType::Heal);
}

void PVPSkillMultipleAttack::CreateEvent() {
    PVPSkillBase::CreateEvent();
    AddEvent(std::make_unique<PVPEventMultipleBullet>(Config().buttleId, ePVPBulletType::Attack,
                                                      eHangingPoint::Shot, GetMainBulletRenderData()));
}

void PVPDieSkillSelfExplode::CreateEvent() {
    PVPSkillBase::CreateEvent();
    AddEvent(std::make_unique<PVPEventSelfExplode>(Config().buttleId, eHangingPoint::Shot,
                                                   GetMainBulletRenderData()));
}

void PVPSkillMissileAttack::CreateEvent() {
    PVPSkillBase::CreateEvent();
    // The attack interval goes to the event, which has to space the missiles itself; the skills
    // that shoot from Cast multiply it out on their own.
    AddEvent(std::make_unique<PVPEventCreateMissileBullet>(Config().buttleId, ePVPBulletType::MissileAttack,
                                                           GetMainBulletHangPoint(), Config().attackInterval,
                                                           GetMainBulletRenderData()));
}

// Shuffles srcList in place by swapping each position with a drawn one, then copies it, so every
// target stays in the list exactly as often as before. With {4, 5, 6} and the draws 2, 0, 1 the
// list becomes {6, 5, 4}, {5, 6, 4} and finally {5, 4, 6}. The loop variable must be a reference,
// or the swap would change only a copy.
void PVPSkillMissileAttack::GenRandomizeList(std::vector<int>& srcList, std::vector<int>& targetList) {
    for (int& id : srcList)
        std::swap(id, srcList[static_cast<std::size_t>(DrawIndex(srcList))]);
    targetList = srcList;
}

// The length comes from the volley and not from the number of targets: two targets and a volley of
// five give five entries with repeats. Here srcList keeps its order.
void PVPSkillMissileAttackFixBulletCount::GenRandomizeList(std::vector<int>& srcList,
                                                           std::vector<int>& targetList) {
    DrawTargets(srcList, VolleyCount(), targetList);
}

void PVPSkillScrapeBullet::Cast(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase::Cast(en, datas);
    for (const int id : TargetList)
        Shoot(en, id, ePVPBulletType::Scrape, eHangingPoint::Hit, datas);
}

void PVPSkillAttackFixBulletCount::Cast(PVPEntity& en, PVPDatas& datas) {
    // Drawn before the base cast, so that anything reading rndTargetList during it finds this
    // cast's targets and not those of the previous one.
    DrawTargets(TargetList, VolleyCount(), rndTargetList);
    PVPSkillBase::Cast(en, datas);
    // Taken from the drawn list and not from VolleyCount, so it is zero when there was nobody to
    // draw.
    BulletCount = static_cast<int>(rndTargetList.size());
    const int interval = GetFrameByTime(Config().attackInterval);
    for (int i = 0; i < BulletCount; ++i) {
        const int id = At(rndTargetList, i);
        const PVPEntity* target = datas.Get(id);
        // A target that is gone loses its bullet, but its slot still counts. With an interval of 4
        // frames and the second of three targets missing, the others are shot with offsets 0 and 8
        // and get Index 0 and 2.
        if (!target) continue;
        PVPEntityBullet& bullet =
            *Shoot(en, id, ePVPBulletType::Attack, GetMainBulletHangPoint(), datas, i * interval);
        bullet.PlaceAt(en.Position(), datas);
        bullet.AimAt(target->Position());
        bullet.Index = i;
        // What follows only turns the shooter on screen, so a battle without rendering skips it.
        if (!PVPController::IsRender) continue;
        // AppearFrame is measured on the clock of the bullet's source where there is one, so the
        // wait must be taken from the same clock: AppearFrame 130 at frame 118 waits 12 frames.
        const int now = bullet.Source ? bullet.Source->Now() : datas.Now();
        // The turn happens when the bullet appears, and the shooter may have died or been removed
        // by then. It is therefore held through a Ref and checked again, and the target travels as
        // an id. datas is captured by reference and has to outlive the wait.
        BattleModel::Instance().RunScreenFrame(bullet.AppearFrame - now,
                                               [self = Ref<PVPEntity>(&en), id, &datas] {
                                                   if (!self || self->IsDead() || self->IsDeleteFun()) return;
                                                   PVPRenderCtrl::Instance().FaceToTarget(*self, id, datas);
                                               });
    }
}

// cdPoint holds pairs of a threshold and a launch count, and the first threshold that is reached
// decides. With {6, 3, 3, 1}, four held bullets fail 6, reach 3 and launch one; two held bullets
// launch none. In ascending order the lowest threshold would win over the higher ones. A lone
// value at the end is ignored.
int PVPSkillAOEBulletByBulletCollection::GetLaunchCount(const PVPEntity& en) const {
    const auto* collection = en.GetComp<PVPComBulletCollection>();
    const int held = collection ? collection->GetBulletCount() : 0;
    const std::vector<int>& steps = Config().cdPoint; // the highest threshold first
    for (std::size_t i = 0; i + 1 < steps.size(); i += 2) {
        if (steps[i] <= held) return Cut(steps[i + 1], "cdPoint");
    }
    return 0;
}

void PVPSkillAOEBulletByBulletCollection::Cast(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase::Cast(en, datas);
    const int count = GetLaunchCount(en);
    // Taken once before the loop, so the whole volley flies to the same point.
    const Vec3 center = datas.GetCenterPos(&en, eEffectChaseType::EnemySideCenter);
    for (int i = 0; i < count; ++i) {
        // The id -1 stands for no single target, which is why the aim and the travel are set by
        // hand below, from the centre and the distance to it.
        PVPEntityBullet& bullet = *Shoot(en, -1, ePVPBulletType::Attack, GetMainBulletHangPoint(), datas,
                                         i * GetFrameByTime(Config().attackInterval));
        bullet.PlaceAt(en.Position(), datas);
        bullet.AimAt(center);
        bullet.CalMoveFrame(UtilMath::Distance(en.Position(), center), 0);
        UtilBattle::LogDebug("【bullet】 frame  ", datas.Now(), " volley ", bullet.ID(), " to ", center);
    }
}

void PVPSkillCreateOrThrowBullet::Cast(PVPEntity& en, PVPDatas& datas) {
    // GetSkillAnimName reads this flag, so it has to be set before the base cast.
    isThrowBullet = true;
    PVPSkillBase::Cast(en, datas);
    PVPComBulletCollection& bullets = *en.CheckAndAddComp<PVPComBulletCollection>();
    BulletCount = 0;
    // One cast either throws or creates. With bullets in the collection it ends here and the flag
    // stays true; only an empty collection is filled below.
    if (bullets.GetBulletCount() > 0) return bullets.ThrowCollection(en, *this, datas);
    isThrowBullet = false;
    const std::vector<int>& points = Config().cdPoint; // effect, bullet, seconds
    const int kinds = CDPointDataCount() / 3;
    for (std::size_t i = 0; i + 2 < points.size(); i += 3) {
        // The limit is on what the collection holds, one bullet for each complete triple: nine
        // values in cdPoint allow three.
        if (bullets.GetBulletCount() >= kinds) break;
        bullets.AddBullet(points[i], points[i + 1], static_cast<float>(points[i + 2]), en, datas,
                          KeepSkill(this));
    }
}

std::string PVPSkillCreateOrThrowBullet::GetSkillAnimName() const {
    return isThrowBullet ? ConfigSkillName : Config().action;
}

// Takes the foremost target from the list; one beside the hero comes before one that is further off.
int PVPSkillSpecialAttack::TakeFrontTarget(const PVPEntity& en, std::vector<int>& remaining,
                                           const PVPDatas& datas) {
    // The list must have an entry. The greatest z wins, and ids without an entity are passed over.
    // If none has an entity, the first id is still removed and returned, so the caller's loop
    // always shrinks the list and must cope with a null target.
    auto best = remaining.begin();
    const PVPEntity* front = nullptr;
    const float x = en.Position().x;
    for (auto id = remaining.begin(); id != remaining.end(); ++id) {
        const PVPEntity* target = datas.Get(*id);
        if (!target) continue;
        if (front) {
            const Vec3 pos = target->Position(), old = front->Position();
            const bool isNearer = std::abs(pos.x - x) < std::abs(old.x - pos.x);
            if (pos.z < old.z || (pos.z == old.z && !isNearer)) continue;
        }
        front = target;
        best = id;
    }
    const int id = *best;
    remaining.erase(best);
    return id;
}

void PVPSkillSpecialAttack::Cast(PVPEntity& en, PVPDatas& datas) {
    // Targets are chosen before the base cast, so both it and the copy made below work with this
    // cast's list.
    PVPSkillMgr::SelectTargets(en, *this, datas);
    PVPSkillBase::Cast(en, datas);
    const ConfigSkillRenderItem* render = GetRenderConfig();
    if (!render || render->Points.empty()) {
        Logger::LogError("技能" + ToText(SkillConfigId) + "表现配置没有配子弹起始点");
        return;
    }
    // Only the first point gives a position, shared by all missiles; the number of points limits
    // how many targets are served. Start and facing are fixed now, even for missiles that leave
    // later.
    const ConfigVec3Point& point = render->Points.front();
    const Vec3 start = en.GetRelativePos({point.X, point.Y, point.Z}, datas), face = en.GetFacceDir(datas);
    // A copy, because TakeFrontTarget erases from it while TargetList has to stay whole.
    std::vector<int> remaining = TargetList;
    for (std::size_t round = 0; round < render->Points.size() && !remaining.empty(); ++round) {
        const int id = TakeFrontTarget(en, remaining, datas);
        const PVPEntity* target = datas.Get(id);
        const Shot shot{id, target ? target->Position() : start, start, face};
        for (int i = 0; i < VolleyCount(); ++i) {
            // The target just taken is no longer in remaining. With three targets, a volley of two
            // and an interval of 0.1 seconds, the second missiles wait 0.2, 0.1 and 0 seconds,
            // each on top of DelayTime; the first ones wait only DelayTime.
            const auto steps = static_cast<float>(static_cast<int>(remaining.size()) * i);
            const auto launch = [self = KeepSkill(this), &en, deaths = en.DeathCount, shot, i,
                                 &datas](const Value&) {
                // The first missile leaves in any case; later ones stop once the cast is broken
                // off, judged with the DeathCount taken at cast time.
                if (i > 0 && self->IsBrokenOff(en, deaths)) return;
                static_cast<PVPSkillSpecialAttack&>(*self).Launch(en, shot, datas);
            };
            BattleModel::Instance().RunFrameWithSelfTimer(
                GetFrameByTime(Config().attackInterval * steps + render->MainBullet.DelayTime), launch, {},
                en);
        }
    }
}

void PVPSkillSpecialAttack::Launch(PVPEntity& en, const Shot& shot, PVPDatas& datas) {
    constexpr float WAIT_TIME = 0.2f;
    // Looked up again because the target may have gone during the wait; the missile then flies to
    // the position noted at the cast.
    const PVPEntity* target = datas.Get(shot.targetId);
    // The qualified name is needed, since a plain Cast would find the skill's own method here.
    auto& bullet = Orvan::Cast<PVPEntityMissileBullet>(
        *Shoot(en, shot.targetId, ePVPBulletType::MissileAttack, GetMainBulletHangPoint(), datas));
    bullet.PlaceAt(shot.startPos, datas);
    bullet.AimAt(target ? target->Position() : shot.aim);
    // Added to the delay the bullet already has, not put in its place.
    bullet.BulletData()->DelayFrames += GetFrameByTime(WAIT_TIME);
    bullet.InitDir = shot.initDir;
    bullet.IsSpecialLookAt = true;
}

} // namespace Orvan
