/*
 * Holds two shared sets of skill looks, PVE and PVP, and converts a set to and from two forms.
 * Each asset arrives in a callback that installs the object and indexes it. The asset form passes
 * through `list` and needs `InitDict` afterwards, whereas JSON text is read into and written from
 * `Dict` alone, so a set made from text has an empty list yet answers look-ups.
 */
#include "data/ConfigSkillRender.h"

#include "base/Json.h"
#include "base/Text.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(ConfigSkillRender)

Ref<ConfigSkillRender> ConfigSkillRender::mConfig, ConfigSkillRender::mConfigPVP;

namespace {

void Install(Ref<ConfigSkillRender>& place, ConfigSkillRender* conf) {
    place = conf;
    place->InitDict();
}

} // namespace

void ConfigSkillRender::LoadAsync() {
    GameMgr::Loader().LoadAsyncAsset(PVEConfigName, &OnCallback, {});
    GameMgr::Loader().LoadAsyncAsset(PVPConfigName, &OnCallbackPVP, {});
}

void ConfigSkillRender::OnCallback(Resource* resource, const Value&) {
    Init(As<ConfigSkillRender>(resource->Obj()));
    resource->Retain(); // for good: its bundle would take the records along
}

void ConfigSkillRender::OnCallbackPVP(Resource* resource, const Value&) {
    InitPVP(As<ConfigSkillRender>(resource->Obj()));
    resource->Retain();
}

void ConfigSkillRender::Init(ConfigSkillRender* conf) {
    Install(mConfig, conf);
}

void ConfigSkillRender::InitPVP(ConfigSkillRender* conf) {
    Install(mConfigPVP, conf);
}

bool ConfigSkillRender::IsInPVEConfig(int id) {
    return mConfig && mConfig->IsExist(id);
}

bool ConfigSkillRender::IsInPVPConfig(int id) {
    return mConfigPVP && mConfigPVP->IsExist(id);
}

const ConfigSkillRenderItem* ConfigSkillRender::TryGetItem(int id) const {
    const SkillRenderItemPtr* record = Dict.Find(id);
    return record ? record->get() : nullptr;
}

const ConfigSkillRenderItem* ConfigSkillRender::GetItem(int id) const {
    const ConfigSkillRenderItem* record = TryGetItem(id);
    if (!record) {
        Logger::LogError(Format("这个配置{0}的id:{1}出现了问题，麻烦相关人员跟进。",
                                "Config / ConfigSkillRender.asset", id));
    }
    return record;
}

void ConfigSkillRender::AddItem(SkillRenderItemPtr record) {
    const int id = record->Id;
    if (IsInPVEConfig(id)) {
        Logger::LogError("不能添加PVE已有的 重复id" + ToText(id));
    } else if (IsInPVPConfig(id)) {
        Logger::LogError("不能添加PVP已有的 重复id" + ToText(id));
    } else if (IsExist(id)) {
        // This test matters for a set that is neither of the shared ones; records of those two are
        // caught above.
        Logger::LogError("不能添加重复id" + ToText(id));
    } else {
        Append(std::move(record));
    }
}

void ConfigSkillRender::ClearData() {
    mConfig->RemoveAll();
}

std::string ConfigSkillRender::Serialize() const {
    auto records = std::make_shared<IntMap>();
    // Written under the record's own id, not under the key it is filed by.
    for (const auto& [id, record] : Dict)
        records->Set(record->Id, record->Serialize());
    return Json::Serialize(records);
}

void ConfigSkillRender::DeSerialize(std::string_view json) {
    const Value records = Json::Deserialize(json);
    if (!records.AsIntMap()) throw NullReference("skill-render records are no object by number");
    // `Dict` is not emptied first, so ids that the text leaves out stay. The text's key decides
    // where a record is filed: under key 7 it is found by 7, whatever id its map holds.
    for (const auto& [id, map] : *records.AsIntMap()) {
        auto record = std::make_shared<ConfigSkillRenderItem>();
        record->DeSerialize(map);
        Dict.Set(id, std::move(record));
    }
}

void ConfigSkillRender::LoadPVPByJson(std::string_view json) {
    // The new set is in place before the text is read; if reading throws, it stays with the
    // records filled so far.
    mConfigPVP = New<ConfigSkillRender>();
    mConfigPVP->DeSerialize(json);
}

Value ConfigSkillRender::AssetList() const {
    ValueList records;
    for (const SkillRenderItemPtr& record : list)
        records.push_back(record->SaveAsset());
    return Value::NewList(std::move(records));
}

void ConfigSkillRender::SetAssetList(const Value& records) {
    // The old records go even when there is no value. `Dict` keeps its former entries until
    // `InitDict` runs.
    list.clear();
    if (records.IsNone()) return;
    for (const Value& map : *records.Get<Value::List>()) {
        auto record = std::make_shared<ConfigSkillRenderItem>();
        record->LoadAsset(map);
        list.push_back(std::move(record));
    }
}

} // namespace Orvan
