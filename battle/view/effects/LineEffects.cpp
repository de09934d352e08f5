/*
 * Drives the width, colour and sound of a laser from its level, and separately draws lines that
 * grow between points. LineRenderShrink applies Level anew each frame, first to the lines and then
 * to the sound, so a changed Level needs no call. LineRenderAnimation advances process from 0 and
 * stops updating once it is past 1, until Replay sets it back.
 */
#include "battle/view/effects/LineEffects.h"

#include <algorithm>

#include "battle/pve/BattleController.h"
#include "engine/EngineTime.h"
#include "platform/audio/AudioMgr.h"

namespace Orvan {

ORVAN_DEFINE(LineRenderLevelConfig)
ORVAN_DEFINE(LineRendererConfig)
ORVAN_DEFINE(LaserLevelAudio)
ORVAN_DEFINE(LineRenderShrink)
ORVAN_DEFINE(LineRenderAnimation)

void LineRenderLevelConfig::Describe(TypeInfo& type) {
    type.Field("width", &LineRenderLevelConfig::width)
        .Field("colorGradient", &LineRenderLevelConfig::colorGradient);
}

void LineRendererConfig::Describe(TypeInfo& type) {
    type.Field("renderer", &LineRendererConfig::renderer)
        .Field("LevelConfigs", &LineRendererConfig::LevelConfigs);
}

void LaserLevelAudio::Describe(TypeInfo& type) {
    type.Field("Level", &LaserLevelAudio::Level).Field("audioCip", &LaserLevelAudio::audioCip);
}

void LineRenderShrink::Describe(TypeInfo& type) {
    type.Field("configs", &LineRenderShrink::configs)
        .Field("Level", &LineRenderShrink::Level)
        .Field("audioSource", &LineRenderShrink::audioSource)
        .Field("audioConfigs", &LineRenderShrink::audioConfigs);
}

void LineRenderShrink::Show(int level) const {
    for (const auto& config : configs) {
        if (!config || !config->renderer || config->LevelConfigs.empty()) continue;
        const int last = static_cast<int>(config->LevelConfigs.size()) - 1;
        // The nearest look stands in for a level outside the list: with three looks, level 5 takes
        // the last and level -1 the first.
        const auto& look = config->LevelConfigs[static_cast<std::size_t>(std::clamp(level, 0, last))];
        config->renderer->startWidth = config->renderer->endWidth = look->width;
        config->renderer->colors = look->colorGradient;
    }
}

void LineRenderShrink::PlaySound() const {
    if (!audioSource) return;
    const bool isOn = !AudioMgr::Instance().IsCloseSound && BattleController::Instance().IsBattleRunning;
    audioSource->SetEnabled(isOn);
    if (!isOn || audioConfigs.empty()) return;
    // The first fitting entry wins, so the order of the list matters: with levels 3 and 0 in that
    // order, Level 4 takes the first and Level 2 the second.
    const auto fitting = std::ranges::find_if(
        audioConfigs, [this](const auto& config) { return config->audioCip && config->Level <= Level; });
    const Ref<AudioClip> clip = fitting == audioConfigs.end() ? nullptr : (*fitting)->audioCip;
    // This runs each frame; without the comparison the clip would start over every time.
    if (audioSource->clip == clip) return;
    audioSource->clip = clip;
    audioSource->Stop();
    if (clip) audioSource->Play();
}

void LineRenderShrink::OnFrameUpdate() {
    Show(Level);
    PlaySound();
}

void LineRenderAnimation::Describe(TypeInfo& type) {
    type.Field("render", &LineRenderAnimation::render)
        .Field("points", &LineRenderAnimation::points)
        .Field("Speed", &LineRenderAnimation::Speed);
}

void LineRenderAnimation::Replay() {
    process = 0;
    // Shortens the lines to their beginning before they are enabled, so the full lines of the last
    // run don't show.
    OnFrameUpdate();
    for (const Ref<LineRenderer>& line : render)
        if (line) line->SetEnabled(true);
}

void LineRenderAnimation::OnFrameUpdate() {
    if (process > 1) return;
    process += EngineTime::DeltaTime() * Speed;
    for (std::size_t i = 0; i < std::min(render.size(), points.size()); ++i) {
        // The remainder closes the shape: of four points, the last line runs from point 3 to point
        // 0.
        const Vec3 &from = points[i], &to = points[(i + 1) % points.size()];
        if (render[i]) render[i]->points = {from, Vec3::Lerp(from, to, process)};
    }
}

} // namespace Orvan
