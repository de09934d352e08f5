#pragma once

#include "data/RecordSet.h"

namespace Orvan {

class Resource;

// The flight of one skill's bullets, by the skill's render id.
class ConfigSkillBulletCurveItem : public Shared {
    ORVAN_TYPE(ConfigSkillBulletCurveItem, Shared)

    static void Describe(auto& type) {
        type.Field("Id", &ConfigSkillBulletCurveItem::Id).Field("Curve", &ConfigSkillBulletCurveItem::Curve);
    }

public:
    int Id = 0;
    AnimationCurve Curve;
};

using BulletCurvePtr = std::shared_ptr<ConfigSkillBulletCurveItem>;

// All bullet curves, made in an editor and loaded as one asset.
class ConfigSkillBulletCurve : public RecordSet<ConfigSkillBulletCurveItem> {
    ORVAN_TYPE(ConfigSkillBulletCurve, DataAsset)

    static void Describe(auto& type) { type.Field("list", &ConfigSkillBulletCurve::list); }

public:
    static constexpr const char* ConfigName = "Config/ConfigSkillBulletCurve.asset";

    static void LoadAsync();
    static void Init(ConfigSkillBulletCurve* conf);

    static ConfigSkillBulletCurve* Config() { return mConfig.get(); } // null until loaded

    BulletCurvePtr GetItem(int id) const; // null when there is none

    void AddItem(BulletCurvePtr record); // refused when its id is taken
    BulletCurvePtr ForceGetItem(int id); // made with an empty curve when there is none
    // Gives the target a copy of the source's curve; without a source the target is removed.
    void CopyCurve(int srcId, int targetId);
    void RemoveCurve(int id);
    static void ClearData(); // of the loaded set

private:
    static void OnCallback(Resource* resource, const Value& data);

    static Ref<ConfigSkillBulletCurve> mConfig;
};

} // namespace Orvan
