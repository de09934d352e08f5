/*
 * Plays a chain of effects and gives the towers energy at its end: a burst at the first wall, a
 * flight to each tower, a burst there, then the rising energy. Each step starts the next from a
 * callback of a load, a timer or a tween. mRun ties these callbacks to the run they belong to, and
 * _towerCount tells when the last tower is done. Effects and tweens are listed while they are in
 * use, so that Stop can end everything at any step.
 */
#include "battle/view/effects/LoserAnimMgr.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/AttributeTower.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/widgets/motion/AnimationCurveCom.h"

namespace Orvan {

ORVAN_DEFINE(LoserAnimMgr)

namespace {

constexpr const char* kWallBurst = "Battle/Pendant/LoserAnim/loser_anim_effect_end_point.prefab";
constexpr const char* kEnergy = "Battle/Pendant/LoserAnim/loser_anim_effect.prefab";
constexpr const char* kTowerBurst = "Battle/Pendant/LoserAnim/loser_anim_effect_target.prefab";

// The arc grows with the way: a distance of 10 gives 4, and even a distance of 0 leaves 1.
float HeightOf(float distance) {
    return 0.3f * distance + 1;
}

// What the tower's last active skill needs; what it has when there is none.
int FullEnergy(AttributeTower& tower) {
    const auto* skills = tower.Skills->ActiveSkillList();
    if (!skills || skills->empty()) return tower.CurEnergy();
    // Of two or more skills the second counts, otherwise the sole one.
    return (*skills)[skills->size() > 1 ? 1 : 0]->NeedEnergy;
}

} // namespace

std::vector<Vec3> LoserAnimMgr::GetTweenPath(const Vec3& begin, const Vec3& end) {
    const Vec3 middle = (begin + end) * 0.5f;
    // The height of the middle comes from the distance alone: from (0, 0, 0) to (10, 0, 0) it is
    // (5, 4, 0).
    return {begin, {middle.x, HeightOf(Vec3::Distance(begin, end)), middle.z}, end};
}

void LoserAnimMgr::Play(const ScriptFunction& callback) {
    Clear();
    // Has to follow Clear, which marks the run as cleared.
    _isCleared = false;
    _callback = callback;
    const auto& walls = BattleProxy::Instance().Datas.EndPointsMgr.EndPointList;
    // Without a wall the run ends here, and the callback comes before Play returns.
    if (walls.empty()) return Clear();
    const Vec3 place = walls.front()->PosCurrent();
    ShowBurst(kWallBurst, place, [this, place] { FlyToTowers(place); });
}

void LoserAnimMgr::Clear() {
    // Taken out first because Stop empties _callback; this also keeps a second Clear from calling
    // it again.
    const ScriptFunction callback = std::exchange(_callback, {});
    Stop();
    if (callback) callback(); // last: it may begin anew
}

void LoserAnimMgr::Stop() {
    _callback = {};
    // From here on, pending loads are unwanted and a burst timer of the old run returns without
    // its next step.
    ++mRun;
    _isCleared = true;
    _towerCount = 0;
    _timer.Clear();
    // Tweens end before the effects they move go back to the pool. Each list is emptied before it
    // is walked, so nothing called on the way can change it underfoot.
    for (const Ref<Tween>& tween : std::exchange(mTweens, {}))
        if (tween) tween->Kill();
    for (const Ref<SceneObject>& effect : std::exchange(_listToRemove, {}))
        if (effect) ModelPoolMgr::Instance().UnLoad(effect.get());
}

void LoserAnimMgr::Load(const std::string& path, const Vec3& place, const Next& next) {
    const auto isWanted = [this, run = mRun] { return run == mRun; };
    const auto arrived = [this, next](SceneObject* effect, Resource*) {
        // Listed before the next step runs, so a Stop from within that step gives this effect back
        // too.
        _listToRemove.emplace_back(effect);
        next(effect);
    };
    ModelPoolMgr::Instance().LoadWithInitPos(path, place, ResourceRefType::Effect, arrived, isWanted,
                                             [next] { next(nullptr); });
}

void LoserAnimMgr::UnLoad(SceneObject* effect) {
    // Only a listed effect is given back, so one that Stop has already returned doesn't reach the
    // pool twice.
    if (std::erase(_listToRemove, effect) > 0) ModelPoolMgr::Instance().UnLoad(effect);
}

void LoserAnimMgr::ShowBurst(const std::string& path, const Vec3& place, const std::function<void()>& next) {
    constexpr float kSeconds = 1.5f;
    Load(path, place, [this, next](SceneObject* burst) {
        // The wait starts when the load answers, and it also runs without an effect, so a missing
        // burst doesn't break the chain.
        const auto end = [this, next, run = mRun, effect = Ref(burst)](const Value&) {
            if (run != mRun) return;
            if (effect) UnLoad(effect.get());
            next();
        };
        _timer.AddTime(kSeconds, end);
    });
}

Tween* LoserAnimMgr::Track(Tween* tween) {
    mTweens.emplace_back(tween);
    return tween;
}

void LoserAnimMgr::FlyToTowers(const Vec3& from) {
    auto& towers = BattleProxy::Instance().Datas.Towers;
    // Set before the first flight, since each tower counts it down when it is done, also one whose
    // effect is missing.
    _towerCount = towers.Count();
    if (_towerCount == 0) return Clear();
    std::vector<Ref<AttributeTower>> all;
    towers.ForEach([&all](AttributeTower& tower) { all.emplace_back(&tower); });
    // The towers are walked in a list of their own, and the check ends the walk if a step has
    // cleared this run meanwhile.
    for (const int run = mRun; const Ref<AttributeTower>& tower : all)
        if (run == mRun) FlyToTower(*tower, from);
}

void LoserAnimMgr::FlyToTower(AttributeTower& tower, const Vec3& from) {
    const float distance = Vec3::Distance(tower.PosCurrent(), from);
    Load(kEnergy, from, [this, from, distance, target = Ref(&tower)](SceneObject* energy) {
        // A tower that is gone still has to be counted, or the callback would never come.
        if (!target) return FinishTower();
        if (!energy) return FillTower(*target);
        const auto* arc = energy->GetComponent<AnimationCurveCom>();
        const auto show = [=, curve = arc ? arc->Curve : AnimationCurve()](const Vec3& place) {
            // The share of the way covered picks the point on the curve. For a distance of 20 the
            // flight takes 0.5 seconds and the curve is scaled by 7; after 10 units it is read at
            // 0.5. A distance of 0 counts as arrived, which avoids dividing by it.
            const float part = distance > 0 ? Vec3::Distance(place, from) / distance : 1;
            energy->GetTransform().SetPosition({place.x, curve.Evaluate(part) * HeightOf(distance), place.z});
        };
        Tween* flight = Track(Tween::To(
            energy, distance / _speed, target->PosCurrent(),
            [energy] { return energy->GetTransform().Position(); }, show));
        flight->ease = Ease::Linear;
        flight->onComplete += [this, target, energy] {
            UnLoad(energy);
            target ? FillTower(*target) : FinishTower();
        };
    });
}

void LoserAnimMgr::FillTower(AttributeTower& tower) {
    ShowBurst(kTowerBurst, tower.PosCurrent(), [this, target = Ref(&tower)] {
        if (!target) return FinishTower();
        // Raises the energy from its current value to the full one; the tower is checked at each
        // step because it may vanish meanwhile.
        Tween* filling = Track(Tween::To(
            nullptr, 1, FullEnergy(*target), [target] { return target ? target->CurEnergy() : 0; },
            [target](int energy) {
                if (target) target->SetCurEnergy(energy);
            }));
        filling->onComplete += [this] { FinishTower(); };
    });
}

void LoserAnimMgr::FinishTower() {
    // With three towers, the third call ends the run and calls back.
    if (--_towerCount == 0) Clear();
}

} // namespace Orvan
