/*
 * Builds the bullets that skills shoot and carries out the special effects that a bullet's row
 * asks for on a hit. CreateBullet chooses the entity, fills it from shooter, skill and row, and
 * hands it to PVPDatas with its delay only when it is complete. The steps depend on each other:
 * the speed has to be set before a sweep is planned, and the source skill before the sweep is
 * logged. CheckBulletSpecialEffect may come back to CreateBullet to attach a sticky bullet to the
 * target.
 */
#include "battle/pvp/damage/PVPBulletUtil.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/BattleModel.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "core/modules/ConstApp.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

namespace {

using BulletRow = Config::ConfigItemCfgBullet;

PVPEntityBullet* CreateEntity(ePVPBulletType type, PVPDatas& datas) {
    switch (type) {
    case ePVPBulletType::Attack:
        break;
    case ePVPBulletType::Heal:
        return datas.CreateEntity<PVPEntityBulletHeal>();
    case ePVPBulletType::MissileAttack:
        return datas.CreateEntity<PVPEntityMissileBullet>();
    case ePVPBulletType::Scrape:
        return datas.CreateEntity<PVPEntityScrapeBullet>();
    case ePVPBulletType::Sticky:
        return datas.CreateEntity<PVPEntityStickyBullet>();
    case ePVPBulletType::Through:
        return datas.CreateEntity<PVPEntityBulletThrough>();
    case ePVPBulletType::Bounce:
        return datas.CreateEntity<PVPEntityBulletBounce>();
    }
    // Reached by plain attacks and by values that no case names, so the caller gets an entity for
    // those, too.
    return datas.CreateEntity<PVPEntityBullet>();
}

// What the hit will need to know of the shot.
void FillAttack(PVPEntityBullet& bullet, const PVPEntity& attack, PVPSkillBase& skill, int bulletID) {
    PVPComAttack& data = bullet.AttackData();
    const auto& row = skill.Config();
    bullet.SouceSkill = KeepSkill(&skill);
    // Copied, so the bullet keeps the count of its own cast even if the skill's count moves on
    // during the flight.
    bullet.SkillCastCount = skill.CastCount;
    bullet.ConfigId = data.BulletId = bulletID;
    data.AttackId = attack.ID();
    data.SkillId = skill.SkillConfigId;
    data.SplitDamageCount = skill.Cut(row.splitDamage, "splitDamage");
    // A ratio from buffs replaces the usual factor and is not added to it. A row of 1.5 and a
    // CriticFactor of 0.2 give 1.7, but a buff ratio of 2 gives just 2.
    const float ratio = attack.BuffCriticRatio();
    data.CritFactor = ratio > 0 ? ratio : row.crit_rate + attack.CriticFactor();
}

void StartSweep(PVPEntityBullet& bullet, const PVPEntity& attack, const PVPEntity* target, int delay) {
    PVPComScrape& scrape = *bullet.GetComp<PVPComScrape>();
    const Vec3 from = attack.Position();
    const float distance = target ? UtilMath::PointDistanceIgnoreY(from, target->Position()) : 0;
    const float speed = bullet.MoveSpeed();
    // Reads the speed from the bullet, so it has to be set by now. A bullet without speed gets one
    // frame, which keeps a speed of 0 out of the frame count.
    scrape.InitMoveCurve(speed > 0 ? PVPEntity::GetTotalFrame(distance, speed) : 1, speed);
    if (target) {
        scrape.MoveDir = (target->Position() - from).Normalized();
    } else {
        scrape.MoveDir = attack.Side() == eBattleSide::Attack ? Vec3::Left : Vec3::Right;
    }
    UtilBattle::LogDebug("【bullet】 frame  ", BattleModel::Instance().Now, bullet.GetType().FullName(),
                         " ePVPBulletType.Scrape ", delay, " totalFrame ", scrape.ForwardFrames, " ",
                         scrape.MoveDir, " skill ", bullet.SouceSkill->GetType().FullName());
}

} // namespace

PVPEntityBullet* PVPBulletUtil::CreateBullet(PVPEntity& attack, int targetId, int bulletID,
                                             PVPSkillBase& skill, ePVPBulletType bulletType, int hangingPoint,
                                             const BulletRenderConfig* bulletRenderConfig, PVPDatas& datas,
                                             int addDelay) {
    static const BulletRow none;
    const PVPEntity* target = datas.Get(targetId);
    const BulletRow* found = Config::ConfigMgr::GetBulletConfig().GetItem(bulletID);
    // An unknown bullet id falls back to a default row, so the code below can read the row without
    // asking.
    const BulletRow& row = found ? *found : none;
    PVPEntityBullet& bullet = *CreateEntity(bulletType, datas);
    if (auto* bounce = As<PVPEntityBulletBounce>(&bullet)) bounce->BounceCount = row.ejectionTarget;
    bullet.SetData(attack, hangingPoint);
    if (skill.IntervalDelHp > 0) {
        // The trigger value is a share in ten-thousandths: an IntervalDelHp of 300 with 5000 adds
        // 150 attack, cut to a whole number.
        bullet.ExtraAtk = TruncToInt(static_cast<float>(skill.IntervalDelHp * skill.AtkCountTrigger) / 10000);
    }
    PVPComBaseData& data = bullet.BaseData();
    data.IsMoveing = true;
    bullet.SetUpInitPosition(attack, target, row, datas);
    FillAttack(bullet, attack, skill, bulletID);
    bullet.Init(datas);
    bullet.bulletType = static_cast<BulletRangeType>(row.isAOE);

    const BulletRenderConfig* render = bulletRenderConfig;
    data.Path = render ? UtilBattle::GetBulletPathByResId(render->Res) : UtilBattle::GetBulletPath(bulletID);
    // A render config takes precedence over the row for path and speed, and only with one does the
    // bullet get a delay beyond the caller's.
    const float speed = render ? render->MoveSpeed : row.moveSpeed;
    const int delay = addDelay + (render ? GetFrameByTime(render->DelayTime * skill.RenderFactor) : 0);
    // Has to precede StartSweep, which plans its frames by this speed.
    bullet.SetBaseData(speed * ConstApp::PVP_BULLET_MOVE_FACTOR, eAttribute::MoveSpeed);
    if (bulletType == ePVPBulletType::Scrape) StartSweep(bullet, attack, target, delay);

    ComTarget& range = bullet.TargetData();
    range.SetRange(static_cast<eRangeType>(row.aoeRangeType), static_cast<float>(row.aoeRangeWidth),
                   static_cast<float>(row.aoeRangeHeight));
    range.AOEConfigId = row.explodeTarget;
    // Without a target the goal, the DefenseId and the flight frames are not set here.
    if (target) {
        data.TargetPosition = target->Position();
        bullet.AttackData().DefenseId = target->ID();
        bullet.CalMoveFrame(UtilMath::Distance(attack.Position(), target->Position()), 0);
    }
    if (attack.Source) PVPRoster::SetSource(*attack.Source, bullet);
    datas.AddDelayOtherEntity(bullet, delay);
    // The shooter takes the place of a missing target for the log line only.
    const PVPEntity& defense = target ? *target : attack;
    const PVPComBullet& flight = *bullet.BulletData();
    UtilBattle::LogDebug(
        "【bullet】 frame  ", datas.Now(), " skill: ", skill.SkillConfigId, " ", bullet.GetType().FullName(),
        " delay ", delay, " bullet.MoveSpeed ", bullet.MoveSpeed(), " attack.BaseData.Position ",
        attack.Position(), " defense.BaseData.Position ", defense.Position(), " attack ", attack.ID(),
        " defense ", defense.ID(), " BulletData.TotalMoveFrames ", flight.TotalMoveFrames,
        " BulletData.CurMoveFrames ", flight.CurMoveFrames, " skill ", skill.GetType().FullName());
    return &bullet;
}

void PVPBulletUtil::CheckBulletSpecialEffect(PVPEntity& attack, PVPEntity& defense,
                                             const BulletRow& bulletConfig, PVPSkillBase& skill,
                                             PVPDatas& datas) {
    // The first entry names the effect and the others are its parameters, whose meaning depends on
    // it. An empty list means no effect, and a kind without a case below does nothing.
    const std::vector<float>& list = bulletConfig.spList;
    if (list.empty()) return;
    // An entry beyond the end of the list reads as 0, so a short row is allowed.
    const auto value = [&list](std::size_t index) { return index < list.size() ? list[index] : 0; };
    const auto whole = [&](std::size_t index) { return RoundEvenToInt(value(index)); };
    switch (static_cast<eBulletSpecialEffect>(whole(0))) {
    case eBulletSpecialEffect::AddStickyBullet: {
        // A target carries one sticky bullet at a time. While it has one, a further hit neither
        // replaces nor renews it.
        if (defense.HasStickyBullet()) return;
        PVPEntityBullet& bullet = *CreateBullet(attack, defense.ID(), whole(1), skill, ePVPBulletType::Sticky,
                                                eHangingPoint::Bottom, nullptr, datas, 0);
        PVPComDamageHost& host = *bullet.AddComp<PVPComDamageHost>();
        // Intervals are given as times and turned into frames, shares as percentages: an entry of
        // 50 becomes 0.5.
        host.DamageInterval = GetFrameByTime(value(2));
        host.DamagePercent = value(3) * 0.01f;
        host.ExplodeAddDamageInterval = GetFrameByTime(value(4));
        host.ExplodeDamagePercent = value(5) * 0.01f;
        host.MaxExplodeAddDamageCount = whole(6);
        defense.StickyBullet = &bullet;
        return;
    }
    case eBulletSpecialEffect::AddBuffByProbability:
        UtilBattle::LogDebug("[DoDamage] CheckBulletSpecialEffect ");
        // The second entry is the chance, and an equal number still succeeds: 30 lets numbers up
        // to 30 pass. One draw decides for all the buffs together.
        if (PVPRndUtil::GetNumber() > whole(1)) return;
        // The entries from the third on are buff ids, so a list of five can add three buffs.
        for (std::size_t i = 2; i < list.size(); ++i)
            BuffMgr::AddBuff(whole(i), attack, defense, &skill, datas);
    }
}

} // namespace Orvan
