#pragma once

#include "engine/SceneObject.h"
#include "engine/scene/MeshRenderer.h"

namespace Orvan {

// Draws a fading ribbon behind a blade: between the places that its base and its tip have had.
class SfxTrail : public Behaviour {
    ORVAN_TYPE(SfxTrail, Behaviour)
    static void Describe(TypeInfo& type);

public:
    struct Point {
        double timeCreated; // game time
        Vec3 basePosition, tipPosition;
    };

    bool emit = true;   // takes new samples
    float emitTime = 0; // seconds for which it does; 0: no limit
    Ref<Material> material;
    float lifeTime = 1;             // seconds of a sample
    std::vector<Color> colors;      // over its life; none: white that fades
    std::vector<float> sizes;       // what the width grows by over its life, as a part of it
    float minVertexDistance = 0.1f; // moves up to this change only the last sample
    float maxVertexDistance = 10;   // longer ones always make a new one,
    float maxAngle = 3;             // as do bends above so many degrees
    bool autoDestruct = false;      // ends with its last sample
    int subdivisions = 4;           // between two samples; 0: no smoothing
    Ref<Transform> baseGO, tipGO;

    const Mesh* GetMesh() const { return mTrialMesh.get(); } // null while it is disabled

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrameUpdate() override;
    void CountEmitTime();
    void Sample();
    bool IsNewPoint(float moved) const;
    void AddPoint(const Point& point);
    void Smooth();
    void DropOld(std::vector<Point>& points) const;
    void BuildMesh(const std::vector<Point>& points);

    std::vector<Point> mPoints, mSmoothPoints; // the oldest first
    Ref<SceneObject> mTrailGO;
    Ref<Mesh> mTrialMesh;
    Vec3 mLastPos; // of its object at the last new sample
};

} // namespace Orvan
