/*
 * Turns the calls of the battle logic into what is seen and heard: views, damage texts, notices,
 * masks and camera moves. Calls that need a view look it up by the id of its entity and do nothing
 * without one. Damage takes a detour: ShowPVPDamgeText queues a tip on the entity, and a later
 * UpdateRender takes it out and shows it. DoSkillHalfPauseFx leads the half pause of a skill, from
 * the animation of the caster over the stopped heroes and effects to the camera.
 */
#include "battle/view/pvp/PVPVexelBridging.h"
#include "battle/view/quality/BlackBlockController.h"

#include "battle/hud/bars/HpMgr.h"
#include "battle/hud/cast/PVPActiveSkillBgMgr.h"
#include "battle/hud/lines/Lines.h"
#include "battle/hud/notices/BattleTipMgr.h"
#include "battle/hud/notices/BattleUIMgr.h"
#include "battle/hud/notices/RewardTipMgr.h"
#include "battle/hud/notices/SkillCastInfo.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/hud/texts/TipTexts.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/Const.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/view/pvp/ModelScaler.h"
#include "battle/view/pvp/PVPRenderPlayer.h"
#include "core/modules/ConstApp.h"
#include "core/modules/ConstRenderEvent.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"
#include "engine/EngineTime.h"
#include "platform/audio/AudioMgr.h"

namespace Orvan {

namespace {

// A buff tip goes before the type of the hit. Only PVPNormal is split further, by the skill that
// dealt it: a hit that is not from a normal skill becomes PVPProbability or PVPSkill.
eDamageTextType TextTypeOf(eTipType tip, const DamageTipQueueInfo& hit) {
    if (tip == eTipType::Buff) return eDamageTextType::BuffDamage;
    if (hit.Type != eDamageTextType::PVPNormal || hit.IsNormalSkill) return hit.Type;
    return hit.IsProbabilitySkill ? eDamageTextType::PVPProbability : eDamageTextType::PVPSkill;
}

} // namespace

PVPVexelBridging& PVPVexelBridging::Instance() {
    static auto* bridging = new PVPVexelBridging; // outlives all objects
    return *bridging;
}

Vec3 PVPVexelBridging::GetPointForEffect(const PVPEntity* owner, int targetId, int point) {
    return PVPRender.GetPointForEffect(owner, targetId, point);
}

void PVPVexelBridging::Init() {
    ConstApp::SetDefault(30);
    BattleTipMgr::Instance().Init();
}

void PVPVexelBridging::Clear() {
    mCamera.Clear();
    if (!ITowerBattle::IsLevelOn()) { // or they are the level's
        BlackBlockController::Hide();
        HpMgr::Instance().Clear();
        HpMgr::Instance().SetRootState(true);
        BattleTipMgr::Instance().Clear();
        BattleUIMgr::Instance().Clear();
        UIPoolableFactory::Clear();
        DamageTextMgr::Instance().Clear();
    }
    // What follows belongs to the PVP battle alone, so it goes even while a level is on.
    PVPKillUIMgr::Instance().Clear();
    PVPActiveSkillBgMgr::Instance().Clear();
    mPreshow.Clear();
    PVPRender.Clear();
}

void PVPVexelBridging::SetTimeScale(float scale) {
    EngineTime::SetTimeScale(scale);
}

void PVPVexelBridging::UpdateRender(PVPDatas& datas) {
    if (!PVPController::IsRender) return;
    for (const PVPHeroes* heroes : {&datas.AttackGenerals, &datas.DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes) {
            ShowDamageTip(*hero);
            PVPRender.OnUpdate(*hero, datas);
        }
    }
    for (int i = 0; i < datas.Others().Count(); ++i)
        PVPRender.OnUpdate(*datas.Others().GetIndex(i), datas);
    DamageTextMgr::Instance().UpdateLogic();
}

void PVPVexelBridging::Add(PVPEntity& entity, PVPDatas& datas) {
    // While rendering is off no view is made here, and later lookups by this id find none.
    if (PVPController::IsRender) PVPRender.Add(entity, datas);
}

void PVPVexelBridging::PlayAnim(int id, const std::string& animName) {
    PVPRenderBase* view = PVPController::IsRender ? PVPRender.Get(id) : nullptr;
    if (view) view->PlayAnimation(animName);
}

// The callers here need no look at IsRender: they skip an entity without a view, and one whose
// view is not a hero's.
PVPRenderPlayer* PVPVexelBridging::HeroView(const PVPEntity& entity) const {
    return As<PVPRenderPlayer>(PVPRender.Get(entity.ID()));
}

void PVPVexelBridging::FaceToAttackTarget(PVPEntity& entity, const std::vector<int>& targetList,
                                          PVPDatas& datas) {
    if (PVPRenderPlayer* view = HeroView(entity)) view->FaceToAttackTarget(targetList, datas);
}

void PVPVexelBridging::FaceToTarget(PVPEntity& entity, int target, PVPDatas& datas) {
    if (PVPRenderPlayer* view = HeroView(entity)) view->FaceToTarget(target, datas);
}

void PVPVexelBridging::UpdateRotation(PVPEntityRole& hero, PVPDatas& datas) {
    if (PVPRenderPlayer* view = HeroView(hero)) view->ForceUpdateRotation(datas);
}

// Places a knocked entity along its path by the frames already used: with 10 in total and 4 left,
// part is 0.6. The curve adds the height on top. KnockTotalFrames is the divisor and must be above
// 0.
void PVPVexelBridging::RunPVPActionKnock(PVPEntity& en, PVPDatas&) {
    if (!PVPController::IsRender) return;
    const PVPComKnock& knock = en.KnockData();
    const float part = static_cast<float>(knock.KnockTotalFrames - knock.KnockFrames) /
                       static_cast<float>(knock.KnockTotalFrames);
    const Vec3 pos =
        Vec3::Lerp(knock.KnockStartPos, knock.KnockEndPos, part) + Vec3::Up * knock.KnockCurve.Evaluate(part);
    // A pull ignores whether the place can be entered. Otherwise a blocked place leaves the entity
    // where it was drawn last, and a later frame tries again further along.
    if (knock.IsPulled || en.MoveData()->IsCanMoveTo(pos.x, pos.z)) en.SetRenderPos(pos);
}

void PVPVexelBridging::PauseAllRender(bool isPause) {
    if (PVPController::IsRender) PVPRender.PauseAllRender(isPause);
}

void PVPVexelBridging::RefreshHeroPauseState(const PVPHeroes& heroes) {
    for (const auto& [id, hero] : heroes)
        RefeshHeroPauseStateSingle(*hero);
}

// Asks the controller anew each time, so the same call both stops the view and lets it go on.
void PVPVexelBridging::RefeshHeroPauseStateSingle(PVPEntity& hero) {
    PVPRenderBase* view = PVPController::IsRender ? PVPRender.Get(hero.ID()) : nullptr;
    if (view) view->SetPauseState(PVPController::Instance().IsStopAnimation(hero));
}

// Deals with the effects, not the heroes, while a skill holds the battle. Effects of a skill that
// is itself in the half pause are masked instead of paused; the others stand still until
// ClearPause.
void PVPVexelBridging::StopOtherAnimation(PVPEntity&, PVPSkillBase&, PVPDatas& datas) {
    if (!PVPController::IsRender) return;
    for (int i = 0; i < datas.Others().Count(); ++i) {
        const auto* effect = As<PVPEntityEffect>(datas.Others().GetIndex(i));
        PVPRenderBase* view = effect ? PVPRender.Get(effect->ID()) : nullptr;
        if (!view) continue;
        if (PVPHalfPauseMgr::IsSkillHalfPausing(effect->AttackFxSorceSkill.get())) {
            PVPHalfPauseMgr::AddMask(effect->ID());
        } else {
            PVPRender.AddPause(*view);
        }
    }
}

void PVPVexelBridging::DoSkillHalfPauseFx(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas) {
    if (!PVPController::IsRender || PVPController::Instance().IsEnd()) return;
    if (PVPRenderBase* view = PVPRender.Get(entity.ID())) {
        view->PlayAnimation(skill.GetSkillAnimName());
        if (skill.ScaleFactor > 0) {
            UtilGameObject::AddComponetIfNone<ModelScaler>(&view->GetSceneObject())
                ->OnDoScale(entity.Scale(), skill.ScaleTimeToMax, skill.ScaleTimeToMin, skill.ScaleDuration,
                            skill.ScaleFactor);
        }
    }
    RefreshHeroPauseState(datas.AttackGenerals);
    RefreshHeroPauseState(datas.DefenseGenerals);
    StopOtherAnimation(entity, skill, datas);
    if (skill.ActiveSkillMaskType != eActiveSkillMaskType::Normal) {
        // SameSide masks the partners of the caster; any other type but Normal masks its
        // opponents.
        const bool isOwnSide = skill.ActiveSkillMaskType == eActiveSkillMaskType::SameSide;
        for (const auto& [id, hero] : isOwnSide ? datas.Partners(entity) : datas.Opponents(entity))
            PVPHalfPauseMgr::AddMask(id);
    }
    // Runs later through RunScreenFrame, when the caster may be gone, so its reference is checked
    // first. The skill is kept alive by `keep`. `datas` is only captured by reference and must
    // still exist then.
    const auto focus = [this, caster = Ref(&entity), keep = KeepSkill(&skill), &datas] {
        if (caster) PlayCamFocusWithEntity(*caster, *keep, datas);
    };
    BattleModel::Instance().RunScreenFrame(1, focus);
}

// Works out the places for the camera from the targets that are still found; the others count for
// the mask only. With the caster at 0 and targets at 3, 8 and 5 on one line, the center is 4,
// halfway to the farthest, and the defender is 5, the last one. Without targets all four places
// are the caster's own.
void PVPVexelBridging::PlayCamFocusWithEntity(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas) {
    const bool isDark = BattleProxy::Instance().IsShowBlackBlock;
    if (isDark) PVPHalfPauseMgr::AddMask(entity.ID());
    const Vec3 start = entity.Position();
    Vec3 last = start, farthest = start;
    float distance = 0;
    std::vector<Vec3> places;
    for (const int id : skill.TargetList) {
        if (isDark) PVPHalfPauseMgr::AddMask(id);
        const PVPEntity* target = datas.Get(id);
        if (!target) continue;
        last = target->Position();
        places.push_back(last);
        if (const float way = Vec3::Distance(start, last); way > distance) {
            distance = way;
            farthest = last;
        }
    }
    const std::vector<CamEventConfig>* events = skill.GetCamConfig();
    // The masks above are set even for a skill without camera events.
    if (!events) return;
    const Vec3 middle = places.empty() ? start : UtilMath::GetCenterForPoints(places);
    mCamera.PlayCamFocus({(start + farthest) * 0.5f, start, last, middle}, *events);
}

void PVPVexelBridging::AddMaskAttribute(int id, int targetLayer) {
    PVPRenderBase* view = PVPController::IsRender ? PVPRender.Get(id) : nullptr;
    if (view) view->SetLayer(targetLayer);
}

void PVPVexelBridging::AddMaskAttributeFxLayer(int id) {
    PVPEffects::AddMaskAttribute(id, ConstLayer::FxLayer);
}

void PVPVexelBridging::HandlerRenderEventSetLayerFxLayer(int id) {
    if (PVPEntity* entity = HeroFight().Get(id))
        entity->HandleRenderEvent(ConstRenderEvent::SetLayer, ConstLayer::FxLayer);
}

void PVPVexelBridging::TryAddHalfPauseMaskOnDamage(const PVPSkillBase* skill, PVPEntity&, int targetID,
                                                   PVPDatas&) {
    if (PVPHalfPauseMgr::IsSkillHalfPausing(skill)) PVPHalfPauseMgr::AddMask(targetID);
}

// Counts only while the entity is in the half pause. Damage comes in below 0 and adds up over all
// who are hurt: -120 and then -80 make -200, shown as 200 above the second.
void PVPVexelBridging::AddHalfPauseDamage(PVPEntity& en, int damage) {
    if (!PVPHalfPauseMgr::IsEntityHalfPausing(&en)) return;
    _totalDamage += damage;
    _totalDamgageEntity = &en;
}

// Shows the sum but keeps it, so a second call shows it again until ResetHalfPauseDamage.
void PVPVexelBridging::CheckHalfPauseTotalDamage() {
    if (_totalDamage == 0 || !_totalDamgageEntity) return;
    DamageTextMgr::Instance().ShowDamage(PVPRender.GetPoint(_totalDamgageEntity->ID(), eHangingPoint::Top),
                                         std::abs(_totalDamage), eDamageTextType::PVPSkillTotal);
}

// Only queues the tip; it is seen once UpdateRender empties the queue. The entity may be gone when
// the frames are over, and then the tip is dropped. The skill is held meanwhile, so that its
// pointer is still good.
void PVPVexelBridging::ShowPVPDamgeText(int frame, PVPEntity& entity, eDamageTextType type, int damage,
                                        const PVPSkillBase* skill) {
    const auto queue = [=, hurt = Ref(&entity), keep = KeepSkill(const_cast<PVPSkillBase*>(skill))] {
        if (hurt) hurt->AddDamageTip(hurt->ID(), damage, type, keep.get(), eTipType::Damage);
    };
    BattleModel::Instance().RunScreenFrame(frame, queue);
}

// Takes each tip out before showing it, so none is shown twice. The invincible text is left out
// when the view has no top point, and a tip of another type without damage data is taken out
// unseen.
void PVPVexelBridging::ShowDamageTip(PVPEntity& entity) {
    while (!entity.TipQueue.empty()) {
        const TipQueueInfo tip = entity.TipQueue.Dequeue();
        if (tip.Type == eTipType::InvinsibleText) {
            if (const Transform* top = PVPRender.GetPointTrans(entity.ID(), eHangingPoint::Top))
                UIPoolableFactory::Get<InvinsibleText>({top->Position()});
        } else if (const auto* hit = std::get_if<DamageTipQueueInfo>(&tip.Data)) {
            PVPRender.ShowDamageTip(entity, std::abs(hit->Damage), TextTypeOf(tip.Type, *hit),
                                    hit->SourceSkill);
        }
    }
}

void PVPVexelBridging::ShowActiveSkillBg(int tribal) {
    if (PVPController::IsRender) PVPActiveSkillBgMgr::Instance().Show(tribal);
}

void PVPVexelBridging::HideActiveSkillBg() {
    PVPActiveSkillBgMgr::Instance().Hide();
}

// The attacker's IsShowKillUI alone decides whether a kill is shown. A side that is neither Attack
// nor Defense is logged, yet the notice still goes out, marked as not from the attackers.
void PVPVexelBridging::AddKill(PVPEntity& attack, PVPEntity& defense) {
    if (!PVPController::IsRender || !attack.IsShowKillUI) return;
    const auto data = std::make_shared<KillData>(eBattleUIShowType::One);
    data->attackIcon = attack.BaseData().Icon;
    data->attackName = attack.BaseData().Name;
    data->defenseIcon = defense.BaseData().Icon;
    data->defenseName = defense.BaseData().Name;
    data->IsAttack = attack.Side() == eBattleSide::Attack;
    if (!data->IsAttack && attack.Side() != eBattleSide::Defense)
        Logger::LogError(fmt::format("阵营不对 {}", static_cast<int>(attack.Side())));
    PVPKillUIMgr::Instance().Add(data);
}

// Announces a skill 6 units above its caster. The caster must be a hero, and the skill must not be
// a normal one and must have one of the listed types. Any side other than Attack gets the display
// of the defenders.
void PVPVexelBridging::CheckShowSkillCastInfo(PVPEntity& en, PVPSkillBase& skill) {
    constexpr int kShownTypes[] = {2, 8, 25, 26};
    constexpr Vec3 kAbove{0, 6, 0};
    auto* hero = AsKind<PVPEntityRole>(&en);
    if (!PVPController::IsRender || skill.IsNormalSkill() || !hero) return;
    if (std::ranges::find(kShownTypes, skill.Config().skillType) == std::end(kShownTypes)) return;
    const PVPComBaseData& look = en.BaseData();
    SkillCastInfoData data{skill.Config().name, look.Icon, look.QualityIcon, en.Position() + kAbove, hero};
    if (en.Side() == eBattleSide::Attack) {
        UIPoolableFactory::Get<SkillCastInfoAtk>(std::move(data));
    } else {
        UIPoolableFactory::Get<SkillCastInfoDef>(std::move(data));
    }
}

std::shared_ptr<void> PVPVexelBridging::ShowLine(PVPEntity& from, PVPEntity& to, int effectId) {
    if (!PVPController::IsRender) return nullptr;
    const int item = BuffRenderLine::Show(from, to, effectId);
    // `this` only makes the handle non-null; the deleter ignores it, so the bridging itself is
    // never deleted. The deleter keeps the id instead of a pointer, since the line may have ended
    // by then.
    return std::shared_ptr<void>(this, [item](void*) {
        if (UIPoolBase* shown = UIPoolableFactory::Find(item)) shown->Dispose();
    });
}

void PVPVexelBridging::ShowRedUIItem() {
    if (PVPController::IsRender) PVPRenders::ShowRedUIItem();
}

void PVPVexelBridging::ShowTip(const std::string& text) {
    if (!text.empty()) RewardTipMgr::Instance().Show(text);
}

// GetPoint falls back to the target's own place, so the effect does not depend on the hanging
// point.
void PVPVexelBridging::ShowFloatEffect(int id) {
    if (PVPController::IsRender)
        FloatEffect::Show(Const::PVP_EFFECT_ID_SKILL, PVPRender.GetPoint(id, eHangingPoint::Hit));
}

void PVPVexelBridging::PlayAudio(int id) {
    AudioMgr::Instance().PlayAudio(id);
}

} // namespace Orvan
