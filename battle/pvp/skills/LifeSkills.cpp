// Skills that give and take life.

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/SkillKinds.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

void PVPSkillSetHp::Cast(PVPEntity& en, PVPDatas& datas) {
    const auto& row = Config();
    for (const int id : TargetList) {
        PVPEntity* target = datas.Get(id);
        if (!target) continue;
        const int hp = TruncToInt(row.consumehp);
        // SetReBornWithHp is the fallback for a target that BringBack did not bring back. With
        // consumehp at 0 both are skipped, and the target gets just the buffs and the bullet.
        if (row.consumehp > 0 && !PVPRoster::BringBack(*target, hp, nullptr)) {
            target->SetReBornWithHp(hp, nullptr);
        }
        BuffMgr::AddBuffByCastTarget(SkillConfigId, en, *target, this, datas);
        if (row.buttleId != 0) Shoot(en, id, ePVPBulletType::Attack, eHangingPoint::Hit, datas);
    }
    // The base cast comes last here, so the targets already have their HP and buffs when it runs.
    PVPSkillBase::Cast(en, datas);
}

void PVPSkillSelfmutilation::Cast(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase::Cast(en, datas);
    const int id = Config().buttleId;
    const auto* bullet = id > 0 ? Config::ConfigMgr::GetBulletConfig().GetItem(id) : nullptr;
    const auto hurt = [self = KeepSkill(this), &en, &datas](const Value&) {
        static_cast<PVPSkillSelfmutilation&>(*self).Hurt(en, datas);
    };
    // The damage waits for the bullet's delay; without a bullet id or a row for it the delay is 0
    // frames. The captured handle keeps the skill alive until then.
    BattleModel::Instance().RunFrameWithSelfTimer(bullet ? GetFrameByTime(bullet->delayTime) : 0, hurt, {},
                                                  en);
}

void PVPSkillSelfmutilation::Hurt(PVPEntity& en, PVPDatas& datas) {
    const auto take = [this](PVPEntity& entity, int hp) {
        entity.AddHp(-hp, this, false);
        entity.AddDamageTip(entity.ID(), hp, eDamageTextType::PVPNormal, this, eTipType::Damage);
    };
    // A percentage of the HP the caster has when the delay is over, worked out before the loss is
    // applied: 800 HP and a consumehp of 25 cost 200.
    const int damage = TruncToInt(Config().consumehp * static_cast<float>(en.Hp()) / 100);
    take(en, damage);
    // Each target takes this whole share, it is not split among them: with deducthp at 50 and a
    // damage of 200, each loses 100. The product is formed in 64 bits, since 30000000 * 100 would
    // not fit an int.
    const auto share = static_cast<int>(std::int64_t{Config().deducthp} * damage / 100);
    for (const int id : TargetList) {
        if (PVPEntity* target = datas.Get(id)) take(*target, share);
    }
}

void PVPSkillAngel::Cast(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase::Cast(en, datas);
    for (const int id : TargetList) {
        auto* role = AsKind<PVPEntityRole>(datas.Get(id));
        if (!role) continue;
        PVPComDeadRevive& revive = *role->CheckAndAddComp<PVPComDeadRevive>();
        // The first skill to reach the role stays its source, while chance and ratio below are
        // those of the latest cast. A consumehp of 30 becomes a ratio of 0.3.
        if (!revive.SourceSkill) revive.SourceSkill = KeepSkill(this);
        revive.ReviveProbablity = ComPVPSkills::GetSkillProbability(en, *this);
        revive.ReviveHpRatio = Config().consumehp / 100;
    }
}

void PVPDieSkillReborn::Cast(PVPEntity& en, PVPDatas& datas) {
    constexpr float kHpRatio = 0.3f;
    // Asked before the base cast, so that the present cast is not taken for an earlier one.
    const bool isFirst = !IsCasted();
    PVPSkillBase::Cast(en, datas);
    if (!isFirst) return; // or it would never die
    en.SetHp(TruncToInt(static_cast<float>(en.MaxHp()) * kHpRatio));
    en.SetUndead();
    en.BaseData().SetAsNotDisapear();
}

void PVPDieSkillRebornWithClear::Cast(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase::Cast(en, datas);
    UtilBattle::LogDebug("[DoDamage] Cast ");
    // The draw stands first and is made even when cdPoint is empty. The rebirth goes on only for a
    // number below Probability.
    if (PVPRndUtil::GetNumber() >= Probability || !IsHasCDPointData()) return;
    const int hp = TruncToInt(static_cast<float>(GetCDPointValue(0)) / 100 * static_cast<float>(en.MaxHp()));
    // A small percentage can truncate to nothing, as 1 percent of 50 does, and nobody is reborn
    // with 0 HP.
    if (hp < 1) return;
    en.SetReBornWithHp(hp, nullptr);
    if (en.GetBuff()) en.GetBuff()->Clear(en, datas);
    constexpr float kAll = 9999; // seconds
    if (PVPSkillBase* active = en.ActiveSkill()) active->DecreaseCD(kAll, en);
}

PVPSkillCloneSelf::CloneData PVPSkillCloneSelf::GetCloneData(PVPEntity& en) const {
    constexpr int ConfigLen = 5;
    // The caster's own attack and current HP are the fallback, returned when cdPoint is too short.
    CloneData data{TruncToInt(en.GetBasicData(eAttribute::PhysicalAttack, 0)), static_cast<int>(en.Hp())};
    if (CDPointDataCount() < ConfigLen) {
        Logger::LogError("分身技能的cdPoint字段没有配置克隆体需要的数据，需要列表长度 " + ToText(ConfigLen));
        return data;
    }
    const float attack = static_cast<float>(GetCDPointValue(0)) / 100;
    const float hp = static_cast<float>(GetCDPointValue(1)) / 100;
    // Attack is a share of the caster's attack, HP a share of its maximum and at least 1. With
    // {50, 30, 10, 1, 0}, 400 attack and 1000 maximum HP, the clone gets 200 attack, 300 HP, 10
    // seconds of life, a delay of one second and no appear effect. A sixth value, if given, is the
    // delete effect.
    data.attack = TruncToInt(attack * static_cast<float>(data.attack));
    data.hp = std::max(TruncToInt(hp * static_cast<float>(en.MaxHp())), 1);
    data.life = static_cast<float>(GetCDPointValue(2));
    data.delay = GetFrameByTime(static_cast<float>(GetCDPointValue(3)));
    data.appearFx = GetCDPointValue(4);
    if (CDPointDataCount() > ConfigLen) data.deleteFx = GetCDPointValue(ConfigLen);
    return data;
}

void PVPSkillCloneSelf::Cast(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase::Cast(en, datas);
    // Worked out once, so all clones of a cast start from the same values.
    const CloneData data = GetCloneData(en);
    for (int i = 0; i < VolleyCount(); ++i)
        CreateOneClone(en, data, datas);
    BuffMgr::AddBuffBySkillBefore(SkillConfigId, en, en, this, datas);
}

void PVPSkillCloneSelf::CreateOneClone(PVPEntity& en, const CloneData& data, PVPDatas& datas) {
    constexpr int kMostHeroes = 50; // clones have skills of their caster's, which may clone again
    // Heroes still waiting to enter count as well as the partners present: 30 waiting and 20
    // present make 50, and no clone is added.
    if (datas.HeroDelayList.Count() + static_cast<int>(datas.Partners(en).size()) >= kMostHeroes) {
        Logger::LogErrorOnce("too many clones of skill " + ToText(SkillConfigId));
        return;
    }
    const auto own = [&](int key) { return TruncToInt(en.GetBasicData(key, 0)); };
    const int id = PVPRoster::AddGenerals(
        en.PosIndex, static_cast<int>(en.Side()), data.attack, 0, 0, 0, 0, 0, data.hp, own(eAttribute::MaxHp),
        data.delay, static_cast<int>(en.DamageType), static_cast<int>(ePVPEntityType::Clone),
        own(eAttribute::Camp), own(eAttribute::Level));
    // The clone was only just added with a delay, so it is looked up by the id of its waiting
    // entry. If that gives no clone, nothing below is done.
    auto* clone = AsKind<PVPEntityClone>(datas.GetEntityByDelay(id));
    if (!clone) return;
    PVPComBaseData& base = clone->BaseData();
    base.Path = en.BaseData().Path;
    base.Icon = en.BaseData().Icon;
    base.CopyDecorationAndWeapon(en.BaseData());
    // Only the normal skill and the probability skills are passed on, each as a new skill made
    // from its id, so clone and caster do not share cast state.
    if (const PVPSkillBase* normal = en.SkillData()->NormalSkill()) {
        clone->SkillData()->AddSkillByID(normal->SkillConfigId, *clone);
    }
    if (const auto* skills = en.SkillData()->GetSkills(eSkillTriggerType::ProbabilitySkill)) {
        for (const PVPSkillRef& skill : *skills)
            clone->SkillData()->AddSkillByID(skill->SkillConfigId, *clone);
    }
    clone->SetSearchTargetRange(en.SearchTargetRange());
    clone->SetInitPos(PVPRoster::GetRolePos(en));
    en.CheckAndAddComp<PVPComClone>();
    if (auto* role = AsKind<PVPEntityRole>(&en)) role->AddCloneEntity(*clone);
    if (data.appearFx != 0) PVPEffects::CreateFxAtPosById(&en, clone->Position(), data.appearFx, this);

    // Copies all basic values of the caster, so the clone's own attack and HP must be set after
    // it, and CalAttribute must come after those.
    en.GetBasicData()->ForEach([&](int key, double value) { clone->GetBasicData()->SetData(key, value); });
    clone->SetPhysicalAttack(data.attack);
    clone->SetHp(data.hp);
    clone->CalAttribute();
    // The clone takes over the caster's clock, so both count frames from the same point.
    clone->SetNow(en.Now());
    const float forward = Config::ConfigMgr::GetOtherConfig().GetFloat("CLONE_MOVE_FORWARD_TIME");
    clone->EntranceNow = PVPController::EntranceFrame - GetFrameByTime(forward);
    PVPComClone& tie = *clone->GetComp<PVPComClone>();
    tie.CloneParent = &en;
    tie.CloneLifeTime = GetFrameByTime(data.life);
    tie.DeleteFx = data.deleteFx;
    // Added last, so that the copying of values above cannot overwrite what the buffs change.
    for (const int buff : Config().buffArr)
        BuffMgr::AddBuff(buff, en, *clone, this, datas);
}

} // namespace Orvan
