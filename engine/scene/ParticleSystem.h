/*
 * Keeps whether particles play and at what speed, for others to read; nothing here moves or draws
 * them.
 */
#pragma once

#include "engine/scene/Renderer.h"

namespace Orvan {

// Many small pictures that fly.
class ParticleSystem : public Renderer {
    ORVAN_TYPE(ParticleSystem, Renderer)
    static void Describe(TypeInfo& type);

public:
    float playbackSpeed = 1;
    bool playOnAwake = true;

    bool IsPlaying() const { return mIsPlaying; }
    void Play() { mIsPlaying = true; }
    void Pause() { mIsPlaying = false; }

private:
    // Read once, at creation: changing `playOnAwake` later neither starts nor halts it.
    void OnObjectCreated() override { mIsPlaying = playOnAwake; }

    bool mIsPlaying = false;
};

} // namespace Orvan
