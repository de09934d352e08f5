#pragma once

#include <string>

#include "base/Math.h"

namespace Orvan {

class AnimationCurve;
class AttributeBase;
class AttributeBullet;
class AttributeEntity;
class Value;

// What the rules ask of the views, as far as it depends on the state of the battle.
class Presentation {
public:
    static Vec3 GetPoint(const AttributeBase* en, int point); // of its model; the entity's place without one
    static Vec3 GetPointForBullet(const AttributeBase* en, int point) { return GetPoint(en, point); }
    static void UpdateShadow(AttributeEntity& en);
    static void SetColorAutoRestore(AttributeEntity& def);
    static void SetTweening(AttributeBullet& bullet, bool enable);
    static void PlayCamShake(int shakeId, float delayTime); // not in idle mode
    static void DelayShakeCamera(float time, float x, float z, float delay, const AnimationCurve& curve);
    static void FlyEffectByID(int id, const std::string& path,
                              const Value& target); // to an element of the UI
    static void ShowRandomBoxTip(int id, const std::string& resPath);
    static void OnAddAsset(int assetCount, const Vec3& posScene);
};

} // namespace Orvan
