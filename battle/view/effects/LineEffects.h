#pragma once

#include "engine/scene/AudioSource.h"
#include "engine/scene/LineRenderer.h"

namespace Orvan {

// How a line looks at one level of a laser.
class LineRenderLevelConfig : public Shared {
    ORVAN_TYPE(LineRenderLevelConfig, Shared)
    static void Describe(TypeInfo& type);

public:
    float width = 1;
    std::vector<Color> colorGradient; // from its start to its end
};

class LineRendererConfig : public Shared {
    ORVAN_TYPE(LineRendererConfig, Shared)
    static void Describe(TypeInfo& type);

public:
    Ref<LineRenderer> renderer;
    std::vector<std::shared_ptr<LineRenderLevelConfig>> LevelConfigs; // from level 0
};

class LaserLevelAudio : public Shared {
    ORVAN_TYPE(LaserLevelAudio, Shared)
    static void Describe(TypeInfo& type);

public:
    int Level = 0; // from which the sound fits
    Ref<AudioClip> audioCip;
};

// Makes a laser look and sound as its level says.
class LineRenderShrink : public Behaviour {
    ORVAN_TYPE(LineRenderShrink, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<std::shared_ptr<LineRendererConfig>> configs;
    int Level = 0;
    Ref<AudioSource> audioSource; // or empty
    std::vector<std::shared_ptr<LaserLevelAudio>> audioConfigs;

private:
    void OnFrameUpdate() override;
    void OnObjectDisabled() override { Show(0); }
    void Show(int level) const;
    void PlaySound() const;
};

// Lets lines grow along the edges of a closed shape, all at the same time.
class LineRenderAnimation : public Behaviour {
    ORVAN_TYPE(LineRenderAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<LineRenderer>> render; // one for each point
    std::vector<Vec3> points;
    float Speed = 1;   // edges a second
    float process = 0; // part of the edges

    void Replay();

private:
    void OnFrameUpdate() override;
};

} // namespace Orvan
