#include "data/ConfigSkillBulletCurve.h"

#include "base/Number.h"
#include "core/Logger.h"
#include "data/HeldResource.h"
#include "io/GameMgr.h"

namespace Orvan {

Ref<ConfigSkillBulletCurve> ConfigSkillBulletCurve::mConfig;

void ConfigSkillBulletCurve::LoadAsync() {
    GameMgr::Loader().LoadAsyncAsset(ConfigName, &OnCallback, {});
}

void ConfigSkillBulletCurve::OnCallback(Resource* resource, const Value&) {
    const HeldResource held(*resource);
    Init(As<ConfigSkillBulletCurve>(resource->Obj()));
}

void ConfigSkillBulletCurve::Init(ConfigSkillBulletCurve* conf) {
    mConfig = conf;
    mConfig->InitDict();
}

void ConfigSkillBulletCurve::InitDict() {
    Dict.Clear();
    for (const BulletCurvePtr& record : list) {
        if (IsExist(record->Id)) {
            Logger::LogError("重复ID" + ToText(record->Id));
        } else {
            Dict.Add(record->Id, record);
        }
    }
}

BulletCurvePtr ConfigSkillBulletCurve::GetItem(int id) const {
    return Dict.GetOr(id, nullptr);
}

void ConfigSkillBulletCurve::AddItem(BulletCurvePtr record) {
    if (IsExist(record->Id)) {
        Logger::LogError("不能添加重复id" + ToText(record->Id));
        return;
    }
    list.push_back(record);
    Dict.Add(record->Id, record);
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
        ForceGetItem(targetId)->Curve = source->Curve;
    } else {
        RemoveCurve(targetId);
    }
}

void ConfigSkillBulletCurve::RemoveCurve(int id) {
    if (const BulletCurvePtr record = GetItem(id)) RemoveItem(record);
}

void ConfigSkillBulletCurve::RemoveItem(const BulletCurvePtr& record) {
    const BulletCurvePtr removed = record; // the argument may lie in the list
    std::erase(list, removed);
    Dict.Remove(removed->Id);
}

void ConfigSkillBulletCurve::ClearData() {
    mConfig->list.clear();
    mConfig->Dict.Clear();
}

} // namespace Orvan
