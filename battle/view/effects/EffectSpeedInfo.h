#pragma once

#include "base/Value.h"

namespace Orvan {

// Tells the effects of an attacker how fast it attacks now: the data of `ConstView::UpdateEffectSpeed`.
struct EffectSpeedInfo {
    int AttackerId = 0;
    float speed = 1;
};

template <> struct ValueTraits<EffectSpeedInfo> {
    static Value To(const EffectSpeedInfo& info) {
        auto map = std::make_shared<TextMap>();
        map->Set("AttackerId", info.AttackerId);
        map->Set("speed", info.speed);
        return map;
    }
};

} // namespace Orvan
