#pragma once

#include "engine/SceneObject.h"
#include "engine/scene/LineRenderer.h"

namespace Orvan {

// Tools for artists' scenes.

class PreviewItem : public Shared {
    ORVAN_TYPE(PreviewItem, Shared)

    static void Describe(auto& type) {
        type.Field("target", &PreviewItem::target).Field("delayTime", &PreviewItem::delayTime);
    }

public:
    Ref<SceneObject> target;
    float delayTime = 99; // seconds
    bool isDone = false;
};

// Shows copies of effects, each at its time. The Space key starts again.
class ArtistPreview : public Behaviour {
    ORVAN_TYPE(ArtistPreview, Behaviour)

    static void Describe(auto& type) { type.Field("items", &ArtistPreview::items); }

public:
    std::vector<std::shared_ptr<PreviewItem>> items;

protected:
    void OnObjectEnabled() override { ResetList(); }
    void OnFrameUpdate() override;

private:
    void ResetList();

    float time = 0;
};

// Lays all lines below its object through itself and the given points.
class LineRenderTest : public Behaviour {
    ORVAN_TYPE(LineRenderTest, Behaviour)

    static void Describe(auto& type) { type.Field("trans", &LineRenderTest::trans); }

public:
    std::vector<Ref<Transform>> trans;

protected:
    void OnObjectStart() override;
    void OnFrameUpdate() override;

private:
    std::vector<Ref<LineRenderer>> lineRenderers;
    std::vector<Vec3> PositionList;
};

// Marks the points of a scene, the grandchildren of its object, for developers.
class ScenePointDrawer : public Behaviour {
    ORVAN_TYPE(ScenePointDrawer, Behaviour)

    static void Describe(auto& type) { type.Field("radius", &ScenePointDrawer::radius); }

public:
    float radius = 0.8f;

protected:
    void OnGizmos() override;
};

// A camera that circles a point while the right mouse button is held.
class MyInspectCamera : public Behaviour {
    ORVAN_TYPE(MyInspectCamera, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Vec3 targetPos{0, 0, 0};
    Ref<Transform> CamTransform;
    float distance = 10;
    float minDistance = 2, maxDistance = 20; // kept in scenes, not used
    float zoomInLimit = 2, zoomOutLimit = 1; // likewise
    float xSpeed = 250, ySpeed = 120;
    float yMinLimit = 2, yMaxLimit = 80;
    float x = 23, y = 6; // yaw and pitch, degrees
    float yOffset = 0;

protected:
    void OnObjectStart() override;
    void OnLateFrameUpdate() override;
};

} // namespace Orvan
