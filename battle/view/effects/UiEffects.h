#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// Looks at the battle's camera.
class TowardsCamera : public SBehaviourForUpdate {
    ORVAN_TYPE(TowardsCamera, SBehaviourForUpdate)

protected:
    void OnFrame() override;
};

// Clips an effect of the scene by the mask that it stands below in the UI.
class EffectMask : public UIBehaviourForUpdate {
    ORVAN_TYPE(EffectMask, UIBehaviourForUpdate)

public:
    void ReCoverRender() const; // nothing is clipped any more

protected:
    void OnFrame() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

private:
    void FindMask(); // and clips by it
    void Clip() const;

    Ref<SceneObject> _target; // that has the mask, or empty
    Ref<Transform> mParent;   // below which it was found
    Vec3 _lastPos;            // at the last clip
};

// Marks an object that scripts may look up by its path.
class ForSearch : public Behaviour {
    ORVAN_TYPE(ForSearch, Behaviour)

public:
    // The first marked one of that full path on the root object or below it, inactive ones too; or null.
    static SceneObject* Find(const SceneObject& root, std::string_view fullPath);
};

} // namespace Orvan
