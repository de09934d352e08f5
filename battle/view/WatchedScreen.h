#pragma once

#include "battle/shared/BattleScreen.h"

namespace Orvan {

// The screen on which both battles are watched.
class WatchedScreen : public BattleScreen {
public:
    static WatchedScreen& Instance();

    void SetTimeScale(float scale) override;
    void ClearHpBars() override;
    void ShakeCamera(float seconds, float x, float z, const AnimationCurve& curve) override;
    void ShowEffect(const std::string& path, const Vec3& pos, float seconds) override; // of real time
};

} // namespace Orvan
