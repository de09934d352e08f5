/*
 * Moves dropped things for show, with random numbers from the presentation's generator. An item
 * gets a start and a speed from InitDrop, falls frame by frame, and Land decides at the ground
 * between another bounce and the end. Gold just gets a new pose each time it is enabled.
 */
#include "battle/view/effects/Drops.h"

#include "base/Random.h"
#include "engine/EngineTime.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

ORVAN_DEFINE(DropItemEffect)
ORVAN_DEFINE(DropGoldRandom)

void DropItemEffect::Describe(TypeInfo& type) {
    type.Field("initPos", &DropItemEffect::initPos)
        .Field("deadHeight", &DropItemEffect::deadHeight)
        .Field("bounceFactor", &DropItemEffect::bounceFactor)
        .Field("randomVec", &DropItemEffect::randomVec);
}

void DropItemEffect::InitDrop(Resource* res, const Vec3& startPos) {
    Random& random = Random::Presentation();
    // The height comes from initPos; that of startPos is not used.
    GetTransform().SetPosition({startPos.x, initPos.y, startPos.z});
    velovity = {random.Range(-randomVec.x, randomVec.x), random.Range(0.0f, randomVec.y),
                random.Range(-randomVec.z, randomVec.z)};
    mRes = res;
    Moving = true;
}

void DropItemEffect::OnFrameUpdate() {
    constexpr Vec3 kGravity{0, -9.81f, 0};
    if (!Moving) return;
    const float seconds = EngineTime::DeltaTime();
    velovity += kGravity * seconds;
    const Vec3 place = GetTransform().Position() + velovity * seconds;
    GetTransform().SetPosition(place);
    // The test of the speed lets an item rise that has just bounced while still at or below the
    // ground.
    if (velovity.y <= 0 && place.y <= deadHeight) Land();
}

void DropItemEffect::Land() {
    // With a factor of 0.7, a fall at -5 gives -3.5 and so a jump at 3.5, straight up. A fall at
    // -1.4 gives -0.98, which is too slow, and the item rests.
    const float bounce = velovity.y * bounceFactor;
    if (bounce < -1) {
        velovity = {0, -bounce, 0};
        return;
    }
    Vec3 place = GetTransform().Position();
    place.y = deadHeight;
    GetTransform().SetPosition(place);
    Moving = false;
    // Emptied first, so the model goes back to the pool once; an item without a resource stays
    // lying there.
    if (std::exchange(mRes, nullptr)) ModelPoolMgr::Instance().UnLoad(&GetSceneObject());
}

void DropGoldRandom::Describe(TypeInfo& type) {
    type.Field("top", &DropGoldRandom::top)
        .Field("child", &DropGoldRandom::child)
        .Field("InitHeight", &DropGoldRandom::InitHeight)
        .Field("RandomScale", &DropGoldRandom::RandomScale);
}

void DropGoldRandom::OnObjectEnabled() {
    if (!top) return;
    Random& random = Random::Presentation();
    Vec3 place = GetTransform().Position();
    place.y = static_cast<float>(InitHeight);
    GetTransform().SetPosition(place);
    top->SetEuler({0, static_cast<float>(random.Range(0, 360)), 0});
    // One factor for all three axes keeps the proportions.
    top->SetLocalScale(Vec3::One * random.Range(RandomScale.x, RandomScale.y));
}

} // namespace Orvan
