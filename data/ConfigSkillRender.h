#pragma once

#include "battle/types/SkillRender.h"
#include "data/RecordSet.h"

namespace Orvan {

class Resource;

using SkillRenderItemPtr = std::shared_ptr<ConfigSkillRenderItem>;

// How skills look when they are cast, by render id: one set for PVE, one for PVP, each a data asset.
class ConfigSkillRender : public RecordSet<ConfigSkillRenderItem> {
    ORVAN_TYPE(ConfigSkillRender, DataAsset)

    static void Describe(auto& type) {
        type.Property("list", &ConfigSkillRender::AssetList, &ConfigSkillRender::SetAssetList);
    }

public:
    static constexpr const char* PVEConfigName = "Config/ConfigSkillRender.asset";
    static constexpr const char* PVPConfigName = "Config/PVPSkillRenderConfig.asset";

    static void LoadAsync(); // both sets
    static void Init(ConfigSkillRender* conf);
    static void InitPVP(ConfigSkillRender* conf);

    // Null until the set has been loaded.
    static ConfigSkillRender* Config() { return mConfig.get(); }
    static ConfigSkillRender* ConfigPVP() { return mConfigPVP.get(); }
    static bool IsInPVEConfig(int id);
    static bool IsInPVPConfig(int id);

    // Null when there is none; `GetItem` logs that.
    const ConfigSkillRenderItem* GetItem(int id) const;
    const ConfigSkillRenderItem* TryGetItem(int id) const;

    void AddItem(SkillRenderItemPtr record); // refused when either set has its id
    static void ClearData();                 // of the PVE set

    // The set as JSON text, and back into `Dict`.
    std::string Serialize() const;
    void DeSerialize(std::string_view json);
    static void LoadPVPByJson(std::string_view json);

private:
    static void OnCallback(Resource* resource, const Value& data);
    static void OnCallbackPVP(Resource* resource, const Value& data);

    Value AssetList() const;
    void SetAssetList(const Value& records);

    static Ref<ConfigSkillRender> mConfig, mConfigPVP;
};

} // namespace Orvan
