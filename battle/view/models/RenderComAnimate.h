#pragma once

#include "battle/view/models/RenderComp.h"

namespace Orvan {

class ClipPlayer;

// Plays a model's animations by name. Times are seconds, speeds factors of the normal one.
class RenderComAnimateBase : public RenderComp {
    ORVAN_TYPE(RenderComAnimateBase, RenderComp)

public:
    int id = 0;              // of the entity
    bool ForceStop = false;  // frozen by the player who aims a skill
    int lastBattleSpeed = 0; // these two as the view has seen them last
    int lastSlowFrame = 0;
    int SlowFrame = 0; // rendered frames of a hit-stop that are left, and its speed
    float SlowFrameRatio = 0;

    void InitView(SceneObject& model) override;
    void Clear() override { current.clear(); }
    virtual void ResetAnimation(SceneObject& model) = 0; // another model goes on with the same animation

    virtual void Play(const std::string& name) = 0; // goes on with a running one, but attacks begin anew
    virtual void PlayFromStart(const std::string& name) = 0;
    void PlaySkill(const std::string& name); // the log says when the model lacks the clip
    virtual void Stop() = 0;
    virtual void CheckAnimationState() {} // one that has come to its end begins anew

    virtual float GetLength(const std::string& name) const = 0; // 1 for an unknown one
    virtual float GetSpeed(const std::string& name) const = 0;
    virtual void SetSpeed(float speed, const std::string& name) = 0;
    virtual void SetSpeed(float speed) = 0; // of the walk
    virtual void ResetSpeed() = 0;
    void SetGotHurtSpeed(float Speed) { SetSpeed(Speed, "hurt"); }
    void SetAttackSpeed(float attackSpeed, const std::string& name);
    // Make the animation last so long; 0: as long as it is.
    void SetAttackPlayLength(float attackTime, const std::string& name);
    void SetSkillPlayLength(float skillTime, const std::string& name);
    void SetSlowFrame(int frameCount, float slowRatio); // not while another hit-stop lasts

    virtual float GetCurAnimSpeed() const = 0;
    virtual void ForceStopCurAni() = 0;
    virtual void RecoverCurAniSpeed(float speed) = 0;

protected:
    virtual const ClipPlayer* Player() const = 0; // null when the model has none

    std::string current; // started last
    float speed = 1;

private:
    void SetPlayLength(float seconds, const std::string& name, float& last);

    Ref<SceneObject> mOwnModel;

    float attack_speed = 0, skill_time_length = 0; // set last
};

// By the animator of a model.
class RenderComAnimateRole : public RenderComAnimateBase {
    ORVAN_TYPE(RenderComAnimateRole, RenderComAnimateBase)

public:
    void ResetAnimation(SceneObject& model) override;
    void Play(const std::string& name) override;
    void PlayFromStart(const std::string& name) override;
    void Stop() override { SetAnimatorSpeed(0); }
    float GetLength(const std::string& name) const override;
    float GetSpeed(const std::string& name) const override { return _dicKey2Speed.GetOr(name, 1); }
    void SetSpeed(float speed, const std::string& name) override;
    void SetSpeed(float speed) override;
    void ResetSpeed() override { SetAnimatorSpeed(1); }
    float GetCurAnimSpeed() const override { return GetSpeed(current); }
    void ForceStopCurAni() override { SetAnimatorSpeed(0); }
    void RecoverCurAniSpeed(float speed) override { SetAnimatorSpeed(speed); }

private:
    const ClipPlayer* Player() const override;
    void SetAnimatorSpeed(float value) const;

    Ref<Animator> _animator;
    SlotMap<std::string, float> _dicKey2Speed;
};

// By an animation component, whose clips carry their speeds.
class RenderComAnimation : public RenderComAnimateBase {
    ORVAN_TYPE(RenderComAnimation, RenderComAnimateBase)

public:
    void ResetAnimation(SceneObject& model) override;
    void Play(const std::string& name) override;
    void PlayFromStart(const std::string& name) override;
    void Stop() override;
    void CheckAnimationState() override;
    float GetLength(const std::string& name) const override;
    float GetSpeed(const std::string& name) const override;
    void SetSpeed(float speed, const std::string& name) override;
    void SetSpeed(float speed) override;
    void ResetSpeed() override;
    float GetCurAnimSpeed() const override;
    void ForceStopCurAni() override { ForceSetSpeed(0); }
    void RecoverCurAniSpeed(float speed) override { ForceSetSpeed(speed); }
    bool IsFinish(const std::string& name) const { return !IsPlaying(name); }

private:
    const ClipPlayer* Player() const override;
    bool IsPlaying(const std::string& name) const;
    void ForceSetSpeed(float speed);

    Ref<Animation> mAnimation;
};

} // namespace Orvan
