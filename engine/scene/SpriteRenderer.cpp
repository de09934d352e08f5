/*
 * Works out how a sprite looks at this moment. The pose starts as the renderer's own sprite,
 * unmoved; if the renderer has clips and finds a clip player through its parents, the entry named
 * like the player's clip supplies the picture and the values of the curves.
 */
#include "engine/scene/SpriteRenderer.h"

#include <algorithm>

#include "engine/SceneObject.h"
#include "engine/scene/ClipPlayer.h"

namespace Orvan {

ORVAN_DEFINE(SpriteClip)
ORVAN_DEFINE(SpriteClips)
ORVAN_DEFINE(SpriteRenderer)

void SpriteClip::Describe(TypeInfo& type) {
    type.Field("clip", &SpriteClip::clip)
        .Field("isOnce", &SpriteClip::isOnce)
        .Field("sprites", &SpriteClip::sprites)
        .Field("x", &SpriteClip::x)
        .Field("y", &SpriteClip::y)
        .Field("turn", &SpriteClip::turn)
        .Field("size", &SpriteClip::size)
        .Field("alpha", &SpriteClip::alpha);
}

void SpriteRenderer::Describe(TypeInfo& type) {
    type.Field("sprite", &SpriteRenderer::sprite)
        .Field("color", &SpriteRenderer::color)
        .Field("facesCamera", &SpriteRenderer::facesCamera)
        .Field("clips", &SpriteRenderer::clips);
}

SpriteRenderer::Pose SpriteRenderer::GetPose() const {
    Pose pose{sprite.get(), {}};
    const ClipPlayer* player = clips ? GetSceneObject().GetComponentInParents<ClipPlayer>() : nullptr;
    if (!player) return pose;
    const auto found =
        std::ranges::find(clips->list, player->Clip(), [](const auto& one) { return one->clip; });
    if (found == clips->list.end()) return pose;
    const SpriteClip& clip = **found;
    // `Part` goes on above 1, so a clip that plays once is held at its end.
    const float part = clip.isOnce ? std::min(player->Part(), 1.0f) : player->PartOfRound();
    if (!clip.sprites.empty()) {
        const auto count = clip.sprites.size();
        // Of four sprites, 0.6 gives 2.4 and so the third. A part of 1 would give index 4, past
        // the end, hence the limit.
        pose.sprite =
            clip.sprites[std::min(static_cast<std::size_t>(part * static_cast<float>(count)), count - 1)]
                .get();
    }
    pose.shift = {clip.x.Evaluate(part), clip.y.Evaluate(part)};
    pose.turn = clip.turn.Evaluate(part);
    // Size and alpha are factors: without keys they have to stay at 1, rather than take what an
    // empty curve gives.
    if (!clip.size.Keys().empty()) pose.size = clip.size.Evaluate(part);
    if (!clip.alpha.Keys().empty()) pose.alpha = clip.alpha.Evaluate(part);
    return pose;
}

} // namespace Orvan
