#pragma once

#include "engine/SceneObject.h"
#include "io/assets/Resource.h"

namespace Orvan {

// Something that jumps out of a point, falls to the ground, bounces and goes back to the model pool.
class DropItemEffect : public Behaviour {
    ORVAN_TYPE(DropItemEffect, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Vec3 initPos{0, 2, 0};     // its height at the start
    Vec3 velovity;             // units a second
    float deadHeight = 0;      // of the ground
    float bounceFactor = 0.7f; // of the speed that is left
    Vec3 randomVec{3, 0, 3};   // greatest speed at the start
    bool Moving = false;

    void InitDrop(Resource* res, const Vec3& startPos);

private:
    void OnFrameUpdate() override;
    void Land();

    Ref<Resource> mRes; // of the pooled model, or empty
};

// Gives dropped gold a height, a turn and a size of its own.
class DropGoldRandom : public Behaviour {
    ORVAN_TYPE(DropGoldRandom, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> top, child;
    int InitHeight = 0;
    Vec2 RandomScale{1, 1.5f}; // least and greatest

private:
    void OnObjectEnabled() override;
};

} // namespace Orvan
