/*
 * Keeps the battle running when nothing is drawn. `Get` hands out what was installed last or else
 * a static fallback, so callers need no null check. The headless views hold entities by id, tell
 * each one at once that its rendering is ready, and count the fades of ground areas down call by
 * call.
 */
#include "battle/pve/views/HeadlessViews.h"

#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/ITutorial.h"
#include "core/log/Logger.h"

namespace Orvan {

namespace {

IBattleViews* gInstalled = nullptr;
ITutorial* gTutorial = nullptr;

} // namespace

IBattleViews& IBattleViews::Get() {
    static HeadlessViews headless;
    return gInstalled ? *gInstalled : headless;
}

void IBattleViews::Install(IBattleViews* views) {
    gInstalled = views;
}

ITutorial& ITutorial::Get() {
    static ITutorial none;
    return gTutorial ? *gTutorial : none;
}

void ITutorial::Install(ITutorial* tutorial) {
    gTutorial = tutorial;
}

void IBattleViews::FlyEnergyBall(const Vec3&, const Vec3&, AttributeTower& tower, int energy) {
    tower.AddEnergy(energy);
}

void HeadlessViews::AddEntity(AttributeEntity& entity) {
    if (ContainKey(entity.ID())) {
        Logger::LogError(fmt::format("render id is error {}", entity.ID()));
    } else {
        mEntities.Set(entity.ID(), &entity);
    }
    // Done for a duplicate id too: the first entity keeps the slot, but the second must not wait
    // for a view.
    entity.IsFinishRender = true;
    entity.OnRenderInit();
}

void HeadlessViews::SafeDeleteEntity(AttributeEntity& entity) {
    const Ref<AttributeEntity>* known = mEntities.Find(entity.ID());
    // Compares the entity besides the id, so that one refused as a duplicate cannot remove the one
    // that holds the id.
    if (known && *known == &entity) mEntities.Remove(entity.ID());
}

void HeadlessViews::OnFrame(AttributeEntity& entity) {
    constexpr int kFadeOutFrames = 13;
    auto* area = AsKind<AttributeAffect>(&entity);
    if (!area) return;
    // The fade-out waits until the fade-in has reached 0.
    if (area->fadeInFrame > 0) {
        --area->fadeInFrame;
    } else if (area->fadeOutFrame > 0 && area->FramesToDisappear() <= kFadeOutFrames) {
        --area->fadeOutFrame;
    }
}

void HeadlessViews::Clear() {
    mEntities.Clear();
}

Vec3 HeadlessViews::GetPoint(eHangingPoint::Key, const AttributeEntity& entity) const {
    return entity.PosCurrent();
}

} // namespace Orvan
