#pragma once

#include <memory>

#include "base/Math.h"

namespace Orvan {

// One colour flash of an entity: to a colour and back, until its time is over.
struct ShaderData {
    Color ColTo = Color::Clear;
    Color ColFrom = Color::Clear;
    float PreInterval = 0.2f; // seconds
    float SurInterval = 0.2f;
    float Duration = 0.4f;

    void ResetHitColor() {
        ColTo = Color::From({236, 236, 230, 250});
        ColFrom = Color::From({236, 236, 230, 0});
    }

    static const std::shared_ptr<ShaderData> DefaultHit; // all hits flash in the same colour
};

inline const std::shared_ptr<ShaderData> ShaderData::DefaultHit = std::make_shared<ShaderData>();

using ShaderDataPtr = std::shared_ptr<ShaderData>;

} // namespace Orvan
