#pragma once

#include "base/Value.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

class SceneObject;

// Shows effects on an entity's view, each for as long as the entity is in an animation state.
class ComRenderAnimEffect : public ICom {
    ORVAN_TYPE(ComRenderAnimEffect, ICom)

public:
    // Where the view shows an effect: its hanging point (`eHangingPoint`), and its own angles.
    struct Place {
        Vec3 position, euler;
    };

    using Placer = std::function<Place(int point)>;

    void AddData(int state, int effectId); // ends the effect that the state had

    void Start(AttributeBase& entity, SceneObject& view, Placer placer);
    void OnUpdate(); // once a rendered frame
    void Clear();    // the view goes, and what it shows; another one may start

private:
    struct AnimEffectData;
    using DataPtr = std::shared_ptr<AnimEffectData>;

    void Load(const DataPtr& data) const;

    SlotMap<int, DataPtr> _dic;
    DataPtr _curData; // shown last, or null
    Ref<AttributeBase> attr;
    Ref<SceneObject> comp;
    Placer mPlacer;
};

} // namespace Orvan
