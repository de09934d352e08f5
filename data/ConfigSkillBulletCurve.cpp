/*
 * Publishes the one shared set of bullet curves and edits sets record by record. The asset's
 * arrival runs `OnCallback`, then `Init`, which stores the object and indexes its list. Look-ups
 * read that index alone, so edits change list and index together.
 */
#include "data/ConfigSkillBulletCurve.h"

#include "base/Number.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(ConfigSkillBulletCurveItem)
ORVAN_DEFINE(ConfigSkillBulletCurve)

Ref<ConfigSkillBulletCurve> ConfigSkillBulletCurve::mConfig;

void ConfigSkillBulletCurve::LoadAsync() {
    GameMgr::Loader().LoadAsyncAsset(ConfigName, &OnCallback, {});
}

void ConfigSkillBulletCurve::OnCallback(Resource* resource, const Value&) {
    Init(As<ConfigSkillBulletCurve>(resource->Obj()));
    resource->Retain(); // for good: its bundle would take the curves along
}

void ConfigSkillBulletCurve::Init(ConfigSkillBulletCurve* conf) {
    mConfig = conf;
    mConfig->InitDict();
}

BulletCurvePtr ConfigSkillBulletCurve::GetItem(int id) const {
    return Dict.GetOr(id, nullptr);
}

void ConfigSkillBulletCurve::AddItem(BulletCurvePtr record) {
    if (IsExist(record->Id)) {
        Logger::LogError("不能添加重复id" + ToText(record->Id));
    } else {
        Append(std::move(record));
    }
}

BulletCurvePtr ConfigSkillBulletCurve::ForceGetItem(int id) {
    if (BulletCurvePtr known = GetItem(id)) return known;
    auto record = std::make_shared<ConfigSkillBulletCurveItem>();
    record->Id = id;
    AddItem(record);
    return record;
}

void ConfigSkillBulletCurve::CopyCurve(int srcId, int targetId) {
    if (const BulletCurvePtr source = GetItem(srcId)) {
        // Just the curve is copied, the target keeps its own id. `source` shares ownership of its
        // record, so appending a new target first can't pull it away.
        ForceGetItem(targetId)->Curve = source->Curve;
    } else {
        RemoveCurve(targetId);
    }
}

void ConfigSkillBulletCurve::RemoveCurve(int id) {
    if (const BulletCurvePtr record = GetItem(id)) RemoveItem(record);
}

void ConfigSkillBulletCurve::ClearData() {
    // Goes through `mConfig`, so `Init` must have installed a set before.
    mConfig->RemoveAll();
}

} // namespace Orvan
