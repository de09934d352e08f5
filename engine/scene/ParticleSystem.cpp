/*
 * Describes the particle system's speed and whether it plays from its creation as fields of its
 * type.
 */
#include "engine/scene/ParticleSystem.h"

namespace Orvan {

ORVAN_DEFINE(ParticleSystem)

void ParticleSystem::Describe(TypeInfo& type) {
    type.Field("playbackSpeed", &ParticleSystem::playbackSpeed)
        .Field("playOnAwake", &ParticleSystem::playOnAwake);
}

} // namespace Orvan
