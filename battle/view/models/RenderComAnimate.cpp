/*
 * Starts clips by name, through an animator or an animation component. `Play` decides whether a
 * clip has to begin anew, and `PlayFromStart` begins it and notes it in `current`. When a model is
 * exchanged, `ResetAnimation` finds the new player and starts `current` on it. The animator has
 * one speed for everything, so the speed of each name is kept in a table here; the component keeps
 * speeds on its clips.
 */
#include "battle/view/models/RenderComAnimate.h"

#include <algorithm>

#include "core/log/Logger.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"

namespace Orvan {

ORVAN_DEFINE_AS(RenderComAnimateBase, "Orvan.Render.RenderComAnimateBase")
ORVAN_DEFINE_AS(RenderComAnimateRole, "Orvan.Render.RenderComAnimateRole")
ORVAN_DEFINE_AS(RenderComAnimation, "Orvan.Render.RenderComAnimation")

void RenderComAnimateBase::InitView(SceneObject& model) {
    mOwnModel = &model;
    ResetAnimation(model);
}

void RenderComAnimateBase::PlaySkill(const std::string& name) {
    const ClipPlayer* player = Player();
    const bool isMissing = player && !name.empty() && !player->HasClip(name);
    // Another shape need not have the clips of its holder's skills.
    if (isMissing && mOwnModel && player->GetTransform().IsBelow(mOwnModel->GetTransform()))
        Logger::LogErrorOnce(fmt::format("the model {} has no clip {} for its skill", mOwnModel->name, name));
    // Played even when the clip is missing; the check above only reports it.
    Play(name);
}

void RenderComAnimateBase::SetAttackSpeed(float attackSpeed, const std::string& name) {
    SetSpeed(attackSpeed, name);
    attack_speed = attackSpeed;
}

void RenderComAnimateBase::SetPlayLength(float seconds, const std::string& name, float& last) {
    if (seconds <= 0) return SetSpeed(1, name);
    // A clip of 2 seconds that has to last 0.5 gets speed 4. An unknown clip counts as 1 second
    // long and would get 2.
    const float speed = GetLength(name) / seconds;
    // `last` is shared by several names, and isn't updated when the speed goes back to 1 above.
    // Only together with the clip's own speed does it prove that there is nothing to do.
    if (speed == last && speed == GetSpeed(name)) return;
    SetSpeed(speed, name);
    last = speed;
}

void RenderComAnimateBase::SetAttackPlayLength(float attackTime, const std::string& name) {
    SetPlayLength(attackTime, name, attack_speed);
}

void RenderComAnimateBase::SetSkillPlayLength(float skillTime, const std::string& name) {
    SetPlayLength(skillTime, name, skill_time_length);
}

void RenderComAnimateBase::SetSlowFrame(int frameCount, float slowRatio) {
    if (SlowFrame > 0) return;
    SlowFrame = frameCount;
    SlowFrameRatio = slowRatio;
}

void RenderComAnimateRole::ResetAnimation(SceneObject& model) {
    const SceneObject* turn = UtilGameObject::FindChild(&model, "turn");
    // Animators below "turn" are preferred; the whole model is searched only when there are none.
    std::vector<Animator*> animators = (turn ? turn : &model)->GetComponentsInChildren<Animator>(true);
    if (animators.empty()) animators = model.GetComponentsInChildren<Animator>(true);
    // Among several, the first whose object has "fbx" in its name wins, otherwise simply the
    // first. With none at all the player is null, and playing does nothing.
    const auto best = std::ranges::find_if(animators, [](const Animator* animator) {
        return animator->GetSceneObject().name.find("fbx") != std::string::npos;
    });
    _animator = best != animators.end() ? *best : animators.empty() ? nullptr : animators.front();
    if (!current.empty()) PlayFromStart(current);
}

const ClipPlayer* RenderComAnimateRole::Player() const {
    return _animator.get();
}

void RenderComAnimateRole::Play(const std::string& name) {
    if (!_animator || name.empty()) return;
    const auto has = [&name](const char* part) { return name.find(part) != std::string::npos; };
    // Names containing "attack" or "skill" start over at each call. Others start only if they
    // differ both from the name started last and from the animator's clip, so repeating "run" each
    // frame doesn't restart it.
    if (has("attack") || has("skill") || (name != current && name != _animator->Clip())) PlayFromStart(name);
}

void RenderComAnimateRole::PlayFromStart(const std::string& name) {
    if (!_animator) return;
    // Needed at each start, since the animator still has the speed of the previous clip, or 0
    // after `Stop`. A name without an entry gets 1.
    _animator->SetSpeed(GetSpeed(name));
    _animator->Play(name);
    current = name;
}

float RenderComAnimateRole::GetLength(const std::string& name) const {
    return _animator && _animator->HasClip(name) ? _animator->Length(name) : 1;
}

void RenderComAnimateRole::SetSpeed(float value, const std::string& name) {
    if (name.empty()) return;
    // Kept for later starts of this name, and also applied at once, whichever clip is running.
    _dicKey2Speed.Set(name, value);
    SetAnimatorSpeed(value);
}

void RenderComAnimateRole::SetSpeed(float value) {
    if (value == speed) return;
    SetAnimatorSpeed(value);
    speed = value;
    Play(current);
}

void RenderComAnimateRole::SetAnimatorSpeed(float value) const {
    if (_animator) _animator->SetSpeed(value);
}

void RenderComAnimation::ResetAnimation(SceneObject& model) {
    mAnimation = model.GetComponentInChildren<Animation>(true);
    // Only reported: without a component, lengths and speeds count as 1 and nothing is played.
    if (!mAnimation) Logger::LogError("缺少动画文件  " + model.name);
    if (!current.empty()) PlayFromStart(current);
}

const ClipPlayer* RenderComAnimation::Player() const {
    return mAnimation.get();
}

bool RenderComAnimation::IsPlaying(const std::string& name) const {
    return mAnimation && mAnimation->Clip() == name && mAnimation->IsPlaying();
}

void RenderComAnimation::Play(const std::string& name) {
    if (ForceStop || !mAnimation) return;
    // Here "skill" has to be the whole name, unlike with the animator: "skill2" isn't restarted
    // while it is current.
    const bool isAttack = name.find("attack") != std::string::npos || name == "skill";
    // A clip that has ended but is still current isn't restarted here; `CheckAnimationState` does
    // that.
    if (isAttack || (name != current && !IsPlaying(name))) PlayFromStart(name);
}

void RenderComAnimation::PlayFromStart(const std::string& name) {
    Stop();
    if (mAnimation && !ForceStop && !name.empty()) mAnimation->Play(name);
    // Noted even if `ForceStop` kept the clip from starting, so that `CheckAnimationState` can
    // start it once the freeze is over. An empty name stops the model and leaves nothing to
    // restart.
    current = name;
}

void RenderComAnimation::Stop() {
    if (mAnimation) mAnimation->Stop();
}

void RenderComAnimation::CheckAnimationState() {
    if (!current.empty() && !IsPlaying(current)) PlayFromStart(current);
}

float RenderComAnimation::GetLength(const std::string& name) const {
    return mAnimation && mAnimation->HasClip(name) ? mAnimation->Length(name) : 1;
}

float RenderComAnimation::GetSpeed(const std::string& name) const {
    return mAnimation ? mAnimation->Speed(name) : 1;
}

void RenderComAnimation::SetSpeed(float value, const std::string& name) {
    if (mAnimation && mAnimation->HasClip(name)) mAnimation->SetSpeed(name, value);
}

void RenderComAnimation::SetSpeed(float value) {
    if (value == speed) return;
    // The general speed goes to the "run" clip alone; the others keep theirs. A model without that
    // clip still has the value noted in `speed`.
    SetSpeed(value, "run");
    speed = value;
    Play(current);
}

void RenderComAnimation::ResetSpeed() {
    if (!mAnimation) return;
    // Speeds stay on the clips from one start to the next, so each has to be put back.
    for (const std::string& clip : mAnimation->clips)
        mAnimation->SetSpeed(clip, 1);
}

float RenderComAnimation::GetCurAnimSpeed() const {
    // Reads the default clip, which need not be the one started last.
    const std::string* clip = mAnimation ? mAnimation->DefaultClip() : nullptr;
    return clip ? mAnimation->Speed(*clip) : 1;
}

void RenderComAnimation::ForceSetSpeed(float value) {
    if (!mAnimation) return;
    // Both clips get the value, because they can differ: `GetCurAnimSpeed` reads the default one,
    // while `current` is the one started last.
    if (const std::string* clip = mAnimation->DefaultClip()) SetSpeed(value, *clip);
    SetSpeed(value, current);
}

} // namespace Orvan
