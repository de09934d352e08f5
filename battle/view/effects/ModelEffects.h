#pragma once

#include <set>

#include "core/modules/BaseMono.h"
#include "engine/scene/Animator.h"

namespace Orvan {

// These stand on templates of models and effects.

// Shows the children whose places the scripts have not hidden. All share one set.
class HideNodeByAstro : public BaseMono {
    ORVAN_TYPE(HideNodeByAstro, BaseMono)

public:
    static void ClearHideDict() { HideDict.clear(); }
    static void AddHideIndex(int index) { HideDict.insert(index); }
    static bool IsHideNode(int index) { return HideDict.contains(index); }

private:
    void OnFrameUpdate() override;

    static inline std::set<int> HideDict;
};

enum class eRotationAix { X = 1, Y = 2, Z = 3 };

// Gives its object another angle whenever it is shown.
class RandomRotation : public Behaviour {
    ORVAN_TYPE(RandomRotation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    eRotationAix aix = eRotationAix::X;
    float minAngle = -10, maxAngle = 10; // degrees

private:
    void OnObjectEnabled() override;
};

// The same for all three angles; each range is the least and the greatest one.
class RanomEulerAngle : public Behaviour {
    ORVAN_TYPE(RanomEulerAngle, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Vec2 rangeX, rangeY{0, 360}, rangeZ;

private:
    void OnObjectEnabled() override;
};

// Templates carry it; it does nothing.
class LockRotation : public Behaviour {
    ORVAN_TYPE(LockRotation, Behaviour)

    static void Describe(auto& type) { type.Field("euler", &LockRotation::euler); }

public:
    Vec3 euler;
};

// Plays a state of an animator again and again.
class EasyAnimator : public Behaviour {
    ORVAN_TYPE(EasyAnimator, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Animator> animator; // its own object's unless the template sets one
    std::string animationName;
    float delay = 0, repet = 0; // seconds until the first time, and between two

    void PlayAnimation();

private:
    void OnObjectStart() override;
};

// Takes the thing out of a figure's hand when the animator beside it changes its state.
class LadyBufferView : public Behaviour {
    ORVAN_TYPE(LadyBufferView, Behaviour)

    static void Describe(auto& type) { type.Field("State", &LadyBufferView::State); }

public:
    std::string State; // that it belongs to

private:
    void OnFrameUpdate() override;

    std::string mLast;
};

// Switches a component of the UI's camera.
class ScriptParamCtrl : public Behaviour {
    ORVAN_TYPE(ScriptParamCtrl, Behaviour)
    static void Describe(TypeInfo& type);

public:
    bool ScriptActive = false;
    std::string scriptString; // the component's class

private:
    void OnFrameUpdate() override;

    bool ScriptActiveValue = false; // applied last
};

// Developers' tools: a button that plays a clip on all below, and the count of idle kernel components.
class ArtAnimation : public SBehaviour {
    ORVAN_TYPE(ArtAnimation, SBehaviour)

    static void Describe(auto& type) { type.Field("Name", &ArtAnimation::Name); }

public:
    std::string Name;

private:
    void OnGui() override;
};

class Calculation : public Behaviour {
    ORVAN_TYPE(Calculation, Behaviour)

public:
    int ObjectPoolCount = 0, MaxObjectPoolCount = 0;

private:
    void OnFrameUpdate() override;
};

} // namespace Orvan
